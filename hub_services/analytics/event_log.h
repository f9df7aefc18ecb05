// What the player did, written down on this device.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace kivora {

// In their order; the same name may come twice.
using EventValue = std::variant<int64_t, std::string>;
using EventParameters = std::vector<std::pair<std::string, EventValue>>;

// Holds a line of JSON for each event, in "events.log" of the player's folder. When the file reaches its
// limit, its older half goes. Nothing in it says who the player is.
class EventLog {
 public:
  size_t mostBytes = 1 << 20;
  // Where events are sent as well, one by one; empty: nowhere. Only what happens while the player allows it
  // leaves this device.
  std::string address;
  bool isSharingAllowed = false;

  // `service` is the one that the event is meant for.
  void Write(std::string_view service, std::string_view name, const EventParameters& parameters);
  bool IsWritable() const;

  static std::string Path();

 private:
  void Append(std::string line);
  bool isOpened_ = false, isFailing_ = false;
};

// That of the running app.
EventLog& Events();

}  // namespace kivora
