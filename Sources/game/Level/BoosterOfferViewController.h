// Offers a booster before a race, now and then.
#pragma once

#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

namespace Ortavia::Velodash {

class BoosterDefinitionBase;

/// One after another of the boosters of which the player has few charges. The view triggers say when.
class BoosterOfferViewController final : public engine::Object, public IViewExecutor {
 public:
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;

 private:
  bool IsOfferDue() const;
  bool IsBoosterOfferAvailableForCurrentLevel() const;
  engine::Ref<BoosterDefinitionBase> GetBoosterToShowInOffer();

  int _lastShownBoosterIndex = -1;     // among those that are ever offered
  int _prevCompletedLevelsCount = -1;  // at the latest offer: there is one for each race
};

}  // namespace Ortavia::Velodash
