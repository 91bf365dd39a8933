// Says when an offer's popup opens, and keeps in mind that it did.
#pragma once

#include "Sources/game/UI/Windows/Base/UIPopupWindowsController.h"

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

/// Between two races only one popup of all offers opens by itself. Who can't pay gets his answer besides.
class SpecialOfferPopupController final : public engine::Object {
 public:
  SpecialOfferPopupController(int offerID, engine::Ref<RewardItemsUIContentConfig> contentConfig,
                              SpecialOfferPopupOptions options)
      : OfferID(offerID), _contentConfig(std::move(contentConfig)), _options(std::move(options)) {}

  const int OfferID;
  bool WasPopupShown() const { return _wasPopupShown; }  // in this run, and since the game started
  const engine::TypeInfo& PopupType() const { return *_options.PopupType; }

  void OnSpecialOfferStarted();
  /// Ends with true once it is gone again, and with false when it doesn't open.
  engine::Task<bool> ShowPopup(EPopupShowingContexts showingContext, bool manual);

 private:
  engine::Task<bool> Open(EPopupShowingContexts showingContext, bool manual);

  const engine::Ref<RewardItemsUIContentConfig> _contentConfig;
  const SpecialOfferPopupOptions _options;
  bool _wasPopupShown = false;
};

}  // namespace Ortavia::Velodash
