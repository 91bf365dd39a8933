// Configs whose data a JSON text can replace as a whole.
#pragma once

#include "engine/assets/Asset.h"
#include "packages/base/Runtime/Serialization/JsonExtensions.h"
#include "packages/base/Runtime/Serialization/JsonList.h"

namespace Ortavia::Velodash {

using RiruzuraVozav::Base::EJsonType;
using RiruzuraVozav::Base::IJsonExportable;
using RiruzuraVozav::Base::JsonExtensions;
using RiruzuraVozav::Base::JsonList;
using RiruzuraVozav::Base::JsonListConverter;

/// Reads a whole record, or throws; "null" is none.
template <class Record>
Record ImportedRecord(const std::string& json, const engine::json::Settings& settings, EJsonType jsonType) {
  std::optional<Record> record = JsonExtensions::DeserializeFromJson<Record>(json, settings, jsonType, true);
  if (!record) throw engine::json::Error("a config without data");
  return *std::move(record);
}

/// `Base`: for a family of configs that have more in common.
template <class Record, class Base = engine::Asset>
class ConfigWithData : public Base, public IJsonExportable {
 public:
  Record data;

  const engine::TypeInfo& SerializedType() const override { return engine::TypeOf<Record>(); }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override {
    return *JsonExtensions::SerializeToJson(data, prettyPrint, settings, jsonType, true);
  }
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override {
    data = ImportedRecord<Record>(json, settings, jsonType);
  }
};

}  // namespace Ortavia::Velodash
