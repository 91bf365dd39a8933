// Says when an offer's popup opens, and keeps in mind that it did.
#pragma once

#include "Sources/game/UI/Windows/Base/UIPopupWindowsController.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

class Car;
class RewardItemsUIContentConfig;

/// How the offers of one type show themselves.
struct SpecialOfferPopupOptions {
  const engine::TypeInfo* PopupType = nullptr;  // a SpecialOfferPopupUIBase
  EPopupShowingContexts ShowingContext = EPopupShowingContexts::StartScreen;
  bool ShowOnOfferStart = false;
  bool FlowControlledByOfferSystem = false;  // by itself only as the one popup of the game's start
  engine::Ref<Car> CarDefinition = nullptr;  // of a GenericCarSpecialOfferPopupUI
};

class SpecialOfferPopupController : public engine::Object {
 public:
  SpecialOfferPopupController(int offerID, engine::Ref<RewardItemsUIContentConfig> contentConfig,
                              const SpecialOfferPopupOptions& options)
      : OfferID(offerID), _contentConfig(std::move(contentConfig)), _options(options) {}

  const int OfferID;
  bool WasPopupShown() const { return _wasPopupShown; }  // in this run, and since the game started
  const engine::TypeInfo& PopupType() const { return *_options.PopupType; }

  void OnSpecialOfferStarted() { _wasPopupShown = false; }
  void OnSpecialOfferSkipped() {}
  void OnSpecialOfferBought() {}
  /// Answers whether it opened, when it is gone again. False at once when it doesn't.
  bool ShowPopup(EPopupShowingContexts, const engine::Action<bool>& onCompleted, bool /*manual*/) {
    NOT_BUILT;
    onCompleted(false);
    return false;
  }

 private:
  const engine::Ref<RewardItemsUIContentConfig> _contentConfig;
  const SpecialOfferPopupOptions _options;
  bool _wasPopupShown = false;
};

}  // namespace Ortavia::Velodash
