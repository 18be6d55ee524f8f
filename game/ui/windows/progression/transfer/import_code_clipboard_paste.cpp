#include "game/ui/windows/progression/transfer/import_code_clipboard_paste.hpp"

#include "engine/core/application.hpp"
#include "engine/data/types.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ImportCodeClipboardPaste);

namespace {
constexpr std::string_view CodeShape = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";

bool IsHexDigitAt(std::string_view text, size_t at) { return at < text.size() && std::isxdigit(uint8_t(text[at])); }

bool HasCodeAt(std::string_view text, size_t start) {
  for (size_t i = 0; i < CodeShape.size(); ++i)
    if (CodeShape[i] == '-' ? text[start + i] != '-' : !IsHexDigitAt(text, start + i)) return false;
  return !IsHexDigitAt(text, start + CodeShape.size()) && (start == 0 || !IsHexDigitAt(text, start - 1));
}
}  // namespace

std::optional<Guid> ImportCodeClipboardPaste::TryFindSingleGuid(std::string_view text) {
  Guid found;
  for (size_t at = 0; at + CodeShape.size() <= text.size(); ++at) {
    if (!HasCodeAt(text, at)) continue;
    const Guid code = *Guid::Parse(text.substr(at, CodeShape.size()));
    if (found != Guid() && found != code) return std::nullopt;
    found = code;
  }
  return found == Guid() ? std::nullopt : std::optional(found);
}

void ImportCodeClipboardPaste::OnCreated() {
  Application::FocusChanged.Add(this, [this](bool hasFocus) {  // the player may have copied the code in another app
    if (hasFocus && Find<UiInputField>()->IsFocused()) PasteNews();
  });
  Input::AnyPress.Add(this, &ImportCodeClipboardPaste::PasteByKeys);
}

void ImportCodeClipboardPaste::PasteByKeys(InputDevice& keyboard, ControlId key) {
  if (key != Key::V || !keyboard.IsPressed(Key::Ctrl) || !Find<UiInputField>()->IsFocused()) return;
  if (const auto code = TryFindSingleGuid(Facade::Host->Clipboard->Text())) Paste(*code);
}

void ImportCodeClipboardPaste::OnPointerDown(PointerEvent& event) {
  PasteNews();
  const bool isFinger = event.Id >= 0;
  if (isFinger && _pastedFrame == Time::Frame()) event.ClickEligible = false;
}

void ImportCodeClipboardPaste::PasteNews() {
  const std::optional<Guid> code = TryFindSingleGuid(Facade::Host->Clipboard->Text());
  if (code && code != _pasted) Paste(*code);
}

void ImportCodeClipboardPaste::Paste(const Guid& code) {
  _pasted = code;
  _pastedFrame = Time::Frame();
  Find<UiInputField>()->SetText(code.ToString());
}
