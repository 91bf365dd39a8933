/*
 * Keeps the start-up state and creates the components on which other services lean. InitCommon
 * publishes each one through its setter in The, and until then the matching getter answers an
 * unset Ref.
 */
#include "Sources/game/Services/The.h"

#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/Common/Singleton/SceneSingleton.h"
#include "Sources/game/Services/NotificationIntentHandler.h"
#include "packages/base/Runtime/Lifecycle/AppLifecycleComponent.h"
#include "packages/base/Runtime/Lifecycle/UpdateComponent.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

namespace base = RiruzuraVozav::Base;

namespace Ortavia::Velodash {

namespace {
engine::Static<EAppInitializeState> initializeState;
}

EAppInitializeState The::InitializeState() { return *initializeState; }
void The::SetInitializeState(EAppInitializeState state) { *initializeState = state; }

void The::InitCommon() {
  // One component serves as both update sender and time watcher, so the two getters lead to the
  // same object.
  auto updates = DontDestroyComponentFactory::CreateInstance<base::UpdateComponent>();
  The::SetUpdateSender(updates);
  The::SetTimeWatcher(updates);
  auto lifecycle = DontDestroyComponentFactory::CreateInstance<base::AppLifecycleComponent>();
  // The logger goes in before the component is published, so whoever gets it from The finds it
  // set.
  lifecycle->Logger = base::MakeAreaLogger("<b><color=#AAADFF>[LifeCycle]</color></b>", "hh\\:mm\\:ss\\.fff");
  The::SetAppLifecycleProvider(lifecycle);
  // Comes last because it takes the lifecycle component made above.
  The::SetNotificationIntentHandler(engine::New<Startup::NotificationIntentHandler>(lifecycle));
}

engine::Ref<Animations::AnimationsTracker> The::AnimationsTracker() {
  return Animations::AnimationsTracker::Instance();
}

}  // namespace Ortavia::Velodash
