/*
 * Packs files into a zip archive in memory and takes them out again, through libzip. Unpack and
 * Extract share one loop, which reads a file completely before it hands it over. A later file may
 * still fail after earlier ones were handed over, so both drop what they have when an error comes.
 */
#include "engine/storage/Zip.h"

#include <unistd.h>
#include <zip.h>

#include <cstdlib>
#include <memory>

#include "engine/storage/Files.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

using Source = std::unique_ptr<zip_source_t, void (*)(zip_source_t*)>;
using Archive = std::unique_ptr<zip_t, void (*)(zip_t*)>;

// The source only points at the bytes and doesn't copy them, so they must outlive it. Pack reads
// its entries as late as in zip_close.
Source Memory(std::string_view bytes) {
  Source source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), zip_source_free);
  if (!source) throw std::bad_alloc();
  return source;
}

Archive Open(const Source& source, int flags) {
  zip_source_keep(source.get());  // the archive lets go of it, and what was written is read afterwards
  Archive archive(zip_open_from_source(source.get(), flags, nullptr), zip_discard);
  if (archive) return archive;
  // A failed open takes no reference, so the extra one is given back here. The caller's own stays.
  zip_source_free(source.get());
  throw PackedDataError("not a zip archive, or a damaged one");
}

/// Hands over the files one by one, so that not all have to fit into memory.
void ForEachFile(std::string_view bytes, size_t limit, const std::function<void(Zip::Entry)>& use) {
  if (bytes.empty()) throw PackedDataError("nothing at all is no zip archive");
  Source source = Memory(bytes);
  Archive archive = Open(source, ZIP_RDONLY);
  for (zip_int64_t i = 0; i < zip_get_num_entries(archive.get(), 0); ++i) {
    Zip::Entry entry{.name = zip_get_name(archive.get(), i, 0)};
    if (entry.name.ends_with('/')) continue;  // a folder
    std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(archive.get(), i, 0), zip_fclose);
    char buffer[64 << 10];
    // Stays -1 when the file can't even be opened, so that ends in the same error as a failed
    // read. A complete file ends with 0.
    zip_int64_t count = -1;
    while (file && (count = zip_fread(file.get(), buffer, sizeof(buffer))) > 0) {
      // Counted as it comes: the size that an archive gives may be a lie.
      if (size_t(count) > limit) throw PackedDataError("the zip archive holds more than allowed");
      // One limit for all files together: of 100 bytes, a first file of 60 leaves 40, and a second
      // of 50 fails. Checking before subtracting keeps the unsigned number from wrapping.
      limit -= count;
      entry.content.append(buffer, count);
    }
    if (count < 0) throw PackedDataError("a file of the zip archive is damaged");
    use(std::move(entry));
  }
}

}  // namespace

std::string Zip::Pack(const std::vector<Entry>& entries) {
  if (entries.empty()) return std::string("PK\5\6", 4) + std::string(18, '\0');  // libzip would write nothing
  Source source = Memory("");
  Archive archive = Open(source, ZIP_CREATE | ZIP_TRUNCATE);
  for (const Entry& entry : entries) {
    Source content = Memory(entry.content);
    const zip_int64_t place =
        zip_file_add(archive.get(), entry.name.c_str(), content.get(), ZIP_FL_ENC_UTF_8);
    if (place < 0) throw ArgumentError("can't pack \"" + entry.name + "\": " + zip_strerror(archive.get()));
    content.release();                                                           // it is the archive's now
    // The day is in the low 5 bits and the month above them, so 1 << 5 | 1 is January 1st. Without
    // a fixed time the same entries would give different bytes later.
    zip_file_set_dostime(archive.get(), zip_uint64_t(place), 0, 1 << 5 | 1, 0);  // 1980, the first there is
  }
  if (zip_close(archive.get()) != 0) {
    throw StateError(std::string("can't pack: ") + zip_strerror(archive.get()));
  }
  // A successful close has freed the archive, so zip_discard must not run on it. After a failed
  // one it must.
  archive.release();

  zip_source_open(source.get());
  zip_source_seek(source.get(), 0, SEEK_END);
  std::string packed(zip_source_tell(source.get()), '\0');
  zip_source_seek(source.get(), 0, SEEK_SET);
  zip_source_read(source.get(), packed.data(), packed.size());
  zip_source_close(source.get());
  return packed;
}

std::vector<Zip::Entry> Zip::Unpack(std::string_view archive, size_t limit) {
  std::vector<Entry> entries;
  ForEachFile(archive, limit, [&](Entry entry) { entries.push_back(std::move(entry)); });
  return entries;
}

void Zip::Extract(std::string_view archive, const fs::path& folder, size_t limit) {
  fs::create_directories(folder.parent_path());
  std::string temporary = folder.string() + ".XXXXXX";
  if (!mkdtemp(temporary.data())) throw FileError("can't make the folder " + folder.string());
  try {
    ForEachFile(archive, limit, [&](const Entry& entry) {
      Files::Write(Files::Inside(temporary, entry.name), entry.content);
    });
    // The temporary folder lies beside the final one, so a rename is enough to show it complete.
    // It fails when a folder with something in it has that name.
    fs::rename(temporary, folder);
  } catch (...) {
    fs::remove_all(temporary);
    throw;
  }
}

}  // namespace engine
