// The passive nodes of the Warfare tree. Their functions return the value for the level to which the selected hero has
// learned the node. If he hasn't learned it, they return 0, or 1 for factors.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using WarfareMasterySkillData = MasteryNodeOf<MasteryTree::Warfare>;

// A root node of the Warfare tree.
class WarfareMastery : public WarfareMasterySkillData {
 public:
  int AddStrength() const { return AtCurrentLevel(_addStrength); }
  float OneHandedStaminaPrice() const { return AtCurrentLevel(_oneHandedStaminaPrice); }  // -0.1: 10% cheaper

  int MaxLevel() const override { return int(_addStrength.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _addStrength;
  std::vector<float> _oneHandedStaminaPrice;
};

class WarfareMastery_Parry : public WarfareMasterySkillData {
 public:
  float Window() const { return AtCurrentLevel(_window); }  // seconds

  int MaxLevel() const override { return int(_window.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _window;
};

class WarfareMastery_FightersEye : public WarfareMasterySkillData {
 public:
  float ParryWindow() const { return AtCurrentLevel(_parryWindow); }  // replaces that of the Parry node
  float DualWieldBonus() const { return AtCurrentLevel(_dualWieldBonus); }

  int MaxLevel() const override { return int(_parryWindow.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _parryWindow;
  std::vector<float> _dualWieldBonus;
};

// An attack with both weapons costs the stamina of the more expensive one, plus this share of it, but never more than
// both together.
class WarfareMastery_TwinRhythm : public WarfareMasterySkillData {
 public:
  float ExtraPrice() const { return AtCurrentLevel(_extraPrice); }

  int MaxLevel() const override { return int(_extraPrice.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _extraPrice;
};

// For a moment after a parry, the hero can execute the enemy, or strike him harder.
class WarfareMastery_DeadlyRiposte : public WarfareMasterySkillData {
 public:
  float RiposteWindow() const { return AtCurrentLevel(_riposteWindow); }  // seconds
  float DamageScale() const { return AtCurrentLevel(_damageScale, 1.f); }

  int MaxLevel() const override { return int(_riposteWindow.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _riposteWindow;
  std::vector<float> _damageScale;
};

// The longer the button of a heavy attack with a one-handed melee weapon is held, the more damage the attack does.
class WarfareMastery_ChargedSwing : public WarfareMasterySkillData {
 public:
  float DamageScale() const { return AtCurrentLevel(_damageScale, 1.f); }  // of a full charge
  float DamageScaleAt(int level) const { return AtLevel(_damageScale, level); }

  int MaxLevel() const override { return int(_damageScale.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _damageScale;
};

// Nodes without numbers: they are either learned or not.
class WarfareMastery_CloseQuarters : public WarfareMasterySkillData {};  // light attacks no longer recoil from walls
class WarfareMastery_DualStance : public WarfareMasterySkillData {};     // heavy attacks use both weapons of a pair
class WarfareMastery_BladeDance : public WarfareMasterySkillData {};     // light attacks use both weapons, too
class WarfareMastery_ScissorStrike : public WarfareMasterySkillData {};  // heavy attacks of a pair knock shields aside
