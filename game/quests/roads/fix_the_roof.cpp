#include "game/quests/roads/fix_the_roof.hpp"

#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(FindThePlanksQuestObserver);
REGISTER_TYPE(RepairTheHoleQuestInteractable);

namespace {
constexpr AnimationData KneelDown{.Animation = "Item-Kneel-Down", .LockLayer = true, .CrossFade = 0.2f};
constexpr AnimationData HammerBlow{.Animation = "Item-Kneel-Hammer",
                                   .LockLayer = true,
                                   .CrossFade = 0,
                                   .ExitFixedTimeOffset = 0.25f,
                                   .IgnoreLocked = true,
                                   .TransitionToSelf = true};
constexpr AnimationData StandUp{.Animation = "Item-Kneel-Stand", .LockLayer = true, .CrossFade = 0.2f};

Inventory& Bag() { return Facade::Storage->CurrentCharacterStorage().Inventory; }
}  // namespace

void FindThePlanksQuestObserver::OnCreated() {
  Bag().Stackables.Changed.Add(this, &FindThePlanksQuestObserver::Count);
  Count();
}

void FindThePlanksQuestObserver::Count() {
  const int held = InventoryExtensions::GetItemsCount(Bag(), *_woodenPlank);
  if (held > 0) NoteFound(HeroQuests().FixTheRoof.RepairTheHole.Progress + held);
}

void FindThePlanksQuestObserver::NoteFound(int planks) {
  FixTheRoof& quest = HeroQuests().FixTheRoof;
  quest.FindThePlanks.Progress = std::max(quest.FindThePlanks.Progress.Value(), planks);
  if (quest.FindThePlanks.Progress < PlanksNeeded) return;
  MarkCompleted(quest.FindThePlanks);
  MarkActive(quest.RepairTheHole);
}

void FindThePlanksQuestObserver::Describe(Fields& f) { f("woodenPlank", _woodenPlank, Fill::Required); }

bool RepairTheHoleQuestInteractable::CanInteract() const {
  return Mechanism::CanInteract() && HeroQuests().FixTheRoof.RepairTheHole.Progress < int(_repairedPlanks.size());
}

Task<> RepairTheHoleQuestInteractable::Use(Ref<Player> hero) {
  constexpr ::Name HandKey = "hammer";
  if (!InventoryExtensions::HasItem(Bag(), *_woodenPlank)) {
    RefuseWithoutItem({"Master", "Required Wooden Plank"});
    co_return;
  }
  const auto kneeling = hero->Animator()->Play(KneelDown);
  if (!kneeling->EntranceSuccess()) co_return;
  hero->Mover().RotateToTarget(Tf().Position());

  PlayerEquipmentSlot* const hand = hero->Equipment().ActiveRightArmSlot();
  const auto hammer =
      co_await HeroAtWork::PutInHand(hero, _rightHandHammerTemplate.Key(), hero->Equipment().CraftingHammerHolder());
  const Finally putAway{[&] {
    if (hero && hand) hand->Deactivator.TryDeactivate(HandKey);
    if (hammer) hammer->Destroy();
  }};
  if (hero && hand) hand->Deactivator.Activate(HandKey);

  if (!co_await kneeling->WaitForExit() || !co_await Hammer(hero) || !Alive()) co_return;
  if (InventoryExtensions::HasItem(Bag(), *_woodenPlank)) NailPlank();  // the bag may have changed meanwhile
  hero->Animator()->Play(StandUp);
}

Task<bool> RepairTheHoleQuestInteractable::Hammer(Ref<Player> hero) {
  constexpr int Blows = 3;
  for (int i = 0; i < Blows; ++i) {
    if (!hero) co_return false;
    const auto blow = hero->Animator()->Play(HammerBlow);
    if (!blow->EntranceSuccess()) co_return false;
    blow->SubscribeForEvent("Strike", this, [this] { SoundManager::PlaySfx(Tf().Position(), _hammerStrike); });
    if (!co_await blow->WaitForExit()) co_return false;
  }
  co_return true;
}

void RepairTheHoleQuestInteractable::NailPlank() {
  FixTheRoof& quest = HeroQuests().FixTheRoof;
  const int gaps = int(_repairedPlanks.size());
  InventoryExtensions::RemoveItems(Bag(), *_woodenPlank, 1);
  quest.RepairTheHole.Progress += 1;
  const int nailed = quest.RepairTheHole.Progress;
  Facade::Popup->ShowWarning(LocString("Master", "Repaired Planks").With("0", nailed).With("1", gaps));
  if (nailed >= gaps) {
    MarkCompleted(quest.RepairTheHole);
    MarkActive(quest.ReturnToTheOldMan);
  }
  UpdateVisual();
}

void RepairTheHoleQuestInteractable::UpdateVisual() {
  const int nailed = HeroQuests().FixTheRoof.RepairTheHole.Progress;
  for (int i = 0; i < int(_repairedPlanks.size()); ++i)
    if (const auto plank = _repairedPlanks[i]) plank->SetActive(i < nailed);
}

void RepairTheHoleQuestInteractable::Describe(Fields& f) {
  f("woodenPlank", _woodenPlank, Fill::Required);
  f("repairedPlanks", _repairedPlanks);
  f("hammerStrike", _hammerStrike);
  f("rightHandHammerTemplate", _rightHandHammerTemplate, Fill::Required);
}
