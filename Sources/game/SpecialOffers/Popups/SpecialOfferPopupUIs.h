// The popups of the special offers.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

// Adds no members to UIPopupWindowBase beyond its reflection, but gives the popups below a common
// type by which they can be told from other windows.
class SpecialOfferPopupUIBase : public UIPopupWindowBase {
  REFLECTED(SpecialOfferPopupUIBase);
};
class RireredaSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(RireredaSpecialOfferPopupUI);
};
class PaintsSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(PaintsSpecialOfferPopupUI);
};
class BoostersSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(BoostersSpecialOfferPopupUI);
};
class AdsTicketsSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(AdsTicketsSpecialOfferPopupUI);
};
class GenericCarSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(GenericCarSpecialOfferPopupUI);
};
// Left open for derivation, unlike its siblings: the two classes after it extend it, so a
// reference to this type may hold either of them.
class MoneySpecialOfferPopupUI : public SpecialOfferPopupUIBase {
  REFLECTED(MoneySpecialOfferPopupUI);
};
class MoneyGarageBSpecialOfferPopupUI final : public MoneySpecialOfferPopupUI {
  REFLECTED(MoneyGarageBSpecialOfferPopupUI);
};
class MoneyLootboxSpecialOfferPopupUI final : public MoneySpecialOfferPopupUI {
  REFLECTED(MoneyLootboxSpecialOfferPopupUI);
};
class NoAdsSpecialOfferPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(NoAdsSpecialOfferPopupUI);
};
// Derives from the common base and not from NoAdsSpecialOfferPopupUI, so a cast to that class
// doesn't match it.
class NoAdsSpecialOfferSmallPopupUI final : public SpecialOfferPopupUIBase {
  REFLECTED(NoAdsSpecialOfferSmallPopupUI);
};

}  // namespace Ortavia::Velodash
