// The node of the war wind skill, with the numbers of the spin.
#pragma once
#include "game/combat/damage/animation_tags.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"

class Skill_WarWind;

class WarfareMastery_WarWind : public ActiveMasteryNodeOf<MasteryTree::Warfare, Skill_WarWind> {
 public:
  ::Name State = "warfare_war_wind_spin";
  std::vector<float> Turns{0.27f, 0.63f};  // when each turn strikes. All times are in seconds at speed 1
  float ExitTime = 0.6f;
  float RootMotionScale = 0.5f;
  float BladesSpeed = 0.8f, BluntSpeed = 0.65f, ShieldsSpeed = 0.8f;
  float Radius = 2;  // from the hero to the surface of an enemy's body
  AnimationTags::Tag Tags = AnimationTags::Tag::None;
  float ShoveDistance = 2.5f;  // by all turns together
  std::vector<float> ShoveShares{0, 1};
  float ShoveDuration = 0.35f;
  float CameraShake = 0.03f;

  float DamageScale() const { return AtCurrentLevel(_damageScale); }
  float DamageScaleAt(int level) const { return AtLevel(_damageScale, level); }
  float ThrownBy(int turn) const;  // how far an enemy has been shoved once that turn is done
  float ShoveOnTurn(int turn) const { return ThrownBy(turn) - ThrownBy(turn - 1); }
  float SpeedOf(DualStanceFamily family) const;

  int MaxLevel() const override { return int(_damageScale.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _damageScale;
};
