#include "game/quests/scripts/quest_scripts.hpp"

#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/gates/gates.hpp"

void QuestTrigger::OnCreated() { _trigger->Activator.Activated.Add(this, &QuestTrigger::OnHeroCame); }

void QuestTrigger::Describe(Fields& f) { f("trigger", _trigger, Fill::Self); }

Task<> QuestTrigger::OnHeroCame() {
  const Ref<Quests> quests = &HeroQuests();
  if (_secondsLater > 0) co_await Wait::Seconds(_secondsLater);  // no owner: it goes on even if the scene is unloaded
  const bool isStillPlayed = quests == &HeroQuests();
  if (isStillPlayed && IsDue(*quests)) Advance(*quests);
}

void QuestPickUp::OnCreated() {
  _pickUp->Interacted.Add(this, [this] { Advance(HeroQuests(), *_pickUp); });
}

void QuestPickUp::Describe(Fields& f) { f("pickUp", _pickUp, Fill::Self); }

void WhenGatesOpen::OnCreated() {
  _gates->State().State.ValueChanged.Add(this, [this](const auto& change) {
    if (change.NewValue) OnOpened();
  });
}

void WhenGatesOpen::OnFirstFrame() {
  if (_gates->IsOpened()) OnOpened();
}

void WhenGatesOpen::Describe(Fields& f) { f("gates", _gates, Fill::Required); }
