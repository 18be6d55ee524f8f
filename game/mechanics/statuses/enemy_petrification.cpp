#include "game/mechanics/statuses/enemy_petrification.hpp"

#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"

bool EnemyPetrification::CanPetrify(Ref<AI> enemy, bool evenLying) {
  if (!EnemyClass::IsRegular(enemy) || !EnemyStand::CanBeHeld(enemy, evenLying) || !enemy->CanPetrify()) return false;
  const ADot& stone = enemy->Implementation(IPetrifiable{});
  return !stone.IsActive() && stone.Immunities.IsEmpty();
}

bool EnemyPetrification::TryPetrify(Ref<AI> enemy, Name key, float seconds, IDamager* damager, bool evenLying) {
  if (!key || seconds <= 0 || !CanPetrify(enemy, evenLying)) return false;
  ADot& stone = enemy->Implementation(IPetrifiable{});
  stone.SetDamager(damager);
  {
    const Subscription atOnce = stone.Validate.Subscribe(&stone, [](ADot::ValidationArgs& start) {
      start.CanStart = true;
      start.TargetDuration = start.CallerDuration;
    });
    stone.TryStart(0, 0, seconds);
  }
  return enemy->IsPetrified() && Of<EnemyPetrification>(*enemy).Add(key);
}

void EnemyPetrification::End(Ref<AI> enemy, Name key) {
  if (!IsStoneOf(enemy, key)) return;
  if (enemy->Health()->IsAlive()) enemy->Implementation(IPetrifiable{}).Stop();
  On<EnemyPetrification>(enemy)->Remove(key);
}

bool EnemyPetrification::IsStoneOf(Ref<AI> enemy, Name key) {
  const Ref<EnemyPetrification> stone = On<EnemyPetrification>(enemy);
  return stone && stone->Holds(key);
}

void EnemyPetrification::OnCreated() {
  Find<AI>()->PetrifiedChanged.Add(this, [this](CharacterBase& enemy) {
    if (!enemy.IsPetrified()) EndAll();
  });
}

void EnemyPetrification::Hold(AI& enemy, bool isHeld) {
  enemy.AttackBlocker.Set(this, isHeld);
  HoldMovement(enemy.MovementDeactivator, isHeld);
}
