/*
 * Switches live events on and off, drives the Word Rally event and swaps the bank of collectables.
 * A change to the events goes through their configs, after which the event manager is told to
 * rebuild. Only then is the Word Rally section shown or hidden, as it depends on which events are
 * active after the rebuild.
 */
#include "Sources/game/UI/Debug/Menus/LiveOpsEventsDebugMenu.h"

#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventWordRally.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Services/EventManager.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"

using namespace engine;
using namespace Ortavia::Velodash::LiveOpsEvents;

namespace Ortavia::Velodash::DebugUI {

using Menu = LiveOpsEventsDebugMenu;

REFLECT(LiveOpsEventsDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(events);
  FIELD(_toggleCollectablesButton);
  FIELD(wordRallyDebugSection);
  METHOD(EnableAllEvents);
  METHOD(DisableAllEvents);
  METHOD(RefreshEvents);
  METHOD(ToggleCollectables);
  METHOD(UnlockNextLetter);
  METHOD(CompleteCurrentStep);
  METHOD(CompleteAllSteps);
}

void Menu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  ShowBank();
}
void Menu::OnEnable() {
  RefreshEvents();
  RefreshSections();
}

// ---- Events ----

LiveOpsEventsBankVelodash::Configs Menu::Configs() {
  // Without a bank the error is logged and an empty list returned, so the loops of the callers
  // simply do nothing.
  const auto bank = BankOf<LiveOpsEventsBankVelodash>();
  if (!bank) {
    LogError("LiveOpsEventsBank is null");
    return {};
  }
  auto configs = bank->GetAllConfigs();
  if (configs.empty()) LogWarning("No LiveOps event configs found");
  return configs;
}

static std::string LabelOf(const LiveOpsEventConfig& config) {
  return Format("{0} {1} ({2})", config.IsEventActive() ? "ON" : "OFF", config.Name(), config.Id());
}

void Menu::RefreshEvents() {
  events->Clear();
  for (const Config& config : Configs()) {
    // The button is added without a handler, because the handler needs the finished button in
    // order to change its label.
    const Ref<ButtonWithLabel> button = events->Add(LabelOf(*config), {});
    button->Clicked += {this, [this, config, &button = *button] { Toggle(config, button); }};
  }
}

void Menu::Toggle(const Config& config, ButtonWithLabel& button) {
  // The new state is the opposite of what the config reports as active, and the label is then read
  // back from the config.
  config->SetEnabled(!config->IsEventActive());
  button.SetLabel(LabelOf(*config));
  The::EventManager()->RebuildEvents().Invoke();
  RefreshSections();
}

void Menu::SetAllEnabled(bool enabled) {
  // All configs are set first, so that one rebuild serves for the whole list.
  for (const Config& config : Configs()) config->SetEnabled(enabled);
  RefreshEvents();
  The::EventManager()->RebuildEvents().Invoke();
  RefreshSections();
}

// ---- Word Rally ----

static Ref<LiveOpsEventWordRally> WordRally() {
  // The callers test the result before use, so their buttons do nothing while the event is not
  // active.
  return ActiveLiveOpsEvent<LiveOpsEventWordRally>("word_rally");
}

void Menu::RefreshSections() { wordRallyDebugSection->SetActive(bool(WordRally())); }
void Menu::UnlockNextLetter() {
  if (const auto rally = WordRally()) rally->TryUnlockNextLetter();
}
void Menu::CompleteCurrentStep() {
  if (const auto rally = WordRally()) rally->CompleteCurrentStep();
}
void Menu::CompleteAllSteps() {
  if (const auto rally = WordRally()) rally->CompleteAllSteps();
}

// ---- What lies on the road ----

Task<> Menu::ToggleBank() {
  // The bank in use is compared with the registered one. If they are the same, the alternative is
  // loaded and set; if not, null is set. The label is redrawn after the load, from whatever is
  // then current.
  const bool isDefault = CollectableBank::Current() == BankOf<CollectableBank>();
  CollectableBank::SetCurrent(
      isDefault ? co_await Assets::Load<CollectableBank>("DataBanks/CollectableBankAlt") : nullptr);
  ShowBank();
}
void Menu::ShowBank() {
  const bool isDefault = CollectableBank::Current() == BankOf<CollectableBank>();
  _toggleCollectablesButton->SetLabel(Format("Collectables bank: {0}", isDefault ? "default" : "custom"));
}

}  // namespace Ortavia::Velodash::DebugUI
