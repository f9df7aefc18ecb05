#include "games/number_merge/spare/contacts.h"

#include "games/number_merge/animators.h"

namespace mergeblock {

void DromekTest::OnStart() { Log(object->Position().x, " ", object->Position().y); }
void DromekTest::OnFrame() {
  if (Touches().WentDown()) Get<UIAnimator>()->RunAnimation("震动");
}
void DromekTest::OnTriggerEnter(const Contact& contact) { Log(contact.otherObject->Name()); }

REGISTER(BaseCollisionComponent, tagType, boxType, Lwh);
REGISTER(BoxCollisionComponent);
REGISTER(BoxTriggerComponent);
REGISTER(DromekTest);

}  // namespace mergeblock
