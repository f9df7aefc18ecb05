// For who looks inside Data: scenes, tables and saved values as JSON.
#pragma once

#include <nlohmann/json.hpp>

#include "engine/scene/types.h"

// Compiled once, in types.cpp.
extern template class nlohmann::basic_json<nlohmann::ordered_map>;

namespace engine {

// Throws nlohmann::json::exception when it is no JSON, and DataError when it is nested so deeply that it
// would bring the program down: for every text from outside.
Data ParseData(std::string_view text);
Data ParseObject(std::string_view text);  // null when it is anything else

template <class T>
Data ToData(const T& value) {
  Data data;
  WriteValue(data, value);
  return data;
}

}  // namespace engine
