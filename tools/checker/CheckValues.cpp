/*
 * Finds fields of configs and banks that are registered but that no code reads. Values gathers the
 * field names of the types in use, a search lists where FIELD registers them, and CountWords
 * counts how often each word stands in the code. All of it goes by name, so two fields with the
 * same name are judged as one, and any other use of the word counts as reading.
 */
#include <cctype>
#include <map>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"
#include "tools/checker/Checks.h"

using namespace engine;

namespace {

/// Nothing reads them, and none of them is missed.
constexpr std::string_view unread[] = {
    // For people.
    "_comments",
    "eventName",
    "GizmosColor",
    "questType",
    // Files for other versions of the game have them.
    "_probability",
    "adsFeatureCooldown",
    "doubleTokensCooldownMinutes",
    "doubleTokensDurationMinutes",
    "EnableGarageRewarded",
    "eventCurrencyOfferAmount",
    "FeatureKey",
    "IsGadsmeEnabled",
    "offsetFromPlayerRange",
    "ProductStoreRewardType",
    "TestRepulsionForcePower",
    "UseJobForRoadSliceByDistanceEvaluation",
    // What the system's settings for notifications decide.
    "canBypassDnd",
    "canShowBadge",
    "enableLights",
    "enableVibration",
    "lockScreenVisibility",
    "subTitleKey",
    "vibrationPattern",
};

/// All fields that a designer may change in configs and banks.
class Values {
 public:
  Values() {
    ForEachContentFile([&](const std::string& name, const std::filesystem::path&) {
      if (!name.starts_with("Parameters/") && !name.starts_with("DataBanks/")) return;
      if (const auto config = Assets::Get<Asset>(name.substr(0, name.rfind('.')))) Add(TypeOf(*config));
    });
  }
  bool Has(const std::string& field) const { return fields_.contains(field); }

 private:
  void Add(const TypeInfo& type) {
    // Remembering the types ends the recursion for those that contain themselves, directly or
    // through others.
    if (type.module == "engine" || type.Is<Component>() || !types_.insert(&type).second) return;
    for (const FieldInfo& field : type.fields) {
      fields_.insert(field.name);
      AddWithin(field.type());
    }
  }
  // Unwraps lists, maps and optionals until it gets to a type with fields; of a map just the
  // values are followed.
  void AddWithin(const TypeInfo& type) {
    if (type.list) return AddWithin(type.list->element());
    if (type.map) return AddWithin(type.map->value());
    if (type.optional) return AddWithin(type.optional->value());
    if (!type.reference) return Add(type);
    // A reference may hold any type derived from the declared one, so the fields of all of them
    // are gathered.
    for (const TypeInfo* each : AllTypes())
      if (each->Is(*type.reference->declared)) Add(*each);
  }
  std::set<const TypeInfo*> types_;
  std::set<std::string_view> fields_;
};

// The keys are views into the texts that Sources() holds, so nothing is copied, and those texts
// must outlive the map.
std::map<std::string_view, int> CountWords() {
  std::map<std::string_view, int> counts;
  for (const auto& [file, code] : Sources()) {
    const std::string_view text = code;
    for (size_t i = 0; i < text.size();) {
      // Words in a comment don't count as reading. If the last line has no line break, find gives
      // npos, and min turns that into the end of the text.
      if (text.substr(i, 2) == "//") i = std::min(text.find('\n', i), text.size());
      const size_t start = i;
      while (i < text.size() && (std::isalnum(static_cast<unsigned char>(text[i])) || text[i] == '_')) ++i;
      if (i > start) {
        ++counts[text.substr(start, i - start)];
      } else {
        // Steps over a character that belongs to no word; without it the loop would stand still.
        ++i;
      }
    }
  }
  return counts;
}

}  // namespace

void CheckValues() {
  const Values values;
  std::map<std::string, std::vector<std::string>> registered;
  FindInSources(R"re(\bFIELD\((\w+)\))re", [&](const std::string& where, const std::string& field) {
    if (values.Has(field)) registered[field].push_back(where);
  });
  const std::map<std::string_view, int> words = CountWords();
  // A field registered in two classes has two places, so four mentions are just its declarations
  // and registrations. A fifth one counts as reading.
  for (const auto& [field, places] : registered) {
    if (std::ranges::count(unread, field) > 0) continue;
    // Each is declared, and registered.
    if (words.at(field) <= 2 * int(places.size())) LogError(places.front() + ": nothing reads " + field);
  }
}
