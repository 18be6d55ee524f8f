// Shows for whom a weapon's power holds: marks on these enemies, and a pip on the HUD.
#pragma once
#include "engine/core/function_ref.hpp"
#include "game/mechanics/marks/enemy_marks.hpp"

class PairWeaponTracker;

// A part of the tracker, for powers that ask for it by their `Mark`. The pip is a counter of its own, unless the power
// has a ready pip: that one then takes the colour of the mark.
class PairWeaponMarks : public Entity {
 public:
  using Test = FunctionRef<bool(AI&)>;
  struct Manner {
    bool WhileInHandOnly = true;
    bool PipForAnyEnemy = false;  // near the hero, and not only for the one that he targets
    std::optional<bool> Verdict;  // lights the pip or not, whoever qualifies
  };

  explicit PairWeaponMarks(PairWeaponTracker& tracker);

  void Refresh(Test qualifies, const Manner& manner);  // in every frame
  void ShowPip(bool holds);                            // for powers that decide it themselves
  void FlashPip();
  void Flash(Ref<AI> enemy);  // its mark
  double FlashSeconds() const { return Look() ? Look()->PipFlash() : 0.6; }

 private:
  void RefreshSparkles(Test qualifies);
  bool TargetQualifies(Test qualifies) const;
  bool AnyQualifies(Test qualifies);
  bool Qualifies(Test qualifies, AI& enemy) const;
  bool UpdateHold(bool holds);  // whether the pip glows, since it has just begun
  void SetPip(bool isShown, bool isLit, bool isGlowing) const;
  void Clear();
  Ref<const EnemyMark> Look() const;

  PairWeaponTracker& _tracker;
  std::unique_ptr<EnemyMarks> _sparkles;
  std::string _key;  // of the counter
  bool _holds = false, _anyQualifies = false;
  double _flashUntil = -Infinity, _nextScan = -Infinity;
};
