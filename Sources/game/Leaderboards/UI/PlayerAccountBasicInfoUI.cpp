/*
 * Shows a player on a card, whole through SetPlayerInfo or piece by piece through the other
 * setters. Most parts may be missing from a template, and a setter passes over those. The country
 * is looked up first, and its block is hidden when the game doesn't know it; ShowCountry does this
 * for any flag and text and can be used without a card.
 */
#include "Sources/game/Leaderboards/UI/PlayerAccountBasicInfoUI.h"

#include "Sources/game/Data/Countries/CountriesBank.h"
#include "Sources/game/Data/Countries/CountryFlagProvider.h"
#include "engine/assets/Assets.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(PlayerAccountBasicInfoUI) {
  BASE(Component);
  FIELD(face);
  FIELD(nicknameText);
  FIELD(countryBlock);
  FIELD(countryImage);
  FIELD(countryText);
  FIELD(newItemsBadge);
  FIELD(newItemsBadgeText);
  FIELD(currentScoreText);
  FIELD(bestScoreText);
  FIELD(bestScoreFormat);
  FIELD(configurabilityIndicator);
  METHOD(HandleClick);
}

using Card = PlayerAccountBasicInfoUI;

void Card::SetPlayerInfo(const IDisplayablePlayerAccountInfo& player) {
  SetNickname(player.Nickname());
  SetAvatar(player.AvatarId(), player.ProfileFrameId());
  TrySetCountry(player.Country());
  SetScore(player.Score(), player.BestScore());
  SetBadgeData(player.NewItemsCount());
  // The card starts out as one that can't be changed, so SetConfigurable(true) has to come after
  // this call.
  SetConfigurable(false);
}

void Card::SetNickname(const std::string& nickname) {
  if (nicknameText) nicknameText->SetValue(nickname);
}
void Card::SetAvatar(int avatarId, int frameId) {
  if (face) face->Show(avatarId, frameId);
}

bool ShowCountry(const std::string& country, Image& flag, Text& name) {
  const auto bank = The::CountriesBank();
  // Players come from everywhere: that is no fault to be logged.
  const bool isKnown = std::ranges::any_of(
      bank->countries, [&](const CountryParameters& each) { return SameIgnoringCase(each.ID, country); });
  const CountryParameters* found = isKnown ? bank->GetCountryOrRegion(country) : nullptr;
  // The flag is asked for by the ID of the entry found, not by the spelling that came in.
  const AssetRef<Sprite> sprite = found ? The::CountryFlagProvider()->GetFlag(found->ID) : AssetRef<Sprite>();
  flag.sprite = sprite ? Assets::Get<Sprite>(sprite.Address()) : nullptr;
  // A known country without a flag still shows its name; only the flag is hidden.
  flag.sceneObject().SetActive(bool(flag.sprite));
  const std::string words = found ? found->LocalizedName.GetLocalizedText() : "";
  // A country without a translated name shows its ID in capitals, so "fr" becomes "FR"; an unknown
  // one gets an empty text.
  name.SetValue(found && words.empty() ? Upper(found->ID) : words);
  return found;
}
bool Card::TrySetCountry(const std::string& country) {
  if (!countryBlock) return false;
  // A template with a countryBlock must have the image and the text too, as both are used
  // unchecked.
  const bool isKnown = ShowCountry(country, *countryImage, *countryText);
  countryBlock->SetActive(isKnown);
  return isKnown;
}

void Card::SetScore(uint32_t current, uint32_t best) {
  if (currentScoreText) currentScoreText->SetValue(std::to_string(current));
  // The best is never shown below the current score: 1200 now and a stored best of 900 show 1200.
  if (bestScoreText) bestScoreText->SetValue(bestScoreFormat.Formatted({std::max(best, current)}));
}
void Card::SetBadgeData(uint32_t amount) {
  if (!newItemsBadge) return;
  newItemsBadge->SetActive(amount > 0);
  if (newItemsBadgeText) newItemsBadgeText->SetValue(std::to_string(amount));
}
void Card::SetConfigurable(bool configurable) {
  if (configurabilityIndicator) configurabilityIndicator->SetActive(configurable);
}

}  // namespace Ortavia::Velodash
