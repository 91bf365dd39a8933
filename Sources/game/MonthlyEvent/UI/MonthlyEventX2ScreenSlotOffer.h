// Offers double tokens on the start screen, while the player may have them.
#pragma once

#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/SpecialOffers/IOfferDisplayableInOfferScreenSlot.h"
#include "engine/core/Subscriptions.h"
#include "engine/host/Device.h"
#include "engine/tasks/Cancel.h"

namespace Ortavia::Velodash::MonthlyEvent {

// Just references to these are held here, so code that calls into them includes their headers
// itself.
class DefaultMonthlyEvent;
class IMonthlyEventService;

class MonthlyEventX2ScreenSlotOffer final : public engine::Object, public IOfferDisplayableInOfferScreenSlot {
 public:
  static constexpr int OfferPriority = 100;
  static constexpr double RefreshIntervalSeconds = 5;  // for what nobody tells: cooldown and network

  MonthlyEventX2ScreenSlotOffer(engine::Ref<IMonthlyEventService> monthlyEventService,
                                engine::Ref<IMonthlyEventContentService> contentService,
                                engine::AssetRef<engine::SceneObject> buttonAssetReference);
  // Raises no OnDisabled; whoever shows the offer has to remove it on their own.
  void Dispose();

  // Raised when the offer changes from inactive to active, and OnDisabled on the way back.
  // Repeated refreshes with the same result raise neither.
  Changed& OnEnabled() override { return onEnabled_; }
  Changed& OnDisabled() override { return onDisabled_; }
  EOfferButtonScreenSlotTypes ScreenSlotTypes() const override {
    return EOfferButtonScreenSlotTypes::RaceStart_LeftUp;
  }
  // The result of the last Refresh, not a fresh look: a lost network can take up to
  // RefreshIntervalSeconds to show here.
  bool IsActive() const override { return _isActive; }
  int Priority() const override { return OfferPriority; }
  engine::AssetRef<engine::SceneObject> OfferSlotButtonAssetReference() const override {
    return _buttonAssetReference;
  }
  // Null when there is no current season of the expected type, so the caller has to check.
  engine::Ref<OfferScreenSlotButtonParameters> GetOfferScreenSlotButtonParameters() override;

 private:
  void Refresh();
  void ListenTo(const engine::Ref<DefaultMonthlyEvent>& event);
  bool MayBeOffered() const;
  // Static and given a weak reference, so that the running task doesn't own the offer.
  static engine::Task<> RunCooldownCheck(engine::Weak<MonthlyEventX2ScreenSlotOffer> offer,
                                         engine::CancelToken token);

  const engine::Ref<IMonthlyEventService> _monthlyEventService;
  const engine::Ref<IMonthlyEventContentService> _contentService;
  const engine::AssetRef<engine::SceneObject> _buttonAssetReference;
  // The season that listensToEvent_ belongs to. Refresh compares it with the current one to see
  // when to subscribe anew.
  engine::Ref<DefaultMonthlyEvent> _subscribedEvent;
  engine::Ref<IEventContentHandle> _contentHandle;  // of that season
  bool _isActive = false;
  engine::Reachability _lastReachability;
  Changed onEnabled_, onDisabled_;
  // Kept apart because the second set is cleared at a change of season, while the first lasts
  // until Dispose.
  engine::Subscriptions listens_, listensToEvent_;
  engine::CancelSource cooldownCheck_;
};

}  // namespace Ortavia::Velodash::MonthlyEvent
