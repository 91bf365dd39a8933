// Covers the game while a dialog of the system is open.
#pragma once

#include "Sources/game/Support/UI/ReachablePopup.h"

namespace Ortavia::Velodash {

/// Only who shows it can hide it.
class BlockerPopupUI final : public ReachablePopup {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  REFLECTED(BlockerPopupUI);
};

}  // namespace Ortavia::Velodash
