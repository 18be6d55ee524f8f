/*
 * Ends two quests by opening several pillar chests in a row. In both, a change in the world starts
 * a detached task that updates the quest and opens the chests, and the first frame takes up what
 * an earlier session left undone. The order differs: the elemental puzzle opens its chests before
 * it completes the quest, the gem puzzle after. A chest that is already open ignores the call, so
 * the row can be run again.
 */
#include "game/economy/chests/pillar_chest_quests.hpp"

#include "engine/render/material.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/economy/chests/pillar_loot_chest.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/quests/quests.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"
#include "game/world/breakables/elemental_pillar.hpp"

REGISTER_TYPE(PillarLootChestElemental);
REGISTER_TYPE(SunRaysReflectionLootChest);

namespace {
constexpr Name LinesAlpha = "_alpha";

bool CompleteQuest(Quest& quest) { return Facade::QuestsManager->UpdateQuest(quest, Quest::States::Completed); }

void UnlockAchievement(Ref<AchievementIdData> achievement) {
  if (achievement && Facade::AchievementsProvider) Facade::AchievementsProvider->Unlock(*achievement).Detach();
}

// Doesn't wait for a chest to be open: the next one follows after 0.5 to 1 second, while cracking
// takes 1. Three chests take 1.5 to 3 seconds, as there is a wait after the last one too. The list
// is taken by value, so the coroutine keeps its own copy across the waits.
Task<> OpenOneAfterTheOther(std::vector<Ref<PillarLootChest>> chests, CancelToken puzzle) {
  for (auto chest : chests) {
    chest->Open().Detach();
    co_await Wait::Seconds(Random::Float(0.5f, 1), puzzle);
  }
}
}  // namespace

void PillarLootChestElemental::OnCreated() {
  _linesMaterial->Set(LinesAlpha, 0.f);
  for (auto pillar : _elementalPillars)
    pillar->IsActivated().ValueChanged.Add(this, [this](const auto&) { OnPillarChanged().Detach(); });
}

// The game may have ended before all chests were open. (The quest is over while the last one is still cracking.) Once
// the quest is over, OnPillarChanged does nothing, so the chests are opened here.
void PillarLootChestElemental::OnFirstFrame() {
  if (Facade::QuestsManager->Quests().EchoesInTheStone.IsCompletedSuccessfully())
    OpenOneAfterTheOther(_pillarChests, this).Detach();
  else if (DoAllGlow())
    OnPillarChanged().Detach();
}

bool PillarLootChestElemental::DoAllGlow() const {
  return std::ranges::all_of(_elementalPillars, [](auto pillar) { return pillar->IsActivated().Value(); });
}

// Runs at each change of a pillar. The first change already ends the inspection and makes the
// reaction the active step; the rest needs all pillars to glow.
Task<> PillarLootChestElemental::OnPillarChanged() {
  EchoesInTheStone& quest = Facade::QuestsManager->Quests().EchoesInTheStone;
  if (quest.IsCompletedSuccessfully() || _isCompleted) co_return;
  CompleteQuest(quest.InspectThePillars);
  Facade::QuestsManager->UpdateQuest(quest.TriggerTheReaction, Quest::States::Active);
  if (!DoAllGlow()) co_return;

  // Set before the first wait, so a pillar that changes during the effect can't start it twice. It
  // isn't saved: if the game ends before the quest is complete, OnFirstFrame plays the whole
  // effect again, provided all pillars glow.
  _isCompleted = true;
  SoundManager::PlaySfx(_sfxPoint->Position(), _sfx);
  auto showLines = [this](float alpha) { _linesMaterial->Set(LinesAlpha, alpha); };
  co_await Tweens::Value(this, 0.f, 1.f, _alphaDuration, showLines).Ease(_alphaCurve).Done(this);
  co_await OpenOneAfterTheOther(_pillarChests, this);
  CompleteQuest(quest.TriggerTheReaction);
  if (CompleteQuest(quest)) co_await Celebrate();
}

// Gives the reward at once: the quest is over by now, and the game may end before the player is told of it.
Task<> PillarLootChestElemental::Celebrate() {
  constexpr int Experience = 150, MasteryPoints = 2;
  std::vector<Reward> rewards(2);
  rewards[0].Exp = Experience;
  rewards[1].MasteryPoints = MasteryPoints;
  const auto received = Facade::RewardsReceiver->Receive(rewards);

  // Copied before the waits, and the wait below hangs on the rewards receiver, not on this
  // component: the puzzle may be unloaded meanwhile, and the rest uses none of its fields.
  const Ref<AchievementIdData> achievement = _achievement;
  const Task<> review = Facade::RateGameProvider->RequestRateGameFlow();
  const auto shown = Facade::RewardsReceiver->ShowReceived(received, Showing::AtEase, 2);
  co_await Wait::Seconds(1, Facade::RewardsReceiver);
  UnlockAchievement(achievement);
  co_await shown;
  co_await review;
  co_await Facade::RateGameProvider->StartRateGameFlowWhenReady();
}

void PillarLootChestElemental::Describe(Fields& f) {
  f("elementalPillars", _elementalPillars);
  f("pillarChests", _pillarChests);
  f("linesMaterial", _linesMaterial, Fill::Required);
  f("alphaCurve", _alphaCurve);
  f("alphaDuration", _alphaDuration);
  f("sfx", _sfx);
  f("sfxPoint", _sfxPoint, Fill::Self);
  f("achievement", _achievement);
}

void SunRaysReflectionLootChest::OnFirstFrame() {
  _gemLock->Flag().ValueChanged.Add(this, [this](const auto& change) {
    // Only charging counts; clearing the flag starts nothing.
    if (change.NewValue) OnGemCharged().Detach();
  });
  if (_gemLock->Flag())
    OpenOneAfterTheOther(_pillarChests, this).Detach();  // the game may have ended before they were open
}

// Updates the quest and its steps before the first wait. Should the game end while the chests
// open, the next first frame only has to open them.
Task<> SunRaysReflectionLootChest::OnGemCharged() {
  EverlastingImpulse& quest = Facade::QuestsManager->Quests().EverlastingImpulse;
  CompleteQuest(quest.ForgottenReflectors);
  CompleteQuest(quest.TheAwakenedBeam);
  CompleteQuest(quest.TheClosedCycle);
  CompleteQuest(quest);
  UnlockAchievement(_achievement);
  co_await OpenOneAfterTheOther(_pillarChests, this);
}

void SunRaysReflectionLootChest::Describe(Fields& f) {
  f("pillarChests", _pillarChests);
  f("gemLock", _gemLock, Fill::Required);
  f("achievement", _achievement);
}
