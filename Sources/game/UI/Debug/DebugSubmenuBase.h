// A page of the developers' menu.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Control.h"

namespace Ortavia::Velodash::DebugUI {

class DebugMenuUI;

/// Its object stands among the children of the menu, which shows one page at a time.
class DebugSubmenuBase : public engine::Component {
 public:
  engine::Event<> BackButtonClicked;
  engine::Ref<engine::Button> backButton;

  /// Once, before anybody sees the page; later calls do nothing.
  void Init(DebugMenuUI& menu);

 protected:
  /// An override calls this one first.
  virtual void InitInternal(DebugMenuUI& menu);
  virtual void OnBackButtonClicked() { BackButtonClicked(); }

 private:
  bool _inited = false;
  REFLECTED(DebugSubmenuBase);
};

}  // namespace Ortavia::Velodash::DebugUI
