/*
 * Collects setting values as texts from three sources and checks each against the registered
 * settings before it is stored. All sources go through Set, which replaces an earlier value, so
 * the order of the steps in Load decides which one wins. Because Set has checked the text, reading
 * a setting later doesn't report errors.
 */
#include "engine/platform/platform_settings.hpp"

#include <cstdlib>
#include <stdexcept>

#include "engine/platform/files.hpp"
#include "engine/platform/plain_json.hpp"

using Detail::AnySetting;

namespace {
std::string InEnvironment(std::string_view key) {
  std::string name = "GAME_";
  for (char c : key) name += c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c == '-' ? '_' : c;
  return name;
}
}  // namespace

// Settings register from constructors in many source files, whose order isn't fixed, so the list
// is made at the first call. It is never destroyed, so it stays valid during the program's exit.
std::vector<const AnySetting*>& AnySetting::All() {
  static auto& all = *new std::vector<const AnySetting*>;
  return all;
}

// If there are choices, only they are compared and IsValue isn't asked. The bars around both texts
// make "local" match in "|nothing|local|" but not "loc"; a text with a bar of its own, such as
// "nothing|local", is refused first.
bool AnySetting::Takes(std::string_view text) const {
  if (Choices.empty()) return IsValue(text);
  return !text.empty() && text.find('|') == text.npos &&
         ("|" + std::string(Choices) + "|").find("|" + std::string(text) + "|") != text.npos;
}

void PlatformSettings::Set(std::string_view key, std::string_view value) {
  auto& all = AnySetting::All();
  auto setting = std::ranges::find(all, key, &AnySetting::Key);
  if (setting == all.end()) throw std::runtime_error(fmt::format("There is no setting \"{}\".", key));
  if (!(*setting)->Takes(value))  // the value may be a secret and isn't shown
    throw std::runtime_error(fmt::format("The setting \"{}\" doesn't take this value ({}).", key, (*setting)->Help));
  _texts.insert_or_assign(std::string(key), std::string(value));
}

PlatformSettings PlatformSettings::Load(const std::filesystem::path& file, int argumentCount,
                                        const char* const* arguments) {
  PlatformSettings settings;
  try {
    if (auto text = Files::Read(file))
      for (auto& [key, value] : PlainJson::Read(*text)) settings.Set(key, PlainJson::TextOf(value));
  } catch (const std::runtime_error& error) { throw std::runtime_error(file.string() + ": " + error.what()); }

  // Looks up only the names of known settings, so other GAME_ variables are ignored and raise no
  // error.
  for (auto* setting : AnySetting::All())
    if (auto* value = std::getenv(InEnvironment(setting->Key).c_str())) settings.Set(setting->Key, value);

  for (int i = 1; i < argumentCount; ++i) {
    if (std::string_view(arguments[i]) != "--set") continue;
    // A --set at the very end gives an empty assignment, which fails below for want of an equals
    // sign.
    std::string_view assignment = ++i < argumentCount ? arguments[i] : "";
    size_t equals = assignment.find('=');
    if (equals == assignment.npos) throw std::runtime_error("After --set comes KEY=VALUE.");
    // Splits at the first equals sign, so "key=a=b" sets "a=b".
    settings.Set(assignment.substr(0, equals), assignment.substr(equals + 1));
  }
  return settings;
}

std::string PlatformSettings::Help() {
  auto all = AnySetting::All();
  std::ranges::sort(all, {}, &AnySetting::Key);
  std::string help;
  for (auto* setting : all) {
    help += fmt::format("  {:<20} {}", setting->Key, setting->Help);
    if (!setting->Choices.empty()) help += fmt::format(" [{}]", setting->Choices);
    if (!setting->Default.empty() && !setting->IsSecret) help += fmt::format(" (default: {})", setting->Default);
    help += '\n';
  }
  return help;
}
