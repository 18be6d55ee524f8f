/*
 * Holds each conversion to fixed results, to a round trip or to both, and then feeds it damaged
 * input. Binary formats must refuse that with a runtime_error, while the text conversions put
 * U+FFFD in place of what can't be read. Pictures are checked with the reader of stb_image, so the
 * writer isn't judged by code of its own.
 */
#include "engine/platform/codec.hpp"

#include <fstream>

#include "engine/core/frame_loop.hpp"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#include <stb/stb_image.h>

using namespace std::string_literals;

TEST(Codec, Md5OfTextAndOfAFileOnAWorker) {
  EXPECT_EQ(Codec::Md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Codec::Md5Hex("abc"), "900150983cd24fb0d6963f7d28e17f72");

  // 17 bytes more than a multiple of 64, the block size of MD5, so the last block is a partial
  // one.
  std::string big(3'000'017, 'x');
  std::filesystem::path file = testing::TempDir() + "codec_md5";
  // The stream is a temporary and closes at the end of the line, so the whole text is in the file
  // before it is hashed.
  std::ofstream(file, std::ios::binary) << big;
  auto md5 = Codec::Md5HexOfFile(file), none = Codec::Md5HexOfFile("/no/such/file");
  FrameLoop::Step();
  EXPECT_EQ(md5.Result(), Codec::Md5Hex(big));
  // The missing file makes no trouble at the call. The error waits in the task until its result is
  // asked for.
  EXPECT_THROW(none.Result(), std::runtime_error);
  std::filesystem::remove(file);
}

TEST(Codec, Base64RefusesWhatIsNone) {
  // The s suffix keeps the length. Without it the last text would end at its leading zero byte and
  // be empty.
  for (std::string bytes : {""s, "a"s, "ab"s, "abc"s, "\0\xff\x80z"s})
    EXPECT_EQ(Codec::FromBase64(Codec::Base64(bytes)), bytes);
  EXPECT_EQ(Codec::Base64("any carnal pleas"), "YW55IGNhcm5hbCBwbGVhcw==");
  // White space is skipped, also between groups. Padding, however, ends the text: the list below
  // has letters after it, too much of it, a cut group and foreign characters.
  EXPECT_EQ(Codec::FromBase64(" YWJj\r\nYQ==\n"), "abca");
  for (std::string text : {"YWJ"s, "YW=j"s, "A==="s, "===="s, "YWJj----"s, "YW*j"s, "YWJjYQ==YWJj"s, "YWJj\0\0\0\0"s})
    EXPECT_THROW(Codec::FromBase64(text), std::runtime_error) << text;
}

TEST(Codec, GzipComesBackWholeOrNotAtAll) {
  std::string text;
  for (int i = 0; i < 30'000; ++i) text += std::to_string(i * 7919) + ",";
  Bytes gzip = Codec::Gzip(text);
  EXPECT_LT(gzip.size(), text.size() / 2);
  EXPECT_EQ(Codec::Gunzip(gzip, text.size()), text);
  EXPECT_EQ(Codec::Gunzip(Codec::Gzip(""), 0), "");

  // The second argument is a limit on the unpacked size: exactly the size passes, one byte less
  // doesn't.
  EXPECT_THROW(Codec::Gunzip(gzip, text.size() - 1), std::runtime_error);
  Bytes wrong = gzip;
  // A single flipped bit may still unpack, but then the checksum at the end of a gzip stream
  // doesn't match.
  wrong[wrong.size() / 2] ^= 1;
  for (Bytes damaged : {gzip.substr(0, gzip.size() - 1), gzip.substr(0, 5), ""s, "plain text"s, wrong})
    EXPECT_THROW(Codec::Gunzip(damaged, 1 << 30), std::runtime_error);
}

TEST(Codec, TextKeepsItsMeaningAndLosesOnlyWhatHasNone) {
  std::string text = "Sword \u00e9\u4e2d\U0001F600";
  EXPECT_EQ(Codec::ToUtf16(text), u"Sword \u00e9\u4e2d\U0001F600");
  EXPECT_EQ(Codec::ToUtf8(Codec::ToUtf16(text)), text);
  // Low byte first and without a byte order mark: U+4E2D becomes 2D 4E.
  EXPECT_EQ(Codec::ToUtf16Bytes("a\u4e2d"), "a\0\x2d\x4e"s);
  EXPECT_EQ(Codec::FromUtf16Bytes("a\0\x2d\x4e"s), "a\u4e2d");

  // The halves of a surrogate pair, but with a letter between them, so each stands alone and is
  // replaced on its own.
  const char16_t lone[] = {u'a', 0xD83D, u'b', 0xDE00};
  EXPECT_EQ(Codec::ToUtf8({lone, 4}), "a\uFFFDb\uFFFD");
  EXPECT_EQ(Codec::FromUtf16Bytes("a\0b"s), "a\uFFFD");
  // The byte that can't begin a character gives one replacement, and the two bytes of a cut
  // three-byte character give one together.
  EXPECT_EQ(Codec::ToUtf16("a\xff\xe4\xb8"), u"a\uFFFD\uFFFD");
}

TEST(Codec, EncipheredTextsAreThoseOfEarlierSaves) {
  Codec::DesCipher cipher({0x01, 0x23, 0x45, 0x67, 0x89, 0xab, 0xcd, 0xef},
                          {0xfe, 0xdc, 0xba, 0x98, 0x76, 0x54, 0x32, 0x10});
  // Four letters are 8 bytes in UTF-16, a full DES block, and the padding adds another: 16 bytes,
  // or 24 characters in Base64.
  EXPECT_EQ(cipher.Encipher("1234"), "t8BgzWVGxFL3ip5U4xIWKQ==");
  EXPECT_EQ(cipher.Encipher("True"), "35Y0ZVCMGhMXDmi1sWD3lw==");
  EXPECT_EQ(cipher.Encipher("\u00e9\U0001F600"), "jPkxPwZtyhk=");
  for (std::string text : {"", "7", "12345678", "a text of several blocks \u4e2d"})
    EXPECT_EQ(cipher.Decipher(cipher.Encipher(text)), text);
  EXPECT_EQ(cipher.Decipher(""), "");
  for (std::string text : {"t8BgzWVGxFL3ip5U4xIWKg==", "AAAA", "QUJDREVGR0g=", "***"})
    EXPECT_THROW(cipher.Decipher(text), std::runtime_error);
  EXPECT_EQ(cipher.Decipher(cipher.Encipher("1234")), "1234") << "a damaged text must not spoil the next one";
}

TEST(Codec, PicturesAreReadAsTheyWereWritten) {
  std::vector<uint8_t> pixels;
  // The cast keeps the low 8 bits, so all four channels vary, alpha included.
  for (int i = 0; i < 37 * 21 * 4; ++i) pixels.push_back(uint8_t(i * i / 5));
  Bytes png = Codec::Png({37, 21, pixels});
  int width, height, channels;
  auto* read = stbi_load_from_memory(reinterpret_cast<const uint8_t*>(png.data()), int(png.size()), &width, &height,
                                     &channels, 4);
  ASSERT_TRUE(read);
  EXPECT_EQ(std::tuple(width, height, channels), std::tuple(37, 21, 4));
  EXPECT_EQ(std::vector<uint8_t>(read, read + pixels.size()), pixels);
  stbi_image_free(read);
  // 38 * 21 * 4 would be 3192 bytes, but there are 3108.
  EXPECT_THROW(Codec::Png({38, 21, pixels}), std::invalid_argument);
}
