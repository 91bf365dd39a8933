// The soft dark patch that ties a car to its road.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class MeshRenderer;
}

namespace Ortavia::Velodash {

/// It is a part of the car, and so goes when the car turns over: it would fly along like a board.
class ShadowBelowCar final : public engine::Component, public engine::OnlySeen {
 protected:
  void OnLateUpdate() override;

 private:
  engine::Ref<engine::MeshRenderer> patch_;
  float alpha_ = -1;
  REFLECTED(ShadowBelowCar);
};

}  // namespace Ortavia::Velodash
