#include "engine/app/command_line.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <string_view>

namespace {
struct Option {
  std::string_view Name, Value, Help;
  void (*Take)(CommandLine& options, std::string_view value);
};

template <class T> T Number(std::string_view text) {
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !(number >= 0))
    throw std::runtime_error(fmt::format("\"{}\" is no such number.", text));
  return number;
}

constexpr Option Options[]{
    {"--headless", "", "no window, graphics card or sound; time steps as fast as it can",
     [](CommandLine& o, std::string_view) { o.Headless = true; }},
    {"--strict", "", "a missing sound, picture, mesh, animation state or event is an error",
     [](CommandLine& o, std::string_view) { o.Strict = true; }},
    {"--cull", "", "a headless run poses and culls figures as one with a window does",
     [](CommandLine& o, std::string_view) { o.Cull = true; }},
    {"--sound", "", "a headless run opens the sound card, as one with a window does",
     [](CommandLine& o, std::string_view) { o.Sound = true; }},
    {"--fps", "N", "frames in a second of a headless run (60)",
     [](CommandLine& o, std::string_view v) {
       if (!((o.Fps = Number<double>(v)) > 0)) throw std::runtime_error("A second has more than no frames.");
     }},
    {"--frames", "N", "end after so many frames",
     [](CommandLine& o, std::string_view v) { o.Frames = Number<uint64_t>(v); }},
    {"--seconds", "N", "end after so much game time",
     [](CommandLine& o, std::string_view v) { o.Seconds = Number<double>(v); }},
    {"--size", "WxH", "a window of so many pixels, not the whole screen; also of screenshots (1280x720)",
     [](CommandLine& o, std::string_view v) {
       const size_t x = std::min(v.find('x'), v.size());
       o.Width = Number<int>(v.substr(0, x));
       o.Height = Number<int>(v.substr(std::min(x + 1, v.size())));
       if (o.Width == 0 || o.Height == 0) throw std::runtime_error("A picture has more than no pixels.");
       o.HasSize = true;
     }},
    {"--notch", "PIXELS", "so much at the left and the right edge counts as hidden, as on a phone (0)",
     [](CommandLine& o, std::string_view v) { o.Notch = Number<int>(v); }},
    {"--data", "DIR", "where saves go", [](CommandLine& o, std::string_view v) { o.Data = v; }},
    {"--content", "DIR", "where scenes, templates and data lie",
     [](CommandLine& o, std::string_view v) { o.Content = v; }},
    {"--seed", "N", "start of the shared random source",
     [](CommandLine& o, std::string_view v) { o.Seed = Number<uint64_t>(v); }},
    {"--start", "N", "new GUIDs follow the seed too; each start on the same saves needs another N",
     [](CommandLine& o, std::string_view v) { o.Start = Number<uint32_t>(v); }},
    {"--screenshot", "FILE", "save the last frame as PNG",
     [](CommandLine& o, std::string_view v) { o.Screenshot = v; }},
    {"--set", "KEY=VALUE", "change a platform setting, of which there is a list below",
     [](CommandLine&, std::string_view) {}},
    {"--log", "FILE", "write the log there as well", [](CommandLine& o, std::string_view v) { o.Log = v; }},
    {"--help", "", "tell all this", [](CommandLine& o, std::string_view) { o.Help = true; }},
};
}  // namespace

CommandLine CommandLine::Parse(int count, const char* const* arguments) {
  CommandLine options;
  for (int i = 1; i < count; ++i) {
    std::string_view name = arguments[i], value;
    auto option = std::ranges::find(Options, name, &Option::Name);
    if (option == std::end(Options)) throw std::runtime_error(fmt::format("There is no option {}; see --help.", name));
    if (!option->Value.empty()) {
      if (++i == count) throw std::runtime_error(fmt::format("After {} comes {}.", name, option->Value));
      value = arguments[i];
    }
    try {
      option->Take(options, value);
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(fmt::format("{} {}: {}", name, value, error.what()));
    }
  }
  return options;
}

std::string CommandLine::HelpText() {
  std::string help;
  for (auto& option : Options)
    help += fmt::format("  {:<20} {}\n", fmt::format("{} {}", option.Name, option.Value), option.Help);
  return help;
}
