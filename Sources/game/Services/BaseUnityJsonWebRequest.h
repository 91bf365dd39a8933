// What all requests have in common that send and get JSON.
#pragma once

#include <optional>

#include "engine/net/HttpRequest.h"
#include "packages/base/Runtime/Serialization/JsonExtensions.h"

namespace Ortavia::Velodash {

/// Who derives from it tries again and again, until HasCancelledOrDisposed.
class BaseUnityJsonWebRequest : public engine::Object {
 public:
  /// Ends all waits. An answer that is under way is still waited for.
  virtual void Dispose();
  bool HasCancelledOrDisposed() const { return hasCancelledOrDisposed_; }

 protected:
  using ILogger = RiruzuraVozav::Base::ILogger;
  using EJsonType = RiruzuraVozav::Base::EJsonType;

  explicit BaseUnityJsonWebRequest(engine::Ref<ILogger> logger,
                                   engine::json::Settings serializerSettings = {},
                                   EJsonType jsonType = EJsonType::General);

  const engine::Ref<ILogger>& Logger() const { return logger_; }
  engine::CancelToken DisposeCancellationToken() const { return disposeSource_.Token(); }

  /// The finished request. Throws HttpError when it failed. An empty place sends no body, and a time-out
  /// below a second is none.
  engine::Task<engine::Ref<engine::HttpRequest>> JsonWebRequestAsync(std::string method, std::string address,
                                                                     engine::Place body, int timeoutMs,
                                                                     int64_t longestAnswer = 64 << 20);

  /// Without a result there is an error.
  template <class T>
  struct Response {
    std::optional<T> result;
    std::string error;
  };
  /// Throws json::Error for a text that is no such thing.
  template <class T>
  Response<T> BaseParseResponse(const engine::HttpRequest& request) const {
    Response<T> response{{}, ErrorIn(request)};
    if (!response.error.empty()) return response;
    response.result = Deserialize<T>(request.Text());
    if (!response.result) response.error = "Incorrect json (failed parse):\n" + request.Text();
    return response;
  }

  /// Empty for nothing.
  std::string Serialize(engine::Place data) const;
  template <class T>
  std::optional<T> Deserialize(const std::string& text) const {
    if (text.empty()) return {};
    return RiruzuraVozav::Base::JsonExtensions::DeserializeFromJson<T>(text, serializerSettings_, jsonType_,
                                                                       true);
  }

  /// A line for an attempt: always for a failure, else for who debugs. Secrets in the answer are masked.
  void TryLogRequest(const engine::Ref<engine::HttpRequest>& request, bool isFailed,
                     bool hidesAnswer = false) const;

  // Both end with Dispose: with Cancelled, or quietly.
  /// Of real time.
  engine::Task<> Delay(int milliseconds, bool throwWhenCancelled);
  /// Until the device has a network.
  engine::Task<> AwaitInetAsync(bool throwWhenCancelled);

 private:
  std::string ErrorIn(const engine::HttpRequest& request) const;
  std::string ClassName() const;

  const engine::Ref<ILogger> logger_;
  const engine::json::Settings serializerSettings_;
  const EJsonType jsonType_;
  engine::CancelSource disposeSource_;
  bool hasCancelledOrDisposed_ = false;
};

}  // namespace Ortavia::Velodash
