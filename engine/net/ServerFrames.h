// The WebSocket protocol as a server speaks it, between bytes and texts. For this folder's own use.
#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

struct wslay_event_context;

namespace engine {

class ServerFrames {
 public:
  ServerFrames(size_t longestMessage, std::function<void(std::string)> heard);
  ServerFrames(const ServerFrames&) = delete;
  ~ServerFrames();

  /// What came from the other side. Throws what `heard` throws.
  void Take(std::string_view bytes);
  /// What is to be sent to it by now.
  std::string Give();

  void Say(std::string_view text);
  void AskForLife();
  void Close(int code, std::string_view reason);

  /// Bytes of messages that aren't whole yet, and of those that aren't sent.
  size_t Held() const;
  /// Both have said that it is over, or the other one breaks the protocol.
  bool IsOver() const;
  /// The other side's; 1006 while there is none.
  int CloseCode() const { return closeCode_; }

 private:
  wslay_event_context* frames_ = nullptr;
  const std::function<void(std::string)> heard_;
  std::exception_ptr failure_;
  std::string_view in_;
  std::string out_;
  size_t unfinished_ = 0;
  int closeCode_ = 1006;
  bool isBroken_ = false;
};

}  // namespace engine
