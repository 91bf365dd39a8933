// Parts that raise a spec of the cars of one type.
#pragma once

#include "Sources/game/Data/ItemBank.h"
#include "Sources/game/Values/Currency.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

class CarDetail final : public engine::Asset, public IDataBankItem {
 public:
  static constexpr std::string_view notFound = "Can't find CarDetail with ID: {0}";
  struct Data {
    LocalizedText detailName = LocalizedText("NoName");
    ESpec spec = ESpec::Handling;
    ECarType carType = ECarType::Sport;
    ERarity rarity = ERarity::Common;
    int value = 0;  // what it adds to its spec
    EUnlockSource unlockSource = EUnlockSource::Shop;
    Currency costCurrency{100, ECurrencyType::Money};

    REFLECTED(Data);
  };

  int m_ID = 0;
  engine::AssetRef<engine::Sprite> icon;
  Data data;

  int ID() const override { return m_ID; }
  EUnlockSource UnlockSource() const override { return data.unlockSource; }
  LocalizedText LocalizedName() const override { return data.detailName; }
  const Currency& CostCurrency() const { return data.costCurrency; }

  REFLECTED(CarDetail);
};

struct CarDetailsBankJson {
  JsonPatches<CarDetail::Data> datas;
  REFLECTED(CarDetailsBankJson);
};

class CarDetailsBank final : public ItemBank<CarDetail, CarDetailsBankJson> {
 public:
  /// RangeError when there is none.
  engine::Ref<CarDetail> GetRandomCarDetailByRarity(ERarity rarity) const;
  /// Refuses a text that would leave a rarity without any detail: prizes are drawn by rarity.
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;
  REFLECTED(CarDetailsBank);
};

namespace The {
engine::Ref<class CarDetailsBank> CarDetailsBank();
}

}  // namespace Ortavia::Velodash
