// What makes a car the player's own: paints, wheels and neon lights.
#pragma once

#include "Sources/game/Data/ItemBank.h"
#include "Sources/game/Values/Currency.h"
#include "engine/core/Maths.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

/// Each kind names it in its own way in JSON.
struct CosmeticData {
  EUnlockSource unlockSource = EUnlockSource::Shop;
  Currency costCurrency{100, ECurrencyType::Money};
  LocalizedText itemName = LocalizedText("NoName");
  REFLECTED(CosmeticData);
};

template <class DataOfKind>
class Cosmetic : public engine::Asset, public IDataBankItem {
 public:
  using Data = DataOfKind;
  int m_ID = 0;
  engine::AssetRef<engine::Sprite> icon;
  engine::Color iconColor;
  Data data;

  int ID() const override { return m_ID; }
  EUnlockSource UnlockSource() const override { return data.unlockSource; }
  LocalizedText LocalizedName() const override { return data.itemName; }
  const Currency& CostCurrency() const { return data.costCurrency; }

 protected:
  template <class Kind>
  static void DescribeCosmetic(engine::TypeBuilder<Kind>& type) {
    BASE(engine::Asset);
    FIELD(m_ID);
    FIELD(icon);
    FIELD(iconColor);
    FIELD(data);
  }
};

}  // namespace Ortavia::Velodash
