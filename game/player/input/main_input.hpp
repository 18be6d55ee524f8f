// The game's actions by their names. Their controls are set in content/player/input.json.
#pragma once
#include "engine/input/action.hpp"

class MainInput {
 public:
  explicit MainInput(const ActionSetData& bindings) : Asset(bindings) {}  // throws if an action is missing

  ActionSet Asset;

  // Disabled while a window is open.
  struct GameplayActions {
    ActionMap& Map;
    InputAction &Movement = Map["Movement"], &Look = Map["Look"], &Run = Map["Run"], &Roll = Map["Roll"];
    InputAction &LightAttack = Map["LightAttack"], &HeavyAttack = Map["HeavyAttack"], &Kick = Map["Kick"];
    InputAction &Block = Map["Block"], &HealPotion = Map["HealPotion"];
    InputAction &SkillY = Map["SkillY"], &SkillX = Map["SkillX"], &SkillA = Map["SkillA"];
    InputAction &RT = Map["RT"], &LT = Map["LT"];
    InputAction &LockTarget = Map["LockTarget"], &SelectTarget = Map["SelectTarget"];
    InputAction &ForceLockTarget = Map["ForceLockTarget"], &ForceUnlockTarget = Map["ForceUnlockTarget"];
    InputAction &Interact = Map["Interact"], &IgnoreLootFilters = Map["IgnoreLootFilters"];
    InputAction &InteractionScrollUp = Map["InteractionScrollUp"],
                &InteractionScrollDown = Map["InteractionScrollDown"];
  } Gameplay{Asset["Gameplay"]};

  struct GlobalActions {
    ActionMap& Actions;
    InputAction &ChangeLeftSlot = Actions["ChangeLeftSlot"], &ChangeRightSlot = Actions["ChangeRightSlot"];
    InputAction &Inventory = Actions["Inventory"], &Equipment = Actions["Equipment"], &Quests = Actions["Quests"];
    InputAction &Map = Actions["Map"], &Teleport = Actions["Teleport"], &Mastery = Actions["Mastery"];
    InputAction &Donate = Actions["Donate"], &Settings = Actions["Settings"], &Menu = Actions["Menu"];
    InputAction &ShowMouse = Actions["ShowMouse"], &Touch = Actions["Touch"];
  } Global{Asset["Global"]};
};
