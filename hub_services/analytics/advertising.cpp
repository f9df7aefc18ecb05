#include "hub_services/analytics/advertising.h"

#include <deque>

#include "hub_services/analytics/outside.h"

namespace kivora {

using namespace engine;

namespace {

struct Gaid {
  bool isSet = false, isRetrieving = false;
  std::string id;
  std::deque<std::function<void()>> tasks;
};
const PerApp<Gaid> known;

void Write(const char* message) { Log("###GAIDGetter: ", message); }

}  // namespace

std::string GAIDGetter::gaid() { return known->id; }
bool GAIDGetter::isGaidSet() { return known->isSet; }

void GAIDGetter::ExecuteOnGaid(std::function<void()> task) {
  Write("Enquque task");
  known->tasks.push_back(std::move(task));
  Check();
}
void GAIDGetter::ExecuteOnGaid(std::function<void(const std::string&)> task) {
  Write("Enquque task()");
  known->tasks.push_back([task = std::move(task)] { task(known->id); });
  Check();
}

void GAIDGetter::Check() {
  if (known->isSet) {
    Write("Executing tasks.");
    while (!known->tasks.empty()) {
      std::function<void()> task = std::move(known->tasks.front());
      known->tasks.pop_front();
      if (task) Guarded("task with the advertising identifier", task);
    }
    return;
  }
  if (std::exchange(known->isRetrieving, true)) return;
  Write("Get gaid...");
  Write("Retrieving gaid...");
  Outside().advertisingIds->Request([](const std::string& id, bool, const std::string&) {
    known->id = id;
    known->isSet = true;
    known->isRetrieving = false;
    Write("gaid set!");
    Check();
  });
}

void TenjinController::TenjinConnect() {
  Log("###Tenjin connect");
  Outside().attribution->Connect(apiKey);
}

REGISTER(TenjinController, apiKey, TenjinConnect);

}  // namespace kivora
