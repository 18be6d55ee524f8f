#pragma once
#include "engine/camera/screen.hpp"
#include "engine/scene/scene.hpp"

// A new active scene, for fixtures whose members need the screen's size while they are made.
inline Ptr<Scene> SceneOnScreen(float width, float height, const char* name = "Test") {
  Screen::SetSize({width, height});
  return Scenes::Create(name, true);
}
