// One request to a web server.
#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace engine {

/// How a request ended.
enum class HttpResult {
  InProgress,       // or not sent yet
  Success,          // a status from 200 to 299
  ConnectionError,  // no whole answer: time-out, no connection, a certificate that isn't trusted, cancelled
  ProtocolError,    // any other status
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
/// Who drops the last reference to a request gives it up.
class HttpRequest : public Object {
 public:
  explicit HttpRequest(std::string method, std::string address);
  ~HttpRequest() override;

  // ---- Before it is sent ----

  /// Replaces a header of the same name, in whatever case. Headers go out in their order.
  void SetHeader(std::string name, std::string value);
  void SetBody(std::string bytes);
  /// For the whole request, in seconds; 0 waits as long as the connection lives.
  void SetTimeout(double seconds);
  /// The answer goes to this file, which appears once it is complete. Else it is kept in memory.
  void SetDownloadFile(std::filesystem::path file);
  /// A longer answer is a failure. In bytes.
  void SetLongestAnswer(size_t bytes);
  /// Keeps the cookies that servers set, for later requests that ask for them too, until the application
  /// ends.
  void UseCookies();

  // ---- Sending, once ----

  /// To wait for the answer. Throws HttpError unless it is a success, and Cancelled.
  Task<> Send(CancelToken token = {});
  /// To look at Done() from time to time.
  void Start();
  /// Ends the request at the next frame, if it still runs.
  void Cancel();

  // ---- Its progress, and the answer ----

  bool Done() const { return Result() != HttpResult::InProgress; }
  HttpResult Result() const;
  /// Empty after a success.
  const std::string& ErrorText() const;
  /// 200, 404; 0 without an answer.
  int Status() const;
  /// A header of the answer, in whatever case; empty when there is none. Repeated ones are joined by ", ".
  std::string Header(std::string_view name) const;
  /// The answer's body, unless it went to a file.
  const std::string& Text() const;
  /// From 0 to 1; 0 while the server hasn't said how much will come.
  float Progress() const;
  /// Of the answer's body, so far.
  int64_t DownloadedBytes() const;

 private:
  struct Transfer;
  std::shared_ptr<Transfer> transfer_;
  Completion<> answered_;
};

}  // namespace engine
