// An application without a window, whose clock the test moves.
#pragma once

#include <gtest/gtest.h>

#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "tests/driver/Driver.h"

namespace engine {

/// Fails also when anything was logged that the test didn't take.
class Running : public testing::Test, protected Driver {
 protected:
  explicit Running(std::string contentFolder = {}, std::string madeFolder = {}, bool picture = false)
      : Driver({.picture = picture,
                .contentFolder = std::move(contentFolder),
                .madeFolder = std::move(madeFolder),
                .mustTakeFrom = LogLevel::Information}) {}
};

}  // namespace engine
