// Between races: the way to the road and to everything else.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

namespace LiveOpsEvents {
class UILiveOpsEvents;
}  // namespace LiveOpsEvents
class DailyDiscountsButton;
class BattlePassProgressButton;
class ProfileMainScreenWidget;
class SpecialLevelsButton;
class StartScreenBottomMenu;
class UILeaderboardMainScreenWidget;

class StartScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    bool isStoreAvailable = false, isGarageAvailable = true;
    engine::Action<> startGameButtonClicked;
  };

  engine::Ref<OnPointerDownEventResender> startGameButton;  // it answers when it is touched, not let go
  engine::Ref<UI::AnimatedButton> settingsButton;
  engine::Ref<StartScreenBottomMenu> startScreenBottomMenu;
  engine::Ref<SpecialLevelsButton> specialLevelsButton;  // comes with the first missions
  engine::Ref<UILeaderboardMainScreenWidget> leaderboardsWidget;
  engine::Ref<ProfileMainScreenWidget> profileWidget;
  engine::Ref<DailyDiscountsButton> dailyDiscountsButton;
  engine::Ref<BattlePassProgressButton> battlePassEventWidget;
  Sound::SoundItemID beforeStartSoundLoop;

  EPopupShowingContexts PopupContext() const override { return EPopupShowingContexts::StartScreen; }
  bool UnloadWindowWhenHidden() const override { return false; }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void Hide() override;
  void StartGameButtonClicked();
  void SettingsButtonClicked();

 protected:
  void InitInternal() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  /// Windows that lead here, or lie over it, may have brought something new.
  void RefreshCar();
  void OnTimeReceived();
  void StopSound();
  engine::Ref<Sound::SoundEventInstance> beforeStartSoundLoopInstance;  // unset without a sound
  engine::Ref<LiveOpsEvents::UILiveOpsEvents> _liveOpsEvents;
  engine::Subscriptions listens_;
  REFLECTED(StartScreenUI);
};

}  // namespace Ortavia::Velodash
