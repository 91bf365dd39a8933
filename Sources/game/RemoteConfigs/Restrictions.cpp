/*
 * Decides for whom a remote config holds. The converter turns the type name in the JSON into one
 * of the restriction classes, reflection fills its fields, and IsPasses weighs these against the
 * player's profile, the platform, the clock or the monthly events. The answer is worked out anew
 * on each call, so it can change while the game runs. A composite hands both IsPasses and
 * LacksTime on to its parts.
 */
#include "Sources/game/RemoteConfigs/Restrictions.h"

#include <algorithm>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Values/AppVersionUtils.h"
#include "engine/host/Time.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"
#include "packages/base/Runtime/Serialization/JsonList.h"

using engine::DateTime;
using engine::TypeOf;

namespace Ortavia::Velodash {

// Built on the first call and kept until the program ends, so the reference given to the type
// below stays valid. The names are part of the data format: a new kind needs an entry here, and a
// changed spelling no longer matches configs that use the old one.
static const engine::json::Converter& SerializableRestrictionConverter() {
  static const engine::json::ByName converter(
      "restriction type", {{"PlayerLevel", &TypeOf<PlayerLevelRestriction>},
                           {"FeatureFlag", &TypeOf<FeatureFlagRestriction>},
                           {"DateTime", &TypeOf<DateTimeRestriction>},
                           {"Platform", &TypeOf<PlatformRestriction>},
                           {"AlwaysTrue", &TypeOf<AlwaysTrueRestriction>},
                           {"AlwaysFalse", &TypeOf<AlwaysFalseRestriction>},
                           {"Composite", &TypeOf<CompositeRestriction>},
                           {"MonthlyEventWindow", &TypeOf<MonthlyEventWindowRestriction>},
                           {"MonthlyEventInactive", &TypeOf<MonthlyEventInactiveRestriction>},
                           {"FirstLaunchVersionAtLeast", &TypeOf<FirstLaunchVersionAtLeastRestriction>},
                           {"FirstLaunchVersionAtMost", &TypeOf<FirstLaunchVersionAtMostRestriction>},
                           {"PersistenGroup", &TypeOf<PersistenGroupRestriction>}});
  return converter;
}

REFLECT(SerializableRestriction) { type.With(SerializableRestrictionConverter()); }
REFLECT(PlayerLevelRestriction) {
  BASE(SerializableRestriction);
  FIELD(MinLevel);
  FIELD(Operator);
}
REFLECT(FeatureFlagRestriction) {
  BASE(SerializableRestriction);
  FIELD(FeatureKey);
  FIELD(ExpectedValue);
}
REFLECT(DateTimeRestriction) {
  BASE(SerializableRestriction);
  FIELD(StartDateUtc);
  FIELD(EndDateUtc);
}
REFLECT(PlatformRestriction) {
  BASE(SerializableRestriction);
  FIELD(Platform);
}
REFLECT(AlwaysTrueRestriction) { BASE(SerializableRestriction); }
REFLECT(AlwaysFalseRestriction) { BASE(SerializableRestriction); }
REFLECT(CompositeRestriction) {
  BASE(SerializableRestriction);
  FIELD(Mode);
  FIELD(Restrictions).With(RiruzuraVozav::Base::JsonReferenceListConverter());
}
REFLECT(MonthlyEventWindowRestriction) {
  BASE(SerializableRestriction);
  FIELD(EventId);
  FIELD(DaysBeforeStart);
}
REFLECT(MonthlyEventInactiveRestriction) {
  BASE(SerializableRestriction);
  FIELD(EventId);
}
REFLECT(FirstLaunchVersionAtLeastRestriction) {
  BASE(SerializableRestriction);
  FIELD(Version);
}
REFLECT(FirstLaunchVersionAtMostRestriction) {
  BASE(SerializableRestriction);
  FIELD(Version);
}
REFLECT(PersistenGroupRestriction) {
  BASE(SerializableRestriction);
  FIELD(minNumber);
  FIELD(maxNumber);
}

// With MinLevel 20, Less passes at 19 completed levels and fails at 20; GreaterOrEqual does the
// reverse. An operator number outside the enum fails at any level.
bool PlayerLevelRestriction::IsPasses() const {
  const int played = The::PlayerProfile()->CompletedLevelsCount();
  return Operator == EComparisonOperator::Less
             ? played < MinLevel
             : Operator == EComparisonOperator::GreaterOrEqual && played >= MinLevel;
}

bool DateTimeRestriction::LacksTime() const { return !UnixTimeProvider::Instance()->IsTimeReceived(); }
bool DateTimeRestriction::IsPasses() const {
  const engine::Ref<UnixTimeProvider> server = UnixTimeProvider::Instance();
  // This no is provisional, even if neither date is set; LacksTime tells it from a real one.
  if (!server->IsTimeReceived()) return false;
  const DateTime now = server->DateTime();
  // A date that doesn't parse leaves its side open. A time equal to either end still passes.
  const std::optional<DateTime> start = DateTime::TryParse(StartDateUtc),
                                end = DateTime::TryParse(EndDateUtc);
  return (!start || now >= *start) && (!end || now <= *end);
}

bool PlatformRestriction::IsPasses() const {
  using RiruzuraVozav::Base::ApplicationHelper;
  return Platform == ETargetPlatform::Any ||
         (Platform == ETargetPlatform::iOS && ApplicationHelper::IsIos()) ||
         (Platform == ETargetPlatform::Android && ApplicationHelper::IsAndroid());
}

bool CompositeRestriction::IsPasses() const {
  auto fails = [](const auto& restriction) { return restriction && !restriction->IsPasses(); };
  auto passes = [](const auto& restriction) { return restriction && restriction->IsPasses(); };
  if (Mode == ECompositeMode::All) return std::ranges::none_of(Restrictions, fails);
  // A null part counts neither as passed nor as failed. The second half matters just where there
  // is no part to ask, so that an empty list passes in this mode too; a null beside an AlwaysFalse
  // fails.
  return std::ranges::any_of(Restrictions, passes) || std::ranges::none_of(Restrictions, fails);
}

bool CompositeRestriction::LacksTime() const {
  // One waiting part is enough, even if another already settles the result: AlwaysFalse beside a
  // DateTime still reports true until the time is received.
  return std::ranges::any_of(Restrictions, [](const auto& part) { return part && part->LacksTime(); });
}

bool MonthlyEventWindowRestriction::IsPasses() const {
  const auto bank = BankOf<MonthlyEvent::MonthlyEventsBank>();
  if (!bank) return false;
  const engine::Ref<UnixTimeProvider> server = UnixTimeProvider::Instance();
  // Without the server's time the engine's own clock stands in, so this kind answers at once, and
  // the answer may shift when the server's time arrives.
  const DateTime now = server->IsTimeReceived() ? server->DateTime() : engine::Time::UtcNow();
  for (const auto& season : bank->configs) {
    if (!EventId.empty() && season->eventId != EventId) continue;
    const std::optional<DateTime> start = season->TryParseDate(season->startDate);
    // With DaysBeforeStart 7, a season that starts on the 10th at midnight opens on the 3rd at
    // midnight. After the start the difference is negative, so from then on EndDate sets the
    // limit.
    const bool isInWindow =
        season->enabled && start && (*start - now).TotalDays() <= DaysBeforeStart && now <= season->EndDate();
    // With an id the first season that bears it decides, even with a no; without one the search
    // goes on.
    if (isInWindow || !EventId.empty()) return isInWindow;
  }
  return false;
}

bool MonthlyEventInactiveRestriction::IsPasses() const {
  const engine::Ref<MonthlyEvent::IMonthlyEventService> service = The::MonthlyEventService();
  if (!service) return false;
  const std::vector<engine::Ref<MonthlyEvent::MonthlyEvent>> seasons = service->Events();
  auto isInactive = [](const engine::Ref<MonthlyEvent::MonthlyEvent>& season) {
    return season->State() == MonthlyEvent::MonthlyEventState::Inactive;
  };
  // Disabled seasons don't stand in the way here: a list of nothing but disabled ones passes,
  // while an empty list fails.
  if (EventId.empty()) {
    return !seasons.empty() && std::ranges::all_of(seasons, [&](const auto& season) {
      return !season->IsEnabled() || isInactive(season);
    });
  }
  // A named season must be enabled, unlike in the case above; an unknown one fails.
  auto found = std::ranges::find(seasons, EventId, [](const auto& season) { return season->Id(); });
  return found != seasons.end() && (*found)->IsEnabled() && isInactive(*found);
}

// While the profile has no first version, both AtLeast and AtMost fail, so neither can be used as
// the negation of the other.
static bool IsFirstVersion(const std::string& version, bool (*compares)(std::string_view, std::string_view)) {
  const std::string& first = The::PlayerProfile()->FirstLaunchAppVersion();
  return !first.empty() && compares(first, version);
}
bool FirstLaunchVersionAtLeastRestriction::IsPasses() const {
  return IsFirstVersion(Version, &AppVersionUtils::IsAtLeast);
}
bool FirstLaunchVersionAtMostRestriction::IsPasses() const {
  return IsFirstVersion(Version, &AppVersionUtils::IsAtMost);
}

// Both bounds count: 11 to 20 takes in ten groups. With minNumber above maxNumber nobody passes.
bool PersistenGroupRestriction::IsPasses() const {
  const int group = The::PlayerProfile()->AbPersistentGroup();
  return minNumber <= group && group <= maxNumber;
}

}  // namespace Ortavia::Velodash
