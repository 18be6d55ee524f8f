#include "game/core/crypto.hpp"

#include "engine/platform/codec.hpp"

namespace {
const Codec::DesCipher& Cipher() {
  static const Codec::DesCipher cipher({0x4B, 0x1E, 0xD3, 0x72, 0x9A, 0x05, 0xC6, 0x38},
                                       {0xE1, 0x5C, 0x27, 0x8F, 0x60, 0xBB, 0x14, 0xD9});
  return cipher;
}
}  // namespace

std::string Crypto::Encrypt(std::string_view text) { return Cipher().Encipher(text); }
std::string Crypto::Decrypt(std::string_view enciphered) { return Cipher().Decipher(enciphered); }
std::string Crypto::GetMD5Hash(std::string_view text) { return Codec::Md5Hex(text); }
