// A side room of the arena in which the enemies of a wave appear. Its gates are open while anybody is inside.
#pragma once
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

class AI;
class ArenaCharacterTrigger;
class AutoControlledGates;
class CharacterBase;
struct ArenaEnemySettings;

class ArenaSpawner : public Component {
 public:
  // Of the rooms that are enabled.
  static bool IsInSpawnRoom(Ref<CharacterBase> character);
  static bool IsInSpawnRoomArea(Vec3 point);

  bool IsAvailable() const { return !IsHeroInside(); }
  bool AreaContains(Vec3 point) const;  // at any height
  Vec3 ExitPoint() const;               // just outside, on the line from the room's middle through its gates

  // At the given point, else at one of the room's own. None if the spawner's turn brought nothing.
  Task<Ref<SceneObject>> Spawn(ArenaEnemySettings enemy, Ref<Transform> spawnPoint);

  // The monsters that have stayed so long since they came, or since the hero left. None while he is inside.
  std::vector<Ref<AI>> LingeringEnemies(double now, double seconds) const;
  void LeadOut(Ref<AI> enemy);  // puts him before the gates and sets him on the hero

  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Stay {
    Ref<CharacterBase> Character;
    double Since = 0;
  };

  bool Holds(const CharacterBase& character) const;
  bool IsHeroInside() const;
  bool IsHeroOnGrate() const;
  Bounds RoomArea() const;
  Transform& RandomSpawnPoint() const;
  Task<> CloseGatesSoon();
  void OnEntered(CharacterBase& character);
  void OnLeft(Ref<CharacterBase> character);
  void RestartStays();

  Ref<AutoControlledGates> _gates;
  Ref<ArenaCharacterTrigger> _openGatesTrigger;  // covers the room
  Ref<Transform> _spawnPointsParent;
  float _exitMargin = 1;        // from the room's area to the exit point
  float _exitGroundRadius = 1;  // how far from there walkable ground is looked for
  std::vector<Stay> _enteredAt;
};
