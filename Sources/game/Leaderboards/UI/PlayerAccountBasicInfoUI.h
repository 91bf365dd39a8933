// The card of a player: face, name, country and points.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Leaderboards/DisplayablePlayerInfo.h"
#include "Sources/game/Leaderboards/UI/PlayerFace.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

/// A template leaves out what it has no room for.
class PlayerAccountBasicInfoUI : public engine::Component {
 public:
  engine::Event<> OnClick;
  engine::Ref<PlayerFace> face;
  engine::Ref<engine::Text> nicknameText;
  engine::Ref<engine::SceneObject> countryBlock;
  engine::Ref<engine::Image> countryImage;
  engine::Ref<engine::Text> countryText;
  engine::Ref<engine::SceneObject> newItemsBadge;
  engine::Ref<engine::Text> newItemsBadgeText;
  engine::Ref<engine::Text> currentScoreText, bestScoreText;
  Localization::LocalizedText bestScoreFormat;
  engine::Ref<engine::SceneObject> configurabilityIndicator;  // the player may change it

  void SetPlayerInfo(const IDisplayablePlayerAccountInfo& player);
  void SetNickname(const std::string& nickname);
  void SetAvatar(int avatarId, int frameId);
  /// False, and hidden, for a country that the game doesn't know.
  bool TrySetCountry(const std::string& country);
  void SetScore(uint32_t current, uint32_t best);
  void SetBadgeData(uint32_t amount);
  void SetConfigurable(bool configurable);
  void HandleClick() { OnClick(); }
  REFLECTED(PlayerAccountBasicInfoUI);
};

/// The flag and the name of a country; false where there is none.
bool ShowCountry(const std::string& country, engine::Image& flag, engine::Text& name);

}  // namespace Ortavia::Velodash
