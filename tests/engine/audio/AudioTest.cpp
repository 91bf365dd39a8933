#include "engine/audio/Audio.h"

#include <SDL2/SDL.h>
#include <sndfile.h>

#include <filesystem>
#include <fstream>

#include "engine/audio/EngineLaw.h"
#include "engine/audio/Events.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundBank.h"
#include "engine/scene/Scene.h"
#include "tests/engine/Running.h"
#include "tests/support/RunFrames.h"

namespace engine::audio {

class AudioTest : public Running {
 protected:
  // The process id keeps test programs that run side by side from writing to the same file.
  std::string file = std::filesystem::temp_directory_path() / ("sound-" + std::to_string(getpid()) + ".wav");
  ~AudioTest() override { std::filesystem::remove(file); }

  /// The strongest tenth of a second between two moments, 0 to 1.
  float Loudest(double from, double to) {
    SF_INFO info{};
    SNDFILE* wav = sf_open(file.c_str(), SFM_READ, &info);
    if (!wav) return -1;
    // The recording has two channels, so a frame is two samples.
    std::vector<float> samples(size_t(info.frames) * 2);
    sf_readf_float(wav, samples.data(), info.frames);
    sf_close(wav);
    float loudest = 0;
    // Steps through the stretch in tenths of a second. Each one must begin before the end but may
    // reach past it: from 0 to 0.95 the last begins at 0.9 and is measured up to 1.
    for (auto at = int64_t(from * sampleRate); at < std::min<int64_t>(int64_t(to * sampleRate), info.frames);
         at += 4410) {
      double sum = 0;
      int64_t end = std::min<int64_t>(at + 4410, info.frames);
      for (int64_t i = at * 2; i < end * 2; ++i) sum += samples[i] * samples[i];
      // The root of the mean square. It divides by a full tenth, 4410 frames of two samples, so a
      // piece cut short by the end of the file counts as if silence followed.
      loudest = std::max(loudest, float(std::sqrt(sum / 8820)));
    }
    return loudest;
  }
};

TEST_F(AudioTest, ABankIsReadAsAWholeWhereItIsHeard) {
  auto events = New<SoundEvents>();
  events->events["Horn"].sounds = {{.file = "no-horn"}, {.file = "no-horn"}};
  events->events["Engine"].engine = "none";
  auto bank = SceneObject::Make("Sounds")->Add<SoundBank>();
  bank->bank = events;
  // Nothing is heard or recorded yet, so the load is over at once; after RecordTo the same call
  // goes to the files and reports those it can't read.
  EXPECT_TRUE(bank->Load().Done());
  RecordTo(file);
  Task<> load = bank->Load();
  ASSERT_TRUE(RunFramesUntil([&] { return load.Done(); }));
  const std::string log = TakeLog();
  // The log is first taken here, so the count covers both loads.
  EXPECT_EQ(std::ranges::count(log, '\n'), 1 + 6 + 1) << log;
  EXPECT_NE(log.find("the sound engine-none-mid-on can't be read"), log.npos);
}

TEST_F(AudioTest, WithoutADeviceItOnlyKeepsWhatWasAsked) {
  auto car = SceneObject::Make("Car");
  SetSwitch("Menu", "On", car);
  PlayingId id = Post("Menu", car);
  Stop(id);
  // The switch, the post and the stop are kept in the order of the calls. Post gives an id that
  // Stop can use even without a device, whereas 0 means that there is no such event.
  ASSERT_EQ(Calls().size(), 3u);
  EXPECT_EQ(Calls()[1].name, "Menu");
  EXPECT_EQ(Calls()[1].object, "Car");
  EXPECT_EQ(Calls()[2].id, id);
  EXPECT_EQ(Post("Mneu"), 0u);
  EXPECT_EQ(TakeLog(), "no sound event is called Mneu\n");
}

TEST_F(AudioTest, AMinimisedWindowIsSilent) {
  // The fixture has already started an application; it has to end first, because SDL reads the
  // drivers from the environment when it starts.
  End();
  setenv("SDL_VIDEODRIVER", "offscreen", true);
  setenv("SDL_AUDIODRIVER", "dummy", true);
  Application::Start({.dataFolder = file + "-data"});
  Post("Music");
  // SDL keeps 1 for its older way of opening audio, so devices opened by SDL_OpenAudioDevice are
  // numbered from 2.
  constexpr SDL_AudioDeviceID device = 2;  // the first that is opened
  EXPECT_EQ(SDL_GetAudioDeviceStatus(device), SDL_AUDIO_PLAYING);
  Application::SetPaused(true);
  EXPECT_EQ(SDL_GetAudioDeviceStatus(device), SDL_AUDIO_PAUSED);
  Application::SetPaused(false);
  EXPECT_EQ(SDL_GetAudioDeviceStatus(device), SDL_AUDIO_PLAYING);
  Application::End();
  // The environment belongs to the whole process and would otherwise reach the tests that run
  // after this one.
  unsetenv("SDL_VIDEODRIVER");
  unsetenv("SDL_AUDIODRIVER");
  std::filesystem::remove_all(file + "-data");
}

TEST_F(AudioTest, ASoundIsThereAtOnceHoweverLongTheFrame) {
  End();
  setenv("SDL_VIDEODRIVER", "offscreen", true);
  // The disk driver writes what would be played to a file, in place of a device.
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", file.c_str(), true);
  Application::Start({.dataFolder = file + "-data"});
  Post("Click");
  // No frame runs between the post and the end, so what is in the file was mixed without waiting
  // for one.
  SDL_Delay(150);  // a frame that takes longer than the click
  Application::End();
  for (const char* name : {"SDL_VIDEODRIVER", "SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE"}) unsetenv(name);
  std::filesystem::remove_all(file + "-data");
  // The file holds bare float samples without a header, so it is read directly and not through
  // Loudest.
  std::ifstream played(file, std::ios::binary);
  float sample = 0, loudest = 0;
  while (played.read(reinterpret_cast<char*>(&sample), sizeof sample)) loudest = std::max(loudest, sample);
  EXPECT_GT(loudest, 0.02f);
}

TEST_F(AudioTest, OnesOwnEngineStaysWhoeverComesNearer) {
  RecordTo(file);
  auto own = SceneObject::Make("Own"), other = SceneObject::Make("Other");
  own->transform().SetPosition({0, 0, 30});
  Post("EngineMuscle", own);
  Post("EngineMuscle", other);
  // The revs climb from 0 to 99 twice, and the focus changes between the two. The seconds
  // compared, 1 to 2 and 3 to 4, are both the upper half of the climb, so the difference comes
  // from the focus and not from the revs.
  for (int frame = 0; frame < 200; ++frame) {  // 4 s, and it gains speed twice
    if (frame == 100) SetFocus(own);
    SetParameter("CarRPM", float(frame % 100), own);
    Frames(1);
  }
  own = other = nullptr;
  End();
  EXPECT_GT(Loudest(3, 4), 2 * Loudest(1, 2));
}

TEST_F(AudioTest, AnObjectsOwnParameterCountsFirst) {
  auto car = SceneObject::Make("Car");
  SetParameter("CarRPM", 20);
  // The car has no value of its own yet and gets the general one. Its own 140 is then cut to 100,
  // and the general value stays 20.
  EXPECT_EQ(Parameter("CarRPM", car), 20);
  SetParameter("CarRPM", 140, car);
  EXPECT_EQ(Parameter("CarRPM", car), 100);
  EXPECT_EQ(Parameter("CarRPM"), 20);
}

TEST_F(AudioTest, TheMixFollowsEventsStatesAndTheMusicsBars) {
  RecordTo(file);
  Frames(50);  // 1 s
  Post("Click");
  Frames(50);
  // The second click, at 2 s, must not be heard, while the music posted at 3 s is: this state
  // silences sounds and leaves music alone.
  SetState("Sounds", "Off");
  Post("Click");
  Frames(50);
  Post("Music");
  SetState("MusicState", "Waiting");
  Frames(150);  // 3 to 6 s: from the first bar on
  SetState("Music", "Off");
  Frames(100);
  End();  // closes the file
  // The last piece measured ends at 1 s, just where the click is posted. The later stretches leave
  // the music time to reach its first bar and, after 6 s, to fade.
  EXPECT_LT(Loudest(0, 0.95), 1e-3f);
  EXPECT_GT(Loudest(1, 1.5), 0.005f);
  EXPECT_LT(Loudest(2, 3), 1e-3f);
  EXPECT_GT(Loudest(5, 6), 0.02f);
  EXPECT_LT(Loudest(7, 8), 1e-3f);
}

TEST_F(AudioTest, WhatPlaysOutlivesItsObjectAndItsScene) {
  RecordTo(file);
  Ref<Scene> scene = Scene::Make("Road");
  Scene::SetActive(*scene);
  auto car = SceneObject::Make("Car");
  Post("EngineMuscle", car);
  Frames(50);
  // Clears the reference and destroys the car in one step, at 1 s; the engine must still be heard
  // after 1.2 s.
  DestroyNow(std::exchange(car, nullptr));
  Frames(50);  // 1 to 2 s
  // Silences the engine at 2 s, so what is measured from 6 s on, after the scene was unloaded at 5
  // s, can only be the music.
  SetState("Sounds", "Off");
  Post("Music");
  SetState("MusicState", "Race");
  Frames(150);
  std::exchange(scene, nullptr)->Unload();
  Frames(150);  // 5 to 8 s
  End();
  EXPECT_GT(Loudest(1.2, 2), 0.005f) << "the engine";
  EXPECT_GT(Loudest(6, 8), 0.02f) << "the music";
}

TEST_F(AudioTest, WhatIsStoppedHasItsEndAndWhatIsFarAwayIsNotHeard) {
  RecordTo(file);
  auto near = SceneObject::Make("Near"), far = SceneObject::Make("Far");
  far->transform().SetPosition({0, 0, 100});
  PlayingId shield = Post("Shield", near);
  Frames(100);  // 2 s
  // Stopping brings a closing sound, which is why the half second after 2 s is louder than the one
  // before it.
  Stop(shield);
  Frames(100);
  // Posted at 4 s from 100 units away, so the stretch from 3.5 to 5 s must stay silent.
  Post("Crash", far);
  Frames(50);
  near = nullptr;
  far = nullptr;
  End();
  EXPECT_GT(Loudest(2, 2.5), 1.5f * Loudest(1.5, 2)) << "the end is louder than the hum before it";
  EXPECT_LT(Loudest(3.5, 5), 1e-3f);
}

TEST_F(AudioTest, AMineWarnsWithoutBeingToldHowLoud) {
  RecordTo(file);
  auto mine = SceneObject::Make("Mine");
  // No parameter is set on the mine, so the default alone has to make the alarm audible.
  Post("Alarm", mine);
  Frames(50);
  mine = nullptr;
  End();
  EXPECT_GT(Loudest(0, 1), 0.02f);
}

TEST_F(AudioTest, TheSignalToGoIsHeardOverAFullGrid) {
  RecordTo(file);
  std::vector<Ref<SceneObject>> cars;
  for (int i = 0; i < 8; ++i) Post("EngineSport", cars.emplace_back(SceneObject::Make("Car")));
  Frames(50);
  Post("Go");
  Frames(50);
  cars.clear();
  End();
  // Eight engines run in both stretches, so the signal has to stand out fourfold above them.
  EXPECT_GT(Loudest(1, 2), 4 * Loudest(0.5, 1));
}

TEST_F(AudioTest, ManyHitsInARowAreAHitAndAScrape) {
  RecordTo(file);
  auto car = SceneObject::Make("Car");
  SetParameter("CarCollisionsPower", 100, car);
  // A hit each tenth of a second. The first are heard in full and the later ones as something
  // quieter that goes on until the hits end at 2 s and is gone by 2.6 s.
  for (int i = 0; i < 20; ++i) {  // 2 s
    Post("Hit", car);
    Frames(5);
  }
  Frames(50);
  car = nullptr;
  End();
  EXPECT_GT(Loudest(0, 0.5), 1.5f * Loudest(1, 2));
  EXPECT_GT(Loudest(1.8, 2), 0.02f);
  EXPECT_LT(Loudest(2.6, 3), 1e-3f);
}

TEST(Music, ChangesWithTheBarAndIsNeverHeardWhileItIsOff) {
  constexpr int bar = 10000;
  // Renders two bars in two pieces and asks for the next tune in the middle of the first bar. The
  // buffer counts samples, two to a frame, so half a bar of frames fills bar samples, and the
  // second piece starts there.
  auto play = [&](float gain, const char* then) {
    Music music;
    music.Open({"music-menu", "music-race-1"}, bar);
    music.Play({"music-menu"});
    music.SetGain(gain);
    std::vector<float> out(4 * bar);
    music.Add(out.data(), bar / 2);
    music.Play({then});
    music.Add(out.data() + bar, bar * 3 / 2);
    return out;
  };
  std::vector<float> same = play(1, "music-menu"), changed = play(1, "music-race-1"),
                     off = play(0, "music-menu");
  // Both runs are alike up to sample 2 * bar, which is frame bar: the change waits for the end of
  // the bar though it was asked for half a bar earlier.
  EXPECT_EQ(std::ranges::mismatch(same, changed).in1 - same.begin(), 2 * bar);
  EXPECT_EQ(std::ranges::count(off, 0.f), std::ssize(off));
}

TEST(EngineLaw, ShiftsUpOnceAGearAndNeverHunts) {
  EngineLaw law;
  int shifts = 0;
  for (int frame = 0; frame < 600; ++frame) {
    // The first value climbs to 100 over 400 frames and then holds for 200 more. Hunting would
    // show in the count, as a shift down and up again adds two and leaves the gear the same.
    law.Step(std::min(100.0, frame / 4.0), 0, 1 / 60.0);
    shifts += law.shifted;
  }
  EXPECT_EQ(shifts, 4);
  EXPECT_EQ(law.gear, 4);
  EXPECT_NEAR(law.revs, 78, 1);
}

TEST(Mixer, RoundsWhatIsTooLoud) {
  auto wave = std::make_shared<Samples>();
  // One wave peaks at 20000 / 32768, about 0.61, so two together would reach 1.22. The result must
  // stay below 1 and still come above 0.9, so the peaks are rounded and the whole is not simply
  // turned down.
  for (int i = 0; i < 441; ++i) wave->data.push_back(int16_t(20000 * std::sin(i * 2 * pi / 441)));
  Mixer mixer;
  for (int i = 0; i < 2; ++i) mixer.Start({.samples = wave, .loop = true, .glide = 0});
  std::vector<float> out(2 * 44100);
  mixer.Mix(out.data(), 44100);
  EXPECT_LT(std::ranges::max(out), 1);
  EXPECT_GT(std::ranges::max(out), 0.9f);
}

TEST(Mixer, LoopsWithoutASeamAndEndsWhatIsStopped) {
  auto wave = std::make_shared<Samples>();
  for (int i = 0; i < 441; ++i) wave->data.push_back(int16_t(16000 * std::sin(i * 2 * pi / 441)));
  Mixer mixer;
  Mixer::Id id = mixer.Start({.samples = wave, .loop = true, .pitch = 1.37f});
  std::vector<float> out(2 * 44100);
  mixer.Mix(out.data(), 44100);
  float largestStep = 0;
  for (size_t i = 2; i < out.size(); i += 2)
    largestStep = std::max(largestStep, std::abs(out[i] - out[i - 2]));
  // A sine of amplitude 0.5 at this pitch moves by at most 0.5 * 1.37 * 2 pi / 441 a frame, about
  // 0.0098; 5 % is added for rounding. A jump where the loop starts over would be larger. The loop
  // above steps by two to compare the same channel.
  EXPECT_LT(largestStep, 0.5f * 1.37f * 2 * pi / 441 * 1.05f);
  mixer.Stop(id);
  mixer.Mix(out.data(), 44100);
  EXPECT_EQ(mixer.VoiceCount(), 0);
  EXPECT_LT(std::abs(out.back()), 1e-3f);
}

}  // namespace engine::audio
