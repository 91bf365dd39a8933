/*
 * Races one AuthenticationRequest for each configured host and keeps one successful answer.
 * ConnectAsync starts them all, sleeps until one holds a result, cancels the others through the
 * shared race source, and then fills the fields behind ConnectedHost and AttemptsPerformed, so
 * read those two only after it has returned.
 */
#include "Sources/game/Server/Login/AuthenticationProcess.h"

#include <algorithm>

#include "engine/tasks/Wait.h"

using namespace engine;
using VQ::Remote::CombinedAuthorizationData;

namespace Ortavia::Velodash {

Task<std::optional<CombinedAuthorizationData>> AuthenticationProcess::ConnectAsync(
    AuthenticationRequest::AuthenticationData data, CancelToken token) {
  CancelSource race({token});
  std::vector<Ref<AuthenticationRequest>> requests;
  for (const HostInfo& host : _settings.Hosts) {
    requests.push_back(
        New<AuthenticationRequest>(host, _settings.TimeoutMs, _settings.RetryDelayMs, _logger));
    requests.back()->Send(data, race.Token()).Forget();
  }

  auto hasAnswer = [](const Ref<AuthenticationRequest>& request) { return request->Result().has_value(); };
  if (!requests.empty()) {
    co_await Until([&] { return std::ranges::any_of(requests, hasAnswer); }, token);
  }
  race.Cancel();

  for (const auto& request : requests) {
    attemptsPerformed_ = std::max(attemptsPerformed_, request->AttemptsPerformed());
  }
  // Goes in the order of Hosts, so when two hosts have answered by now, the one listed earlier
  // wins.
  const auto winner = std::ranges::find_if(requests, hasAnswer);
  if (winner == requests.end()) {
    _logger->Error("Authentication failed on all hosts.");
    co_return std::nullopt;
  }
  connectedHost_ = (*winner)->Host();
  _logger->PrintFiltered(
      [&] { return "Authentication succeeded on " + connectedHost_->Code + " " + connectedHost_->Url; },
      ILogger::EEnableMode::AnyDebug);
  co_return (*winner)->Result();
}

bool DeviceIdValidator::Validate(const std::string& id) {
  // "000-000" fails, while "00a0" passes at the 'a'. Bytes from 0x80 up count too, so ids in UTF-8
  // letters pass.
  return std::ranges::any_of(id, [](unsigned char c) { return (c != '0' && std::isalnum(c)) || c >= 0x80; });
}

}  // namespace Ortavia::Velodash
