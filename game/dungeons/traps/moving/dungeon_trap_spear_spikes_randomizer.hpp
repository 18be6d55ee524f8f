// Decides for each block whether its spears still work, and whether a harpy plate lies there instead.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class DungeonHarpyPlate;
class DungeonTrapSpearSpikes;
struct TrapMeta;

class DungeonTrapSpearSpikesRandomizer : public Component, public IDungeonBlockInitializable {
 public:
  static constexpr double Probability = 0.5;  // of a working trap, whether spears or a harpy plate

  const Guid& RandomizerGuid() const { return _guid; }
  std::string RollKey() const { return _guid.ToString(); }
  Ref<DungeonHarpyPlate> HarpyPlate() const { return _harpyPlate; }
  float HarpyChance() const { return _harpyPlate ? _harpyChance : 0; }
  void AddRollsTo(TrapMeta& trap) const;  // so that plans roll the same for either trap

  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;

 private:
  Guid _guid;
  Ref<DungeonTrapSpearSpikes> _trap;
  Ref<DungeonHarpyPlate> _harpyPlate;
  float _harpyChance = 0.5f;
};
