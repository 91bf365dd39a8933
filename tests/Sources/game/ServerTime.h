// A server that has told its time, after which only the test's clock moves it.
#pragma once

#include <gtest/gtest.h>

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "tests/support/RunFrames.h"

inline void LearnServerTime() {
  using Ortavia::UnixTimeProvider;
  Ortavia::UpdateLayersManager::Create(Ortavia::UpdatesSystem::Instance());
  Ortavia::OwnBackend::Start();
  ASSERT_TRUE(RunFramesUntil([] {  // while the clock stands still
    UnixTimeProvider::Instance()->GetUnixTimeFromServer({});
    return UnixTimeProvider::Instance()->IsTimeReceived();
  }));
  // An answer that is on its way while the test moves the clock would set it back.
  Ortavia::BackendHosts::Current()->time = "http://127.0.0.1:9";
}
