/*
 * Posts the parts that a derived class supplies as one multipart/form-data body. SendAsync asks
 * BuildContent and URI anew on each call. A connection error is thrown to the caller, while
 * another HttpError comes back inside the SendResult.
 */
#include "Sources/game/Server/Login/BaseDotNetJsonRequest.h"

#include "Sources/Common/Network/NetworkExtensions.h"
#include "engine/core/Guid.h"
#include "engine/core/Strings.h"

using namespace engine;

namespace Ortavia::Velodash {

constexpr double timeout = 100;  // seconds

// A blank answer isn't ok either, even though Exception is null then.
bool BaseDotNetJsonRequest::SendResult::IsOk() const { return !IsBlank(ResponseText) && !Exception; }

/// In the name of a part or a file.
static std::string Quoted(const std::string& name) {
  // Keeps a name from ending its quotes or its header line early: a"b is sent as "a%22b".
  return "\"" + Replace(Replace(Replace(name, "\"", "%22"), "\r", "%0D"), "\n", "%0A") + "\"";
}

Task<BaseDotNetJsonRequest::SendResult> BaseDotNetJsonRequest::SendAsync(CancelToken token) {
  const std::string boundary = Guid::New().ToText();
  std::string body;
  for (const Part& part : BuildContent()) {
    body += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + Quoted(part.name);
    if (!part.fileName.empty()) body += "; filename=" + Quoted(part.fileName);
    if (!part.contentType.empty()) body += "\r\nContent-Type: " + part.contentType;
    body += "\r\n\r\n" + part.content + "\r\n";
  }
  auto request = New<HttpRequest>("POST", URI());
  request->SetHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
  // The delimiter with two more dashes at its end closes the form; it is needed even when there
  // are no parts.
  request->SetBody(body + "--" + boundary + "--\r\n");
  request->SetTimeout(timeout);
  logger_->PrintFiltered([&] { return "sending request:\n" + request->Method() + " " + request->Address(); },
                         ILogger::EEnableMode::AnyDebug);
  try {
    co_await request->Send(token);
  } catch (const HttpError& error) {
    if (error.result == HttpResult::ConnectionError) throw;
    co_return SendResult{"", std::current_exception()};
  }
  co_return SendResult{request->Text(), nullptr};
}

}  // namespace Ortavia::Velodash
