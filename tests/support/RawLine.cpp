/*
 * Wraps a blocking TCP socket to the loopback address and passes bytes on as they are. Failures
 * throw nothing: sending stops early, and reading returns what has come so far.
 */
#include "tests/support/RawLine.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

RawLine::RawLine(uint16_t port) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
  const sockaddr_in place{
      .sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  connect(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof(place));
}
RawLine::~RawLine() { close(socket_); }

void RawLine::Send(std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t count = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count <= 0) return;
    bytes.remove_prefix(size_t(count));
  }
}
bool RawLine::IsOver() const {
  // Asks without waiting, and doesn't consume bytes that are still unread.
  pollfd state{socket_, POLLRDHUP, 0};
  return poll(&state, 1, 0) > 0;
}
void RawLine::End() { shutdown(socket_, SHUT_WR); }

std::string RawLine::ReadUntil(std::string_view end, double seconds) {
  std::string answer;
  char buffer[64 << 10];
  // An empty end would be found at once, so it is taken as reading until the connection ends or
  // falls silent.
  while (end.empty() || answer.find(end) == answer.npos) {
    pollfd ready{socket_, POLLIN, 0};
    if (poll(&ready, 1, int(seconds * 1000)) <= 0) break;
    const ssize_t count = recv(socket_, buffer, sizeof(buffer), 0);
    if (count <= 0) break;
    answer.append(buffer, size_t(count));
  }
  return answer;
}
