// The Rogue's nodes for stabbing enemies in the back.
#pragma once
#include "game/masteries/rogue/rogue_nodes.hpp"

// Some victims play the stab together with the hero (DamageScale). For others, it is an ordinary swing from behind that
// does more damage (OtherEnemiesDamageScale).
class RogueMastery_Backstab : public RogueMasterySkillData {
 public:
  float DamageScale() const { return AtCurrentLevel(_damageScale, 1.f); }
  float OtherEnemiesDamageScale() const { return AtCurrentLevel(_otherEnemiesDamageScale, 1.f); }
  float ConeAngle() const { return AtCurrentLevel(_coneAngle); }
  float Reach() const { return AtCurrentLevel(_reach); }

  float DamageScaleAt(int level) const { return AtLevel(_damageScale, level); }
  float OtherEnemiesDamageScaleAt(int level) const { return AtLevel(_otherEnemiesDamageScale, level); }
  float ConeAngleAt(int level) const { return AtLevel(_coneAngle, level); }  // full angle, behind the enemy's back
  float ReachAt(int level) const { return AtLevel(_reach, level); }          // from the surface of the enemy's body

  int MaxLevel() const override { return int(_damageScale.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _damageScale, _otherEnemiesDamageScale, _coneAngle, _reach;
};

// After a perfect dodge, the hero can backstab the attacker from any side that ConeAngle covers.
class RogueMastery_AnswerFromTheShadow : public RogueMasterySkillData {
 public:
  float ConeAngle = 270;

  float Window() const { return AtCurrentLevel(_window); }  // seconds
  float WindowAt(int level) const { return AtLevel(_window, level); }
  // The level of the backstab after a perfect dodge: that of the Backstab node, or 1 if it isn't learned.
  static int BackstabLevel(int learnedLevel) { return std::max(learnedLevel, 1); }

  int MaxLevel() const override { return int(_window.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _window;
};

// An enemy that doesn't know of the hero dies of a stab or a shot from behind, unless its kind can't be killed silently
// or Spares() returns true for it.
class RogueMastery_SilentKill : public RogueMasterySkillData {
 public:
  bool SparesChampions() const { return _sparesChampions; }
  float RangedReach() const { return _rangedReach; }

  bool Spares(bool isBoss, bool isChampion) const { return Spared(isBoss, isChampion, _sparesChampions); }
  static bool Spared(bool isBoss, bool isChampion, bool sparesChampions) {
    return isBoss || (isChampion && sparesChampions);
  }
  static bool Kills(bool learned, bool spared, bool noticedPlayer) { return learned && !spared && !noticedPlayer; }
  // The level at which the hero can backstab, or 0 if he can't. With SilentKill alone it is the lowest.
  static int BackstabLevel(int backstabLevel, bool silentKillLearned) {
    return backstabLevel > 0 ? backstabLevel : silentKillLearned ? 1 : 0;
  }

  int MaxLevel() const override { return 1; }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  bool _sparesChampions = true;
  float _rangedReach = 10;
};
