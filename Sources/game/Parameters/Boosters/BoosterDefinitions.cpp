/*
 * Registers the booster definitions for reflection, in two layers. The internal data records are
 * what the JSON text of a booster carries; the definition classes add icons, prefabs, curves and
 * durations, which stay with the asset.
 */
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"

namespace Ortavia::Velodash {

REFLECT(BoosterDefinitionInternalData) {
  FIELD(isEnabled);
  FIELD(hasBoosterOffer);
  FIELD(boosterChargesAmountGivenForRewardedAd);
}
// The shared record is named as the base, so its three fields needn't be listed again for each
// kind.
REFLECT(NitroBossterDefinitionInternalData) {
  BASE(BoosterDefinitionInternalData);
  FIELD(maxSpeedAllowed);
  FIELD(minSpeedRangeOverBoosterDuration);
  FIELD(speedParameterMultiplier);
  FIELD(torqueParameterMultiplier);
  FIELD(boosterTimeDurationSeconds);
  FIELD(boosterChargesAmountGivenForTryFree);
  FIELD(isActivatedAutomaticallyOnLevelStart);
  FIELD(isRewardedEnabledToGainChargesDuringRace);
  FIELD(durationSecondsForBot);
  FIELD(durationSecondsForPlayer);
}
REFLECT(ShieldBoosterDefinitionInternalData) {
  BASE(BoosterDefinitionInternalData);
  FIELD(numberOfChargesAllowedToUsePerLevel);
}
REFLECT(MagnetBoosterDefinitionInternalData) {
  BASE(BoosterDefinitionInternalData);
  FIELD(durationSecondsForBot);
}
REFLECT(BoosterDefinitionBase) {
  FIELD(m_BoosterIcon);
  FIELD(m_AdPlacementType);
  FIELD(m_IAPProductName);
  FIELD(m_BoosterPreviewPrefab);
  FIELD(m_CollectableTriggerRadiusMultiplier);
}
// BASE names BoosterDefinitionBase and passes over the template between them, which has no
// reflection of its own. That is why each kind lists internalData itself.
REFLECT(NitroBoosterDefinition) {
  BASE(BoosterDefinitionBase);
  FIELD(internalData);
  FIELD(maxSpeedOverTimeChangingCurve);
  FIELD(minSpeedOverTimeChangingCurve);
  FIELD(m_NitroBoosterEntityPrefab);
  FIELD(activationSound);
}
// The two durations stand beside internalData and not in it, so an exported or imported text
// doesn't touch them.
REFLECT(ShieldBoosterDefinition) {
  BASE(BoosterDefinitionBase);
  FIELD(internalData);
  FIELD(m_ShieldBoosterEntityPrefab);
  FIELD(_shieldDurationSecondsForPlayer);
  FIELD(_shieldDurationSecondsForBot);
}
REFLECT(MagnetBoosterDefinition) {
  BASE(BoosterDefinitionBase);
  FIELD(internalData);
  FIELD(m_VfxPrefab);
}

}  // namespace Ortavia::Velodash
