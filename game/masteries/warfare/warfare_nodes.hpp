// The passive nodes of the Warfare tree. Each value is that of the selected hero's level, and 0 until it is learned.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"

using WarfareMasterySkillData = MasteryNodeOf<MasteryTree::Warfare>;

// A root.
class WarfareMastery : public WarfareMasterySkillData {
 public:
  int AddStrength() const { return AtCurrentLevel(_addStrength); }
  float OneHandedStaminaPrice() const { return AtCurrentLevel(_oneHandedStaminaPrice); }  // a signed share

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
  float ParryWindow() const { return AtCurrentLevel(_parryWindow); }  // in place of the parry's own
  float DualWieldBonus() const { return AtCurrentLevel(_dualWieldBonus); }

  int MaxLevel() const override { return int(_parryWindow.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _parryWindow;
  std::vector<float> _dualWieldBonus;
};

// Two weapons that strike together cost the dearer one's price and this share of it.
class WarfareMastery_TwinRhythm : public WarfareMasterySkillData {
 public:
  float ExtraPrice() const { return AtCurrentLevel(_extraPrice); }

  int MaxLevel() const override { return int(_extraPrice.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _extraPrice;
};

// A parry opens a moment for a finishing blow, or for one that hurts more.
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

// Heavy attacks grow with the time for which they are held.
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

// Those that are only known or not.
class WarfareMastery_CloseQuarters : public WarfareMasterySkillData {};  // light attacks no longer recoil from walls
class WarfareMastery_DualStance : public WarfareMasterySkillData {};  // two weapons of a kind strike heavily together
class WarfareMastery_BladeDance : public WarfareMasterySkillData {};  // and lightly too
class WarfareMastery_ScissorStrike : public WarfareMasterySkillData {};  // such a heavy attack knocks shields aside
