/*
 * Keeps the current offer of special levels and replaces it when its time is over. The player's
 * progress holds the lasting state, with the start time and a record per level, while
 * availableSpecialLevelsCache holds the matching configs. The constructor restores the offer; once
 * the server's time is known, UpdateObject() checks the deadline regularly, and several queries
 * check it themselves first. The class also provides the announcement popup, which is due until it
 * was presented or a mission was finished.
 */
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"

#include <algorithm>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/DownloadEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelsAnnouncePopupUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

using Controller = SpecialLevelsAvailabilityController;
static constexpr float levelsResetTimeUpdateInterval = 0.2f;  // seconds

Ref<SpecialLevelsAvailabilityController> The::SpecialLevelsAvailabilityController() {
  return Controller::Instance();
}

static SpecialLevelsPlayerData& Progress() { return The::PlayerProfile()->SpecialLevelsPlayerData(); }

Controller::SpecialLevelsAvailabilityController() {
  RestoreAvailableLevels();
  // A profile from the cloud brings its own offer, so the cache must be rebuilt from it.
  listens_.To<&Controller::RestoreAvailableLevels>(The::AccountEvents()->PlayerProfileSetFromCloud, this);
  listens_.To<&Controller::OnContentDownloaded>(The::DownloadEvents()->LevelContentDownloadCompleted, this);
  listens_.To<&Controller::OnContentDownloaded>(The::DownloadEvents()->LevelContentBecameAvailable, this);
  listens_.To<&Controller::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenShowing, this);
  listens_.To<&Controller::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenReceivedTime, this);
  if (The::ViewTriggerService())
    The::ViewTriggerService()->RegisterView(GetViewType(), Ref<IViewExecutor>(this));
}

void Controller::Dispose() {
  // An answer from the time server may still arrive after this; OnServerTime() looks at the flag
  // and then does nothing.
  isDisposed = true;
  RemoveFromUpdate(EUpdateLayer::Common, this);
  listens_.Clear();
  if (The::ViewTriggerService()) The::ViewTriggerService()->UnregisterView(GetViewType());
  Singleton::Dispose();
}

bool Controller::IsSpecialLevelsUnlocked() {
  return The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >=
         The::SpecialLevelsConfig()->NeedCompletedLevelsCountToUnlockSpecialLevels();
}

// ---- Time ----

int64_t Controller::CurrentTime() { return UnixTimeProvider::Instance()->UnixTime(); }

// Drops to 0 and below once the time is over. Started at 1000 with a period of 600, the offer has
// 100 seconds left at 1500.
int64_t Controller::TimeLeftToAvailableLevelsReset() const {
  return Progress().m_TimeOfLastAvailableLevelsWasReset +
         The::SpecialLevelsConfig()->TimeBeforeAvailableLevelsWillBeReset() - CurrentTime();
}

void Controller::OnStartScreenShowing() {
  UnixTimeProvider::Instance()->GetUnixTimeFromServer(Bind<&Controller::OnServerTime>(this));
}

void Controller::OnServerTime(bool isKnown) {
  if (isDisposed || !isKnown) return;
  // The start screen asks for the time whenever it shows, but the object should join the updates
  // only once; the flag is therefore tested before it is set.
  if (!isTimeInSync_) AddToUpdate(EUpdateLayer::Common, this);
  isTimeInSync_ = true;
  SpecialLevelsTimeWasSynced();
}

void Controller::UpdateObject(float deltaTime) {
  levelsResetTimeUpdateIntervalTimer += deltaTime;
  if (levelsResetTimeUpdateIntervalTimer < levelsResetTimeUpdateInterval) return;
  // The rest is kept, not set to 0: 0.15 plus a frame of 0.1 makes 0.25, and 0.05 counts towards
  // the next check.
  levelsResetTimeUpdateIntervalTimer -= levelsResetTimeUpdateInterval;
  ResetIfOver();
}

void Controller::ReduceTimer() {
  // Half of the whole period, not of what is left: with a period of 600 and 500 left, 200 remain.
  // Moving the start back brings the end nearer; if it has passed, the next ResetIfOver() replaces
  // the offer.
  const int half = The::SpecialLevelsConfig()->TimeBeforeAvailableLevelsWillBeReset() / 2;
  Progress().SetTimeOfLastAvailableLevels(Progress().m_TimeOfLastAvailableLevelsWasReset - half);
  The::PlayerProfile()->Save();
}

// ---- The offer ----

bool Controller::ResetIfOver() {
  // Whole seconds: with 1 left the offer still stands, with 0 it is over.
  const bool isOver = TimeLeftToAvailableLevelsReset() < 1;
  if (isOver) ResetAvailableLevelsList();
  return isOver;
}

void Controller::ResetAvailableLevelsList() {
  // Comes before the loop, so that it resets the old offer and not the levels registered below.
  Progress().ResetCurrentlyAvailableLevels(CurrentTime());
  availableSpecialLevelsCache.clear();
  const std::vector<Ref<SpecialLevelConfig>>& all = The::SpecialLevelsConfig()->LevelConfigs();
  for (size_t i = 0; i < all.size() && i < size_t(MaxAvailableLevels); ++i) {
    if (!all[i]->isEnabled) continue;
    availableSpecialLevelsCache.push_back(all[i]);
    Progress().RegisterNewLevel(all[i]->ID());
  }
  The::PlayerProfile()->Save();
  AvailableSpecialLevelsWereRefreshed();
}

void Controller::RestoreAvailableLevels() {
  if (ResetIfOver()) return;
  availableSpecialLevelsCache.clear();
  for (const auto& offered : Progress().CurrentlyAvailableLevels()) {
    // A stored level may since have left the config or been disabled; it is skipped here, while
    // its record stays.
    const Ref<SpecialLevelConfig> level = The::SpecialLevelsConfig()->GetByID(offered.m_LevelID);
    if (level && level->isEnabled) availableSpecialLevelsCache.push_back(level);
  }
}

bool Controller::IsLevelAvailable(int levelID) const { return Progress().IsLevelAvailable(levelID); }
bool Controller::IsLevelFinished(int levelID) const {
  const auto* level = Progress().GetLevelAvailabilityData(levelID);
  return level && level->m_IsLevelFinished;
}
bool Controller::IsLevelContentDownloaded(int levelID) {
  const Ref<SpecialLevelConfig> level = The::SpecialLevelsConfig()->GetByID(levelID);
  return level && The::LevelContentDownloadManager()->IsLevelDownloaded(level->LevelPrefabAddress());
}

bool Controller::IsAnyAvailableAndDownloadedNotViewedLevel() {
  ResetIfOver();
  return std::ranges::any_of(Progress().CurrentlyAvailableLevels(), [](const auto& level) {
    return level.m_IsLevelAvailable && !level.m_WasViewed && IsLevelContentDownloaded(level.m_LevelID);
  });
}
// The order matters: IsLevelContentDownloaded() is false for an ID that the config doesn't know,
// which keeps the last test from using an unset level.
static bool IsToDo(const SpecialLevelsPlayerData::LevelAvailabilityData& level) {
  return !level.m_IsLevelFinished && Controller::IsLevelContentDownloaded(level.m_LevelID) &&
         The::SpecialLevelsConfig()->GetByID(level.m_LevelID)->IsUnlocked();
}
bool Controller::IsAnyDownloadedNotCompletedAndUnlockedLevel() {
  ResetIfOver();
  return std::ranges::any_of(Progress().CurrentlyAvailableLevels(), IsToDo);
}
bool Controller::IsOffered(EGameModeType gameMode) {
  // May replace and save the offer before it is searched, so this query isn't free of effects.
  ResetIfOver();
  return std::ranges::any_of(Progress().CurrentlyAvailableLevels(), [&](const auto& level) {
    return IsToDo(level) && The::SpecialLevelsConfig()->GetByID(level.m_LevelID)->gameMode == gameMode;
  });
}

void Controller::SetSpecialLevelAsAvailable(int levelID) {
  Progress().SetLevelAsAvailable(levelID, IsLevelContentDownloaded(levelID));
  SpecialLevelBecameAvailable(levelID);
  The::LevelEvents()->SpecialLevelBecameAvailable.Invoke(levelID);
}
void Controller::OnAvailableLevelWasViewed(int levelID) {
  Progress().SetLevelAsViewed(levelID);
  SpecialLevelWasViewed(levelID);
}
void Controller::OnSpecialLevelIsFinished(int levelID) {
  Progress().SetLevelFinished(levelID);
  // Whoever came by the parts needs nobody to tell him that there are missions.
  if (!Progress().announceWasPresented) Progress().SetAnnounceWasPresented();
}
void Controller::OnDriveEnded(int levelID) {
  for (const auto& level : Progress().CurrentlyAvailableLevels()) {
    // A drive in a level that isn't in the offer, or isn't available in it, leaves no mark.
    if (level.m_LevelID == levelID && level.m_IsLevelAvailable) return OnSpecialLevelIsFinished(levelID);
  }
}

void Controller::OnContentDownloaded(const std::string& levelName) {
  for (const Ref<SpecialLevelConfig>& level : The::SpecialLevelsConfig()->LevelConfigs()) {
    // The loop goes on after a match: several missions can use the same track, and each is told.
    if (level->levelConfig && level->levelConfig->Name() == levelName)
      SpecialLevelContentDownload(level->ID());
  }
}

// ---- The announcement ----

const TypeInfo& Controller::GetViewType() const { return TypeOf<SpecialLevelsAnnouncePopupUI>(); }

bool Controller::HasToExplain() const {
  return !Progress().announceWasPresented && IsSpecialLevelsUnlocked() && isTimeInSync_;
}
Task<bool> Controller::ExecuteView() {
  if (!HasToExplain()) co_return false;
  auto parameters = New<SpecialLevelsAnnouncePopupUI::Parameters>();
  // Asking for the popup doesn't mark it as presented; this callback does.
  parameters->OnPresented = {this, [] { Progress().SetAnnounceWasPresented(); }};
  The::UIController()->ShowPopup<SpecialLevelsAnnouncePopupUI>(EPopupShowingContexts::StartScreen,
                                                               parameters);
  co_return co_await parameters->Gone;
}

}  // namespace Ortavia::Velodash
