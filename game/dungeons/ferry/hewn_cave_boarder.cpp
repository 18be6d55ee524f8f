#include "game/dungeons/ferry/hewn_cave_boarder.hpp"

#include "engine/tween/transform_tweens.hpp"
#include "game/dungeons/ferry/hewn_cave_raft.hpp"
#include "game/dungeons/spawns/held_enemy.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(HewnCaveBoarder);

static constexpr Name AboardKey = "aboard";

HewnCaveBoarder& HewnCaveBoarder::Attach(AI& enemy, HewnCaveRaft& raft) {
  auto& boarder = enemy.Object().Add<HewnCaveBoarder>();
  boarder._enemy = &enemy;
  boarder._raft = &raft;
  enemy.MoverDisabler.Activate(AboardKey);
  enemy.Leash().Off.Activate(AboardKey);
  return boarder;
}

bool HewnCaveBoarder::IsAlive() const { return _enemy && _enemy->Health() && _enemy->Health()->IsAlive(); }

bool HewnCaveBoarder::IsAboard() const { return IsAlive() && !_isLeaving && _raft && _raft->IsAboard(Tf().Position()); }

bool HewnCaveBoarder::IsHeroAboard() const {
  return Facade::Player && Facade::Player->Health()->IsAlive() && _raft->IsAboard(Facade::Player->Tf().Position());
}

void HewnCaveBoarder::OnFrame() {
  constexpr float patience = 3;
  if (_isLeaving) return;
  if (!IsAboard()) {
    Destroy();
  } else if (IsHeroAboard()) {
    _away = 0;
    Approach(Facade::Player->Tf().Position());
  } else if ((_away += float(Time::Delta())) > patience) {
    JumpOff().Detach();
  }
}

void HewnCaveBoarder::Approach(Vec3 hero) {
  constexpr float ApproachDistance = 1.3f, ApproachSpeed = 1.6f, TurnSpeed = 360, aside = 0.001f;
  const auto legs = _enemy->Controller();
  if (!_enemy->Enabled() || !legs || !legs->Enabled() || _enemy->IsFrozenOrPetrified()) return;
  const Vec3 way = Flat(hero - Tf().Position());
  const float distance = Length(way), seconds = float(Time::Delta());
  if (distance < aside) return;
  Tf().SetRotation(RotateTowards(Tf().Rotation(), Quat::Look(way), TurnSpeed * seconds));
  if (distance > ApproachDistance)
    legs->Move(way / distance * std::min(distance - ApproachDistance, ApproachSpeed * seconds));
}

Task<> HewnCaveBoarder::JumpOff() {
  constexpr float JumpOut = 2.2f, below = 0.4f, height = 0.8f, depth = 1.6f, aside = 0.01f;
  constexpr double jumpSeconds = 0.6, sinkSeconds = 1.1;
  _isLeaving = true;
  HeldEnemy held(*_enemy, "leaving");
  held.Lift(HeldEnemy::Water::SparesIt);
  const Vec3 place = Tf().Position();
  const Vec3 water = _raft->SidePoint(_raft->SideToward(place), JumpOut, place.Y - below);
  if (const Vec3 ahead = Flat(water - place); Length(ahead) > aside) Tf().SetRotation(Quat::Look(ahead));
  co_await Tweens::Jump(Tf(), water, height, 1, jumpSeconds).Ease(Ease::InQuad);
  if (Alive()) co_await Tweens::Move(Tf(), water - Vec3::Up * depth, sinkSeconds).Ease(Ease::InCubic);
  if (Alive() && held.IsAlive()) Object().Destroy();
}

void HewnCaveBoarder::OnDestroyed() {
  if (!_enemy || _enemy->Dying()) return;
  _enemy->MoverDisabler.TryDeactivate(AboardKey);
  _enemy->Leash().SetHome(_enemy->Tf().Position());
  _enemy->Leash().Off.TryDeactivate(AboardKey);
}
