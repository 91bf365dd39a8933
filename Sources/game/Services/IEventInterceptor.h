#pragma once

namespace Ortavia::Velodash {

/// May take an event before others act on it.
template <class... Arguments>
class IEventInterceptor {
 public:
  virtual int Priority() const = 0;  // higher ones are asked first
  /// True: nobody else shall act on it.
  virtual bool TryInterceptEvent(Arguments... arguments) = 0;

 protected:
  ~IEventInterceptor() = default;
};

}  // namespace Ortavia::Velodash
