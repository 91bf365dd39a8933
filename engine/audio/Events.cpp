/*
 * Lists by name the fields of sounds, events, music layers and the event list for reflection,
 * which ties them to the content: a field renamed here no longer matches the name that stands in
 * the event file.
 */
#include "engine/audio/Events.h"

namespace engine::audio {

REFLECT(Sound) {
  FIELD(file);
  FIELD(variants);
  FIELD(loop);
  FIELD(delay);
  FIELD(gain);
  FIELD(pitch);
  FIELD(vary);
  FIELD(when);
  FIELD(gainBy);
  FIELD(pitchBy);
  FIELD(glide);
  FIELD(minor);
}
REFLECT(SoundEvent) {
  FIELD(sounds);
  FIELD(engine);
  FIELD(music);
  FIELD(local);
  FIELD(under);
  FIELD(duck);
  FIELD(atStop);
  FIELD(within);
  FIELD(again);
  FIELD(lasts);
}
REFLECT(MusicLayer) {
  FIELD(file);
  FIELD(state);
  FIELD(when);
  FIELD(fromBar);
  FIELD(after);
  FIELD(bars);
  FIELD(everySecondRound);
}
REFLECT(SoundEvents) {
  BASE(Asset);
  FIELD(events);
  FIELD(music);
  FIELD(samplesInBar);
  FIELD(barsInRound);
}

}  // namespace engine::audio
