// Counts down on a label to the moment when something begins anew.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

/// A feature says how long that is:
///
///   class QuestsResetTimer : public ResetTimerUIBase {
///     using ResetTimerUIBase::ResetTimerUIBase;
///     int64_t TimeLeftToAvailableLevelsReset() const override { return The::DailyQuestsManager()->...; }
///   };
class ResetTimerUIBase : public engine::Object, public ::IUpdatable {
 public:
  explicit ResetTimerUIBase(engine::Ref<engine::Text> resetTimerTextField)
      : resetTimerTextField(std::move(resetTimerTextField)) {}
  // While the window is seen.
  void Enable();
  void Disable();

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 protected:
  virtual int64_t TimeLeftToAvailableLevelsReset() const = 0;  // seconds

 private:
  void Show(int64_t seconds);
  const engine::Ref<engine::Text> resetTimerTextField;
  int64_t currentlyDisplayedTime = 0;
};

}  // namespace Ortavia::Velodash
