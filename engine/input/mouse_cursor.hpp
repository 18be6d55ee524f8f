// How the mouse is shown. The window's system follows what is set here.
#pragma once
#include "engine/core/event.hpp"
#include "engine/math/vector.hpp"
#include "engine/render/texture.hpp"

class MouseCursor {
 public:
  static bool IsVisible() { return _visible; }
  static void SetVisible(bool visible);
  static const Ptr<Texture>& Image() { return _image; }
  static Vec2 Hotspot() { return _hotspot; }
  static void SetImage(Ptr<Texture> image, Vec2 hotspot = {});  // none: the system's arrow. From its upper left corner
  static inline Event<> Changed;

 private:
  static inline bool _visible = true;
  static inline Ptr<Texture> _image;
  static inline Vec2 _hotspot;
};
