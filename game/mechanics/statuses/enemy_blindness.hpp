// Blinds an enemy for some seconds: meanwhile it has no target.
#pragma once
#include "engine/assets/template.hpp"
#include "game/mechanics/statuses/enemy_status.hpp"

struct BlindLook {  // an effect above the blinded enemy's head
  Ref<Template> Vfx;
  float VfxAboveHead = 0;  // in metres
};

struct BlindTime {
  double Since = 0, Until = 0;
};

// Also makes an enemy flinch from whoever blinded it, as soon as its animation allows that.
class EnemyBlindness : public EnemyStatus<BlindTime> {
 public:
  static bool CanBlind(Ref<AI> enemy);
  // The enemy flinches from `flincher` if it can do so within `flinchWithin` seconds. Negative: as long as it is blind.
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
  static double BlindSince(Ref<AI> enemy);                   // infinite if no key blinds the enemy
  static bool IsBlindOnlySince(Ref<AI> enemy, double time);  // true if only keys that began at `time` or later blind it

  void Add(Name key, float seconds, const BlindLook& look = {});  // never shortens the time that the key still has
  void FlinchWhenFree(Ref<SceneObject> flincher, float within, Name key = {});
  void EndKey(Name key);  // ends the key's blindness and its pending flinch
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
