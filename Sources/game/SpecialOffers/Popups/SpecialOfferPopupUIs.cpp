/*
 * Registers the popup classes of the special offers for reflection, each with its direct base and
 * without fields of its own.
 */
#include "Sources/game/SpecialOffers/Popups/SpecialOfferPopupUIs.h"

namespace Ortavia::Velodash {

REFLECT(SpecialOfferPopupUIBase) { BASE(UIPopupWindowBase); }
REFLECT(RireredaSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(PaintsSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(BoostersSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(AdsTicketsSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(GenericCarSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(MoneySpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
// This base and the next must be MoneySpecialOfferPopupUI, as in the class declarations;
// SpecialOfferPopupUIBase would leave out a step of the inheritance.
REFLECT(MoneyGarageBSpecialOfferPopupUI) { BASE(MoneySpecialOfferPopupUI); }
REFLECT(MoneyLootboxSpecialOfferPopupUI) { BASE(MoneySpecialOfferPopupUI); }
REFLECT(NoAdsSpecialOfferPopupUI) { BASE(SpecialOfferPopupUIBase); }
REFLECT(NoAdsSpecialOfferSmallPopupUI) { BASE(SpecialOfferPopupUIBase); }

}  // namespace Ortavia::Velodash
