// A game's own file. What the disk has no room for is read all the same; it follows with the next save, or at
// the latest when the program ends.
#pragma once

#include <string>
#include <string_view>

namespace framework {

bool HasGameFile(const std::string& path);
std::string ReadGameFile(const std::string& path);  // throws as ReadFile does
// False when it has to wait. The first failure of a series is logged.
bool WriteGameFile(const std::string& path, const std::string& bytes,
                   std::string_view failure = "the game goes on, but is not saved");

}  // namespace framework
