/*
 * Builds the notification service from the game's config, localization, conditions and lifecycle,
 * then starts it and, if wanted, asks for permission. Initialize has to come after construction,
 * as the constructor only puts the parts together.
 */
#include "Sources/game/Notifications/NotificationsManager.h"

#include "Sources/game/Notifications/NotificationsConditionsProvider.h"
#include "Sources/game/Notifications/NotificationsLocalizationWrapper.h"
#include "Sources/game/Notifications/NotificationsProgress.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Services/Events/NotificationEvents.h"
#include "Sources/game/Services/The.h"
#include "packages/notifications/Runtime/NotificationService.h"

using namespace engine;
using RiruzuraVozav::Notifications::NotificationsContainer;
using RiruzuraVozav::Notifications::NotificationService;

namespace Ortavia::Velodash::Services::Notifications {

NotificationsManager::NotificationsManager()
    : _service(New<NotificationService>(
          ParametersOf<NotificationsContainer>(), New<NotificationsLocalizationWrapper>(),
          New<NotificationsConditionsProvider>(), The::AppLifecycleProvider(), nullptr)) {}

Task<> NotificationsManager::Initialize(bool asks) {
  // The service is ready before its permission is looked at.
  co_await _service->Initialize(New<NotificationsProgress>());
  if (!asks || _service->IsPermisionGranted()) co_return;
  // Show and Hide enclose the system's request, so listeners get a Hide for each request that
  // returns; when the method leaves early they get neither.
  The::NotificationEvents()->NotificationRequestShow.Invoke();
  const bool isGranted = (co_await _service->RequestAuthorizationWithResult()).IsGranted;
  The::NotificationEvents()->NotificationRequestHide.Invoke(isGranted);
}

}  // namespace Ortavia::Velodash::Services::Notifications
