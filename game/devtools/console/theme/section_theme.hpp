// Paints the widgets of one section of the console in the colours of the current theme.
#pragma once
#include <array>

#include "engine/ui/ui_graphic.hpp"

class StateColors;
class UITheme;

enum class ConsoleSection : uint8_t {
  MainContent,
  ConsoleList,
  CommandLine,
  CommandLineControls,
  Resize,
  Filter,
  Suggestions,
  Dashboard,
  DashboardInfoPanel,
  DashboardItem
};

// The role of a widget in its section. Templates use these names: `"SectionTheme": {"section": "Filter", "font":
// ["#label"]}`
enum class ThemedPart : uint8_t {
  header,
  background,
  foreground,
  font,
  selection,
  scrollBarBackground,
  scrollBarForeground,
  nonRequired,
  required,
  toggle,
  info,
  warning,
  error,
  pressed,  // this and the next are states of the widgets that templates list as "selectable"
  selected
};

class SectionTheme : public Component {
 public:
  void UpdateTheme(const UITheme* theme);  // null: the plain default colours

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  ConsoleSection _section = ConsoleSection::MainContent;
  std::array<std::vector<Ref<UiGraphic>>, size_t(ThemedPart::pressed)> _graphics;
  std::vector<Ref<StateColors>> _selectable;
};
