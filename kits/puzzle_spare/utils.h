// Helpers beside those of CUtils that no game calls yet.
#pragma once

#include "kits/puzzle/cutils.h"
#include "kits/puzzle_spare/store_facts.h"

namespace puzzle {

struct SpareUtils : StoreFacts {
  // --- Is there a connection? ---
  // 0: yes, 1: no, 2: the answer was empty.
  static void CheckConnection(const Ref<Component>& host, std::function<void(int)> callback);
  // Calls only when there is none, twice in a row.
  static void CheckDisconnection(const Ref<Component>& host, std::function<void()> callback);

  // --- Chance and time ---
  static int ChooseRandomWithProbs(const std::vector<float>& weights);
  static double GetCurrentTimeInMins() { return CUtils::GetCurrentTime() / 60; }
  static double GetCurrentTimeInMills() { return CUtils::GetCurrentTime() * 1000; }

  // --- Ads and messages ---
  static void CheckAndShowAds() { CUtils::ShowInterstitialAd(); }
  static void ShowFixedBannerAd();
  static bool HasBottomBanner() { return true; }
  static void ShowToast(const std::string& message);

  // --- Objects and assets ---
  static Ref<Sprite> GetSprite(std::string_view folder, std::string_view name);
  static std::vector<Ref<Object>> GetChildren(const Ref<Object>& object) { return object->Children(); }
  static std::vector<Ref<Object>> GetActiveChildren(const Ref<Object>& object);
  static void ShowChildInScrollView(const Ref<ScrollView>& scrollView, const Ref<Object>& child) {
    scrollView->ScrollTo(child);
  }
  static void ChangeSortingLayerRecursively(const Ref<Object>& object, int layer, int offset = 0);
  static void ChangeRendererColorRecursively(const Ref<Object>& object, Color color);
  static void ChangeImageColorRecursively(const Ref<Object>& object, Color color);
  static bool IsPointerOverUIObject() { return Touches().IsOverUi(); }
  static Ref<AnimationClip> GetAnimationClip(const Ref<Animator>& animator, const std::string& name);
  static Ref<Object> GetGameController() { return Stage().FindTagged("GameController"); }

  // --- Places ---
  static Vec3 RotatePointAroundPivot(Vec3 point, Vec3 pivot, Vec3 degrees);
  static int GetSign(float value) { return value < 0 ? -1 : 1; }
  static bool EqualVector3(Vec3 a, Vec3 b);
  // `margin` is a part of the screen.
  static bool IsObjectSeenByCamera(const Ref<Camera>& camera, const Ref<Object>& object, float margin = 0);
  static bool IsOutOfScreen(float x, float y, float margin = 0);  // world units
};

}  // namespace puzzle
