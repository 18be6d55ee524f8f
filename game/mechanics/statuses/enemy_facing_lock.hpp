// Locks an enemy's facing: it turns there and can't turn away.
#pragma once
#include "game/mechanics/statuses/enemy_status.hpp"

class RootMotion;

// If several keys lock one enemy, the latest call of Lock decides.
class EnemyFacingLock : public EnemyStatus<Quat> {
 public:
  static constexpr float FallbackTurnSeconds = 0.25f;  // for turning to another key's facing when the current key ends

  static bool Lock(Ref<AI> enemy, Name key, Quat facing, float turnSeconds = 0);  // call it again to change the facing
  static void Unlock(Ref<AI> enemy, Name key);
  static bool IsLocked(Ref<AI> enemy);
  static std::optional<Quat> TryGetFacing(Ref<AI> enemy);
  static Quat AwayFrom(const AI& enemy, Vec3 position);

  // For attacks: an enemy whose turning is blocked shouldn't shoot or cast behind itself. InFront returns `direction`
  // unchanged, or, if it leads behind such a shooter, the shooter's horizontal forward direction with the same length.
  static bool IsBehind(Ref<AI> enemy, Vec3 point) { return enemy && LeadsBack(*enemy, point - enemy->Tf().Position()); }
  static Vec3 InFront(Ref<AI> shooter, Vec3 direction);

  void OnLateFrame() override;

 private:
  void Add(Name key, Quat facing, float turnSeconds);
  void Remove(Name key);
  void Hold(AI& enemy, bool isHeld) override;
  void TurnTo(Name key, float seconds);
  static bool LeadsBack(const AI& enemy, Vec3 direction);

  std::vector<Ref<RootMotion>> _rootMotions;
  Name _current;
  Quat _turnFrom;
  double _turnStart = 0;
  float _turnSeconds = 0;
};
