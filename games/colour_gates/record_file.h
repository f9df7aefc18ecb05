// Records as documents: an element named after the class, in the namespace of the class, with one child for
// each field in the order of their names.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

std::string SerializeRecord(const void* record, const Type& type);
// Every field has to be there; throws a DataError for anything else than a whole record.
void DeserializeRecord(void* record, const Type& type, std::string_view bytes);

template <class Record>
std::string SerializeObject(const Record& record) {
  return SerializeRecord(&record, *Types::Find(typeid(Record)));
}
template <class Record>
Record DeserializeObject(std::string_view bytes) {
  Record record;
  DeserializeRecord(&record, *Types::Find(typeid(Record)), bytes);
  return record;
}

}  // namespace zorvane
