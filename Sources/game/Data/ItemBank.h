// Catalogues of what the player collects.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace Ortavia::Velodash {

using Localization::LocalizedText;

class IDataBankItem {
 public:
  virtual int ID() const = 0;
  virtual EUnlockSource UnlockSource() const = 0;
  virtual LocalizedText LocalizedName() const = 0;

 protected:
  ~IDataBankItem() = default;
};

class IDataBank {
 public:
  virtual std::vector<engine::Ref<IDataBankItem>> Items() const = 0;
  /// Unset for an unknown id, which is logged.
  virtual engine::Ref<IDataBankItem> GetItem(int id) const = 0;

 protected:
  ~IDataBank() = default;
};

/// `format`: "Can't find Car with ID: {0}"
void LogMissingItem(std::string_view format, int id);
/// Says so when a JSON text has another number of entries than the bank.
void CheckCount(size_t entries, size_t items, std::string_view bank);

/// What a JSON text says of the items of a list, by their places.
template <class Data>
using JsonPatches = JsonList<std::optional<Data>>;

/// Items that the text doesn't name stay as they are.
template <class Item, class Data, class Patch>
void PatchByPlace(const std::vector<engine::Ref<Item>>& items, const JsonPatches<Data>& patches,
                  std::string_view list, Patch patch) {
  CheckCount(patches.size(), items.size(), list);
  for (size_t i = 0; i < std::min(items.size(), patches.size()); ++i) {
    if (patches[i]) patch(*items[i], *patches[i]);
  }
}

template <class Item>
class TypedDataBank : public IDataBank {
 public:
  const std::vector<engine::Ref<Item>>& ItemsT() const { return items; }
  engine::Ref<Item> GetItemT(int id) const {
    for (const engine::Ref<Item>& item : items) {
      if (item->ID() == id) return item;
    }
    LogMissingItem(Item::notFound, id);
    return nullptr;
  }
  std::vector<engine::Ref<IDataBankItem>> Items() const override { return {items.begin(), items.end()}; }
  engine::Ref<IDataBankItem> GetItem(int id) const override { return GetItemT(id); }

 protected:
  std::vector<engine::Ref<Item>> items;
};

/// A bank of items whose `data` a JSON text replaces. `Wrapper` is that text's record, with the list in its
/// member `datas`.
template <class Item, class Wrapper>
class ItemBank : public engine::Asset, public TypedDataBank<Item>, public IJsonExportable {
 public:
  const engine::TypeInfo& SerializedType() const override { return engine::TypeOf<Wrapper>(); }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override {
    Wrapper wrapper;
    for (const engine::Ref<Item>& item : this->items) wrapper.datas.data.push_back(item->data);
    return *JsonExtensions::SerializeToJson(wrapper, prettyPrint, settings, jsonType, true);
  }
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override {
    const Wrapper wrapper = ImportedRecord<Wrapper>(json, settings, jsonType);
    PatchByPlace(this->items, wrapper.datas, engine::TypeOf(*this).name,
                 [](Item& item, const auto& data) { item.data = data; });
  }
};

}  // namespace Ortavia::Velodash
