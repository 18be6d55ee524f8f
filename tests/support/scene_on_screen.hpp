#pragma once
#include "engine/camera/screen.hpp"
#include "engine/scene/scene.hpp"

// Sets the screen's size and returns a new active scene. For fixtures whose members need the size when they are made.
inline Ptr<Scene> SceneOnScreen(float width, float height, const char* name = "Test") {
  Screen::SetSize({width, height});
  return Scenes::Create(name, true);
}
