// A value that tells when it is set.
#pragma once

#include <optional>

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
  virtual const std::optional<T>& Value() const = 0;

 protected:
  ~IReactivePropertyReadonly() = default;
};

template <class T>
class ReactiveProperty final : public engine::Object, public IReactivePropertyReadonly<T> {
 public:
  explicit ReactiveProperty(TypeDispatchEventMode dispatchEventMode)
      : _dispatchEventMode(dispatchEventMode) {}

  engine::Event<const T&>& OnValueChanged() override { return _onValueChanged; }
  engine::Action<const std::optional<T>&, const T&> OnValueChangedExtended;  // the old and the new value

  const std::optional<T>& Value() const override { return _value; }
  void SetValue(T value) {
    if (_value && *_value == value && _dispatchEventMode == TypeDispatchEventMode::ValueChange) return;
    std::optional<T> old = std::exchange(_value, std::move(value));
    T now = *_value;  // a listener may set it again
    _onValueChanged(now);
    OnValueChangedExtended(old, now);
  }

  std::string ToText() const { return _value ? engine::ToText(*_value) : "NULL value"; }

 private:
  std::optional<T> _value;
  const TypeDispatchEventMode _dispatchEventMode;
  engine::Event<const T&> _onValueChanged;
};

}  // namespace RiruzuraVozav::ReactiveTypes
