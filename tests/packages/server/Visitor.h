// Somebody who talks to a back end without a network in between.
#pragma once

#include <gtest/gtest.h>

#include "engine/json/Value.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/support/TemporaryFolder.h"

namespace server {

using engine::WebServer;
using engine::json::Value;

struct Visitor {
  struct Line : WebServer::Socket {
    void Say(std::string text) override { texts.push_back(std::move(text)); }
    void Close(int, std::string) override { isOpen = false; }
    void Cut() override { isOpen = false; }
    void Stall() override {}
    std::vector<std::string> texts;
    bool isOpen = true;
  };

  static WebServer::Request Request(std::string method, std::string target, std::string body = "",
                                    WebServer::Headers headers = {}) {
    headers.emplace_back("Host", "127.0.0.1:8080");
    return {std::move(method), std::move(target), std::move(body), std::move(headers)};
  }
  static Value Authenticate(Backend& backend, const std::string& credential, const std::string& region = "") {
    const Value body = Value::Object({{"Credential", Value::Object({{"Type", -1}, {"Value", credential}})},
                                      {"App", "com.tarnwick.velodash"},
                                      {"Version", "1.0"},
                                      {"Revision", 0},
                                      {"Platform", "android"}});
    return engine::json::Parse(backend.Answer(Request("POST", region + "/v2/auth/", body.ToText())).body);
  }

  explicit Visitor(Backend& backend) : backend(&backend) {
    backend.Opened(line, Request("GET", "/socket.io/?EIO=4&transport=websocket"));
  }
  Visitor(Backend& backend, const std::string& credential) : Visitor(backend) {
    const Value answer = Authenticate(backend, credential);
    EXPECT_EQ(Ask("login", Value::Object({{"token", answer["Authorization"]["Token"]}}))["Error"].AsText(),
              "ok");
    profile = TakePush("login");
  }
  ~Visitor() { backend->Closed(line, 1000); }

  /// The answer to it, which must be the next "callback".
  Value Ask(const char* event, Value data) {
    data.Set("ID", ++id);
    backend->Received(line, std::string("42[\"") + event + "\"," + data.ToText() + "]");
    const Value answer = TakePush("callback");
    EXPECT_EQ(answer["ID"].IsNull() ? 0 : answer["ID"].AsWhole(), id) << event;
    return answer;
  }
  std::string Tell(const char* event, Value data) { return Ask(event, std::move(data))["Error"].AsText(); }
  std::string Score(int points) { return Tell("ladder_score", Value::Object({{"Data", points}})); }

  /// The oldest event of that name; null when there is none.
  Value TakePush(const std::string& name) {
    for (auto text = line->texts.begin(); text != line->texts.end(); ++text) {
      if (!text->starts_with("42[\"" + name + "\",")) continue;
      const Value event = engine::json::Parse(std::string_view(*text).substr(2));
      line->texts.erase(text);
      return event[1];
    }
    return {};
  }

  Backend* backend;
  std::shared_ptr<Line> line = std::make_shared<Line>();
  int64_t id = 0;
  Value profile;  // as it was at the login
};

}  // namespace server
