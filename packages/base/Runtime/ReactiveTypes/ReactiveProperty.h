// A value that tells when it is set.
#pragma once

#include <string>
#include <utility>

#include "engine/core/Callback.h"
#include "engine/core/Format.h"

namespace RiruzuraVozav::ReactiveTypes {

enum class TypeDispatchEventMode : int {
  Always = 0,
  ValueChange = 1,  // an equal value tells nobody
};

template <class T>
class IReactivePropertyReadonly {
 public:
  virtual engine::Event<const T&>& OnValueChanged() = 0;
  virtual const T& Value() const = 0;

 protected:
  ~IReactivePropertyReadonly() = default;
};

/// Begins with an empty value. One that holds none, as an unset Ref or std::optional, tells of every new one.
template <class T>
class ReactiveProperty final : public engine::Object, public IReactivePropertyReadonly<T> {
 public:
  explicit ReactiveProperty(TypeDispatchEventMode dispatchEventMode)
      : _dispatchEventMode(dispatchEventMode) {}

  engine::Event<const T&>& OnValueChanged() override { return _onValueChanged; }
  engine::Action<const T&, const T&> OnValueChangedExtended;  // the old and the new value

  const T& Value() const override { return _value; }
  void SetValue(T value) {
    bool tellsAll = _dispatchEventMode == TypeDispatchEventMode::Always;
    if (!tellsAll && !IsNone() && _value == value) return;
    T old = std::exchange(_value, value);
    _onValueChanged(value);  // not the stored one: a listener may set it again
    OnValueChangedExtended(old, value);
  }

  std::string ToText() const {
    if (IsNone()) return "NULL value";
    if constexpr (canBeNone) {
      return engine::ToText(*_value);
    } else {
      return engine::ToText(_value);
    }
  }

 private:
  static constexpr bool canBeNone = requires(const T& value) { *value, !value; };
  bool IsNone() const {
    if constexpr (canBeNone) return !_value;
    return false;
  }

  T _value{};
  const TypeDispatchEventMode _dispatchEventMode;
  engine::Event<const T&> _onValueChanged;
};

}  // namespace RiruzuraVozav::ReactiveTypes
