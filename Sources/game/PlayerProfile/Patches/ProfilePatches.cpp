// Brings older saves to today's layout.
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/Patches/PlayerProfile_41X.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "engine/core/Format.h"
#include "engine/storage/Preferences.h"

using engine::Ref;

namespace Ortavia::Velodash {

// The steps that change a loaded profile in place. For() chooses the list for a version, and
// PlayerProfile::Patch() runs it in order and keeps count of the version reached.
struct ProfilePatches {
  using Profile = PlayerProfile;
  // A step is skipped when the save already has this version or a later one, so a list has to be
  // in rising order of version.
  struct Patch {
    std::string_view name;
    int version;  // that the save has afterwards
    void (*apply)(Profile&);
  };

  // Overwrites the three wallet amounts. A currency missing from the old list gives 0, and the
  // lookup adds an empty record for it to that list.
  static void TakeOldCurrencies(Profile& profile) {
    CurrenciesData& old = profile.currenciesData;
    profile.m_CurrencyAmount = old.GetCurrencyAmount(ECurrencyType::Money);
    profile.m_PremiumCurrencyAmount = old.GetCurrencyAmount(ECurrencyType::Premium);
    profile.m_AdSkipTicketsCurrencyAmount = old.GetCurrencyAmount(ECurrencyType::AdSkipTicket);
  }

  // The text is put together inside the lambda, so the formatting is left to the logger's filter.
  // The tier is shown as stored, without limiting it to what the car has.
  static void Tell(Profile& profile, std::string_view what, const Car& car, const CarUpgradeState& state) {
    profile._logger->MessageFiltered(
        [&] {
          return engine::Format("{0} id: {1} name: {2}  Tier: {3}  Specs: {4}/{5}/{6}", what, car.ID(),
                                car.data.carName, state.CarTierUnclamped(), state.Level(ESpec::Handling),
                                state.Level(ESpec::TopSpeed), state.Level(ESpec::Acceleration));
        },
        Profile::ILogger::EEnableMode::AnyDebug);
  }

  /// Premium cars are sold now: common ones take their places, with their upgrades.
  static void From_0_To_300(Profile& profile) {
    std::vector<CarUpgradeState> kept;
    std::vector<Ref<Car>> toGive;
    Ref<CarBank> bank = The::CarBank();
    // Without a bank no car is exchanged, but Patch() still counts this step as done.
    if (!bank) return;
    for (const Ref<Car>& car : bank->ItemsT()) {
      bool isReceived = profile.carDatas.IsReceived(car->ID());
      if (car->data.isPremium && isReceived) {
        profile.carDatas.RemoveItem(car->ID());
        // Copied before the reset on the next line, which would otherwise wipe the levels that the
        // replacement car is to get.
        kept.push_back(profile.carUpgradeData.GetCarUpgradeState(car->ID()));
        profile.carUpgradeData.ResetCarUpgradeState(car->ID());
        Tell(profile, "Removing received premium car", *car, kept.back());
      } else if (!car->data.isPremium && !isReceived) {
        toGive.push_back(car);
      }
    }
    // Pairs the lists by position, in the order of the bank, until the shorter one ends. With
    // three premium cars removed and two common ones free, two are given and the third set of
    // upgrades goes unused.
    for (size_t i = 0; i < std::min(kept.size(), toGive.size()); ++i) {
      const Car& car = *toGive[i];
      profile.carDatas.UnlockAndReceive(car.ID());
      CarUpgradeState& state = profile.carUpgradeData.GetCarUpgradeState(car.ID());
      // The new car may have fewer tiers: a kept tier of 6 becomes 3 on a car with 4. The car
      // needs at least one tier, as std::clamp requires the lower bound not to exceed the upper.
      int tier = std::clamp(kept[i].CarTierUnclamped(), 0, car.TierCount() - 1);
      state.SetCarTier(tier);
      for (ESpec spec : {ESpec::Handling, ESpec::TopSpeed, ESpec::Acceleration}) {
        // Levels count from 0, so the last stage is the limit: level 7 becomes 4 where the tier
        // has 5 stages.
        state.SetLevel(spec, std::min(kept[i].Level(spec), int(car.GetTier(tier)->Stages(spec).size()) - 1));
      }
      Tell(profile, "Giving car for removed premium car", car, state);
    }
  }

  /// The levels were rearranged into a main and a reserve list.
  static void From_300_To_330(Profile& profile) {
    constexpr int regularLevelsCountIn300Version = 57, localLevelsCountIn330Version = 29;
    // Takes the boss levels out of the count and stops at 0. The widening to int64_t comes before
    // the minus, so negating can't overflow.
    int completed = std::max(SaturatingSum(profile.CompletedRegularAndBossLevelsCount(),
                                           -int64_t(profile.bossData->TotalBossPassedCount)),
                             0);
    // 60 completed levels give 57 on the main counter and 60 % 57 = 3 on the reserve one. 40 give
    // 40 and, limited to the last index of 29 levels, 28.
    profile.m_PlayedLevelsMainCount = std::min(completed, regularLevelsCountIn300Version);
    profile.m_PlayedLevelsReserveCount =
        std::min(completed % regularLevelsCountIn300Version, localLevelsCountIn330Version - 1);
  }

  static void From_363_To_364(Profile& profile) {
    // The step is also reached by older saves, which by now stand at 330 or at their own number.
    // Just those that are at exactly 363 get their currencies merged.
    if (profile.savedDataVersion != 363) return;
    int money = profile.m_CurrencyAmount, premium = profile.m_PremiumCurrencyAmount;
    int tickets = profile.m_AdSkipTicketsCurrencyAmount;
    // This overwrites the wallet, which is why the amounts were put by above. The larger of both
    // wins for each currency: 300 in the wallet and 500 in the old list give 500.
    TakeOldCurrencies(profile);
    profile.m_CurrencyAmount = std::max(profile.m_CurrencyAmount, money);
    profile.m_PremiumCurrencyAmount = std::max(profile.m_PremiumCurrencyAmount, premium);
    profile.m_AdSkipTicketsCurrencyAmount = std::max(profile.m_AdSkipTicketsCurrencyAmount, tickets);
  }

  static void From_3613_To_3626(Profile& profile) { profile.m_IsPremium = false; }

  static void From_41X_To_363(Profile& profile) {
    // Zero and anything below become -1, the value that BattlePassPlayerData starts with as well.
    if (profile.battlePassData->currentSeason < 1) profile.battlePassData->currentSeason = -1;
  }

  static void From_4XX_To_364(Profile& profile) {
    constexpr int levelsToUnlockDailyQuests = 5;
    profile.unlockChest.OpenedBefore = profile.finishChestsPlayerData.firstFreeItemFromChestIsReceived;
    TakeOldCurrencies(profile);
    profile.dailyQuestsPlayerData->ResetActiveQuests(0);
    // Strictly more: after 5 levels the flag is left as it is, after 6 the announcement counts as
    // presented.
    if (profile.CompletedRegularAndBossLevelsCount() > levelsToUnlockDailyQuests) {
      profile.dailyQuestsPlayerData->announceWasPresented = true;
    }
    if (profile.m_PlayedSpecialLevelsCount > 0) profile.specialLevelsPlayerData->announceWasPresented = true;
  }

  static void From_500_To_366(Profile& profile) {
    TakeOldCurrencies(profile);
    profile.unlockChest.OpenedBefore = profile.finishChestsPlayerData.firstFreeItemFromChestIsReceived;
    profile.unlockChest.SinceLastOpenCounter =
        profile.finishChestsPlayerData.levelCountSinceLastChestWasOpened;
    profile.dailyQuestsPlayerData->ResetActiveQuests(0);

    profile.dailyDiscountsPlayerData->ResetActiveOffers(0);
    for (RewardItem& reward : profile.dailyDiscountsPlayerData->dailyPurchaseRewards) {
      bool isNitro = reward.CurrencyType == ECurrencyType::NitroBoosterCharge;
      bool isShield = reward.CurrencyType == ECurrencyType::ShieldBoosterCharge;
      // Nitro and shield charges used to be stored as currencies and are boosters now. Other
      // rewards stay as they are, and the old CurrencyType of a converted one isn't cleared.
      if (reward.RewardItemType != ERewardItemType::Currency || !(isNitro || isShield)) continue;
      reward.RewardItemType = ERewardItemType::Booster;
      reward.BoosterType = isNitro ? EBoosterType::Nitro : EBoosterType::Shield;
    }
    for (SpecialOffersPlayerData::SpecialOfferData& offer :
         profile.specialOfferPlayerData->specialOffersPlayerData) {
      if (!offer.offerActivated && !offer.offerStarted) continue;
      // An active offer that has no start time of its own takes over the time of its activation.
      if (offer.offerActivated && !offer.offerTimeStarted) offer.startTime = offer.activationTime;
      // The old active flag decides: an offer that was started but is no longer active ends up as
      // not started.
      offer.offerStarted = offer.offerActivated;
      profile._needSave = true;
    }
    auto& priorities = profile.unlockableItemsUnlockPriorityOverridesData.unlockPriorityOverridesData;
    // Cleared first, so that the list holds the old overrides alone and not a mixture with entries
    // already there.
    priorities.clear();
    for (const auto& old : profile.itemsUnlockOrderOverridesData.itemsUnlockOrderOverridesData) {
      // The reference points into priorities and is good only until the next round, when
      // emplace_back may move the elements.
      auto& overrides = priorities.emplace_back(old.m_ItemType).itemUnlockPriorityOverrides;
      for (const auto& item : old.itemUnlockOrderOverrides) {
        overrides.push_back({item.m_ItemID, item.unlockOrderOverride});
      }
    }
    profile.tutorialsProgressPlayerData.RemapTutorials();
  }

  // Needs the version that the save was read with, not the 360 that Patch() puts in its place for
  // 400 to 999. Versions outside that range get the last list, of which Patch() skips what they
  // already have: 350 starts at the step to 364.
  static std::vector<Patch> For(int version) {
    if (version >= 500 && version <= 999) return {{"PatchFrom_500_To_366", 366, &From_500_To_366}};
    if (version >= 410 && version <= 499) {
      return {{"PatchFrom_41X_To_363", 363, &From_41X_To_363},
              {"PatchFrom_4XX_To_364", 364, &From_4XX_To_364}};
    }
    if (version >= 400 && version <= 409) return {{"PatchFrom_4XX_To_364", 364, &From_4XX_To_364}};
    return {{"PatchFrom_0_To_300", 300, &From_0_To_300},
            {"PatchFrom_300_To_330", 330, &From_300_To_330},
            {"PatchFrom_363_To_364", 364, &From_363_To_364},
            {"PatchFrom_3613_To_3626", 30626, &From_3613_To_3626}};
  }
};

// Backs up the save, sets old parts aside, then runs the steps for its version. The version is
// read first because savedDataVersion changes along the way.
void PlayerProfile::Patch() {
  int version = savedDataVersion;
  _logger->Print(engine::Format("Patching saved data {0} => {1}", version, CurrentVersion));
  // The text the profile was read from is preferred; without one the profile is written out now,
  // while still unpatched.
  const std::string before = _readFrom.empty() ? ToJson() : _readFrom;
  engine::Preferences::SetText(_playerPrefsKey + "_BeforePatch", before);  // what a patch spoils isn't lost
  engine::Preferences::Save();
  if (version >= 410 && version <= 499) PlayerProfile_41X::SetAside(before);
  // These saves come from a branch of the game with versions of its own.
  if (version >= 400 && version <= 999) savedDataVersion = 360;
  for (const ProfilePatches::Patch& patch : ProfilePatches::For(version)) {
    // A save of version 450 stands at 360 here, below the targets 363 and 364, so both of its
    // steps run. With 450 left in place they would both be skipped.
    if (savedDataVersion >= patch.version) continue;
    _logger->Print(engine::Format("APPLYING PATCH: {0} V:{1}", patch.name, patch.version));
    try {
      patch.apply(*this);
    } catch (const std::exception&) {
      // A failed step is logged and the next one goes ahead. What it had changed so far stays, and
      // its version is still recorded, so it isn't tried again.
      _logger->Exception(std::current_exception(), std::string(patch.name));
    }
    savedDataVersion = patch.version;
  }
  // Also covers a save for which no step was due, so that it counts as current from here on.
  savedDataVersion = CurrentVersion;
}

}  // namespace Ortavia::Velodash
