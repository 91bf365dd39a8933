/*
 * Looks products up by name, and moves their data records out to JSON and back. Export writes the
 * records in the order of the products and import reads them back in that order, so the place in
 * the list is what ties a text to the catalogue.
 */
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"

#include "engine/core/Format.h"

namespace Ortavia::Velodash {

using engine::Ref;

REFLECT(StoreParameters::SerializableData) { FIELD(products).With(JsonListConverter()); }
REFLECT(StoreParameters) {
  BASE(Asset);
  FIELD(products);
}

// The search runs from the front, so of two products with one name the first is found.
Ref<IAPProductDefinition> StoreParameters::GetProductByName(EProductName name) const {
  auto found = std::ranges::find(products, name, [](const auto& product) { return product->Name(); });
  if (found != products.end()) return *found;
  engine::LogError(engine::Format("Can't find product with name: {0}", engine::NameOf(name)));
  return nullptr;
}

std::string StoreParameters::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                          EJsonType jsonType) const {
  const SerializableData all{JsonList<IAPProductDefinition::Data>::TransformCreate(
      products, [](const auto& one) { return one->data; })};
  return *JsonExtensions::SerializeToJson(all, prettyPrint, settings, jsonType, true);
}

void StoreParameters::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                     EJsonType jsonType) {
  auto all = ImportedRecord<SerializableData>(json, settings, jsonType);
  if (all.products.size() != products.size()) {
    engine::LogError(
        engine::Format("The catalogue has {0} products, its JSON {1}", products.size(), all.products.size()));
  }
  // Records are written before the count is judged. With 3 products and 2 records the first two
  // are patched, then the error names product 2; with 4 records the last is left out and only
  // logged.
  const size_t count = std::min(all.products.size(), products.size());
  for (size_t i = 0; i < count; ++i) products[i]->Patch(std::move(all.products[i]));
  if (count < products.size()) throw engine::RangeError(engine::Format("no product {0}", count));
}

}  // namespace Ortavia::Velodash
