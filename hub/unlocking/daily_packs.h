// Packs of games that the player claims, one after the other: the button that leads to them, and their
// screen.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls.h"
#include "engine/ui/layout.h"

namespace kivora {
using namespace engine;

// Keeps the text of its object at the time that is left.
class DailyPacksTimer : public Component {
 public:
  void OnStart() override;
  void OnEnable() override;

 private:
  void Refresh();
  bool isStarted_ = false;
};

// Hides itself once all packs are claimed.
class DailyPacksButton : public Component {
 public:
  void OnStart() override;
  void Check();
};

// Presents a game of the pack that has just been claimed.
class DailyPacksGameOpenPanel : public Component {
 public:
  Ref<Image> _imageGame;
  Ref<Text> _textGame;
  Event<> onClose;

  void Activate(const std::string& gameId);
  void OnDisable() override { onClose(); }
};

// The card of one pack. That of the next one to claim is larger.
class DailyPackItemPanel : public Component {
 public:
  Ref<Text> _textDay, _textPack;
  Ref<Image> _image, _imageBack;
  Ref<Object> _claimedPanel;
  Vec2 _sizeNormal{300, 420}, _sizeSelected{340, 480};

  void Init(int index);
  void CheckState();
  void SetEnlarged(bool isSelected);
  void OnClickClose();

 private:
  int _id = 0;
};

class PanelDailyPacks : public Component {
 public:
  Ref<Object> _content;  // of the cards
  Ref<DailyPackItemPanel> _itemPrefab;
  Ref<DailyPacksGameOpenPanel> _panelOpenGame;
  Ref<ScrollView> _scroll;
  Ref<Button> claimButton;  // can be pressed when a pack is due

  void Generate();
  void CheckStates();
  void OnClickClaim();
  void OnClickClose();
  void OnStart() override { Generate(); }
  void OnEnable() override;
  void OnFrame() override;

 private:
  void RefreshButton();
  Routine ScrollTo(float target);
  Routine Present(std::vector<std::string> gameIds);
  std::vector<Ref<DailyPackItemPanel>> _items;
  Ref<Task> scrolling_;
};

}  // namespace kivora
