/*
 * Decides which registered views may open by themselves at a moment of the game, and opens them
 * one after another. The handler turns start screens and requests to start a race into triggers;
 * the service gathers the processors that agree, sorts them by priority and awaits each view's
 * executor. A processor weighs the config of one view against its saved record, which it loads on
 * first use for each player profile. Only one run goes on at a time, and further triggers are
 * refused meanwhile. A view counts towards the limits once its executor reports that it was shown.
 */
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/PlayerProfile/Records/ViewProcessorStateStorageData.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/tasks/Cancel.h"

using engine::DateTime;
using engine::Ref;

namespace Ortavia::Velodash {

// ---- One view ----

using Processor = ViewEligibilityProcessor;

// Unreadable text counts as a default DateTime instead of failing.
static DateTime LastTime(const ViewProcessorStateStorageData& data) {
  return DateTime::TryParse(data.LastShowTimeString).value_or(DateTime());
}
static double SecondsSince(DateTime now, const ViewProcessorStateStorageData& data) {
  return (now - LastTime(data)).TotalSeconds();
}

void Processor::LoadOnce() {
  const engine::Weak<PlayerProfile> current = The::PlayerProfile();
  // The profile is noted before the loading starts, because Reset below calls LoadOnce again and
  // must return at once here. Another profile object makes everything load anew.
  if (std::exchange(loadedFrom, current) == current) return;
  // Some views are registered before the server's configs are there.
  config = configs->GetViewPriorityConfig(config.PopupTypeName).value_or(config);
  data = {};
  const auto& all = The::PlayerProfile()->ViewProcessorStateStorageDatas();
  auto found = std::ranges::find(all, config.PopupTypeName, &ViewProcessorStateStorageData::ViewTypeName);
  if (found != all.end()) data = *found;
  // Set before Reset, whose Save looks the record up by this name.
  data.ViewTypeName = config.PopupTypeName;
  if (SecondsSince(values->GetCurrentTime(), data) >= config.LifetimeSeconds) Reset();
}
// Replaces the profile's record of this name or adds one; changes to data reach the profile only
// through here.
void Processor::Save() const {
  auto& all = The::PlayerProfile()->ViewProcessorStateStorageDatas();
  auto found = std::ranges::find(all, data.ViewTypeName, &ViewProcessorStateStorageData::ViewTypeName);
  (found == all.end() ? all.emplace_back() : *found) = data;
  The::PlayerProfile()->Save();
}

// Gives the index of the first option that holds, or nothing. Index 0 is a valid answer, so
// callers must test whether there is a value, not the value itself.
std::optional<int> Processor::CouldBeShown(EViewTrigger trigger,
                                           const std::vector<std::string>& shownViewTypeNames) {
  LoadOnce();
  for (const std::string& blocker : config.BlockerPopupTypeNames) {
    if (std::ranges::find(shownViewTypeNames, blocker) != shownViewTypeNames.end()) return {};
  }
  if (data.ShowCount >= config.MaxShowsPerLifetime) return {};
  // Unsigned, because the sum may pass the largest int, which would be undefined for signed
  // numbers. Endless plus 15 is 2147483662, which turns negative as int32_t, so no elapsed time is
  // below it. A lifetime of 3600 plus 15 gives a plain gap of 3615 seconds.
  uint32_t gap = uint32_t(config.LifetimeSeconds);
  if (!config.CooldownSeconds.empty()) {
    size_t last = config.CooldownSeconds.size() - 1;
    // The show count picks the entry, and the last one serves all higher counts: with {10, 20}, a
    // count of 0 takes 10, and 1 or 5 takes 20.
    gap += uint32_t(config.CooldownSeconds[std::min(size_t(std::max(data.ShowCount, 0)), last)]);
  }
  // An endless lifetime and a cooldown wrap round, and leave no gap: configs rely on it.
  if (SecondsSince(values->GetCurrentTime(), data) < int32_t(gap)) return {};
  for (size_t i = 0; i < config.Options.size(); ++i) {
    if (Holds(config.Options[i], int(i), trigger)) return int(i);
  }
  return {};
}

bool Processor::Holds(const ViewPriorityOption& option, int index, EViewTrigger trigger) const {
  // One option can serve several triggers: 12 covers RaceFinish (4) and ReturnToLobby (8), but not
  // RaceStart (2).
  if ((option.TriggerInt & int(trigger)) == 0) return false;
  int level = values->GetCurrentLevel();
  // Evaluated only by the conditions that need a number, so None and OnSchedule may leave the list
  // empty.
  auto value = [&] {
    if (option.ConditionValueInt.empty())
      throw engine::ArgumentError(config.PopupTypeName + " has a condition without a value");
    return option.ConditionValueInt.front();
  };
  switch (option.ConditionType) {
    case EViewConditionType::None:
      return true;
    case EViewConditionType::OnLevel:
      return level == value();
    case EViewConditionType::EveryXLevels:
      // A view never shown qualifies at once. Last shown at level 7 with a value of 3, it
      // qualifies again from level 10.
      return data.LastShowLevel == -1 || level - data.LastShowLevel >= value();
    case EViewConditionType::EveryXHours:
      return SecondsSince(values->GetCurrentTime(), data) >= value() * 3600.0;
    case EViewConditionType::OnSchedule:
      return values->GetCurrentTime() >= option.ConditionValueDateTime;
    case EViewConditionType::AfterLevelAndOneTimePerSession: {
      // Keyed by the option's index, so one option that has fired does not hold back another.
      auto fired = oneTimePerSession.find(index);
      return level >= value() && (fired == oneTimePerSession.end() || !fired->second);
    }
    case EViewConditionType::StartingFromLevel:
      return level >= value();
  }
  // Reached by numbers outside the enumeration.
  throw engine::ArgumentError("Invalid condition type: " + std::to_string(int(option.ConditionType)));
}

// Rests on LastShowLevel, which Reset leaves alone, so a view that was reset still counts as
// shown.
bool Processor::WasEverShown() {
  LoadOnce();
  return data.LastShowLevel >= 0;
}
void Processor::MarkAsShown(int conditionOptionIndex) {
  LoadOnce();
  ++data.ShowCount;
  data.LastShowTimeString = values->GetCurrentTime().ToText();
  data.LastShowLevel = values->GetCurrentLevel();
  if (conditionOptionIndex >= 0) {
    // Marked whatever the option's type; only AfterLevelAndOneTimePerSession looks at it.
    oneTimePerSession[conditionOptionIndex] = true;
  } else if (!oneTimePerSession.empty()) {
    // Without a known option, all up to the highest index noted so far are marked: {2} becomes {0,
    // 1, 2}. The map must not be empty here, as rbegin is dereferenced.
    for (int i = 0; i <= oneTimePerSession.rbegin()->first; ++i) oneTimePerSession[i] = true;
  }
  Save();
}
// Keeps the time and level of the last show, so the gap in CouldBeShown still runs from that show.
void Processor::Reset() {
  LoadOnce();
  data.ShowCount = 0;
  oneTimePerSession.clear();
  Save();
}

// ---- All views ----

using Service = ViewTriggerService;

// Keeps one processor per name, so the marks of a session survive when a view is unregistered and
// registered again. A missing config is not remembered, and the next call asks for it again.
Ref<Processor> ViewProcessorFactory::GetViewProcessor(const std::string& name) {
  if (auto found = processors_.find(name); found != processors_.end()) return found->second;
  std::optional<ViewPriorityConfig> config = configs_->GetViewPriorityConfig(name);
  return config ? processors_[name] = engine::New<Processor>(configs_, *config, values_) : nullptr;
}

void Service::RegisterView(const engine::TypeInfo& viewType, Ref<IViewExecutor> viewExecutor) {
  Ref<Processor> processor = factory_->GetViewProcessor(std::string(viewType.name));
  if (!processor) return;  // it never appears by itself
  // Keeps one entry per type: the new executor replaces the old.
  UnregisterView(viewType);
  registeredViews.push_back({processor, std::move(viewExecutor)});
}
void Service::UnregisterView(const engine::TypeInfo& viewType) {
  std::erase_if(registeredViews,
                [&](const View& view) { return view.processor->GetViewTypeName() == viewType.name; });
}
void Service::Reset(const engine::TypeInfo& viewType) {
  if (Ref<Processor> processor = factory_->GetViewProcessor(std::string(viewType.name))) processor->Reset();
}
void Service::MarkAsShownForced(const engine::TypeInfo& viewType) {
  // Goes through a copy, so the loop stays valid even if the list of views changes meanwhile.
  for (const View& view : std::vector(registeredViews)) {
    if (&view.executor->GetViewType() != &viewType) continue;
    // Only the view now being executed has a known option; -1 stands for unknown.
    view.processor->MarkAsShown(view.processor == currentViewProcessor ? currentConditionOptionIndex : -1);
  }
}

bool Service::IsAnyPlaceLeft() const {
  const int limit = configs_->_limitOfViewsBetweenRaces;
  // The count belongs to one number of completed races and is taken as 0 once that number has
  // changed. With a limit of 2, one view counted and one being executed leave no place.
  const int appeared = (racesAtCount_ == The::PlayerProfile()->CompletedLevelsCount() ? appeared_ : 0) +
                       (currentViewProcessor ? 1 : 0);  // it may be on its way
  // Nothing comes between a rival's challenge and his race.
  return limit < 0 || (appeared < limit && !The::PlayerProfile()->BossData().IsBossLevel);
}
bool Service::MayOneMoreAppear() const { return IsAnyPlaceLeft() && !IsExplanationDue(); }
// Tells whether a view that has to explain something still waits for the end of a race. If it was
// passed over at 5 completed races, it holds no place at 6, so that other views get a turn.
bool Service::IsExplanationDue() const {
  if (!IsAnyPlaceLeft() || racesAtMissedExplanation_ + 1 == The::PlayerProfile()->CompletedLevelsCount())
    return false;
  return std::ranges::any_of(registeredViews, [this](const View& view) {
    return view.executor->HasToExplain() && CouldBeShown(*view.processor, EViewTrigger::RaceFinish);
  });
}
// False also for a view that is not registered.
bool Service::IsYetToCome(const engine::TypeInfo& viewType) const {
  return std::ranges::any_of(registeredViews, [&](const View& view) {
    return view.processor->GetViewTypeName() == viewType.name && !view.processor->WasEverShown();
  });
}
void Service::CountAppeared() {
  const int races = The::PlayerProfile()->CompletedLevelsCount();
  // The first view after another completed race starts the count afresh.
  if (std::exchange(racesAtCount_, races) != races) appeared_ = 0;
  ++appeared_;
}

// A broken config costs only its own view: the error is logged and the other views go on.
std::optional<int> Service::CouldBeShown(Processor& processor, EViewTrigger trigger) const {
  try {
    return processor.CouldBeShown(trigger, shownViewTypeNames);
  } catch (const std::exception&) {
    engine::LogException(std::current_exception(), processor.GetViewTypeName());
    return {};
  }
}

// When it returns false, onCompleted is not called, so the caller must handle the refusal itself.
bool Service::Trigger(EViewTrigger trigger, const engine::Action<bool>& onCompleted) {
  if (isRunning_) {
    engine::LogWarning(engine::Format(
        "ViewTriggerService: Trigger {0} will be skipped because a view is already being processed",
        int(trigger)));
    if (currentViewProcessor)
      engine::LogWarning(currentViewProcessor->GetViewTypeName() + " hasn't answered");
    return false;
  }
  isRunning_ = true;
  trigger_ = trigger;
  shownViewTypeNames.clear();
  executeList.clear();
  for (const View& view : registeredViews) {
    if (CouldBeShown(*view.processor, trigger)) executeList.push_back(view.processor);
  }
  // Views of equal priority keep the order in which they were registered.
  std::ranges::stable_sort(executeList, std::greater(),
                           [](const Ref<Processor>& processor) { return processor->GetPriority(); });
  Run(onCompleted).Forget();
  return true;
}

engine::Task<> Service::Run(engine::Action<bool> onCompleted) {
  // Places are checked before each view, since the previous one may have taken the last.
  while (!executeList.empty() && IsAnyPlaceLeft()) {
    Ref<Processor> processor = executeList.front();
    executeList.erase(executeList.begin());
    auto view = std::ranges::find(registeredViews, processor, &View::processor);
    if (view == registeredViews.end()) continue;  // its feature has left meanwhile
    // Asked again because the views shown in this run may block this one; when the list was made,
    // none had been shown yet.
    std::optional<int> option = CouldBeShown(*processor, trigger_);
    if (!option) continue;
    currentViewProcessor = processor;
    currentConditionOptionIndex = *option;
    bool wasShown = false, isCancelled = false;
    try {
      // Holds the executor across the wait, during which registering or unregistering may
      // invalidate the view iterator.
      const Ref<IViewExecutor> executor = view->executor;
      wasShown = co_await executor->ExecuteView();
    } catch (const engine::Cancelled&) {
      isCancelled = true;
    } catch (const std::exception&) {
      engine::LogException(std::current_exception(), "Trigger");
    }
    // Cleared before CountAppeared, or IsAnyPlaceLeft would count the same view twice.
    currentViewProcessor = nullptr;
    if (isCancelled) {  // the game begins anew, and nobody waits for an answer any more
      isRunning_ = false;
      co_return;
    }
    // A view that failed or declined uses up neither its own count nor a place.
    if (!wasShown) continue;
    shownViewTypeNames.push_back(processor->GetViewTypeName());
    processor->MarkAsShown(currentConditionOptionIndex);
    CountAppeared();
    if (int(shownViewTypeNames.size()) >= configs_->GetLimitOfViewsOnTrigger(trigger_)) break;
  }
  // Cleared before onCompleted, so the callback may trigger again.
  isRunning_ = false;
  // Notes an explanation that found no turn, which makes it give way after the next race.
  if (IsExplanationDue()) racesAtMissedExplanation_ = The::PlayerProfile()->CompletedLevelsCount();
  onCompleted(!shownViewTypeNames.empty());
}

// ---- Moments of the game ----

using Handler = ViewTriggerHandler;

Handler::ViewTriggerHandler(Ref<IViewTriggerService> viewTriggerService, Ref<PopupPriorityParameters> configs)
    : viewTriggerService(std::move(viewTriggerService)), configs_(std::move(configs)) {
  listens_.To<&Handler::OnStartScreen>(The::EventManager()->EventStartScreenShowProcessed(), this);
  listens_.To<&Handler::OnPlayerFinished>(The::RaceEvents()->PlayerFinished, this);
}
void Handler::Dispose() { listens_.Clear(); }

// Counts from the last start screen that led to a trigger, not from the last view shown.
bool Handler::HasPassed(EViewTrigger cooldownOf) const {
  return (engine::Time::UtcNow() - startScreenShowingTime).TotalSeconds() >=
         configs_->GetCooldownSeconds(cooldownOf);
}

void Handler::OnStartScreen() {
  EViewTrigger trigger = EViewTrigger::ReturnToLobby;
  if (!isGameStartTriggered) {
    isGameStartTriggered = true;
    The::EventManager()->InvokeGameIsReady();
    trigger = EViewTrigger::StartGame;
  } else if (isRaceFinishedTriggered) {
    // Both flags are cleared together, so the next race may ask for its views again.
    isRaceStartedTriggered = isRaceFinishedTriggered = false;
    trigger = EViewTrigger::RaceFinish;
  } else if (isRaceStartedTriggered || !HasPassed(EViewTrigger::ReturnToLobby)) {
    // Leaves startScreenShowingTime as it was, so a refused visit doesn't prolong the wait. With a
    // cooldown of 15 and a trigger at 0, a visit at 10 is refused and one at 16 passes.
    return;
  }
  startScreenShowingTime = engine::Time::UtcNow();
  // A view may have led away from here and back.
  if (!viewTriggerService->IsRunning()) viewTriggerService->Trigger(trigger);
}

// Calls complete with true when the race may start, and with false when a view was shown instead.
// The next request then passes straight through, since views are asked only once per race.
void Handler::TryStartRace(const engine::Action<bool>& complete) {
  constexpr double longestWait = 5;  // seconds; what hasn't come by then never will
  DateTime now = engine::Time::UtcNow();
  // Repeated requests are dropped while an answer is awaited. A cancelled run never answers, so
  // after five seconds the request goes on to start the race.
  if (isAsking_ && (now - askingSince_).TotalSeconds() < longestWait) return;
  isAsking_ = false;
  // The exchange stands first so that the flag is set whichever test decides.
  if (std::exchange(isRaceStartedTriggered, true) || !HasPassed(EViewTrigger::RaceStart) ||
      viewTriggerService->IsRunning()) {
    complete(true);
    return;
  }
  // Set before Trigger, because the answer may come during that call.
  isAsking_ = true;
  askingSince_ = now;
  engine::Action<bool> answer{this, [this, complete](bool anyShown) {
                                // An answer that comes after the wait was given up finds isAsking_
                                // false and is ignored, so complete isn't called twice.
                                if (std::exchange(isAsking_, false)) complete(!anyShown);
                              }};
  if (!viewTriggerService->Trigger(EViewTrigger::RaceStart, answer)) isAsking_ = false;
}

}  // namespace Ortavia::Velodash
