// The small passive nodes of the Rogue tree. Their functions return the value for the level to which the selected hero
// has learned the node, or a value without effect if he hasn't learned it. Functions whose names end in `At` return the
// value for any level.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using RogueMasterySkillData = MasteryNodeOf<MasteryTree::Rogue>;

// A root node of the Rogue tree.
class RogueMastery : public RogueMasterySkillData {
 public:
  int AddDexterity() const { return AtCurrentLevel(_addDexterity); }
  float EvasionStaminaPrice() const { return AtCurrentLevel(_evasionStaminaPrice); }  // -0.1: dodges cost 10% less

  int MaxLevel() const override { return int(_addDexterity.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _addDexterity;
  std::vector<float> _evasionStaminaPrice;
};

// Stabs with a dagger ignore some or all of a helpless enemy's armour.
class RogueMastery_BetweenThePlates : public RogueMasterySkillData {
 public:
  float ArmourIgnore() const { return AtCurrentLevel(_armourIgnore); }  // a share

  int MaxLevel() const override { return int(_armourIgnore.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _armourIgnore;
};

// A heavy attack kills an enemy who lies on the ground, or at least does more damage.
class RogueMastery_CoupDeGrace : public RogueMasterySkillData {
 public:
  float Reach = 1.5f;

  float DamageScale() const { return AtCurrentLevel(_damageScale, 1.f); }
  float DamageScaleAt(int level) const { return AtLevel(_damageScale, level); }

  int MaxLevel() const override { return int(_damageScale.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _damageScale;
};

// A cut that makes an enemy limp.
class RogueMastery_Hamstring : public RogueMasterySkillData {
 public:
  float SpeedScale = 0.6f, BossDurationScale = 0.5f;

  float Duration() const { return AtCurrentLevel(_duration); }
  float DurationAt(int level) const { return AtLevel(_duration, level); }
  static float LimpDuration(float duration, bool isBoss, float bossScale) {
    return std::max(duration * (isBoss ? bossScale : 1), 0.f);
  }

  int MaxLevel() const override { return int(_duration.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _duration;
};

// A dodge at the last moment costs no stamina.
class RogueMastery_PerfectDodge : public RogueMasterySkillData {
 public:
  float Window() const { return AtCurrentLevel(_window); }
  float WindowAt(int level) const { return AtLevel(_window, level); }
  static bool IsInWindow(float timeToHit, float window) { return window > 0 && timeToHit >= 0 && timeToHit <= window; }
  static int RollPrice(int price, bool isPerfect) { return isPerfect ? 0 : price; }

  int MaxLevel() const override { return int(_window.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _window;
};
