/*
 * Reports content that nothing seems to use: interface files, sounds of the bank and English
 * texts. Names is filled first with the quoted strings and sound numbers found in content and
 * code, and CheckLeftovers then asks it about one item after another. The match is by text alone,
 * so a name quoted by chance counts as used.
 */
#include <regex>
#include <set>

#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Sound/SoundsBank.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "tools/checker/Checks.h"

using namespace engine;
using namespace Ortavia::Localization;

namespace {

/// For people and tests to look at.
constexpr const char* samples = "UI/Samples/";

/// All that stands between quotes in content and code. "place_{0}" names whatever fits.
class Names {
 public:
  Names() {
    static const std::regex quoted(R"re("((?:[^"\\\n]|\\.)*)")re"), sound(R"re(\{\s*"ID":\s*(\d+)\s*\})re");
    ForEachContentFile([&](const std::string& name, const std::filesystem::path& file) {
      // A string in these folders doesn't count as a use, so what is named there and nowhere else
      // still gets reported.
      if (file.extension() != ".json" || name.starts_with("Texts/") || name.starts_with("Models/") ||
          name.starts_with(samples))
        return;
      const std::string text = Files::Read(file);
      for (std::sregex_iterator found(text.begin(), text.end(), quoted), end; found != end; ++found)
        Add((*found)[1]);
      // The pattern wants an object with nothing but the number, as { "ID": 12 }. An object with
      // more fields beside its ID isn't taken for a use.
      for (std::sregex_iterator found(text.begin(), text.end(), sound), end; found != end; ++found)
        sounds_.insert(std::stoi((*found)[1]));
    });
    // Just small letters and underscores may stand around {0}, so the name needs no escaping as a
    // regex: "place_{0}" becomes "place_.+", which fits "place_3" but not "place_".
    FindInSources(R"re("((?:[^"\\\n]|\\.)*)")re", [&](const std::string&, const std::string& name) {
      Add(name);
      // "{0}m" is a time.
      if (std::regex_match(name, std::regex(R"([a-z_]*\{0\}[a-z_]*)")) && name.find('_') != name.npos)
        patterns_.emplace_back(std::regex_replace(name, std::regex(R"(\{0\})"), ".+"));
    });
    // A window goes by the name of its class, which somebody has to ask for.
    FindInSources(R"re((?:<|using \w+ = )(?:\w+::)*(\w+)[>;])re",
                  [&](const std::string&, const std::string& name) { classes_.insert(name); });
  }
  bool Has(const std::string& name) const {
    return names_.contains(name) || std::ranges::any_of(patterns_, [&](const std::regex& pattern) {
             return std::regex_match(name, pattern);
           });
  }
  bool HasClass(const std::string& name) const { return classes_.contains(name); }
  bool HasSound(int id) const { return sounds_.contains(id); }

 private:
  void Add(const std::string& name) {
    names_.insert(name);
    // Code and labels may give the words instead of a key, so the key made from these words counts
    // as used too.
    names_.insert(Localizer::TextToLocalizationKey(name));
  }
  std::set<std::string> names_, classes_;
  std::set<int> sounds_;
  std::vector<std::regex> patterns_;
};

}  // namespace

void CheckLeftovers() {
  const Names names;
  ForEachContentFile([&](const std::string& name, const std::filesystem::path& file) {
    if (!name.starts_with("UI/") || name.starts_with(samples)) return;
    // "UI/Screen/Shop.json" gives the address "UI/Screen/Shop", and the stem "Shop" is compared
    // with the names of classes.
    const std::string address = name.substr(0, name.rfind('.'));
    const bool isWindow = name.starts_with("UI/Screen/") && names.HasClass(file.stem());
    if (!isWindow && !names.Has(address)) LogError(name + ": nothing shows it");
  });
  if (auto bank = Assets::Get<Ortavia::Velodash::Sound::SoundsBank>("DataBanks/SoundsBank"))
    for (const auto& item : bank->Items())
      if (!names.HasSound(item->ID()))
        LogError("DataBanks/SoundsBank: " + item->Event + ": nothing plays it");
  auto config = Assets::Get<LocalizationDataConfig>("DataBanks/LocalizationDataConfig");
  const auto* texts = config ? config->TryGetLocalizedString(ELocaleLanguage::English) : nullptr;
  if (!texts) return;
  for (const LocalizedStringData& text : *texts)
    if (!names.Has(text.key)) LogError("Texts: " + text.key + ": nothing says it");
}
