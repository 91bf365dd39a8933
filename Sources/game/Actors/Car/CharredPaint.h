// A car that has burst is black until it is back.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CarActor;

class CharredPaint final : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> explosion;      // what bursts
  engine::Color color{0.08f, 0.06f, 0.08f, 0.9f};  // a: its share

 protected:
  void OnLateUpdate() override;

 private:
  engine::Ref<CarActor> car_;
  bool isCharred_ = false;
  REFLECTED(CharredPaint);
};

}  // namespace Ortavia::Velodash
