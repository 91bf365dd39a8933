/*
 * Shows a player through one interface from two sources: anybody from the server's model, which is
 * kept from construction on, and the player himself from his profile, read anew at each call. What
 * the server sends is put in order on the way: ids are parsed once in the constructor, negative
 * counts become 0, and shares of progress become numbers of items. Both sources take their totals
 * from CountOf, so the maximum for a kind of item is the same for either.
 */
#include "Sources/game/Leaderboards/DisplayablePlayerInfo.h"

#include "Sources/game/Data/ItemBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "engine/core/Format.h"
#include "engine/core/Maths.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

static int CountOf(Type contentType) {
  return int(UnlockItemTypeExtensions::GetDataBank(contentType)->Items().size());
}
ContentProgressItem ContentProgressItem::OfShare(float progress, Type contentType) {
  const int max = CountOf(contentType);
  // clamp alone would let NaN through, because comparisons with NaN are false. Infinity counts as
  // 0 here too, not as a full share.
  const float share = std::isfinite(progress) ? std::clamp(progress, 0.f, 1.f) : 0;
  // The server sends no count, so it is worked out from the share and the size of the bank in this
  // game: 0.33 of 40 items is 13.2, shown as 13. Progress keeps the share itself, not 13 / 40.
  return {engine::RoundToInt(double(share) * max), max, share};
}
ContentProgressItem ContentProgressItem::OfOwn(Type contentType) {
  const int max = CountOf(contentType);
  const int own = The::PlayerProfile()->GetUnlockedItemData(contentType).ReceivedCount();
  // An empty bank gives 0 instead of a division by zero. The casts keep the fraction: 3 of 4 is
  // 0.75, where whole numbers would give 0.
  return {own, max, max < 1 ? 0 : float(own) / float(max)};
}

// The default name is an expected value and gives the fallback without a log entry; other text
// that is no number gives it with one. So "7" is 7, "default_avatar" is 0, and "abc" is 0 and
// logged. A number is not checked against the items that exist.
static int ParseId(const std::string& id, std::string_view ofNobodysChoice, int fallback) {
  if (id == ofNobodysChoice) return fallback;
  const std::optional<int> number = engine::TryParse<int>(id);
  if (!number) {
    engine::LogError(engine::Format("Failed to parse id from string: {0}. Defaulting to {1}.", id, fallback));
  }
  return number.value_or(fallback);
}
int ParseAvatarId(const std::string& id) { return ParseId(id, "default_avatar", 0); }
// The fallback for frames is 1, for avatars 0.
int ParseFrameId(const std::string& id) { return ParseId(id, "default_frame", 1); }

// ---- Somebody ----

DisplayablePlayerInfo::DisplayablePlayerInfo(VQ::Remote::PlayerInfoModel playerInfoModel)
    : player_(std::move(playerInfoModel)),
      avatarId_(ParseAvatarId(player_.Avatar)),
      frameId_(ParseFrameId(player_.Frame)) {}

/// Who never chose a car drives the first one.
Velodash::CarInfo DisplayablePlayerInfo::CarInfo() const {
  return player_.Car.empty() ? Velodash::CarInfo() : Velodash::CarInfo::Deserialize(player_.Car);
}
// Filled by position, so the order must be that of ContentProgressData: cars, tires, skins, neon.
// The server calls the last three wheels, paints and lights.
ContentProgressData DisplayablePlayerInfo::ContentProgress() const {
  return {ContentProgressItem::OfShare(player_.ProgressCars, Type::Car),
          ContentProgressItem::OfShare(player_.ProgressWheels, Type::Tire),
          ContentProgressItem::OfShare(player_.ProgressPaints, Type::Skin),
          ContentProgressItem::OfShare(player_.ProgressLights, Type::Neon)};
}

uint32_t DisplayablePlayerInfo::GetAchievementCount(EAchievementType achievementType) const {
  // The lambda lets one clamp below serve the five counters; the exception for other types passes
  // straight through it.
  auto count = [&] {
    switch (achievementType) {
      case EAchievementType::LeaderboardFirstPlace:
        return player_.Achiv1Count;
      case EAchievementType::LeaderboardSecondPlace:
        return player_.Achiv2Count;
      case EAchievementType::LeaderboardThirdPlace:
        return player_.Achiv3Count;
      case EAchievementType::LeaderboardMaster:
        return player_.AchivMCount;
      case EAchievementType::LeaderboardJunior:
        return player_.AchivJCount;
      default:
        throw engine::RangeError("achievementType");
    }
  };
  // Without the clamp a count of -1 would turn into 4294967295.
  return uint32_t(std::max(count(), 0));
}

// ---- The player himself ----

static PlayerAccount& Own() { return The::PlayerProfile()->PlayerAccount(); }

std::string OwnPlayerInfo::Id() const { return Own().id; }
std::string OwnPlayerInfo::Nickname() const { return Own().nickname.Value(); }
int OwnPlayerInfo::AvatarId() const { return Own().avatarId.Value(); }
int OwnPlayerInfo::ProfileFrameId() const { return Own().avatarFrameId.Value(); }
std::string OwnPlayerInfo::Country() const { return Own().country.Value(); }
uint32_t OwnPlayerInfo::Score() const { return Own().Score(); }
uint32_t OwnPlayerInfo::BestScore() const { return Own().bestScore.Value(); }
// Avatars and frames are counted together: 3 new avatars and 2 new frames give 5.
uint32_t OwnPlayerInfo::NewItemsCount() const {
  const auto profile = The::PlayerProfile();
  return uint32_t(profile->ProfileAvatarData().NewAndReceivedButNotViewedCount() +
                  profile->ProfileFrameData().NewAndReceivedButNotViewedCount());
}
// Builds a snapshot that doesn't follow later changes of the profile. Tier and levels come from
// the upgrade state of the selected car; tire, skin and neon are the selections of their own parts
// of the profile. A new field of CarInfo has to be filled here as well.
Velodash::CarInfo OwnPlayerInfo::CarInfo() const {
  const auto profile = The::PlayerProfile();
  const CarUpgradeState& state = profile->CarUpgradeData().GetCarUpgradeState(profile->SelectedCarID());
  Velodash::CarInfo car;
  car.id = profile->SelectedCarID();
  car.tier = state.CarTier();
  car.handling = state.Level(ESpec::Handling);
  car.maxSpeed = state.Level(ESpec::TopSpeed);
  car.acceleration = state.Level(ESpec::Acceleration);
  car.tire = profile->CarTireDatas().SelectedId();
  car.skin = profile->CarSkinDatas().SelectedId();
  car.neon = profile->CarNeonDatas().SelectedId();
  return car;
}
// By position again, in the same order as for other players, but with real counts from the profile
// instead of rounded shares.
ContentProgressData OwnPlayerInfo::ContentProgress() const {
  return {ContentProgressItem::OfOwn(Type::Car), ContentProgressItem::OfOwn(Type::Tire),
          ContentProgressItem::OfOwn(Type::Skin), ContentProgressItem::OfOwn(Type::Neon)};
}
uint32_t OwnPlayerInfo::GetAchievementCount(EAchievementType achievementType) const {
  return Own().GetAchievementCount(achievementType);
}

}  // namespace Ortavia::Velodash
