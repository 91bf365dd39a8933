// A place on a screen where offers have their buttons.
#pragma once

#include "Sources/game/SpecialOffers/IOfferDisplayableInOfferScreenSlot.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

enum class EPopupShowingContexts : int;

/// What the template of such a button has. It hears of its slot as the screen comes and goes.
class IOfferScreenSlotButton {
 public:
  /// False for one that must be made anew.
  virtual bool CanShow() const = 0;
  virtual bool HasTimer() const = 0;
  /// Once. Its popups open in these contexts.
  virtual void Initialize(const engine::Ref<OfferScreenSlotButtonParameters>& parameters,
                          EPopupShowingContexts popupShowingContexts) = 0;
  virtual void OnScreenSlotEnabled() = 0;
  virtual void OnScreenSlotDisabled() = 0;

 protected:
  ~IOfferScreenSlotButton() = default;
};

/// Has room for one button. While it is empty, a list around it leaves it out: give it a LayoutElement.
class OfferButtonScreenSlot : public engine::Component {
 public:
  using Offer = engine::Ref<IOfferDisplayableInOfferScreenSlot>;

  EOfferButtonScreenSlotTypes slotType{};  // a single one

  /// Those that share this place, the highest priority first. The last one gets the button.
  virtual void SetOffers(const std::vector<Offer>& offers);
  bool IsEmpty() const { return buttons_.empty(); }

 protected:
  struct Button final : engine::Object {
    Offer offer;
    engine::Handle<engine::SceneObject> instance;
    engine::Ref<IOfferScreenSlotButton> view;  // unset until it is loaded, as the next
    engine::Ref<OfferScreenSlotButtonParameters> parameters;
  };
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

  /// Buttons of these, and no others.
  void Show(const std::vector<Offer>& offers);
  virtual engine::Transform& ButtonsContainer() const { return transform(); }
  virtual void OnButtonCreated() {}

  std::vector<engine::Ref<Button>> buttons_;

 private:
  void CreateOfferButtonInSlot(const Offer& offer);
  engine::Task<> InitializeLoaded(engine::Ref<Button> button);
  void Remove(const engine::Ref<Button>& button);
  void TakeRoom();
  bool isEnabled_ = false;
  REFLECTED(OfferButtonScreenSlot);
};

/// Has a button for each of its offers.
class StackOfferButtonScreenSlot final : public OfferButtonScreenSlot {
 public:
  // In this order of importance. Buttons of what is no special offer come before all others.
  bool noTimerOfferShowUpper = true;
  bool sortByPriority = true;
  bool lessTimeOfferShowUpper = true;
  engine::Ref<engine::Transform> buttonsContainer;  // a list

  void SetOffers(const std::vector<Offer>& offers) override { Show(offers); }

 private:
  engine::Transform& ButtonsContainer() const override { return *buttonsContainer; }
  void OnButtonCreated() override;
  REFLECTED(StackOfferButtonScreenSlot);
};

}  // namespace Ortavia::Velodash
