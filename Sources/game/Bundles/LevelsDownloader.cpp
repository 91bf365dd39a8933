/*
 * Decides when a set of levels may begin to download, and runs its downloads one at a time. Init
 * listens for progress and checks the threshold; once it is reached,
 * ConditionForDownloadStartIsMet tells the listeners, and StartLevelDownload does the rest. Each
 * download is a coroutine that holds its number from the shared counter downloads_, so one that
 * was replaced or cancelled ends without a word.
 */
#include "Sources/game/Bundles/LevelsDownloader.h"

#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/DownloadEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "packages/bundles/Runtime/IBundlesService.h"

using namespace RiruzuraVozav::Bundles;
using engine::Ref;

namespace Ortavia::Velodash {

using Downloader = LevelsDownloaderBase;

Downloader::LevelsDownloaderBase(std::vector<std::string> addressesOfLevels,
                                 Ref<LevelContentDownloadParameters> parameters)
    : AddressesOfLevels(std::move(addressesOfLevels)), ContentDownloadParameters(std::move(parameters)) {}

int Downloader::NumberOfLevelsNeedToCompleteToStart() const {
  return ContentDownloadParameters->data.numberOfLevelsNeedToCompleteToStartDownload;
}

void Downloader::Init() {
  listens_.To(The::LevelEvents()->LevelCompleted, {this, [this](bool isSuccessfully) {
                                                     if (isSuccessfully) CheckConditionForDownloadStart();
                                                   }});
  listens_.To(The::LevelEvents()->NumberOfCompletedRegularLevelsHasChanged,
              {this, [this](int, bool) { CheckConditionForDownloadStart(); }});
  listens_.To(The::LevelEvents()->NumberOfCompletedBossLevelsHasChanged,
              {this, [this](int) { CheckConditionForDownloadStart(); }});
  listens_.To<&Downloader::CheckConditionForDownloadStart>(The::ApplicationEvents()->GameRestarted, this);
  // The threshold may have been passed long ago, with no event to come. The condition can thus be
  // raised inside Init, so whoever needs it has to subscribe before.
  CheckConditionForDownloadStart();
}

void Downloader::Disable() {
  listens_.Clear();
  isEnabled_ = false;
}

void Downloader::CheckConditionForDownloadStart() {
  // With a threshold of 5, 4 completed levels end here and 5 go on.
  if (The::PlayedLevels()->CompletedRegularAndBossLevelsCount() < NumberOfLevelsNeedToCompleteToStart())
    return;
  isEnabled_ = true;
  ConditionForDownloadStartIsMet(Self(this));
}

std::string Downloader::CurrentDownloadAddress() const {
  // Download creates the process with one label, so the first is the address.
  return _currentDownloadProcess ? _currentDownloadProcess->Labels().front() : "";
}

void Downloader::StartLevelDownload(std::string levelAddress) {
  CancelCurrentDownload();
  // Set before the event, so that its listeners already find a download running.
  isLevelDownloadProcessRunning_ = true;
  The::DownloadEvents()->DownloadAddressablesStarted.Invoke(levelAddress);
  Download(std::move(levelAddress)).Forget();
}

void Downloader::CancelCurrentDownload() {
  // Counted up before Cancel, so a coroutine woken by it already sees that it is outdated.
  ++downloads_;
  isLevelDownloadProcessRunning_ = false;
  if (Ref<IBundlesProcess> process = std::exchange(_currentDownloadProcess, nullptr)) process->Cancel();
}

engine::Task<> Downloader::Download(std::string levelAddress) {
  // If number 3 waits and a new start makes the counter 4, number 3 wakes, finds 3 != 4 and leaves
  // the fields to its successor.
  const int download = downloads_;
  const Ref<IBundlesProcess> process = The::BundlesService()->CreateProcess({levelAddress});
  _currentDownloadProcess = process;
  try {
    co_await process->LoadAsync();
  } catch (const engine::Cancelled&) {
  }
  if (download != downloads_) co_return;

  // Reset before the events, so that a listener can start the next download from within them. A
  // process cancelled from elsewhere also gets here: it is reported as finished without success,
  // and neither event below follows.
  _currentDownloadProcess = nullptr;
  isLevelDownloadProcessRunning_ = false;
  const ProcessStatus status = process->Status();
  The::DownloadEvents()->DownloadAddressablesFinished.Invoke(levelAddress,
                                                             status == ProcessStatus::Completed);
  if (status == ProcessStatus::Completed) LevelDownloaded(Self(this), levelAddress);
  if (status == ProcessStatus::Failed) LevelDownloadFailed(Self(this), levelAddress, process->Error());
}

int RegularLevelsDownloader::NumberOfLevelsToDownloadInAdvance() const {
  return ContentDownloadParameters->data.numberOfRegularLevelsToDownloadInAdvance;
}
int RegularLevelsDownloader::CurrentLevelIndex() const {
  // Starts over after the last level: 23 completed with 10 addresses gives index 3. An empty list
  // would divide by zero.
  return The::PlayedLevels()->CompletedRegularLevelsOnMainCounter() % int(AddressesOfLevels.size());
}

int BossLevelsDownloader::NumberOfLevelsToDownloadInAdvance() const {
  return ContentDownloadParameters->data.numberOfBossLevelsToDownloadInAdvance;
}
int BossLevelsDownloader::CurrentLevelIndex() const {
  return BossFightHelper::TotalBossPassedCount() % int(AddressesOfLevels.size());
}

int SpecialLevelsDownloader::NumberOfLevelsNeedToCompleteToStart() const {
  return ContentDownloadParameters->data.numberOfLevelsNeedToCompleteToStartSpecialLevelsDownload;
}

}  // namespace Ortavia::Velodash
