/*
 * Runs the game's server as a program of its own. Serve turns the arguments into options, puts a
 * Backend behind a WebServer and then sleeps until SIGINT or SIGTERM. A std::exception on the way
 * ends up in main, which prints it and returns 1.
 */
#include <signal.h>

#include <cstdio>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/storage/Files.h"
#include "packages/server/Runtime/Backend.h"

using namespace engine;

constexpr const char* usage =
    "usage: velodash-server [--data FOLDER] [--port 8080] [--address 0.0.0.0 --certificate FILE --key FILE]\n"
    "Serves players of Velodash until it is ended. docs/server.md tells more.\n";

static void Serve(int count, char** arguments) {
  server::Backend::Options options = server::Backend::UsualOptions();
  WebServer::Options web{.port = 8080};
  for (int i = 1; i < count; i += 2) {
    const std::string name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    // Options come in pairs, so a last one without its value, as in a lone "--port", ends here
    // too.
    if (value.empty()) throw ArgumentError(usage);
    if (name == "--data") {
      options.data = value;
    } else if (name == "--address") {
      web.address = value == "localhost" ? "127.0.0.1" : value;
    } else if (name == "--port") {
      const std::optional<uint16_t> port = TryParse<uint16_t>(value);
      if (!port) throw ArgumentError("no port: " + value);
      web.port = *port;
    } else if (name == "--certificate") {
      web.certificate = Files::Read(value);
    } else if (name == "--key") {
      web.key = Files::Read(value);
    } else {
      throw ArgumentError(usage);
    }
  }
  const bool isOpen = !web.address.starts_with("127.") && web.address != "::1";
  if (isOpen && web.certificate.empty()) {
    throw ArgumentError("Others may listen in on the way to " + web.address +
                        ": that needs --certificate and --key.");
  }

  sigset_t ends;
  sigemptyset(&ends);
  for (int signal : {SIGINT, SIGTERM}) sigaddset(&ends, signal);
  // Blocked before the server starts, because new threads inherit the mask. Otherwise a signal
  // could end the process from one of them instead of waking sigwait.
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  server::Backend backend(options);
  // Declared after the backend that it calls, and so destroyed before it.
  WebServer server(backend, web);
  server.Run([&] { backend.Prepare(); });
  std::printf("Players reach it at %s\n", server.Address().c_str());
  // Into a pipe or file the line would otherwise stay in the buffer during the wait below.
  std::fflush(stdout);
  int signal = 0;
  sigwait(&ends, &signal);
}

int main(int count, char** arguments) {
  PrintLogFrom(LogLevel::Information);
  try {
    Serve(count, arguments);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
