// A side room of the arena, in which most enemies appear. Its gates are open while anybody is inside.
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
  // These check all enabled rooms.
  static bool IsInSpawnRoom(Ref<CharacterBase> character);
  static bool IsInSpawnRoomArea(Vec3 point);

  bool IsAvailable() const { return !IsHeroInside(); }
  bool AreaContains(Vec3 point) const;  // at any height
  Vec3 ExitPoint() const;               // just outside, on the line from the room's middle through its gates

  // Spawns the enemy at the given point, by default at a random spawn point of the room. Returns null if nothing was
  // spawned.
  Task<Ref<SceneObject>> Spawn(ArenaEnemySettings enemy, Ref<Transform> spawnPoint);

  // The monsters that have been in the room for `seconds` since they came in, or since the hero left. Empty while the
  // hero is inside.
  std::vector<Ref<AI>> LingeringEnemies(double now, double seconds) const;
  void LeadOut(Ref<AI> enemy);  // puts it in front of the gates, and makes it attack the hero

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
  float _exitMargin = 1;        // distance from the room's area to the exit point
  float _exitGroundRadius = 1;  // walkable ground is searched this far around the exit point
  std::vector<Stay> _enteredAt;
};
