// The game's words in the player's language.
#pragma once

#include <string>
#include <vector>

#include "games/merge_defence/framework.h"

namespace cardefender {

class ApplicationLanguage : public Singleton<ApplicationLanguage> {
 public:
  // By the name of a text, as Text_label_shop. Of one that is missing its name remains.
  const std::string& Get(const std::string& key) const;
  std::vector<std::string> GetSupportLanguage() const;
  int GetSizeLanguage() const { return int(GetSupportLanguage().size()); }
  void ChangeLanguage(const std::string& code);

  const std::string& GetItemName(int unitLevel) const {
    return Get(Join("Text_label_item_name_", unitLevel));
  }
  // One of a series (its first is Text_tips_game_1), or nothing.
  std::string GetRandom(const std::string& series) const;

  void OnCreate() override;

 private:
  bool Read(const std::string& code);
  std::map<std::string, std::string> texts_;
};

// A text with values in the place of {0}, {1}.
std::string Say(const std::string& key, std::initializer_list<std::string_view> values = {});

// Keeps the text of its object in the player's language.
class LanguageText : public Component {
 public:
  std::string key, value;  // value: for {0}
  void OnCreate() override;
  void Refresh();
};

}  // namespace cardefender
