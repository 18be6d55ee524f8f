#include "engine/input/mouse_cursor.hpp"

void MouseCursor::SetVisible(bool visible) {
  if (std::exchange(_visible, visible) != visible) Changed.RaiseGuarded();
}

void MouseCursor::SetImage(Ptr<Texture> image, Vec2 hotspot) {
  if (image == _image && hotspot == _hotspot) return;
  _image = std::move(image);
  _hotspot = hotspot;
  Changed.RaiseGuarded();
}
