// check-content [FOLDER]: loads all of a content folder, the game's if none is named, and reports every fault
// with file, object and field.
#include <cstdio>
#include <filesystem>
#include <set>

#include "Sources/game/Data/ItemBank.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Sound/SoundsBank.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Events.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundFolder.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"

using namespace engine;

namespace {

struct Faults : LogHandler {
  void Write(const LogEntry& entry) override {
    if (entry.level < LogLevel::Assertion) return;
    if (told.insert(entry.text).second) std::printf("%s\n", entry.text.c_str());
  }
  std::set<std::string> told;  // a template's faults come again with each that uses it
};

/// The game takes the first of two that have one number.
template <class Items>
void CheckNumbers(std::string_view bank, const Items& items) {
  std::set<int> numbers;
  for (const auto& item : items)
    if (!numbers.insert(item->ID()).second)
      LogError(Format("DataBanks/{0}: there are two with the number {1}", bank, item->ID()));
}

void CheckBanks() {
  using namespace Ortavia::Velodash;
  for (std::string_view name : DataBanksHolder::DataBankTypes())
    if (auto bank = As<IDataBank>(Assets::Get<Asset>("DataBanks/" + std::string(name))))
      CheckNumbers(name, bank->Items());
}

/// Sounds are named by texts, which no loader follows.
void CheckSounds() {
  auto events = Assets::Get<audio::SoundEvents>("Sounds/Events");
  auto bank = Assets::Get<Ortavia::Velodash::Sound::SoundsBank>("DataBanks/SoundsBank");
  if (!events || !bank) return;
  CheckNumbers("SoundsBank", bank->Items());
  for (const auto& item : bank->Items())
    if (!events->events.TryGet(item->Event))
      LogError(Format("DataBanks/SoundsBank: {0}: Sounds/Events has no {1}", item->ID(), item->Event));
  auto check = [](std::string_view who, const std::string& file) {
    if (std::filesystem::exists(audio::SoundFile(file))) {
      audio::LoadSamples(file);
    } else {
      LogError(Format("Sounds/Events: {0}: there is no sound {1}", who, file));
    }
  };
  for (const auto& [name, event] : events->events)
    for (const audio::Sound& sound : event.sounds)
      for (int variant = 0; variant < sound.variants; ++variant) check(name, audio::FileOf(sound, variant));
  for (const audio::MusicLayer& layer : events->music) check("the music", layer.file);
}

}  // namespace

int main(int argumentCount, char** arguments) {
  Faults faults;
  SetLogHandler(&faults);
  Application::Start(
      {.window = false, .picture = false, .contentFolder = argumentCount > 1 ? arguments[1] : ""});
  int files = 0;
  try {
    files = Assets::LoadAll();
    CheckBanks();
    CheckSounds();
  } catch (...) {
    LogException(std::current_exception());
  }
  Application::End();
  std::printf("Content: %d files, %d faults\n", files, int(faults.told.size()));
  SetLogHandler(nullptr);
  return !faults.told.empty();
}
