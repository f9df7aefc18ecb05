// How a best score is told, in games with a score handler and in those that count for themselves.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

std::string BestText(int best);  // a dash while there is none yet

// Celebrates that the run was the best so far, a moment after it has been switched on.
class BestBadge : public Component {
 public:
  Ref<Clip> sound;
  void OnEnable() override;
};

}  // namespace arcade
