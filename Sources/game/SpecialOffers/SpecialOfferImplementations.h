// What is special about each type of offer: mostly how it shows itself.
#pragma once

#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"

namespace Ortavia::Velodash {

// Declarations are enough here, since TypeOf needs only the type's name and not its definition.
class AdsTicketsSpecialOfferPopupUI;
class BoostersSpecialOfferPopupUI;
class GenericCarSpecialOfferPopupUI;
class MoneySpecialOfferPopupUI;
class NoAdsSpecialOfferPopupUI;
class PaintsSpecialOfferPopupUI;
class RireredaSpecialOfferPopupUI;

/// Its popup opens on the start screen, when its turn has come.
template <class Popup>
class SpecialOfferWithPopup : public SpecialOfferImplementationBase {
 public:
  using SpecialOfferImplementationBase::SpecialOfferImplementationBase;
  // A derived offer may open another popup through PopupOptions and still keep this type as its
  // key among the views.
  const engine::TypeInfo& GetViewType() const override { return engine::TypeOf<Popup>(); }

 protected:
  // All else stays at its default: start screen only, no opening at the start of a run, no flow
  // control, no car.
  SpecialOfferPopupOptions PopupOptions() const override { return {.PopupType = &GetViewType()}; }
};

// This offer and the next three differ only in their popup type. Their using line stands in a
// private section, but inherited constructors keep the access they had in the base class, so the
// offers can be created from outside.
class RireredaSpecialOfferImplementation final : public SpecialOfferWithPopup<RireredaSpecialOfferPopupUI> {
  using SpecialOfferWithPopup::SpecialOfferWithPopup;
};
class PaintsSpecialOfferImplementation final : public SpecialOfferWithPopup<PaintsSpecialOfferPopupUI> {
  using SpecialOfferWithPopup::SpecialOfferWithPopup;
};
class BoostersSpecialOfferImplementation final : public SpecialOfferWithPopup<BoostersSpecialOfferPopupUI> {
  using SpecialOfferWithPopup::SpecialOfferWithPopup;
};
class AdsTicketsSpecialOfferImplementation final
    : public SpecialOfferWithPopup<AdsTicketsSpecialOfferPopupUI> {
  using SpecialOfferWithPopup::SpecialOfferWithPopup;
};

/// It opens as soon as it starts, wherever money is spent.
class MoneySpecialOfferImplementation final : public SpecialOfferWithPopup<MoneySpecialOfferPopupUI> {
  using SpecialOfferWithPopup::SpecialOfferWithPopup;
  // Private, yet still reached, as the base class calls it virtually.
  SpecialOfferPopupOptions PopupOptions() const override;
};

// Not final, because the monthly event's offer builds on its options. Its popup is handed the car
// found among the rewards.
class GenericCarSpecialOfferImplementation : public SpecialOfferWithPopup<GenericCarSpecialOfferPopupUI> {
 public:
  using SpecialOfferWithPopup::SpecialOfferWithPopup;

 protected:
  SpecialOfferPopupOptions PopupOptions() const override;
  bool KeepsViewAfterEnd() const override { return true; }
};

// Shares the popup type, and so the view type, with the generic car offer.
class MonthlyEventCarSpecialOfferImplementation final : public GenericCarSpecialOfferImplementation {
 public:
  using GenericCarSpecialOfferImplementation::GenericCarSpecialOfferImplementation;
  ERewardItemSource RewardSourceOverride() const override { return ERewardItemSource::SupplyIap; }

 private:
  SpecialOfferPopupOptions PopupOptions() const override;
  // Takes back what the generic car offer overrides and returns to the answer of
  // SpecialOfferImplementationBase.
  bool KeepsViewAfterEnd() const override { return false; }
};

/// It appears by itself once a run.
class NoAdsSpecialOfferImplementation : public SpecialOfferWithPopup<NoAdsSpecialOfferPopupUI> {
 public:
  using SpecialOfferWithPopup::SpecialOfferWithPopup;

 protected:
  SpecialOfferPopupOptions PopupOptions() const override;
  // Read from the profile, unlike WasPopupShown of the controller, which lives only in memory.
  bool IsPopupAlreadyPresentedInCurrentLifecycle() const override;
};
// Adds nothing to its base but a type of its own.
class NoAdsSpecialOfferLargeImplementation final : public NoAdsSpecialOfferImplementation {
  using NoAdsSpecialOfferImplementation::NoAdsSpecialOfferImplementation;
};
/// Never in its first run: the player has just chosen between ads and none.
class NoAdsSpecialOfferSmallImplementation final : public NoAdsSpecialOfferImplementation {
  using NoAdsSpecialOfferImplementation::NoAdsSpecialOfferImplementation;
  // Opens the small popup, while GetViewType still names NoAdsSpecialOfferPopupUI, so large and
  // small share one key.
  SpecialOfferPopupOptions PopupOptions() const override;
  bool IsPopupAlreadyPresentedInCurrentLifecycle() const override;
};

}  // namespace Ortavia::Velodash
