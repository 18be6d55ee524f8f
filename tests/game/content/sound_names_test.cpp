#include "engine/assets/assets.hpp"
#include "engine/platform/files.hpp"

// A misspelt sound in a branch that no test reaches would go unnoticed. The content check finds those in the content.
TEST(SoundNames, EverySoundThatCodeNamesIsThere) {
  ASSERT_EQ(Assets::Open("content"), std::vector<std::string>());
  constexpr std::string_view lead = "\"AudioEffect-";
  for (auto& file : std::filesystem::recursive_directory_iterator("game")) {
    if (file.path().extension() != ".cpp" && file.path().extension() != ".hpp") continue;
    const std::string source = Files::Read(file.path()).value();
    for (size_t at = source.find(lead); at != source.npos; at = source.find(lead, at + 1)) {
      const std::string name = source.substr(at + 1, source.find('"', at + 1) - at - 1);
      const size_t lineStart = source.rfind('\n', at) + 1;
      if (std::string_view(source).substr(lineStart, at - lineStart).contains("//")) continue;  // in a comment
      const bool isPutTogether = name.contains('{') || name.ends_with('-');
      EXPECT_TRUE(isPutTogether || Assets::Find(name)) << file.path().string() << " names " << name;
    }
  }
  Assets::DropAll();
}
