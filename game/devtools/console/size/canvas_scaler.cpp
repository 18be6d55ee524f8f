/*
 * Scales the console's interface by buttons, a number field and commands. Each way of changing the
 * scale ends in SetScale, which stores the clamped percentage, rewrites the field, adjusts the
 * scaler and then has the console's size fitted again. The stored preference is the one place that
 * holds the scale, so CurrentScale reads it anew on each call. The step of the buttons is stored
 * separately and changes nothing on screen.
 */
#include "game/devtools/console/size/canvas_scaler.hpp"

#include <charconv>

#include "engine/ui/ui_scaler.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UICanvasScaler);

DEBUG_COMMAND(&UICanvasScaler::ConsoleScale,
              {.Prefix = "console",
               .Name = "scale",
               .Description = "Set console ui scale.",
               .Options = {{.Name = "value",
                            .AlternativeNames = {"v"},
                            .AvailableValues = {"50", "75", "100", "125", "150", "200"}},
                           {"step",
                            "false",
                            "Set this flag to apply value as \"scale step\" for ui buttons '-' and '+' instead of "
                            "actual ui scale",
                            {"s"}}},
               .DisplayOptions = CommandDisplayOptions::Console});
// The dashboard gets its own command, which has no step option.
DEBUG_COMMAND(
    &UICanvasScaler::SetScale,
    {.Prefix = "console",
     .Description = "Set console ui scale.",
     .Options = {{.Name = "value", .AlternativeNames = {"v"}, .AvailableValues = {"100", "125", "150", "200"}}},
     .DisplayOptions = CommandDisplayOptions::Dashboard});
DEBUG_COMMAND(&UICanvasScaler::RefreshConsoleScale,
              {.Prefix = "console", .Name = "refresh-scale", .DisplayOptions = CommandDisplayOptions::Console});

void UICanvasScaler::Describe(Fields& f) {
  f("scaler", _scaler, Fill::Parent);
  f("initialResolutionReference", _initialResolutionReference);
  f("plus", _plus, Fill::Required);
  f("minus", _minus, Fill::Required);
  f("exact", _exact, Fill::Self);
  f("step", _step);
}

int UICanvasScaler::CurrentScale() const {
  return Facade::Host->Prefs.GetInt(PrefsSaveUIScale_ScaleValue, DefaultScale);
}
int UICanvasScaler::ScaleStep() const { return Facade::Host->Prefs.GetInt(PrefsSaveUIScale_ScaleStep, _step); }

void UICanvasScaler::OnCreated() {
  // The field accepts digits only, but ResetInput shows the scale with a percent sign. Gaining the
  // focus therefore replaces "150%" with "150".
  _exact->Filter = [](char32_t letter) { return letter >= '0' && letter <= '9'; };
  _exact->Focused.Add(this, [this] { _exact->SetText(std::to_string(CurrentScale())); });
  _exact->Unfocused.Add(this, &UICanvasScaler::ResetInput);
  _exact->Submitted.Add(this, [this](const std::string&) { Submit(); });
  _plus->Clicked.Add(this, [this] { SetScale(CurrentScale() + ScaleStep()); });
  _minus->Clicked.Add(this, [this] { SetScale(CurrentScale() - ScaleStep()); });
}

void UICanvasScaler::Submit() {
  const std::string& text = _exact->Text();
  int value = 0;
  // The number must be read before Unfocus, since Unfocused is bound to ResetInput, which
  // overwrites the text. An empty text or a number too large for an int fails to parse, and the
  // scale stays as it was.
  const bool isNumber = std::from_chars(text.data(), text.data() + text.size(), value).ec == std::errc();
  _exact->Unfocus();
  if (isNumber) SetScale(value);
}

void UICanvasScaler::ResetInput() { _exact->SetText(fmt::format("{}%", CurrentScale())); }

void UICanvasScaler::SetScale(int value) {
  Facade::Host->Prefs.Set(PrefsSaveUIScale_ScaleValue, std::clamp(value, 50, 200));
  ResetInput();
  // A smaller reference makes everything larger: at 150 percent, 1920 by 1080 becomes 1280 by 720
  // units.
  _scaler->Reference = _initialResolutionReference / (float(CurrentScale()) / 100);
  // The size limits of the console are in units, so the part of the screen they stand for changes
  // with the scale.
  if (DebugConsole::Instance) DebugConsole::Instance->Processor.ExecuteCommand("console.refresh-size", true);
}

void UICanvasScaler::ConsoleScale(int value, bool step) {
  if (step)
    Facade::Host->Prefs.Set(PrefsSaveUIScale_ScaleStep, std::clamp(value, 1, 50));
  else
    SetScale(value);
}
