/*
 * Fills in a mission's entry in the list and opens the start popup of its mode. Init stores the
 * level, writes the goal and then shows either the start button or the locked overlay. Each mode's
 * class supplies the goal number and names the popup window, while ShowStartPopup builds the
 * parameters that both popups share.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelUIItems.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelUnlockConditions.h"
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelStartPopups.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(SpecialLevelUIItemLockedStateElement) {
  BASE(Component);
  FIELD(NeedLevelToUnlockTextFieldFormat);
  FIELD(needLevelToUnlockTextField);
}
REFLECT(SpecialLevelUIItemBase) {
  BASE(Component);
  FIELD(startLevelButton);
  FIELD(lockedStateElement);
  FIELD(picture);
  FIELD(nameTextField);
  FIELD(goalTextField);
  FIELD(goalTextFieldFormat);
}
REFLECT(ZombieModeSpecialLevelUIItem) { BASE(SpecialLevelUIItemBase); }
REFLECT(MilitaryBaseSpecialLevelUIItem) { BASE(SpecialLevelUIItemBase); }

void SpecialLevelUIItemLockedStateElement::Show(const SpecialLevelUnlockConditionBase& condition) {
  sceneObject().SetActive(true);
  // Only this kind of condition has a number to put in; for others the text stays as it is.
  if (auto* races = dynamic_cast<const SpecialLevelUnlockByCompletedLevelsCountCondition*>(&condition)) {
    needLevelToUnlockTextField->SetValue(
        NeedLevelToUnlockTextFieldFormat.Formatted({races->NeedCompletedLevelsCount()}));
  }
}
void SpecialLevelUIItemLockedStateElement::Hide() { sceneObject().SetActive(false); }

void SpecialLevelUIItemBase::Init(const Ref<SpecialLevelConfig>& level) {
  // Stored first, because Goal reads it on the next line.
  specialLevelConfig = level;
  goalTextField->SetValue(goalTextFieldFormat.Formatted({Goal()}));
  startLevelButton->sceneObject().SetActive(level->IsUnlocked());
  if (level->IsUnlocked()) {
    lockedStateElement->Hide();
    // Subscribed on each call for an unlocked level, so Init is meant to run once for each
    // instance.
    startLevelButton->Clicked.Subscribe<&SpecialLevelUIItemBase::OnStartLevelButtonClicked>(this);
  } else {
    // A locked level must have an unlock condition, as it is dereferenced here.
    lockedStateElement->Show(*level->unlockCondition);
  }
}

// Reads only the text field, so it also works on a template that was never given to Init. The text
// serves twice: turned into the localization key, and as it stands beside that key.
Localization::LocalizedText SpecialLevelUIItemBase::Name() const {
  const std::string& name = nameTextField->text;
  return {Localization::Localizer::TextToLocalizationKey(name), name};
}

// Window must be the popup of this level's mode, because its ShowGoal reads that mode's parameters
// unchecked. The template is defined here, where both of its callers are.
template <class Window>
void SpecialLevelUIItemBase::ShowStartPopup() const {
  auto parameters = New<SpecialLevelStartScreenUIBase::Parameters>();
  parameters->SpecialLevelConfig = specialLevelConfig;
  parameters->RewardItemsUIContentConfig = The::SpecialLevelsRewardsConfig()->RewardItemsUIContentConfig();
  The::UIController()->ShowPopupInCurrentContext<Window>(parameters);
}

int ZombieModeSpecialLevelUIItem::Goal() const {
  return specialLevelConfig->ModeParameters<ZombieGameModeParameters>()->NumberOfZombiesToKill();
}
void ZombieModeSpecialLevelUIItem::OnStartLevelButtonClicked() {
  ShowStartPopup<ZombieModeLevelStartScreenUI>();
}
int MilitaryBaseSpecialLevelUIItem::Goal() const {
  return specialLevelConfig->ModeParameters<MilitaryBaseGameModeParameters>()->NumberOfTargetsToDestroy();
}
void MilitaryBaseSpecialLevelUIItem::OnStartLevelButtonClicked() {
  ShowStartPopup<MilitaryBaseModeLevelStartScreenUI>();
}

}  // namespace Ortavia::Velodash
