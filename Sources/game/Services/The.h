// The services that come from below the game, and how far the start-up has come. A service of the game stands
// beside its class: The::SoundManager() in SoundManager.h.
#pragma once

#include "Sources/game/Services/Service.h"

namespace RiruzuraVozav::Base {
class ILogger;
class IUpdateSender;
class ITimeWatcher;
class IAppLifecycleProvider;
}  // namespace RiruzuraVozav::Base
namespace RiruzuraVozav::Bundles {
class IBundlesService;
}
namespace Ortavia::Common {
class OVLogger;
}
namespace Ortavia::Localization {
class ILocalizationProvider;
}
namespace Ortavia::VFX {
class VFXManager;
}
namespace Ortavia::Animations {
class AnimationsTracker;
}
namespace Ortavia::Analytics::Velodash {
class AnalyticsManager;
}

namespace Ortavia::Velodash {

enum class EAppInitializeState : int {
  None = 0,
  Started = 1,
  ReadyConfigs = 16,
  ReadyServer = 32,
  FullyCompleted = 1048576,
};
constexpr EAppInitializeState operator|(EAppInitializeState a, EAppInitializeState b) {
  return EAppInitializeState(int(a) | int(b));
}
constexpr EAppInitializeState operator&(EAppInitializeState a, EAppInitializeState b) {
  return EAppInitializeState(int(a) & int(b));
}

namespace The {

/// How far the start-up has come.
EAppInitializeState InitializeState();
void SetInitializeState(EAppInitializeState state);

/// Makes update sender, time watcher, lifecycle provider and NotificationIntentHandler.
void InitCommon();

/// Always false outside of the engine's editor.
constexpr bool IsEditingEditor() { return false; }

engine::Ref<Animations::AnimationsTracker> AnimationsTracker();

}  // namespace The

SERVICE(::RiruzuraVozav::Base::IUpdateSender, UpdateSender);
SERVICE(::RiruzuraVozav::Base::ITimeWatcher, TimeWatcher);
SERVICE(::RiruzuraVozav::Base::IAppLifecycleProvider, AppLifecycleProvider);
SERVICE(::RiruzuraVozav::Base::ILogger, MiscLogger);
SERVICE(::RiruzuraVozav::Base::ILogger, AdsLogger);
SERVICE(::RiruzuraVozav::Base::ILogger, LeaderboardsLogger);
SERVICE(Common::OVLogger, OVLogger);
SERVICE(::Ortavia::Analytics::Velodash::AnalyticsManager, AnalyticsManager);
SERVICE(::Ortavia::Localization::ILocalizationProvider, LocalizationProvider);
SERVICE(::Ortavia::VFX::VFXManager, VFXManager);
SERVICE(::RiruzuraVozav::Bundles::IBundlesService, BundlesService);

}  // namespace Ortavia::Velodash
