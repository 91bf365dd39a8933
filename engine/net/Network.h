// The thread on which all connections run. For this folder's own use.
#pragma once

#include <curl/curl.h>

#include <atomic>
#include <memory>

namespace engine {

/// Something to do over the network. The functions run on the network's thread, the destructor on any.
class NetworkJob {
 public:
  virtual ~NetworkJob() = default;

  /// Says what curl shall do.
  virtual void Prepare(CURL* curl) = 0;
  /// Curl has done it, or failed. True to go on talking over its connection.
  virtual bool Finish(CURL* curl, CURLcode result) = 0;
  /// Sends and receives whatever the connection takes and gives at the moment. False when the talk is over.
  virtual bool Talk(CURL*) { return false; }
  virtual bool HasToSend() const { return false; }
  /// False while the other side has to wait.
  virtual bool CanHear() const { return true; }

  /// Set by whoever wants no more of it, before Wake().
  std::atomic<bool> givenUp = false;
};

class Network {
 public:
  static void Start(std::shared_ptr<NetworkJob> job);
  /// Looks at the jobs again: one has something to send, or is given up.
  static void Wake();

  /// What all connections have in common: trust, keeping alive, a time-out in seconds (0: none).
  static void SetUp(CURL* curl, const std::string& address, const std::string& authorities, double timeout);
  /// The kind of a failure. The game decides by words such as "timeout", "connection" or "certificate"
  /// whether it tries again: so each text has the word of its kind and of no other, and nothing that comes
  /// from outside.
  static const char* Explain(CURLcode failure);
};

}  // namespace engine
