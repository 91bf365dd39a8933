// The player's speed on a label.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

class TorpedoSpeedValue : public engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnSpeedChanged(float speed, float normalizedSpeed);
  // Holds the subscription made in OnStart, so that OnDestroy can end it before the component is
  // gone.
  engine::Subscriptions listens_;
  REFLECTED(TorpedoSpeedValue);
};
