// Small services of the device and its store: alerts, haptics, reviews, the help desk.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/sdk/Outside.h"
#include "engine/tasks/Task.h"

namespace engine::sdk {

struct Alert {
  enum class Icon { Information, Warning };
  std::string title, message;
  Icon icon = Icon::Information;
  std::array<std::string, 3> buttons;  // an empty one isn't there
};

class AlertDialogs : public Outside<AlertDialogs> {
 public:
  static Ref<AlertDialogs> MakeStandIn();
  /// The button that was pressed, 0 to 2. Nothing else closes it.
  virtual Task<int> Show(Alert alert) = 0;
};

enum class HapticPreset {
  Selection,
  Success,
  Warning,
  Failure,
  LightImpact,
  MediumImpact,
  HeavyImpact,
  RigidImpact,
  SoftImpact
};

class Haptics : public Outside<Haptics> {
 public:
  static Ref<Haptics> MakeStandIn();
  virtual void SetEnabled(bool enabled) = 0;
  virtual void Play(HapticPreset preset) = 0;
};

/// The store's own prompt for a rating. Both give an error code; 0: none.
class Review : public Outside<Review> {
 public:
  static Ref<Review> MakeStandIn();
  virtual Task<int> Request() = 0;
  virtual Task<int> Launch() = 0;
};

class HelpDesk : public Outside<HelpDesk> {
 public:
  static Ref<HelpDesk> MakeStandIn();
  /// Sent with the player's request, unseen.
  virtual void SetHiddenField(int64_t id, const std::string& value) = 0;
  virtual void Open() = 0;
  virtual bool IsOpen() const = 0;
};

}  // namespace engine::sdk
