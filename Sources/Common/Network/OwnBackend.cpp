#include "Sources/Common/Network/OwnBackend.h"

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/Time.h"
#include "engine/net/WebServer.h"
#include "packages/server/Runtime/Backend.h"

namespace Ortavia {

namespace {

server::Backend::Options ByTheGamesClock() {
  server::Backend::Options options = server::Backend::UsualOptions();
  options.now = [] { return engine::Time::UtcNow().UnixSeconds(); };
  return options;
}

struct Running {
  server::Backend backend{ByTheGamesClock()};
  // It shares files and memory with the game.
  engine::WebServer web{backend, {.mostConnections = 100, .mostMemory = 64 << 20}};
};
engine::Static<std::unique_ptr<Running>> running;

void LogTime() {
  const engine::DateTime time = UnixTimeProvider::Instance()->DateTime();
  engine::LogInfo("The server's time is " + time.ToText("yyyy-MM-dd HH:mm:ss"));
}

}  // namespace

void OwnBackend::Start() {
  if (*running || !BackendHosts::Current()->time.empty()) return;
  try {
    *running = std::make_unique<Running>();
  } catch (const engine::WebServerError& error) {
    engine::LogWarning("the game plays without a back end: " + error.Message());
    return;
  }
  UnixTimeProvider::Instance()->OnTimeReceived().Subscribe<&LogTime>();
  (*running)->web.Run([&backend = (*running)->backend] { backend.Prepare(); });
}

std::string OwnBackend::Address() { return *running ? (*running)->web.Address() : ""; }

}  // namespace Ortavia
