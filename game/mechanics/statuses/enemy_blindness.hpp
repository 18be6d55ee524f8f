// Blinds an enemy for some seconds: meanwhile it has no target.
#pragma once
#include "engine/assets/template.hpp"
#include "game/mechanics/statuses/enemy_status.hpp"

struct BlindLook {  // hangs over the head of the blind
  Ref<Template> Vfx;
  float VfxAboveHead = 0;  // in metres
};

struct BlindTime {
  double Since = 0, Until = 0;
};

// It also lets an enemy flinch from whoever blinded it, as soon as its animation is free for that.
class EnemyBlindness : public EnemyStatus<BlindTime> {
 public:
  static bool CanBlind(Ref<AI> enemy);
  // It flinches within the given time, or within that of the blindness.
  static bool Blind(Ref<AI> enemy, Name key, float seconds, const BlindLook& look = {},
                    Ref<SceneObject> flincher = nullptr, float flinchWithin = -1);
  static void End(Ref<AI> enemy, Name key);
  static EnemyBlindness& Of(AI& enemy) { return EnemyStatus::Of<EnemyBlindness>(enemy); }

  static void FlinchWhenFree(Ref<AI> enemy, float within, Ref<SceneObject> flincher,
                             Name key = {});  // without blinding
  static bool HasFlinchPending(Ref<AI> enemy);

  static bool IsBlind(Ref<AI> enemy);  // whatever blinded it
  static bool IsBlindedBy(Ref<AI> enemy, Name key);
  static float RemainingOf(Ref<AI> enemy, Name key);
  static double BlindSince(Ref<AI> enemy);                   // infinite if it isn't
  static bool IsBlindOnlySince(Ref<AI> enemy, double time);  // and by nothing else

  void Add(Name key, float seconds, const BlindLook& look = {});  // a running time is never shortened
  void FlinchWhenFree(Ref<SceneObject> flincher, float within, Name key = {});
  void EndKey(Name key);  // and the flinch that was asked for under it
  bool IsFlinchPending() const { return _flinchBy && Time::Now() <= _flinchUntil; }

  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void Hold(AI& enemy, bool isHeld) override;
  void Ended() override;
  bool IsIdle() const override { return _held.IsEmpty() && !IsFlinchPending(); }
  void Show(const BlindLook& look);
  void TryFlinch();

  Ref<SceneObject> _vfx, _vfxHead;
  float _vfxAboveHead = 0;

  Ref<SceneObject> _flinchBy;
  Name _flinchKey;
  double _flinchUntil = -Infinity;
};
