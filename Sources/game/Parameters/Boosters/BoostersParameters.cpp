/*
 * Holds the general booster settings and the list of definitions, and moves both to and from one
 * JSON text. That text carries the settings as a record and each definition as a type with a JSON
 * text of its own inside. The list is checked when the asset is loaded; lookup, export and import
 * rely on it having no unset elements. An import reads everything before it changes anything.
 */
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"

#include <set>

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"

namespace Ortavia::Velodash {

REFLECT(BoostersInternalData) {
  FIELD(BoostersEnabled);
  FIELD(NumberOfLevelRequiredToCompleteToUnlockBoosters);
  FIELD(NumberOfLevelsToNextBoostersOfferAfterSkip);
  FIELD(NumberOfBoostersPlayerMustHaveToSkipBoostersOffer);
  FIELD(CarSpeedMultilpierForUIDuringNitro);
}
REFLECT(BoostersParameters) {
  BASE(Asset);
  FIELD(internalData);
  FIELD(m_BoosterDefinitions);
}

namespace {
// The inner record is kept as text, because its form depends on the type: the definition found for
// boosterType is the one that can read it.
struct DefinitionJson {
  EBoosterType boosterType{};
  std::string boosterDefinitionInternalDataJson;
};
struct BoostersDataJsonWrapper {
  // Optional, so that an import can tell a text without this record from one that has it with
  // default values.
  std::optional<BoostersInternalData> boostersConfigInternalData;
  std::vector<DefinitionJson> boosterDefinitionsDataJsons;
};
}  // namespace
REFLECT_PUBLIC(DefinitionJson) {
  FIELD(boosterType);
  FIELD(boosterDefinitionInternalDataJson);
}
REFLECT_PUBLIC(BoostersDataJsonWrapper) {
  FIELD(boostersConfigInternalData);
  FIELD(boosterDefinitionsDataJsons);
}

// Stops at the first fault. Two definitions are the same kind when they have the same class; the
// text names that class.
std::string BoostersParameters::ValidateBoosterDefinitions(
    const std::vector<engine::Ref<BoosterDefinitionBase>>& all) {
  std::set<std::string_view> classes;
  for (const engine::Ref<BoosterDefinitionBase>& definition : all) {
    if (!definition) return "Missing element in array";
    std::string_view name = engine::TypeOf(*definition).name;
    if (!classes.insert(name).second) return "Same Booster Type in array: " + std::string(name);
  }
  return "";
}
// A fault is logged and the asset stays in use. Of two definitions with the same type both remain,
// and a lookup finds the first.
void BoostersParameters::OnLoaded() {
  std::string fault = ValidateBoosterDefinitions(m_BoosterDefinitions);
  if (!fault.empty()) engine::LogError("BoostersParameters: " + fault);
  // The loops below use each definition without checking it, so unset elements have to go, even
  // when the check stopped at another fault.
  std::erase(m_BoosterDefinitions, nullptr);
}

// Regular and boss levels count together. With the default of 3, boosters are unlocked as soon as
// the third is completed. BoostersEnabled isn't looked at here.
bool BoostersParameters::IsBoostersUnlocked() const {
  return The::PlayedLevels()->CompletedRegularAndBossLevelsCount() >=
         internalData.NumberOfLevelRequiredToCompleteToUnlockBoosters;
}

engine::Ref<BoosterDefinitionBase> BoostersParameters::GetBoosterDefinitionByBoosterType(
    EBoosterType type) const {
  for (const engine::Ref<BoosterDefinitionBase>& definition : m_BoosterDefinitions) {
    if (definition->BoosterType() == type) return definition;
  }
  return nullptr;
}

// Names the wrapper and not this class, since the wrapper is what export writes and import reads.
const engine::TypeInfo& BoostersParameters::SerializedType() const {
  return engine::TypeOf<BoostersDataJsonWrapper>();
}

// Each definition writes its own record to a string first, so the result is JSON with JSON texts
// inside it. The settings and jsonType given here apply to the outer text alone.
std::string BoostersParameters::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                             EJsonType jsonType) const {
  BoostersDataJsonWrapper wrapper{internalData, {}};
  for (const engine::Ref<BoosterDefinitionBase>& definition : m_BoosterDefinitions) {
    wrapper.boosterDefinitionsDataJsons.push_back({definition->BoosterType(), definition->ExportToJson()});
  }
  return *JsonExtensions::SerializeToJson(wrapper, prettyPrint, settings, jsonType, true);
}

// Works in two steps, so that a bad text leaves everything as it was. If the nitro's text is fine
// and the shield's can't be read, the throw comes before the nitro has changed. Definitions that
// the text doesn't mention keep their values.
void BoostersParameters::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                        EJsonType jsonType) {
  auto wrapper = ImportedRecord<BoostersDataJsonWrapper>(json, settings, jsonType);
  if (!wrapper.boostersConfigInternalData) throw engine::json::Error("boosters without their main record");
  std::vector<std::function<void()>> changes;
  for (const DefinitionJson& entry : wrapper.boosterDefinitionsDataJsons) {
    if (engine::Ref<BoosterDefinitionBase> definition =
            GetBoosterDefinitionByBoosterType(entry.boosterType)) {
      // Parses now and changes nothing yet; the result refers to the definition, which
      // m_BoosterDefinitions keeps alive until the changes run.
      changes.push_back(definition->ReadJson(entry.boosterDefinitionInternalDataJson));
    } else {
      // An entry for a kind that isn't in the list is logged and skipped, and the others still
      // count.
      engine::LogError("Can't find BoosterDefinition of type: " + engine::NameOf(entry.boosterType));
    }
  }
  // All texts have been read by now; what is left is copying the values into place.
  internalData = *wrapper.boostersConfigInternalData;
  for (const std::function<void()>& change : changes) change();
}

// Unset before the start-up has made the holders, or when the asset couldn't be loaded.
engine::Ref<BoostersParameters> The::BoostersParameters() {
  return ParametersOf<Velodash::BoostersParameters>();
}

}  // namespace Ortavia::Velodash
