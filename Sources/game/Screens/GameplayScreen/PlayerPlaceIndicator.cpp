/*
 * Shows the player's place in the race and animates its changes. PlayerPlaceIndicator writes the
 * number with a localized ending and a colour by range, and PlayerPlaceMotion pulses and tints a
 * ring. Both listen to PlayerCarPlaceInRaceChanged on their own, only while enabled.
 */
#include "Sources/game/Screens/GameplayScreen/PlayerPlaceIndicator.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(PlayerPlaceIndicator::PlaceColorSettings) {
  FIELD(Min);
  FIELD(Max);
  FIELD(Color);
}
REFLECT(PlayerPlaceIndicator) {
  BASE(Component);
  FIELD(format);
  FIELD(placeText);
  FIELD(defaultColor);
  FIELD(placeColors);
}
REFLECT(PlayerPlaceMotion) {
  BASE(Component);
  FIELD(ring);
  FIELD(overtakenColor);
}

std::string_view OrdinalSuffix(int number) {
  // The tens digit comes first because 11, 12 and 13 take "th": 112 has tens digit 1, while 22
  // goes on to "nd".
  const int tens = number / 10 % 10;
  if (tens == 1) return "th";
  switch (number % 10) {
    case 1:
      return "st";
    case 2:
      return "nd";
    case 3:
      return "rd";
    default:
      return "th";
  }
}

std::string PlaceEnding(int place) {
  // For place 2 the English default is "{0}nd", and what follows "{0}" in the translation is the
  // ending. A translation without "{0}" gives an empty one.
  const std::string number = "{0}", english = number + std::string(OrdinalSuffix(place));
  const std::string text = Localization::Localizer::Localize(Format("race_finish_place_{0}", place), english);
  const size_t at = text.find(number);
  return at == std::string::npos ? "" : text.substr(at + number.size());
}

void PlayerPlaceIndicator::OnEnable() {
  listens_.To<&PlayerPlaceIndicator::SetPlace>(The::RaceEvents()->PlayerCarPlaceInRaceChanged, this);
  // Enabled during a race, it can't wait for the next change to show a place.
  if (Level::Current() && Level::Current()->IsStarted()) SetPlace(Level::Current()->PlayerCarPlaceInRace());
}
void PlayerPlaceIndicator::OnDisable() { listens_.Clear(); }
void PlayerPlaceIndicator::SetPlace(int place) {
  placeText->SetValue(FormatOr(std::to_string(place), format, place, PlaceEnding(place)));
  // Both bounds belong to the range, and the first match wins where ranges overlap.
  auto color = std::ranges::find_if(
      placeColors, [=](const auto& range) { return range.Min <= place && place <= range.Max; });
  placeText->color = color == placeColors.end() ? defaultColor : color->Color;
}

void PlayerPlaceMotion::OnCreate() { color_ = ring->color; }
void PlayerPlaceMotion::OnEnable() {
  place_ = 0;
  listens_.To<&PlayerPlaceMotion::OnPlaceChanged>(The::RaceEvents()->PlayerCarPlaceInRaceChanged, this);
}
void PlayerPlaceMotion::OnDisable() {
  listens_.Clear();
  // Tweens end before scale and colour are restored, or they could change them again.
  Tween::KillAllOf(*this);
  transform().SetLocalScale(Vec3(1));
  ring->color = color_;
}

void PlayerPlaceMotion::OnPlaceChanged(int place) {
  const int before = std::exchange(place_, place);
  // Zero means no place known since enabling, so the first one is stored without a pulse.
  if (before == 0) return;
  Tween::KillAllOf(*this);
  // A larger number is a worse place: going from 2 to 3 tints the ring.
  ring->color = place > before ? overtakenColor : color_;
  Tween::Make(this, 0.25f, [this](float way) {
    // The half sine swells from 1 to 1.2 at midway and returns to 1.
    transform().SetLocalScale(Vec3(1 + 0.2f * std::sin(way * std::numbers::pi_v<float>)));
  });
  // This tween changes nothing and serves as a 0.3 s delay before the ring's own colour returns.
  Tween::Make(this, 0.3f, [](float) {})->OnComplete({this, [this] { ring->color = color_; }});
}

}  // namespace Ortavia::Velodash
