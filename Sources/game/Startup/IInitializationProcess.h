#pragma once

namespace Ortavia::Velodash::Startup {

/// Something that the start-up waits for before the game begins.
class IInitializationProcess {
 public:
  virtual bool HasInited() const = 0;

 protected:
  ~IInitializationProcess() = default;
};

}  // namespace Ortavia::Velodash::Startup
