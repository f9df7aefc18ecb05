#include "games/solitaire/saved.h"

#include <algorithm>

#include "engine/scene/data.h"
#include "games/solitaire/deal.h"

namespace SolitaireVelisk {

using Json = nlohmann::ordered_json;

void to_json(Json& json, const CardData& card) {
  json = {{"suit", int(card.suit)}, {"rank", int(card.rank)}, {"isOpen", card.isOpen}};
}
void from_json(const Json& json, CardData& card) {
  card = {Suits(json.at("suit").get<int>()), Ranks(json.at("rank").get<int>()),
          json.at("isOpen").get<bool>()};
}
void to_json(Json& json, const MoveToData& to) {
  json = {{"isCard", to.isCard},
          {"suit", int(to.suit)},
          {"rank", int(to.rank)},
          {"placePype", int(to.placePype)},
          {"id", to.id}};
}
void from_json(const Json& json, MoveToData& to) {
  to = {json.at("isCard").get<bool>(), Suits(json.at("suit").get<int>()), Ranks(json.at("rank").get<int>()),
        CardPlaceType(json.at("placePype").get<int>()), json.at("id").get<int>()};
}
void to_json(Json& json, const MoveData& move) { json = {{"card", move.card}, {"to", move.to}}; }
void from_json(const Json& json, MoveData& move) { move = {json.at("card"), json.at("to")}; }

namespace {

const std::string kNewest = "save_all";

// A list that can't be read counts as empty.
template <class T>
void Read(const TableStore& store, const std::string& name, const char* wrap, std::vector<T>& list) {
  try {
    list = Json::parse(store.ReadFile(name)).at(wrap).get<std::vector<T>>();
  } catch (const Json::exception&) {
    list.clear();
  }
}

template <class T>
std::string Wrapped(const char* wrap, const T& value) {
  return Json{{wrap, value}}.dump();
}

// Every list of a table with the name of its file.
template <class Data, class Visit>
void ForEachList(Data& table, Visit visit) {
  for (int i = 0; i < kFoundations; ++i) visit("save_fnd" + std::to_string(i), table.foundationsData[i]);
  for (int i = 0; i < kPlaces; ++i) visit("save_plc" + std::to_string(i), table.placesData[i]);
  visit("save_wst", table.wasteData);
  visit("save_hnd", table.handData);
}

// That of the newest table; `stored` is what the history's own file holds.
std::vector<MoveData> HistoryOf(const Json& newest, std::vector<MoveData> stored) {
  // Older versions kept all of it here, or only the last move.
  if (newest.contains("history")) return newest["history"].get<std::vector<MoveData>>();
  std::vector<MoveData> last;
  if (newest.contains("newestMoves")) last = newest["newestMoves"].get<std::vector<MoveData>>();
  if (newest.contains("newestMove")) last = {newest["newestMove"].get<MoveData>()};

  const size_t count = newest.at("moves").get<size_t>();
  if (count < last.size() || count - last.size() > stored.size()) return {};
  stored.resize(count - last.size());
  stored.insert(stored.end(), last.begin(), last.end());
  return stored;
}

}  // namespace

bool CardsSaver::SaveChange(const SavedData& table) {
  Json all;
  ForEachList(table, [&](const std::string& name, const Pile& pile) { all[name] = pile; });
  const auto& moves = table.history;
  const auto firstNew = std::mismatch(moves.begin(), moves.end(), history_.begin(), history_.end()).first;
  all["moves"] = moves.size();
  all["newestMoves"] = std::vector<MoveData>(firstNew, moves.end());
  return store_.KeepFile(Wrapped("value", all), kNewest);
}

void CardsSaver::Save(const SavedData& table) {
  if (!SaveChange(table) || !store_.WriteFile(Wrapped("value", table.history), "history")) return;
  history_ = table.history;
  bool isWhole = true;
  ForEachList(table, [&](const std::string& name, const Pile& pile) {
    isWhole = store_.WriteFile(Wrapped("array", pile), name) && isWhole;
  });
  if (!isWhole) return;
  store_.SetInt("save_fnd_cnt", kFoundations);
  store_.SetInt("save_plc_cnt", kPlaces);
  store_.WriteFile("", kNewest);
}

SavedData CardsSaver::LoadSaveData() {
  Read(store_, "history", "value", history_);
  SavedData table;
  try {
    const Json all = Json::parse(store_.ReadFile(kNewest)).at("value");
    ForEachList(table, [&](const std::string& name, Pile& pile) { pile = all.at(name).get<Pile>(); });
    table.history = HistoryOf(all, history_);
    return table;
  } catch (const Json::exception&) {
    table = {};
  }

  ForEachList(table, [&](const std::string& name, Pile& pile) { Read(store_, name, "array", pile); });
  for (int i = store_.GetInt("save_fnd_cnt", 0); i < kFoundations; ++i)
    table.foundationsData[std::max(i, 0)] = {};
  for (int i = store_.GetInt("save_plc_cnt", 0); i < kPlaces; ++i) table.placesData[std::max(i, 0)] = {};
  table.history = history_;
  return table;
}

void CardsSaver::SaveDraw(const std::vector<CardData>& deal) {
  store_.KeepFile(Wrapped("array", deal), "lastDraw");
}

std::vector<CardData> CardsSaver::LoadLastDraw() const {
  std::vector<CardData> deal;
  Read(store_, "lastDraw", "array", deal);
  return RepeatedDeal(std::move(deal));
}

}  // namespace SolitaireVelisk
