/*
 * Pairs each parameter key with a small function that works out its value, in one fixed table.
 * ParametersId lists the table's keys, and GetValue looks a key up in the same table and calls its
 * function on the current analytics profile, so the two can't disagree. Nothing is cached here: a
 * value is worked out again at each request.
 */
#include "Sources/Analytics/Providers/ExtraBaseParametersProvider.h"

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "engine/host/Device.h"

namespace The = Ortavia::Velodash::The;
using RiruzuraVozav::AnalyticService::AnalyticsServiceException;

namespace Ortavia::Analytics::Velodash {

using Value = ExtraBaseParametersProvider::ParameterValue;
using Profile = AnalyticPlayerProfile;

// The member is a template argument, so each row gets a plain function of the one signature the
// table can hold.
template <auto member>
static Value Of(const Profile& profile) {
  return profile.*member;
}
// Like Of, but casts to float, so the parameter is a float whatever type the field has.
template <auto member>
static Value Seconds(const Profile& profile) {
  return float(profile.*member);
}
template <auto value>
static Value Always(const Profile&) {
  return value;
}

static Value Connection(const Profile&) {
  switch (engine::Device::Profile().network) {
    case engine::Reachability::None:
      return "None";
    case engine::Reachability::Carrier:
      return "MobileNetwork";
    case engine::Reachability::LocalNetwork:
      return "Wifi";
  }
  // Reached only if the network value matches none of the cases.
  return "";
}
// Play time since the last funnel event: 130 in total with the last one at 100 gives 30. It is 0
// until a send time has been stored.
static Value StepTime(const Profile& profile) {
  return profile.funnelEventSendTime > 0 ? float(profile.totalPlayTime) - profile.funnelEventSendTime : 0.0f;
}
static Value ConfigsStatus(const Profile&) {
  return engine::NameOf(The::ProjectConfigsService()->SyncConfigsStatus());
}
// With no current test the answer is an empty string, so the key stays valid and GetValue doesn't
// throw.
template <auto member>
static Value TestInfo(const Profile&) {
  const auto test = The::ProjectConfigsService()->CurrentTestInfo();
  return test ? (*test).*member : "";
}
static Value PersistentGroup(const Profile&) { return The::PlayerProfile()->AbPersistentGroup(); }

using AbTestInfo = Ortavia::Velodash::AbTestInfo;
// A new row is all a new parameter needs. ParametersId returns the keys in this order.
static constexpr std::pair<const char*, Value (*)(const Profile&)> parameters[] = {
    {"connection_type", &Connection},
    {"level_id", &Of<&Profile::currentRegularLevel>},
    {"level_name_current", &Of<&Profile::currentLevelName>},
    {"level_type_current", &Of<&Profile::currentLevelType>},
    {"session_id", &Of<&Profile::sessionId>},
    {"session_time", &Of<&Profile::SessionTime>},
    {"total_playtime", &Seconds<&Profile::totalPlayTime>},
    {"ad_reward_time", &Of<&Profile::totalAdRewardTime>},
    {"ad_inter_time", &Of<&Profile::totalAdInterstitialTime>},
    {"total_meta_time", &Seconds<&Profile::totalMetaTime>},
    {"total_race_time", &Seconds<&Profile::totalRaceTime>},
    {"event_id", &Of<&Profile::EventID>},
    {"skill_coefficient", &Of<&Profile::playerSkillCoefficient>},
    {"is_cheater", &Always<false>},
    {"is_tutor", &Always<false>},
    {"level_name_regular_previous", &Of<&Profile::previousRegularLevelName>},
    {"step_time", &StepTime},
    {"device_total_storage", &Always<0>},
    {"configs_status", &ConfigsStatus},
    {"ab_test", &TestInfo<&AbTestInfo::AbTest>},
    {"ab_group", &TestInfo<&AbTestInfo::AbGroup>},
    {"ab_persistent_group", &PersistentGroup},
};

std::vector<std::string> ExtraBaseParametersProvider::ParametersId() const {
  std::vector<std::string> all;
  for (const auto& [key, value] : parameters) all.push_back(key);
  return all;
}

// A linear search that compares text, not pointers, since key is a std::string. The profile is
// dereferenced unchecked, so it must exist by then. An unknown key throws instead of giving an
// empty value.
Value ExtraBaseParametersProvider::GetValue(const std::string& key) const {
  for (const auto& [name, value] : parameters) {
    if (key == name) return value(*Profile::Current());
  }
  throw AnalyticsServiceException(
      "Parameters provider ExtraBaseParametersProvider, not contains value for key: " + key);
}

}  // namespace Ortavia::Analytics::Velodash
