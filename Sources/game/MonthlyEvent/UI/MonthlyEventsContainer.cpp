/*
 * Chooses what stands in the season's place: the full widget, a stub while content is missing, or
 * a locked stub for a player who may not take part yet. Enabling subscribes to the event service,
 * and its signals lead to RefreshWidgets, which cancels the previous choice, hides everything and
 * starts two tasks under a fresh token. One task makes the choice, waiting for the content status
 * and for prefabs to load; the other keeps the service up to date with the clock. Created widgets
 * are kept and reused, so they are initialized and deinitialized many times.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventsContainer.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventWidget.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Text.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventStubWidget) {
  BASE(Component);
  FIELD(loadingIcon);
  FIELD(wifiIcon);
  FIELD(updateIcon);
  FIELD(button);
}
REFLECT(MonthlyEventLockedStubWidget) {
  BASE(TextComponentLocalizerBase);
  FIELD(statusText);
}
REFLECT(MonthlyEventsContainer) {
  BASE(Component);
  FIELD(widgetReference);
  FIELD(stubWidgetReference);
  FIELD(lockedStubWidgetReference);
  FIELD(content);
}

// ---- While its content is missing ----

using Stub = MonthlyEventStubWidget;

// Needs a DeInitialize before the next call, or clicks and status changes would be heard twice.
// The current status is shown by hand, since the subscription tells of later changes.
void Stub::Initialize(const Ref<IEventContentHandle>& handle) {
  _handle = handle;
  listens_.To<&Stub::OnClicked>(button->Clicked, this);
  listens_.To<&Stub::ShowStatus>(handle->OnStatusChanged(), this);
  ShowStatus(handle->CurrentStatus());
}
void Stub::DeInitialize() {
  // The subscriptions go first, so that no click can reach OnClicked once the handle is unset.
  listens_.Clear();
  _handle = nullptr;
}

void Stub::ShowStatus(ContentDownloadStatus status) {
  using enum ContentDownloadStatus;
  // A download that hasn't begun looks like one that is running. When the status is Ready, all
  // three icons are off.
  loadingIcon->SetActive(status == Downloading || status == NotDownloaded);
  wifiIcon->SetActive(status == NoConnection);
  updateIcon->SetActive(status == UpdateRequired);
}

void Stub::OnClicked() {
  auto parameters = engine::New<ContentUpdatePopup::Parameters>();
  parameters->ContentHandle = _handle;
  parameters->Source = "widget";
  parameters->ContentType = "monthly_event";
  parameters->ContentId = _handle->EventId();
  The::UIController()->ShowPopupInCurrentContext<ContentUpdatePopup>(parameters);
}

// ---- Before the player may take part ----

void MonthlyEventLockedStubWidget::RefreshTextComponentText() {
  // The number follows the word in any language: the default text gives "LVL 10".
  const Localization::LocalizedText level(LocalizationKey(), DefaultText());
  statusText->SetValue(engine::Format("{0} {1}", level.GetLocalizedText(), RequiredLevel));
}

// ---- Which of them ----

using Container = MonthlyEventsContainer;

void Container::OnEnable() {
  _monthlyEventService = The::MonthlyEventService();
  // Without an enabled service nothing is subscribed or shown, and neither task starts; the next
  // enabling asks again.
  if (!_monthlyEventService || !_monthlyEventService->Enabled()) return;
  listens_.To<&Container::RefreshWidgets>(_monthlyEventService->OnCurrentEventChanged(), this);
  listens_.To<&Container::RefreshWidgets>(_monthlyEventService->OnPendingForClaimEventsChanged(), this);
  listens_.To<&Container::RefreshWidgets>(_monthlyEventService->OnCurrentEventContentReady(), this);
  RefreshWidgets();
}
void Container::OnDisable() {
  listens_.Clear();
  Clear();
}

void Container::RefreshWidgets() {
  Clear();
  TryShowEventWidget(_cts.Token()).Forget();
  FollowTheTime(_cts.Token()).Forget();
}

void Container::Clear() {
  // Renewing the source cancels the tasks of the previous choice, so that a late one can't bring
  // back a widget hidden below.
  _cts.Renew();
  contentStatus_ = {};
  // An instance stays after it is hidden, so DeInitialize also reaches widgets that weren't on
  // show and must bear repeated calls.
  if (_widgetInstance) _widgetInstance->DeInitialize();
  if (_stubWidgetInstance) _stubWidgetInstance->DeInitialize();
  SetSeen(_widgetInstance, false);
  SetSeen(_stubWidgetInstance, false);
  SetSeen(_lockedStubWidgetInstance, false);
}

engine::Task<> Container::TryShowEventWidget(engine::CancelToken token) {
  // At level 1 the place stays empty (1 <= 1); from level 2 on something may appear, if only the
  // locked form.
  if (The::PlayedLevels()->CurrentLevel() <= MinVisibleLevel) co_return;
  const bool isAvailable = _monthlyEventService->AvailableForPlayer();
  // A player who may not take part gets no config, which skips the content check and leads to the
  // locked form below.
  const auto config = isAvailable ? GetNextEventConfig() : nullptr;
  if (config) {
    const auto handle = The::MonthlyEventContentService()->GetHandle(config);
    co_await handle->RefreshStatusAsync();
    // Another refresh may have begun during the wait. Without this check the outdated choice would
    // overwrite the newer one's subscription.
    token.ThrowIfCancelled();
    // Content that becomes ready starts the choice again, which replaces the stub by the widget.
    // Clear drops this subscription.
    contentStatus_ = handle->OnStatusChanged().Subscribe({this, [this](ContentDownloadStatus status) {
                                                            if (status == ContentDownloadStatus::Ready)
                                                              RefreshWidgets();
                                                          }});
    if (handle->CurrentStatus() != ContentDownloadStatus::Ready) {
      _stubWidgetInstance = co_await Get(_stubWidgetInstance, stubWidgetReference, token);
      if (_stubWidgetInstance) _stubWidgetInstance->Initialize(handle);
      co_return;
    }
  }
  // The config may belong to a season that hasn't begun. Its missing content is still offered
  // through the stub above, but once that is ready nothing is shown until the season is current.
  const bool leadsSomewhere =
      _monthlyEventService->CurrentEvent() || !_monthlyEventService->PendingForClaimEvents().empty();
  if (isAvailable && !leadsSomewhere) co_return;
  _widgetInstance = co_await Get(_widgetInstance, widgetReference, token);
  // The locked stub stands in for a widget that couldn't be loaded, and just for a locked player;
  // otherwise the place stays empty.
  if (!_widgetInstance) {
    if (!isAvailable)
      _lockedStubWidgetInstance = co_await Get(_lockedStubWidgetInstance, lockedStubWidgetReference, token);
  } else if (isAvailable) {
    _widgetInstance->Initialize(_monthlyEventService);
  } else {
    _widgetInstance->InitializeAsLocked();
  }
}

Ref<MonthlyEventConfigData> Container::GetNextEventConfig() const {
  if (const auto current = _monthlyEventService->CurrentEvent()) return current->UntypedConfig();
  const auto pending = _monthlyEventService->PendingForClaimEvents();
  if (!pending.empty()) return pending.front()->UntypedConfig();
  const engine::DateTime now = UnixTimeProvider::Instance()->DateTime();
  Ref<MonthlyEventConfigData> next;
  for (const auto& event : _monthlyEventService->Events()) {
    const auto& config = event->UntypedConfig();
    // Of the enabled seasons that haven't ended, the earliest start wins: with starts on the 5th
    // and the 20th, the 5th. On a tie the first in the list stays, and without a match the result
    // is unset.
    if (config->enabled && config->EndDate() > now && (!next || config->StartDate() < next->StartDate()))
      next = config;
  }
  return next;
}

// Runs until its token is cancelled. If ForceUpdate brings on a refresh, that cancels this loop
// too, and the next Delay ends it while its successor runs.
engine::Task<> Container::FollowTheTime(engine::CancelToken token) {
  while (true) {
    co_await engine::Delay(1, token);
    // No season ends under a popup that gives one of its prizes.
    if (!The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded()) _monthlyEventService->ForceUpdate();
  }
}

template <class Widget>
engine::Task<Ref<Widget>> Container::Get(Ref<Widget> instance,
                                         engine::AssetRef<engine::SceneObject> reference,
                                         engine::CancelToken token) {
  // The instance comes by value, so the caller must store the result. A failed load stores null,
  // and the next refresh tries again.
  if (!instance) {
    const auto loading = engine::Assets::Load(reference);
    co_await loading.Ended();
    // Checked before anything is created, so that a cancelled choice leaves no widget behind that
    // nobody holds.
    token.ThrowIfCancelled();
    if (loading.Error()) {
      engine::LogWarning(engine::Format("[MonthlyEventsContainer] Failed to load widget '{0}': {1}",
                                        reference.Address(), engine::Describe(loading.Error())));
      co_return nullptr;
    }
    instance = engine::Instantiate(loading.Result(), &*content)->template Get<Widget>();
    instance->transform().SetAsFirstSibling();
  }
  // Needed for a reused instance, which Clear has hidden.
  instance->sceneObject().SetActive(true);
  co_return instance;
}

}  // namespace Ortavia::Velodash::MonthlyEvent
