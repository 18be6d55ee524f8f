// How the mouse pointer looks. NativeDevices applies what is set here.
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
  // Null is the system's arrow. The hotspot is counted from the image's upper left corner.
  static void SetImage(Ptr<Texture> image, Vec2 hotspot = {});
  static inline Event<> Changed;

 private:
  static inline bool _visible = true;
  static inline Ptr<Texture> _image;
  static inline Vec2 _hotspot;
};
