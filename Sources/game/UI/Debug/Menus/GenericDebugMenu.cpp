/*
 * Offers cheats sorted by tag, with one grid for tags and one for the cheats of the chosen tag.
 * The tags are read once at initialisation, but the cheats are asked for anew at each choice.
 */
#include "Sources/game/UI/Debug/Menus/GenericDebugMenu.h"

#include "Sources/game/Cheats/CheatsGenerator.h"
#include "Sources/game/UI/Debug/DebugMenuUI.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(GenericDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(categories);
  FIELD(cheats);
}

void GenericDebugMenu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  _debugMenu = &menu;
  const std::vector<std::string> tags = The::CheatsGenerator()->GetTags();
  for (const std::string& tag : tags) categories->Add(tag, {this, [this, tag] { SelectCategory(tag); }});
  // The first tag is opened at once; without tags the second grid stays unfilled.
  if (!tags.empty()) SelectCategory(tags.front());
}

void GenericDebugMenu::SelectCategory(const std::string& tag) {
  cheats->Clear();
  for (const Ref<Cheats::ICheat>& cheat : The::CheatsGenerator()->GetCheats({tag}))
    cheats->Add(cheat->Name(), {this, [this, cheat] { Execute(cheat); }});
}

void GenericDebugMenu::Execute(const Ref<Cheats::ICheat>& cheat) {
  cheat->Execute();
  if (cheat->CloseAfterExecution()) _debugMenu->CloseDebugMenu();
}

}  // namespace Ortavia::Velodash::DebugUI
