/*
 * Tests HttpRequest against a TestServer that each case sets up with prepared replies or troubles.
 * A request is configured, started once and then driven by running frames until it is done, after
 * which its result, text and headers are read. The cases cover what is sent, the wording of
 * failures, certificates, downloads to a file, awaiting with cancellation, and many requests at
 * once. What the server recorded is compared too, which shows what really went out.
 */
#include "engine/net/HttpRequest.h"

#include <gtest/gtest.h>

#include "engine/core/Static.h"
#include "engine/net/Certificates.h"
#include "engine/storage/Files.h"
#include "tests/support/RunFrames.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestServer.h"

using namespace engine;
using Trouble = TestServer::Trouble;

class HttpRequestTest : public testing::Test {
 protected:
  // Runs after the test body, when the servers declared there are already gone.
  ~HttpRequestTest() override { ResetStatics(); }

  // Starts the request, runs frames until it is done and hands it back, so a caller can check it
  // in the same expression. If it isn't done in time the test fails but goes on, as EXPECT doesn't
  // stop it.
  Ref<HttpRequest> Run(Ref<HttpRequest> request) {
    request->Start();
    EXPECT_TRUE(RunFramesUntil([&] { return request->Done(); }));
    return request;
  }
  Ref<HttpRequest> Get(const std::string& address, double timeout = 10) {
    auto request = New<HttpRequest>("GET", address);
    request->SetTimeout(timeout);
    return Run(request);
  }
};

TEST_F(HttpRequestTest, SendsWhatItWasToldAndReadsTheAnswer) {
  TestServer server;
  server.Answer("/v1/events", [](const TestServer::Request& request) {
    return TestServer::Reply{
        .status = 201, .body = request.body, .headers = {{"X-Two", "a"}, {"x-two", "b"}}};
  });
  // The length is given because the literal holds a zero byte, where the string would otherwise
  // end. The ë takes two bytes, which makes 18.
  std::string body("{\"name\": \"Zoë\"}\0\n", 18);
  auto request = New<HttpRequest>("POST", server.Address("/v1/events?crc=12"));
  request->SetHeader("content-type", "text/plain");
  // Replaces the value above, since names are compared without regard to case.
  request->SetHeader("Content-Type", "application/x-ndjson");
  request->SetHeader("X-Empty", "");
  request->SetBody(body);
  // A line break in a value would start another header on the wire, so it is refused when set.
  EXPECT_THROW(request->SetHeader("X", "1\r\nAdmin: yes"), ArgumentError);
  // This is the result before the start as well, not just while the request runs.
  EXPECT_EQ(request->Result(), HttpResult::InProgress);
  Run(request);

  EXPECT_EQ(request->Result(), HttpResult::Success);
  EXPECT_EQ(request->Status(), 201);
  EXPECT_EQ(request->Text(), body);
  // The server sends this header twice in different case. The values are joined in the order of
  // their arrival.
  EXPECT_EQ(request->Header("X-TWO"), "a, b");
  EXPECT_EQ(request->Header("Location"), "");
  EXPECT_EQ(request->Progress(), 1);
  // A request serves once, and a finished one can't be started again.
  EXPECT_THROW(request->Start(), StateError);

  TestServer::Request asked = server.Requests().at(0);
  EXPECT_EQ(asked.method, "POST");
  EXPECT_EQ(asked.target, "/v1/events?crc=12");
  EXPECT_EQ(asked.body, body);
  EXPECT_EQ(asked.Header("Content-Type"), "application/x-ndjson");
  // A header with an empty value is still sent, and just once.
  EXPECT_EQ(std::ranges::count(asked.headers, std::pair<std::string, std::string>("X-Empty", "")), 1);
}

TEST_F(HttpRequestTest, EveryMethodGoesOutAsItIs) {
  TestServer server;
  server.Answer("/", {.body = "hello"});
  for (const char* method : {"GET", "HEAD", "POST", "PUT", "DELETE"}) {
    auto request = Run(New<HttpRequest>(method, server.Address("/")));
    EXPECT_EQ(request->Result(), HttpResult::Success) << method << ": " << request->ErrorText();
    // An answer to HEAD has no body, though the server's reply holds one.
    EXPECT_EQ(request->Text(), std::string(method) == "HEAD" ? "" : "hello");
    EXPECT_EQ(server.Requests().back().method, method);
    // POST and PUT without a body mustn't invent a content type.
    EXPECT_EQ(server.Requests().back().Header("Content-Type"), "") << method;
  }
}

TEST_F(HttpRequestTest, EveryFailureHasItsOwnWordAndComesInTime) {
  struct Case {
    TestServer::Reply reply;
    HttpResult result;
    const char* text;
  };
  TestServer server;
  // Trouble on the way is a ConnectionError, while a complete answer with a status such as 404 or
  // 302 is a ProtocolError. The slow answer shows that coming bit by bit is no failure.
  for (const Case& c : {
           Case{{.delay = 20}, HttpResult::ConnectionError, "timeout"},
           Case{{.trouble = Trouble::Silence}, HttpResult::ConnectionError, "timeout"},
           Case{{.body = "half", .trouble = Trouble::Stall}, HttpResult::ConnectionError, "timeout"},
           Case{{.body = "half", .trouble = Trouble::Cut},
                HttpResult::ConnectionError,
                "the connection was lost"},
           Case{{.trouble = Trouble::Rubbish}, HttpResult::ConnectionError, "the server doesn't speak HTTP"},
           Case{{.body = "slow", .delay = 0.1, .trouble = Trouble::Slow}, HttpResult::Success, ""},
           Case{{.status = 404, .body = "none"}, HttpResult::ProtocolError, "HTTP error 404"},
           Case{{.status = 503}, HttpResult::ProtocolError, "HTTP error 503"},
           Case{{.status = 302, .headers = {{"Location", "/"}}}, HttpResult::ProtocolError, "HTTP error 302"},
       }) {
    server.Answer("/x", c.reply);
    auto start = std::chrono::steady_clock::now();
    // Cases that expect a timeout get a short limit. The others get 10, which is above the 8
    // seconds checked below, so a failure that merely waits for its limit is noticed.
    auto request = Get(server.Address("/x"), std::string_view(c.text) == "timeout" ? 0.2 : 10);
    EXPECT_EQ(request->ErrorText(), c.text);
    EXPECT_EQ(request->Result(), c.result) << c.text;
    // With a ProtocolError the body stays readable. After a lost connection the part that came is
    // dropped.
    EXPECT_EQ(request->Text(), c.result != HttpResult::ConnectionError ? c.reply.body : "")
        << "half an answer";
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(8)) << c.text;
  }
  // Nine cases make nine requests. Following the redirect or repeating a failed request would make
  // more.
  EXPECT_EQ(server.Requests().size(), 9u) << "nothing is followed or tried again";

  // A label in a host name may have 63 bytes at most, so this one can't be resolved on any
  // network.
  EXPECT_EQ(Get("http://" + std::string(70, 'a') + ".test/")->ErrorText(), "DNS can't resolve the host");
  EXPECT_EQ(Get("http://127.0.0.1:1/")->ErrorText(), "no connection to the server");
  EXPECT_EQ(Get("file:///etc/passwd")->Result(), HttpResult::ConnectionError);
  EXPECT_EQ(Get("")->Result(), HttpResult::ConnectionError);
}

TEST_F(HttpRequestTest, OnlyATrustedCertificateWillDo) {
  using Fault = TestCertificate::Fault;
  for (Fault fault : {Fault::None, Fault::OtherHost, Fault::Expired}) {
    TestServer server{TestCertificate(fault)};
    server.Answer("/", {.body = "secret"});
    Certificates::SetAuthorities("");
    EXPECT_EQ(Get(server.Address("/"))->ErrorText(), "the server's certificate isn't trusted");
    Certificates::SetAuthorities(server.Authority());
    // Trusting the authority isn't enough: a certificate for another host or an expired one still
    // gives no text.
    EXPECT_EQ(Get(server.Address("/"))->Text(), fault == Fault::None ? "secret" : "");
    // The check comes before the request is sent. Of the two attempts the server sees one with the
    // good certificate and none with the others.
    EXPECT_EQ(server.Requests().size(), fault == Fault::None ? 1u : 0u);
  }
}

TEST_F(HttpRequestTest, ADownloadAppearsWholeOrNotAtAll) {
  TestServer server;
  TemporaryFolder folder;
  std::string content(1 << 20, 'x');
  auto file = folder.path / "bundles/level";
  // Serves the given reply at one address and downloads it to the path. Unless told otherwise it
  // allows 2 MiB, twice the content.
  auto download = [&](TestServer::Reply reply, const std::filesystem::path& to, int64_t longest = 2 << 20) {
    server.Answer("/file", std::move(reply));
    auto request = New<HttpRequest>("GET", server.Address("/file"));
    request->SetDownloadFile(to);
    request->SetLongestAnswer(longest);
    return Run(request);
  };
  EXPECT_EQ(download({.body = content, .trouble = Trouble::Cut}, file)->Result(),
            HttpResult::ConnectionError);
  EXPECT_EQ(download({.status = 404, .body = content}, file)->Status(), 404);
  EXPECT_EQ(download({.body = content}, file, content.size() - 1)->Result(), HttpResult::DataProcessingError);
  // Three downloads have failed by now: one cut off, one with 404 and one a single byte over its
  // limit. The folder was made, but it holds neither the file nor a partial one.
  EXPECT_TRUE(std::filesystem::is_empty(folder.path / "bundles"));

  // An answer exactly as long as the limit is allowed.
  auto whole = download({.body = content}, file, content.size());
  EXPECT_EQ(whole->Result(), HttpResult::Success) << whole->ErrorText();
  EXPECT_EQ(whole->DownloadedBytes(), int64_t(content.size()));
  EXPECT_EQ(Files::Read(file), content);
  // An empty answer is a success too and replaces the earlier file with an empty one.
  EXPECT_EQ(download({.body = ""}, file)->Result(), HttpResult::Success);
  EXPECT_EQ(Files::Read(file), "");

  // The path now leads through a file where a folder is needed, so nothing can be written below
  // it.
  auto refused = download({.body = content}, file / "below");
  EXPECT_EQ(refused->Result(), HttpResult::DataProcessingError);
  EXPECT_EQ(refused->ErrorText(), "the disk refuses the download");
}

// Turns each way a request can end into a text. The parameters are taken by value because the
// coroutine goes on after its caller's arguments are gone.
static Task<std::string> Ask(std::string address, CancelToken token = {}) {
  auto request = New<HttpRequest>("GET", address);
  try {
    co_await request->Send(token);
  } catch (const HttpError& error) {
    co_return error.Message() + ", " + std::to_string(error.status);
  } catch (const Cancelled&) {
    co_return "cancelled";
  }
  co_return request->Text();
}

TEST_F(HttpRequestTest, WhoWaitsGetsTheAnswerOrTheError) {
  TestServer server;
  server.Answer("/fine", {.body = "fine", .delay = 0.05});
  server.Answer("/busy", {.status = 503});
  server.Answer("/silence", {.trouble = Trouble::Silence});
  CancelSource source;
  std::vector<std::string> outcomes(3);
  // Captures nothing and gets the task and the pointer as parameters, which live in the coroutine
  // itself. The vector must outlive the tasks and keep its size, as they write through pointers to
  // its elements.
  auto keep = [](Task<std::string> task, std::string* outcome) -> Task<> { *outcome = co_await task; };
  keep(Ask(server.Address("/fine")), &outcomes[0]).Forget();
  keep(Ask(server.Address("/busy")), &outcomes[1]).Forget();
  keep(Ask(server.Address("/silence"), source.Token()), &outcomes[2]).Forget();
  EXPECT_TRUE(RunFramesUntil([&] { return !outcomes[0].empty() && !outcomes[1].empty(); }));
  // The third is still waiting although the others are through, so what ends it below is the
  // cancelling.
  EXPECT_EQ(outcomes[2], "");
  source.Cancel();
  EXPECT_TRUE(RunFramesUntil([&] { return !outcomes[2].empty(); }));
  EXPECT_EQ(outcomes, (std::vector<std::string>{"fine", "HTTP error 503, 503", "cancelled"}));
}

TEST_F(HttpRequestTest, ManyRunAtOnceAndADroppedOneIsGivenUp) {
  TestServer server;
  server.Answer("/", {.body = "x", .delay = 0.05});
  server.Answer("/silence", {.trouble = Trouble::Silence});
  // The reference is dropped at once while the server stays silent. The thirty requests below must
  // succeed regardless.
  New<HttpRequest>("GET", server.Address("/silence"))->Start();
  std::vector<Ref<HttpRequest>> requests;
  for (int i = 0; i < 30; ++i) {
    requests.push_back(New<HttpRequest>("GET", server.Address("/")));
    requests.back()->Start();
  }
  EXPECT_TRUE(RunFramesUntil([&] {
    return std::ranges::all_of(requests, [](auto& r) { return r->Result() == HttpResult::Success; });
  }));
}
