// How far new players come: each of their first steps is told once.
#pragma once

#include <optional>

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Services/Events/AdEvents.h"

namespace Ortavia::Velodash {
class UIWindowBase;
struct StartingLevelInfo;
}  // namespace Ortavia::Velodash

namespace Ortavia::Analytics::Velodash {

class FtueFunelService final : public EventService {
 public:
  using Step = FunnelStepsConstantsFtue;
  explicit FtueFunelService(engine::Ref<IAnalyticsService> analyticsService);
  void AnalyticServiceInitialized() { Tell<Step::AnalyticsInitialized>(); }

 private:
  using Window = engine::Ref<Ortavia::Velodash::UIWindowBase>;
  void SendStep(Step step) const;
  template <Step step>
  void Tell() {
    SendStep(step);
  }
  void OnNotificationRequestHide(bool isAllowed);
  void OnStartScreenShowing();
  void OnStartGameClicked();
  void OnLevelStarting(const Ortavia::Velodash::StartingLevelInfo& info);
  void OnLevelProgressChanged(float progress);
  void OnLevelCompleted(bool);
  void OnLevelCleared() { runningLevel_.reset(); }
  void OnWindowShowing(const Window& window);
  void OnWindowHiding(const Window& window);
  void OnRewardedAdOfferPresented(Ortavia::Velodash::EAdPlacementType placement);

  int lastLevelIndex_ = 0;           // that was begun
  std::optional<int> runningLevel_;  // its index, of the first ones
  bool isBeforeHalf_ = false;        // of the first level
  bool _isBossUnlocked = false;      // when the last level began
};

}  // namespace Ortavia::Analytics::Velodash
