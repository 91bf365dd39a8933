// The whole game before a back end of its own, with a network in between that may fail.
#pragma once

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "engine/core/Format.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Preferences.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/driver/Driver.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/TestServer.h"

namespace Ortavia::Velodash {

/// The server knows the device, whatever becomes of the saves on it.
class OnlineGame : public engine::Driver {
 public:
  explicit OnlineGame(Options options = {.firstScene = "Startup"}) : Driver(std::move(options)) { Connect(); }

  /// As the next start of the game finds it.
  void Restart(bool savesAreLost = false) {
    End();
    StartAgain(savesAreLost);
  }
  /// The same after the system has thrown the game out.
  void KillAndRestart() {
    listener_ = nullptr;
    Kill();
    StartAgain(false);
  }
  /// Before the first frame: somebody who has completed so many levels.
  static void Play(int levels) {
    engine::Preferences::SetText(
        "PlayerProfile",
        engine::Format(R"({{"m_PlayedLevelsCount":{0},"m_PlayedLevelsMainCount":{0}}})", levels));
  }
  void WaitForLogin() {
    WaitUntil([] { return The::UserLoginService() && The::UserLoginService()->HasCompletedLogin(); },
              "the login", 30);
  }
  void WaitForStatus(const std::string& status) {
    WaitUntil([&] { return statuses.ends_with(status + " "); }, status, 30);
  }
  /// As if another game had sent it.
  void SendSave(const std::string& packed) {
    auto save = engine::New<VQ::Remote::PlayerSaveModel>();
    save->Save = packed;
    engine::Task<engine::Ref<VQ::Remote::RemoteModel>> answer =
        The::UserLoginService()->Ask(VQ::Remote::RemoteEventName::player_save, save);
    WaitUntil([&] { return answer.Done(); }, "the answer");
  }
  int SavesSent() const {
    int sent = 0;
    for (const std::string& text : server.Texts()) sent += text.starts_with(R"(42["player_save")");
    return sent;
  }
  static int Levels() { return The::PlayedLevels() ? The::PlayedLevels()->CompletedLevelsCount() : 0; }

  std::string statuses;
  std::atomic<int64_t> serverIsAhead = 0;  // seconds

 private:
  void StartAgain(bool savesAreLost) {
    Start();
    if (savesAreLost) engine::Preferences::DeleteAll();
    Connect();
  }
  void Connect() {
    BackendHosts::Current()->time = server.Address("");
    statuses.clear();
    listener_ = engine::New<engine::Object>();
    The::AccountEvents()->CloudSaveStatusChanged +=
        {listener_, [this](const std::string& status) { statuses += status + " "; }};
  }
  void End() {
    listener_ = nullptr;
    Driver::End();
  }

  TemporaryFolder folder_;
  server::Backend backend_{{.data = folder_.path,
                            .content = engine::Folders::Content(),
                            .levels = engine::Folders::Made() / "Bundles",
                            .now = [this] { return int64_t(std::time(nullptr)) + serverIsAhead; }}};
  engine::Ref<engine::Object> listener_;

 public:
  TestServer server{backend_};
};

}  // namespace Ortavia::Velodash
