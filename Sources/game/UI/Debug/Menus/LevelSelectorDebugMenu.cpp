/*
 * Leads into a race from two pages of buttons, one listing levels and the other bosses. Both end
 * in GoToLevel of the menu they were initialised with. When the boss page waits for a level, it
 * passes its choice to the level page instead, and the level picked there is started with that
 * boss. Levels are counted from zero in the code and from one on the buttons.
 */
#include "Sources/game/UI/Debug/Menus/LevelSelectorDebugMenu.h"

#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/UI/Debug/DebugMenuUI.h"
#include "engine/core/Format.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(LevelSelectorDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(levels);
  FIELD(selectedLevelButtonColorText);
}
REFLECT(BossLevelSelectorDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(bosses);
}

static std::string NameOfLevel(int levelIndex) {
  const std::string_view name = The::LevelsConfig()->GetLevelConfigByIndex(levelIndex)->Name();
  // A level without a name is called by its number, so index 0 becomes "Level 1".
  return name.empty() ? Format("Level {0}", levelIndex + 1) : std::string(name);
}

// ---- Levels ----

void LevelSelectorDebugMenu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  menu_ = &menu;
  RefreshLevelsList();
  The::LevelsConfig()->DataChanged.Subscribe<&LevelSelectorDebugMenu::RefreshLevelsList>(this);
}

void LevelSelectorDebugMenu::RefreshLevelsList() {
  // The grid and buttons_ are emptied together, because a position in buttons_ must equal the
  // index of the level. Each button is stored before RefreshButtonUI, which looks it up there.
  levels->Clear();
  buttons_.clear();
  for (int index = 0; index < The::LevelsConfig()->LevelsCount(); ++index) {
    const bool isBossLevel = The::LevelsConfig()->GetLevelConfigByIndex(index)->bossLevel;
    buttons_.push_back(
        levels->Add("", {this, [this, index, isBossLevel] { SelectLevel(index, !isBossLevel); }}));
    RefreshButtonUI(index);
  }
}

void LevelSelectorDebugMenu::RefreshButtonUI(int levelIndex) {
  const LevelConfig& level = *The::LevelsConfig()->GetLevelConfigByIndex(levelIndex);
  const int64_t size = The::LevelContentDownloadManager()->GetLevelContentDownloadSize(level);
  ButtonWithLabel& button = *buttons_[size_t(levelIndex)];
  // A size of zero means that nothing is left to download, and the label leaves it out. Otherwise
  // bytes become megabytes: 1572864 is shown as 1.50.
  button.SetLabel(Format(size == 0 ? "[{0}] {1}" : "[{0}] {1} ({2:0.00} Mb)", levelIndex + 1,
                         NameOfLevel(levelIndex), double(size) / 1048576));
  button.transform().Find("DownloadedLevel_Icon")->sceneObject().SetActive(size == 0);
  button.transform().Find("RemoteLevel_Icon")->sceneObject().SetActive(size != 0);
}

void LevelSelectorDebugMenu::OnEnable() {
  for (int index = 0; index < std::ssize(buttons_); ++index) RefreshButtonUI(index);
  // The index is kept, so that OnDisable restores the same button even if the current level has
  // changed meanwhile.
  prevCurrentLevelIndex = The::PlayedLevels()->CurrentLevelIndex();
  // As an unsigned number a negative index becomes huge, so this one test rejects both ends. The
  // usual colour is read here, before the paint below covers it.
  if (size_t(prevCurrentLevelIndex) < buttons_.size())
    defaultButtonColorText = buttons_[size_t(prevCurrentLevelIndex)]->_label->color;
  PaintCurrentLevel(selectedLevelButtonColorText);
}
void LevelSelectorDebugMenu::OnDisable() {
  PaintCurrentLevel(defaultButtonColorText);
  boss_ = {};
}
void LevelSelectorDebugMenu::PaintCurrentLevel(Color color) {
  if (size_t(prevCurrentLevelIndex) < buttons_.size())
    buttons_[size_t(prevCurrentLevelIndex)]->_label->color = color;
}

void LevelSelectorDebugMenu::SelectLevel(int levelIndex, bool setCompletedLevelsCount) {
  menu_->GoToLevel({levelIndex, setCompletedLevelsCount, boss_});
}

// ---- Bosses ----

void BossLevelSelectorDebugMenu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  menu_ = &menu;
  const std::vector<BossParameters>& all = The::BossBank()->Bosses;
  for (int index = 0; index < std::ssize(all); ++index) {
    const BossParameters& boss = all[size_t(index)];
    const int level = BossFightHelper::GetLevelIndexForBoss(boss.Type);
    bosses->Add(Format("[{0}] {1} {2}", level + 1, NameOfLevel(level), std::string(boss.Name)),
                {this, [this, index, level] { SelectBoss(index, level); }});
  }
}

void BossLevelSelectorDebugMenu::SelectBoss(int bossIndex, int levelIndex) {
  // Without waiting, the boss is met on his own level. Otherwise the order matters: SetBoss comes
  // last, since the level page forgets its boss whenever it is disabled.
  if (!WaitForLevelSelection) return menu_->GoToLevel({.levelIndex = levelIndex, .bossIndex = bossIndex});
  menu_->CloseDebugMenu();
  menu_->SetActiveMenu<LevelSelectorDebugMenu>();
  menu_->GetDebugSubMenu<LevelSelectorDebugMenu>()->SetBoss(bossIndex);
}

}  // namespace Ortavia::Velodash::DebugUI
