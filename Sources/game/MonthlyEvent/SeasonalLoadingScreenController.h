// The season's own picture on the loading screen.
#pragma once

#include "engine/assets/Handle.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// The season leaves the address of its screen for the next start. One that doesn't come in time is given up.
class SeasonalLoadingScreenController final : public engine::Component {
 public:
  static constexpr const char* PrefsKey = "SeasonalLoadingScreen_Address";
  static constexpr double LoadTimeout = 5;  // seconds

  engine::Ref<engine::SceneObject> _defaultRandomizer;  // what is told without a season
  engine::Ref<engine::Transform> _seasonalContainer;

 protected:
  void OnCreate() override;
  void OnDestroy() override { _instance.Release(); }

 private:
  engine::Task<> WaitForScreen();
  engine::Handle<engine::SceneObject> _instance;
  REFLECTED(SeasonalLoadingScreenController);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
