/*
 * Takes a chest from closed to opened and hands its loot to ChestDrop. OpenByHand asks the
 * guardian and the locks, lets the hero bend down and goes on to PlayOpening; OpenWithAnimation
 * goes there directly, and Open does without the animation. Each way passes MarkOpened before
 * DropItems, so the flag is set before the first piece falls. A chest that was opened earlier
 * shows its open state on the first frame and drops what was left behind.
 */
#include "game/economy/chests/loot_chest.hpp"

#include "engine/animation/timeline_director.hpp"
#include "engine/core/start_up.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/sprite.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/animator_events.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/drops/item_drop_set.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

REGISTER_TYPE(LootChest);
START_UP(ResetStatics, [] { LootChest::AnyOpened.Clear(); });

// Takes one piece or a list of them, and ignores a value of another type. It must run before the
// chest drops its loot, because Drop copies the list.
void LootChest::Initialize(const SpawnOverrides& overrides) {
  const SpawnOverride* additional = overrides.Find("additional-drop");
  if (!additional) return;
  using Item = Ptr<ItemDataAsInventoryItem>;
  if (const auto* one = additional->PlainObject.As<Item>()) AdditionalItemsToDrop.push_back(*one);
  if (const auto* many = additional->PlainObject.As<std::vector<Item>>())
    AdditionalItemsToDrop.insert(AdditionalItemsToDrop.end(), many->begin(), many->end());
}

void LootChest::OnFirstFrame() {
  for (auto holder : _locks)
    if (holder)
      for (auto lock : holder->FindAllBelow<IGatesInteractionValidator>(true)) _validators.Add(lock);
  ReInitializeOpenedState();
  // If the chest was opened in this session before its first frame, that opening drops the loot,
  // and a second run must not start beside it.
  if (IsOpened() && !_opensNow) Drop(true);
}

void LootChest::ReInitializeOpenedState() {
  if (!IsOpened()) return;
  _canInteractInternal = false;
  if (_director) _director->Play(_openedState, WrapMode::Hold);
  if (_closedVfx) {
    _closedVfx->Stop();
    _closedVfx->Object().SetActive(false);
  }
  if (_closedSfx) _closedSfx->Stop();
}

Task<> LootChest::OpenByHand(Ref<PlayerInteractor> interactor) {
  Interacted.Raise();
  // Chest and hero may both be gone after the wait, so they are checked again.
  if (!co_await Admits(interactor) || !Alive() || !interactor) co_return;

  const Ref<Player> hero = &interactor->Player();
  const HeroAtWork work(*hero, "chest");
  // If the hero doesn't get as far as the hit, the chest stays closed and can be tried again, as
  // Admits has switched the interaction back on.
  if (!co_await work.PlayUntil("OpenChest", "Hit", &Tf()) || !Alive()) co_return;
  AI::NotifyNearestEnemiesLootbox(Tf().Position(), hero->Object(), false);
  co_await PlayOpening();
}

Task<bool> LootChest::Admits(Ref<PlayerInteractor> interactor) {
  constexpr double RefusalPause = 1;
  _canInteractInternal = false;
  // Runs on every way out, also when the hero is admitted, and leaves an opened chest switched
  // off.
  Finally offerAgain{[this] { _canInteractInternal = Alive() && !IsOpened(); }};
  if (_guardian && _guardian->IsAlive()) {
    Facade::Popup->ShowError(LocString("Master", "Defeat Nearby Enemies First"));
    co_return false;
  }
  if (co_await _validators.Pass(interactor)) co_return true;
  // The interaction stays off during this pause, so a refused hero can't ask the locks again at
  // once.
  co_await Wait::Seconds(RefusalPause, this);
  co_return false;
}

Task<> LootChest::OpenWithAnimation() {
  if (IsOpened()) co_return;
  if (Facade::Player) AI::NotifyNearestEnemiesLootbox(Tf().Position(), Facade::Player->Object(), false);
  co_await PlayOpening();
}

Task<> LootChest::PlayOpening() {
  if (IsOpened()) co_return;  // opened by other code while the hero was still bending down
  if (_director) _director->Play();
  SoundManager::PlaySfx(Tf().Position(), _openingSfx);
  // Comes before the wait, so that a second opening returns at once while the animation still
  // runs.
  MarkOpened();
  if (_events) co_await _events->WaitForEvent("Opened");

  if (_closedVfx) FadeClosedVfx().Detach();
  if (_closedSfx) _closedSfx->Stop();
  DropItems();
  CountForAchievement();
  Opened.Raise();
}

// Raises AnyOpened through MarkOpened, but not Opened, and plays no sound.
void LootChest::Open() {
  if (IsOpened()) return;
  MarkOpened();
  DropItems();
  CountForAchievement();
}

void LootChest::MarkOpened() {
  _canInteractInternal = false;
  _opensNow = true;
  Flag() = true;
  if (!DropItemsValidation) GrantOnceItems();  // in the same frame as the flag, so that no save has only one of them
  AnyOpened.RaiseGuarded(*this);
}

Task<> LootChest::FadeClosedVfx() {
  constexpr double LastParticleSeconds = 2;
  _closedVfx->Stop();
  // Gives the last particles 2 s to fade. The wait is tied to the effect, so that it is not
  // touched once destroyed.
  co_await Wait::Seconds(LastParticleSeconds, _closedVfx);
  _closedVfx->Object().SetActive(false);
}

void LootChest::GrantOnceItems() const {
  // A dungeon's chest draws nothing yet: this mark makes ChestDrop fill the contents first. It
  // also creates the entry that Drop looks up.
  if (Contents)
    (*Contents)[Guid()].IsUndrawn = true;
  else
    _loot.GrantOnceItems(Guid());
}

void LootChest::DropItems() {
  // The grants wait for the answer here. On a no, nothing is granted or dropped, but the chest
  // stays opened.
  if (DropItemsValidation) {
    if (!DropItemsValidation()) return;
    GrantOnceItems();
  }
  Drop(false);
}

void LootChest::Drop(bool onlyUnclaimed) {
  // With a ThrowTarget all pieces start at ThrowOrigin(), and `_dropPosition` is not used. Without
  // one, the listed items start above `_dropPosition` if it is set, and the extras above the
  // chest.
  const Vec3 overChest = ThrowTarget ? ThrowOrigin() : Tf().Position() + Vec3::Up;
  ChestDrop::Run({.Loot = _loot,
                  .AdditionalItems = AdditionalItemsToDrop,
                  .ChestGuid = Guid(),
                  .ChestName = Object().Name,
                  .Contents = Contents ? Contents->TryGetItem(Guid().ToString()) : nullptr,
                  .OnlyUnclaimed = onlyUnclaimed,
                  .InScene = Object().InScene(),
                  .ItemOrigin = _dropPosition && !ThrowTarget ? _dropPosition->Position() + Vec3::Up : overChest,
                  .ExtraOrigin = overChest,
                  .ThrowTarget = ThrowTarget,
                  .ThrowSpread = ThrowSpread,
                  .Released = {this, [this](InteractablePickUp& pickUp) { ItemDropped.RaiseGuarded(pickUp); }}})
      .Detach();
}

// Counts once for each opening, since its callers return early if the chest is open already.
void LootChest::CountForAchievement() const {
  if (_achievement && Facade::AchievementsProvider) Facade::AchievementsProvider->Increment(*_achievement, 1).Detach();
}

void LootChest::Describe(Fields& f) {
  DescribeFlag(f);
  f("interactionName", _interactionName);
  f("interactionIcon", _interactionIcon);
  f("director", _director);
  f("openedState", _openedState);
  f("events", _events);
  f("openingSfx", _openingSfx);
  _loot.Describe(f);
  f("closedVfx", _closedVfx);
  f("closedSfx", _closedSfx);
  f("guardian", _guardian);
  f("canInteract", _canInteract);
  f("achievement", _achievement);
  f("dropPosition", _dropPosition);
  f("throwTarget", ThrowTarget);
  f("throwLaunchHeight", _throwLaunchHeight);
  f("locks", _locks);
}
