/*
 * Raises a slab while the hero treads a wheel, and sends enemies to disturb him. TreadUntilRaised
 * tells the puzzle in every frame who stands on the tread, and turns the wheel or reports a jam by
 * its answer. The first tread that counts as a start also launches SendWaves, which runs beside
 * it. Both loops end when HasTask turns false, and OnRaised then reports the trial.
 */
#include "game/dungeons/echoes/statues/echoes_treadwheel.hpp"

#include "engine/physics/simple_colliders.hpp"
#include "engine/render/line_renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/echoes/statues/echoes_plinth_statue.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(EchoesTreadwheel);

EchoesTreadwheelTrial EchoesTreadwheel::Roll(const Guid&, std::string_view, int floor) const {
  // Block guid and key aren't used, so nothing here is random: the level and whether the stage is
  // endless decide it all. Without a level in the settings, the floor number stands in.
  const auto stage = Placed().Block->DungeonLevelStage;
  return {stage && stage->Level ? stage->Level->Level : floor, stage && stage->IsEndless()};
}

void EchoesTreadwheel::StartSolved() {
  RolledDungeonPuzzle::StartSolved();
  if (IsRolled()) Solve();
}

void EchoesTreadwheel::Arrange() {
  if (_overseer) _overseer->Managed = true;
  ShowLift();
}

void EchoesTreadwheel::OnAttached() {
  if (HasTask())
    TreadUntilRaised().Detach();
  else
    Updated.RaiseLogged();
}

Task<> EchoesTreadwheel::TreadUntilRaised() {
  while (HasTask()) {
    co_await Wait::NextFrame(this);
    const bool heroOn = IsHeroOn();
    // The search through all enemies is skipped while the hero is off the tread.
    const TreadState state = Puzzle().Tread(float(Time::Delta()), heroOn, heroOn && IsEnemyOn());
    // The exchange sets the flag as it reads it, so the waves start only once however often the
    // hero steps off and on.
    if (Puzzle().Started() && !std::exchange(_waves, true)) SendWaves().Detach();
    if (state == TreadState::Treading) Turn();
    if (state == TreadState::Jammed) Jam();
  }
  OnRaised();
}

bool EchoesTreadwheel::IsOnTread(Vec3 place) const {
  constexpr float SlackBelow = 0.5f;
  // Measured in the tread's own space, so it may be turned any way. With a box 1 high, places from
  // 0.5 above its centre down to 1 below it count, as feet may sink a little under the box.
  const Vec3 offset = _tread->Tf().ToLocal(place) - _tread->Center(), half = _tread->Size() / 2;
  return std::abs(offset.X) <= half.X && std::abs(offset.Z) <= half.Z && offset.Y <= half.Y &&
         offset.Y >= -half.Y - SlackBelow;
}

bool EchoesTreadwheel::IsHeroOn() const {
  const auto hero = Facade::Player;
  return hero && hero->Health()->IsAlive() && IsOnTread(hero->Tf().Position());
}

bool EchoesTreadwheel::IsEnemyOn() const {
  return std::ranges::any_of(AI::Instances(), [this](const Ref<AI>& one) {
    return one && one->Faction() != Faction::Humans && one->Health()->IsAlive() && IsOnTread(one->Tf().Position());
  });
}

void EchoesTreadwheel::Turn() {
  if (_wheel) {
    // Scaled by the frame time: 30 degrees per second turn the wheel by 0.5 in a frame of 1/60
    // second.
    const float degrees = _wheelDegreesPerSecond * float(Time::Delta());
    _wheel->SetLocalRotation(_wheel->LocalRotation() * Quat::AngleAxis(degrees, _wheelAxis));
  }
  if (Time::Now() >= _nextTurnSfx) {
    _nextTurnSfx = Time::Now() + _turnSfxEvery;
    SoundManager::PlaySfx((_wheel ? *_wheel : Tf()).Position(), _turnSfx);
  }
  ShowLift();
}

void EchoesTreadwheel::Jam() {
  // A jam is reported again in every frame that it lasts; this spaces out the sound and the
  // message.
  if (Time::Now() < _nextJamPopup) return;
  _nextJamPopup = Time::Now() + _jamPopupEvery;
  SoundManager::PlaySfx(Tf().Position(), _jamSfx);
  TellHero("Dungeon Treadwheel Jammed");
}

void EchoesTreadwheel::OnRaised() {
  // In the loop only Turn redraws the slab, so the final height is shown here whatever the last
  // step returned.
  ShowLift();
  SoundManager::PlaySfx((_slab ? *_slab : Tf()).Position(), _raisedSfx);
  TellHero("Dungeon Treadwheel Open");
  Updated.RaiseLogged();
}

// The waves

Task<> EchoesTreadwheel::SendWaves() {
  if (_overseer && Puzzle().Overseer()) _overseer->Wake();
  for (int wave = 0; HasTask(); ++wave) {
    // Drops the dead first, since the size of the next wave depends on how many are still alive,
    // those from the portals included.
    std::erase_if(_alive, [](const auto& one) { return !one || !one->IsAlive(); });
    // No heaps means no enemies from them, which also keeps the remainder below from dividing by
    // zero.
    const int size = _heaps.empty() ? 0 : EchoesTreadwheelTrial::WaveSize(int(_alive.size()));
    // The starting heap moves on by one with each wave. With 3 heaps, wave 2 with two enemies uses
    // heaps 2 and 0.
    for (int i = 0; i < size; ++i)
      Send({.Label = fmt::format("wave:{}:{}", wave, i),
            .Group = _waveGroup,
            .Point = _heaps[size_t(i + wave) % _heaps.size()]})
          .Detach();
    for (size_t i = 0; i < _portals.size() && Puzzle().PortalWave(wave); ++i)
      Send({.Label = fmt::format("portal:{}:{}", wave, i),
            .Slot = i == 0 ? EnemySlotType::Melee : EnemySlotType::Ranged,
            .Group = Placed().Block->EnemyGroup(),
            .Point = _portals[i]})
          .Detach();
    co_await Wait::Seconds(EchoesTreadwheelTrial::WaveSeconds, this);
  }
}

// Takes the enemy by value, because the coroutine runs on after the caller's temporary is gone.
Task<> EchoesTreadwheel::Send(EchoesWaveEnemy enemy) {
  const auto spawner =
      ReadyEchoesEnemy({.Trial = &Tf(), .Placed = Placed(), .Key = Key(), .Name = "treadwheel"}, enemy,
                       BlockSpawn::Death::Forgotten);  // the waves begin again when the room is loaded again
  if (!spawner) co_return;
  spawner->Overrides.Set({.Name = "skeleton-appear-from-ground"});
  if (Facade::Player) spawner->Overrides.Set({.Name = "target", .Object = &Facade::Player->Object()});
  spawner->SpawnAsync();
  const Ref<SceneObject> body = co_await spawner->WhenCompleted();
  if (body) {
    if (const auto health = body->Find<Health>()) _alive.push_back(health);
    // Freed from its parent before the spawner is destroyed, which would take everything below it
    // along.
    body->Tf().SetParent(nullptr);
  }
  spawner->Object().Destroy();
}

// The slab

void EchoesTreadwheel::ShowLift() {
  if (_slab) {
    // Remembered once, at the first call. Taken anew each time, the raised place would become the
    // resting place and the slab would climb too far.
    if (!_slabDown) _slabDown = _slab->LocalPosition();
    _slab->SetLocalPosition(*_slabDown + Vec3::Up * (Puzzle().Lift() * _slabLift));
    // The way stays blocked until the slab is all the way up, even if there is already a gap
    // beneath it.
    if (_slabBlock) _slabBlock->SetEnabled(!Puzzle().IsSolved());
  }
  if (_ring && _tread) DrawOutline();
}

void EchoesTreadwheel::DrawOutline() const {
  constexpr float AboveFloor = 0.08f;
  const float lift = Puzzle().Lift();
  _ring->SetEnabled(lift > 0);
  const Vec3 half = _tread->Size() / 2, floor = _tread->Center() - Vec3::Up * (half.Y - AboveFloor);
  const Vec3 corners[] = {{-half.X, 0, -half.Z}, {half.X, 0, -half.Z}, {half.X, 0, half.Z}, {-half.X, 0, half.Z}};
  // The lift as a length along the edge of the tread. For a tread of 4 by 2 the way round is 12,
  // so a lift of 0.4 gives 4.8: the first edge uses up 4, and the second gets its point 0.8 / 2 =
  // 0.4 of the way along.
  float left = lift * 4 * (half.X + half.Z);
  // The number of points depends on the lift, so the old ones are cleared first.
  _ring->SetPointCount(0);
  _ring->SetPoint(0, floor + corners[0]);
  for (size_t i = 0; i < std::size(corners) && left > 0; ++i) {
    const Vec3 from = corners[i], to = corners[(i + 1) % std::size(corners)];
    const float edge = Distance(from, to);
    _ring->SetPoint(i + 1, floor + Lerp(from, to, left / edge));
    left -= edge;
  }
}

void EchoesTreadwheel::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  // IsOnTread uses the tread without a test, while wheel, ring, slab and overseer may be left out.
  f("tread", _tread, Fill::Required);
  f("wheel", _wheel);
  f("wheelAxis", _wheelAxis);
  f("wheelDegreesPerSecond", _wheelDegreesPerSecond);
  f("ring", _ring);
  f("slab", _slab);
  f("slabBlock", _slabBlock);
  f("slabLift", _slabLift);
  f("waveGroup", _waveGroup);
  f("heaps", _heaps);
  f("portals", _portals);
  f("overseer", _overseer);
  f("turnSfx", _turnSfx);
  f("turnSfxEvery", _turnSfxEvery);
  f("jamSfx", _jamSfx);
  f("jamPopupEvery", _jamPopupEvery);
  f("raisedSfx", _raisedSfx);
}
