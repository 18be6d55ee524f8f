/*
 * Looks up the console's colours by name and checks that a theme has the right ones. A name is
 * either a general colour such as "Font" or a section's variant of it such as "Filter_Font".
 * General colours are mandatory because lookups fall back on them, while a section's variants may
 * be left out.
 */
#include "game/devtools/console/theme/ui_theme.hpp"

#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(UITheme);

namespace {
constexpr std::string_view RequiredColors[]{"Input",
                                            "Log",
                                            "Warnings",
                                            "Errors",
                                            "Exceptions",
                                            "Assert",
                                            "Stacktrace",
                                            "Header",
                                            "Background",
                                            "Foreground",
                                            "Font",
                                            "FontSelected",
                                            "FontPressed",
                                            "ScrollBar_Background",
                                            "ScrollBar_Foreground",
                                            "DashboardItem_NonRequired",
                                            "DashboardItem_Required",
                                            "DashboardItem_Toggle"};

struct Section {
  std::string_view Name;
  std::vector<std::string_view> Colors;
};
// The colours that a section may override. A variant missing from this list is reported by
// Validate as unused, although ColorOf would find it.
std::vector<Section> Sections() {
  return {
      {"Message", {"Log", "Warnings", "Errors", "Exceptions", "Assert"}},
      {"Output", {"Log", "Warnings", "Errors", "Exceptions", "Assert"}},
      {"Main", {"Background"}},
      {"ConsoleList", {"Background", "Foreground", "ScrollBar_Background", "ScrollBar_Foreground"}},
      {"Suggestions",
       {"Background", "Font", "FontSelected", "FontPressed", "ScrollBar_Background", "ScrollBar_Foreground"}},
      {"CommandLine", {"Background", "Foreground", "Font"}},
      {"CommandLineControls", {"Background", "Font"}},
      {"Resize", {"Background", "Foreground", "Font"}},
      {"Filter", {"Background", "Foreground", "Font"}},
      {"Dashboard", {"Header", "Background", "Foreground", "Font", "ScrollBar_Background", "ScrollBar_Foreground"}},
      {"DashboardInfo", {"Background", "Foreground", "Font", "ScrollBar_Background", "ScrollBar_Foreground"}},
      {"DashboardItem",
       {"Background", "Foreground", "Font", "FontSelected", "FontPressed", "ScrollBar_Background",
        "ScrollBar_Foreground"}},
  };
}

// The underscore must follow the section's name directly. "DashboardInfo_Font" also starts with
// "Dashboard", but an "I" comes next, so that section is passed over and "DashboardInfo" matches
// with the colour "Font".
bool IsOfSection(std::string_view color) {
  return std::ranges::any_of(Sections(), [&](const Section& section) {
    return color.starts_with(section.Name) && color.substr(section.Name.size()).starts_with('_') &&
           Contains(section.Colors, color.substr(section.Name.size() + 1));
  });
}
}  // namespace

// Tries the full name, then the part after the first underscore, then gives white.
// "DashboardItem_ScrollBar_Background" thus falls back on "ScrollBar_Background", not on
// "Background". In a name without an underscore, npos + 1 is 0, so the second search just repeats
// the first.
Color UITheme::ColorOf(std::string_view name) const {
  const Color* color = _colors.Find(Name(name));
  if (!color) color = _colors.Find(Name(name.substr(name.find('_') + 1)));
  return color ? *color : Color::White;
}

// Checks both ways: a general colour that is absent, and a colour that is neither general nor a
// known variant, such as a misspelt one.
void UITheme::Validate(Checker& check) const {
  for (auto name : RequiredColors) check.Expect(_colors.Find(Name(name)), fmt::format("lacks the colour \"{}\"", name));
  for (auto& [name, color] : _colors.All)
    check.Expect(Contains(RequiredColors, name.Text()) || IsOfSection(name.Text()),
                 fmt::format("has a colour \"{}\", which nothing uses", name.Text()));
}
