// A place for a part of the season's look, in any window.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEventConfigData.h"
#include "engine/assets/Handle.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash::MonthlyEvent {

class IMonthlyEventService;

struct MonthlyEventServiceExtensions {
  /// Of the current season, or else of the one whose last rewards wait. Null without either.
  static const MonthlyEventSeasonSkin* ResolveSeasonSkin(const engine::Ref<IMonthlyEventService>& service);
};

class SeasonVisualSlot final : public engine::Component {
 public:
  MonthlyEventSeasonSkin::SlotType slotType = MonthlyEventSeasonSkin::SlotType::Logo;
  bool loadOnStart = true, updateOnMonthlyEventChanged = true;
  engine::Ref<engine::SceneObject> fallBack;  // seen until the season's own is there; may be unset

  /// Nothing changes without a skin.
  void LoadWithSkin(const MonthlyEventSeasonSkin* skin);
  void Release();

 protected:
  void OnStart() override;
  void OnDestroy() override { Release(); }

 private:
  void LoadCurrent();
  engine::Task<> HideFallBack(engine::Handle<engine::SceneObject> instance);
  engine::Handle<engine::SceneObject> _instance;
  engine::Subscriptions listens_;
  REFLECTED(SeasonVisualSlot);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
