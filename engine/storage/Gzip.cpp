/*
 * Packs bytes into a gzip stream in one go and unpacks them in pieces of 32 KiB, with zlib doing
 * the work. A guard made right after each init frees zlib's state on every way out, exceptions
 * included.
 */
#include "engine/storage/Gzip.h"

#include <zlib.h>

#include <memory>

namespace engine {

// The added 16 makes zlib write and expect gzip's header and trailer instead of its own.
constexpr int gzipFormat = 16 + MAX_WBITS;

std::string Gzip::Compress(std::string_view bytes) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
    throw std::bad_alloc();
  }
  std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = bytes.size();
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = packed.size();
  deflate(&stream, Z_FINISH);  // all of it: the bound leaves room
  packed.resize(stream.total_out);
  return packed;
}

std::string Gzip::Decompress(std::string_view packed, size_t limit) {
  z_stream stream{};
  if (inflateInit2(&stream, gzipFormat) != Z_OK) throw std::bad_alloc();
  std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = packed.size();

  std::string bytes;
  char buffer[32 << 10];
  int result;
  do {
    stream.next_out = reinterpret_cast<Bytef*>(buffer);
    stream.avail_out = sizeof(buffer);
    result = inflate(&stream, Z_NO_FLUSH);
    bytes.append(buffer, sizeof(buffer) - stream.avail_out);
    // Checked after each piece, so a small input that unpacks to gigabytes is stopped at most one
    // buffer past the limit.
    if (bytes.size() > limit) throw TooMuchPackedError("the packed data is larger than allowed");
    // A gzip file may be several, one after the other.
    if (result == Z_STREAM_END && stream.avail_in > 0) result = inflateReset(&stream);
  } while (result == Z_OK);
  // Input that is empty or ends early leaves inflate() without progress; it returns Z_BUF_ERROR,
  // which ends the loop and lands here.
  if (result != Z_STREAM_END) throw PackedDataError("the packed data is damaged or cut off");
  return bytes;
}

}  // namespace engine
