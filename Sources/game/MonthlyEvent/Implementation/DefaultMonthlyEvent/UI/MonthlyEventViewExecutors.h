// The windows of a season that come by themselves, each when it is due.
#pragma once

#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventViewExecutor : public engine::Object, public IViewExecutor {
 public:
  explicit MonthlyEventViewExecutor(engine::Ref<DefaultMonthlyEvent> season)
      : _monthlyEvent(std::move(season)) {}
  engine::Task<bool> ExecuteView() override;

 protected:
  virtual bool CanShow() const = 0;
  /// Ends with true once the view has gone.
  virtual engine::Task<bool> Show() const = 0;
  virtual void OnShown() const {}

  const engine::Ref<DefaultMonthlyEvent> _monthlyEvent;
};

class MonthlyEventAnnouncementViewExecutor final : public MonthlyEventViewExecutor {
 public:
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const engine::TypeInfo& GetViewType() const override;

 protected:
  bool CanShow() const override;
  engine::Task<bool> Show() const override;
  void OnShown() const override;
};

/// Offers double tokens.
class MonthlyEventX2BonusViewExecutor final : public MonthlyEventViewExecutor {
 public:
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const engine::TypeInfo& GetViewType() const override;

 protected:
  bool CanShow() const override;
  engine::Task<bool> Show() const override;
};

/// Gives the reward of the step that is reached again and again.
class MonthlyEventPopupLootboxExecutor final : public MonthlyEventViewExecutor {
 public:
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const engine::TypeInfo& GetViewType() const override;

 protected:
  bool CanShow() const override;
  engine::Task<bool> Show() const override;

 private:
  DefaultMonthlyEvent::Step WaitingStep() const;
};

/// Tells of the offers once every few levels.
class MonthlyEventOffersAdsViewExecutor final : public MonthlyEventViewExecutor {
 public:
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const engine::TypeInfo& GetViewType() const override;

 protected:
  bool CanShow() const override;
  engine::Task<bool> Show() const override;
  void OnShown() const override;
};

/// Opens them on the last day.
class MonthlyEventAutoOffersShow final : public MonthlyEventViewExecutor {
 public:
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const engine::TypeInfo& GetViewType() const override;

 protected:
  bool CanShow() const override;
  engine::Task<bool> Show() const override;
  void OnShown() const override;
};

/// The last rewards of a season that is over.
class MonthlyEventRewardViewExecutor final : public MonthlyEventViewExecutor {
 public:
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const engine::TypeInfo& GetViewType() const override;

 protected:
  bool CanShow() const override;
  engine::Task<bool> Show() const override;
};

}  // namespace Ortavia::Velodash::MonthlyEvent
