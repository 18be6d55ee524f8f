// Enemies that wait on shelves of rock above a passage, and leap down when the hero comes.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/spawns/held_enemy.hpp"

class GenericPlayerTrigger;
class Template;

// They are there only if the block's enemy family uses such spots. The hero wakes all of them when he comes near a
// shelf or into the trigger, or hits one. If he is up there with them, they only stand up.
class HewnCaveShelfAmbush : public Component, public IDungeonBlockInitializable {
 public:
  const std::vector<Ref<Transform>>& From() const { return _from; }  // the shelves
  const std::vector<Ref<Transform>>& To() const { return _to; }      // where an enemy lands from each shelf
  Ref<GenericPlayerTrigger> Wake() const { return _wake; }

  void WakeUp();

  // Whether the hero is nearer to the floor than to the shelf.
  static constexpr bool LeapsDown(float shelfY, float floorY, float heroY) { return heroY < (shelfY + floorY) / 2; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  struct Waiting {
    HeldEnemy Enemy;
    Ref<Transform> Landing;
  };
  void Spawn(int index);
  void Hold(SceneObject& enemy, Ref<Transform> landing);
  Task<> WatchHero();
  bool HeroNearShelf() const;
  Task<> DropAll();
  Task<> Drop(Waiting jumper);
  static bool HeroBelow(const AI& enemy, const Transform& landing);

  Guid _guid;
  std::vector<Ref<Transform>> _from, _to;
  Ref<GenericPlayerTrigger> _wake;
  Ptr<Template> _landing;  // dust
  float _wakeRadius = 5;

  Ref<DungeonBlock> _block;
  std::string _key;
  std::vector<Waiting> _waiting;
  Subscription _waking;
  bool _woken = false;
};
