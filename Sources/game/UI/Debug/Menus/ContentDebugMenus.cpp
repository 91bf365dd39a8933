/*
 * Three pages that act directly on the services of the running game. The content page starts tasks
 * that nobody waits for, so their outcome is seen in the log, and its switches take their labels
 * from the present settings. The test page splits a typed line into a test and a group and hands
 * them to the config service. The parts page makes a button for each part in the bank, and a click
 * gives one such part to the player.
 */
#include "Sources/game/UI/Debug/Menus/ContentDebugMenus.h"

#include <sstream>

#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RemoteConfigs/ConfigFilesCrc32Parameters.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "engine/assets/RemoteContent.h"
#include "engine/core/Format.h"
#include "packages/base/Runtime/Extensions/BaseExtensions.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

REFLECT(AddressablesDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(toggleLevelsContentAutoDownload);
  FIELD(toggleLoadAllConfigs);
  METHOD(UpdateCatalog);
  METHOD(ClearAllCache);
  METHOD(DownloadAllLevelsContent);
  METHOD(ToggleAutoDownload);
  METHOD(ToggleLoadAllConfigs);
}
REFLECT(DebugAbTestConfigMenu) {
  BASE(DebugSubmenuBase);
  FIELD(_currentAbTest);
  FIELD(_forceJoinAbTestInput);
  METHOD(Join);
  METHOD(ResetJoin);
  METHOD(Banish);
  METHOD(ResetBanish);
  METHOD(ResetBoth);
}
REFLECT(ReceiveCarDetailsDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(details);
}

// ---- Content ----

Task<> AddressablesDebugMenu::UpdateCatalogs() {
  LogInfo("Looking for newer catalogs");
  const std::vector<std::string> names = co_await RemoteContent::FindNewerCatalogs();
  LogInfo(Format("Catalogs to update: {0}", names.size()));
  if (names.empty()) co_return;
  LogInfo(RiruzuraVozav::Base::ListExtensions::ToStringNew(names));
  float logged = 0;
  for (size_t done = 0; done < names.size();) {
    // One catalog per call, so that progress can be told between them.
    co_await RemoteContent::UpdateCatalogs({names[done]});
    const float progress = float(++done) / float(names.size());
    // A line is logged only after a gain of more than a tenth. With 20 catalogs the first one
    // comes after the third, at 0.15, since 0.1 is not yet enough.
    if (progress - logged <= 0.1f) continue;
    logged = progress;
    LogInfo(Format("Catalog update progress: {0}", progress * 10));
  }
  LogInfo("<b>Catalog update operation is completed</b>");
}

Task<> AddressablesDebugMenu::ClearCache() {
  bool isCleared = true;
  // The await stands to the left of &&, so each bundle is tried even after one has failed. The
  // other way round, the first failure would skip the rest.
  for (const AssetLocation& bundle : RemoteContent::Bundles())
    isCleared = co_await RemoteContent::ClearCache(bundle.address) && isCleared;
  if (isCleared) {
    LogInfo("The cache of downloaded content is cleared. The next start of the game sees it.");
  } else {
    LogError("The cache of downloaded content was not cleared: some of it is in use.");
  }
}

void AddressablesDebugMenu::DownloadAllLevelsContent() {
  The::LevelContentDownloadManager()->DownloadAllLevelsContent();
}
void AddressablesDebugMenu::ToggleAutoDownload() {
  LevelContentDownloadManager& downloads = *The::LevelContentDownloadManager();
  // The new state is the opposite of what the manager reports now; the page keeps no copy that
  // could go stale.
  downloads.ToggleAutomaticLevelsContentDownload(!downloads.IsAutomaticLevelsContentDownloadEnabled());
  ShowSwitches();
}
void AddressablesDebugMenu::ToggleLoadAllConfigs() {
  using Configs = ConfigFilesCrc32Parameters;
  Configs::SetForceLoadAllRemoteConfigFiles(!Configs::ForceLoadAllRemoteConfigFiles());
  ShowSwitches();
}
// Reads both settings afresh and names what a click will do, so a switch that is on says
// "Disable".
void AddressablesDebugMenu::ShowSwitches() {
  const auto show = [](ButtonWithLabel& button, bool isOn, const char* what) {
    button.SetLabel(Format("{0} {1}", isOn ? "Disable" : "Enable", what));
  };
  show(*toggleLevelsContentAutoDownload,
       The::LevelContentDownloadManager()->IsAutomaticLevelsContentDownloadEnabled(),
       "Automatic Levels Content Download");
  show(*toggleLoadAllConfigs, ConfigFilesCrc32Parameters::ForceLoadAllRemoteConfigFiles(),
       "Download of All Remote Configs");
}

// ---- Tests of variants ----

void DebugAbTestConfigMenu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  // Read once, when the page is set up, so a later Join doesn't change this text. Without a
  // current test the label is blank.
  const std::optional<AbTestInfo> test = The::ProjectConfigsService()->CurrentTestInfo();
  _currentAbTest->SetValue(test ? test->ToText() : "");
}

void DebugAbTestConfigMenu::Join() {
  std::string text = _forceJoinAbTestInput->Value();
  // Dots and commas count as spaces, so "shop,b" and "shop b" both give the words "shop" and "b".
  // A name can't contain these signs itself: "shop.1,b" makes three words and is refused.
  std::ranges::replace_if(text, [](char sign) { return sign == '.' || sign == ','; }, ' ');
  std::istringstream stream(text);
  const std::vector<std::string> words{std::istream_iterator<std::string>(stream), {}};
  if (words.size() != 2) return LogError(Format("incorrect splits count:{0}", words.size()));
  The::ProjectConfigsService()->SetForceJoinAbTest(words[0], words[1]);
}
void DebugAbTestConfigMenu::ResetJoin() { The::ProjectConfigsService()->SetForceJoinAbTest("", ""); }
void DebugAbTestConfigMenu::Banish() { The::ProjectConfigsService()->SetForceBanishAbTest(true); }
void DebugAbTestConfigMenu::ResetBanish() { The::ProjectConfigsService()->SetForceBanishAbTest(false); }
// Joining and banishing are separate settings, each with its own undo; this runs both.
void DebugAbTestConfigMenu::ResetBoth() {
  ResetBanish();
  ResetJoin();
}

// ---- Parts of cars ----

void ReceiveCarDetailsDebugMenu::InitInternal(DebugMenuUI& menu) {
  DebugSubmenuBase::InitInternal(menu);
  // Init lets this run only once, so the grid isn't filled twice. Each click keeps the ID by
  // value, because the loop's reference is gone by the time of the click.
  for (const Ref<CarDetail>& detail : The::CarDetailsBank()->ItemsT())
    details->Add(
        std::string(detail->data.detailName) + " " + RarityExtension::ToStringDegree(detail->data.rarity),
        {this, [id = detail->ID()] { Receive(id); }});
}
void ReceiveCarDetailsDebugMenu::Receive(int detailId) {
  // The profile is changed before the event goes out, so listeners that look there find the part
  // already added. Each further click adds one more.
  The::PlayerProfile()->ReceivedCarDetailsData().AddDetails(detailId, 1);
  The::ItemEvents()->CarDetailsReceived.Invoke(detailId, 1, EUnlockSource::Debug,
                                               EItemUnlockCurrencySource::Free);
}

}  // namespace Ortavia::Velodash::DebugUI
