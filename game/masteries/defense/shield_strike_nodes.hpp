// Nodes that reward light swings of the shield. They take effect in moves/defence/player_shield_strike.hpp.
#pragma once
#include "game/masteries/defense/defense_nodes.hpp"

// A counter-attack with the shield, right after a block, restores mana.
class DefenseMastery_ShieldAnswer : public DefenseMasterySkillData {
 public:
  int ManaRestore() const { return AtCurrentLevel(_manaRestore); }
  float SharedCooldown() const { return _sharedCooldown; }  // in seconds; ShieldRespite shares it
  Color PipColor() const { return _pipColor; }
  Color PopupColor() const { return _popupColor; }

  static LocString CooldownDetail(float seconds) {
    return LocString("Master", "n-stat", LocString("Master", "Skill Cooldown Sec"), seconds);
  }

  int MaxLevel() const override { return int(_manaRestore.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<int> _manaRestore{3, 4, 5, 6, 7};
  float _sharedCooldown = 4;
  Color _pipColor{0.45f, 0.8f, 1, 1}, _popupColor{0.45f, 0.8f, 1, 1};
};

// A counter-attack with the shield also restores health.
class DefenseMastery_ShieldRespite : public DefenseMasterySkillData {
 public:
  float HpRestorePercentage() const { return AtCurrentLevel(_hpRestorePercentage); }  // a share of the maximum health

  int MaxLevel() const override { return int(_hpRestorePercentage.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _hpRestorePercentage{0.01f, 0.02f, 0.03f, 0.04f, 0.05f};
};

// The shield's last light swing in a combo knocks the enemy down, and breaks its guard.
class DefenseMastery_ShieldBreach : public DefenseMasterySkillData {
 public:
  Color PopupColor() const { return _popupColor; }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  Color _popupColor{1, 0.55f, 0.25f, 1};
};
