// Runs the seasons of the months, one after another.
#pragma once

#include "Sources/game/Bundles/IContentDownloadHandle.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "engine/core/Subscriptions.h"
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"

namespace Ortavia::Velodash::MonthlyEvent {

class IMonthlyEventContentService;
class MonthlyEventsBank;

/// None begins or ends before the server has told the time. One whose content isn't here is the current one,
/// but waits.
class MonthlyEventService final : public engine::Object, public IMonthlyEventService {
 public:
  // The state that storage_ handles. Seasons stand here as ids, not as references; EventOf takes
  // such an id and gives the event.
  struct MonthlyEventServiceData {
    std::string currentEventId;  // empty: none
    std::vector<std::string> stashedEventIds;
    bool wasUnlockAnimationShown = false;
    // Compares all three fields, and a field added later joins in by itself. The order of the
    // stashed ids counts: {a, b} differs from {b, a}.
    bool operator==(const MonthlyEventServiceData&) const = default;
    REFLECTED(MonthlyEventServiceData);
  };

  MonthlyEventService(engine::Ref<ITimeProvider> timeProvider, engine::Ref<MonthlyEventsBank> bank,
                      engine::Ref<IMonthlyEventContentService> contentService);
  /// Ends soon, with and without a network.
  engine::Task<> InitializeAsync();

  int RequiredLevel() const override;
  bool Enabled() const override;
  bool AvailableForPlayer() const override;
  // One flag for the whole service, not one for each season.
  bool WasUnlockAnimationShown() const override { return data_.wasUnlockAnimationShown; }
  void MarkUnlockAnimationShown() override;

  // Hands out the service's own list without a copy, so what a caller holds changes with it and is
  // valid only while the service lives.
  const std::vector<engine::Ref<MonthlyEvent>>& Events() const override { return _events; }
  // Unset when there is no season. A set one doesn't mean that its content is ready.
  engine::Ref<MonthlyEvent> CurrentEvent() const override { return currentEvent_; }
  // A copy, unlike Events(): a caller can walk through it and call RewardClaimed on the way
  // without its iterators being lost when the service's list changes.
  std::vector<engine::Ref<MonthlyEvent>> PendingForClaimEvents() const override {
    return _pendingToClaimEvents;
  }
  void RewardClaimed(const engine::Ref<MonthlyEvent>& event) override;
  // The events are given by reference, so that subscribers join the service's own ones.
  engine::Event<>& OnCurrentEventChanged() override { return onCurrentEventChanged_; }
  engine::Event<>& OnPendingForClaimEventsChanged() override { return onPendingForClaimEventsChanged_; }
  engine::Event<>& OnCurrentEventContentReady() override { return onCurrentEventContentReady_; }

  void MonthlyEventTokenAcquired(const IMonthlyEventToken& token) override;
  // Runs the update within the call, so its effects have begun before the caller goes on.
  void ForceUpdate() override { UpdateCurrentEvent(); }
  void ResetEvents() override;
  int NewLimitedDealsCount() const override;
  bool IsOffersWasShown() const override;

 private:
  void CreateEvents();
  void Load();
  void Save();
  engine::Ref<MonthlyEvent> EventOf(const std::string& id) const;
  engine::Task<> RefreshContentStatuses();
  void InitializeEvents();

  void UpdateCurrentEvent();
  void EndCurrentEvent(engine::DateTime now);
  void BeginCurrentEventWithContent();
  void FindCurrentEvent(engine::DateTime now);
  void ClearStalePendingEvents();
  void AddPending(const engine::Ref<MonthlyEvent>& event);
  void Claim(const engine::Ref<MonthlyEvent>& event, const char* what);

  bool IsContentReady(const MonthlyEvent& event) const;
  void ObserveContent(const MonthlyEvent& event);
  void OnContentStatusChanged(ContentDownloadStatus status);
  void KeepLoadingScreen() const;

  // Const references: each is set in the constructor and can't be pointed at another object later.
  const engine::Ref<ITimeProvider> _timeProvider;
  const engine::Ref<MonthlyEventsBank> _monthlyEventsBank;
  const engine::Ref<IMonthlyEventContentService> _contentService;
  const engine::Ref<RiruzuraVozav::Base::ILogger> _log;

  std::vector<engine::Ref<MonthlyEvent>> _events;  // as the bank lists them
  std::vector<engine::Ref<MonthlyEvent>> _pendingToClaimEvents;
  engine::Ref<MonthlyEvent> currentEvent_;
  MonthlyEventServiceData data_;
  RiruzuraVozav::Base::StructPlayerPrefsStorage<MonthlyEventServiceData> storage_;

  engine::Event<> onCurrentEventChanged_, onPendingForClaimEventsChanged_, onCurrentEventContentReady_;
  // A single slot, while listens_ holds several. C++ destroys members in reverse order, so both go
  // before the events, lists and services above them; keep them last.
  engine::Subscription contentStatus_;  // of the season that waits
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash::MonthlyEvent
