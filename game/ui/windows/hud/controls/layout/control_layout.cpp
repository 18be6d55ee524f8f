#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

#include "engine/scene/scene_object.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

MobileUI& ControlLayout::Saved() { return Facade::Storage->SharedStorage->Settings.MobileUI; }

std::string ControlLayout::KeyOf(std::string_view name) {
  std::string key(name);
  std::erase_if(key, [](char c) { return c == ' ' || c == '(' || c == ')'; });
  std::ranges::replace(key, '.', '_');  // dots part the keys of a path
  return key;
}

MobileUIControl& ControlLayout::EntryOf(const SceneObject& control) { return Saved()[KeyOf(control.Name)]; }

// Their corners are round: squares are discs.
float ControlLayout::RoomToGrow(const Rect& control, const Rect& other) {
  const Vec2 apart = control.Center() - other.Center(), sizes = (control.Size() + other.Size()) / 2;
  return std::max(
             {std::abs(apart.X) / sizes.X, std::abs(apart.Y) / sizes.Y, Length(apart) / std::max(sizes.X, sizes.Y)}) *
         0.99f;
}
