/*
 * Holds the picture's size, its safe area and the wanted resolution for the whole program.
 */
#include "engine/camera/screen.hpp"

#include <algorithm>
#include <optional>

#include "engine/core/start_up.hpp"

namespace {
Vec2 size{1280, 720};
Rect safe{{}, size};
std::optional<Vec2Int> resolution;
START_UP(ResetStatics, [] { resolution.reset(); });
}  // namespace

Vec2 Screen::Size() { return size; }
Rect Screen::SafeArea() { return safe; }
void Screen::SetSize(Vec2 pixels) { SetSize(pixels, {{}, pixels}); }
void Screen::SetSize(Vec2 pixels, const Rect& safeArea) {
  // At least one pixel along each edge, so that a ratio of the edges does not divide by zero.
  size = {std::max(pixels.X, 1.f), std::max(pixels.Y, 1.f)};
  safe = safeArea;
}

Vec2Int Screen::Resolution() { return resolution.value_or(Vec2Int{int(size.X), int(size.Y)}); }
void Screen::SetResolution(Vec2Int pixels) { resolution = pixels; }
