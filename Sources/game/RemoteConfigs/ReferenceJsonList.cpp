/*
 * Lets a list be read from a bare array or from an object that wraps it in "data", and writes the
 * bare form. One shared converter without state serves all callers.
 */
#include "Sources/game/RemoteConfigs/ReferenceJsonList.h"

namespace json = engine::json;

namespace Ortavia::Velodash {

namespace {
class Converter final : public json::Converter {
 public:
  json::Value Write(engine::Place value, json::General& general) const override {
    return general.WritePlain(value);
  }
  void Read(const json::Value& json, engine::Place value, json::General& general) const override {
    // An object without "data" gives no list here and ends as an empty one, just like null.
    const json::Value* list = json.IsObject() ? json.Find("data") : &json;
    if (list && !list->IsNull()) {
      general.ReadPlain(*list, value);
    } else {
      value.type->list->renew(value.address, 0);
    }
  }
};
}  // namespace

const json::Converter& ReferenceJsonListConverter() {
  static const Converter converter;
  return converter;
}

}  // namespace Ortavia::Velodash
