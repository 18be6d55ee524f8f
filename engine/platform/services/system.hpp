// The system around the game: clipboard, sharing, links, restart, vibration, bars.
#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/core/posted_event.hpp"
#include "engine/core/task.hpp"

class ClipboardClient : public Entity {
 public:
  virtual void SetText(std::string text) { _text = std::move(text); }
  virtual std::string Text() const { return _text; }

 private:
  std::string _text;
};

class ShareClient : public Entity {
 public:
  // Ends when the player is done, whatever he chose. Without a file only the text is shared.
  virtual Task<> Share(std::string /*text*/, std::filesystem::path /*file*/ = {}) { co_return; }
};

class LinksClient : public Entity {
 public:
  virtual void Open(std::string_view /*url*/) {}  // a page or a mail, in the system's program for it
};

class RestartClient : public Entity {
 public:
  virtual void Restart() {}  // ends this process at once; a new one begins as after a start by hand
};

class VibrationClient : public Entity {
 public:
  virtual bool IsThere() const { return false; }
  virtual void Vibrate(int64_t /*milliseconds*/) {}
  virtual void OneShot(int64_t /*milliseconds*/, int /*amplitude, -1: the usual*/) {}  // from Android API level 26 on
  virtual void Predefined(int /*effect*/) {}                                           // from Android API level 29 on
};

class SystemBarsClient : public Entity {
 public:
  virtual void Hide() {}
  PostedEvent<> Shown{this};  // the player has swiped them into view

  struct PixelSize {
    int Width = 0, Height = 0;
  };
  virtual PixelSize WindowSize() const { return {}; }  // zeros if it is unknown
};
