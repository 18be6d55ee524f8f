// In a dungeon block: shows one of several looks of a prop, always the same for the same block.
#include "engine/data/types.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"

class RandomizeObjectVariant : public Component, public IDungeonBlockInitializable {
 public:
  void Initialize(const PlacedDungeonBlock& block) override {
    const auto variants = _parent->Children();
    const int shown = DungeonRolls::VariantIndex(block.BlockGuid, Object().Name, int(variants.size()));
    for (size_t i = 0; i < variants.size(); ++i) variants[i]->Object().SetActive(int(i) == shown);
  }

  void Describe(Fields& f) override { f("parent", _parent, Fill::Self); }

 private:
  Ref<Transform> _parent;  // of the variants
};
REGISTER_TYPE(RandomizeObjectVariant);
