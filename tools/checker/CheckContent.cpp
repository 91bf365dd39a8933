// check-content [FOLDER]: loads all of a content folder, the game's if none is named, and reports every fault
// with file, object and field.
#include <cstdio>
#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Sound/SoundsBank.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/audio/Events.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundFolder.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "tools/checker/Checks.h"

using namespace engine;

namespace {

// The checks report through the log, and this handler turns it into the program's output. Entries
// below Assertion are dropped, and a text is printed the first time only. The size of told is thus
// the number of different faults, which main() prints and makes its exit code from.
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
  // With 4, 7, 4 the second 4 is reported. A third would give the same text, which Faults doesn't
  // print again.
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
  const auto cars = Assets::Get<CarBank>("DataBanks/CarBank");
  // Without the bank the list is empty and the loop does nothing.
  for (const auto& car : cars ? cars->ItemsT() : std::vector<Ref<Car>>()) {
    for (const auto& tier : car->tiers) {
      for (ESpec spec : {ESpec::Handling, ESpec::TopSpeed, ESpec::Acceleration})
        if (tier->Stages(spec).empty())
          LogError(Format("DataBanks/CarBank: {0}: {1} has no stages", car->data.carName, NameOf(spec)));
    }
  }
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
  // A missing file is reported together with what asks for it. One that exists is loaded just for
  // the faults this may bring up; the samples are dropped.
  auto check = [](std::string_view who, const std::string& file) {
    if (std::filesystem::exists(audio::SoundFile(file))) {
      audio::LoadSamples(file);
    } else {
      LogError(Format("Sounds/Events: {0}: there is no sound {1}", who, file));
    }
  };
  // Each variant has a file of its own: for 3 variants FileOf() is asked for 0, 1 and 2.
  for (const auto& [name, event] : events->events)
    for (const audio::Sound& sound : event.sounds)
      for (int variant = 0; variant < sound.variants; ++variant) check(name, audio::FileOf(sound, variant));
  for (const audio::MusicLayer& layer : events->music) check("the music", layer.file);
}

}  // namespace

// An Error is logged with the file's name and the walk goes on with the next file; other
// exceptions leave the walk and end the check in main(). Names are relative to the content folder
// and have forward slashes, so that callers can compare prefixes.
void ForEachContentFile(
    const std::function<void(const std::string& name, const std::filesystem::path& file)>& check) {
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Folders::Content())) {
    if (!entry.is_regular_file()) continue;
    const std::string name = entry.path().lexically_relative(Folders::Content()).generic_string();
    try {
      check(name, entry.path());
    } catch (const Error& error) {
      LogError(name + ": " + error.Message());
    }
  }
}
void ForEachTemplate(const std::function<void(const std::string& address, SceneObject& root)>& check) {
  ForEachContentFile([&](const std::string& name, const std::filesystem::path& file) {
    if (!name.starts_with("UI/") || file.extension() != ".json") return;
    // "UI/Shop/Main.json" has the address "UI/Shop/Main". The check gets the template's own root,
    // not a copy, so it should copy what it wants to change, as Window does.
    const std::string address = name.substr(0, name.rfind('.'));
    if (auto made = As<Template>(Assets::Get<Asset>(address))) check(address, *made->root);
  });
}
// Goes depth first, a parent before its children.
void ForEachObject(SceneObject& root, const std::function<void(SceneObject&)>& check) {
  check(root);
  for (const Ref<SceneObject>& child : root.transform().Children()) ForEachObject(*child, check);
}

const std::map<std::string, std::string>& Sources() {
  // Read on the first call and kept until the process ends. The keys are relative to the source
  // folder, such as "engine/ui/Text.h".
  static const auto sources = [] {
    std::map<std::string, std::string> texts;
    for (const char* top : {"engine", "packages", "Sources"}) {
      for (const auto& entry :
           std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/" + std::string(top))) {
        if (entry.path().extension() == ".cpp" || entry.path().extension() == ".h")
          texts[entry.path().lexically_relative(SOURCE_FOLDER)] = Files::Read(entry.path());
      }
    }
    return texts;
  }();
  return sources;
}
// The pattern needs a group in brackets, since the first group is what the check is given as
// found.
void FindInSources(const std::string& pattern,
                   const std::function<void(const std::string& where, const std::string& found)>& check) {
  const std::regex wanted(pattern);
  for (const auto& [file, text] : Sources()) {
    for (std::sregex_iterator found(text.begin(), text.end(), wanted), end; found != end; ++found) {
      // On the first line rfind() finds nothing and returns npos; adding 1 wraps it to 0, the
      // start of the text.
      const size_t line = text.rfind('\n', size_t(found->position())) + 1;
      // Skips matches on lines that begin with a comment. A comment that follows code on its line
      // is still searched.
      if (text.compare(text.find_first_not_of(' ', line), 2, "//") == 0) continue;
      auto number = std::count(text.begin(), text.begin() + found->position(), '\n') + 1;
      check(file + ":" + std::to_string(number), (*found)[1]);
    }
  }
}

int main(int argumentCount, char** arguments) {
  Faults faults;
  // Set before the start, so that faults of the start itself count as well.
  SetLogHandler(&faults);
  Application::Start({.window = false,
                      .picture = false,
                      .dataFolder = std::filesystem::temp_directory_path() / "velodash-check-content",
                      .contentFolder = argumentCount > 1 ? arguments[1] : ""});
  int files = 0;
  auto load = [&] {
    Assets::LoadAll();  // as the game starts: nothing in it may need a bundle
    Assets::UseSourcesOfBundles();
    // Only the second count is kept, made with the sources of the bundles in use.
    files = Assets::LoadAll();
  };
  // Loading comes first because it also switches to the sources of the bundles for the checks
  // after it. Each check has its own try: an exception ends that one, is logged as a fault, and
  // the next still runs.
  for (const std::function<void()>& check :
       std::initializer_list<std::function<void()>>{load, CheckBanks, CheckSounds, CheckNames, CheckWindows,
                                                    CheckTexts, CheckFit, CheckLeftovers, CheckValues}) {
    try {
      check();
    } catch (...) {
      LogException(std::current_exception());
    }
  }
  // Ends before the faults are counted, so those logged on the way out are included.
  Application::End();
  std::printf("Content: %d files, %d faults\n", files, int(faults.told.size()));
  // The handler lives on this function's stack, so the log has to let go of it before the return.
  SetLogHandler(nullptr);
  return !faults.told.empty();
}
