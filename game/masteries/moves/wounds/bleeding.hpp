// One enemy's wound: a bar that cuts fill and time drains, and the blood that runs meanwhile.
#pragma once
#include "game/combat/health/elemental_health.hpp"
#include "game/masteries/moves/wounds/bleed_stream.hpp"

class MeleeWeapon;
class RogueMastery_Bleed;

struct BleedLook {  // of all wounds
  Ptr<Template> Drips;
  float MinDripRate = 3, MaxDripRate = 30;  // drops a second, with an almost empty and a full bar
  float DripHeight = 1.1f;
  float DripsFadeOut = 2;
  float DeathBleedTime = 3;
  void Describe(Fields& f);
};

// The level at which an enemy bleeds because of a mechanic. It is valid for as long as the mechanic is active.
struct ItemCut {
  Ref<const Entity> Source;
  int Level = 0;
};

class Bleeding {
 public:
  Bleeding(AI& enemy, const BleedLook& look);

  Ref<AI> Enemy() const { return _enemy; }
  bool HasGone() const { return !_enemy || !_bar; }
  float Fill() const;  // 0 to 1

  // Records a cut by this weapon. Returns whether the weapon had already cut the enemy in this frame: a blow with
  // two types of damage hits twice, but is only one cut.
  bool IsRepeated(Ref<MeleeWeapon> weapon);
  void Add(int points);  // when the bar is full, it is emptied, and TakeOpening() returns true once
  bool TakeOpening() { return std::exchange(_opens, false); }
  void Drain(const RogueMastery_Bleed& node, float seconds);
  int TakeTick(const RogueMastery_Bleed& node, int level, float seconds);  // the damage that is due

  void MoveWound(const Tags& hit, Vec3 hero);
  void Drip();
  void StopDrips();
  void BleedOut();

  ItemCut Grant;
  double FlashUntil = -Infinity;  // all pips are lit until then: a wound has opened
  bool FlashPending = false;

 private:
  Ref<AI> _enemy;
  Ref<BleedHealth> _bar;
  Ref<BleedStream> _stream;
  Ref<MeleeWeapon> _lastWeapon;
  std::optional<uint64_t> _lastFrame;
  double _lastHitTime = -Infinity;
  // Seconds since the last tick, and the fractions of a point that are carried over.
  float _drained = 0, _tickTimer = 0, _tickCarry = 0;
  bool _opens = false;
  const BleedLook& _look;
};
