// The missions that are on offer now, and when others come.
#pragma once

#include <array>

#include "Sources/game/UI/Utils/ResetTimerUIBase.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Image;
}
namespace Ortavia::UI {
class AnimatedButton;
}
namespace Ortavia::Localization {
class TMProUITextLocalizer;
}

namespace Ortavia::Velodash {

class RewardedButton;
class SpecialLevelConfig;
class SpecialLevelUIItemBase;

/// The place of one mission.
class SpecialLevelUIPanel : public engine::Component {
 public:
  enum class EState : int {
    Get = 0,        // offered; the player may take it
    Available = 1,  // taken, and there to be played
    ComingSoon = 2  // none, or one that is still on its way
  };
  engine::Ref<UI::AnimatedButton> getMissionButton;
  engine::Ref<Localization::TMProUITextLocalizer> missionName;  // while the mission can be taken
  engine::Ref<engine::Image> missionPicture;                    // so long, too
  engine::Ref<engine::SceneObject> comingSoonContent;           // the template
  engine::Action<const engine::Ref<SpecialLevelConfig>&> getLevelButtonClicked;

  void Init(engine::Ref<SpecialLevelConfig> config) { specialLevelConfig = std::move(config); }
  int SpecialLevelID() const;  // 0 without a mission
  void SetState(EState state);
  bool IsSeen() const;
  EState State() const { return state; }
  /// And forgets its mission.
  void Hide();

 protected:
  void OnCreate() override;

 private:
  void OnGetMissionClicked();
  void ShowOffer();
  void ShowItem();
  /// The template of what shows the mission. Unset when there is none, which is logged.
  engine::Ref<SpecialLevelUIItemBase> Item() const;

  EState state = EState::Get;
  engine::Ref<SpecialLevelConfig> specialLevelConfig;
  engine::Ref<SpecialLevelUIItemBase> specialLevelUIItem;
  engine::Ref<engine::SceneObject> comingSoonUIPanel;
  REFLECTED(SpecialLevelUIPanel);
};

class SpecialLevelsResetTimerUI final : public ResetTimerUIBase {
  using ResetTimerUIBase::ResetTimerUIBase;
  int64_t TimeLeftToAvailableLevelsReset() const override;
};

class SpecialLevelsScreenUI : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {};
  engine::Ref<engine::Text> specialLevelsResetTimerLabel;
  std::vector<engine::Ref<SpecialLevelUIPanel>> specialLevelUIPanels;  // three
  engine::Ref<RewardedButton> timerReducerButton;                      // while there is nothing to play

  bool UnloadWindowWhenHidden() const override { return false; }
  void Show(const engine::Ref<UIWindowParameters>& parameters) override;
  void Hide() override;

 protected:
  void InitInternal() override;
  void OnWindowShown() override;
  void OnDisable() override;

 private:
  void UpdateSpecialLevelsList();
  void UpdateTimerReducer();
  void StopListening();
  void OnGetLevelClicked(const engine::Ref<SpecialLevelConfig>& level);
  void OnLevelBecameAvailable(int levelID);
  void OnContentDownloaded(int levelID);
  void OnTimerReducerAnswered(bool earned);
  /// Unset when it isn't there, which is logged.
  engine::Ref<SpecialLevelUIPanel> FindPanel(int levelID) const;
  static void ShowTaken(SpecialLevelUIPanel& panel);

  engine::Ref<SpecialLevelsResetTimerUI> specialLevelsResetTimerUI;
  bool isAdOfferWasPresented = false;
  engine::Subscriptions listens_;
  REFLECTED(SpecialLevelsScreenUI);
};

}  // namespace Ortavia::Velodash
