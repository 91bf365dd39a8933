/*
 * Takes batches of events into an SQLite table and uploaded files into a folder, and hands those
 * files out again. A batch is unpacked where needed, cut into lines and stored in one transaction.
 * A file is cut out of its form and written under a new GUID, and the answer carries the address
 * whose last part Upload accepts as a name. Both stores are pruned when something arrives, the
 * table by ids and the folder by number and size of files.
 */
#include "packages/server/Runtime/Reports.h"

#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/storage/Files.h"
#include "engine/storage/Gzip.h"

namespace server {

namespace fs = std::filesystem;
using engine::json::Value;
using Reply = engine::WebServer::Reply;
using Request = engine::WebServer::Request;

constexpr size_t longestBatch = 8 << 20, longestEvent = 64 << 10;  // bytes
constexpr int mostLines = 5000, mostUseless = 100;                 // of a batch
constexpr int mostEvents = 50'000;
constexpr size_t mostUploads = 100, mostUploaded = 256 << 20;  // bytes

// The UNIQUE constraint is what lets TakeEvents drop repeats with INSERT OR IGNORE; without it a
// batch sent twice would be stored twice.
Reports::Reports(const fs::path& folder) : uploads_(folder / "uploads"), database_(folder / "events.db") {
  database_.Run(
      "CREATE TABLE IF NOT EXISTS events (id INTEGER PRIMARY KEY, device TEXT, created INTEGER, nonce TEXT,"
      " name TEXT, event TEXT, UNIQUE (device, created, nonce))");
}

Reply Reports::TakeEvents(const Request& request) {
  std::string lines;
  try {
    const bool isPacked = engine::SameIgnoringCase(request.Header("Content-Encoding"), "gzip");
    lines = isPacked ? engine::Gzip::Decompress(request.body, longestBatch) : request.body;
  } catch (const engine::TooMuchPackedError&) {
    return {.status = 413};  // nor will it be taken next time
  } catch (const engine::PackedDataError&) {
    return {.status = 400};  // it may come over better next time
  }
  if (lines.size() > longestBatch) return {.status = 413};
  int useless = 0, count = 0;
  engine::Database::Transaction all(database_);
  // What is beyond the bounds is dropped: a refusal would bring it again for ever.
  for (size_t from = 0, to = 0; from < lines.size() && ++count <= mostLines; from = to + 1) {
    // The last line may lack its newline: find then gives npos, and min makes that the end of the
    // text. Blank lines count towards mostLines too.
    to = std::min(lines.find('\n', from), lines.size());
    const std::string_view line = std::string_view(lines).substr(from, to - from);
    if (engine::IsBlank(line)) continue;
    try {
      const Value event = engine::json::Parse(line, {.bytes = longestEvent, .depth = 20});
      database_.Run(
          "INSERT OR IGNORE INTO events (device, created, nonce, name, event) VALUES (?1, ?2, ?3, ?4, ?5)",
          event["android_id"].AsText(), event["created_at"].AsWhole(), event["nonce"].AsText(),
          event["event_name"].AsText(), line);
    } catch (const engine::json::Error&) {
      // Leaving the loop still reaches the commit, so the events read ahead of the hundredth
      // useless line are kept.
      if (++useless == mostUseless) break;
    }
  }
  // With a highest id of 50,003 the rows up to 3 go. In an empty table MAX is NULL, the comparison
  // holds for no row and nothing is deleted.
  database_.Run("DELETE FROM events WHERE id <= (SELECT MAX(id) FROM events) - ?1", mostEvents);
  all.Commit();
  if (useless > 0) engine::LogWarning("events that nobody can read: " + std::to_string(useless));
  return {};
}

/// The first file in a form, as browsers send one; none: there is no such thing.
static std::optional<std::string_view> FileIn(const Request& request) {
  const std::string type = request.Header("Content-Type");
  const size_t at = type.find("boundary=");
  if (!engine::Lower(type).starts_with("multipart/form-data") || at == type.npos) return {};
  std::string boundary = type.substr(at + 9);
  boundary = boundary.substr(0, boundary.find(';'));
  // For "abc" in quotes the closing one is at 4, so three characters are taken from 1 on.
  if (boundary.starts_with('"')) boundary = boundary.substr(1, boundary.find('"', 1) - 1);
  if (boundary.empty()) return {};

  const std::string line = "\r\n--" + boundary;
  const std::string_view body = request.body;
  // The line break before a delimiter belongs to it and not to the file. The first delimiter may
  // stand at the very start of the body without one, hence the two characters less.
  size_t from = body.starts_with(std::string_view(line).substr(2)) ? line.size() - 2 : body.find(line);
  while (from < body.size()) {
    const size_t head = body.find("\r\n\r\n", from), end = body.find(line, std::min(head, body.size()));
    if (head == body.npos || end == body.npos) return {};
    const std::string disposition = engine::Lower(body.substr(from, head - from));
    // The view points into request.body and is valid no longer than that. The 4 is the length of
    // the empty line that ends the headers.
    if (disposition.find("filename=") != disposition.npos) return body.substr(head + 4, end - head - 4);
    from = end + line.size();
  }
  return {};
}

Reply Reports::TakeUpload(const Request& request, const std::string& address) {
  const std::optional<std::string_view> file = FileIn(request);
  if (!file || file->empty()) return {.status = 400};
  // Nobody guesses the name of another one's.
  const std::string name = engine::Guid::New().ToText() + ".zip";
  engine::Files::Write(uploads_ / name, *file);

  std::vector<std::pair<fs::file_time_type, fs::path>> all;
  std::error_code none;
  for (const fs::directory_entry& entry : fs::directory_iterator(uploads_, none)) {
    all.emplace_back(entry.last_write_time(none), entry.path());
  }
  // Newest first, so that the sums below reach their bounds at the old ones. The size of a removed
  // file stays in the sum, so older ones go with it.
  std::ranges::sort(all, std::greater());
  size_t count = 0, bytes = 0;
  for (const auto& [time, path] : all) {
    bytes += fs::file_size(path, none);
    if (++count > mostUploads || bytes > mostUploaded) fs::remove(path, none);
  }

  Value answer = Value::Array();
  answer.Add(Value::Object({{"Url", address + "/uploads/" + name}}));
  return {.body = answer.ToText(), .headers = {{"Content-Type", "application/json"}}};
}

Reply Reports::Upload(const std::string& name) const {
  // What is left without ".zip" must be a GUID, as TakeUpload makes them. A name like "../x.zip"
  // gets 404 before it becomes part of a path.
  if (!name.ends_with(".zip") || !engine::Guid::TryParse(name.substr(0, name.size() - 4)))
    return {.status = 404};
  return {.headers = {{"Content-Type", "application/zip"}, {"Content-Disposition", "attachment"}},
          .file = uploads_ / name};
}

}  // namespace server
