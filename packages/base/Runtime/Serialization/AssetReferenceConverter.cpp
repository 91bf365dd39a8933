/*
 * Leaves the text of a reference to the plain reading and writing, and only settles what counts as
 * no reference: null on the way out, anything but a non-blank text on the way in.
 */
#include "packages/base/Runtime/Serialization/AssetReferenceConverter.h"

#include "engine/core/Strings.h"

namespace json = engine::json;

namespace RiruzuraVozav::Base {

namespace {

class Converter final : public json::Converter {
 public:
  json::Value Write(engine::Place value, json::General& general) const override {
    json::Value address = general.WritePlain(value);
    return address.AsText().empty() ? json::Value() : address;
  }
  void Read(const json::Value& json, engine::Place value, json::General& general) const override {
    // A number, an object or a blank text is swapped for an empty one here, so the plain reader
    // never sees it.
    bool isAddress = json.IsText() && !engine::IsBlank(json.AsText());
    general.ReadPlain(isAddress ? json : json::Value(""), value);
  }
};

}  // namespace

const json::Converter& AssetReferenceConverter() {
  static const Converter converter;
  return converter;
}

}  // namespace RiruzuraVozav::Base
