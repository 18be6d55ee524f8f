/*
 * Keeps one cipher for the whole program, built from two settings of hex digits, through which
 * Encrypt and Decrypt pass their texts; the MD5 digest doesn't use it.
 */
#include "game/core/crypto.hpp"

#include "engine/platform/codec.hpp"
#include "engine/platform/platform_settings.hpp"

namespace {
const SecretSetting SaveKey{"save-key", "4BD89D3934579AF9",
                            "16 hex digits that encipher saved numbers; with others, old saves can't be read"};
const SecretSetting SaveVector{"save-vector", "E13804FA443B4B50", "16 hex digits with which that cipher starts"};

Codec::DesCipher::Block CipherBlockOf(const PlatformSettings& settings, const Setting<std::string>& setting) {
  const std::string digits = settings[setting];
  Codec::DesCipher::Block block;
  // Checked beforehand because std::stoi is more lenient: it would accept a sign or a space, and
  // stop quietly at a bad second digit. Each pair makes one byte, so "1f" becomes 31.
  if (digits.size() != 2 * block.size() || digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos)
    throw std::runtime_error(fmt::format("The setting \"{}\" takes 16 hex digits.", setting.Key));
  for (size_t i = 0; i < block.size(); ++i) block[i] = uint8_t(std::stoi(digits.substr(2 * i, 2), nullptr, 16));
  return block;
}

std::unique_ptr<Codec::DesCipher> MakeCipher(const PlatformSettings& settings) {
  return std::make_unique<Codec::DesCipher>(CipherBlockOf(settings, SaveKey), CipherBlockOf(settings, SaveVector));
}

// Built on first use from empty settings, until Configure replaces it.
std::unique_ptr<Codec::DesCipher>& Cipher() {
  static auto cipher = MakeCipher({});
  return cipher;
}
}  // namespace

// The new cipher is made before the old one is replaced, so a malformed setting throws and leaves
// the old one in use.
void Crypto::Configure(const PlatformSettings& settings) { Cipher() = MakeCipher(settings); }
std::string Crypto::Encrypt(std::string_view text) { return Cipher()->Encipher(text); }
std::string Crypto::Decrypt(std::string_view enciphered) { return Cipher()->Decipher(enciphered); }
std::string Crypto::GetMD5Hash(std::string_view text) { return Codec::Md5Hex(text); }
