/*
 * Sends one HTTP request through libcurl and brings its answer back to the main thread. The
 * setters fill a Transfer shared with the network's thread; Start hands it over, and since that
 * thread reads it without a lock, the setters belong before Start. There Prepare sets up the
 * handle, Receive gathers the body, and Finish judges the outcome and posts the answer, which
 * lands in the request if that still exists and isn't done. Cancel settles the request at once and
 * leaves the transfer to be dropped by the network's loop.
 */
#include "engine/net/HttpRequest.h"

#include "engine/net/Answers.h"
#include "engine/net/Certificates.h"
#include "engine/net/Network.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Wait.h"

namespace engine {

HttpError::HttpError(HttpResult r, int s, std::string message)
    : Error(std::move(message)), result(r), status(s) {}

/// The request as the network's thread has it. The first part doesn't change while it runs.
struct HttpRequest::Transfer : NetworkJob {
  // Weak, so a running transfer doesn't keep a request alive that nobody else holds.
  Weak<HttpRequest> owner;
  std::string method, address, body, authorities;
  std::vector<std::pair<std::string, std::string>> headers;
  double timeout = 0;
  std::filesystem::path file;
  std::optional<int64_t> longestAnswer;

  std::atomic<int64_t> received = 0, expected = 0;

  ~Transfer() override { curl_slist_free_all(headerLines); }
  void Prepare(CURL* curl) override;
  bool Finish(CURL* curl, CURLcode result) override;

 private:
  bool Receive(std::string_view bytes);
  void Judge(CURLcode result);
  template <class F>
  bool Store(F store);
  bool Fail(HttpResult result, std::string text);

  CURL* curl = nullptr;
  curl_slist* headerLines = nullptr;
  std::optional<FileWriter> writer;
  Answer answer;
};

void HttpRequest::Transfer::Prepare(CURL* easy) {
  curl = easy;
  Network::SetUp(curl, address, authorities, timeout);
  if (method == "HEAD") {
    curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
  } else if (method != "GET" || !body.empty()) {
    // curl points to the body instead of copying it, so it mustn't change while this runs; with
    // the size given apart, zero bytes are sent too.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.size()));
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body.data());
    // POSTFIELDS alone would send a POST; this names the wanted method, such as PUT, or GET with a
    // body.
    curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, method.c_str());
  }

  auto add = [&](const std::string& line) { headerLines = curl_slist_append(headerLines, line.c_str()); };
  add("Content-Type:");  // without this, curl names one for every body
  add("Expect:");        // and asks beforehand whether a long one is welcome
  // To curl, "X-Note:" means to leave that header out, while "X-Note;" sends it with an empty
  // value.
  for (const auto& [name, value] : headers) add(name + (value.empty() ? ";" : ": " + value));
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headerLines);

  auto receive = +[](const char* bytes, size_t, size_t count, void* self) {
    return static_cast<Transfer*>(self)->Receive({bytes, count}) ? count : CURL_WRITEFUNC_ERROR;
  };
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
}

bool HttpRequest::Transfer::Receive(std::string_view bytes) {
  curl_off_t length = 0;
  curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
  expected = length;
  received += bytes.size();
  int64_t longest = longestAnswer.value_or(file.empty() ? 64 << 20 : std::numeric_limits<int64_t>::max());
  // The announced length counts too, so too long an answer is refused at its first piece: with a
  // limit of 1000, 5000 announced and 100 received, 5000 decides. An unknown length is -1, and
  // then the bytes received decide.
  if (std::max<int64_t>(received, length) > longest) {
    return Fail(HttpResult::DataProcessingError, "the answer is longer than allowed");
  }
  if (file.empty()) {
    answer.text += bytes;
    return true;
  }
  return Store([&] {
    if (!writer) writer.emplace(file);
    writer->Write(bytes);
  });
}

bool HttpRequest::Transfer::Finish(CURL*, CURLcode result) {
  long status = 0;
  curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
  answer.status = int(status);
  for (curl_header* header = nullptr; (header = curl_easy_nextheader(curl, CURLH_HEADER, -1, header));) {
    answer.headers.emplace_back(header->name, header->value);
  }
  Judge(result);
  writer.reset();
  // Runs on the main thread. A request cancelled meanwhile keeps its own result, and one that is
  // gone gets nothing.
  Answers::Post([weak = owner, answer = std::move(answer)] {
    Ref<HttpRequest> request = weak.Lock();
    if (request && !request->Done()) request->answer_ = answer;
  });
  return false;
}

void HttpRequest::Transfer::Judge(CURLcode result) {
  if (result != CURLE_OK) {
    answer.text.clear();  // half an answer is none
    // When Receive itself stopped the transfer, curl reports a mere write error; the reason that
    // Fail noted before then stands.
    if (answer.result == HttpResult::InProgress) Fail(HttpResult::ConnectionError, Network::Explain(result));
  } else if (answer.status < 200 || answer.status > 299) {
    Fail(HttpResult::ProtocolError, "HTTP error " + std::to_string(answer.status));
  } else if (file.empty() || Store([&] {
               if (!writer) writer.emplace(file);  // an empty answer
               // When this throws a FileError, Store has noted the failure through Fail, and the
               // success below is skipped.
               writer->Finish();
             })) {
    answer.result = HttpResult::Success;
  }
}

template <class F>
bool HttpRequest::Transfer::Store(F store) {
  try {
    store();
    return true;
  } catch (const FileError&) {
    return Fail(HttpResult::DataProcessingError, "the disk refuses the download");
  }
}

bool HttpRequest::Transfer::Fail(HttpResult result, std::string text) {
  answer.result = result;
  answer.error = std::move(text);
  return false;
}

HttpRequest::HttpRequest(std::string method, std::string address) : transfer_(std::make_shared<Transfer>()) {
  transfer_->method = std::move(method);
  transfer_->address = std::move(address);
}
HttpRequest::~HttpRequest() { Cancel(); }

void HttpRequest::SetHeader(std::string name, std::string value) {
  // A line break would start another header, and a zero byte would cut the line short in c_str().
  // The 3 is needed since the literal would otherwise end before its zero.
  if ((name + value).find_first_of(std::string_view("\r\n\0", 3)) != name.npos) {
    throw ArgumentError("a header has one line");
  }
  auto& headers = transfer_->headers;
  std::erase_if(headers,
                [&](const auto& header) { return curl_strequal(header.first.c_str(), name.c_str()); });
  headers.emplace_back(std::move(name), std::move(value));
}
void HttpRequest::SetBody(std::string bytes) { transfer_->body = std::move(bytes); }
void HttpRequest::SetTimeout(double seconds) { transfer_->timeout = seconds; }
void HttpRequest::SetDownloadFile(std::filesystem::path file) { transfer_->file = std::move(file); }
void HttpRequest::SetLongestAnswer(int64_t bytes) { transfer_->longestAnswer = bytes; }

const std::string& HttpRequest::Method() const { return transfer_->method; }
const std::string& HttpRequest::Address() const { return transfer_->address; }
const std::vector<std::pair<std::string, std::string>>& HttpRequest::Headers() const {
  return transfer_->headers;
}
const std::string& HttpRequest::Body() const { return transfer_->body; }

void HttpRequest::Start() {
  if (started_) throw StateError("a request is sent once");
  started_ = true;
  transfer_->owner = this;
  transfer_->authorities = Certificates::Authorities();
  Network::Start(transfer_);
}

Task<> HttpRequest::Send(CancelToken token) {
  Start();
  try {
    co_await Until([this] { return Done(); }, token);
  } catch (const Cancelled&) {
    Cancel();
    throw;
  }
  // Cancel() was called from elsewhere while this waited: thrown as Cancelled, not as the
  // ConnectionError that it left in the answer.
  if (cancelled_) throw Cancelled();
  if (Result() != HttpResult::Success) throw HttpError(Result(), Status(), ErrorText());
}

void HttpRequest::Cancel() {
  if (!started_ || Done()) return;
  cancelled_ = true;
  answer_.result = HttpResult::ConnectionError;
  answer_.error = "cancelled";
  // Set before the wake-up, or the loop could look, find nothing and sleep on.
  transfer_->givenUp = true;
  Network::Wake();
}

std::string HttpRequest::Header(std::string_view name) const {
  std::string joined;
  for (const auto& [key, value] : answer_.headers) {
    if (curl_strequal(key.c_str(), std::string(name).c_str())) joined += (joined.empty() ? "" : ", ") + value;
  }
  return joined;
}

int64_t HttpRequest::DownloadedBytes() const { return transfer_->received; }
float HttpRequest::Progress() const {
  int64_t expected = transfer_->expected;
  // 0 before the first piece and -1 for an unknown length both give 0; 50 bytes of 200 give 0.25.
  return expected > 0 ? float(double(transfer_->received) / double(expected)) : 0;
}

}  // namespace engine
