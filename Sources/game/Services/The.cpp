#include "Sources/game/Services/The.h"

#include "Sources/Common/Animations/AnimationsTracker.h"

namespace Ortavia::Velodash {

engine::Ref<Animations::AnimationsTracker> The::AnimationsTracker() {
  return Animations::AnimationsTracker::Instance();
}

}  // namespace Ortavia::Velodash
