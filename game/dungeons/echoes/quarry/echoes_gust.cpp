/*
 * While the component is enabled, one loop waits for the lane's next warning, gives it, and then
 * blows or lets the gust pass in silence. A gust first throws the enemies near the edge, then
 * pushes the hero and the other enemies each frame. The wait is computed anew from the game's
 * clock in each cycle, so delays don't add up. `_calmUntil` silences the wind after a revival, and
 * `_falling` keeps a thrown enemy from being pushed or thrown again.
 */
#include "game/dungeons/echoes/quarry/echoes_gust.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/hooks/dungeon_revive_point.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_gust_rules.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/spawns/held_enemy.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EchoesGust);

void EchoesGust::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back(
      {.Kind = TrapKind::Gust, .KeepChain = place.KeepChain, .Repeatable = true, .HitsEnemies = true});
}

void EchoesGust::OnEnabled() {
  _zone = DungeonRevivePoint::Zones.Subscribe(this, &EchoesGust::ExcludesRevive);
  // OnDisabled cancels this source, so enabling the component again doesn't leave two loops
  // running.
  _loop = CancelSource::Linked(this);
  BlowOnAndOn(_loop).Detach();
}

void EchoesGust::OnDisabled() {
  _loop.Cancel();
  _zone = {};
  // Null drops the subscription and forgets the hero, so the next loop subscribes to him anew.
  RestAfterRevivalOf(nullptr);
}

bool EchoesGust::ExcludesRevive(Vec3 point) const {
  return EchoesGustRules::InReviveExclusion(Tf().ToLocal(point), _length, _width);
}

void EchoesGust::RestAfterRevivalOf(Ref<Player> hero) {
  // The loop calls this in each cycle, since the hero may have changed; for the same one, the
  // subscription stays.
  if (_hero == hero) return;
  _hero = hero;
  _revival = {};
  // The calm outlasts a whole period by a second: with a period of 6, a revival at 20 keeps the
  // wind quiet until 27.
  if (hero)
    _revival = hero->Revived.Subscribe(
        this, [this] { _calmUntil = Time::Now() + EchoesGustRules::Period(CurrentStage::Floor()) + 1; });
}

Task<> EchoesGust::BlowOnAndOn(CancelToken enabled) {
  constexpr float ShortestWait = 0.05f;
  const float period = EchoesGustRules::Period(CurrentStage::Floor());
  const float offset = EchoesGustRules::Offset(_lane, CurrentStage::Floor());
  while (true) {
    // The lower limit keeps the wait above zero even when the warning is due right now.
    co_await Wait::Seconds(std::max(EchoesGustRules::SecondsToWarning(Time::Now(), period, offset), ShortestWait),
                           enabled);
    RestAfterRevivalOf(Facade::Player);
    const bool warns = Time::Now() >= _calmUntil;
    if (warns) {
      if (_puff) _puff->Play();
      SoundManager::PlaySfx(Tf().Position(), _whistleSfx);
    }
    co_await Wait::Seconds(EchoesGustRules::Warning, enabled);
    // Asked again, because the hero may have been revived during the warning. Without a warning
    // there is no gust, even if the calm has ended meanwhile. The silent branch lasts as long as a
    // gust.
    if (warns && Time::Now() >= _calmUntil)
      co_await Blow(enabled);
    else
      co_await Wait::Seconds(EchoesGustRules::PushSeconds, enabled);
  }
}

Task<> EchoesGust::Blow(CancelToken enabled) {
  if (_lines) _lines->Play();
  SoundManager::PlaySfx(Tf().Position(), _blowSfx);
  ThrowOverTheEdge();
  const double end = Time::Now() + EchoesGustRules::PushSeconds;
  while (Time::Now() < end) {
    co_await Wait::NextFrame(enabled);
    PushHero(float(Time::Delta()));
    PushEnemies(float(Time::Delta()));
  }
}

bool EchoesGust::IsInLane(Vec3 point) const {
  // The lane goes on past the edge, so a body that is just beyond it is still pushed.
  return EchoesGustRules::InLane(Tf().ToLocal(point), _length + EchoesGustRules::PastTheEdge, _width, _calm);
}

void EchoesGust::PushHero(float seconds) const {
  const Ref<Player> hero = Facade::Player;
  if (!hero || !hero->Health()->IsAlive()) return;
  CharacterController& body = hero->Mover().Mover();
  // A hero on a ladder, or one whose controller is off, isn't pushed.
  if (hero->Mover().Climber().Ladder() || !body.Enabled() || !IsInLane(hero->Tf().Position())) return;
  const float step = EchoesGustRules::PushStep(seconds, hero->Blocker().IsBlocking());
  if (step > 0) body.Move(Tf().Right() * step);
}

template <class F> void EchoesGust::ForEachEnemy(F act) const {
  constexpr float HalfHeight = 2, Middle = 1;
  const float half = (_length + EchoesGustRules::PastTheEdge) / 2;
  EchoesCrush::Victims found;
  // The box is a coarse search, and IsInLane then leaves out the shelters. With a length of 11 and
  // 1 past the edge, `half` is 6 and the box spans local x from 0 to 12. Its height goes from 1
  // below the object to 3 above it.
  EchoesCrush::Collect({Tf().ToWorld({half, Middle, 0}), {half, HalfHeight, _width / 2}, Tf().Rotation()}, found);
  for (const Ref<Health>& health : found.All()) {
    const Ref<AI> enemy = health ? health->FindAbove<AI>() : nullptr;
    if (enemy && !Contains(_falling, enemy) && IsInLane(enemy->Tf().Position())) act(*enemy);
  }
}

void EchoesGust::PushEnemies(float seconds) const {
  constexpr bool AlsoInactive = true;
  // Enemies get no benefit from blocking: they take the step of a hero without his guard up.
  const Vec3 step = Tf().Right() * EchoesGustRules::PushStep(seconds, false);
  ForEachEnemy([&](AI& enemy) {
    if (const auto body = enemy.FindBelow<CharacterController>(AlsoInactive); body && body->Enabled()) body->Move(step);
  });
}

void EchoesGust::ThrowOverTheEdge() {
  ForEachEnemy([&](AI& enemy) {
    const float toEdge = _length - Tf().ToLocal(enemy.Tf().Position()).X;
    if (EchoesGustRules::GoesOver(toEdge)) Throw(enemy, toEdge).Detach();
  });
}

Task<> EchoesGust::Throw(AI& thrown, float toEdge) {
  constexpr float BeyondEdge = 1.4f, Lift = 0.3f, Depth = 14;
  constexpr double OverSeconds = 0.45, FallSeconds = 0.8;
  // `thrown` may be destroyed during a tween, so after the first wait the code goes through this
  // reference, which can be tested.
  const Ref<AI> enemy = &thrown;
  _falling.push_back(enemy);
  // Runs on each way out, including the early returns, so the enemy doesn't stay in `_falling`.
  const Finally gone{[&] { std::erase(_falling, enemy); }};
  HeldEnemy held(thrown, "echoes-gust-fall");
  held.Lift(HeldEnemy::Water::SparesIt);  // the wind gets the kill, not the pit

  // With 1.5 left to the edge, the enemy moves 2.9 along the wind and ends 1.4 beyond it, clear of
  // the ledge before it falls.
  const Vec3 over = thrown.Tf().Position() + Tf().Right() * (toEdge + BeyondEdge);
  co_await Tweens::Move(thrown.Tf(), over + Vec3::Up * Lift, OverSeconds).Ease(Ease::OutQuad);
  if (!enemy) co_return;
  co_await Tweens::Move(enemy->Tf(), over - Vec3::Up * Depth, FallSeconds).Ease(Ease::InQuad);
  // An enemy that died on the way down isn't credited or killed a second time.
  if (!held.IsAlive()) co_return;
  Tags hit;
  // Has to come before Kill, which takes the tags that this is given to fill.
  EchoesCrush::Credit(_marker, *enemy->Health(), hit);
  enemy->Health()->Kill(std::move(hit));
}

void EchoesGust::Shelter::Describe(Fields& f) {
  f("min", Min);
  f("max", Max);
}

void EchoesGust::Describe(Fields& f) {
  f("lane", _lane);
  f("length", _length);
  f("width", _width);
  f("calm", _calm);
  f("puff", _puff);
  f("lines", _lines);
  f("whistleSfx", _whistleSfx);
  f("blowSfx", _blowSfx);
  f("marker", _marker, Fill::Self);
}
