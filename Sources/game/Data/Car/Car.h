// A car as the catalogue has it, with its tiers.
#pragma once

#include "Sources/game/Data/Customization/CarNeonsBank.h"
#include "Sources/game/Data/Customization/CarSkinsBank.h"
#include "Sources/game/Data/Customization/CarTiresBank.h"
#include "Sources/game/Sound/SoundItemID.h"

namespace Ortavia::Velodash {

struct SpecUpgradeStage {
  int Value = 0;        // of the spec
  int Cost = 0;         // in money, to get here
  int PremiumCost = 0;  // in gems

  void RefuseFaults() const;
  REFLECTED(SpecUpgradeStage);
};

/// Two of a tier may be alike, so they are told apart as objects.
class CarUpgradePrize final : public engine::Object {
 public:
  enum class PrizeType : int { XP = 0, Car = 1, BossFight = 2 };
  PrizeType Type = PrizeType::XP;
  int Amount = 1;
  bool LastStage = false;  // given when all specs of the tier are full
  int StageIndex = 1;      // else at this sum of spec levels

  REFLECTED(CarUpgradePrize);
};

struct CarTierData {
  std::vector<int> baseMaterialIndices{1};
  std::vector<SpecUpgradeStage> handlingUpgradeValues{{}};  // the first stage is where it starts
  std::vector<SpecUpgradeStage> maxSpeedUpgradeValues{{}};
  std::vector<SpecUpgradeStage> accelerationUpgradeValues{{}};
  std::vector<engine::Ref<CarUpgradePrize>> upgradePrizes;

  REFLECTED(CarTierData);
};

class CarTier final : public engine::Object {
 public:
  using Data = CarTierData;
  engine::AssetRef<engine::SceneObject> carAssetReference;
  engine::AssetRef<engine::Sprite> icon;
  engine::Color iconColor;
  Data data;

  /// Of the three specs together.
  int MaxUpgradeStageIndex() const;
  int UpgradeTotalCost() const;
  const std::vector<SpecUpgradeStage>& Stages(ESpec spec) const;

  REFLECTED(CarTier);
};

struct CarData {
  std::string carName;
  EUnlockSource unlockSource = EUnlockSource::Shop;
  ECarType carType = ECarType::Sport;
  Currency cost;
  bool isPremium = false;
  int costPremium = 0;  // in gems, on top
  engine::Vec2 rankMinMaxCoefficient{1, 1};
  int carDetailsHandlingMaxValue = 0;  // what details can add at most
  int carDetailsTopSpeedMaxValue = 0;
  int carDetailsAccelerationMaxValue = 0;

  void RefuseFaults() const;
  REFLECTED(CarData);
};

/// What a JSON text may change of a car.
struct CarJson {
  CarData data;
  JsonPatches<CarTierData> carTierDatas;
  int connectedSkinId = -1, connectedTireId = -1, connectedNeonId = -1;  // -1: none
  REFLECTED(CarJson);
};

class Car final : public engine::Asset, public IDataBankItem {
 public:
  using Data = CarData;
  static constexpr std::string_view notFound = "Can't find Car with ID: {0}";

  int m_ID = 0;
  Data data;
  std::vector<engine::Ref<CarTier>> tiers;
  Sound::SoundItemID engineSound;
  // Cosmetics that come with the car; -1: none.
  int connectedSkinId = -1, connectedTireId = -1, connectedNeonId = -1;

  int ID() const override { return m_ID; }
  EUnlockSource UnlockSource() const override { return data.unlockSource; }
  LocalizedText LocalizedName() const override { return LocalizedText(data.carName); }
  const Currency& CostCurrency() const { return data.cost; }
  int TierCount() const { return int(tiers.size()); }
  const engine::Ref<CarTier>& BaseTier() const { return GetTier(0); }
  const engine::Ref<CarTier>& GetTier(int index) const;
  engine::Ref<CarSkin> ConnectedSkin() const;
  engine::Ref<CarTire> ConnectedTire() const;
  engine::Ref<CarNeon> ConnectedNeon() const;
  bool HasConnectedItem(EUnlockableItemType type, int id) const;
  bool IsAnyDetailsCanBeApplied() const;

  CarJson ToJson() const;
  void Patch(const CarJson& json);

  REFLECTED(Car);
};

}  // namespace Ortavia::Velodash
