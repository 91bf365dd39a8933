/*
 * Answers what a car's specs, tiers, details, rank and upgrade prizes are, and carries out the
 * upgrades. Limits, costs and values come from the car and detail banks, while levels, tier and
 * applied details come from the player's profile; nothing is cached between calls, apart from one
 * shared default prize. Upgrades check first, then pay where there is a price, change the state,
 * save the profile and raise the event last, so handlers meet the finished state.
 */
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"

#include <cmath>
#include <limits>

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/core/Static.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Helper = UpgradeCarHelper;

// Gives a reference through which callers change the state; they must call Save themselves
// afterwards.
static CarUpgradeState& StateOf(int carId) {
  return The::PlayerProfile()->CarUpgradeData().GetCarUpgradeState(carId);
}
// Throws for an id that the bank lacks, so callers use the result unchecked. Whoever may hold an
// unknown id has to ask the bank first, as ThereAreDetailsToApply does.
static Ref<Car> CarOf(int carId) {
  Ref<Car> car = The::CarBank()->GetItemT(carId);
  if (!car) throw engine::KeyError(engine::Format("no car {0}", carId));
  return car;
}

template <class Value>
static int SumOfSpecs(Value value) {
  int sum = 0;
  for (ESpec spec : Helper::allSpecs) sum += value(spec);
  return sum;
}

// ---- Tiers ----

int Helper::GetCarTierLevelCurrent(int carId) { return StateOf(carId).CarTier(); }
// Tiers count from 0, so a car with 4 tiers has 3 as its highest.
int Helper::GetCarTierLevelMax(int carId) { return CarOf(carId)->TierCount() - 1; }
int Helper::GetCarTierLevelNext(int carId) {
  return std::min(GetCarTierLevelCurrent(carId) + 1, GetCarTierLevelMax(carId));
}

bool Helper::TryUpgradeTier(int carId) {
  if (!IsAllSpecMax(carId) || IsCarTierMax(carId)) return false;
  CarUpgradeState& state = StateOf(carId);
  // Taken before the reset, so that the new tier doesn't depend on what the reset does to the
  // state.
  int tier = state.CarTier() + 1;
  state.ResetStatsForTier();
  state.SetCarTier(tier);
  The::PlayerProfile()->Save();
  The::ItemEvents()->CarTierLevelUpgraded.Invoke(carId, tier);
  return true;
}

bool Helper::IsAllSpecMax(int carId) {
  return std::ranges::all_of(allSpecs, [&](ESpec spec) { return IsSpecMax(carId, spec); });
}
// Measures the given levels against the stages of the tier that the car is on now. An empty list
// counts as full.
bool Helper::IsAllSpecMax(int carId, const SpecLevels& specLevels) {
  return std::ranges::all_of(specLevels,
                             [&](const auto& pair) { return IsSpecMax(carId, pair.first, pair.second); });
}
Helper::CarTierInfo Helper::GetCarTierInfo(int carId, int tier, const SpecLevels& specLevels) {
  int max = GetCarTierLevelMax(carId);
  return {tier == max && IsAllSpecMax(carId, specLevels), max};
}
Helper::CarTierInfo Helper::GetCarTierInfo(int carId) {
  return {IsCarTierAndSpecsFullyUpgraded(carId), GetCarTierLevelMax(carId)};
}

// ---- Stages ----

const std::vector<SpecUpgradeStage>& Helper::GetAllUpgradeStages(int carId, int tierId, ESpec spec) {
  return CarOf(carId)->GetTier(tierId)->Stages(spec);
}
const std::vector<SpecUpgradeStage>& Helper::GetAllUpgradeStagesCurrent(int carId, ESpec spec) {
  return GetAllUpgradeStages(carId, GetCarTierLevelCurrent(carId), spec);
}
int Helper::GetSpecLevelCurrent(int carId, ESpec spec) { return StateOf(carId).Level(spec); }
void Helper::SetSpecLevelCurrent(int carId, ESpec spec, int level) { StateOf(carId).SetLevel(spec, level); }
int Helper::GetSpecLevelMax(int carId, ESpec spec) {
  // Stage 0 is where a spec starts, so 5 stages allow 4 upgrades. An empty list gives -1, which
  // makes the spec count as full from level 0 on.
  return int(GetAllUpgradeStagesCurrent(carId, spec).size()) - 1;
}
int Helper::GetMaxSpecLevel(int carId, int tierId, ESpec spec) {
  // Asks the bank for the tier, so that a missing one can be tested for; GetAllUpgradeStages uses
  // its tier without a test.
  Ref<CarTier> tier = The::CarBank()->GetCarTier(carId, tierId);
  return tier ? int(tier->Stages(spec).size()) - 1 : 0;
}
int Helper::GetSpecLevelNext(int carId, ESpec spec) {
  int level = GetSpecLevelCurrent(carId, spec);
  return IsSpecMax(carId, spec) ? level : level + 1;
}

// The member pointer chooses between the two prices, so both follow the same rule for the next
// stage.
static int CostOfNext(int carId, ESpec spec, int SpecUpgradeStage::* cost) {
  if (Helper::IsSpecMax(carId, spec)) return std::numeric_limits<int>::max();
  // Each stage holds the price of reaching it: at level 2 the price is read from stage 3. A level
  // below 0 is treated as 0.
  size_t next = size_t(std::max(Helper::GetSpecLevelCurrent(carId, spec), 0)) + 1;
  return Helper::GetAllUpgradeStagesCurrent(carId, spec)[next].*cost;
}
int Helper::GetSpecUpgradeCost(int carId, ESpec spec) {
  return CostOfNext(carId, spec, &SpecUpgradeStage::Cost);
}
int Helper::GetSpecUpgradePremiumCost(int carId, ESpec spec) {
  return CostOfNext(carId, spec, &SpecUpgradeStage::PremiumCost);
}

bool Helper::TryUpgradeSpec(int carId, ESpec spec) {
  if (IsSpecMax(carId, spec)) return false;
  Ref<PlayerProfile> profile = The::PlayerProfile();
  int cost = GetSpecUpgradeCost(carId, spec), premium = GetSpecUpgradePremiumCost(carId, spec);
  // A stage may cost both currencies, so both balances are checked before either is touched;
  // otherwise the first could be spent and the second then fall short.
  if (profile->CurrencyAmount() < cost || profile->PremiumCurrencyAmount() < premium) return false;
  profile->TrySpendCurrency(cost, ECurrencyOutcomeSource::CarUpgrade);
  profile->TrySpendPremiumCurrency(premium, EPremiumCurrencyOutcomeSource::CarUpgrade);
  // The prices were read above, since raising the level makes both cost methods speak of the stage
  // after.
  return ForceUpgradeSpec(carId, spec);
}

bool Helper::ForceUpgradeSpec(int carId, ESpec spec) {
  // Checked here too, because this can be called without TryUpgradeSpec and must not go past the
  // last stage.
  if (IsSpecMax(carId, spec)) return false;
  int level = GetSpecLevelCurrent(carId, spec) + 1;
  SetSpecLevelCurrent(carId, spec, level);
  The::PlayerProfile()->Save();
  The::ItemEvents()->CarSpecUpgraded.Invoke(carId, spec, level);
  return true;
}

// ---- Values of the specs ----

int Helper::GetSpecValueCurrent(int carId, ESpec spec, int specLevel) {
  const std::vector<SpecUpgradeStage>& stages = GetAllUpgradeStagesCurrent(carId, spec);
  // With 5 stages, level 9 reads stage 4 and level -1 reads stage 0. If there are no stages, the
  // index is 0 and at() throws.
  return stages.at(size_t(std::clamp(specLevel, 0, std::max(int(stages.size()) - 1, 0)))).Value;
}
int Helper::GetSpecValueCurrent(int carId, ESpec spec) {
  return GetSpecValueCurrent(carId, spec, GetSpecLevelCurrent(carId, spec));
}
int Helper::GetSpecValueCurrentWithDetails(int carId, ESpec spec) {
  return GetSpecValueCurrent(carId, spec) + GetDetailsCurrentValue(carId, spec);
}
int Helper::GetSpecValueNext(int carId, ESpec spec) {
  // At the last stage the next level is the current one, so the value simply stays the same.
  return GetSpecValueCurrent(carId, spec, GetSpecLevelNext(carId, spec));
}
int Helper::GetSpecValueNextWithDetails(int carId, ESpec spec) {
  return GetSpecValueNext(carId, spec) + GetDetailsCurrentValue(carId, spec);
}
int Helper::GetSpecValueMax(int carId, ESpec spec) {
  // Taken from the last tier whatever tier the car is on, with the details' full limit added.
  // Together with GetSpecValueMin, which reads the first stage of tier 0 without details, it spans
  // the car's whole range.
  return GetAllUpgradeStages(carId, GetCarTierLevelMax(carId), spec).back().Value +
         GetDetailsMaxValue(carId, spec);
}
int Helper::GetSpecValueMin(int carId, ESpec spec) {
  return GetAllUpgradeStages(carId, 0, spec).front().Value;
}
int Helper::GetSpecValueMaxForAll(ESpec spec) {
  int max = 0;
  // Goes through the whole bank, not just the player's cars, so the scale doesn't change when a
  // car is received.
  for (const Ref<Car>& car : The::CarBank()->ItemsT()) max = std::max(max, GetSpecValueMax(car->ID(), spec));
  return max;
}
int Helper::GetAllSpecsValueCurrentWithDetails(int carId) {
  return SumOfSpecs([&](ESpec spec) { return GetSpecValueCurrentWithDetails(carId, spec); });
}
int Helper::GetAllSpecsValueMax(int carId) {
  return SumOfSpecs([&](ESpec spec) { return GetSpecValueMax(carId, spec); });
}
int Helper::GetAllSpecsValueMin(int carId) {
  return SumOfSpecs([&](ESpec spec) { return GetSpecValueMin(carId, spec); });
}

// ---- Rank ----

float Helper::GetRankMinCoefficient(int carId) { return CarOf(carId)->data.rankMinMaxCoefficient.x; }
float Helper::GetRankMaxCoefficient(int carId) { return CarOf(carId)->data.rankMinMaxCoefficient.y; }

// Places the car between its weakest and best specs, then maps that share onto the scaled ends.
// With sums from 100 to 300 and coefficients 1 and 2, the ends are 100 and 600; a current sum of
// 150 is a share of 0.25 and gives 100 + 0.25 * 500 = 225.
int Helper::GetRankCurrent(int carId) {
  float min = float(GetAllSpecsValueMin(carId)), max = float(GetAllSpecsValueMax(carId));
  float from = GetRankMinCoefficient(carId) * min, to = GetRankMaxCoefficient(carId) * max;
  // A car whose specs can't grow has no range to divide by and stays at the lower end.
  float share = max == min ? 0 : (float(GetAllSpecsValueCurrentWithDetails(carId)) - min) / (max - min);
  return int(std::nearbyint(from + share * (to - from)));  // a half goes to the even number
}
int Helper::GetRankMax(int carId) {
  // The upper end of the scale in GetRankCurrent, rounded in the same way.
  return int(std::nearbyint(GetRankMaxCoefficient(carId) * float(GetAllSpecsValueMax(carId))));
}

// ---- Prizes ----

int Helper::GetAllSpecLevelSumCurrent(int carId) {
  return SumOfSpecs([&](ESpec spec) { return GetSpecLevelCurrent(carId, spec); });
}
int Helper::GetAllSpecLevelSumMax(int carId) {
  return SumOfSpecs([&](ESpec spec) { return GetSpecLevelMax(carId, spec); });
}

/// For the last tier of a car that has no such prize of its own.
static const Ref<CarUpgradePrize>& CarUpgradePrizeDefault() {
  // Made on first use and then handed out again, so callers share one object and must not change
  // it.
  static engine::Static<Ref<CarUpgradePrize>> prize;
  if (!*prize) {
    *prize = engine::New<CarUpgradePrize>();
    (*prize)->Type = CarUpgradePrize::PrizeType::Car;
    (*prize)->LastStage = true;
  }
  return *prize;
}

std::vector<Ref<CarUpgradePrize>> Helper::GetUpgradePrizesCurrent(int carId,
                                                                  bool excludeBelowCurrentLevelSum) {
  using Prize = Ref<CarUpgradePrize>;
  auto isCar = [](const Prize& prize) { return prize->Type == CarUpgradePrize::PrizeType::Car; };
  // A copy of the list, so that adding and erasing below leave the tier's own data alone. The
  // prizes in it are still shared.
  std::vector<Prize> prizes = CarOf(carId)->GetTier(GetCarTierLevelCurrent(carId))->data.upgradePrizes;
  // The default steps in only on the last tier, when it names no car prize and the shop still has
  // a locked car to give.
  if (std::ranges::none_of(prizes, isCar) && IsCarTierMax(carId) &&
      !UnlockCommonHelper::GetLockedCarIdsForShop().empty()) {
    prizes.push_back(CarUpgradePrizeDefault());
  }
  int sum = GetAllSpecLevelSumCurrent(carId), full = GetAllSpecLevelSumMax(carId);
  std::erase_if(prizes, [&](const Prize& prize) {
    // A prize for the last stage waits for every spec to be full, whatever its StageIndex. With 5
    // levels of 12 done, one with StageIndex 5 is reached and a last-stage one is not.
    bool isReached = prize->LastStage ? sum == full : sum >= prize->StageIndex;
    // Prizes of other types are dropped in any case; the flag only decides about car prizes
    // already reached.
    return !isCar(prize) || (excludeBelowCurrentLevelSum && isReached);
  });
  return prizes;
}

Ref<CarUpgradePrize> Helper::CanClaimUpgradePrize(int carId) {
  int sum = GetAllSpecLevelSumCurrent(carId), full = GetAllSpecLevelSumMax(carId);
  // Needs false here: a prize that matches the sum counts as reached, and true would erase the
  // very one looked for.
  for (const Ref<CarUpgradePrize>& prize : GetUpgradePrizesCurrent(carId, false)) {
    // Equal, not at least: a prize at 5 is offered while the sum is 5 and no longer at 6, so it
    // has to be asked for after each upgrade.
    if (sum == (prize->LastStage ? full : prize->StageIndex)) return prize;
  }
  return {};
}
Ref<CarUpgradePrize> Helper::TryClaimUpgradePrize(int carId) {
  Ref<CarUpgradePrize> prize = CanClaimUpgradePrize(carId);
  if (prize) ClaimUpgradePrize(*prize);
  return prize;
}
void Helper::ClaimUpgradePrize(const CarUpgradePrize& prize) {
  // Only a boss fight needs something prepared in the profile. For a car prize nothing changes
  // here, and TryClaimUpgradePrize hands it to its caller.
  if (prize.Type != CarUpgradePrize::PrizeType::BossFight) return;
  The::PlayerProfile()->BossData().PrepareForBossLevel();
  The::PlayerProfile()->Save();
}

// ---- Which car to upgrade ----

std::optional<int> Helper::GetFirstCarForSpecUpgrade() {
  for (int carId : UnlockItemTypeExtensions::GetAllUnlockedItemIds(EUnlockableItemType::Car)) {
    // Details don't count here: a car with full tier and specs is passed over even if it could
    // still take some.
    if (!IsCarTierAndSpecsFullyUpgraded(carId)) return carId;
  }
  return {};
}
std::optional<int> Helper::SelectCarForSpecUpgrade() {
  int selected = The::PlayerProfile()->SelectedCarID();
  return IsCarTierAndSpecsFullyUpgraded(selected) ? GetFirstCarForSpecUpgrade() : selected;
}
ECarType Helper::GetCarType(int carID) { return CarOf(carID)->data.carType; }

// ---- Details ----

int Helper::GetDetailsMaxValue(int carID, ESpec spec) {
  const CarData& data = CarOf(carID)->data;
  switch (spec) {
    case ESpec::Handling:
      return data.carDetailsHandlingMaxValue;
    case ESpec::TopSpeed:
      return data.carDetailsTopSpeedMaxValue;
    case ESpec::Acceleration:
      return data.carDetailsAccelerationMaxValue;
  }
  return 0;
}

int Helper::GetDetailsCurrentValue(int carID, ESpec spec) {
  // Summed in 64 bits, since value times quantity over many details may exceed an int before the
  // limit is applied.
  int64_t value = 0;
  for (const CarDetailsGameData::Element& element : StateOf(carID).AppliedCarDetails().carDetails) {
    Ref<CarDetail> detail = The::CarDetailsBank()->GetItemT(element.id);
    // Applied details that the bank doesn't know add nothing.
    if (detail && detail->data.spec == spec) value += int64_t(detail->data.value) * element.quantity;
  }
  // With a limit of 40, three details of 15 make 45 and count as 40. IsDetailsMax tests for
  // equality and relies on this cap.
  return int(std::clamp<int64_t>(value, 0, std::max(GetDetailsMaxValue(carID, spec), 0)));
}
bool Helper::IsAllDetailsMax(int carID) {
  return std::ranges::all_of(allSpecs, [&](ESpec spec) { return IsDetailsMax(carID, spec); });
}

// Walks the player's stock and passes on each detail that the bank knows and that matches both the
// spec and the car's type. The three methods below differ only in what they do with it.
template <class Use>
static void ForEachFitting(int carID, ESpec spec, Use use) {
  ECarType carType = Helper::GetCarType(carID);
  for (const CarDetailsGameData::Element& element :
       The::PlayerProfile()->ReceivedCarDetailsData().carDetails) {
    Ref<CarDetail> detail = The::CarDetailsBank()->GetItemT(element.id);
    if (detail && detail->data.spec == spec && detail->data.carType == carType) use(detail, element.quantity);
  }
}
std::vector<Ref<CarDetail>> Helper::GetAvailableDetails(int carID, ESpec spec) {
  std::vector<Ref<CarDetail>> details;
  ForEachFitting(carID, spec, [&](const Ref<CarDetail>& detail, int) { details.push_back(detail); });
  return details;
}
int Helper::GetAvailableDetailsAmount(int carID, ESpec spec) {
  int amount = 0;
  ForEachFitting(carID, spec, [&](const Ref<CarDetail>&, int quantity) { amount += quantity; });
  return amount;
}
Ref<CarDetail> Helper::GetLastAvailableCarDetail(int carID, ESpec spec) {
  std::vector<Ref<CarDetail>> details = GetAvailableDetails(carID, spec);
  // Among equally rare details the first in the stock wins. With no details the result is end(),
  // which must not be read.
  auto rarest =
      std::ranges::max_element(details, {}, [](const Ref<CarDetail>& detail) { return detail->data.rarity; });
  return rarest == details.end() ? nullptr : *rarest;
}
bool Helper::HasAnyAvailableDetail(int carID) {
  return std::ranges::any_of(allSpecs, [&](ESpec spec) {
    // A spec whose details are at the limit is skipped, since TryApplyDetail would refuse whatever
    // fits it.
    return !IsDetailsMax(carID, spec) && !GetAvailableDetails(carID, spec).empty();
  });
}

bool Helper::TryApplyDetail(int carID, int carDetailID) {
  Ref<CarDetail> detail = The::CarDetailsBank()->GetItemT(carDetailID);
  if (!detail || detail->data.carType != GetCarType(carID) || IsDetailsMax(carID, detail->data.spec))
    return false;
  Ref<PlayerProfile> profile = The::PlayerProfile();
  CarDetailsGameData& stock = profile->ReceivedCarDetailsData();
  if (stock.GetAvailableDetailsAmount(carDetailID) < 1) return false;
  // Payment comes after all other checks and before the stock is touched: a refused detail costs
  // nothing, and a failed payment leaves the detail with the player.
  if (!profile->TrySpendCurrency(detail->CostCurrency().Value, ECurrencyOutcomeSource::CarDetailApply))
    return false;
  // The detail moves from the stock to the car, and one Save covers both changes and the payment.
  stock.RemoveDetail(carDetailID);
  StateOf(carID).AppliedCarDetails().AddDetails(carDetailID, 1);
  profile->Save();
  The::ItemEvents()->CarDetailApplied.Invoke(carID, carDetailID);
  return true;
}

bool Helper::ThereAreDetailsToApply() {
  return std::ranges::any_of(The::PlayerProfile()->CarDatas().ReceivedIDs(), [](int carID) {
    // The bank is asked first because the other two checks go through CarOf, which throws for an
    // id it lacks; such a received car is passed over.
    return The::CarBank()->GetItemT(carID) && !IsCarFullyUpgraded(carID) && HasAnyAvailableDetail(carID);
  });
}

}  // namespace Ortavia::Velodash
