// An app with nothing in it but what a physics test puts there.
#pragma once

#include "engine/physics/physics.h"
#include "engine/tests/heart.h"

namespace engine {

class PhysicsRoom : public ::testing::Test {
 protected:
  static Ref<Object> Put(const std::string& name, Vec2 place, const Ref<Object>& parent = nullptr) {
    Ref<Object> object = Object::Create(name, parent);
    object->SetPosition(place);
    return object;
  }
  // An object that carries a collider of that class.
  template <class T>
  static Ref<T> Put(const std::string& name, Vec2 place, const Ref<Object>& parent = nullptr) {
    return Put(name, place, parent)->template Add<T>();
  }
  template <class T>
  static Ref<Body> PutBody(const std::string& name, Vec2 place, Body::Kind kind = Body::Kind::kDynamic) {
    Ref<Body> body = Put<T>(name, place)->template Add<Body>();
    body->kind = kind;
    return body;
  }
  static Ref<EdgeCollider> PutLine(const std::string& name, Vec2 from, Vec2 to) {
    Ref<EdgeCollider> line = Put<EdgeCollider>(name, {});
    line->points = {from, to};
    return line;
  }
  static void Steps(int count) {
    for (int i = 0; i < count; ++i) Space().Step();
  }
  static Vec2 PlaceOf(const Ref<Body>& body) { return body->object->Position().xy(); }

  Heart heart;
};

}  // namespace engine
