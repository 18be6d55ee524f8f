// Pastes a code from the clipboard into the import field when the player selects it, or returns to it from another app.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class ImportCodeClipboardPaste : public Component, public ISelect, public IPointerDown {
 public:
  static std::optional<Guid> TryFindSingleGuid(std::string_view text);  // nullopt if it has no code, or different ones

  void OnCreated() override;
  void OnSelect() override { PasteNews(); }
  void OnPointerDown(PointerEvent& event) override;  // a tap that has pasted a code opens no keyboard

 private:
  void PasteNews();  // skips the code that was pasted last, so that it doesn't replace what the player types
  void PasteByKeys(InputDevice& keyboard, ControlId key);
  void Paste(const Guid& code);

  std::optional<Guid> _pasted;
  std::optional<int64_t> _pastedFrame;
};
