// Says that nothing can be saved.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class NotSavedPopupUI : public UIPopupWindowBase {
 public:
  engine::Ref<engine::SceneObject> notSaved, notRead;  // one of them is shown

 protected:
  void InitInternal() override;
  REFLECTED(NotSavedPopupUI);
};

/// Saves every few seconds what is still to be saved. When that fails the player is told, once until it works
/// again.
class SavesWatcher : public engine::Component {
 public:
  float secondsBetweenTries = 3;

 protected:
  void OnStart() override { Watch().Forget(); }

 private:
  engine::Task<> Watch();
  REFLECTED(SavesWatcher);
};

}  // namespace Ortavia::Velodash
