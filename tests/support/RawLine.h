// A connection that says what no honest client would.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class RawLine {
 public:
  explicit RawLine(uint16_t port);  // of this machine
  RawLine(const RawLine&) = delete;
  ~RawLine();

  void Send(std::string_view bytes);
  /// Nothing more will be sent.
  void End();
  /// Until these bytes came, or the other side ended, or nothing came for so long.
  std::string ReadUntil(std::string_view end, double seconds = 10);
  std::string ReadAll() { return ReadUntil(""); }
  /// The other side has ended it.
  bool IsOver() const;

 private:
  int socket_;
};
