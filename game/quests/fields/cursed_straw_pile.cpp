#include "game/quests/fields/cursed_straw_pile.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/world/breakables/burnable.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(CursedStrawPile);

CursedStrawField& CursedStrawPile::Curse() { return HeroQuests().CursedStrawField; }

void CursedStrawPile::OnCreated() {
  _trigger->Activator.Activated.Add(this, [] {
    MarkCompleted(Curse().FindPlaceToBurnTheStraw);
    MarkActive(Curse().CollectAllCutStraw);
  });
  for (const auto bundle : _burnables) {
    bundle->Implementation().Starts.Add(this, [this, bundle](const ADot::StartArgs&) { SpreadFire(bundle); });
    bundle->Killed.Add(this,
                       [this](INonHealthKillable&) { Scheduler::Schedule(this, &CursedStrawPile::TryCompleteQuest); });
    if (const auto body = bundle->Find<RigidBody>()) body->SetKinematic(true);
  }
  TryReopenCollecting();
  UpdateStates();
  SetCanInteract(!Curse().CollectAllCutStraw.IsCompletedSuccessfully());
}

bool CursedStrawPile::CanInteract() const {
  return Mechanism::CanInteract() && !Curse().BurnTheCursedStraw.IsCompletedSuccessfully();
}

bool CursedStrawPile::Takes(const CarryOverheadIntractable& carried) const {
  return Curse().CollectAllCutStraw.IsActive() && carried.Find<CarryableStrawBundle>();
}

void CursedStrawPile::UpdateStates() const {
  for (int i = 0; i < int(_burnables.size()); ++i)
    if (_burnables[i]) _burnables[i]->Object().SetActive(i < Curse().CollectAllCutStraw.Progress);
}

// QuestsManager never reopens a step that has ended, so this writes the states itself. Without it, the quest could
// never end in a save in which the collecting has ended with too few bundles.
bool CursedStrawPile::TryReopenCollecting() const {
  auto& collecting = Curse().CollectAllCutStraw;
  auto& burning = Curse().BurnTheCursedStraw;
  const bool isMissingSome = collecting.Progress < int(_burnables.size());
  const bool wasClosed = collecting.IsCompletedSuccessfully() || burning.IsActive();
  if (burning.IsCompletedSuccessfully() || !isMissingSome || !wasClosed) return false;
  burning.State = Quest::States::None;
  collecting.State = Quest::States::Active;
  collecting.Seen = false;
  return true;
}

Task<> CursedStrawPile::Use(Ref<Player> hero) {
  auto& collecting = Curse().CollectAllCutStraw;
  if (!collecting.IsActive()) {
    if (Curse().BurnTheCursedStraw.IsActive()) Refuse({"Master", "Burn the cursed wheat sheaves on the pile"});
    co_return;
  }
  if (!Brings<CarryableStrawBundle>(*hero)) {
    TellToCollect();
    co_return;
  }
  if (!co_await Take(hero)) co_return;
  collecting.Progress += 1;
  UpdateStates();
  TellToCollect();
  if (collecting.Progress < int(_burnables.size())) co_return;
  MarkCompleted(collecting);
  MarkActive(Curse().BurnTheCursedStraw);
}

void CursedStrawPile::TellToCollect() const {
  Refuse(LocString("Master", "Collect the cursed wheat sheaves and place them on the pile",
                   Curse().CollectAllCutStraw.Progress.Value(), int(_burnables.size())));
}

void CursedStrawPile::SpreadFire(Ref<Burnable> from) {
  for (const auto bundle : _burnables)
    if (bundle && bundle->Object().ActiveInTree()) IgniteDelayed(bundle).Detach();
  if (const auto body = from->Find<RigidBody>()) body->SetKinematic(false);
}

Task<> CursedStrawPile::IgniteDelayed(Ref<Burnable> bundle) {
  constexpr float MostSeconds = 2;
  co_await Wait::Seconds(Random::Float(0, MostSeconds), this);
  if (bundle) bundle->Ignite();
}

void CursedStrawPile::TryCompleteQuest() {
  if (TryReopenCollecting()) return;
  const bool isBurntDown =  // the last one may be destroyed in this very frame
      std::ranges::all_of(_burnables, [](auto bundle) { return !bundle || bundle->Dying(); });
  if (!isBurntDown) return;
  SetCanInteract(false);
  MarkCompleted(Curse().FixTheFieldsIssue);
  MarkCompleted(Curse().BurnTheCursedStraw);
  MarkActive(Curse().TalkToTheFarmer);
}

void CursedStrawPile::Describe(Fields& f) {
  f("burnables", _burnables);
  f("trigger", _trigger, Fill::Required);
}
