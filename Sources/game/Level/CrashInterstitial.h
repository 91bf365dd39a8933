// The ad after a crash of the player's car, and the nitro that makes up for it.
#pragma once

#include "Sources/game/Services/Service.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

class AdsParameters;
class CarActor;
class OnPointerDownEventResender;
struct CarCrashData;

/// Decides which crash leads to an ad.
class InterstitialOnCrashController final : public engine::Object {
 public:
  explicit InterstitialOnCrashController(engine::Ref<AdsParameters> adsParameters);

 private:
  void HandleCarCrashed(const engine::Ref<CarActor>& car, const CarCrashData& data);
  void HandleLevelCompleted(bool won);
  bool IsCanShowInterstitial() const;
  void TryShowInterstitial();

  const engine::Ref<AdsParameters> _parameters;
  const engine::Ref<BaseTimer> _cooldownTimer;
  int _completedLevelsInSession = 0;
  engine::Subscriptions listens_;
};

SERVICE(InterstitialOnCrashController, InterstitialOnCrashController);

/// Counts down to the ad. When the car is back, the game waits for a touch that fires the nitro. It goes with
/// the race, too.
class CrashNitroPopup final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    float ChangeStateDelay = 0, NitroDuration = 0;  // seconds of game time
  };
  engine::Ref<OnPointerDownEventResender> _unpauseGameButton;
  engine::Ref<engine::SceneObject> _progressGroup, _tutorialGroup;
  engine::Ref<UI::ProgressBarWidget> _progressSlider;

  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }

 protected:
  engine::Ref<WindowMotion> WindowShowingBehaviour() override { return engine::New<InstantWindowMotion>(); }
  engine::Ref<WindowMotion> WindowHidingBehaviour() override { return engine::New<InstantWindowMotion>(); }
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  void HandOver();
  engine::Task<> PauseSoon();
  void OnCarRespawned(const engine::Ref<CarActor>& car);
  void OnLevelCompleted(bool) { Close(); }
  void Close() { Hide(); }

  engine::Subscriptions listens_;
  REFLECTED(CrashNitroPopup);
};

}  // namespace Ortavia::Velodash
