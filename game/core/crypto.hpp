// The cipher of saved values and the digests of save texts.
#pragma once
#include <string>
#include <string_view>

class PlatformSettings;

// For any thread. The key is part of the save format: it keeps numbers from curious eyes and editors, no more.
namespace Crypto {
void Configure(const PlatformSettings& settings);  // "save-key" and "save-vector"; before any save is read
std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view enciphered);  // throws if it wasn't enciphered here
std::string GetMD5Hash(std::string_view text);     // 32 lower-case digits
}  // namespace Crypto
