// Parts that tell an entity what its object touches. Nothing on the board needs them yet.
#pragma once

#include "engine/physics/physics.h"
#include "games/number_merge/framework.h"

namespace mergeblock {

class BaseCollisionComponent : public Component {
 public:
  std::string tagType, boxType;
  Vec3 Lwh;  // length, width, height
};

// What an entity that wants to know derives from.
class IContactCtrl {
 public:
  virtual ~IContactCtrl() = default;
  virtual void OnEnter(const Ref<BaseCollisionComponent>& other) = 0;
  virtual void OnStay(const Ref<BaseCollisionComponent>& other) = 0;  // each frame
  virtual void OnExit(const Ref<BaseCollisionComponent>& other) = 0;
};

// Only others of the same kind count.
template <class Own>
class ContactComponent : public BaseCollisionComponent {
 public:
  IContactCtrl* receiver = nullptr;  // ends after this component

  void OnFrame() override {
    for (const Ref<Own>& other : std::vector(touching_)) {
      if (other && receiver) receiver->OnStay(other);
    }
  }
  void OnDisable() override { touching_.clear(); }  // it won't hear when they part

 protected:
  void Enter(const Contact& contact) {
    const Ref<Own> other = OtherOf(contact);
    if (!other) return;
    touching_.push_back(other);
    if (receiver) receiver->OnEnter(other);
  }
  void Exit(const Contact& contact) {
    const Ref<Own> other = OtherOf(contact);
    if (other && std::erase(touching_, other) > 0 && receiver) receiver->OnExit(other);
  }

 private:
  static Ref<Own> OtherOf(const Contact& contact) {
    return contact.otherObject ? contact.otherObject->Get<Own>() : nullptr;
  }
  std::vector<Ref<Own>> touching_;
};

class BoxCollisionComponent : public ContactComponent<BoxCollisionComponent> {
  void OnContactBegin(const Contact& contact) override { Enter(contact); }
  void OnContactEnd(const Contact& contact) override { Exit(contact); }
};
class BoxTriggerComponent : public ContactComponent<BoxTriggerComponent> {
  void OnTriggerEnter(const Contact& contact) override { Enter(contact); }
  void OnTriggerExit(const Contact& contact) override { Exit(contact); }
};

// For developers: tells where it stands and what enters it, and shakes at every press.
class DromekTest : public Component {
 public:
  void OnStart() override;
  void OnFrame() override;
  void OnTriggerEnter(const Contact& contact) override;
};

}  // namespace mergeblock
