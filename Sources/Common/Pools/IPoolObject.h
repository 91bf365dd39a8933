// What a pool can hold.
#pragma once

/// Says itself whether it is free. Its user makes it busy before the next one asks.
class IPoolObject {
 public:
  virtual void InitByPool() {}  // once, when its pool has made it
  virtual bool CanBeUsed() const = 0;

 protected:
  ~IPoolObject() = default;
};
