/*
 * Keeps the offered special levels and, for each game mode, the chest counters and the chosen main
 * prize. Levels are found by ID and modes by type, and a mode's record is made by the first call
 * that needs to write to it. Changes to a level's flags or a mode's rewards save the profile at
 * once, while replacing the offer does not. The main prize can be of several classes, so it is
 * stored as a type and a JSON text and rebuilt from them on reading.
 */
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"

#include <algorithm>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/core/Strings.h"
#include "engine/json/FieldByField.h"

using namespace engine;

namespace Ortavia::Velodash {

using Data = SpecialLevelsPlayerData;

REFLECT(SpecialLevelsPlayerData::LevelAvailabilityData) {
  FIELD(m_LevelID);
  FIELD(m_IsLevelAvailable);
  FIELD(m_IsLevelFinished);
  FIELD(m_WasViewed);
}
REFLECT(SpecialLevelsPlayerData::LevelRewardData) {
  FIELD(gameModeType);
  FIELD(watchedRewardedAdCount);
  FIELD(chestRewardIndexes);
  FIELD(mainRewardType);
  FIELD(mainRewardDataJson);
}
REFLECT(SpecialLevelsPlayerData) {
  FIELD(levelsAvailabilityData);
  FIELD(levelRewardByGameModeData);
  FIELD(announceWasPresented);
  FIELD(m_TimeOfLastAvailableLevelsWasReset);
}

// ---- The main prize in a save ----

void Data::LevelRewardData::BeforeWrite() {
  // Without a prize the text becomes empty, which AfterRead takes as none; the type then keeps its
  // old value, and nothing reads it.
  mainRewardDataJson = mainRewardData ? json::WriteFields(PlaceOf(*mainRewardData)) : "";
  if (mainRewardData) mainRewardType = mainRewardData->ToRewardItem().RewardItemType;
}

// The stored type decides which class the JSON is read into; both currencies share one. A type
// without a case gives null, and AfterRead then drops the prize, so a new reward class needs its
// case here.
static Ref<RewardDataBase> NewRewardData(ERewardItemType type) {
  switch (type) {
    case ERewardItemType::Currency:
    case ERewardItemType::PremiumCurrency:
      return New<CurrencyRewardData>();
    case ERewardItemType::UnlockableItem:
      return New<UnlockableItemRewardData>();
    case ERewardItemType::Booster:
      return New<BoosterRewardData>();
    case ERewardItemType::CarDetail:
      return New<CarDetailRewardData>();
    case ERewardItemType::AdsSkipTicket:
      return New<AdsSkipTicketRewardData>();
    default:
      return nullptr;
  }
}

void Data::LevelRewardData::AfterRead() {
  // Cleared first, so that an empty text or a failed read leaves no earlier prize behind.
  mainRewardData = nullptr;
  if (IsBlank(mainRewardDataJson)) return;
  Ref<RewardDataBase> prize = NewRewardData(mainRewardType);
  try {
    // Thrown into the catch below, so an unknown type is logged and dropped just like a text that
    // can't be read.
    if (!prize) throw RangeError("it has the type " + std::to_string(int(mainRewardType)));
    json::ReadFieldsInto(PlaceOf(*prize), mainRewardDataJson);
    // Assigned only after the read has succeeded, so a half-filled prize is not kept.
    mainRewardData = prize;
  } catch (const std::exception&) {
    // Another one is chosen. The rest of the profile is worth more.
    LogException(std::current_exception(), "the main prize of a mission is dropped");
  }
}

// ---- Offered levels ----

const Data::LevelAvailabilityData* Data::GetLevelAvailabilityData(int levelID) const {
  auto found = std::ranges::find(levelsAvailabilityData, levelID, &LevelAvailabilityData::m_LevelID);
  if (found != levelsAvailabilityData.end()) return &*found;
  LogError("Can't find 'CurrentShowingLevel' data with level ID: " + std::to_string(levelID));
  return nullptr;
}

bool Data::IsLevelAvailable(int levelID) const {
  const LevelAvailabilityData* level = GetLevelAvailabilityData(levelID);
  return level && level->m_IsLevelAvailable;
}

// The flag is a pointer to a member, which lets one search and save serve all three setters. It
// searches by itself because GetLevelAvailabilityData would log a missing level.
void Data::Mark(int levelID, bool LevelAvailabilityData::* flag) {
  auto found = std::ranges::find(levelsAvailabilityData, levelID, &LevelAvailabilityData::m_LevelID);
  if (found == levelsAvailabilityData.end()) return;  // developers play what isn't offered
  (*found).*flag = true;
  The::PlayerProfile()->Save();
}

void Data::SetLevelAsAvailable(int levelID, bool wasViewed) {
  Mark(levelID, &LevelAvailabilityData::m_IsLevelAvailable);
  if (wasViewed) SetLevelAsViewed(levelID);
}

// Pointers from GetLevelAvailabilityData are invalid after this.
void Data::ResetCurrentlyAvailableLevels(int64_t currentTimeInSeconds) {
  levelsAvailabilityData.clear();
  m_TimeOfLastAvailableLevelsWasReset = currentTimeInSeconds;
}

void Data::SetAnnounceWasPresented() {
  announceWasPresented = true;
  The::PlayerProfile()->Save();
}

// ---- Rewards ----

const Data::LevelRewardData* Data::GetLevelRewardDataByGameModeType(EGameModeType mode) const {
  auto found = std::ranges::find(levelRewardByGameModeData, mode, &LevelRewardData::gameModeType);
  return found == levelRewardByGameModeData.end() ? nullptr : &*found;
}
// Adds an empty record for a mode that has none. The reference goes into the vector, and adding
// another mode may move it, so don't hold it across calls.
Data::LevelRewardData& Data::RewardsOf(EGameModeType mode) {
  auto found = std::ranges::find(levelRewardByGameModeData, mode, &LevelRewardData::gameModeType);
  if (found != levelRewardByGameModeData.end()) return *found;
  LevelRewardData rewards;
  rewards.gameModeType = mode;
  return levelRewardByGameModeData.emplace_back(std::move(rewards));
}

void Data::IncreaseWatchedRewarded(EGameModeType mode) {
  ++RewardsOf(mode).watchedRewardedAdCount;
  The::PlayerProfile()->Save();
}
void Data::ResetWatchedRewarded(EGameModeType mode) {
  // Checked first because RewardsOf would add a record just to set its counter to 0.
  if (!GetLevelRewardDataByGameModeType(mode)) return;
  RewardsOf(mode).watchedRewardedAdCount = 0;
  The::PlayerProfile()->Save();
}

Ref<RewardDataBase> Data::MainRewardData(EGameModeType mode) const {
  const LevelRewardData* rewards = GetLevelRewardDataByGameModeType(mode);
  return rewards ? rewards->mainRewardData : nullptr;
}
void Data::SetMainRewardData(EGameModeType mode, Ref<RewardDataBase> mainRewardData) {
  RewardsOf(mode).mainRewardData = std::move(mainRewardData);
  The::PlayerProfile()->Save();
}

// Asking is what moves the chest on, and the new place is saved, so call this once for each chest
// given. The chest index must not be negative.
int Data::GetNextRewardIndex(EGameModeType mode, int chestIndex, int maxNumberOfRewardsInChest) {
  std::vector<int>& last = RewardsOf(mode).chestRewardIndexes;
  // Chests that were skipped over get -1 as well: asking for chest 2 first makes -1, -1, -1.
  if (last.size() <= size_t(chestIndex)) last.resize(size_t(chestIndex) + 1, -1);
  int& index = last[size_t(chestIndex)];
  // With 3 lists the place goes from -1 to 0, 1, 2, and then 3 wraps to 0. The >= also brings back
  // a stored place that lies past a list count that has shrunk.
  if (++index >= maxNumberOfRewardsInChest) index = 0;
  The::PlayerProfile()->Save();
  return index;
}

}  // namespace Ortavia::Velodash
