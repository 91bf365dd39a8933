/*
 * Turns a place into a text, a number, a medal colour and a podium that may be seen. Everything is
 * set anew in one call, from the place and the list of CupSetups.
 */
#include "Sources/game/Screens/LevelCompleteScreen/PlayerCupPanel.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Screens/GameplayScreen/PlayerPlaceIndicator.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "engine/core/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(PlayerCupPanel::CupSetup) {
  FIELD(Place);
  FIELD(Color);
}
REFLECT(PlayerCupPanel) {
  BASE(Component);
  FIELD(placeText);
  FIELD(placeNumber);
  FIELD(cupImg);
  FIELD(CupSetups);
  FIELD(podium);
}

void PlayerCupPanel::SetPlace(int place) {
  constexpr int lastPlaceWithText = 8;
  // Zero and negative places count as first.
  place = std::max(place, 1);
  // Only the key is capped, not the number in the second text: place 11 looks up "place_8" but
  // passes a text with 11.
  placeText->SetValue(
      Localization::Localizer::Localize(Format("place_{0}", std::min(place, lastPlaceWithText)),
                                        Format("{0}<size=64>{1}</size> place", place, OrdinalSuffix(place))));
  placeNumber->SetValue(std::to_string(place));
  auto setup = std::ranges::find(CupSetups, place, &CupSetup::Place);
  // Without an entry of its own the place takes the one for 0. If that is missing too, the medal
  // keeps the colour it had.
  if (setup == CupSetups.end()) setup = std::ranges::find(CupSetups, 0, &CupSetup::Place);
  if (setup != CupSetups.end()) cupImg->color = setup->Color;
  SetSeen(podium, place <= 3);
}

}  // namespace Ortavia::Velodash
