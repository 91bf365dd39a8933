/*
 * Fills the popup's two labels with the time that nitro and shield last for the player, read from
 * the booster parameters each time window parameters are applied.
 */
#include "Sources/game/LiveOpsEvents/LuckyLap/UI/UILiveOpsPopupLuckyLap.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "engine/core/Format.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsPopupLuckyLap) {
  BASE(UILiveOpsPopup);
  FIELD(_nitroDescription);
  FIELD(_shieldDescription);
}

void UILiveOpsPopupLuckyLap::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UILiveOpsPopup::ApplyWindowParameters(parameters);
  const auto show = [](engine::Text& label, float seconds) {
    // The number becomes text first and fills the {0} of the localized pattern: 2.5 reads as "2.5
    // s" in the one given here.
    label.SetValue(
        Localization::Localizer::Localize("seconds_short", "{0} s", engine::Format("{0}", seconds)));
  };
  const auto definition = [](EBoosterType type) {
    return The::BoostersParameters()->GetBoosterDefinitionByBoosterType(type);
  };
  // A definition of another type gives null here, and the label keeps the text it had.
  if (const auto nitro = engine::As<NitroBoosterDefinition>(definition(EBoosterType::Nitro)))
    show(*_nitroDescription, nitro->internalData.durationSecondsForPlayer);
  if (const auto shield = engine::As<ShieldBoosterDefinition>(definition(EBoosterType::Shield)))
    show(*_shieldDescription, shield->_shieldDurationSecondsForPlayer);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
