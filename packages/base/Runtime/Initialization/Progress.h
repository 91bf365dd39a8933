// How far something has come, and what it says meanwhile.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Callback.h"

namespace RiruzuraVozav::Base {

// The writing side: a step reports through it and needn't know who listens.
class IProgressReceiver {
 public:
  virtual void Report(float value) = 0;
  virtual void Report(const std::string& message) = 0;
  virtual void Report(float value, const std::string& message) = 0;

 protected:
  // Protected, so the object can't be deleted through this interface. The same holds for the
  // sender below.
  ~IProgressReceiver() = default;
};

class IProgressSender {
 public:
  virtual engine::Event<float>& OnProgressUpdated() = 0;
  virtual engine::Event<const std::string&>& OnMessageUpdated() = 0;
  // Must already be the new value when OnProgressUpdated fires, since the average is made from it.
  virtual float ProgressValue() const = 0;

 protected:
  ~IProgressSender() = default;
};

// Both sides in one object: Initializer hands it to a unit as the receiver and to
// AggregatedProgress as a sender.
class Progress final : public engine::Object, public IProgressReceiver, public IProgressSender {
 public:
  void Report(float value) override;
  // The text is passed on but not kept, so a late subscriber doesn't get the last message.
  void Report(const std::string& message) override { _onMessageUpdated(message); }
  void Report(float value, const std::string& message) override;

  engine::Event<float>& OnProgressUpdated() override { return _onProgressUpdated; }
  engine::Event<const std::string&>& OnMessageUpdated() override { return _onMessageUpdated; }
  float ProgressValue() const override { return _progressValue; }

 private:
  engine::Event<float> _onProgressUpdated;
  engine::Event<const std::string&> _onMessageUpdated;
  // A session that hasn't reported yet counts as 0 in the average.
  float _progressValue = 0;
};

/// The average of several, told to listeners whenever one of them moves.
class AggregatedProgress final : public engine::Object, public IProgressSender {
 public:
  explicit AggregatedProgress(std::vector<engine::Ref<IProgressSender>> sessions);
  // Adds to the listeners already there. New ones hear nothing until the next report.
  void AddListeners(const std::vector<engine::Ref<IProgressReceiver>>& listeners);
  /// Hears and tells nothing any more.
  void Dispose();

  engine::Event<float>& OnProgressUpdated() override { return _onProgressUpdated; }
  engine::Event<const std::string&>& OnMessageUpdated() override { return _onMessageUpdated; }
  float ProgressValue() const override { return _progressValue; }

 private:
  // The argument has no name because one session's value isn't enough; the average needs them all.
  void UpdateProgress(float);
  void UpdateMessage(const std::string& message);

  engine::Event<float> _onProgressUpdated;
  engine::Event<const std::string&> _onMessageUpdated;
  std::vector<engine::Ref<IProgressSender>> _sessions;
  std::vector<engine::Ref<IProgressReceiver>> _progressListeners;
  float _progressValue = 0;
};

}  // namespace RiruzuraVozav::Base
