// A window that asks the player something. Until he has answered, the keys that open other windows don't close it.
#pragma once

struct IAsksPlayer {
  virtual ~IAsksPlayer() = default;
  virtual bool AwaitsAnswer() const = 0;
};
