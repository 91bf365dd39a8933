// The catalogue of the store.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"

namespace Ortavia::Velodash {

/// A JSON text replaces the records by their places, never by their names.
class StoreParameters final : public engine::Asset, public IJsonExportable {
 public:
  struct SerializableData {
    JsonList<IAPProductDefinition::Data> products;
    REFLECTED(SerializableData);
  };

  const std::vector<engine::Ref<IAPProductDefinition>>& Products() const { return products; }
  /// Unset for one that isn't there, which is logged.
  engine::Ref<IAPProductDefinition> GetProductByName(EProductName name) const;

  const engine::TypeInfo& SerializedType() const override { return engine::TypeOf<SerializableData>(); }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

 private:
  std::vector<engine::Ref<IAPProductDefinition>> products;
  REFLECTED(StoreParameters);
};

}  // namespace Ortavia::Velodash
