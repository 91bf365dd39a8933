// What the player has to do in a special level.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace Ortavia::Velodash {

// The untyped side of a mode's parameters, through which a level's config writes and reads them
// without knowing the mode.
class GameModeParametersBase : public engine::Object {
 public:
  virtual std::string ExportToJson() const = 0;
  // The second pair of parentheses runs what ReadJson() returned, so a text that makes it throw
  // changes nothing.
  void ImportFromJson(const std::string& json) { ReadJson(json)(); }
  /// Throws, or gives what puts the text's values in place.
  virtual std::function<void()> ReadJson(const std::string& json) = 0;

  REFLECTED(GameModeParametersBase);
};

// Holds the values of a mode in one record, which is written and replaced as a whole.
template <class Record>
class GameModeParameters : public GameModeParametersBase {
 public:
  Record data;
  std::string ExportToJson() const override { return engine::json::Write(data); }
  std::function<void()> ReadJson(const std::string& json) override {
    // The text is parsed while the capture is built, before anything is assigned. The function
    // keeps a bare `this`, so the parameters must outlive it.
    return [this, read = ImportedRecord<Record>(json, {}, EJsonType::General)] { data = read; };
  }
};

struct ZombieGameModeData {
  int numberOfZombiesToKill = 0;
  bool zombiesBloodEnabled = true;  // they burst

  REFLECTED(ZombieGameModeData);
};
class ZombieGameModeParameters final : public GameModeParameters<ZombieGameModeData> {
 public:
  int NumberOfZombiesToKill() const { return data.numberOfZombiesToKill; }
  bool ZombiesBloodEnabled() const { return data.zombiesBloodEnabled; }

  REFLECTED(ZombieGameModeParameters);
};

struct MilitaryBaseGameModeData {
  int numberOfTargetsToDestroy = 0;

  REFLECTED(MilitaryBaseGameModeData);
};
class MilitaryBaseGameModeParameters final : public GameModeParameters<MilitaryBaseGameModeData> {
 public:
  int NumberOfTargetsToDestroy() const { return data.numberOfTargetsToDestroy; }

  REFLECTED(MilitaryBaseGameModeParameters);
};

}  // namespace Ortavia::Velodash
