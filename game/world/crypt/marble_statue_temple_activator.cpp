/*
 * Leads a fight through two stages and moves the quest's steps along with it. Begin settles what
 * earlier visits achieved, waits a few frames, then connects gates, chests and two encounter
 * watches to the Try methods. Each of these tests its own condition first, so a call that comes
 * too early changes nothing. Cleared decoys begin the payment step and let the statues wake;
 * cleared sentinels end the fight.
 */
#include "game/world/crypt/marble_statue_temple_activator.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/data/types.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/enemies/bosses/boss_area_trigger.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"
#include "game/world/crypt/marble_statue_enemy_activator.hpp"
#include "game/world/gates/gates.hpp"

REGISTER_TYPE(MarbleStatueTempleActivator);

void MarbleStatueTempleActivator::Describe(Fields& f) {
  f("gates", _gates);
  f("chests", _chests);
  f("activators", _activators);
  f("decoyEnemies", _decoyEnemies, Fill::Required);
  f("statuesTrigger", _statuesTrigger, Fill::Required);
  f("bossAreaTrigger", _bossAreaTrigger, Fill::Required);
  f("toDeactivate", _toDeactivate);
  f("achievement", _achievement);
}

TheBoneTide& MarbleStatueTempleActivator::Quest() { return HeroQuests().TheBoneTide; }
// The boss counts as alive until the StoneSentinels step has succeeded, whatever the creatures in
// the scene do. Begin uses this to skip a fight that was won earlier.
bool MarbleStatueTempleActivator::IsAlive() const { return !Quest().StoneSentinels.IsCompletedSuccessfully(); }

// The payment step begins only after the decoys are cleared, so an active or completed payment
// shows that they were beaten before.
bool MarbleStatueTempleActivator::AreDecoysPast() const {
  return Quest().PaymentInBlood.IsCompletedSuccessfully() || Quest().PaymentInBlood.IsActive() ||
         Quest().ClearTheCrypt.IsCompletedSuccessfully() || Quest().IsCompletedSuccessfully();
}

Task<> MarbleStatueTempleActivator::Begin() {
  TryCompletePayment();
  for (const auto chest : _chests)  // even for a hero who comes back for them after the fight
    chest->Opened.Add(this, &MarbleStatueTempleActivator::TryCompletePayment);
  if (!IsAlive()) {
    for (const auto object : _toDeactivate) object->SetActive(false);
    co_return;
  }
  // Both triggers stay off until TryActivateStatues switches them on: the statues' trigger at
  // once, the boss area after its wait.
  _bossAreaTrigger->Object().SetActive(false);
  _statuesTrigger->Object().SetActive(false);
  _statuesTrigger->Activator.Activated.Add(this, &MarbleStatueTempleActivator::TargetPlayerWithSentinels);
  if (AreDecoysPast()) _decoyEnemies->SetActive(false);  // enemies whose spawners never run count as defeated

  constexpr int FramesForSpawnersToBegin = 3;
  for (int i = 0; i < FramesForSpawnersToBegin; ++i) co_await Wait::NextFrame(this);
  for (const auto gate : _gates) gate->Interacted.Add(this, &MarbleStatueTempleActivator::TryActivateStatues);
  for (const auto chest : _chests) chest->Interacted.Add(this, &MarbleStatueTempleActivator::TryActivateStatues);
  WatchFights();
  // Detached, because it waits for the sentinels, and the two checks below must not wait with it.
  TryActivateStatues().Detach();
  // The watches may be clear from the start, for example when the decoys were switched off above,
  // so both checks are also called directly and not left to the Cleared events alone.
  TryActivateRewardQuest();
  TryCompleteSentinelsQuest();
}

void MarbleStatueTempleActivator::WatchFights() {
  std::vector<Ref<AsyncObjectSpawner>> sentinels;
  for (const auto statue : _activators) sentinels.push_back(statue->Enemy());
  _decoys.Watch(_decoyEnemies->FindAllBelow<AsyncObjectSpawner>(true));
  _decoys.Cleared.Add(this, &MarbleStatueTempleActivator::TryActivateRewardQuest);
  _sentinels.Watch(std::move(sentinels));
  _sentinels.Cleared.Add(this, &MarbleStatueTempleActivator::TryCompleteSentinelsQuest);
}

void MarbleStatueTempleActivator::TryCompletePayment() {
  // With an empty list, all_of is true, so a crypt without chests completes the payment at once.
  if (!std::ranges::all_of(_chests, [](auto chest) { return chest->IsOpened().Value(); })) return;
  MarkCompleted(Quest().PaymentInBlood);  // this ends the quest, unless Karkos still owes thanks (bone_tide.cpp)
}

void MarbleStatueTempleActivator::TryActivateRewardQuest() {
  if (!_decoys.IsCleared()) return;
  // ClearTheCrypt is completed only if MarkActive returns true. A call that doesn't start the
  // payment leaves the step as it is, even after the statues have set it back to active.
  if (MarkActive(Quest().PaymentInBlood)) MarkCompleted(Quest().ClearTheCrypt);
}

Task<> MarbleStatueTempleActivator::TryActivateStatues() {
  // Gates and chests call this at each touch; while decoys remain, the touch has no effect here.
  if (!_decoys.IsCleared()) co_return;
  for (const auto statue : _activators) statue->Activate();
  _statuesTrigger->Object().SetActive(true);
  TargetPlayerWithSentinels();
  // The statues read this saved flag when they are created, so from now on their daily roll
  // counts.
  MarbleStatueEnemyActivator::ActivationPossible() = true;

  // The crypt isn't clear after all. The quests manager never begins an ended step again, so the state is set directly.
  MarkActive(Quest().StoneSentinels);
  if (Quest().StoneSentinels.IsActive()) Quest().ClearTheCrypt.State = ::Quest::States::Active;

  for (const auto statue : _activators) co_await statue->Enemy()->WhenCompleted();
  // The crypt may have been unloaded during the waits.
  if (Alive()) _bossAreaTrigger->Object().SetActive(true);
}

void MarbleStatueTempleActivator::TryCompleteSentinelsQuest() {
  if (!_sentinels.IsCleared()) return;
  MarkCompleted(Quest().ClearTheCrypt);
  Quest().ClearTheCrypt.State = ::Quest::States::Completed;  // even if it had failed
  // Death and the achievement depend on this result, so they don't follow when MarkCompleted
  // returns false.
  if (!MarkCompleted(Quest().StoneSentinels)) return;
  Death.Raise();
  if (Facade::AchievementsProvider && _achievement)
    Facade::AchievementsProvider->Unlock(_achievement->ApiId()).Detach();
}

// Called when the statues wake and when their trigger is activated. The override covers sentinels
// still to come; those already spawned get their target directly, provided that they have a
// TargetFinder and the player exists.
void MarbleStatueTempleActivator::TargetPlayerWithSentinels() {
  for (const auto statue : _activators) {
    AsyncObjectSpawner& sentinel = *statue->Enemy();
    sentinel.Overrides.Set({.Name = "target-player"});  // for sentinels that spawn later
    if (!sentinel.IsCompleted || !sentinel.SpawnedInstance || !Facade::Player) continue;
    if (const auto senses = sentinel.SpawnedInstance->Find<TargetFinder>())
      senses->SetTarget(&Facade::Player->Object());
  }
}
