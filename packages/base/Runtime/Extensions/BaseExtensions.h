// Small helpers that the language and the engine don't have.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Format.h"
#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {

class IDisposable {
 public:
  virtual void Dispose() = 0;

 protected:
  ~IDisposable() = default;
};

/// Ends several things in the order they were added.
class DisposablesAggregator {
 public:
  /// False for none, and for one that is there already.
  bool AddSafe(const engine::Ref<IDisposable>& disposable);
  /// One that throws ends it; all stay for another try.
  void Dispose();

 private:
  std::vector<engine::Ref<IDisposable>> _disposables;
};

struct StringExtension {
  /// "Hello World!" as "hello_world". None when nothing is left.
  static std::optional<std::string> SanitizeAsIdentifier(std::string_view text);
};

struct MathExtension {
  /// Maps x from x0..x1 to f0..f1 and holds the ends. Either range may fall. The middle where x0 equals x1.
  static float LerpClamp(float f0, float f1, float x0, float x1, float x);
  static engine::Vec2 GetGameScreenSizeCm(float defaultDpi = 160);
};

struct ListExtensions {
  /// "Count: 2 ... 1, 2, "
  template <class T>
  static std::string ToStringNew(const std::vector<T>& list) {
    if (list.empty()) return "empty";
    std::string text = "Count: " + std::to_string(list.size()) + " ... ";
    for (const T& item : list) text += engine::ToText(item) + ", ";
    return text;
  }
};

/// Fills a buffer of fixed size from its start.
class SpanIterator {
 public:
  bool Empty() const { return _forwardId == 0; }
  /// False when `maxCount` are there. RangeError beyond the buffer.
  template <class T>
  bool TryAdd(std::span<T> buffer, const std::type_identity_t<T>& value, int maxCount) {
    if (_forwardId >= maxCount) return false;
    if (size_t(_forwardId) >= buffer.size()) throw engine::RangeError("the buffer is full");
    buffer[size_t(_forwardId++)] = value;
    return true;
  }
  template <class T>
  bool TryAccumulateIntoList(std::span<const T> buffer, int index, std::vector<T>& list) const {
    if (index >= _forwardId) return false;
    list.push_back(buffer[size_t(index)]);
    return true;
  }

 private:
  int _forwardId = 0;
};

}  // namespace RiruzuraVozav::Base
