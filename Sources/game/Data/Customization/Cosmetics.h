// What makes a car the player's own: paints, wheels and neon lights.
#pragma once

#include "Sources/game/Data/ItemBank.h"
#include "Sources/game/Values/Currency.h"
#include "engine/core/Maths.h"

namespace engine {
// Declared by name only: the items below hold asset references to these types and never touch
// their members here.
class Material;
class SceneObject;
class Sprite;
}  // namespace engine

namespace Ortavia::Velodash {

/// Each kind names it in its own way in JSON.
struct CosmeticData {
  EUnlockSource unlockSource = EUnlockSource::Shop;
  Currency costCurrency{100, ECurrencyType::Money};
  LocalizedText itemName = LocalizedText("NoName");
  REFLECTED(CosmeticData);
};
struct CarTireData : CosmeticData {
  // Runs after the base has built its default name and changes only the localization key of it.
  CarTireData() { itemName.localizationKey = "no_name_tire"; }
  REFLECTED(CarTireData);
};
struct CarSkinData : CosmeticData {
  REFLECTED(CarSkinData);
};
struct CarNeonData : CosmeticData {
  REFLECTED(CarNeonData);
};

// The kinds differ in their data record, which is a template parameter, so the getters are written
// once and read straight from the typed data.
template <class DataOfKind>
class Cosmetic : public engine::Asset, public IDataBankItem {
 public:
  using Data = DataOfKind;
  // The ID and the icon stand outside `data`. An import assigns `data` as a whole, so these keep
  // what the asset gave them.
  int m_ID = 0;
  engine::AssetRef<engine::Sprite> icon;
  engine::Color iconColor;
  Data data;

  int ID() const override { return m_ID; }
  EUnlockSource UnlockSource() const override { return data.unlockSource; }
  LocalizedText LocalizedName() const override { return data.itemName; }
  // Not part of IDataBankItem, so a caller needs the concrete kind. The reference points into
  // `data`, so an import changes the price seen through it.
  const Currency& CostCurrency() const { return data.costCurrency; }
};

class CarTire final : public Cosmetic<CarTireData> {
 public:
  // GetItemT in the typed bank reads this member by name, so an item class without it can't be
  // looked up there. The requested id takes the place of {0}.
  static constexpr std::string_view notFound = "Can't find CarTire with ID: <b>{0}</b>";
  engine::AssetRef<engine::SceneObject> tirePrefab;  // the wheels
  REFLECTED(CarTire);
};
class CarSkin final : public Cosmetic<CarSkinData> {
 public:
  static constexpr std::string_view notFound = "Can't find CarSkin with ID: {0}";
  engine::AssetRef<engine::Material> bodyMaterial;
  REFLECTED(CarSkin);
};
class CarNeon final : public Cosmetic<CarNeonData> {
 public:
  static constexpr std::string_view notFound = "Can't find CarNeon with ID: {0}";
  engine::AssetRef<engine::SceneObject> neonPrefab;
  REFLECTED(CarNeon);
};

// Entries match items by place, not by ID. With three tires and a list of two entries whose first
// is unset, only the second tire gets new data, and the differing count is logged.
struct CarTiresBankJson {
  JsonPatches<CarTireData> datas;
  REFLECTED(CarTiresBankJson);
};
struct CarSkinsBankJson {
  JsonPatches<CarSkinData> datas;
  REFLECTED(CarSkinsBankJson);
};
struct CarNeonsBankJson {
  JsonPatches<CarNeonData> datas;
  REFLECTED(CarNeonsBankJson);
};

/// Its JSON names the list "carSkins": files out there do.
class CarTiresBank final : public ItemBank<CarTire, CarTiresBankJson> {
  REFLECTED(CarTiresBank);
};
// Lookup, export and import are inherited from ItemBank. The second argument has to be a record
// with a member `datas`, because both directions go through it.
class CarSkinsBank final : public ItemBank<CarSkin, CarSkinsBankJson> {
  REFLECTED(CarSkinsBank);
};
class CarNeonsBank final : public ItemBank<CarNeon, CarNeonsBankJson> {
  REFLECTED(CarNeonsBank);
};

}  // namespace Ortavia::Velodash
