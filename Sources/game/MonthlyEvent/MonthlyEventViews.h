// The windows of a season that come by themselves.
#pragma once

#include "engine/core/Object.h"

namespace Ortavia::Velodash::MonthlyEvent {

class DefaultMonthlyEvent;

/// What a season knows of them. The windows have the one object.
class MonthlyEventViews {
 public:
  static const MonthlyEventViews& Current();

  // Those that may come while it runs.
  virtual void RegisterRunning(const engine::Ref<DefaultMonthlyEvent>& season) const = 0;
  virtual void UnregisterRunning() const = 0;
  // Its last one, until the player has claimed what it gives.
  virtual void RegisterSeasonOver(const engine::Ref<DefaultMonthlyEvent>& season) const = 0;
  virtual void UnregisterSeasonOver() const = 0;
  /// At once, unless the player knows the season already.
  virtual void ShowAnnouncement(const engine::Ref<DefaultMonthlyEvent>& season) const = 0;

 protected:
  MonthlyEventViews();
  ~MonthlyEventViews() = default;
};

}  // namespace Ortavia::Velodash::MonthlyEvent
