#include "hub_services/analytics/event_log.h"

#include <filesystem>
#include <fstream>

#include "engine/app.h"
#include "engine/device/http.h"
#include "engine/device/wall_clock.h"
#include "engine/scene/data.h"
#include "engine/store/files.h"

namespace kivora {

using engine::App;
using engine::Data;

namespace {

std::string Line(std::string_view service, std::string_view name, const EventParameters& parameters) {
  Data values = Data::array();
  for (const auto& [key, value] : parameters) {
    values.push_back(std::visit([&](const auto& plain) { return Data::array({key, plain}); }, value));
  }
  Data line{{"time", engine::DateText(App::Current().wallClock->UtcNow())},
            {"service", service},
            {"event", name},
            {"values", std::move(values)}};
  return line.dump(-1, ' ', false, Data::error_handler_t::replace) + "\n";
}

bool EndsInsideLine(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return file.seekg(-1, std::ios::end) && file.get() != '\n';
}

std::ofstream Open() {
  std::error_code failed;  // then opening fails, too
  std::filesystem::create_directories(App::Current().options.dataFolder, failed);
  return std::ofstream(EventLog::Path(), std::ios::app | std::ios::binary);
}

// The newest whole lines that fit into so many bytes.
std::string_view Newest(std::string_view lines, size_t mostBytes) {
  if (lines.size() <= mostBytes) return lines;
  size_t end = lines.find('\n', lines.size() - mostBytes - 1);
  return end == lines.npos ? std::string_view() : lines.substr(end + 1);
}

}  // namespace

std::string EventLog::Path() { return App::Current().options.dataFolder + "/events.log"; }

bool EventLog::IsWritable() const { return Open().good(); }

void EventLog::Write(std::string_view service, std::string_view name, const EventParameters& parameters) {
  std::string line = Line(service, name, parameters);
  if (!address.empty() && isSharingAllowed)
    App::Current().network->Post(address, line, {{"Content-Type", "application/json"}});
  try {
    Append(line);
    isFailing_ = false;
  } catch (const std::exception& e) {  // the event is lost; the game goes on
    if (!std::exchange(isFailing_, true)) engine::LogWarning("events are not written down: ", e.what());
  }
}

void EventLog::Append(std::string line) {
  std::string path = Path();
  if (!std::exchange(isOpened_, true) && EndsInsideLine(path)) line = "\n" + line;  // the last run was killed
  std::error_code missing;
  if (std::filesystem::file_size(path, missing) + line.size() > mostBytes && !missing)
    engine::WriteFile(path, Newest(engine::ReadFile(path), mostBytes / 2));
  std::ofstream file = Open();
  file << line << std::flush;
  if (!file) throw engine::FileError("can't write to " + path);
}

EventLog& Events() {
  static const engine::PerApp<EventLog> log;
  return *log;
}

}  // namespace kivora
