// What the player must have done before a special level can be played.
#pragma once

#include <functional>
#include <string>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

// A level's config holds one of these without knowing its kind, and asks IsCompleted() each time
// instead of storing the answer.
class SpecialLevelUnlockConditionBase : public engine::Object {
 public:
  virtual bool IsCompleted() const = 0;
  virtual std::string ExportToJson() const = 0;
  // Parsing is finished before the returned function runs, so an error in the text leaves the
  // condition as it was.
  void ImportFromJson(const std::string& json) { ReadJson(json)(); }
  /// Throws, or gives what puts the text's values in place.
  virtual std::function<void()> ReadJson(const std::string& json) = 0;

  REFLECTED(SpecialLevelUnlockConditionBase);
};

class SpecialLevelUnlockByCompletedLevelsCountCondition final : public SpecialLevelUnlockConditionBase {
 public:
  // Counts regular and boss levels together. At 0 the condition is met from the start.
  int needCompletedLevelsCount = 0;
  int NeedCompletedLevelsCount() const { return needCompletedLevelsCount; }

  bool IsCompleted() const override;
  std::string ExportToJson() const override;
  std::function<void()> ReadJson(const std::string& json) override;

  REFLECTED(SpecialLevelUnlockByCompletedLevelsCountCondition);
};

class SpecialLevelUnlockByCarCondition final : public SpecialLevelUnlockConditionBase {
 public:
  // The condition is met once the profile has this car as received; which car is selected plays no
  // part.
  int carID = 0;
  int CarID() const { return carID; }

  bool IsCompleted() const override;
  std::string ExportToJson() const override;
  std::function<void()> ReadJson(const std::string& json) override;

  REFLECTED(SpecialLevelUnlockByCarCondition);
};

}  // namespace Ortavia::Velodash
