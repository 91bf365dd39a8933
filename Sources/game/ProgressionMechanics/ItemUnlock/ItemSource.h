// Features that give items, each by its EUnlockSource.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Data/ItemEnumerations.h"

namespace Ortavia::Velodash {

using Localization::LocalizedText;
enum class EPopupShowingContexts : int;

/// A feature has one static object for its source, beside the screen that it leads to.
class ItemSource {
 public:
  /// Null for a source that is no feature.
  static const ItemSource* Of(EUnlockSource source);

  /// Whether it gives the item at all, even if later.
  virtual bool Has(EUnlockableItemType, int) const { return true; }
  /// Whether the player can get the item there now.
  virtual bool IsActive(EUnlockableItemType itemType, int itemId) const = 0;
  virtual bool IsPremium() const { return true; }
  /// What the button of a locked item says.
  virtual LocalizedText Label() const = 0;
  /// The contexts are those of a popup.
  virtual void GoThere(EUnlockableItemType itemType, int itemId, EPopupShowingContexts contexts) const = 0;

 protected:
  explicit ItemSource(EUnlockSource source);
  ~ItemSource() = default;

 private:
  const EUnlockSource source_;
  const ItemSource* const next_;
};

}  // namespace Ortavia::Velodash
