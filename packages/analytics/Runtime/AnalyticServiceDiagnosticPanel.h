// A button for each event, for developers.
#pragma once

#include "engine/scene/Component.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace engine {
class Button;
class RectTransform;
class Text;
}  // namespace engine

namespace RiruzuraVozav::AnalyticService {

/// A row of the panel.
class EventView final : public engine::Component {
 public:
  engine::Ref<engine::Text> eventId;
  engine::Ref<engine::Button> sendEventButton;

  engine::Event<> OnEventSent;
  void Initialize(engine::Ref<IEventProfile> eventProfile, engine::Ref<IAnalyticsService> analyticsService);
  /// Each parameter is π. A funnel's event tells the first step of the first funnel.
  void SendEvent();
  void SetInteractable(bool isInteractable);

 private:
  engine::Ref<IEventProfile> _eventProfile;
  engine::Ref<IAnalyticsService> _analyticsService;
  REFLECTED(EventView);
};

class AnalyticServiceDiagnosticPanel final : public engine::Component {
 public:
  engine::Ref<engine::RectTransform> eventsContainer;
  engine::Ref<EventView> eventViewPrototype;
  engine::Ref<engine::Button> sendAllButton;
  float sendEventCooldown = 1;  // seconds for which no button answers

  void Initialize(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void SendAll();
  void StartCooldown();
  engine::Task<> Cooldown();
  void SetInteractable(bool isInteractable);

  std::vector<engine::Ref<EventView>> _eventViews;
  engine::Ref<IAnalyticsService> _analyticsService;
  REFLECTED(AnalyticServiceDiagnosticPanel);
};

}  // namespace RiruzuraVozav::AnalyticService
