// Small helpers that games share: texts, colours, chance, growth, turning towards things.
#pragma once

#include "engine/app.h"
#include "engine/physics/physics.h"
#include "framework/decimal.h"
#include "framework/number_texts.h"

namespace framework {
using namespace engine;

struct MathfExt {
  // The lower end wins when the ends are exchanged.
  template <class T>
  static T Clamp(T value, T min, T max) {
    return value < min ? min : max < value ? max : value;
  }
  // On beyond both ends.
  static double Lerp(double a, double b, float f) { return (b - a) * f + a; }
  static Decimal Lerp(const Decimal& a, const Decimal& b, float f) { return a + (b - a) * Decimal(f); }
  // What a price or strength grows to over so many levels. Whole numbers round up at each level and stop at
  // the largest; decimal ones grow by at least 1, others when asked to.
  static int Grow(int baseValue, int level, float coefficient);
  static double Grow(double baseValue, int level, float coefficient, bool isMoreThanOne);
  static Decimal Grow(Decimal baseValue, int level, float coefficient);
};

struct RandomExt {
  static bool RandomBool() { return Dice().Below(2) == 1; }
  static bool Random() { return RandomBool(); }
  static Color RandomColor() { return {Dice().Float(), Dice().Float(), Dice().Float()}; }
};

struct CommonExtensions {
  template <class... Args>
  static void SafeInvoke(const Event<Args...>& event, const std::type_identity_t<Args>&... values) {
    event(values...);
  }
  template <class T>
  static void Shuffle(std::vector<T>& items) {
    Dice().Shuffle(items);
  }
  // Refuses, with an error in the log, a thing of another class than the present one.
  template <class T>
  static void CopyConvertedTo(const Ref<Shared>& thing, Ref<T>& objectTo) {
    if (typeid(*thing) == typeid(*objectTo)) objectTo = thing.As<T>();
    else LogError("Settings type is invalid! (Need ", detail::ReadableName(typeid(*objectTo)), ")");
  }

  static std::string ToStringShorten(double value) { return ShortNumber(value); }
  static std::string ToStringShorten(const Decimal& value) { return ShortNumber(double(value)); }
  static std::string ToStringShorten(int value) { return ShortNumber(value); }

  static Color Inverted(Color c) { return {1 - c.r, 1 - c.g, 1 - c.b}; }
  // Black on light colours, white on dark ones.
  static Color InvertedBW(Color c) {
    return (c.r + 1.75f * c.g + 0.75f * c.b) * 0.333f > 0.5f ? kBlack : kWhite;
  }

  static void SetActive(const Ref<Object>& object, bool state, float delay);  // 0: with the next frame
  static void SetPosZ(const Ref<Object>& object, float z, bool isLocal);
  static void Translate(const Ref<Body>& body, Vec2 move);  // within the next physics step

  // --- Turning towards things; degrees, counter-clockwise ---
  static Vec2 Rotate(Vec2 v, float degrees) { return v.Rotated(degrees); }
  // About the view axis only, as the object would turn if it looked there in space with its own up.
  static void LookAt2D(const Ref<Object>& object, const Ref<Object>& lookAt);
  static void LookRotation2D(const Ref<Object>& object, Vec3 direction);  // its y axis points away from there
  static void LookAt2D(const Ref<Body>& body, const Ref<Object>& lookAt);  // its x axis, in the next step
  static float LookAt2D_Angle(const Ref<Body>& body, const Ref<Object>& lookAt);
  // Its y axis, at most so many degrees at a time.
  static void LookAt2D(const Ref<Object>& object, const Ref<Object>& lookAt, float rotSpeed);
  static float AngleToLookAt(const Ref<Object>& object, const Ref<Object>& lookAt);
};

template <ClockStyle clock>
struct ExtensionsOf : CommonExtensions {
  static std::string ToStringFormatted(TimeSpan time) { return ClockText(time, clock); }
};
using Extensions = ExtensionsOf<ClockStyle::kPadded>;

// For games that aim: the x axis points at the target.
struct AimExtensions {
  static float LookAt2D_Angle(const Ref<Object>& object, Vec3 lookAt) {
    return (lookAt - object->Position()).xy().AngleDegrees();
  }
  static void LookAt2D(const Ref<Object>& object, Vec3 lookAt, float offset) {
    object->SetAngle(LookAt2D_Angle(object, lookAt) + offset);
  }
  static void LookAt2D(const Ref<Object>& object, const Ref<Object>& lookAt) {
    LookAt2D(object, lookAt->Position(), 0);
  }
  static float AngleToLookAt(const Ref<Object>& object, const Ref<Object>& lookAt) {
    return CommonExtensions::AngleToLookAt(object, lookAt);
  }
};

struct IEnumerableStringExtensions {
  static std::vector<std::string> Append(std::vector<std::string> first,
                                         const std::vector<std::string>& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
  }
};

}  // namespace framework
