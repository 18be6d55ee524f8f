// Encrypts saved values, and computes the digests of save texts.
#pragma once
#include <string>
#include <string_view>

class PlatformSettings;

// Can be used on any thread after Configure. The encryption only keeps players from reading and editing the numbers in
// a save. Its key is part of the save format.
namespace Crypto {
void Configure(const PlatformSettings& settings);  // uses "save-key" and "save-vector"; call it before any save is read
std::string Encrypt(std::string_view text);
std::string Decrypt(std::string_view enciphered);  // usually throws if the text didn't come from Encrypt
std::string GetMD5Hash(std::string_view text);     // 32 lower-case hexadecimal digits
}  // namespace Crypto
