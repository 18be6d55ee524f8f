// Hands a text to the clipboard, or to whatever the player chooses on the device's sheet.
#pragma once
#include "engine/platform/services/system.hpp"

class IShareProvider : public Entity {
 public:
  virtual void CopyToClipboard(std::string text) = 0;
  virtual Task<> ShareText(std::string text) = 0;  // until the sheet has closed, whatever was chosen
};

class MobileShareProvider : public IShareProvider {
 public:
  MobileShareProvider(Ref<ClipboardClient> clipboard, Ref<ShareClient> sheet) : _clipboard(clipboard), _sheet(sheet) {}

  void CopyToClipboard(std::string text) override { _clipboard->SetText(std::move(text)); }
  Task<> ShareText(std::string text) override { return _sheet->Share(std::move(text)); }

 private:
  Ref<ClipboardClient> _clipboard;
  Ref<ShareClient> _sheet;
};
