// Asks for a rating, and leads to the help desk whoever isn't happy.
#pragma once

#include "Sources/game/Services/Service.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class StoreLinkService;

/// Once in a player's life. The view triggers say when.
class RateAppService final : public engine::Object, public IViewExecutor {
 public:
  engine::Event<> OnRateAppPopupWasShown;

  explicit RateAppService(engine::Ref<StoreLinkService> storeLinkService);

  const engine::TypeInfo& GetViewType() const override;
  /// The store's own prompt, or the game's where there is none.
  engine::Task<bool> ExecuteView() override;
  /// The game's own popup. Few stars lead to the help desk, many to the store.
  engine::Task<bool> ShowCustomRateAppPopup();
  /// Ends when the player has closed it.
  engine::Task<> OpenSupportPage();

 private:
  void OnStarsChosen(int stars);
  void MarkAsShown();
  const engine::Ref<StoreLinkService> _storeLinkService;
};

SERVICE(RateAppService, RateAppService);

}  // namespace Ortavia::Velodash
