// Configs and banks whose data a JSON text can replace.
#pragma once

#include <string>

#include "engine/json/General.h"

namespace RiruzuraVozav::Base {

enum class EJsonType : int {
  General = 0,       // with the caller's settings
  FieldByField = 1,  // the plain form of saves
};

class IJsonExportable {
 public:
  /// The record that the JSON holds.
  virtual const engine::TypeInfo& SerializedType() const = 0;
  virtual EJsonType JsonType() const = 0;
  /// Replaces the object's data, or throws and leaves them as they were.
  virtual void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                              EJsonType jsonType) = 0;
  virtual std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                   EJsonType jsonType) const = 0;

 protected:
  ~IJsonExportable() = default;
};

}  // namespace RiruzuraVozav::Base
