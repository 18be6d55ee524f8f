// The boons and banes that the floors of a dungeon may have.
#pragma once
#include <string_view>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/dungeons/logic/plan/floor_modifiers.hpp"

class Sprite;

class DungeonFloorModifierPool : public Asset {
 public:
  struct Definition {
    ModifierSpec Spec;             // for ModifierPicker
    LocString Title, Description;  // in Description {0} is the value, {1} the element or, without one, the second value
    Ptr<Sprite> Icon;

    void Describe(Fields& f);
  };

  FloorModifierPool ToPool() const;
  const Definition* Find(std::string_view id) const;

  void Describe(Fields& f) override;

 private:
  std::vector<int> _countPerFloor{1, 1, 2, 2, 2, 2, 2, 2};  // by floor; deeper floors use the last one
  std::vector<Definition> _positive, _negative;             // a floor gets one from _positive, the rest from _negative
};
