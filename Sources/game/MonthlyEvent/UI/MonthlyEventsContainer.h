// The season's place on the start screen.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Bundles/IContentDownloadHandle.h"
#include "engine/assets/Asset.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash::MonthlyEvent {

class IEventContentHandle;
class IMonthlyEventService;
class MonthlyEventConfigData;
class MonthlyEventWidget;

/// Stands for a season whose content isn't on the device, and leads to its download.
class MonthlyEventStubWidget final : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> loadingIcon, wifiIcon, updateIcon;
  engine::Ref<UI::AnimatedButton> button;

  void Initialize(const engine::Ref<IEventContentHandle>& handle);
  void DeInitialize();

 private:
  void ShowStatus(ContentDownloadStatus status);
  void OnClicked();
  engine::Ref<IEventContentHandle> _handle;  // unset between the two
  engine::Subscriptions listens_;
  REFLECTED(MonthlyEventStubWidget);
};

/// Says from which level on the player may take part.
class MonthlyEventLockedStubWidget final : public Localization::TextComponentLocalizerBase {
 public:
  static constexpr int RequiredLevel = 10;
  engine::Ref<engine::Text> statusText;

  std::string LocalizationKey() const override { return "lvl"; }
  std::string DefaultText() const override { return "LVL"; }
  void RefreshTextComponentText() override;
  REFLECTED(MonthlyEventLockedStubWidget);
};

/// Shows one of them or the season's widget, whatever is due.
class MonthlyEventsContainer final : public engine::Component {
 public:
  static constexpr int MinVisibleLevel = 1;  // the player must be beyond it
  engine::AssetRef<engine::SceneObject> widgetReference, stubWidgetReference, lockedStubWidgetReference;
  engine::Ref<engine::Transform> content;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void RefreshWidgets();
  void Clear();
  engine::Task<> TryShowEventWidget(engine::CancelToken token);
  /// Of the current season, of one that owes something, or of the next.
  engine::Ref<MonthlyEventConfigData> GetNextEventConfig() const;
  /// A season may begin or end while the player looks at its place.
  engine::Task<> FollowTheTime(engine::CancelToken token);
  /// The one that is there, or a new one; unset when it can't be loaded.
  template <class Widget>
  engine::Task<engine::Ref<Widget>> Get(engine::Ref<Widget> instance,
                                        engine::AssetRef<engine::SceneObject> reference,
                                        engine::CancelToken token);

  engine::Ref<IMonthlyEventService> _monthlyEventService;
  engine::Ref<MonthlyEventWidget> _widgetInstance;
  engine::Ref<MonthlyEventStubWidget> _stubWidgetInstance;
  engine::Ref<MonthlyEventLockedStubWidget> _lockedStubWidgetInstance;
  engine::CancelSource _cts;  // of the latest choice
  engine::Subscriptions listens_;
  engine::Subscription contentStatus_;  // of the season on show
  REFLECTED(MonthlyEventsContainer);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
