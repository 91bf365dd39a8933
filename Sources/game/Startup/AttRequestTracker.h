#pragma once

#include "engine/storage/Preferences.h"

namespace RiruzuraVozav::MainFSM {

/// Whether the player was ever asked if he may be tracked.
struct AttRequestTracker {
  static constexpr std::string_view RequestedPrefsKey = "ATTInitializationState.Requested";

  bool WasRequested() const { return engine::Preferences::Whole(RequestedPrefsKey) == 1; }
  void MarkRequested() const {
    if (WasRequested()) return;
    engine::Preferences::SetWhole(RequestedPrefsKey, 1);
    engine::Preferences::Save();
  }
};

}  // namespace RiruzuraVozav::MainFSM
