/*
 * Carries one event's data, changes and compares its parameters, and makes the nonces and times
 * that events are stamped with. Merge, AddParameter and ReformatParameters work on the one
 * parameter map, while the other fields are const from construction on. The log text and the
 * comparison both lean on PlainText to write values. A nonce goes from a new Guid through SHA-256
 * to base 36.
 */
#include "packages/analytics/Runtime/Event.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/host/Time.h"
#include "engine/reflection/Type.h"
#include "engine/storage/Checksum.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

Parameters JsonAllToOnePackingFormatter::Format(Parameters parameters) const {
  ParameterValue all = ParameterValue::Object();
  // The map came by value, so its values can be moved out. {level: 7, time: 41.5} becomes {data:
  // {level: 7, time: 41.5}}, and an empty map still gives "data" with an empty object.
  for (auto& [key, value] : parameters) all.Set(key, std::move(value));
  return {{"data", std::move(all)}};
}

Event::Event(std::string id, AnalyticService::EventType type, std::vector<std::string> providers,
             AnalyticService::Parameters parameters, Attributes customAttributes, int64_t createdAtTimestamp,
             std::string sessionId, std::string nonce, std::string cedid, int timeSpent)
    : Id(std::move(id)),
      EventType(type),
      TimeSpent(timeSpent),
      Providers(std::move(providers)),
      CreatedAtTimestamp(createdAtTimestamp),
      SessionId(std::move(sessionId)),
      Nonce(std::move(nonce)),
      Cedid(std::move(cedid)),
      CustomAttributes(std::move(customAttributes)),
      _parameters(std::move(parameters)) {}

void Event::Merge(const Event& other) {
  for (const auto& [key, value] : other._parameters) {
    // The other event may carry a "cedid" parameter of its own. Taking it over would make this
    // event's parameter disagree with its Cedid field.
    if (std::ranges::find(MergeIgnoreKeys, key) == MergeIgnoreKeys.end()) AddParameter(key, value);
  }
}
void Event::AddParameter(const std::string& key, ParameterValue value) {
  // A key that is there already gets the new value, so after several merges the last one wins.
  _parameters.insert_or_assign(key, std::move(value));
}
void Event::ReformatParameters(const IParametersFormatter& formatter) {
  _parameters = formatter.Format(std::move(_parameters));
}

static std::string PlainText(const ParameterValue& value) {
  switch (value.kind()) {
    case json::Kind::Null:
      return "";
    case json::Kind::Boolean:
      return engine::ToText(value.AsBool());
    case json::Kind::Single:
      // Narrowed to float first, for the shortest form depends on the width: 0.1f written as a
      // double would read 0.10000000149011612.
      return engine::ToText(float(value.AsReal()));
    case json::Kind::Double:
      return engine::ToText(value.AsReal());
    case json::Kind::Text:
      return value.AsText();
    default:
      return value.ToText();
  }
}

std::string Event::ToText() const {
  std::string text =
      "Analytic Event:\nType: " + std::string(NameOf(EventType)) + ",\nId: " + Id + ",Parameters:,\n";
  for (const auto& [key, value] : _parameters) text += "Key: " + key + ", Value: " + PlainText(value) + "\n";
  text += "CustomAttributes:,\n";
  for (const auto& [key, value] : CustomAttributes) text += "Key: " + key + ", Value: " + value + "\n";
  text += "Providers:,\n";
  for (const std::string& provider : Providers) text += "Provider: " + provider + "\n";
  return text;
}

bool Event::operator==(const Event& other) const {
  // What differs most often comes first: a long list is searched for one.
  return Nonce == other.Nonce && CreatedAtTimestamp == other.CreatedAtTimestamp && Id == other.Id &&
         EventType == other.EventType && TimeSpent == other.TimeSpent && SessionId == other.SessionId &&
         Cedid == other.Cedid && _parameters.size() == other._parameters.size() &&
         std::ranges::all_of(_parameters,
                             [&](const auto& parameter) {
                               // Keys are unique and the sizes were found equal, so looking in one
                               // direction is enough. A missing key ends the comparison.
                               const ParameterValue* its = other._parameters.TryGet(parameter.first);
                               return its &&
                                      ParametersConverter::AreEqualAsParameterValue(parameter.second, *its);
                             }) &&
         CustomAttributes == other.CustomAttributes && Providers.size() == other.Providers.size() &&
         std::ranges::all_of(Providers, [&](const std::string& provider) {
           return std::ranges::find(other.Providers, provider) != other.Providers.end();
         });
}

std::string ParametersConverter::ToString(const ParameterValue& value) {
  if (value.IsNull()) return "null";
  if (value.kind() == json::Kind::Boolean) return value.AsBool() ? "1" : "0";
  return PlainText(value);
}
ParameterValue ParametersConverter::FromString(const std::string& text) {
  // Only "null" gets its kind back. True is written as "1" and returns as the text "1", which
  // AreEqualAsParameterValue still takes for the same.
  return text == "null" ? ParameterValue() : ParameterValue(text);
}
bool ParametersConverter::AreEqualAsParameterValue(const ParameterValue& a, const ParameterValue& b) {
  // Kinds don't matter, only the texts: true equals the text "1", and a null equals the text
  // "null".
  return ToString(a) == ToString(b);
}

std::string NonceUtils::GenerateNonce(size_t length) {
  const std::string digits = Checksum::Sha256(Guid::New().ToText());
  std::string bytes;
  // Two hex digits make one byte, so the 64 digits of a SHA-256 give 32 bytes, more than the 16
  // that ConvertToBase36 asks for.
  for (size_t i = 0; i < digits.size(); i += 2) bytes += char(std::stoi(digits.substr(i, 2), nullptr, 16));
  const std::string nonce = ConvertToBase36(bytes);
  // A 64-bit number has at most 13 digits in base 36, and padding ensures 9. Lengths up to 9
  // therefore always work, while longer ones depend on the number drawn.
  if (length > nonce.size()) throw RangeError("a nonce isn't so long");
  return nonce.substr(0, length);
}
std::string NonceUtils::ConvertToBase36(std::string_view bytes) {
  constexpr std::string_view Base36Chars = "abcdefghijklmnopqrstuvwxyz0123456789";
  uint64_t halves[2];
  if (bytes.size() < sizeof halves) throw ArgumentError("too few bytes for a nonce");
  std::memcpy(halves, bytes.data(), sizeof halves);
  std::string text;
  // Digits come out lowest first, hence the reversal below. The letter a stands for zero: 37 gives
  // "bb", is padded to "bbaaaaaaa" and ends as "aaaaaaabb".
  for (uint64_t rest = halves[0] ^ halves[1]; rest > 0; rest /= 36) text += Base36Chars[rest % 36];
  // Padding goes in before the reversal so that it ends up in front; a zero, for which the loop
  // adds nothing, becomes nine times a.
  text.resize(std::max<size_t>(text.size(), 9), Base36Chars[0]);
  std::ranges::reverse(text);
  return text;
}

int64_t UnixMilliseconds() {
  return (Time::UtcNow() - DateTime::FromUnixSeconds(0)).Ticks() / engine::TimeSpan::ticksPerMillisecond;
}

}  // namespace RiruzuraVozav::AnalyticService
