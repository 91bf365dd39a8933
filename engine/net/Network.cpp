/*
 * Runs network jobs on a single thread around one curl multi handle. Start creates the thread at
 * the first job and queues the job under a lock; the loop turns queued jobs into active ones, lets
 * curl work, passes finished transfers to their jobs, and drops those that are over or given up. A
 * job whose Finish returns true keeps its connection and is asked to Talk in every round until
 * that returns false. Between rounds the loop sleeps in a poll that Wake ends.
 */
#include "engine/net/Network.h"

#include <signal.h>

#include <chrono>
#include <list>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Static.h"

namespace engine {

namespace {

using Clock = std::chrono::steady_clock;

class Thread {
 public:
  /// Connections that are closing have a moment to say so.
  ~Thread() {
    // Written before stopping_, since the loop reads it only once it has seen that flag.
    stopAt_ = Clock::now() + std::chrono::seconds(1);
    stopping_ = true;
    Wake();
    thread_.join();
    // The thread has ended, so the handles can be taken out of the multi handle here, which must
    // come before its cleanup.
    active_.clear();
    curl_multi_cleanup(multi_);
  }
  void Add(std::shared_ptr<NetworkJob> job) {
    {
      std::lock_guard lock(mutex_);
      added_.push_back(std::move(job));
    }
    Wake();
  }
  // Isn't lost while the loop is busy: the next poll then returns at once. Hence Add queues first
  // and wakes afterwards.
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  struct Active {
    Active(CURLM* m, std::shared_ptr<NetworkJob> j) : multi(m), job(std::move(j)) {
      job->Prepare(curl);
      curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
      curl_multi_add_handle(multi, curl);
    }
    Active(const Active&) = delete;
    ~Active() {
      curl_multi_remove_handle(multi, curl);
      curl_easy_cleanup(curl);
    }
    CURLM* multi;
    CURL* curl = curl_easy_init();
    std::shared_ptr<NetworkJob> job;
    bool talks = false, over = false;
  };

  void Run() {
    // Writing to a connection that is gone would end the program.
    sigset_t pipe;
    sigemptyset(&pipe);
    sigaddset(&pipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &pipe, nullptr);

    while (true) {
      for (auto& job : TakeAdded()) active_.emplace_back(multi_, std::move(job));
      int left = 0;
      curl_multi_perform(multi_, &left);
      while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        Active* active = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &active);
        // A given-up job isn't told of its end. True from Finish keeps the connection for Talk.
        active->talks = !active->job->givenUp && active->job->Finish(active->curl, message->data.result);
        active->over = !active->talks;
      }
      active_.remove_if([](Active& active) {
        return active.over || active.job->givenUp || (active.talks && !active.job->Talk(active.curl));
      });
      if (stopping_ && (active_.empty() || Clock::now() > stopAt_)) return;
      Wait();
    }
  }

  void Wait() {
    std::vector<curl_waitfd> talks;
    bool hasDeadlines = stopping_;
    for (const Active& active : active_) {
      curl_socket_t socket = CURL_SOCKET_BAD;
      if (active.talks) curl_easy_getinfo(active.curl, CURLINFO_ACTIVESOCKET, &socket);
      if (socket == CURL_SOCKET_BAD) continue;
      hasDeadlines = true;
      const int events =
          (active.job->CanHear() ? CURL_WAIT_POLLIN : 0) | (active.job->HasToSend() ? CURL_WAIT_POLLOUT : 0);
      if (events != 0) talks.push_back({socket, short(events), 0});
    }
    // 100 ms lets stopping and talking connections be looked at about ten times a second;
    // otherwise a minute is no delay, since curl's own sockets and timers or a wake-up end the
    // poll sooner.
    curl_multi_poll(multi_, talks.data(), talks.size(), hasDeadlines ? 100 : 60'000, nullptr);
  }

  std::vector<std::shared_ptr<NetworkJob>> TakeAdded() {
    std::lock_guard lock(mutex_);
    return std::exchange(added_, {});
  }

  CURLM* multi_ = curl_multi_init();
  // A list, because curl holds a pointer to each element, which therefore mustn't move.
  std::list<Active> active_;
  std::mutex mutex_;
  std::vector<std::shared_ptr<NetworkJob>> added_;
  Clock::time_point stopAt_;
  std::atomic<bool> stopping_ = false;
  // Declared last, so that the thread starts when the members it uses exist.
  std::thread thread_{[this] { Run(); }};
};

Static<std::unique_ptr<Thread>> thread;

}  // namespace

void Network::Start(std::shared_ptr<NetworkJob> job) {
  if (!*thread) *thread = std::make_unique<Thread>();
  (*thread)->Add(std::move(job));
}
void Network::Wake() {
  if (*thread) (*thread)->Wake();
}

static bool IsOnThisMachine(const std::string& address) {
  std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), curl_url_cleanup);
  char* host = nullptr;
  // An address that curl can't read leaves host null and the name empty, which counts as
  // elsewhere.
  curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0);
  curl_url_get(url.get(), CURLUPART_HOST, &host, 0);
  const std::string name = host ? host : "";
  curl_free(host);
  return name == "localhost" || name == "[::1]" || name.starts_with("127.");
}

void Network::SetUp(CURL* curl, const std::string& address, const std::string& authorities, double timeout) {
  curl_easy_setopt(curl, CURLOPT_URL, address.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  // Rounded up, since 0 means no limit to curl: 0.0004 s becomes 1 ms.
  curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, long(std::ceil(timeout * 1000)));
  curl_easy_setopt(curl, CURLOPT_TCP_KEEPALIVE, 1L);
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);  // else a name that nobody resolves holds up all others
  if (IsOnThisMachine(address)) curl_easy_setopt(curl, CURLOPT_PROXY, "");  // which wouldn't find it
  if (!authorities.empty()) {
    curl_blob pem{const_cast<char*>(authorities.data()), authorities.size(), CURL_BLOB_COPY};
    curl_easy_setopt(curl, CURLOPT_CAINFO_BLOB, &pem);
    // Else a directory of the system's authorities could be trusted beside these.
    curl_easy_setopt(curl, CURLOPT_CAPATH, nullptr);
  }
}

const char* Network::Explain(CURLcode failure) {
  switch (failure) {
    case CURLE_OPERATION_TIMEDOUT:
      return "timeout";
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_RESOLVE_PROXY:
      return "DNS can't resolve the host";
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_SSL_CACERT_BADFILE:  // no list of whom to trust
      return "the server's certificate isn't trusted";
    case CURLE_COULDNT_CONNECT:
    case CURLE_SSL_CONNECT_ERROR:
      return "no connection to the server";
    case CURLE_URL_MALFORMAT:
      return "the address is invalid";
    case CURLE_UNSUPPORTED_PROTOCOL:
    case CURLE_WEIRD_SERVER_REPLY:
      return "the server doesn't speak HTTP";
    default:
      return "the connection was lost";
  }
}

}  // namespace engine
