// The Rogue's nodes that give a skill for a slot, with the numbers of that skill.
#pragma once
#include "engine/math/color.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"

class AudioEffect;
class Material;
class Skill_FistfulOfSand;
class Skill_KnifeThrow;
class Skill_ShadowStep;

template <class Skill> using RogueMasteryActiveSkillData = ActiveMasteryNodeOf<MasteryTree::Rogue, Skill>;

// Sand in the eyes of all enemies in a cone in front of the hero.
class RogueMastery_FistfulOfSand : public RogueMasteryActiveSkillData<Skill_FistfulOfSand> {
 public:
  float TargetFrontDot = 0.5f;
  ::Name ThrowState = "Sand-Throw";
  float ReleaseTime = 0.31f, ExitTime = 0.4f;
  AssetRef<AudioEffect> ThrowSfx;
  AssetRef<Template> DustVfx;
  float DustRange = 5;  // how far the dust flies at the speed that is set in its template
  float DustLifetime = 2;
  AssetRef<Template> BlindVfx;
  float BlindVfxAboveHead = 0.45f;
  Color BlindPopupColor{0.95f, 0.85f, 0.55f, 1};

  float BlindDuration() const { return AtCurrentLevel(_blindDuration); }
  float ConeAngle() const { return AtCurrentLevel(_coneAngle); }  // the full angle
  float Reach() const { return AtCurrentLevel(_reach); }
  float BlindDurationAt(int level) const { return AtLevel(_blindDuration, level); }
  float ConeAngleAt(int level) const { return AtLevel(_coneAngle, level); }
  float ReachAt(int level) const { return AtLevel(_reach, level); }

  int MaxLevel() const override { return int(_blindDuration.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _blindDuration, _coneAngle, _reach;
};

// The hero throws the dagger in his hand.
class RogueMastery_KnifeThrow : public RogueMasteryActiveSkillData<Skill_KnifeThrow> {
 public:
  ::Name RightHandState = "Knife-Throw-R", LeftHandState = "Knife-Throw-L";
  float ExitTime = 1;
  AssetRef<AudioEffect> ThrowSfx;
  AssetRef<Template> Projectile;
  float Speed = 25, GravityScale = 0.3f;
  float PointBlankDistance = 2;  // a target nearer than this is hit at once
  float HiddenFor = 0.55f;       // seconds without the dagger in his hand

  int Knives() const { return AtCurrentLevel(_knives); }
  float PierceDamage() const { return AtCurrentLevel(_pierceDamage); }
  std::optional<int> Capacity() const override { return std::max(Knives(), 1); }

  int MaxLevel() const override { return int(_knives.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _knives;
  std::vector<float> _pierceDamage;
};

// A dash around an enemy to its back. For a moment the enemy can't turn.
class RogueMastery_ShadowStep : public RogueMasteryActiveSkillData<Skill_ShadowStep> {
 public:
  float TargetDistance = 6, TargetFrontDot = 0.5f;
  float BossWindowScale = 0.5f;
  float BehindGap = 0.6f;                 // between the enemy's body and the spot behind it
  std::vector<float> SideAngles{30, 40};  // tried to both sides if there is no room straight behind the enemy
  float SpotMaxStep = 0.6f;
  float PathSampleStep = 0.3f;
  float DashSpeed = 20, MinDashDuration = 0.2f;
  ::Name DashState = "Armed-Fall";
  AssetRef<Material> DashMaterial;
  AssetRef<AudioEffect> DashStartSfx, DashEndSfx;

  float BackstabWindow() const { return AtCurrentLevel(_backstabWindow); }  // seconds after the dash

  int MaxLevel() const override { return int(_backstabWindow.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _backstabWindow;
};
