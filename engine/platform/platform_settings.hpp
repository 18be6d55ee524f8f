// Settings that depend on where the program runs: addresses, keys, folders, which clients it uses.
#pragma once
#include <charconv>
#include <concepts>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Detail {
struct AnySetting {
  std::string_view Key, Help, Choices;
  std::string Default;
  bool (*IsValue)(std::string_view text);
  bool IsSecret = false;

  bool Takes(std::string_view text) const;
  static std::vector<const AnySetting*>& All();
};

inline bool ReadSetting(std::string_view text, std::string& value) {
  value = text;
  return true;
}
inline bool ReadSetting(std::string_view text, bool& value) { return (value = text == "true") || text == "false"; }
template <class T>
requires std::integral<T> || std::floating_point<T>
bool ReadSetting(std::string_view text, T& value) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size();
}
}  // namespace Detail

// Declared at namespace scope where it is used, which registers it:
//   const Setting<std::string> ContentServer{"content-server", "", "address that content packs come from"};
// For a type of your own, write a ReadSetting like those above.
template <class T> struct Setting : Detail::AnySetting {
  // `choices`, if there are any, are the only values: "none|local".
  Setting(std::string_view key, std::string_view defaultText, std::string_view help, std::string_view choices = {})
      : AnySetting{key, help, choices, std::string(defaultText), [](std::string_view text) {
                     using Detail::ReadSetting;
                     T ignored{};
                     return ReadSetting(text, ignored);
                   }} {
    All().push_back(this);
  }
  Setting(const Setting&) = delete;
};

// A setting whose default isn't shown in the help.
struct SecretSetting : Setting<std::string> {
  SecretSetting(std::string_view key, std::string_view defaultText, std::string_view help)
      : Setting(key, defaultText, help) {
    IsSecret = true;
  }
};

class PlatformSettings {
 public:
  // From a file with one JSON object (it may be missing), then from the environment, then from `--set KEY=VALUE`:
  // later ones win. "content-server" is GAME_CONTENT_SERVER in the environment. Throws std::runtime_error with a
  // message for the user when a key isn't known or doesn't take the value.
  static PlatformSettings Load(const std::filesystem::path& file, int argumentCount, const char* const* arguments);

  template <class T> T operator[](const Setting<T>& setting) const {
    using Detail::ReadSetting;
    auto found = _texts.find(setting.Key);
    T value{};
    ReadSetting(found == _texts.end() ? setting.Default : found->second, value);
    return value;
  }
  void Set(std::string_view key, std::string_view value);

  static std::string Help();  // one line for each setting

 private:
  std::map<std::string, std::string, std::less<>> _texts;
};
