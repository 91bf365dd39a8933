// A sticker on what is for sale: buy anything, and the ads are gone.
#pragma once

#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// Its object goes as soon as that isn't true.
class NoAdsIndicator : public engine::Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Leave();
  REFLECTED(NoAdsIndicator);
};

}  // namespace Ortavia::Velodash
