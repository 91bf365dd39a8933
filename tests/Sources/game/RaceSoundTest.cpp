/*
 * Records the same drive twice, once without the sounds and once without the music, and checks
 * that what is left stays audible and that the two are about equally loud. Drive posts the events
 * and moves time on while the audio goes to a WAV file, and Loudness turns that file into one
 * value for each second. Restart has to come between them, because the file is complete only once
 * it is closed.
 */
#include <sndfile.h>

#include <numeric>

#include "Sources/game/Level/GameMusicPlayer.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/audio/Audio.h"
#include "engine/render/Camera.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/support/TemporaryFolder.h"

using namespace Ortavia::Velodash::Sound;

class RaceSoundTest : public ProfileTest {
 protected:
  static constexpr int seconds = 24, rate = 44100;

  /// The loudness of each second of a drive with nitro and crash, in decibels, with one group switched off.
  std::vector<double> Drive(std::string_view silent) {
    std::string file = folder_.path / "drive.wav";
    audio::RecordTo(file);
    audio::SetState(silent, "Off");
    {
      auto music = New<GameMusicPlayer>();
      Ref<SceneObject> camera = SceneObject::Make("Camera"), car = SceneObject::Make("Car");
      camera->Add<Camera>();
      camera->transform().SetPosition({0, 3, -7});
      The::LevelEvents()->LevelStarting({});
      for (const char* event : {"Go", "EngineSport", "Road"}) audio::Post(event, car);
      for (int tick = 0; tick < seconds * 10; ++tick) {
        // Rises by 12 a second and reaches its limit of 100 after 8.4 seconds.
        audio::SetParameter("CarRPM", std::min(tick * 1.2f, 100.f), car);
        if (tick == 100) audio::Post("NitroStart", car);
        if (tick == 180) audio::Post("Crash", car);
        // Six frames make a tenth of a second, so the nitro at tick 100 starts at second 10 and
        // the crash comes at second 18.
        Frames(6, 1 / 60.0);
      }
    }
    Restart();  // closes the file
    return Loudness(file);
  }

 private:
  static std::vector<double> Loudness(const std::string& file) {
    SF_INFO info{};
    SNDFILE* wav = sf_open(file.c_str(), SFM_READ, &info);
    // Room for one second of two channels, as a frame holds a sample for each.
    std::vector<float> second(rate * 2);
    std::vector<double> loudness;
    // A last second that is not full ends the loop and is dropped, which is why the test accepts
    // one value less.
    while (sf_readf_float(wav, second.data(), rate) == rate) {
      double power =
          std::inner_product(second.begin(), second.end(), second.begin(), 0.0) / double(second.size());
      // The floor keeps silence at -120 decibels, where the logarithm of zero would give minus
      // infinity.
      loudness.push_back(10 * std::log10(std::max(power, 1e-12)));
    }
    sf_close(wav);
    return loudness;
  }
  TemporaryFolder folder_;
};

TEST_F(RaceSoundTest, EngineAndMusicAreBothHeardAllTheWay) {
  std::vector<double> music = Drive("Sounds"), road = Drive("Music");
  ASSERT_GE(std::ssize(music), seconds - 1);
  // The first two seconds and the last are left out, as the drive is only starting or ending
  // there.
  for (size_t second = 2; second + 1 < seconds; ++second) {
    EXPECT_GT(music[second], -32) << "in second " << second;
    EXPECT_NEAR(music[second], road[second], 9) << "in second " << second;
  }
  TakeLog();
}
