/*
 * Finds the saved place and size of a control by the name of its object, so renaming an object
 * detaches it from what was saved under its old name.
 */
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

#include "engine/scene/scene_object.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

MobileUI& ControlLayout::Saved() { return Facade::Storage->SharedStorage->Settings.MobileUI; }

std::string ControlLayout::KeyOf(std::string_view name) {
  std::string key(name);
  // Names must differ in more than these characters, or two controls share an entry.
  std::erase_if(key, [](char c) { return c == ' ' || c == '(' || c == ')'; });
  std::ranges::replace(key, '.', '_');  // dots separate the keys of a path
  return key;
}

MobileUIControl& ControlLayout::EntryOf(const SceneObject& control) { return Saved()[KeyOf(control.Name)]; }
