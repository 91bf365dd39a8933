/*
 * Turns the bytes of a peer into whole text messages and texts into bytes, by running a wslay
 * server context on memory instead of a socket. Take lends its bytes to the receive callback,
 * which wslay drains while it reports finished messages to heard_. Say, AskForLife and Close only
 * queue; Give makes wslay write the queue into out_ and hands that over. So Give has to follow
 * whenever something was queued or taken.
 */
#include "engine/net/ServerFrames.h"

#include <wslay/wslay.h>

namespace engine {

// Nobody asks so often for a sign of life who wants to hear one.
constexpr size_t mostUnsent = 1000;

static const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

ServerFrames::ServerFrames(size_t longestMessage, std::function<void(std::string)> heard)
    : heard_(std::move(heard)) {
  wslay_event_callbacks callbacks{};
  callbacks.recv_callback = [](auto* frames, uint8_t* bytes, size_t size, int, void* self) -> ssize_t {
    std::string_view& in = static_cast<ServerFrames*>(self)->in_;
    if (in.empty()) {
      wslay_event_set_error(frames, WSLAY_ERR_WOULDBLOCK);
      // With this error wslay_event_recv returns 0 instead of failing, so Take ends normally once
      // its bytes are used up, and half a frame waits for the next call.
      return -1;
    }
    const size_t count = in.copy(reinterpret_cast<char*>(bytes), size);
    in.remove_prefix(count);
    return ssize_t(count);
  };
  callbacks.send_callback = [](auto*, const uint8_t* bytes, size_t size, int, void* self) -> ssize_t {
    static_cast<ServerFrames*>(self)->out_.append(reinterpret_cast<const char*>(bytes), size);
    return ssize_t(size);
  };
  callbacks.on_msg_recv_callback = [](auto*, const wslay_event_on_msg_recv_arg* message, void* self) {
    auto& own = *static_cast<ServerFrames*>(self);
    // Control frames may come between the pieces of a message, so only a whole data message sets
    // the count back.
    if (!wslay_is_ctrl_frame(message->opcode)) own.unfinished_ = 0;
    if (message->opcode == WSLAY_CONNECTION_CLOSE) own.closeCode_ = message->status_code;
    if (message->opcode != WSLAY_TEXT_FRAME) return;
    try {
      if (!own.failure_) own.heard_({reinterpret_cast<const char*>(message->msg), message->msg_length});
    } catch (...) {
      own.failure_ = std::current_exception();  // it has no business in a library written in C
    }
  };
  // wslay hands this to each callback as its last argument, so the object must stay where it is.
  if (wslay_event_context_server_init(&frames_, &callbacks, this) != 0) throw std::bad_alloc();
  wslay_event_config_set_max_recv_msg_length(frames_, longestMessage);
}
ServerFrames::~ServerFrames() { wslay_event_context_free(frames_); }

void ServerFrames::Take(std::string_view bytes) {
  in_ = bytes;
  unfinished_ += bytes.size();
  if (wslay_event_recv(frames_) != 0 || wslay_event_get_queued_msg_count(frames_) > mostUnsent)
    isBroken_ = true;
  // The view points into the caller's bytes, which needn't outlive the call.
  in_ = {};
  if (failure_) std::rethrow_exception(std::exchange(failure_, nullptr));
}

std::string ServerFrames::Give() {
  if (wslay_event_want_write(frames_) && wslay_event_send(frames_) != 0) isBroken_ = true;
  return std::exchange(out_, {});
}

void ServerFrames::Say(std::string_view text) {
  const wslay_event_msg message{WSLAY_TEXT_FRAME, Bytes(text), text.size()};
  wslay_event_queue_msg(frames_, &message);
}
void ServerFrames::AskForLife() {
  const wslay_event_msg ping{WSLAY_PING, nullptr, 0};
  wslay_event_queue_msg(frames_, &ping);
}
void ServerFrames::Close(int code, std::string_view reason) {
  wslay_event_queue_close(frames_, uint16_t(code), Bytes(reason), reason.size());
}

size_t ServerFrames::Held() const { return unfinished_ + wslay_event_get_queued_msg_length(frames_); }
bool ServerFrames::IsOver() const {
  return isBroken_ || (!wslay_event_want_read(frames_) && !wslay_event_want_write(frames_));
}

}  // namespace engine
