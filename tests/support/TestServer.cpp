/*
 * Runs a web server by a script that a test may change while the server's thread reads it.
 * Replies, greetings and answers are stored under the script's mutex, while work on open sockets
 * is handed to the server's Run(). Requests, texts and close codes are noted in lists, which a
 * test reads as copies after waiting for a minimum count. Requests without a reply of their own,
 * and what happens on sockets, go on to the service behind, if there is one.
 */
#include "tests/support/TestServer.h"

#include <condition_variable>
#include <map>
#include <mutex>

#include "engine/host/FrameLoop.h"
#include "engine/net/Answers.h"

using engine::WebServer;

namespace {

std::atomic<int> servers = 0;
// The constant is there for its initialiser, which registers the hook once, however many servers
// are made. With no script alive the hook returns without waiting.
const bool hooked = engine::FrameLoop::On(engine::Phase::Sound, [] {
  if (servers > 0) engine::Answers::Wait(0.002);
});

}  // namespace

struct TestServer::Script final : WebServer::Service {
  explicit Script(WebServer::Service* behind) : behind(behind) { ++servers; }
  ~Script() override { --servers; }

  using Decide = std::function<Reply(const Request&)>;

  // Returns a copy of the function, so that it is called after the lock is gone: it may then use
  // the TestServer itself without a deadlock. "/runtime?x=1" is looked up as "/runtime". An empty
  // result means that the path has no reply.
  Decide Told(const Request& request) {
    std::lock_guard lock(mutex);
    auto found = replies.find(request.target.substr(0, request.target.find('?')));
    return found == replies.end() ? nullptr : found->second;
  }
  template <class T>
  void Note(std::vector<T>& list, T what) {
    std::lock_guard lock(mutex);
    list.push_back(std::move(what));
    // Readers of different lists wait on this one condition, so all of them are woken and look
    // again.
    changed.notify_all();
  }
  template <class T>
  std::vector<T> Copy(const std::vector<T>& list, size_t atLeast) {
    std::unique_lock lock(mutex);
    // After 10 seconds the list is returned as it is, so the caller has to check its size. With
    // atLeast at 0 nothing is waited for.
    changed.wait_for(lock, std::chrono::seconds(10), [&] { return list.size() >= atLeast; });
    return list;
  }

  Reply Answer(const Request& request) override {
    // Noted before the reply is made, so a test can see a request whose reply function is still
    // running.
    Note(requests, request);
    if (Decide decide = Told(request)) return decide(request);
    return behind ? behind->Answer(request) : Reply{.status = 404};
  }
  bool Accepts(const Request& request) override {
    if (Told(request) || (behind && !behind->Accepts(request))) return false;
    Note(requests, request);
    return true;
  }
  void Opened(const WebServer::SocketRef& socket, const Request& request) override {
    sockets.push_back(socket);
    // The greeting is copied under the lock and sent without it, and before the service behind
    // hears of the socket.
    std::unique_lock lock(mutex);
    const std::vector<std::string> first = greeting;
    lock.unlock();
    for (const std::string& text : first) socket->Say(text);
    if (behind) behind->Opened(socket, request);
  }
  void Received(const WebServer::SocketRef& socket, std::string text) override {
    std::unique_lock lock(mutex);
    auto answer = answerTexts;
    lock.unlock();
    if (answer) {
      for (std::string& own : answer(text)) socket->Say(std::move(own));
    }
    // The answers are handed to the socket before the text is noted: a test that sees the text in
    // Texts() knows that Say() was already called for them.
    Note(texts, text);
    if (behind) behind->Received(socket, std::move(text));
  }
  void Closed(const WebServer::SocketRef& socket, int code) override {
    std::erase(sockets, socket);
    // 1006 stands for a connection that ended without a close frame, so the other side gave no
    // code. The service behind is told all the same.
    if (code != 1006) Note(closeCodes, code);
    if (behind) behind->Closed(socket, code);
  }

  WebServer::Service* const behind;
  std::vector<WebServer::SocketRef> sockets;  // the server's thread has them

  std::mutex mutex;
  std::condition_variable changed;
  std::map<std::string, Decide, std::less<>> replies;
  std::vector<Request> requests;
  std::vector<std::string> greeting, texts;
  std::function<std::vector<std::string>(const std::string&)> answerTexts;
  std::vector<int> closeCodes;
};

TestServer::TestServer()
    : script_(std::make_unique<Script>(nullptr)),
      server_(std::make_unique<WebServer>(*script_, WebServer::Options())) {}
TestServer::TestServer(WebServer::Service& behind)
    : script_(std::make_unique<Script>(&behind)),
      server_(std::make_unique<WebServer>(*script_, WebServer::Options())) {}
TestServer::TestServer(TestCertificate certificate)
    : authority_(std::move(certificate.authority)),
      script_(std::make_unique<Script>(nullptr)),
      server_(std::make_unique<WebServer>(
          *script_, WebServer::Options{.certificate = certificate.certificate, .key = certificate.key})) {}
// Script is complete only in this file, and unique_ptr needs that to delete it. server_ is
// declared after script_ and so goes first, while the service it refers to still exists.
TestServer::~TestServer() = default;

std::string TestServer::Address(std::string_view path) const { return server_->Address(path); }
std::string TestServer::SocketAddress(std::string_view path) const { return server_->SocketAddress(path); }
const std::string& TestServer::Authority() const { return authority_; }
void TestServer::Refuse(bool refuse) { server_->Refuse(refuse); }

void TestServer::Answer(std::string_view path, Reply reply) {
  Answer(path, std::vector<Reply>{std::move(reply)});
}
void TestServer::Answer(std::string_view path, std::vector<Reply> replies) {
  // Told() hands out copies of this function, so the copies share one counter; a plain number
  // would start at 0 with each request. Three replies are taken as 0, 1, 2, 2, 2. The list must
  // hold at least one.
  Answer(path, [replies, next = std::make_shared<size_t>(0)](const Request&) {
    return replies[std::min((*next)++, replies.size() - 1)];
  });
}
void TestServer::Answer(std::string_view path, std::function<Reply(const Request&)> reply) {
  std::lock_guard lock(script_->mutex);
  script_->replies.insert_or_assign(std::string(path), std::move(reply));
}
std::vector<TestServer::Request> TestServer::Requests(size_t atLeast) const {
  return script_->Copy(script_->requests, atLeast);
}

void TestServer::Greet(std::vector<std::string> texts) {
  std::lock_guard lock(script_->mutex);
  script_->greeting = std::move(texts);
}
void TestServer::AnswerTexts(std::function<std::vector<std::string>(const std::string&)> answer) {
  std::lock_guard lock(script_->mutex);
  script_->answerTexts = std::move(answer);
}
void TestServer::ForSockets(std::function<void(WebServer::Socket&)> change) {
  server_->Run([this, change = std::move(change)] {
    // A change may end a socket, and Closed() then erases it from the list: the loop goes over a
    // copy.
    const auto all = script_->sockets;
    for (const WebServer::SocketRef& socket : all) change(*socket);
  });
}
void TestServer::Say(std::string text) {
  ForSockets([text](auto& socket) { socket.Say(text); });
}
void TestServer::CloseSockets(int code, std::string reason) {
  ForSockets([=](auto& socket) { socket.Close(code, reason); });
}
void TestServer::CutSockets() {
  ForSockets([](auto& socket) { socket.Cut(); });
}
void TestServer::StallSockets() {
  ForSockets([](auto& socket) { socket.Stall(); });
}
std::vector<std::string> TestServer::Texts(size_t atLeast) const {
  return script_->Copy(script_->texts, atLeast);
}
std::vector<int> TestServer::CloseCodes(size_t atLeast) const {
  return script_->Copy(script_->closeCodes, atLeast);
}
