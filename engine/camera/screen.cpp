#include "engine/camera/screen.hpp"

#include <algorithm>

namespace {
Vec2 size{1280, 720};
Rect safe{{}, size};
}  // namespace

Vec2 Screen::Size() { return size; }
Rect Screen::SafeArea() { return safe; }
void Screen::SetSize(Vec2 pixels) { SetSize(pixels, {{}, pixels}); }
void Screen::SetSize(Vec2 pixels, const Rect& safeArea) {
  size = {std::max(pixels.X, 1.f), std::max(pixels.Y, 1.f)};
  safe = safeArea;
}
