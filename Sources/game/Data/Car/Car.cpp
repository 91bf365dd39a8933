/*
 * Gives cars their reflection, upgrade sums, tier lookup and links to cosmetics, and turns them to
 * and from JSON records. ToJson and Patch mirror each other: tiers go out in list order and come
 * back by place. Connected cosmetics are kept as ids and looked up in their banks at each call,
 * with -1 for none. Patch checks those ids against the banks, so the cosmetics banks should be in
 * place before cars are patched.
 */
#include "Sources/game/Data/Car/Car.h"

#include "Sources/game/RewardItems/ConfigFaults.h"

namespace Ortavia::Velodash {

REFLECT(SpecUpgradeStage) {
  FIELD(Value);
  FIELD(Cost);
  FIELD(PremiumCost);
}
REFLECT(CarUpgradePrize) {
  FIELD(Type);
  FIELD(Amount);
  FIELD(LastStage);
  FIELD(StageIndex);
}
REFLECT(CarTierData) {
  FIELD(baseMaterialIndices);
  FIELD(handlingUpgradeValues);
  FIELD(maxSpeedUpgradeValues);
  FIELD(accelerationUpgradeValues);
  FIELD(upgradePrizes);
}
REFLECT(CarData) {
  FIELD(carName);
  FIELD(unlockSource);
  FIELD(carType);
  FIELD(cost);
  FIELD(isPremium);
  FIELD(costPremium);
  FIELD(rankMinMaxCoefficient);
  FIELD(carDetailsHandlingMaxValue);
  FIELD(carDetailsTopSpeedMaxValue);
  FIELD(carDetailsAccelerationMaxValue);
}

// Zero passes, so a stage may be free in either currency.
void SpecUpgradeStage::RefuseFaults() const { Refuse(Cost < 0 || PremiumCost < 0, "a price below 0"); }
void CarData::RefuseFaults() const { Refuse(costPremium < 0, "a price below 0"); }
REFLECT(CarTier) {
  FIELD(carAssetReference);
  FIELD(icon);
  FIELD(iconColor);
  FIELD(data);
}
// Neither m_ID nor engineSound is among these fields, so a JSON text cannot change them.
REFLECT(CarJson) {
  FIELD(data);
  FIELD(carTierDatas).With(JsonListConverter());
  FIELD(connectedSkinId);
  FIELD(connectedTireId);
  FIELD(connectedNeonId);
}
REFLECT(Car) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(data);
  FIELD(tiers);
  FIELD(engineSound);
  FIELD(connectedSkinId);
  FIELD(connectedTireId);
  FIELD(connectedNeonId);
}

const std::vector<SpecUpgradeStage>& CarTier::Stages(ESpec spec) const {
  switch (spec) {
    case ESpec::Handling:
      return data.handlingUpgradeValues;
    case ESpec::TopSpeed:
      return data.maxSpeedUpgradeValues;
    case ESpec::Acceleration:
      return data.accelerationUpgradeValues;
  }
  // Reached only by a value outside the enum, such as one cast from a bad number.
  throw engine::RangeError("no such spec: " + std::to_string(int(spec)));
}

constexpr ESpec allSpecs[] = {ESpec::Handling, ESpec::TopSpeed, ESpec::Acceleration};

int CarTier::MaxUpgradeStageIndex() const {
  int count = 0;
  // The first stage is the start and not an upgrade, hence the -1. Lists of 5, 5 and 4 stages give
  // 4 + 4 + 3 = 11. An empty list would take 1 off the sum.
  for (ESpec spec : allSpecs) count += int(Stages(spec).size()) - 1;
  return count;
}
int CarTier::UpgradeTotalCost() const {
  int cost = 0;
  for (ESpec spec : allSpecs) {
    // Counts the first stage's Cost too, and leaves PremiumCost out.
    for (const SpecUpgradeStage& stage : Stages(spec)) cost += stage.Cost;
  }
  return cost;
}

const engine::Ref<CarTier>& Car::GetTier(int index) const {
  if (index < 0 || index >= TierCount()) {
    throw engine::RangeError(data.carName + " has no tier " + std::to_string(index));
  }
  return tiers[size_t(index)];
}

engine::Ref<CarSkin> Car::ConnectedSkin() const {
  // A negative id returns null without asking the bank; any other needs the bank to be loaded.
  return connectedSkinId < 0 ? nullptr : The::CarSkinsBank()->GetItemT(connectedSkinId);
}
engine::Ref<CarTire> Car::ConnectedTire() const {
  return connectedTireId < 0 ? nullptr : The::CarTiresBank()->GetItemT(connectedTireId);
}
engine::Ref<CarNeon> Car::ConnectedNeon() const {
  return connectedNeonId < 0 ? nullptr : The::CarNeonsBank()->GetItemT(connectedNeonId);
}
bool Car::HasConnectedItem(EUnlockableItemType type, int id) const {
  // Without this an id of -1 would equal a connected id of -1, and "none" would count as a match.
  if (id < 0) return false;
  return (type == EUnlockableItemType::Tire && id == connectedTireId) ||
         (type == EUnlockableItemType::Skin && id == connectedSkinId) ||
         (type == EUnlockableItemType::Neon && id == connectedNeonId);
}
bool Car::IsAnyDetailsCanBeApplied() const {
  // All three maxima must reach 1: 5, 3 and 0 give false.
  return data.carDetailsHandlingMaxValue >= 1 && data.carDetailsTopSpeedMaxValue >= 1 &&
         data.carDetailsAccelerationMaxValue >= 1;
}

CarJson Car::ToJson() const {
  CarJson json{data, {}, connectedSkinId, connectedTireId, connectedNeonId};
  // Keeps the order of tiers, since Patch finds them again by their place.
  for (const engine::Ref<CarTier>& tier : tiers) json.carTierDatas.data.push_back(tier->data);
  return json;
}

/// -1 for one that the bank lacks, which it logs.
template <class Bank>
static int Known(int id, const Bank& bank) {
  // The whole chain is the condition of the ?:. A negative id stops before the bank is asked, so
  // "none" logs nothing, and an absent bank gives -1 as well.
  return id >= 0 && bank && bank->GetItemT(id) ? id : -1;
}

void Car::Patch(const CarJson& json) {
  data = json.data;
  // Comes after data is replaced, so carName is already the new one here. Only a tier's data is
  // overwritten; its asset, icon and colour stay.
  PatchByPlace(tiers, json.carTierDatas, data.carName,
               [](CarTier& tier, const CarTierData& data) { tier.data = data; });
  connectedSkinId = Known(json.connectedSkinId, The::CarSkinsBank());
  connectedNeonId = Known(json.connectedNeonId, The::CarNeonsBank());
  connectedTireId = Known(json.connectedTireId, The::CarTiresBank());
}

}  // namespace Ortavia::Velodash
