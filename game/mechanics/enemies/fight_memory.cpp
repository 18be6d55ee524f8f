#include "game/mechanics/enemies/fight_memory.hpp"

#include "game/combat/damage/enemy_hit.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/player.hpp"

FightMemory::FightMemory(Player& player) : Entity(&player), _player(player) {
  player.Health()->DamageTaken.Add(this, &FightMemory::OnHurt);
  Health::S_Death.Add(this, [this](const DamageTakenEventArgs& death) { Forget(death.Sender->FindAbove<AI>(true)); });
}

bool FightMemory::IsLedHome(Ref<AI> enemy) { return enemy && enemy->Leash().IsReturning(); }

bool FightMemory::HasHurtYou(Ref<AI> enemy) {
  if (!enemy || !_hurtYou.Has(enemy)) return false;
  if (!IsLedHome(enemy)) return true;
  Forget(enemy);
  return false;
}

void FightMemory::OnHurt(const DamageTakenEventArgs& hit) {
  if (EnemyHit::Hurts(hit, _player.Object())) Remember(EnemyClass::TryGetEnemy(hit.Owner));
}

void FightMemory::Remember(Ref<AI> enemy) {
  if (!enemy || _hurtYou.Has(enemy)) return;
  _hurtYou.Prune();
  Subscription& turning = _hurtYou[enemy];
  if (enemy->TargetFinder())
    turning = enemy->TargetFinder()->TargetChanged.Subscribe(this, &FightMemory::OnTargetChanged);
}

void FightMemory::OnTargetChanged(TargetFinder& finder) {
  if (!finder.Hunts(&_player.Object())) Forget(finder.Owner());
}
