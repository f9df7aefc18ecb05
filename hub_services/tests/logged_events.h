// The local event log as tests read it: "level_complete item_id=0 score=12" for each line.
#pragma once

#include <filesystem>
#include <sstream>
#include <string>
#include <vector>

#include "engine/scene/data.h"
#include "engine/scene/types.h"
#include "engine/store/files.h"
#include "hub_services/analytics/event_log.h"

namespace kivora {

inline std::vector<std::string> LoggedEvents() {
  std::vector<std::string> events;
  if (!std::filesystem::exists(EventLog::Path())) return events;
  std::istringstream lines(engine::ReadFile(EventLog::Path()));
  for (std::string line; std::getline(lines, line);) {
    engine::Data event = engine::Data::parse(line, nullptr, false);
    if (event.is_discarded()) {
      events.push_back("(damaged)");
      continue;
    }
    std::string text = event["event"];
    for (const engine::Data& value : event["values"]) {
      text += " " + value[0].get<std::string>() + "=";
      text += value[1].is_string() ? value[1].get<std::string>() : value[1].dump();
    }
    events.push_back(text);
  }
  return events;
}

}  // namespace kivora
