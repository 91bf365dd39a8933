// The ladder of the week.
#pragma once

#include "Sources/game/Leaderboards/LeaderboardsService.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardEntryView.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class LongList;
}
namespace Ortavia::UI {
class SimpleTooltip;
}

namespace Ortavia::Velodash {

class ShowLeaderboardResultsFlow;
class UILeaderboardLeagueTooltip;

/// Each time that it is seen it fetches the ladder anew, and then tells of seasons that have ended.
class UILeaderboardScreen : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {
    std::optional<LadderModel> PrefetchedLadder;  // seen until another one comes
    engine::Action<> OnClosed;
    bool CanShowWindow() const override;
  };
  /// A part of the list with places of its own.
  struct League {
    Localization::LocalizedText name;
    std::vector<ELeaderboardLeague> leagues;
    int places = 0;  // drivers further down have none
    engine::Ref<UILeaderboardLeagueTooltip> tooltip;
    REFLECTED(League);
  };

  engine::Ref<engine::SceneObject> onlineRoot, offlineRoot, contentRoot, loadingIndicator;
  engine::Ref<engine::SceneObject> nothingRoot;  // there is no ladder to be seen
  engine::Ref<UI::AnimatedButton> retryConnectionBtn, showTutorialBtn;
  engine::Ref<engine::Text> countryLabel, timeLeftLabel;
  engine::Ref<engine::Image> countryFlagImage;
  engine::Ref<engine::LongList> entries;
  engine::Ref<engine::RectTransform> contentRectTransform;
  float offlineRoom = 0;        // that it leaves below while there is no connection
  std::vector<League> leagues;  // the best first
  engine::Ref<UILeaderboardEntryView> playerNotInListEntry;
  engine::Ref<engine::SceneObject> playerNotInListRoot, playerInListMoreScoresHint;
  engine::Ref<UI::SimpleTooltip> profileTooltip;
  engine::Ref<UI::AnimatedButton> profileTooltipBtn;

  /// Opens it with the last ladder that the game has.
  static void Open();

  std::string GetScreenName() const override { return "Leaderboards"; }
  /// What it tells of seasons goes on while their prizes are seen.
  bool UnloadWindowWhenHidden() const override { return false; }
  void Hide() override;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  /// A row of the list: the name of a league, or a place in it.
  struct Row {
    const League* heading = nullptr;
    UILeaderboardEntryView::EntryData entry;
  };

  engine::Task<> Initialize();
  engine::Task<> LoadLeaderboardAsync();
  void SetLoading(bool loading);
  void SetOnline(bool online);
  void StartTimer();
  /// When the week is over, the next one's ladder comes.
  void UpdateCountdownLabel(std::string text);
  void PresentLeaderboard();
  void UpdateHeader();
  void RebuildEntries();
  void UpdatePlayerNotInList(const VQ::Remote::PlayerInfoModel* own);
  void FillRow(engine::SceneObject& row, int index);
  void HandleEntryClicked(const engine::Ref<IDisplayablePlayerAccountInfo>& player,
                          UILeaderboardEntryView& row);
  void HandleProfileTooltipButtonClicked();
  void ShowLeagueTooltip(const League& league, const engine::RectTransform& heading);
  void HandleRetryButtonClicked();
  engine::Task<> Retry();
  void ShowTutorial();
  void RunResultsFlow();

  std::optional<LadderModel> _currentLadder;
  std::vector<Row> rows_;
  int ownRow_ = -1;  // none
  engine::Ref<IDisplayablePlayerAccountInfo> _lastClickedDisplayInfo;
  engine::Ref<UITimerController> _timerController;
  engine::Ref<UIWindowBase> _playerAccountScreen;  // while it lies over this one
  engine::Ref<ShowLeaderboardResultsFlow> _showLeaderboardResultsFlow;
  bool _retrying = false;
  double askedAt_ = 0;  // for the ladder
  REFLECTED(UILeaderboardScreen);
};

/// What a row of its list is made of: one of both is seen.
class UILeaderboardRow : public engine::Component {
 public:
  engine::Ref<UILeaderboardEntryView> entry;
  engine::Ref<engine::SceneObject> heading;
  engine::Ref<engine::Text> leagueName;
  engine::Action<> onInfoClicked;
  void HandleInfoClick() { onInfoClicked(); }
  REFLECTED(UILeaderboardRow);
};

}  // namespace Ortavia::Velodash
