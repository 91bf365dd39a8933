/*
 * Describes a failed asset load at length and writes long texts to the log in pieces.
 * AddressablesLoadAsync waits for the load, has Report gather key, type, errors and locations, and
 * sends the text through LogErrorChunked. Both chunked loggers leave the cutting to LogChunked and
 * differ in where the pieces go.
 */
#include "Sources/Common/HelpersAndExtensions/AsyncExtensions.h"

#include "engine/core/Format.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Format;

namespace Sources::Common::HelpersAndExtensions {

// In bytes, not characters. The "[CHUNK n] " prefix comes on top of it.
constexpr size_t MaxLogChunkSize = 3500;

static void AppendLocation(std::string& text, const engine::AssetLocation& location,
                           const std::string& indent) {
  text += indent + "InternalId: " + location.source + "\n";
  text += indent + "ProviderId: " + location.provider + "\n";
  text += indent + "PrimaryKey: " + location.address + "\n";
  text += indent + "ResourceType: " + location.type + "\n";
  text += Format("{0}HasDependencies: {1}\n", indent, !location.dependencies.empty());
  text += Format("{0}DependencyCount: {1}\n", indent, location.dependencies.size());
  for (size_t i = 0; i < location.dependencies.size(); ++i) {
    text += Format("{0}Dependency[{1}]:\n", indent, i);
    // Dependencies are locations themselves, so each is written the same way, two spaces further
    // in.
    AppendLocation(text, location.dependencies[i], indent + "  ");
  }
}

// Meant for a load that has ended in failure: status and isDone are fixed words, not read from a
// handle.
std::string AsyncExtensions::Report(const std::string& key, const engine::TypeInfo& type, float progress,
                                    std::exception_ptr error) {
  std::string text = "Failed to load Addressable asset\nkey: " + key +
                     "\ntype: " + std::string(type.fullName) + "\nstatus: Failed\nisDone: True\n" +
                     Format("percentComplete: {0}\n", progress) + "debugName: " + key + "\n";
  text += error ? "OperationException chain:\n" : "OperationException: <null>\n";
  // Follows the inner errors from the outermost, numbered 0, down to the one that has none inside.
  for (int depth = 0; error; ++depth) {
    engine::ErrorInfo info(error);
    text += Format("[{0}] {1}: {2}\n", depth, info.fullTypeName, info.message) + info.Stack() + "\n";
    error = info.inner;
  }
  text += "Resource locations:\n";
  std::vector<engine::AssetLocation> locations = engine::Assets::Locate(key);
  for (size_t i = 0; i < locations.size(); ++i) {
    text += Format("  Location[{0}]:\n", i);
    AppendLocation(text, locations[i], "    ");
  }
  return text;
}

void AsyncExtensions::LogErrorChunked(const engine::Ref<ILogger>& logger, const std::string& message) {
  LogChunked(message, [&](const std::string& piece) {
    // Without a logger of its own, the error goes to the general log.
    logger ? logger->Error(piece) : RiruzuraVozav::Base::Log::Error(piece);
  });
}
void AsyncExtensions::LogDebugChunked(const std::string& message) {
  LogChunked(message, [](const std::string& piece) { engine::LogInfo(piece); });
}

void AsyncExtensions::LogChunked(const std::string& message,
                                 const std::function<void(const std::string&)>& logAction) {
  if (message.empty()) return;
  // A text that fits goes out whole and without a number; an empty one isn't logged at all.
  if (message.size() <= MaxLogChunkSize) return logAction(message);
  size_t from = 0;
  for (int piece = 0; from < message.size(); ++piece) {
    // 8000 bytes of plain ASCII give pieces of 3500, 3500 and 1000, numbered 0 to 2. In UTF-8 the
    // cut moves back to the first byte of a character, and the next piece starts there.
    size_t to = std::min(from + MaxLogChunkSize, message.size());
    while (to < message.size() && (message[to] & 0xC0) == 0x80) --to;  // not inside a character
    logAction(Format("[CHUNK {0}] ", piece) + message.substr(from, to - from));
    from = to;
  }
}

}  // namespace Sources::Common::HelpersAndExtensions
