// What all requests have in common that send a form with files.
#pragma once

#include <optional>
#include <string>

#include "engine/json/General.h"
#include "engine/net/HttpRequest.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class BaseDotNetJsonRequest : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;

  struct SendResult {
    std::string ResponseText;
    std::exception_ptr Exception;  // why there is no answer

    bool IsOk() const;
    /// None without an answer. Throws json::Error for one that is no such thing.
    template <class T>
    std::optional<T> TryGetResponseClass() const {
      if (!IsOk()) return {};
      return engine::json::Read<T>(ResponseText);
    }
  };

  /// A status that is no success gives a result with the error. Throws HttpError when there is no answer at
  /// all, and Cancelled.
  engine::Task<SendResult> SendAsync(engine::CancelToken token = {});

 protected:
  explicit BaseDotNetJsonRequest(engine::Ref<ILogger> logger) : logger_(std::move(logger)) {}

  struct Part {
    std::string name, content;
    std::string fileName = "", contentType = "";  // of a file
  };
  virtual std::string URI() const = 0;
  virtual std::vector<Part> BuildContent() const = 0;

 private:
  const engine::Ref<ILogger> logger_;
};

}  // namespace Ortavia::Velodash
