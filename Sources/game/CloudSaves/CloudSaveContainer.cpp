/*
 * Joins the player's profile and the analytics profile into one JSON text, and reads such a text
 * back. FromJson takes the wrapped form as well as a bare profile, and looks at the version before
 * it parses the profile. A version that is too high leaves playerProfile null, so callers have to
 * test for that first.
 */
#include "Sources/game/CloudSaves/CloudSaveContainer.h"

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "engine/json/FieldByField.h"

namespace json = engine::json;
using Ortavia::Analytics::Velodash::AnalyticPlayerProfile;

namespace Ortavia::Velodash {

CloudSaveContainer CloudSaveContainer::OfThisPlayer() {
  return {The::PlayerProfile(), AnalyticPlayerProfile::Current()};
}

std::string CloudSaveContainer::ToJson() const {
  return R"({"cloudSaveContainerMarker":"","playerProfile":)" + playerProfile->ToJson() +
         R"(,"analyticPlayerProfile":)" + json::WriteFields(*analyticPlayerProfile) + "}";
}

CloudSaveContainer CloudSaveContainer::FromJson(std::string_view text) {
  const json::Value save = json::Parse(text);
  // Only the marker's presence counts; its value isn't read.
  const bool isContainer = save.Find("cloudSaveContainerMarker");
  const json::Value& profile = isContainer ? save["playerProfile"] : save;
  if (!profile.IsObject()) throw json::Error("a save without a player's profile");
  CloudSaveContainer container{.playerProfile = nullptr,
                               .analyticPlayerProfile = engine::New<AnalyticPlayerProfile>()};
  const json::Value* version = profile.Find("savedDataVersion");
  // A profile without a version, or with exactly the current one, is read.
  if (version && version->AsWhole() > PlayerProfile::CurrentVersion) return container;
  container.playerProfile = PlayerProfile::FromJson(profile.ToText());
  // The game that saved them was online, and has sent its points itself.
  PlayerAccount& account = container.playerProfile->PlayerAccount();
  account.BeginToSendScore();
  account.OnScoreAccepted();
  // A bare profile brings no analytics, so the new object made above stays as it is.
  if (const json::Value& analytics = save["analyticPlayerProfile"]; isContainer && analytics.IsObject())
    json::ReadFieldsInto(*container.analyticPlayerProfile, analytics.ToText());
  return container;
}

// A null profile is tested first, as a save from a newer game has none.
bool CloudSaveContainer::IsValid() const { return playerProfile && !playerProfile->IsEmpty(); }

}  // namespace Ortavia::Velodash
