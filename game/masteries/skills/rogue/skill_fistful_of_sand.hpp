// The hero throws sand, which blinds all enemies in a cone in front of him for a while. Bosses only flinch.
#pragma once
#include <span>
#include <vector>

#include "engine/math/vector.hpp"
#include "game/player/skills/player_skill_base.hpp"

class AI;
class RogueMastery_FistfulOfSand;
class Template;

class Skill_FistfulOfSand : public PlayerSkillBase {
 public:
  static constexpr Name NoEnemyKey = "Rogue-FistfulOfSand-NoEnemy-Validation",
                        BlindedKey = "Rogue-FistfulOfSand-Blinded-Popup", BlindKey = "Skill_FistfulOfSand";

  struct Candidate {
    Vec3 Position;
    float Radius = 0;
    Ref<AI> Enemy;
  };

  // Distances are horizontal.
  static bool InReach(Vec3 hero, const Candidate& enemy, float reach);  // to the surface of its body
  static bool InCone(Vec3 hero, Vec3 direction, const Candidate& enemy, float reach, float coneDegrees);
  // The index of the enemy to aim at: the locked enemy if it is in reach, at any angle, or otherwise the nearest one in
  // front of the hero, up to the angle whose cosine is `frontDot`. -1 if there is none.
  static int AimAt(Vec3 hero, Vec3 facing, std::span<const Candidate> enemies, int locked, float reach, float frontDot);
  static float DustSpeedScale(float reach, float handAhead, float dustRange);

  void OnFirstFrame() override;

 protected:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;

 private:
  Task<> LoadEffects();
  Task<> Throw(Ref<Player> player, Callback<void()> onSuccess);
  void Release(Player& player, Vec3 direction, const RogueMastery_FistfulOfSand& node);

  Ref<AI> AimOf(const Player& player, const RogueMastery_FistfulOfSand& node);
  void CollectCandidates(const Player& player, float reach);
  void SpawnDust(const Player& player, Vec3 from, Vec3 direction, const RogueMastery_FistfulOfSand& node) const;
  void Blind(AI& enemy, SceneObject& thrower, const RogueMastery_FistfulOfSand& node) const;

  std::vector<Candidate> _candidates;  // reused, which saves allocations
  std::vector<Ref<AI>> _hits;
  Ptr<Template> _dust, _blindLook;  // null until they are loaded
};
