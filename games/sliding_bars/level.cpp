#include "games/sliding_bars/level.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/scene/data.h"

namespace unblockbar::GameUtils::Utils {
namespace {

template <class... Parts>
[[noreturn]] void Fail(const Parts&... parts) {
  throw std::runtime_error(engine::Join("level record: ", parts...));
}

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  size_t first = text.find_first_not_of(kBlanks);
  return first == text.npos ? std::string_view()
                            : text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
}

// Numbers may be written with or without quotes.
std::string Text(const nlohmann::json& record, const char* member) {
  auto found = record.find(member);
  if (found == record.end()) Fail("\"", member, "\" is missing");
  return std::string(Trimmed(found->is_string() ? found->get<std::string>() : found->dump()));
}

int Number(const nlohmann::json& record, const char* member) {
  std::string text = Text(record, member);
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size())
    Fail("\"", member, "\" should be a whole number, found \"", text, "\"");
  return number;
}

void Include(BarInfo& bar, Cells cell) {
  Cells low{std::min(bar.pos.x, cell.x), std::min(bar.pos.y, cell.y)};
  Cells end{std::max(bar.pos.x + bar.size.x, cell.x + 1), std::max(bar.pos.y + bar.size.y, cell.y + 1)};
  bar.pos = low;
  bar.size = {end.x - low.x, end.y - low.y};
}

void CheckBars(const Level& level) {
  for (size_t i = 0; i < level.bars.size(); ++i) {
    const BarInfo& bar = level.bars[i];
    if (bar.pos.x + bar.size.x > level.matrix || bar.pos.y + bar.size.y > level.matrix)
      Fail("bar ", bar.key, " leaves the board of ", level.matrix, " by ", level.matrix, " cells");
    for (size_t other = 0; other < i; ++other) {
      if (bar.Overlaps(level.bars[other])) Fail("bars ", level.bars[other].key, " and ", bar.key, " overlap");
    }
  }
  auto target = std::find_if(level.bars.begin(), level.bars.end(), [](auto& bar) { return bar.IsTarget(); });
  if (target == level.bars.end()) Fail("the target bar 0 is missing");
  if (!target->IsHorizontal()) Fail("the target bar 0 does not lie in a row");
}

}  // namespace

std::vector<BarInfo> GetBars(std::string_view layout) {
  std::vector<std::string> rows;
  std::istringstream text{std::string(Trimmed(layout))};
  for (std::string row; std::getline(text, row, '.');) rows.push_back(row);

  std::vector<BarInfo> bars;
  for (int y = int(rows.size()) - 1; const std::string& row : rows) {
    std::istringstream keys(row);
    std::string key;
    for (int x = 0; keys >> key; ++x) {
      if (key == "-") continue;
      auto bar = std::find_if(bars.begin(), bars.end(), [&](auto& known) { return known.key == key; });
      if (bar == bars.end()) bars.push_back({key, {x, y}, {1, 1}});
      else Include(*bar, {x, y});
    }
    --y;
  }
  return bars;
}

Level ReadLevel(std::string_view record) {
  auto json = nlohmann::json::parse(record, nullptr, false);
  if (!json.is_object()) Fail("expected an object with \"move\", \"matrix\" and \"bars\"");
  Level level{Number(json, "move"), Number(json, "matrix"), GetBars(Text(json, "bars"))};
  if (level.matrix < kSmallestMatrix || level.matrix > kLargestMatrix)
    Fail("\"matrix\" should be ", kSmallestMatrix, " to ", kLargestMatrix, ", found ", level.matrix);
  CheckBars(level);
  return level;
}

}  // namespace unblockbar::GameUtils::Utils
