// What events sound like, as content says it.
#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Map.h"
#include "engine/core/Maths.h"

namespace engine::audio {

/// One file of an event.
struct Sound {
  std::string file;  // in the folder of sounds, without its ending
  int variants = 1;  // more: its files end in -1, -2 and so on, and none comes twice in a row
  bool loop = false;
  float delay = 0;  // seconds
  float gain = 1, pitch = 1;
  float vary = 0;    // the pitch differs by up to so much each time
  std::string when;  // "Menu=On": a switch or state; "Place=2..3": a parameter when it starts
  // Points (value, gain or pitch) by parameter, joined by straight lines; read in every frame while it plays.
  Map<std::string, std::vector<Vec2>> gainBy, pitchBy;
  float glide = 0.02f;  // seconds in which a change of gain arrives
  bool minor = false;   // gives up its voice first

  REFLECTED(Sound);
};
inline std::string FileOf(const Sound& sound, int variant) {  // from 0
  return sound.variants > 1 ? sound.file + "-" + std::to_string(variant + 1) : sound.file;
}

struct SoundEvent {
  std::vector<Sound> sounds;
  std::string engine;  // instead of sounds: an engine of this car
  bool music = false;  // instead of sounds: the music
  bool local = false;  // full within 6 m of the player's car and gone at 60, not the same everywhere
  bool under = false;  // steps back with the music, as engines do
  Vec2 duck{0};  // music, engines and what is `under` step back by so many decibels, for so many seconds
  std::string atStop;  // an event that is heard when somebody stops this one
  // What the same object asks for again within so many seconds is another event.
  float within = 0;
  std::string again;  // empty: nothing
  // Asked for again, it goes on, and ends so many seconds after the last time. 0: each time is a sound.
  float lasts = 0;

  REFLECTED(SoundEvent);
};

/// A layer of the music. All run in step; those that have a reason are heard.
struct MusicLayer {
  std::string file;
  std::string state;  // of "MusicState"
  std::string when;   // a further state: "Garage=Open"
  int fromBar = 0;    // since the state began
  std::string after;  // an event that lets it in, for `bars`
  int bars = 0;
  bool everySecondRound = false;

  REFLECTED(MusicLayer);
};

class SoundEvents final : public Asset {
 public:
  Map<std::string, SoundEvent> events;
  std::vector<MusicLayer> music;
  int samplesInBar = 78400;
  int barsInRound = 16;

  REFLECTED(SoundEvents);
};

}  // namespace engine::audio
