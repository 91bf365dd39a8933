// Lets parts of the season's look fly, such as its tokens.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEventConfigData.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "engine/assets/Handle.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// The icons are as large as `targetObject`, which they fill.
class MonthlyEventCurrencyAnimator final : public UI::CurrencyAnimatorBase {
 public:
  MonthlyEventSeasonSkin::SlotType slotType = MonthlyEventSeasonSkin::SlotType::TokenIcon;
  float spawnScale = 1;

  using CurrencyAnimatorBase::PlayCurrency;
  /// Waits for the icon. Without one it calls back once.
  void PlayCurrency(int count, const engine::Action<>& onDelivered) override;

 protected:
  void OnStart() override;
  void OnDestroy() override { ReleaseTemplate(); }
  engine::Ref<engine::RectTransform> Spawn() override;
  void Return(const engine::Ref<engine::RectTransform>& icon) override;

 private:
  void Reload();
  void ReleaseTemplate();
  engine::Task<> Load(engine::Handle<engine::SceneObject> handle);
  engine::Task<> PlayWhenLoaded(int count, engine::Action<> onDelivered);

  std::deque<engine::Ref<engine::RectTransform>> _pool;  // those that rest
  engine::Ref<engine::SceneObject> _template;            // unset until it is loaded
  engine::Handle<engine::SceneObject> _handle;
  engine::Subscriptions listens_;
  REFLECTED(MonthlyEventCurrencyAnimator);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
