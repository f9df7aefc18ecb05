#include "engine/ui/scrim.h"

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace engine {

namespace {
const PerApp<std::vector<Ref<Scrim>>> shownScrims;
}  // namespace

const std::vector<Ref<Scrim>>& Scrim::AllShown() { return *shownScrims; }
void Scrim::OnEnable() { shownScrims->push_back(this); }
void Scrim::OnDisable() { std::erase(*shownScrims, Ref<Scrim>(this)); }

float Scrim::Alpha() const {
  Ref<Image> picture = Get<Image>();
  return picture ? picture->color.a * Group::AlphaOf(*object) : 0;
}

REGISTER(Scrim);

}  // namespace engine
