// One request to a web server.
#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace engine {

/// How a request ended.
enum class HttpResult {
  InProgress,           // or not sent yet
  Success,              // a status from 200 to 299
  ConnectionError,      // no whole answer: too late, cut off, not to be trusted, or cancelled
  ProtocolError,        // any other status
  DataProcessingError,  // the answer couldn't be kept: too long, or the disk is full
};

/// Why an awaited request failed. The text names the kind of failure, but no address, port or path.
struct HttpError : Error {
  HttpError(HttpResult result, int status, std::string message);
  HttpResult result;
  int status;  // 0 without an answer
};

///   auto request = New<HttpRequest>("POST", address);
///   request->SetHeader("Content-Type", "application/json");
///   request->SetBody(text);
///   request->SetTimeout(10);
///   co_await request->Send();
///   Read(request->Text());
///
/// Redirects are not followed: their status and "Location" are the answer. Certificates are always checked.
/// No cookies are kept. Who drops the last reference to a request gives it up.
class HttpRequest : public Object {
 public:
  HttpRequest(std::string method, std::string address);
  ~HttpRequest() override;

  // ---- Before it is sent ----

  /// Replaces a header of the same name, in whatever case.
  void SetHeader(std::string name, std::string value);
  void SetBody(std::string bytes);
  /// For the whole request, in seconds; 0 waits as long as the connection lives.
  void SetTimeout(double seconds);
  /// The answer goes to this file, which appears once it is complete; else it is kept in memory.
  void SetDownloadFile(std::filesystem::path file);
  /// A longer answer is a failure. In bytes; at first 64 MB, and no bound for a file.
  void SetLongestAnswer(int64_t bytes);

  // What was set so far.
  const std::string& Method() const;
  const std::string& Address() const;
  const std::vector<std::pair<std::string, std::string>>& Headers() const;
  const std::string& Body() const;

  // ---- Sending, once ----

  /// To wait for the answer. Throws HttpError unless it is a success, and Cancelled.
  Task<> Send(CancelToken token = {});
  /// To look at Done() from time to time.
  void Start();
  /// Ends it at once, if it still runs.
  void Cancel();

  // ---- The answer ----

  bool Done() const { return answer_.result != HttpResult::InProgress; }
  HttpResult Result() const { return answer_.result; }
  /// Names the kind of failure; empty after a success.
  const std::string& ErrorText() const { return answer_.error; }
  /// 200, 404; 0 without an answer.
  int Status() const { return answer_.status; }
  /// A header of the answer, in whatever case; empty when there is none. Repeated ones are joined by ", ".
  std::string Header(std::string_view name) const;
  /// The answer's body, unless it went to a file.
  const std::string& Text() const { return answer_.text; }
  /// How much of the answer's body has come, from 0 to 1; 0 while the server hasn't said how long it is.
  float Progress() const;
  /// The same in bytes.
  int64_t DownloadedBytes() const;

 private:
  struct Transfer;
  struct Answer {
    HttpResult result = HttpResult::InProgress;
    int status = 0;
    std::string error;
    std::string text;
    std::vector<std::pair<std::string, std::string>> headers;
  };

  std::shared_ptr<Transfer> transfer_;
  Answer answer_;
  bool started_ = false;
  bool cancelled_ = false;
};

}  // namespace engine
