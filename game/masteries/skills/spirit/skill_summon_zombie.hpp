// Raises a zombie from the ground near the point that the player aims at. Living ones lock some of the hero's mana.
#pragma once
#include <optional>

#include "game/player/skills/skill_summon_base.hpp"

class Skill_SummonZombie : public Skill_SummonBase {
 public:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  std::string SummonTemplateAddress() const override { return "Ally-Zombie"; }
  int MaxCount() const override;
  IObservableProperty<bool>& RecallHintShown() const override;
  Name RecallHintKey() const override { return "SpiritMastery-SummonZombie-RecallHint"; }
  bool ValidateInternal(SceneObject& owner) override;
  void SummonSuccess() override { SummonAt(_spawnAt).Detach(); }
  void OnRecalled() override { UpdateLockedPlayerMana(); }
  void InitializeSpawnerInternal(AsyncObjectSpawner& spawner, const Any& customData) override;

  Vec3 AimedPoint() const;
  static std::optional<Vec3> GroundOutsideSpawnRooms(Vec3 position);
  Task<> WatchForDeath(Ref<AsyncObjectSpawner> spawner);
  void UpdateLockedPlayerMana();

  Vec3 _spawnAt;  // chosen when the cast begins
};
