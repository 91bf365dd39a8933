// What Word Rally tells by itself.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {
class CarActor;
struct CarCrashData;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventWordRally;
class WordRallyRewardItem;
class WordRallyWord;

class UILiveOpsPopupWordRallyTutorial : public UIPopupWindowBase {
  REFLECTED(UILiveOpsPopupWordRallyTutorial);
};

/// There are letters on the road.
class UILiveOpsPopupWordRally : public UILiveOpsPopup {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  void OnInfoButtonClicked();
  REFLECTED(UILiveOpsPopupWordRally);
};

/// In a race: what the word looks like now. The player drives on.
class UILiveOpsPopupWordRallyOnProgress : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    std::string UnlockedLetters, LockedLetters;
    bool IsRaceOver = false;  // by the time it opens: it goes at once
    engine::Subscription RaceEnd;
  };
  static constexpr float ShowDuration = 3;  // seconds

  engine::Ref<WordRallyWord> word;
  engine::Ref<engine::SceneObject> onWordCollected;  // is seen with the last letter
  Sound::SoundItemID wordCollectedSound;

  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  bool DisableBackgroundInputWhenShown() const override { return false; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowHidden() override;

 private:
  void OnCarCrashed(const engine::Ref<CarActor>& car, const CarCrashData&);
  engine::Task<> CloseLater();
  engine::Subscriptions listens_;
  REFLECTED(UILiveOpsPopupWordRallyOnProgress);
};

/// After the event: prizes that nobody collected. Who leaves has them, too.
class UILiveOpsPopupWordRallyReward : public UILiveOpsPopup {
 public:
  std::vector<engine::Ref<WordRallyRewardItem>> rewardItems;
  void Hide() override;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(UILiveOpsPopupWordRallyReward);
};

class ViewExecutorWordRallyReward final : public engine::Object, public IViewExecutor {
 public:
  explicit ViewExecutorWordRallyReward(engine::Ref<LiveOpsEventWordRally> event) : _event(std::move(event)) {}
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;

 private:
  const engine::Ref<LiveOpsEventWordRally> _event;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
