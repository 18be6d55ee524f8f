// Where the save keeps the place and size of each control on the screen.
#pragma once
#include <string>
#include <string_view>

#include "game/save/schema/settings/mobile_ui.hpp"

class SceneObject;

// A control in play and its twin in the editing window have the same name, and so share an entry.
namespace ControlLayout {
MobileUI& Saved();
std::string KeyOf(std::string_view name);  // "Skill Button (1)" is "SkillButton1"
MobileUIControl& EntryOf(const SceneObject& control);
}  // namespace ControlLayout
