/*
 * Turns rolls into enemies and keeps account of them until their bodies are cleared away. SetUp
 * stores the block and rolls the fight, Next picks a fighter from that, and Spawn brings it into
 * the scene and hands it to Join. Join enters its health in _members, which Alive, Limited and
 * KillAll read, and listens for its death, which leads to OnFallen. SetUp has to come first:
 * without a stage, Next returns a fighter without a Kind.
 */
#include "game/dungeons/defence/defence_horde.hpp"

#include "game/combat/health/health.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

DefenceHorde::DefenceHorde(const Component& trial, Name name, Loot loot)
    : Entity(&trial), _trial(&trial), _name(name), _loot(loot) {}

void DefenceHorde::SetUp(const PlacedDungeonBlock& placed) {
  _placed = placed;
  if (const auto stage = placed.Block ? placed.Block->DungeonLevelStage : nullptr)
    _fight =
        DefendWaves::Fight(placed.BlockGuid, stage->BaseFamilyIndex(), stage->BranchWeights(), stage->DefendFamilies);
}

DefenceHorde::Fighter DefenceHorde::Next(const DefendEnemyRoll& roll, int wave, double time) const {
  const auto stage = _placed.Block ? _placed.Block->DungeonLevelStage : nullptr;
  if (!stage) return {};
  const bool isFinale = DefendWaves::IsFinale(time);
  // The family depends on the block, the fight, the wave and the group's roll, and may change in
  // the finale.
  const auto family =
      stage->FamilyAt(DefendWaves::EnemyFamily(_placed.BlockGuid, _fight, wave, isFinale, roll.GroupUnit));
  if (!family) return {};

  // The stage's level is raised to at least 1 before the second roll is applied to it.
  Fighter next{.Kind = family->PickEnemy(EnemySlotType(int(roll.Slot)), roll.PickUnit),
               .Level = DefendRolls::EnemyLevel(std::max(1, stage->EnemyLevelFor(roll.MaxLevelUnit)), roll.LevelUnit),
               .AttacksTrial = roll.TargetsCrystal};
  next.IsLimited = family->IsLimited(next.Kind);
  // Enemies still being spawned count as well. With a limit of 3, two alive and one on its way,
  // the next limited enemy is replaced by one from the overflow list. If that gives none, the
  // first choice stays and still counts as limited.
  if (next.IsLimited && Limited() >= family->MeleeLimitPerRoom && !family->MeleeOverflow.empty()) {
    // The list may contain null for "no enemy", which makes ordinary rooms quieter. A defence ignores it.
    if (const auto other = SlotRoles::PickFrom(family->MeleeOverflow, roll.PickUnit)) {
      next.Kind = other;
      next.IsLimited = false;
    }
  }
  return next;
}

Task<Ref<SceneObject>> DefenceHorde::Spawn(Fighter fighter, std::string holder, Vec3 position) {
  constexpr float NoticeRadius = 2;
  // Counted before the first wait, so that other portals calling Next meanwhile see this enemy.
  // The count is taken back however the coroutine ends; on success Join has by then entered the
  // enemy in _members, with no wait between the two.
  _limitedOnTheirWay += fighter.IsLimited;
  const Finally arrived{[this, fighter] { _limitedOnTheirWay -= fighter.IsLimited; }};

  const auto spawner = BlockSpawn::Ready(_trial->Tf(), _placed.Block,
                                         {.Name = holder,
                                          .Key = holder,
                                          .Enemy = fighter.Kind,
                                          .Place = Pose{position, _trial->Tf().Rotation()},
                                          .Level = fighter.Level},
                                         BlockSpawn::Death::Forgotten);
  if (!spawner) co_return nullptr;
  spawner->InstantiateInAwake = true;  // sets the enemy up completely before it is first seen
  // The overrides are set before the wait for the spawner, so that the enemy starts with its
  // target.
  spawner->Overrides.Set({.Name = "_notifyNearestEnemiesRadius", .Float = NoticeRadius});
  const Ref<SceneObject> hero = Facade::Player ? &Facade::Player->Object() : nullptr;
  spawner->Overrides.Set({.Name = "target", .Object = fighter.AttacksTrial ? &_trial->Object() : hero});

  const Ref<SceneObject> enemy = co_await spawner->WhenCompleted();
  if (enemy) {
    // Without a parent, the enemy doesn't go when the spawner is destroyed below.
    enemy->Tf().SetParent(nullptr);
    Join(*enemy, fighter.IsLimited);
  }
  if (spawner) spawner->Object().Destroy();
  co_return enemy;
}

// An enemy without Health is not entered in _members, so Alive doesn't count it and KillAll passes
// it over.
void DefenceHorde::Join(SceneObject& enemy, bool isLimited) {
  if (const auto ai = enemy.Find<AI>()) ai->DistanceCheckerDisabler.Activate(_name);  // active even far from the hero
  if (const auto equipment = enemy.Find<NpcEquipment>(); equipment && _loot == Loot::IsClearedAway)
    equipment->AnyDropped.Add(this, [this](SceneObject& drop) { _drops.push_back(&drop); });

  const auto health = enemy.Find<Health>();
  if (!health) return;
  // Dead and destroyed members are dropped at each arrival, which keeps the list short.
  std::erase_if(_members, [](const Member& member) { return !member.Health || !member.Health->IsAlive(); });
  _members.push_back({health, isLimited});
  const Ref<SceneObject> body = &enemy;
  // An enemy that is dead on arrival goes to the bodies directly, since the listener is only added
  // afterwards.
  if (!health->IsAlive()) OnFallen(enemy);
  health->Death.Add(this, [this, body](const DamageTakenEventArgs&) {
    if (body) OnFallen(*body);
  });
}

// Drops are cleared here too, so more than 20 can lie about until the next enemy falls.
void DefenceHorde::OnFallen(SceneObject& enemy) {
  constexpr size_t MostCorpses = 5, MostDrops = 20;
  _corpses.push_back(&enemy);
  ClearOldest(_corpses, MostCorpses);
  ClearOldest(_drops, MostDrops);
}

// Takes from the front until `kept` are left: of 7 corpses with 5 kept, the two oldest go. Each
// object gets its own delay between 1 and 5, because _cleared, shared by corpses and drops, goes
// up with each. Those that are gone already are just removed from the list.
void DefenceHorde::ClearOldest(Remains& remains, size_t kept) {
  constexpr double Soonest = 1, Latest = 5;
  for (; remains.size() > kept; remains.pop_front())
    if (const auto oldest = remains.front())
      oldest->Destroy(DefendRolls::CorpseDelay(_placed.BlockGuid, _cleared++, Soonest, Latest));
}

// Unlike Limited, this leaves out enemies that are still being spawned.
int DefenceHorde::Alive() const {
  return int(std::ranges::count_if(_members, [](const Member& one) { return one.Health && one.Health->IsAlive(); }));
}

int DefenceHorde::Limited() const {
  return _limitedOnTheirWay + int(std::ranges::count_if(_members, [](const Member& one) {
           return one.IsLimited && one.Health && one.Health->IsAlive();
         }));
}

Task<> DefenceHorde::KillAll() {
  constexpr double Pause = 0.1;
  // Goes through a copy, because Join may change _members during the pauses. Whoever joins after
  // the start is not killed here.
  for (const Member& member : std::vector(_members)) {
    if (!member.Health || !member.Health->IsAlive()) continue;
    member.Health->Kill();
    co_await Wait::Seconds(Pause, this);
  }
}
