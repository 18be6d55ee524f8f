/*
 * Colours the widgets of one console section, from the current theme or, without one, from
 * built-in colours. The Paints table links each part of a section to the name of a theme colour
 * and to its fallback, and UpdateTheme applies the rows of its own section. OnEnabled subscribes
 * to theme changes and also applies the current theme at once, because changes made while the
 * component was disabled have not reached it. OnDisabled ends the subscription.
 */
#include "game/devtools/console/theme/section_theme.hpp"

#include "engine/core/enum_names.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/console/theme/state_colors.hpp"
#include "game/devtools/console/theme/ui_theme.hpp"

REGISTER_TYPE(SectionTheme);

namespace {
using enum ConsoleSection;
using enum ThemedPart;
// DarkYellow is Yellow with 0.2 taken from red, green and blue, which puts its blue below zero:
// 0.0157 - 0.2 = -0.1843.
constexpr Color Black = Color::Black, White = Color::White, Grey{0.5f, 0.5f, 0.5f, 1},
                Yellow{1, 0.92156863f, 0.015686275f, 1}, DarkYellow{0.8f, 0.72156864f, -0.18431373f, 1};

// Each pair of section and part occurs once, so the order of the rows doesn't matter. Names may
// repeat: "DashboardItem_FontSelected" colours both selected and selection, and "Header" serves
// two sections. A theme then gives both rows the same colour, while their fallbacks differ. A
// graphic assigned to a part that has no row for its section is never tinted here.
constexpr struct {
  ConsoleSection Section;
  ThemedPart Part;
  std::string_view Name;
  Color Plain;  // without a theme
} Paints[]{
    {MainContent, background, "Main_Background", Black},
    {MainContent, font, "Font", White},
    {MainContent, selection, "Foreground", White},
    {MainContent, header, "Header", White},

    {ConsoleList, background, "ConsoleList_Background", Black},
    {ConsoleList, foreground, "ConsoleList_Foreground", Grey},
    {ConsoleList, scrollBarBackground, "ConsoleList_ScrollBar_Background", Black},
    {ConsoleList, scrollBarForeground, "ConsoleList_ScrollBar_Foreground", Grey},

    {CommandLine, background, "CommandLine_Background", Black},
    {CommandLine, foreground, "CommandLine_Foreground", Grey},
    {CommandLine, font, "CommandLine_Font", White},

    {CommandLineControls, background, "CommandLineControls_Background", Grey},
    {CommandLineControls, font, "CommandLineControls_Font", White},

    {Resize, background, "Resize_Background", Black},
    {Resize, foreground, "Resize_Foreground", Grey},
    {Resize, font, "Resize_Font", White},

    {Filter, background, "Filter_Background", Black},
    {Filter, foreground, "Filter_Foreground", Grey},
    {Filter, font, "Filter_Font", White},

    {Suggestions, background, "Suggestions_Background", Black},
    {Suggestions, font, "Suggestions_Font", White},
    {Suggestions, pressed, "Suggestions_FontPressed", DarkYellow},
    {Suggestions, selected, "Suggestions_FontSelected", Yellow},
    {Suggestions, scrollBarBackground, "Suggestions_ScrollBar_Background", Black},
    {Suggestions, scrollBarForeground, "Suggestions_ScrollBar_Foreground", Grey},

    {Dashboard, header, "Dashboard_Header", Black},
    {Dashboard, background, "Dashboard_Background", Black},
    {Dashboard, foreground, "Dashboard_Foreground", Grey},
    {Dashboard, font, "Dashboard_Font", White},
    {Dashboard, scrollBarBackground, "Dashboard_ScrollBar_Background", White},
    {Dashboard, scrollBarForeground, "Dashboard_ScrollBar_Foreground", White},
    {Dashboard, info, "Message_Log", White},
    {Dashboard, warning, "Message_Warnings", White},
    {Dashboard, error, "Message_Errors", White},

    {DashboardInfoPanel, header, "Header", Black},
    {DashboardInfoPanel, background, "DashboardInfo_Background", Black},
    {DashboardInfoPanel, foreground, "DashboardInfo_Foreground", Grey},
    {DashboardInfoPanel, font, "DashboardInfo_Font", White},
    {DashboardInfoPanel, scrollBarBackground, "DashboardInfo_ScrollBar_Background", White},
    {DashboardInfoPanel, scrollBarForeground, "DashboardInfo_ScrollBar_Foreground", White},

    {DashboardItem, background, "DashboardItem_Background", Black},
    {DashboardItem, foreground, "DashboardItem_Foreground", Grey},
    {DashboardItem, font, "DashboardItem_Font", White},
    {DashboardItem, scrollBarBackground, "DashboardItem_ScrollBar_Background", White},
    {DashboardItem, scrollBarForeground, "DashboardItem_ScrollBar_Foreground", White},
    {DashboardItem, pressed, "DashboardItem_FontPressed", DarkYellow},
    {DashboardItem, selected, "DashboardItem_FontSelected", Yellow},
    {DashboardItem, selection, "DashboardItem_FontSelected", White},
    {DashboardItem, required, "DashboardItem_Required", White},
    {DashboardItem, nonRequired, "DashboardItem_NonRequired", White},
    {DashboardItem, toggle, "DashboardItem_Toggle", White},
};
}  // namespace

void SectionTheme::Describe(Fields& f) {
  f("section", _section);
  // The fields take their names from the enumerators, so renaming a part also renames its field.
  // The value of a part is its index in _graphics.
  for (size_t part = 0; part < _graphics.size(); ++part) f(EnumName(ThemedPart(part)), _graphics[part]);
  f("selectable", _selectable);
}

void SectionTheme::UpdateTheme(const UITheme* theme) {
  for (auto& paint : Paints) {
    if (paint.Section != _section) continue;
    const Color color = theme ? theme->ColorOf(paint.Name) : paint.Plain;
    // Relies on the order of ThemedPart. Parts before pressed are lists of graphics that get a
    // tint. From pressed on, the colour goes to a state of the selectable widgets, and any part
    // other than pressed counts as selected. A new part for graphics therefore has to be declared
    // before pressed, and _graphics needs a place for it.
    if (paint.Part < pressed) {
      for (auto& graphic : _graphics[size_t(paint.Part)]) graphic->SetTint(color);
    } else {
      for (auto& widget : _selectable)
        widget->SetColor(paint.Part == pressed ? UiState::Pressed : UiState::Selected, color);
    }
  }
}

void SectionTheme::OnEnabled() {
  // Without a console there is nothing to subscribe to. The null theme then selects the built-in
  // colours, so the section is still painted.
  DebugConsole* console = DebugConsole::Instance.Get();
  if (console) console->ThemeChanged.Add(this, &SectionTheme::UpdateTheme);
  UpdateTheme(console ? console->CurrentTheme() : nullptr);
}

void SectionTheme::OnDisabled() {
  // The console may already be gone when this component is disabled, and its event with it.
  if (DebugConsole::Instance) DebugConsole::Instance->ThemeChanged.Remove(this, &SectionTheme::UpdateTheme);
}
