#include "Sources/Common/Network/OwnBackend.h"

#include "Sources/Common/Network/BackendHosts.h"
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/Time.h"
#include "engine/net/WebServer.h"
#include "engine/storage/Folders.h"
#include "packages/server/Runtime/Backend.h"

namespace Ortavia {

namespace {

struct Running {
  server::Backend backend{{
      .data = engine::Folders::Data().string() + "-server",
      .content = engine::Folders::Content(),
      .now = [] { return engine::Time::UtcNow().UnixSeconds(); },
      .country = server::Backend::CountryOfMachine(),
  }};
  engine::WebServer web{backend, {}};
};
engine::Static<std::unique_ptr<Running>> running;

}  // namespace

void OwnBackend::Start() {
  if (*running || !BackendHosts::Current()->time.empty()) return;
  try {
    *running = std::make_unique<Running>();
  } catch (const engine::WebServerError& error) {
    engine::LogWarning("the game plays without a back end: " + error.Message());
    return;
  }
  (*running)->web.Run([&backend = (*running)->backend] { backend.Prepare(); });
}

std::string OwnBackend::Address() { return *running ? (*running)->web.Address() : ""; }

}  // namespace Ortavia
