// Tells of changes, and of one only when several come at once.
#pragma once

#include "engine/core/Callback.h"
#include "engine/host/Time.h"

namespace Ortavia::Velodash {

template <class T>
class ChangedReporter {
 public:
  ChangedReporter() = default;
  explicit ChangedReporter(engine::Action<> onChanged, int framesOffset = 0)
      : _onChanged(std::move(onChanged)), _framesOffset(framesOffset) {}

  /// With `filterFrames`, a change that comes within the offset after one that was told is only kept.
  void TryChangeData(const T& data, bool filterFrames) {
    HasTriedToChange = true;
    if (!TryApplyNewData(data)) return;
    if (filterFrames && _lastChangedFrameId + _framesOffset >= engine::Time::Frame()) return;
    _lastChangedFrameId = engine::Time::Frame();
    _onChanged();
  }
  /// Tells nobody. False when it is the same.
  bool TryApplyNewData(const T& data) {
    if (data == Data) return false;
    Data = data;
    return true;
  }

  bool HasTriedToChange = false;
  T Data{};

 private:
  engine::Action<> _onChanged;
  int _framesOffset = 0;
  int64_t _lastChangedFrameId = -1;
};

}  // namespace Ortavia::Velodash
