/*
 * The hero cuts the object down with a sickle from his bag. Use refuses if he has no fitting one;
 * otherwise it keeps him in place, puts a model of the sickle in his hand and plays the strokes
 * one after the other. The hit of the last stroke sets the spawner's flag and destroys the object,
 * and the hero finishes his swing without it.
 */
#include "game/world/plants/sickle_cut_interactable.hpp"

#include "engine/data/types.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/items/definitions/generic_item.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/object_spawner.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(SickleCutInteractable);

namespace {
constexpr AnimationData SickleStroke{.Animation = "Item-Sickle-Use",
                                     .LockLayer = true,
                                     .CrossFade = 0.5f,
                                     .ExitFixedTimeOffset = 1.25f,
                                     .IgnoreLocked = true,
                                     .TransitionToSelf = true};
}  // namespace

Ptr<SickleTool> SickleCutInteractable::SickleInTheBag() const {
  const Inventory& bag = Facade::Storage->CurrentCharacterStorage().Inventory;
  for (const auto& item : Facade::Items) {
    const auto sickle = item.As<SickleTool>();
    const bool isSharpEnough = sickle && (!_sickle || sickle == _sickle);
    // The first fitting sickle in the order of Facade::Items wins, even if the bag holds several.
    if (isSharpEnough && InventoryExtensions::HasItem(bag, *sickle)) return sickle;
  }
  return nullptr;
}

// The hero goes on cutting after this object is destroyed, so it must not own any of these waits.
Task<> SickleCutInteractable::Use(Ref<Player> hero) {
  constexpr int Cuts = 2;
  constexpr ::Name HandKey = "sickle";
  const Ptr<SickleTool> sickle = SickleInTheBag();
  if (!sickle) {
    RefuseWithoutItem(_sickle ? LocString("Master", "Required This Sickle", _sickle->Name())
                              : LocString("Master", "Required Sickle"));
    co_return;
  }

  HeroAtWork work(*hero, "SickleCutInteractable");
  work.HoldLegs();
  hero->Mover().RotateToTarget(Tf().Position());
  PlayerEquipmentSlot* const hand = hero->Equipment().ActiveRightArmSlot();
  const auto model =
      co_await HeroAtWork::PutInHand(hero, sickle->DropPrefab().Key(), hero->Equipment().CraftingHammerHolder());
  // Runs on every way out from here on. It stands before the check of the hero, so that a model is
  // destroyed even if he vanished while it was loading.
  const Finally putAway{[&] {
    if (hero && hand) hand->Deactivator.TryDeactivate(HandKey);
    if (model) model->Destroy();
  }};
  if (!hero) co_return;
  if (hand) hand->Deactivator.Activate(HandKey);

  for (int cut = 1; cut <= Cuts; ++cut) {
    const auto stroke = hero->Animator()->Play(SickleStroke);
    // Something else may destroy the object during the wait, and then ShowCut must not touch its
    // members.
    if (!co_await stroke->WaitForEvent("hit") || !Alive()) co_return;
    ShowCut();
    if (cut == Cuts) {
      if (_spawner) _spawner->Flag() = true;
      Object().Destroy();
    }
    // After the last cut this object is gone, so only the local stroke and hero are used here.
    // Waiting for the exit keeps the sickle in his hand until the swing is over.
    if (!co_await stroke->WaitForExit()) co_return;
  }
}

void SickleCutInteractable::ShowCut() const {
  constexpr double VfxSeconds = 5;
  SoundManager::PlaySfx(_vfxPosition->Position(), _cutSfx);
  Effects::Play(_cutVfx, {_vfxPosition->Position(), _vfxPosition->Rotation()}, VfxSeconds);
}

void SickleCutInteractable::Describe(Fields& f) {
  f("sickle", _sickle);
  f("spawner", _spawner);
  f("cutSfx", _cutSfx);
  f("cutVfx", _cutVfx);
  f("vfxPosition", _vfxPosition, Fill::Self);
}
