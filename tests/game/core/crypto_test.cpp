/*
 * Checks that either cipher setting changes what Crypto writes, that a malformed one is refused,
 * and that without settings it reads a text enciphered here.
 */
#include "game/core/crypto.hpp"

#include "engine/platform/codec.hpp"
#include "engine/platform/platform_settings.hpp"

TEST(Crypto, TakesItsKeyFromTheSettingsAndWithoutThemReadsTheSavesThatExist) {
  const Codec::DesCipher ofOldSaves({0x4B, 0x1E, 0xD3, 0x72, 0x9A, 0x05, 0xC6, 0x38},
                                    {0xE1, 0x5C, 0x27, 0x8F, 0x60, 0xBB, 0x14, 0xD9});
  const std::string saved = ofOldSaves.Encipher("90000");
  for (const char* setting : {"save-key", "save-vector"}) {
    PlatformSettings settings;
    settings.Set(setting, "0123456789abcdef");
    Crypto::Configure(settings);
    EXPECT_NE(Crypto::Encrypt("90000"), saved) << setting;
    // The last character, g, is no hexadecimal digit.
    settings.Set(setting, "0123456789abcdeg");
    EXPECT_THROW(Crypto::Configure(settings), std::runtime_error) << setting;
  }
  // Configure replaces state that Crypto's calls share, so this must come before Decrypt.
  Crypto::Configure({});
  EXPECT_EQ(Crypto::Decrypt(saved), "90000");
  EXPECT_THAT(PlatformSettings::Help(), testing::Not(testing::HasSubstr("4B1ED3")));
}
