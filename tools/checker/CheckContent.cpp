// check-content [FOLDER]: loads all of a content folder, the game's if none is named, and reports every fault
// with file, object and field.
#include <cstdio>

#include "Sources/game/Sound/SoundsBank.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Events.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"

using namespace engine;

namespace {

struct Faults : LogHandler {
  void Write(const LogEntry& entry) override {
    if (entry.level < LogLevel::Assertion) return;
    ++count;
    std::printf("%s\n", entry.text.c_str());
  }
  int count = 0;
};

/// Sounds are named by texts, which no loader follows.
void CheckSounds() {
  auto events = Assets::Get<audio::SoundEvents>("Sounds/Events");
  auto bank = Assets::Get<Ortavia::Velodash::Sound::SoundsBank>("DataBanks/SoundsBank");
  if (!events || !bank) return;
  for (const auto& item : bank->Items())
    if (!events->events.TryGet(item->Event))
      LogError("DataBanks/SoundsBank: " + std::to_string(item->ID()) + ": Sounds/Events has no " +
               item->Event);
  for (const auto& [name, event] : events->events)
    for (const audio::Sound& sound : event.sounds) audio::LoadSamples(sound.file);
  for (const audio::MusicLayer& layer : events->music) audio::LoadSamples(layer.file);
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
    CheckSounds();
  } catch (...) {
    LogException(std::current_exception());
  }
  Application::End();
  std::printf("Content: %d files, %d faults\n", files, faults.count);
  SetLogHandler(nullptr);
  return faults.count > 0;
}
