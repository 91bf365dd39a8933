/*
 * Builds random nicknames from word lists, picks ready-made ones by country, and converts the
 * lists to and from JSON. Both ways to get a nickname end in PickWord, which passes over blank
 * words, and both are const: the caller hands in the reserved names, and nothing here remembers
 * what was given out. JSON goes through separate record structs that are copied field by field.
 * Import and loading both run DropDoubles, so the lookup by country finds a single list for a
 * code.
 */
#include "Sources/game/Data/Nicknames/NicknamesBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/core/Random.h"
#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

REFLECT(CountryNicknames) {
  FIELD(countryCode);
  FIELD(nicknames);
}
REFLECT(NicknamesBank) {
  BASE(Asset);
  FIELD(adjectives);
  FIELD(maleNames);
  FIELD(femaleNames);
  FIELD(uniqueNicknames);
  FIELD(addDigitsToGenerated);
  FIELD(generatedDigitsCount);
}

namespace {
struct CountryJson {
  std::string countryCode;
  JsonList<std::string> nicknames;
};
// A new field of the bank has to be added here, to the reflection below, and to both ExportToJson
// and ImportFromJson. ExportToJson fills this struct by position, so the order of the members
// matters too.
struct NicknamesBankJson {
  JsonList<std::string> adjectives, maleNames, femaleNames;
  JsonList<CountryJson> uniqueNicknames;
  bool addDigitsToGenerated = false;
  int generatedDigitsCount = 0;
};
}  // namespace
REFLECT_PUBLIC(CountryJson) {
  FIELD(countryCode);
  FIELD(nicknames).With(JsonListConverter());
}
REFLECT_PUBLIC(NicknamesBankJson) {
  FIELD(adjectives).With(JsonListConverter());
  FIELD(maleNames).With(JsonListConverter());
  FIELD(femaleNames).With(JsonListConverter());
  FIELD(uniqueNicknames).With(JsonListConverter());
  FIELD(addDigitsToGenerated);
  FIELD(generatedDigitsCount);
}

// Takes a copy, because the blank words are erased from it and the bank's own list must stay as it
// is. An empty result means that no usable word was left; the callers test for that.
static std::string PickWord(std::vector<std::string> words) {
  std::erase_if(words, [](const std::string& word) { return engine::IsBlank(word); });
  return words.empty() ? "" : engine::Random::Rules().Pick(words);
}
static void Append(std::vector<std::string>& words, const std::vector<std::string>& more) {
  words.insert(words.end(), more.begin(), more.end());
}

std::string NicknamesBank::GenerateNickname(NicknameGender gender, const Reserved& reserved) const {
  // Keeps the loop finite when the combinations run out: 2 adjectives and 3 names without digits
  // make only 6 nicknames.
  constexpr int GenerationAttemptsLimit = 100;
  std::vector<std::string> names;
  // Any passes both tests and gets the male names followed by the female ones; Male and Female
  // each pass just one.
  if (gender != NicknameGender::Female) Append(names, maleNames);
  if (gender != NicknameGender::Male) Append(names, femaleNames);
  std::string nickname;
  for (int attempt = 0; attempt < GenerationAttemptsLimit; ++attempt) {
    std::string adjective = PickWord(adjectives), name = PickWord(names);
    if (adjective.empty()) {
      engine::LogError("Adjectives list is empty - cannot generate nickname");
      return "";
    }
    if (name.empty()) {
      engine::LogError(engine::Format("Names list is empty for gender: {0} - cannot generate nickname",
                                      engine::NameOf(gender)));
      return "";
    }
    nickname = adjective + name;
    // Digits are added as characters, so leading zeros stay: a count of 3 with the draws 0, 4 and
    // 2 adds "042". A count above 9 is treated as 9.
    for (int i = 0; addDigitsToGenerated && i < std::min(generatedDigitsCount, 9); ++i) {
      nickname += char('0' + engine::Random::Rules().Range(0, 10));
    }
    if (!reserved.contains(nickname)) break;
  }
  return nickname;
}

std::string NicknamesBank::GetRandomUniqueNickname(const std::string& countryCode,
                                                   const Reserved& reserved) const {
  std::vector<std::string> pool;
  // The match is exact, so "de" doesn't find "DE" and draws from all countries. A country that is
  // found but has no free name left doesn't fall back to the others; the result is then empty.
  auto country = std::ranges::find(uniqueNicknames, countryCode, &CountryNicknames::countryCode);
  if (country != uniqueNicknames.end()) {
    pool = country->nicknames;
  } else {
    for (const CountryNicknames& each : uniqueNicknames) Append(pool, each.nicknames);
  }
  // Reserved names go before the draw, so one draw is enough and no retry loop is needed, unlike
  // in GenerateNickname.
  std::erase_if(pool, [&](const std::string& nickname) { return reserved.contains(nickname); });
  std::string nickname = PickWord(std::move(pool));
  if (nickname.empty()) engine::LogError("No available unique nicknames found");
  return nickname;
}

void NicknamesBank::DropDoubles() {
  std::set<std::string> codes;
  std::erase_if(uniqueNicknames, [&](const CountryNicknames& country) {
    // insert reports false for a code that is already in the set: DE, FR, DE keeps the first two.
    // The set is captured by reference, so its content survives when the algorithm copies the
    // predicate.
    bool isDouble = !codes.insert(country.countryCode).second;
    if (isDouble) engine::LogError("Two lists of nicknames for " + country.countryCode);
    return isDouble;
  });
}

// Names the record type, not the bank, since that is what ExportToJson writes and ImportFromJson
// reads.
const engine::TypeInfo& NicknamesBank::SerializedType() const { return engine::TypeOf<NicknamesBankJson>(); }

std::string NicknamesBank::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                        EJsonType jsonType) const {
  NicknamesBankJson json{JsonList(adjectives), JsonList(maleNames), JsonList(femaleNames), {},
                         addDigitsToGenerated, generatedDigitsCount};
  for (const CountryNicknames& country : uniqueNicknames) {
    json.uniqueNicknames.data.push_back({country.countryCode, JsonList(country.nicknames)});
  }
  return *JsonExtensions::SerializeToJson(json, prettyPrint, settings, jsonType, true);
}

void NicknamesBank::ImportFromJson(const std::string& text, const engine::json::Settings& settings,
                                   EJsonType jsonType) {
  // The text is parsed into a local record before a member is touched, so an exception from
  // parsing leaves the bank with its former content.
  auto json = ImportedRecord<NicknamesBankJson>(text, settings, jsonType);
  adjectives = json.adjectives.data;
  maleNames = json.maleNames.data;
  femaleNames = json.femaleNames.data;
  // The loop appends, so without this a second import would add to the lists of the first.
  uniqueNicknames.clear();
  for (const CountryJson& country : json.uniqueNicknames) {
    uniqueNicknames.push_back({country.countryCode, country.nicknames.data});
  }
  DropDoubles();
  addDigitsToGenerated = json.addDigitsToGenerated;
  // Only the lower bound is enforced here. A count of 15 is stored and exported as 15, though
  // GenerateNickname adds nine digits.
  generatedDigitsCount = std::max(json.generatedDigitsCount, 0);
}

// Within this function its own name hides the class, hence the qualified Velodash::NicknamesBank.
engine::Ref<NicknamesBank> The::NicknamesBank() { return BankOf<Velodash::NicknamesBank>(); }

}  // namespace Ortavia::Velodash
