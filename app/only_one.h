// One program for each player's folder: two would wipe each other's progress.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <thread>

class OnlyOne {
 public:
  // Thrown when another program has the folder. Its window has been asked to come forward.
  struct Taken : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  explicit OnlyOne(const std::string& folder);
  ~OnlyOne();
  OnlyOne(const OnlyOne&) = delete;
  OnlyOne& operator=(const OnlyOne&) = delete;

 private:
  int file_ = -1;
};

// Calls back, on a thread of its own, whenever another start finds this program. Needs an OnlyOne.
class SecondStarts {
 public:
  explicit SecondStarts(std::function<void()> callback);
  ~SecondStarts();

 private:
  std::jthread listener_;
};
