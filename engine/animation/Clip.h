// A motion that was authored: values of fields over time, and calls at certain moments.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"

namespace engine {

/// In content:
///
///   { "Clip": {
///     "length": 0.3,
///     "tracks": { "Card.CanvasGroup.alpha": [[0, 0], [0.2, 1, "OutQuad"]],
///                 "Card.RectTransform.scale": [[0, 0.9], [0.25, 1, "OutBack"]],
///                 "Title.active": [[0, false], [0.1, true]] },
///     "events": [[0.3, "ShowedCallback"]] } }
///
/// A track names the object below the animator by its path, then a component and one of its members; without
/// an object it is the animator's own. "Number.stride" is what the animator then gives as GetFloat. A key is
/// a time, a value and how it is approached. True and false hold until the next key.
class Clip : public Asset {
 public:
  struct Key {
    float time = 0;
    Vec4 value{0};
    int size = 1;  // of the value; a single number serves all parts of a vector
    bool isSwitch = false;
    Ease ease = Ease::Linear;
  };
  struct Track {
    std::string member;
    std::vector<Key> keys;  // by time
    /// Held before the first key and after the last.
    Key At(float time) const;
  };
  struct Event {
    float time = 0;
    std::string method;  // of any component beside the animator
    std::string argument;
  };

  float length = 0;  // 0: until its last key or event
  bool loop = false;
  std::vector<Track> tracks;
  std::vector<Event> events;  // by time

  float Length() const;

  REFLECTED(Clip);
};

}  // namespace engine
