// Refuses numbers that stand for nothing.
#pragma once

#include "engine/json/General.h"

namespace Ortavia::Velodash {

/// For the settings of configs that come from outside: a value of an enumeration must be one of its
/// enumerators, or joined flags. Whoever asks for the type of a reward, or the size of a chest, has no answer
/// for others.
class KnownEnumerators final : public engine::json::Converter {
 public:
  bool IsFor(const engine::TypeInfo& type) const override;
  engine::json::Value Write(engine::Place value, engine::json::General& general) const override;
  void Read(const engine::json::Value& json, engine::Place value,
            engine::json::General& general) const override;
};

}  // namespace Ortavia::Velodash
