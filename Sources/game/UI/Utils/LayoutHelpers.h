// Small helps for lists and grids, and pictures by chance.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace Ortavia::UI {

/// The padding of the group on the same object, by how many of its children are seen.
class LayoutPaddingPreset : public engine::UiComponent {
 public:
  struct Preset {
    int left = 0, right = 0, top = 0, bottom = 0;  // in units
    int childCount = 0;
    REFLECTED(Preset);
  };
  std::vector<Preset> presets;

 protected:
  void OnLateUpdate() override;
  REFLECTED(LayoutPaddingPreset);
};

/// Arranges a row at once when it is switched on, for code that reads its places in the same frame.
class HorizontalLayoutGroupForceRefresh : public engine::UiComponent {
 public:
  engine::Ref<engine::ListLayout> targetLayoutGroup;  // none: the one on the same object
  void Refresh();

 protected:
  void OnEnable() override { Refresh(); }
  REFLECTED(HorizontalLayoutGroupForceRefresh);
};

/// Keeps the LayoutElement on the same object as high as the rows of its grid. Inactive children count, too.
class GridAutosizer : public engine::UiComponent {
 public:
  int columnCount = 2;
  int ignoreChildCount = 0;

 protected:
  void OnLateUpdate() override;
  REFLECTED(GridAutosizer);
};

/// Another picture each time that it is switched on.
class UIImageSpriteRandomizer : public engine::Component {
 public:
  engine::Ref<engine::Image> image;
  std::vector<engine::Ref<engine::Sprite>> sprites;

 protected:
  void OnEnable() override;
  REFLECTED(UIImageSpriteRandomizer);
};

}  // namespace Ortavia::UI
