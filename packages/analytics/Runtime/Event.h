// One event on its way from the game to those who gather them.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/Map.h"
#include "engine/core/Object.h"
#include "engine/json/Value.h"

namespace RiruzuraVozav::AnalyticService {

enum class EventType : int { Generic = 0, Funnel = 1 };

/// Nothing, yes or no, a number, a text, or a map of them.
using ParameterValue = engine::json::Value;
using Parameters = engine::Map<std::string, ParameterValue>;
using Attributes = engine::Map<std::string, std::string>;

/// Gives the parameters another shape before anybody gets them.
class IParametersFormatter {
 public:
  virtual Parameters Format(Parameters parameters) const = 0;

 protected:
  ~IParametersFormatter() = default;
};

/// Leaves them as they are.
class EmptyParametersFormatter final : public engine::Object, public IParametersFormatter {
 public:
  Parameters Format(Parameters parameters) const override { return parameters; }
};
/// Puts them all into one, "data".
class JsonAllToOnePackingFormatter final : public engine::Object, public IParametersFormatter {
 public:
  Parameters Format(Parameters parameters) const override;
};

/// Only its parameters change, and only until the first provider has it.
class Event final : public engine::Object {
 public:
  Event(std::string id, AnalyticService::EventType type, std::vector<std::string> providers,
        AnalyticService::Parameters parameters, Attributes customAttributes, int64_t createdAtTimestamp,
        std::string sessionId, std::string nonce, std::string cedid, int timeSpent);

  const std::string Id;
  const AnalyticService::EventType EventType;
  const int TimeSpent;  // seconds since the session of the analytics began
  const std::vector<std::string> Providers;
  const int64_t CreatedAtTimestamp;  // Unix milliseconds
  const std::string SessionId;
  const std::string Nonce;  // tells it from all others of its device
  const std::string Cedid;
  const Attributes CustomAttributes;  // what a provider needs to know of this kind of event

  const AnalyticService::Parameters& Parameters() const { return _parameters; }

  /// Takes the parameters of another one, and overwrites its own with them, but for these.
  static constexpr std::array<std::string_view, 1> MergeIgnoreKeys{"cedid"};
  void Merge(const Event& other);
  void AddParameter(const std::string& key, ParameterValue value);
  void ReformatParameters(const IParametersFormatter& formatter);

  /// For the log: several lines.
  std::string ToText() const;
  /// The same in all that it holds; parameters are compared as texts.
  bool operator==(const Event& other) const;

 private:
  AnalyticService::Parameters _parameters;
};
/// As providers see it.
using IEvent = const Event;

/// Parameters as texts: "null", "1" for true, numbers in their shortest form.
struct ParametersConverter {
  static std::string ToString(const ParameterValue& value);
  static ParameterValue FromString(const std::string& text);
  static bool AreEqualAsParameterValue(const ParameterValue& a, const ParameterValue& b);
};

struct NonceUtils {
  /// Random letters and digits, up to 13 of them.
  static std::string GenerateNonce(size_t length);
  /// Of 16 bytes or more. At least 9 characters.
  static std::string ConvertToBase36(std::string_view bytes);
};

/// The time now, as events and batches have it.
int64_t UnixMilliseconds();

}  // namespace RiruzuraVozav::AnalyticService
