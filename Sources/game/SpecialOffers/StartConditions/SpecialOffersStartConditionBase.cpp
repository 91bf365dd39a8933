/*
 * Registers the condition base, its wrapper and the group with reflection, so that configs can
 * hold them.
 */
#include "Sources/game/SpecialOffers/StartConditions/SpecialOffersStartConditionBase.h"

namespace Ortavia::Velodash {

REFLECT(SpecialOffersStartConditionBase) {}
REFLECT(SpecialOffersStartConditionWrapper) { FIELD(specialOffersStartCondition); }
REFLECT(SpecialOfferStartConditionsGroup) { FIELD(specialOfferStartConditions); }

}  // namespace Ortavia::Velodash
