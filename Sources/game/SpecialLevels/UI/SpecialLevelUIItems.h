// A mission as the list of special levels shows it: one class for each mode.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "engine/scene/Component.h"

namespace engine {
class Sprite;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class SpecialLevelConfig;
class SpecialLevelUnlockConditionBase;

/// Lies over a mission that the player can't drive yet. Other conditions than a number of races are told by
/// its template.
class SpecialLevelUIItemLockedStateElement : public engine::Component {
 public:
  Localization::LocalizedText NeedLevelToUnlockTextFieldFormat;
  engine::Ref<engine::Text> needLevelToUnlockTextField;
  void Show(const SpecialLevelUnlockConditionBase& condition);
  void Hide();
  REFLECTED(SpecialLevelUIItemLockedStateElement);
};

class SpecialLevelUIItemBase : public engine::Component {
 public:
  engine::Ref<UI::AnimatedButton> startLevelButton;
  engine::Ref<SpecialLevelUIItemLockedStateElement> lockedStateElement;
  engine::Ref<engine::Sprite> picture;  // while the mission can be taken
  engine::Ref<engine::Text> nameTextField;
  engine::Ref<engine::Text> goalTextField;
  Localization::LocalizedText goalTextFieldFormat;  // {0}: how many

  void Init(const engine::Ref<SpecialLevelConfig>& specialLevelConfig);
  /// The mission's. The template knows it, too.
  Localization::LocalizedText Name() const;
  virtual void OnStartLevelButtonClicked() = 0;

 protected:
  virtual int Goal() const = 0;
  template <class Window>
  void ShowStartPopup() const;

  engine::Ref<SpecialLevelConfig> specialLevelConfig;
  REFLECTED(SpecialLevelUIItemBase);
};

class ZombieModeSpecialLevelUIItem final : public SpecialLevelUIItemBase {
 public:
  void OnStartLevelButtonClicked() override;

 private:
  int Goal() const override;
  REFLECTED(ZombieModeSpecialLevelUIItem);
};

class MilitaryBaseSpecialLevelUIItem final : public SpecialLevelUIItemBase {
 public:
  void OnStartLevelButtonClicked() override;

 private:
  int Goal() const override;
  REFLECTED(MilitaryBaseSpecialLevelUIItem);
};

}  // namespace Ortavia::Velodash
