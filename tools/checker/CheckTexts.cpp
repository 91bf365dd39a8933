/*
 * Looks for words that have no translation. Texts takes the English catalogue as the measure and
 * compares the other languages with it while it is built. CheckTexts then asks it about the labels
 * of templates, the texts in JSON files and the keys in code. A key has to be known in English; a
 * sample may also pass by its words alone.
 */
#include <regex>
#include <set>

#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/Common/Localization/Localizer.h"
#include "Sources/Common/Localization/TextLocalizer.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/reflection/MemberPath.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Files.h"
#include "engine/ui/Text.h"
#include "tools/checker/Checks.h"

using namespace engine;
using namespace Ortavia::Localization;

namespace {

/// "Chest {0}" and "CHEST 2" are "chest".
std::string LettersOf(const std::string& text) {
  // Tags and places come first in the pattern, so that their own letters go with them: "<b>Chest
  // {0}</b>" leaves "chest", not "bchestb". A text without Latin letters comes out empty.
  static const std::regex others(R"(<[^>]*>|\{[^}]*\}|[^a-z])");
  return std::regex_replace(Lower(text), others, "");
}
/// A number or a sign is the same in all languages.
bool IsWords(const std::string& text) { return LettersOf(text).size() > 1; }

/// "{0}" and "{1:D2}", in their order.
std::string PlacesOf(const std::string& text) {
  static const std::regex place(R"(\{[^}]*\})");
  // The set sorts the places and drops repeated ones, so a translation may use them in another
  // order: "{1} of {0}" and "{0}: {1}" both give "{0}{1}". A different format counts as a
  // different place: "{1:D2}" isn't "{1}".
  std::set<std::string> places;
  for (std::sregex_iterator found(text.begin(), text.end(), place), end; found != end; ++found)
    places.insert(found->str());
  std::string all;
  for (const std::string& one : places) all += one;
  return all;
}

class Texts {
 public:
  // The config must have English texts, as the pointer is used without a check; CheckTexts makes
  // sure of it.
  explicit Texts(const LocalizationDataConfig& config) {
    for (const LocalizedStringData& text : *config.TryGetLocalizedString(ELocaleLanguage::English)) {
      // If a key is there twice, emplace keeps the first text.
      english_.emplace(text.key, text.localizedString);
      letters_.insert(LettersOf(text.localizedString));
    }
    // Must come after the loop above, because CheckLanguage compares with english_.
    for (const LanguageLocalizationData& other : config.localizedStringsData) CheckLanguage(other);
  }
  bool Knows(const std::string& key) const { return english_.contains(key); }
  /// By whatever key.
  bool Says(const std::string& words) const { return letters_.contains(LettersOf(words)); }

 private:
  void CheckLanguage(const LanguageLocalizationData& other) const {
    // A copy to cross off from: a key is erased once its translation is found, so what remains at
    // the end has none. A second entry with the same key finds nothing any more, which is why the
    // message below names both causes.
    std::map<std::string, std::string> rest = english_;
    for (const auto& [key, text] : other.localizedStringsData) {
      const std::string where = Format("Texts/{0}: {1}", NameOf(other.language), key);
      auto english = rest.find(key);
      if (english == rest.end()) {
        LogError(where + ": there is no such text in English, or it is there twice");
        continue;
      }
      if (PlacesOf(english->second) != PlacesOf(text))
        LogError(Format("{0}: its places for values aren't those of \"{1}\"", where, english->second));
      // Erasing ends the life of the iterator, so the comparison and its message have to come
      // before.
      rest.erase(english);
    }
    for (const auto& [key, text] : rest)
      LogError(Format("Texts/{0}: {1}: \"{2}\" has no translation", NameOf(other.language), key, text));
  }

  std::map<std::string, std::string> english_;
  std::set<std::string> letters_;
};

/// A label translates what it says, or has a key. Samples show texts as code will fill them.
void CheckLabel(const std::string& address, const TMProUITextLocalizer& localizer, const Texts& texts) {
  // The text that the component refers to goes first, and the one on its own object is the
  // fallback.
  auto label = Get<Ref<Text>>(localizer, "textComponent");
  if (!label) label = localizer.Get<Text>();
  std::string key = localizer.LocalizationKey(), words = label ? label->text : "";
  // Without a key, "x2" is passed over, as it has just one letter. With a key the label is checked
  // whatever it says.
  if (!localizer.Enabled() || (key.empty() && !IsWords(words))) return;
  bool isSample = address.starts_with("UI/Samples/");
  // "CHEST 2" passes if some English text is "Chest {0}". A sample whose words aren't found must
  // still have a known key, like other labels.
  if (isSample && texts.Says(words)) return;
  if (!texts.Knows(key.empty() ? Localizer::TextToLocalizationKey(words) : key))
    LogError(Format("{0}: {1}: \"{2}\" has no translation", address, localizer.sceneObject().Path(), words));
}

/// Texts in configs, catalogues and components: { "localizationKey": "paint_lemon", "defaultText": "Lemon" }.
void CheckLocalizedTexts(const std::string& file, const json::Value& json, const Texts& texts) {
  if (json.IsArray()) {
    for (const json::Value& element : json.Elements()) CheckLocalizedTexts(file, element, texts);
  } else if (json.IsObject()) {
    // Words need a known key beside them, and a key without words must be known. If the words are
    // just a number or a sign, the key beside them isn't checked.
    const json::Value *words = json.Find("defaultText"), *key = json.Find("localizationKey");
    if (words && IsWords(words->AsText()) && !(key && texts.Knows(key->AsText())))
      LogError(Format("{0}: \"{1}\" has no translation", file, words->AsText()));
    else if (key && !words && !texts.Knows(key->AsText()))
      LogError(Format("{0}: there is no text '{1}'", file, key->AsText()));
    // Goes on into the members even after a report, since texts may lie within texts.
    for (const json::Member& member : json.Members()) CheckLocalizedTexts(file, member.value, texts);
  }
}

}  // namespace

void CheckTexts() {
  auto config = Assets::Get<LocalizationDataConfig>("DataBanks/LocalizationDataConfig");
  if (!config || !config->TryGetLocalizedString(ELocaleLanguage::English)) return;
  const Texts texts(*config);
  ForEachTemplate([&](const std::string& address, SceneObject& root) {
    if (address.starts_with("UI/Parts/")) return;  // whoever uses them says the words
    ForEachObject(root, [&](SceneObject& object) {
      for (const auto& localizer : object.GetAll<TMProUITextLocalizer>())
        CheckLabel(address, *localizer, texts);
    });
  });
  ForEachContentFile([&](const std::string& name, const std::filesystem::path& file) {
    if (file.extension() != ".json") return;
    const std::string text = Files::Read(file);
    // The search in the raw text spares parsing files that have neither field.
    if (text.find("\"defaultText\"") != text.npos || text.find("\"localizationKey\"") != text.npos)
      CheckLocalizedTexts(name, json::Parse(text), texts);
  });
  // LocalizedText("purchase", "Purchase"), and Localizer::Localize.
  FindInSources(R"re((?:LocalizedText|Localize|indicatorTextFormat)[({]"(\w+)",\s*")re",
                [&](const std::string& where, const std::string& key) {
                  if (!texts.Knows(key)) LogError(Format("{0}: there is no text '{1}'", where, key));
                });
}
