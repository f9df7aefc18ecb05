#include "framework/tags.h"

#include "engine/app.h"

namespace framework {

REGISTER(Tag, value);

std::string TagManager::GetTag(const Ref<Object>& object) {
  Ref<Tag> tag = object->Get<Tag>();
  return tag ? tag->value : object->tag;
}

Ref<Object> TagManager::FindWithTag(std::string_view tag) {
  Ref<Object> found;
  Stage().Visit(false, [&](Object& object) {
    if (GetTag(&object) == tag) found = &object;
    return bool(found);
  });
  return found;
}

std::vector<Ref<Object>> TagManager::FindObjectsWithTag(std::string_view tag) {
  std::vector<Ref<Object>> found;
  Stage().Visit(false, [&](Object& object) {
    if (GetTag(&object) == tag) found.push_back(&object);
    return false;
  });
  return found;
}

}  // namespace framework
