// Formats of files, servers and saves. Functions that decode throw std::runtime_error on damaged input.
#pragma once
#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/task.hpp"

using Bytes = std::string;  // a string, so that files, requests and texts take them without a copy

namespace Codec {

std::string Md5Hex(std::string_view bytes);                  // 32 lower-case digits
std::array<uint8_t, 20> Sha1(std::string_view bytes);        // for identities, not for secrets
Task<std::string> Md5HexOfFile(std::filesystem::path file);  // on a worker; fails if the file can't be read

std::string Base64(std::string_view bytes);  // padded with "=", without line breaks
Bytes FromBase64(std::string_view text);     // ignores white space; throws for other characters that aren't Base64
Bytes Gzip(std::string_view bytes);
Bytes Gunzip(std::string_view gzip, size_t maxBytes);  // throws if there is more, which could fill the memory

// Ill-formed input, including lone surrogates, becomes U+FFFD.
std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u16string_view utf16);
Bytes ToUtf16Bytes(std::string_view utf8);  // little-endian, no byte-order mark
std::string FromUtf16Bytes(std::string_view bytes);

struct PixelView {
  int Width = 0, Height = 0;
  std::span<const uint8_t> Rgba;  // four bytes a pixel, the top row first
};
Bytes Png(const PixelView& image);

// DES in cipher-block chaining over UTF-16 text, written as Base64. It hides values from curious eyes, no more: a key
// inside the program is no secret. Thread-safe.
class DesCipher {
 public:
  using Block = std::array<uint8_t, 8>;
  DesCipher(Block key, Block start);
  ~DesCipher();
  std::string Encipher(std::string_view utf8) const;
  std::string Decipher(std::string_view base64) const;

 private:
  struct Direction;
  std::unique_ptr<Direction> _encipher, _decipher;
};

}  // namespace Codec
