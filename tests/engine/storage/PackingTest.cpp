/*
 * Checks Gzip, Base64 and Zip by packing and unpacking, and by feeding them damaged input. Good
 * data must come back byte for byte, zero bytes included. Bad data must end in a PackedDataError
 * rather than in a part of the content, and a limit on the unpacked size is kept. Extracting a zip
 * must also leave nothing behind when it fails.
 */
#include <gtest/gtest.h>

#include "engine/storage/Base64.h"
#include "engine/storage/Files.h"
#include "engine/storage/Gzip.h"
#include "engine/storage/Zip.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
namespace fs = std::filesystem;

TEST(Gzip, WhatWasPackedComesBack) {
  std::string noise(300'000, '\0');
  // Computed and not random, so a failure can be repeated.
  for (size_t i = 0; i < noise.size(); ++i) noise[i] = char(i * i * 7 >> 5);
  for (const std::string& bytes : {std::string(), std::string("a\0b", 3), noise}) {
    EXPECT_EQ(Gzip::Decompress(Gzip::Compress(bytes)), bytes);
  }
  // A gzip stream may consist of several members in a row. Stopping after the first would give
  // "one ".
  EXPECT_EQ(Gzip::Decompress(Gzip::Compress("one ") + Gzip::Compress("two")), "one two");
}

TEST(Gzip, BadDataIsAnErrorAndNothingElse) {
  std::string packed = Gzip::Compress(std::string(1 << 20, 'x'));
  // The limit is the largest size allowed: 1048576 bytes pass with a limit of 1048576 and fail
  // with one less.
  EXPECT_THROW(Gzip::Decompress(packed, (1 << 20) - 1), PackedDataError);
  EXPECT_NO_THROW(Gzip::Decompress(packed, 1 << 20));
  std::string damaged = packed;
  // The last eight bytes are the checksum and then the length, four each, so the sixth from the
  // end belongs to the checksum.
  damaged[damaged.size() - 6] ^= 1;  // in the checksum
  // The bytes after a complete stream and the loss of a single last byte are errors too, though
  // the content itself could be unpacked.
  for (const std::string& bad : {std::string(), std::string("{}"), damaged, packed + "more",
                                 packed.substr(0, packed.size() / 2), packed.substr(0, packed.size() - 1)}) {
    EXPECT_THROW(Gzip::Decompress(bad), PackedDataError);
  }
}

TEST(Base64, BytesBecomeLettersAndComeBack) {
  const std::pair<std::string, std::string> cases[] = {{"", ""},
                                                       {"f", "Zg=="},
                                                       {"fo", "Zm8="},
                                                       {"foo", "Zm9v"},
                                                       {"foob", "Zm9vYg=="},
                                                       {"fooba", "Zm9vYmE="},
                                                       {std::string("\0\xff\xfe", 3), "AP/+"}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(Base64::Encode(bytes), text);
    EXPECT_EQ(Base64::Decode(text), bytes);
  }
  // Decoding is strict: missing or surplus padding, white space, and letters after the padding are
  // refused.
  for (const char* bad : {"Zg", "Zg=", "Zm9v\n", "Zm9v====", "Zg==Zg==", "Z===", "Zm 9", "===="}) {
    EXPECT_THROW(Base64::Decode(bad), PackedDataError) << bad;
  }
}

// Turns entries into plain strings, which gtest can compare and print without help from Entry.
static std::vector<std::string> Names(const std::vector<Zip::Entry>& entries) {
  std::vector<std::string> names;
  for (const auto& entry : entries) names.push_back(entry.name + "=" + entry.content);
  return names;
}

TEST(Zip, EntriesKeepTheirOrderAndTheirFolders) {
  std::vector<Zip::Entry> entries{
      {"b/log.txt", "first"}, {"a.txt", ""}, {"Прогон.txt", std::string("\0", 1)}};
  std::string archive = Zip::Pack(entries);
  EXPECT_EQ(Names(Zip::Unpack(archive)), Names(entries));
  EXPECT_EQ(Zip::Unpack(Zip::Pack({})).size(), 0u);

  TemporaryFolder folder;
  // Neither "new" nor "logs" exists yet, and "b" comes from the name of an entry.
  Zip::Extract(archive, folder.path / "new/logs");
  EXPECT_EQ(Files::Read(folder.path / "new/logs/b/log.txt"), "first");
  // The target must be new, so extracting twice can't mix two archives.
  EXPECT_THROW(Zip::Extract(archive, folder.path / "new/logs"), std::exception) << "it exists";
}

TEST(Zip, ABadArchiveIsRefusedAndLeavesNothing) {
  std::string archive = Zip::Pack({{"a", std::string(100'000, 'x')}, {"b", "y"}});
  // The limit is for the entries together: 100000 bytes and 1 byte make 100001.
  EXPECT_THROW(Zip::Unpack(archive, 100'000), PackedDataError);
  std::string damaged = archive;
  // A local header has 30 bytes and the name "a" has one, so byte 40 comes after both.
  damaged[40] ^= 1;  // in the packed bytes of the first
  for (const std::string& bad : {std::string(), std::string("PK"), archive.substr(0, 60), damaged}) {
    EXPECT_THROW(Zip::Unpack(bad), PackedDataError) << bad.size() << " bytes";
  }

  TemporaryFolder folder;
  // From "in/side" the second name would lead to "evil" in the temporary folder. The entry before
  // it is harmless, but must not be left behind either.
  EXPECT_THROW(Zip::Extract(Zip::Pack({{"good", ""}, {"../../evil", ""}}), folder.path / "in/side"),
               ArgumentError);
  EXPECT_THROW(Zip::Extract(damaged, folder.path / "in/side"), PackedDataError);
  EXPECT_FALSE(fs::exists(folder.path / "evil"));
  // Only the folder above the target remains, with neither the target nor a half extracted one in
  // it.
  EXPECT_TRUE(fs::is_empty(folder.path / "in"));
}
