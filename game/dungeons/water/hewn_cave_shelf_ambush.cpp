/*
 * Lets enemies wait on shelves until the hero is noticed, and then sends them down one after
 * another. Initialize spawns an enemy for each complete pair of shelf and landing, and Hold puts
 * it into _waiting when it appears. The trigger, the hero's nearness and damage to one of the
 * enemies all lead to WakeUp, which sets _woken and has DropAll empty the list. Drop then decides
 * for each enemy whether it leaps or just stands up.
 */
#include "game/dungeons/water/hewn_cave_shelf_ambush.hpp"

#include "engine/tween/transform_tweens.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_family_spot.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/humanoids/satyr_ai_melee.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(HewnCaveShelfAmbush);

namespace {
void TurnTowards(Transform& body, Vec3 target) {
  constexpr float Aside = 0.01f;
  const Vec3 ahead = Flat(target - body.Position());
  // With the target straight above or below there is no direction to look in, so the body is
  // turned to the world's forward.
  body.SetRotation(Quat::Look(Length(ahead) > Aside ? ahead : Vec3::Forward));
}
}  // namespace

void HewnCaveShelfAmbush::Initialize(const PlacedDungeonBlock& placed) {
  if (!placed.Block || !DungeonFamilySpot::IsActiveFor(placed.Block->EnemyGroup(), DungeonFamilySpotKind::ShelfAmbush))
    return;
  if (!DungeonDeactivateProbability::KeptInBlock(Tf(), placed.BlockGuid)) return;

  _block = placed.Block;
  _key = placed.IdOf(_guid).ToString();
  // Pairs go by position in the two lists, and surplus entries are left out. A pair with an empty
  // half is skipped without shifting the indices, and so the keys, of the others.
  for (size_t i = 0; i < std::min(_from.size(), _to.size()); ++i)
    if (_from[i] && _to[i]) Spawn(int(i));
  WatchHero().Detach();
  if (_wake) _waking = _wake->Activator.Activated.Subscribe(this, &HewnCaveShelfAmbush::WakeUp);
}

void HewnCaveShelfAmbush::Spawn(int index) {
  const std::string spot = fmt::format("{}:spot:{}", _key, index);
  const double unit = DungeonRolls::Unit(_block->Guid, spot, "enemy-pick");
  const Ref<Transform> shelf = _from[size_t(index)], landing = _to[size_t(index)];
  const auto spawner = BlockSpawn::Ready(*shelf, _block,
                                         {.Name = fmt::format("[ShelfAmbush {}]", index),
                                          .Key = spot,
                                          .Enemy = _block->EnemyGroup()->PickEnemy(EnemySlotType::Melee, unit),
                                          .Place = BlockSpawn::At(shelf)},
                                         BlockSpawn::Death::Remembered);
  if (!spawner) return;
  TurnTowards(spawner->Tf(), landing->Position());
  // Must be attached before SpawnAsync, or the enemy could appear without being held.
  spawner->Spawned.Add(this, [this, landing](SceneObject& instance) { Hold(instance, landing); });
  spawner->SpawnAsync();
}

void HewnCaveShelfAmbush::Hold(SceneObject& enemy, Ref<Transform> landing) {
  const auto ai = enemy.Find<AI>();
  if (!ai) return;
  _waiting.push_back({HeldEnemy(*ai, "shelf-ambush"), landing});
  if (const auto satyr = enemy.Find<SatyrAI_Melee>()) satyr->PlayLeapReady();
  if (const auto health = ai->Health())
    health->DamageTaken.Add(this, [this](const DamageTakenEventArgs&) {
      if (!_woken) WakeUp();
    });
  // DropAll has already taken the earlier enemies off the list, so this call sends down just those
  // that came since.
  if (_woken) WakeUp();  // it spawned after the others woke
}

Task<> HewnCaveShelfAmbush::WatchHero() {
  constexpr double WatchSeconds = 0.25;
  while (!_woken) {
    co_await Wait::Seconds(WatchSeconds, this);
    // The trigger or a hit may have woken the group during the wait, so the flag is checked again.
    if (!_woken && HeroNearShelf()) WakeUp();
  }
}

bool HewnCaveShelfAmbush::HeroNearShelf() const {
  if (!Facade::Player) return false;
  const Vec3 hero = Facade::Player->Tf().Position();
  // Each shelf in _from counts here, even one that has no landing and so no enemy.
  return std::ranges::any_of(
      _from, [&](const auto& shelf) { return shelf && Distance(shelf->Position(), hero) <= _wakeRadius; });
}

// May run more than once, because late arrivals call it too. Each run starts its own DropAll with
// whatever is waiting then.
void HewnCaveShelfAmbush::WakeUp() {
  _woken = true;
  _waking = {};
  DropAll().Detach();
}

Task<> HewnCaveShelfAmbush::DropAll() {
  constexpr double Stagger = 0.35;
  // The list is taken over before the first wait. An enemy that arrives during the staggering goes
  // into the emptied _waiting, and a second DropAll can't pick up one that is already in this
  // list.
  std::vector<Waiting> jumpers = std::move(_waiting);
  _waiting.clear();
  for (size_t i = 0; i < jumpers.size(); ++i) {
    if (i > 0) co_await Wait::Seconds(Stagger, this);
    // Detached, so that leaps overlap: three enemies start at 0, 0.35 and 0.7 seconds, and a
    // single leap lasts 0.7.
    Drop(std::move(jumpers[i])).Detach();
  }
}

bool HewnCaveShelfAmbush::HeroBelow(const AI& enemy, const Transform& landing) {
  // Without a hero the answer is yes, so the enemy leaps.
  return !Facade::Player || LeapsDown(enemy.Tf().Position().Y, landing.Position().Y, Facade::Player->Tf().Position().Y);
}

// Takes the entry by value, because the leap goes on after DropAll and its list are gone.
Task<> HewnCaveShelfAmbush::Drop(Waiting jumper) {
  constexpr float DropSeconds = 0.7f, JumpPower = 0.9f;
  constexpr double DustSeconds = 3;
  HeldEnemy held = std::move(jumper.Enemy);
  const Ref<AI> enemy = held.Enemy();
  // The enemy may have been killed, or its landing removed, while it waited for its turn.
  if (!held.IsAlive() || !jumper.Landing) co_return;
  const Ref<SatyrAI_Melee> satyr = enemy->Find<SatyrAI_Melee>();
  // If a leap down wouldn't bring it to the hero's level, the enemy gets up and stays on its
  // shelf.
  if (!HeroBelow(*enemy, *jumper.Landing)) {
    if (satyr) satyr->PlayLeapStandUp();
    co_return;
  }

  const Vec3 landing = jumper.Landing->Position();
  held.Lift();
  TurnTowards(enemy->Tf(), landing);
  if (satyr) satyr->PlayLeapTakeOff(DropSeconds);
  // The animation above was given the same DropSeconds, so both end together. A change to one has
  // to reach the other.
  co_await Tweens::Jump(enemy->Tf(), landing, JumpPower, 1, DropSeconds).Ease(Ease::Linear);
  // The enemy can be destroyed in mid-air, and nothing below may touch it then.
  if (!enemy) co_return;
  Effects::Play(_landing, {landing, {}}, DustSeconds);
  held.SetDown(landing);
  // It may also have died during the leap while its object still exists, and then the landing
  // isn't played.
  if (satyr && held.IsAlive()) co_await satyr->PlayLeapLanding();
}

void HewnCaveShelfAmbush::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("from", _from);
  f("to", _to);
  f("wake", _wake);
  f("landing", _landing);
  f("wakeRadius", _wakeRadius);
}
