// A window whose end is an answer: by its own buttons or by Back. The keys that open other windows leave it alone.
#pragma once

struct IAsksPlayer {
  virtual ~IAsksPlayer() = default;
  virtual bool AwaitsAnswer() const = 0;
};
