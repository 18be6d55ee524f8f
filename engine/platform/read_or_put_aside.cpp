/*
 * Runs reading and taking under one guard and moving under another, so a failed move doesn't reach
 * the caller either.
 */
#include "engine/platform/read_or_put_aside.hpp"

#include "engine/core/guarded.hpp"

void Files::ReadOrPutAside(const Path& file, FunctionRef<void(std::string text)> take) {
  const bool isSound = Guarded([&] {
    if (auto text = Read(file)) take(std::move(*text));
  });
  if (!isSound) Guarded([&] { Move(file, file.string() + ".damaged"); });
}
