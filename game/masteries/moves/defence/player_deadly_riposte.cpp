#include "game/masteries/moves/defence/player_deadly_riposte.hpp"

#include "game/enemies/framework/ai.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerDeadlyRiposte);

void PlayerDeadlyRiposte::OnFirstFrame() {
  PlayerHeavyActions& actions = _player->Attacker().HeavyActions();
  actions.Moves(HeavyMove::RiposteExecution).Set(this, &PlayerDeadlyRiposte::TryExecute);
  actions.Moves(HeavyMove::CounterStrike).Set(this, &PlayerDeadlyRiposte::TryCounterStrike);
  _player->Attacker().AttackPlayed.Add(this, &PlayerDeadlyRiposte::OnAttackPlayed);
  _parry->Parried.Add(this, &PlayerDeadlyRiposte::OnParried);
}

void PlayerDeadlyRiposte::OnParried(AI& enemy) {
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  const float window = warfare ? warfare->DeadlyRiposte->RiposteWindow() : 0;
  if (window <= 0) return;
  _parried = &enemy;
  _windowEndsAt = Time::Now() + window;
}

bool PlayerDeadlyRiposte::IsWindowOpen() const { return _parried && Time::Now() <= _windowEndsAt; }

Ref<CharacterBase> PlayerDeadlyRiposte::Victim() const {
  return IsWindowOpen() ? _execution->VictimOf(_parried->Health(), _maxDistance) : nullptr;
}

bool PlayerDeadlyRiposte::TryExecute(PlayerAttackStart& start) {
  const Ref<CharacterBase> victim = Victim();
  if (!victim) return false;
  _execution->Finishing.RaiseGuarded(*victim, start);
  start.Cancel();
  Execute(victim, start.Weapon).Detach();
  return true;
}

Task<> PlayerDeadlyRiposte::Execute(Ref<CharacterBase> victim, Ref<Weapon> weapon) {
  _parried = nullptr;
  co_await _execution->Execute(*victim, weapon, _stabHealthShare);
}

bool PlayerDeadlyRiposte::TryCounterStrike(PlayerAttackStart& start) {
  if (!IsWindowOpen() || start.IsCounterAttack) return false;
  const Ref<WeaponData> blade = start.Weapon ? start.Weapon->Data() : nullptr;
  if (!blade || blade->IsShield() || blade->IsRanged()) return false;
  const float distance = Length(Flat(_parried->Tf().Position() - Tf().Position()));
  if (!_parried->Health()->IsAlive() || distance > _counterReach) return false;

  start.Animation = start.Hand == WeaponData::Hand::Left ? _leftHandCounter : _rightHandCounter;
  start.DamageScale *= Facade::GetMasteryData<WarfareMasteryData>()->DeadlyRiposte->DamageScale();
  start.ExitTime = _counterExitTime;
  start.HitData.Add(CounterStrikeHitTag{});
  _counterStrike = &start;
  return true;
}

void PlayerDeadlyRiposte::OnAttackPlayed(PlayerAttackStart& start) {
  if (_counterStrike.Get() != &start) return;
  _counterStrike = nullptr;
  _parried = nullptr;
}

void PlayerDeadlyRiposte::OnLateFrame() { _execution->Glow(*this, Victim()); }

void PlayerDeadlyRiposte::OnDisabled() {
  if (_execution) _execution->Glow(*this, nullptr);
}

void PlayerDeadlyRiposte::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("parry", _parry, Fill::Self);
  f("execution", _execution, Fill::Self);
  f("maxDistance", _maxDistance);
  f("stabHealthShare", _stabHealthShare);
  f("counterReach", _counterReach);
  f("rightHandCounter", _rightHandCounter);
  f("leftHandCounter", _leftHandCounter);
  f("counterExitTime", _counterExitTime);
}
