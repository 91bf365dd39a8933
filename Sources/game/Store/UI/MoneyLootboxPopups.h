// The popups of the lootbox with money that some offers give for ads.
#pragma once

#include <functional>

namespace Ortavia::Velodash {

class UIPopupWindowBase;

/// The popup that offers the lootbox makes room for them, and comes back after them if it still may.
struct MoneyLootboxPopups {
  static void ShowInfo(UIPopupWindowBase& offer, const std::function<bool()>& comesBack);
  /// Draws what it holds, and gives that.
  static void Give(UIPopupWindowBase& offer, const std::function<bool()>& comesBack);
};

}  // namespace Ortavia::Velodash
