#include "game/dungeons/spawns/held_enemy.hpp"

#include "game/dungeons/run/enemies/dungeon_water_rules.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/world/triggers/kill_trigger.hpp"

HeldEnemy::HeldEnemy(AI& held, Name key) : _enemy(&held), _key(key) {
  held.MoverDisabler.Activate(_key);
  held.SetEnabled(false);
}

HeldEnemy::HeldEnemy(HeldEnemy&& other) noexcept
    : _enemy(std::exchange(other._enemy, nullptr)),
      _key(other._key),
      _lifted(std::exchange(other._lifted, nullptr)),
      _spared(std::exchange(other._spared, nullptr)) {}

bool HeldEnemy::IsAlive() const { return _enemy && _enemy->Health() && _enemy->Health()->IsAlive(); }

void HeldEnemy::Lift(Water water) {
  if (!_enemy) return;
  if (const auto controller = _enemy->FindBelow<CharacterController>(true); controller && controller->Enabled()) {
    _lifted = controller;
    controller->SetEnabled(false);
  }
  if (water == Water::SparesIt) _spared = &DungeonWaterRules::AddSkipKillTrigger(_enemy->Object());
}

void HeldEnemy::SetDown(Vec3 home) {
  StandOnGround();
  if (IsAlive()) _enemy->Leash().SetHome(home);
}

void HeldEnemy::StandOnGround() {
  if (const auto spared = std::exchange(_spared, nullptr)) spared->Destroy();
  if (const auto controller = std::exchange(_lifted, nullptr); controller && IsAlive()) controller->SetEnabled(true);
}

void HeldEnemy::LetGo() {
  StandOnGround();
  if (IsAlive()) {
    _enemy->MoverDisabler.TryDeactivate(_key);
    _enemy->SetEnabled(true);
  }
  _enemy = nullptr;
}
