#include "engine/scene/SmoothMotion.h"

#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/scene/Transform.h"

namespace engine {

static constexpr float longestWay = 4;  // metres in a step: what went farther was put there
static std::vector<SmoothMotion*> all;

void SmoothMotion::ForAll(void (SmoothMotion::*call)()) {
  for (SmoothMotion* one : all) (one->*call)();
}

void SmoothMotion::Activated() {
  all.push_back(this);
  before_ = after_ = Now();
}
void SmoothMotion::Deactivated() { std::erase(all, this); }

SmoothMotion::Place SmoothMotion::Now() const {
  return {transform().LocalPosition(), transform().LocalRotation()};
}

void SmoothMotion::Show() {
  // What was moved since the last step follows somebody who moves it in every frame.
  isShown_ =
      before_ != after_ && Now() == after_ && glm::distance(before_.position, after_.position) < longestWay;
  if (!isShown_) return;
  const float share = Time::PhysicsShare();
  transform().ShowAt(Lerp(before_.position, after_.position, share),
                     Slerp(before_.rotation, after_.rotation, share));
}
void SmoothMotion::PutBack() {
  if (isShown_) transform().ShowAt(after_.position, after_.rotation);
}

const bool SmoothMotion::hooked_ = FrameLoop::On(Phase::PhysicsTasks, [] { ForAll(&SmoothMotion::EndStep); });

REFLECT(SmoothMotion) { BASE(Component); }

}  // namespace engine
