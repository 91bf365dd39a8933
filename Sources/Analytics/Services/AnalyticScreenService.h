// Which windows the player sees, and which buttons he presses.
#pragma once

#include "Sources/Analytics/Services/EventService.h"

namespace Ortavia::Velodash {
class UIWindowBase;
}

namespace Ortavia::Analytics::Velodash {

class AnalyticScreenService final : public EventService {
 public:
  explicit AnalyticScreenService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  using Window = engine::Ref<Ortavia::Velodash::UIWindowBase>;
  // Sends nothing for windows of type None; the same holds for OnTabSelected.
  void OnWindowShowing(const Window& window);
  void OnTabSelected(const Window& window);
  // For screens known by a name alone: there is no window to test, so the name is sent as the
  // screen type.
  void OnCustomShowing(const std::string& name);
  void OnButtonPressed(const std::string& name);
};

}  // namespace Ortavia::Analytics::Velodash
