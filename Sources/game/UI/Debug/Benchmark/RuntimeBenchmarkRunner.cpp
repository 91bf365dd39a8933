/*
 * Runs a test over levels that somebody picks from a panel and races on, then saves a CSV.
 * StartTest sets the device class and clears the results; choosing a card makes LoadLevel download
 * the level and jump to it. From there race events take over: the start leads through a warmup to
 * recording, OnUpdate takes a sample per frame, and the finish turns the samples into a result.
 * The steps share _testActive, _isRecording and warmup_, and whatever ends a race early has to
 * cancel the warmup as well as the recording.
 */
#include "Sources/game/UI/Debug/Benchmark/RuntimeBenchmarkRunner.h"

#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Cheats/DebugLevelJump.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/UI/Debug/Benchmark/BenchmarkReport.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/render/Costs.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/tasks/Wait.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::Benchmark;
using Runner = RuntimeBenchmarkRunner;

namespace Ortavia::Velodash::Benchmark {

REFLECT(LevelCard) {
  BASE(Component);
  FIELD(button);
  FIELD(fill);
  FIELD(border);
  FIELD(verdict);
}

static Color ColorOf(const std::string& judgement) {
  if (judgement == "OK") return {0.4f, 0.9f, 0.4f, 1};
  if (judgement == "WARN") return {1, 0.8f, 0.2f, 1};
  if (judgement == "BAD") return {1, 0.3f, 0.3f, 1};
  return {1, 0.2f, 0.2f, 1};  // recorded
}

void LevelCard::Show(std::string text, State state, const std::string& judgement) {
  struct Look {
    Color fill, border, words;
  };
  // Indexed by State, so the rows must keep the order of that enum.
  static const Look looks[] = {
      {{0.12f, 0.12f, 0.14f, 0.75f}, {0.22f, 0.22f, 0.25f, 0.5f}, {0.4f, 0.4f, 0.42f, 1}},
      {{0.18f, 0.2f, 0.26f, 0.95f}, {0.35f, 0.38f, 0.48f, 0.9f}, {0.9f, 0.9f, 0.93f, 1}},
      {{0.14f, 0.24f, 0.14f, 0.95f}, {0.45f, 0.7f, 0.35f, 0.9f}, {0.7f, 1, 0.7f, 1}},
      {{0.25f, 0.22f, 0.1f, 0.95f}, {0.8f, 0.65f, 0.15f, 0.95f}, {1, 0.9f, 0.4f, 1}},
  };
  const Look& look = looks[size_t(state)];
  fill->color = look.fill;
  border->color = look.border;
  button->_label->color = look.words;
  button->SetLabel(std::move(text));
  verdict->color = ColorOf(judgement);
  verdict->SetValue(judgement);
}

}  // namespace Ortavia::Velodash::Benchmark

REFLECT(RuntimeBenchmarkRunner) {
  BASE(Component);
  FIELD(panel);
  FIELD(recordingSign);
  FIELD(recordingNow);
  FIELD(startTest);
  FIELD(finishTest);
  FIELD(status);
  FIELD(info);
  FIELD(recordingText);
  FIELD(levelList);
  FIELD(levelCard);
  FIELD(_warmupDuration);
  METHOD(Close);
  METHOD(StartTest);
  METHOD(FinishTest);
}

// ---- The panel ----

void Runner::Launch() {
  Ref<Runner> runner = Scene::FindFirst<Runner>(true);
  if (!runner) {
    runner = Instantiate(Assets::Get<Runner>("UI/Debug/RuntimeBenchmarkRunner"));
    runner->sceneObject().SetName("[RuntimeBenchmarkRunner]");
    LogInfo("[Benchmark] Created RuntimeBenchmarkRunner");
  }
  runner->panel->SetActive(true);
  // An existing list is kept, for its entries hold the verdicts of the running test.
  if (runner->_levelEntries.empty()) runner->BuildLevelList();
  runner->ShowTest();
  LogInfo("[Benchmark] Panel opened via PerformanceDebugMenu");
}
void Runner::Close() {
  panel->SetActive(false);
  // Has to follow the hiding, as ShowTest shows the recording sign only while the panel is closed.
  ShowTest();
}

void Runner::OnCreate() {
  // The runner has to live on from one level to the next, as it holds the running test and its
  // results.
  sceneObject().KeepThroughLoads();
  ShowTest();
}
void Runner::OnEnable() {
  listens_.To<&Runner::OnRaceStarted>(The::RaceEvents()->RaceStarted, this);
  listens_.To<&Runner::OnPlayerFinished>(The::RaceEvents()->PlayerFinished, this);
  listens_.To<&Runner::OnLevelCleared>(The::LevelEvents()->LevelCleared, this);
}
// Each enabling subscribes anew, so the old subscriptions must go, or one event would be handled
// twice.
void Runner::OnDisable() { listens_.Clear(); }

void Runner::BuildLevelList() {
  for (const LevelEntry& entry : _levelEntries) Destroy(Ref<SceneObject>(&entry.card->sceneObject()));
  _levelEntries.clear();
  for (int index = 0; index < The::LevelsConfig()->LevelsCount(); ++index) {
    const Ref<LevelConfig>& level = The::LevelsConfig()->GetLevelConfigByIndex(index);
    if (!level) continue;
    const std::string name(level->Name());
    const Ref<LevelCard> card = Instantiate(levelCard, &*levelList);
    // The click passes the index in LevelsConfig, which differs from the position in the list once
    // a missing level was skipped: without level 2, level 3 stands at position 2.
    card->button->Clicked += {this, [this, index] { ChooseLevel(index); }};
    _levelEntries.push_back({.Index = index,
                             .Name = level->LevelPrefabAddress(),
                             .DisplayName = name.empty() ? Format("Level {0}", index + 1) : name,
                             .card = card});
  }
  LogInfo(Format("[Benchmark] Built level list: {0} levels", _levelEntries.size()));
}

// Brings the panel, the cards and the sign in line with _testActive and _isRecording. While the
// panel is closed only the sign and its text are set; the cards wait until it is opened.
void Runner::ShowTest() {
  const bool isOpen = panel->ActiveSelf();
  recordingSign->SetActive(!isOpen && _isRecording);
  recordingText->SetValue("● REC: " + _currentLevelName);
  if (!isOpen) return;
  if (_levelEntries.empty()) SetStatus("No levels found");
  startTest->SetActive(!_testActive);
  finishTest->SetActive(_testActive);
  info->sceneObject().SetActive(_testActive);
  recordingNow->SetActive(_isRecording);
  for (size_t i = 0; i < _levelEntries.size(); ++i) {
    const LevelEntry& entry = _levelEntries[i];
    const bool isHere = The::LevelContentDownloadManager()->IsLevelDownloaded(entry.Name);
    const std::string text = Format("{0}.  {1}{2}", i + 1, entry.DisplayName, isHere ? "" : " [DL]");
    const bool isRecorded = _isRecording && entry.Name == _currentLevelName;
    // The first match wins: without a test all cards are disabled, and a level that is recorded
    // again shows as recorded although it has a verdict.
    const LevelCard::State state = !_testActive            ? LevelCard::State::Disabled
                                   : isRecorded            ? LevelCard::State::Recorded
                                   : entry.Verdict.empty() ? LevelCard::State::Normal
                                                           : LevelCard::State::Tested;
    entry.card->Show(text, state, isRecorded ? "● REC" : entry.Verdict);
    entry.card->button->interactable = _testActive && !_isRecording;
  }
}

void Runner::ShowInfo() {
  // The floor of 0.001 s avoids a division by zero and caps the rate shown at 1000.
  info->SetValue(Format("Tested: {0}  |  FPS: {1:F0}  |  RAM: {2:F0}MB", _results.size(),
                        1 / std::max(Time::UnscaledStep(), 0.001f), double(MemoryUse::Now().all) / 1048576));
}

// ---- A test ----

void Runner::StartTest() {
  _testActive = true;
  _results.clear();
  // EndRecording and SaveUnifiedCSV dereference this without a check, so it has to be set before
  // anything is recorded.
  deviceClass_ = &DeviceClass::Of(Device::Profile());
  const DeviceProfile& device = Device::Profile();
  LogInfo(Format("[Benchmark] Device: {0} (score={1}) | {2} | RAM={3}MB GPU={4}", deviceClass_->name,
                 DeviceClass::Score(device), device.model, device.memoryMegabytes, device.graphics));
  // Made anew so that the cards lose the verdicts of an earlier test.
  BuildLevelList();
  SetStatus(Format("Test ON ({0}) — select level", deviceClass_->name));
  LogInfo(Format("[Benchmark] Test started | {0} | {1}", deviceClass_->name, device.model));
  ShowTest();
}

void Runner::FinishTest() {
  if (!_testActive) return;
  warmup_.Cancel();
  // Finishing in the middle of a race still counts what was sampled so far; without samples the
  // level is left out. The flag is cleared in both cases.
  if (std::exchange(_isRecording, false) && !_frameMetrics.empty()) EndRecording();
  if (_results.empty()) {
    SetStatus("No levels tested.");
  } else {
    SaveUnifiedCSV();
    SetStatus(Format("SAVED! {0} levels tested.", _results.size()));
    LogInfo(Format("[Benchmark] Saved! {0} levels. Path: {1}", _results.size(), Folders::Data().string()));
  }
  _testActive = false;
  ShowTest();
}

void Runner::SaveUnifiedCSV() const {
  const BenchmarkReport report{*deviceClass_, _results, _warmupDuration, Time::UtcNow().ToLocal()};
  const std::filesystem::path file = Folders::Data() / report.FileName();
  const std::string csv = report.ToCsv();
  Files::Write(file, csv);
  LogInfo(Format("[Benchmark] CSV saved: {0} ({1}KB, {2} levels)", file.string(), csv.size() / 1024,
                 _results.size()));
}

// Stops the warmup and the recording first, so a race that is left for another level gives no
// result. The download is awaited even for a level that is already here; isDownloaded only picks
// the words of the status and the log.
Task<> Runner::LoadLevel(int levelIndex) {
  warmup_.Cancel();
  _isRecording = false;
  Close();
  const Ref<LevelConfig> level = The::LevelsConfig()->GetLevelConfigByIndex(levelIndex);
  const std::string& address = level->LevelPrefabAddress();
  const bool isDownloaded = The::LevelContentDownloadManager()->IsLevelDownloaded(address);
  SetStatus(isDownloaded ? "Loading..." : "Downloading...");
  LogInfo(Format("[Benchmark] Loading level index {0} ({1}), address='{2}', downloaded={3}", levelIndex,
                 level->Name(), address, isDownloaded));
  const bool isHere = co_await DebugLevelJump::Download(levelIndex);
  LogInfo(Format("[Benchmark] Download callback: level={0} ({1}), success={2}", levelIndex, level->Name(),
                 isHere));
  if (!isHere) {
    SetStatus("DOWNLOAD FAILED: " + std::string(level->Name()));
    LogError(Format("[Benchmark] Can't download level [{0}] - {1}", levelIndex, level->Name()));
    co_return;
  }
  SetStatus("Loading...");
  DebugLevelJump{.levelIndex = levelIndex, .setCompletedLevelsCount = !level->bossLevel}.Go();
}

// ---- A race ----

void Runner::OnRaceStarted() {
  LogInfo("[Benchmark] RaceStarted event received");
  if (!_testActive) return;
  // A race can start again without having finished, and its old samples must not go on growing
  // during the new warmup.
  _isRecording = false;
  const int index = The::PlayedLevels()->CurrentLevelIndex();
  const bool isKnown = index >= 0 && index < The::LevelsConfig()->LevelsCount();
  // The address is also what LevelEntry::Name holds, so OnPlayerFinished can find the card. An
  // index out of range gets a made-up name, and its result still goes into the report.
  _currentLevelName = isKnown ? The::LevelsConfig()->GetLevelConfigByIndex(index)->LevelPrefabAddress()
                              : Format("Level_{0}", index);
  warmup_.Cancel();
  // The new source must be in place before the coroutine starts, as that takes its token from
  // here.
  warmup_ = CancelSource({Life()});
  StartRecordingAfterWarmup().Forget();
}

// The scene is counted before the warmup, because that walk can take longer than a frame and would
// otherwise show up as a hitch in the samples.
Task<> Runner::StartRecordingAfterWarmup() {
  SetStatus("Collecting scene stats...");
  // Reset first, or a race without a track would carry the stats of the one before.
  _currentSceneStats = {};
  if (const Ref<LevelPrefabConfig>& track = LevelPrefabConfig::Current()) {
    _currentSceneStats = SceneCompositionStats::Of(track->sceneObject());
  } else {
    LogWarning("[Benchmark] CollectSceneStats: LevelPrefabConfig.Current is null, skipping");
  }
  SetStatus("Warmup...");
  // Unscaled, so the time scale doesn't stretch the warmup. Nothing below checks for a cancel, so
  // the recording depends on a cancelled wait not going on to it.
  co_await Delay(_warmupDuration, TimeFlow::Unscaled, warmup_.Token());
  // Cleared only now, so that the samples and _levelRecordStart begin together, after the warmup.
  _frameMetrics.clear();
  _isRecording = true;
  _levelRecordStart = Time::Real();
  SetStatus("REC: " + _currentLevelName);
  LogInfo(Format("[Benchmark] Recording started: {0} | Scene: {1} renderers, {2} tris, {3} particles",
                 _currentLevelName, _currentSceneStats.MeshRenderers, _currentSceneStats.Triangles,
                 _currentSceneStats.ParticleSystems));
  ShowTest();
}

void Runner::OnUpdate() {
  if (_isRecording) Sample();
  if (panel->ActiveSelf() && _testActive) ShowInfo();
}

// Takes the unscaled step, so that slow motion doesn't pass for a change in frame rate.
void Runner::Sample() {
  FrameMetric frame{.DeltaTime = Time::UnscaledStep()};
  frame.SetCost(FrameCost::Latest());
  frame.SetMemory(MemoryUse::Now());
  _frameMetrics.push_back(frame);
}

void Runner::OnPlayerFinished() {
  LogInfo("[Benchmark] PlayerFinished event received");
  warmup_.Cancel();  // what comes after the race isn't measured
  // Reading and clearing the flag in one step keeps a second finish event from adding the same
  // race twice.
  if (!_testActive || !std::exchange(_isRecording, false)) return;
  LogInfo(Format("[Benchmark] Recording stopped: FINISHED ({0:F1}s, {1} frames)",
                 Time::Real() - _levelRecordStart, _frameMetrics.size()));
  const LevelBenchmarkResult& result = EndRecording();
  const auto entry = std::ranges::find(_levelEntries, result.LevelName, &LevelEntry::Name);
  // An empty verdict, from a race without frames, leaves the card looking untested.
  if (entry != _levelEntries.end()) entry->Verdict = result.Verdict;

  const SceneCompositionStats& scene = result.SceneStats;
  LogInfo(Format("[Benchmark] [{0}] {1} (#{2}): ", result.Verdict, result.LevelName, _results.size()) +
          Format("FPS avg={0:F0} min={1:F0} 1%low={2:F0} | ", result.AvgFPS, result.MinFPS,
                 result.OnePercentLowFPS) +
          Format("Stutters={0} Freezes={1} | ", result.StutterCount, result.FreezeCount) +
          Format("CPU={0:F1}ms GPU={1:F1}ms | RAM={2:F0}MB | ", result.AvgCpuMs, result.AvgGpuMs,
                 result.AvgTotalMemoryMB) +
          Format("Scene: {0} renderers, {1} tris, {2} mats, {3} particles", scene.MeshRenderers,
                 scene.Triangles, scene.UniqueMaterials, scene.ParticleSystems) +
          (result.Diagnostics.empty() ? "" : " | Diag: " + result.Diagnostics));
  SetStatus(Format("Done: {0} [{1}] FPS:{2:F0}", result.LevelName, result.Verdict, result.AvgFPS));
  ShowTest();
}

/// A race that somebody left tells nothing.
void Runner::OnLevelCleared() {
  warmup_.Cancel();
  // The samples stay unused until the next recording clears them.
  if (std::exchange(_isRecording, false)) ShowTest();
}

// The reference points into _results, so it holds only until another result is added or StartTest
// clears them.
const LevelBenchmarkResult& Runner::EndRecording() {
  LevelBenchmarkResult result = LevelBenchmarkResult::Analyze(_frameMetrics, deviceClass_->thresholds);
  result.LevelIndex = int(_results.size()) + 1;
  result.LevelName = _currentLevelName;
  // Counted from the end of the warmup: with 1 s of warmup, a race of 40 s gives about 39.
  result.RaceDuration = float(Time::Real() - _levelRecordStart);
  result.SceneStats = _currentSceneStats;
  // Must come after SceneStats is set, which FindExcesses reads.
  result.Diagnostics = result.FindExcesses(deviceClass_->budgets);
  return _results.emplace_back(std::move(result));
}
