// What developers can do by a press while they play, by tags.
#pragma once

#include <string>
#include <vector>

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash::Cheats {

/// To add one: a class like this, and a registrar that the start-up knows.
class ICheat : public engine::Object {
 public:
  virtual std::string Name() const = 0;
  virtual std::vector<std::string> Tags() const = 0;
  virtual bool CloseAfterExecution() const = 0;  // the menu
  virtual void Execute() = 0;
};

class ICheatRegistry {
 public:
  virtual void RegisterCheat(engine::Ref<ICheat> cheat) = 0;

 protected:
  ~ICheatRegistry() = default;
};

class ICheatRegistrar : public engine::Object {
 public:
  virtual void Register(ICheatRegistry& registry) = 0;
};

class CheatsGenerator final : public engine::Object, public ICheatRegistry {
 public:
  void Initialize(const std::vector<engine::Ref<ICheatRegistrar>>& registrars);
  void RegisterCheat(engine::Ref<ICheat> cheat) override { _cheats.push_back(std::move(cheat)); }
  /// Those with one of the tags; without tags all. In the order in which they came.
  std::vector<engine::Ref<ICheat>> GetCheats(const std::vector<std::string>& tags) const;
  std::vector<std::string> GetTags() const;

 private:
  std::vector<engine::Ref<ICheat>> _cheats;
};

}  // namespace Ortavia::Velodash::Cheats

namespace Ortavia::Velodash {
SERVICE(Cheats::CheatsGenerator, CheatsGenerator);
}  // namespace Ortavia::Velodash
