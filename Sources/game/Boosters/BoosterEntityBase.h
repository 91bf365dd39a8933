// What a booster shows on its car.
#pragma once

#include <string>
#include <vector>

#include "Sources/Common/Update/LayerComponent.h"

namespace Ortavia::Velodash {

class CarActor;

/// Notices when its car takes off and lands.
class BoosterEntityBase : public LayerComponent {
 public:
  void UpdateObject(float) final;

 protected:
  /// Puts a copy of the template on the car. Unset without a template, or when it has no such component.
  static engine::Ref<BoosterEntityBase> MakeOn(const engine::Ref<CarActor>& car, const std::string& address);
  void OnDestroy() override { m_CarActor = nullptr; }
  virtual void OnGroundedChanged(bool isGrounded) = 0;

  engine::Ref<CarActor> m_CarActor;
  bool isPlayerCar = false;

 private:
  bool m_LastIsCarGrounded = true;
  REFLECTED(BoosterEntityBase);
};

}  // namespace Ortavia::Velodash
