// Lets the features' views appear one after another at certain moments, the most important first.
#pragma once

#include <functional>
#include <map>

#include "Sources/Common/Time/ITimeProvider.h"
#include "Sources/game/PlayerProfile/Records/ViewProcessorStateStorageData.h"
#include "Sources/game/Services/Service.h"
#include "Sources/game/UI/PrioritiesManager/PopupPriorityParameters.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class PlayerProfile;

/// A feature that has a view.
class IViewExecutor {
 public:
  virtual const engine::TypeInfo& GetViewType() const = 0;
  /// Ends with true once the view is gone again, and with false when it isn't shown.
  virtual engine::Task<bool> ExecuteView() = 0;
  /// Whether it explains what is there by now, and the player doesn't know it yet.
  virtual bool HasToExplain() const { return false; }

 protected:
  ~IViewExecutor() = default;
};

class IViewTriggerService {
 public:
  /// Answers whether any view was shown. False, and no answer comes, while an earlier pass lasts.
  virtual bool Trigger(EViewTrigger trigger, const engine::Action<bool>& onCompleted = {}) = 0;
  virtual void RegisterView(const engine::TypeInfo& viewType, engine::Ref<IViewExecutor> viewExecutor) = 0;
  virtual void UnregisterView(const engine::TypeInfo& viewType) = 0;
  virtual void Reset(const engine::TypeInfo& viewType) = 0;
  /// It was seen, whoever showed it.
  virtual void MarkAsShownForced(const engine::TypeInfo& viewType) = 0;
  /// Whether one more may come by itself before the next race, and no explanation needs that place. Whoever
  /// shows one without a trigger asks, and then counts it.
  virtual bool MayOneMoreAppear() const = 0;
  virtual void CountAppeared() = 0;
  /// Whether the next pass will explain something. Prizes wait for it, but not twice for one that didn't
  /// come.
  virtual bool IsExplanationDue() const = 0;
  /// Whether this view may appear one day, and never has. Who is explained by it waits until then.
  virtual bool IsYetToCome(const engine::TypeInfo& viewType) const = 0;
  /// Whether a view is shown or on its way.
  virtual bool IsRunning() const = 0;
  /// Nothing more comes after it.
  virtual void EndWithThisView() = 0;

 protected:
  ~IViewTriggerService() = default;
};

/// The level that the player is at, and the time.
class ViewPriorityConditionValuesProvider : public engine::Object {
 public:
  ViewPriorityConditionValuesProvider(engine::Ref<ITimeProvider> timeProvider,
                                      std::function<int()> getCompletedLevels)
      : timeProvider_(std::move(timeProvider)), getCompletedLevels_(std::move(getCompletedLevels)) {}
  int GetCurrentLevel() const { return getCompletedLevels_() + 1; }
  engine::DateTime GetCurrentTime() const { return timeProvider_->DateTime(); }

 private:
  const engine::Ref<ITimeProvider> timeProvider_;
  const std::function<int()> getCompletedLevels_;
};

/// Whether one view may appear. Its history lies in the profile.
class ViewEligibilityProcessor : public engine::Object {
 public:
  ViewEligibilityProcessor(engine::Ref<PopupPriorityParameters> configs, ViewPriorityConfig config,
                           engine::Ref<ViewPriorityConditionValuesProvider> values)
      : configs(std::move(configs)), config(std::move(config)), values(std::move(values)) {}
  const std::string& GetViewTypeName() const { return config.PopupTypeName; }
  int GetPriority() const { return config.Priority; }
  /// The place of the option that holds; none when it may not.
  std::optional<int> CouldBeShown(EViewTrigger trigger, const std::vector<std::string>& shownViewTypeNames);
  bool WasEverShown();
  /// -1: by no option.
  void MarkAsShown(int conditionOptionIndex);
  void Reset();

 private:
  bool Holds(const ViewPriorityOption& option, int index, EViewTrigger trigger) const;
  void LoadOnce();
  void Save() const;

  const engine::Ref<PopupPriorityParameters> configs;
  ViewPriorityConfig config;
  const engine::Ref<ViewPriorityConditionValuesProvider> values;
  ViewProcessorStateStorageData data;
  std::map<int, bool> oneTimePerSession;   // by option; only until the game ends
  engine::Weak<PlayerProfile> loadedFrom;  // a cloud save brings another one
};

/// Makes the processor of each view once.
class ViewProcessorFactory final : public engine::Object {
 public:
  ViewProcessorFactory(engine::Ref<PopupPriorityParameters> configs,
                       engine::Ref<ViewPriorityConditionValuesProvider> values)
      : configs_(std::move(configs)), values_(std::move(values)) {}
  /// Unset for a view that nobody configured.
  engine::Ref<ViewEligibilityProcessor> GetViewProcessor(const std::string& popupType);

 private:
  const engine::Ref<PopupPriorityParameters> configs_;
  const engine::Ref<ViewPriorityConditionValuesProvider> values_;
  std::map<std::string, engine::Ref<ViewEligibilityProcessor>> processors_;
};

class ViewTriggerService final : public engine::Object, public IViewTriggerService {
 public:
  ViewTriggerService(engine::Ref<PopupPriorityParameters> configs,
                     engine::Ref<ViewProcessorFactory> viewProcessorFactory)
      : configs_(std::move(configs)), factory_(std::move(viewProcessorFactory)) {}

  bool Trigger(EViewTrigger trigger, const engine::Action<bool>& onCompleted = {}) override;
  void RegisterView(const engine::TypeInfo& viewType, engine::Ref<IViewExecutor> viewExecutor) override;
  void UnregisterView(const engine::TypeInfo& viewType) override;
  void Reset(const engine::TypeInfo& viewType) override;
  void MarkAsShownForced(const engine::TypeInfo& viewType) override;
  bool MayOneMoreAppear() const override;
  void CountAppeared() override;
  bool IsExplanationDue() const override;
  bool IsYetToCome(const engine::TypeInfo& viewType) const override;
  bool IsRunning() const override { return isRunning_; }
  void EndWithThisView() override { executeList.clear(); }

 private:
  struct View {
    engine::Ref<ViewEligibilityProcessor> processor;
    engine::Ref<IViewExecutor> executor;
  };
  std::optional<int> CouldBeShown(ViewEligibilityProcessor& processor, EViewTrigger trigger) const;
  bool IsAnyPlaceLeft() const;
  engine::Task<> Run(engine::Action<bool> onCompleted);

  const engine::Ref<PopupPriorityParameters> configs_;
  const engine::Ref<ViewProcessorFactory> factory_;
  std::vector<View> registeredViews;

  int racesAtCount_ = -1, appeared_ = 0;  // since that many races
  int racesAtMissedExplanation_ = -1;

  // Of the pass that runs.
  EViewTrigger trigger_{};
  std::vector<engine::Ref<ViewEligibilityProcessor>> executeList;
  std::vector<std::string> shownViewTypeNames;
  engine::Ref<ViewEligibilityProcessor> currentViewProcessor;
  int currentConditionOptionIndex = -1;
  bool isRunning_ = false;
};

/// Turns what happens in the game into triggers.
class ViewTriggerHandler final : public engine::Object {
 public:
  ViewTriggerHandler(engine::Ref<IViewTriggerService> viewTriggerService,
                     engine::Ref<PopupPriorityParameters> configs);
  void Dispose();
  /// Answers true when the race may start now: no view came before it. Nothing while that isn't known yet.
  void TryStartRace(const engine::Action<bool>& complete);

 private:
  void OnStartScreen();
  void OnPlayerFinished() { isRaceFinishedTriggered = true; }
  bool HasPassed(EViewTrigger cooldownOf) const;

  const engine::Ref<IViewTriggerService> viewTriggerService;
  const engine::Ref<PopupPriorityParameters> configs_;
  bool isGameStartTriggered = false, isRaceStartedTriggered = false, isRaceFinishedTriggered = false;
  bool isAsking_ = false;
  engine::DateTime startScreenShowingTime, askingSince_;
  engine::Subscriptions listens_;
};

SERVICE(IViewTriggerService, ViewTriggerService);
SERVICE(ViewProcessorFactory, ViewProcessorFactory);

}  // namespace Ortavia::Velodash
