// The boons and banes of a dungeon's floor, a line for each.
#pragma once
#include <span>

#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/ui/kit/widgets/row_pool.hpp"

class DungeonFloorModifierPool;
class DungeonSettings;
class UILocalizedLabel;
struct PickedModifier;

class UIDungeonModifierList : public Component {
 public:
  Task<> ShowAsync(Ref<DungeonSettings> dungeon, int floor);  // this week's; a newer call replaces an older one
  void Show(const DungeonFloorModifierPool* pool, std::span<const PickedModifier> picks);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _template;  // the rows are copies of it, with the same parent
  Ref<SceneObject> _empty;          // shown if there are no rows
  bool _withDescription = true;
  Color _positiveColor{0.72f, 0.9f, 0.62f, 1}, _negativeColor{0.95f, 0.55f, 0.45f, 1};
  RowPool _rows{Object()};
  int _version = 0;
};
