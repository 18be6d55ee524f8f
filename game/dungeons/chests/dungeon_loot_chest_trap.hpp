// Turns some coffins into traps: instead of giving loot, something harmful bursts out a moment after they are opened.
// The stage's plan knows in advance which coffins are trapped.
#pragma once
#include "engine/assets/template.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

class AudioEffect;
class LootChest;

class DungeonLootChestTrap : public Component, public IDungeonBlockInitializable {
 public:
  bool IsTrapped() const { return _isTrapped; }
  float Probability() const { return _probability; }
  const std::vector<Ptr<Template>>& Damages() const { return _damages; }
  std::vector<DungeonElement> Elements() const;  // one for each of Damages

  Task<> TriggerTrap();

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  Ref<LootChest> _chest;
  float _probability = 0.25f;
  Ptr<AudioEffect> _trapTriggeredSfx, _trapActivatedSfx;
  Ref<Transform> _damagePosition;
  std::vector<Ptr<Template>> _damages;  // one of them bursts out

  bool _isTrapped = false;
  int _chosenIndex = -1;
};
