/*
 * Puts enemies at marked points, holds them still, and lets them all go together when the hero
 * comes near or hurts one. Those on perches spawn when the block is set up; those in cracks spawn
 * only when the spot is triggered. Each spawned enemy passes through `Hold`, which puts it on the
 * waiting list that `ReleaseAll` empties. `_triggered` links the two: it makes the alarm happen
 * once and tells late arrivals not to wait.
 */
#include "game/dungeons/echoes/windlass/echoes_ambush_spot.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_ambush_rules.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_family_spot.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(EchoesAmbushSpot);

void EchoesAmbushSpot::Initialize(const PlacedDungeonBlock& placed) {
  // A spot that returns here spawns nobody and never listens to its trigger.
  if (!placed.Block || !DungeonFamilySpot::IsActiveFor(placed.Block->EnemyGroup(), _kind)) return;
  if (!DungeonDeactivateProbability::KeptInBlock(Tf(), placed.BlockGuid)) return;

  _block = placed.Block;
  _key = placed.IdOf(_guid).ToString();
  if (_entrance == EchoesEntrance::DropFromPerch) SpawnAll();
  if (_trigger) _trigger->Activator.Activated.Add(this, &EchoesAmbushSpot::OnTriggered);
}

void EchoesAmbushSpot::OnTriggered() {
  // The trigger and damage to a held enemy both lead here, so later calls must do nothing.
  if (std::exchange(_triggered, true)) return;
  SoundManager::PlaySfx(Tf().Position(), _sfx);
  if (_dust) _dust->Play();
  // Enemies in cracks need no release here: `_triggered` is already true, so `Hold` releases each
  // one as it appears.
  if (_entrance == EchoesEntrance::SlideFromCrack)
    SpawnAll();
  else
    ReleaseAll().Detach();
}

void EchoesAmbushSpot::SpawnAll() {
  for (int i = 0; i < int(_points.size()); ++i) Spawn(i);
}

void EchoesAmbushSpot::Spawn(int point) {
  const Ref<Transform> place = _points[size_t(point)];
  // One key per point, such as "<key>:spot:2". It also feeds the roll for the enemy, so a point
  // gets the same pick whenever the block's guid and the key are the same.
  const std::string spot = fmt::format("{}:spot:{}", _key, point);
  if (!place) return;
  const auto spawner = BlockSpawn::Ready(*place, _block,
                                         {.Name = fmt::format("[{} {}]", EnumName(_kind), point),
                                          .Key = spot,
                                          .Enemy = EnemyFor(point, spot),
                                          .Place = BlockSpawn::At(place)},
                                         BlockSpawn::Death::Remembered);
  if (!spawner) return;
  spawner->Spawned.Add(this, [this, point](SceneObject& instance) { Hold(instance, point); });
  spawner->SpawnAsync();
}

Ptr<DungeonEnemySetting> EchoesAmbushSpot::EnemyFor(int point, std::string_view spot) const {
  if (!_content)
    return _block->EnemyGroup()->PickEnemy(EnemySlotType::Melee, DungeonRolls::Unit(_block->Guid, spot, "enemy-pick"));
  const int shooters = EchoesAmbushRules::RangedCobras(CurrentStage::Floor());
  // Shooters take the last points: with 5 points and 1 shooter, only point 4 gets `_ranged`. If
  // `_ranged` is null, `_content` stands there too.
  return _ranged && point >= int(_points.size()) - shooters ? _ranged : _content;
}

void EchoesAmbushSpot::Hold(SceneObject& enemy, int point) {
  const auto ai = enemy.Find<AI>();
  if (!ai) return;
  _waiting.push_back({HeldEnemy(*ai, "echoes-ambush"), point});
  if (const auto health = ai->Health())
    health->DamageTaken.Add(this, [this](const DamageTakenEventArgs&) { OnTriggered(); });
  // Spawning is asynchronous, so an enemy may arrive after the alarm. Without this it would be
  // held for good.
  if (_triggered) ReleaseAll().Detach();
}

Task<> EchoesAmbushSpot::ReleaseAll() {
  constexpr double Stagger = 0.25;
  // The whole list is taken before the first wait. An enemy that arrives meanwhile goes into the
  // fresh list and is released by its own call, so none is released twice.
  std::vector<Waiting> released = std::exchange(_waiting, {});
  for (bool isFirst = true; auto& one : released) {
    // The first leaves at once and the others follow one by one: three enemies start at 0, 0.25
    // and 0.5 s.
    if (!std::exchange(isFirst, false)) co_await Wait::Seconds(Stagger, this);
    if (!one.Enemy.IsAlive()) continue;
    const Vec3 landing = LandingFor(one.Enemy.Enemy()->Tf(), one.Point);
    EchoesDrop::ComeOut(std::move(one.Enemy), landing, _entrance).Detach();
  }
}

// Worked out at the moment of release, so a drop aims at where the hero is then. From a crack, a
// point without a place in `_out` leads 1.5 straight ahead of the body.
Vec3 EchoesAmbushSpot::LandingFor(const Transform& body, int point) const {
  constexpr float Ahead = 1.5f;
  if (_entrance == EchoesEntrance::DropFromPerch) return EchoesDrop::LandingBesideHero(body.Position(), point);
  const Ref<Transform> out = size_t(point) < _out.size() ? _out[size_t(point)] : nullptr;
  return out ? out->Position() : body.Position() + body.Forward() * Ahead;
}

void EchoesAmbushSpot::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("kind", _kind);
  f("entrance", _entrance);
  f("points", _points);
  f("out", _out);
  f("trigger", _trigger);
  f("content", _content);
  f("ranged", _ranged);
  f("dust", _dust);
  f("sfx", _sfx);
}
