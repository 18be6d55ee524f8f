// The system around a game on a desktop.
#pragma once
#include "engine/platform/services/system.hpp"

class DesktopClipboard : public ClipboardClient {
 public:  // without a window, only this program sees the text
  struct OfSystem {
    void (*SetText)(const std::string& text);
    std::string (*Text)();
  };
  static inline const OfSystem* Reachable = nullptr;  // set by the window while it exists

  void SetText(std::string text) override;
  std::string Text() const override;
};

class DesktopShare : public ShareClient {
 public:  // a desktop has no dialog for it: the text is put on the clipboard
  explicit DesktopShare(ClipboardClient& clipboard) : _clipboard(clipboard) {}
  Task<> Share(std::string text, std::filesystem::path file) override;

 private:
  ClipboardClient& _clipboard;
};

class DesktopLinks : public LinksClient {
 public:
  void Open(std::string_view url) override;  // http, https and mailto only
};

class DesktopRestart : public RestartClient {
 public:
  void Restart() override;
};
