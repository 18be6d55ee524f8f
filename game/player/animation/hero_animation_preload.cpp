/*
 * Works out which animation labels and states the hero may need, and has them loaded. Changes that
 * Follow and WatchHandsAsync subscribe to lead to Collect, which waits a frame and calls
 * CollectNow; there, hands, mechanics and learned moves become labels. New labels enter the queue
 * _labels, which RunAsync empties in batches after the start loads, while _busy returns false.
 * Labels needed at once bypass the queue through LoadAtOnceAsync, and states named directly go
 * straight to the controller. Both ways share _queuedLabels, so a label is requested only once.
 */
#include "game/player/animation/hero_animation_preload.hpp"

#include "game/combat/weapons/weapon_data.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/player.hpp"

namespace {
// True only the first time a name is seen, which also records it; an empty name gives false.
bool IsFirstTime(std::vector<Name>& asked, Name name) {
  if (!name || Contains(asked, name)) return false;
  asked.push_back(name);
  return true;
}
}  // namespace

HeroAnimationPreload::HeroAnimationPreload(Ptr<LazyAnimatorOverrideController> lazy, Task<> startLoadsDone,
                                           Callback<bool()> busy)
    : _lazy(std::move(lazy)), _busy(std::move(busy)) {
  if (_lazy) RunAsync(std::move(startLoadsDone)).Detach();
}

void HeroAnimationPreload::Follow(Player& player) {
  _player = &player;
  HandSelectors = Selectors::Of(player.Object());
  player.UniqueMechanics().Changed.Add(this, [this] { Collect(); });
  player.EquipmentSets().Changed.Add(this, [this] { Collect(); });
  MasteryPoints::Applied.Add(this, [this] { Collect(); });
  // If the equipment isn't initialized yet, this pass goes without hands; WatchHandsAsync collects
  // again once it is.
  CollectNow(false);
  WatchHandsAsync().Detach();
}

Task<> HeroAnimationPreload::RunAsync(Task<> startLoadsDone) {
  co_await OrCancelled(std::move(startLoadsDone), this);
  _started = true;
  // Forced, so slots that are still being restored no longer hold up the hands. Equipment that
  // isn't initialized still does, and then _spawnHandsCollected stays false.
  if (!_spawnHandsCollected) CollectNow(true);
  while (Alive()) {
    if (_labels.empty() || _busy()) {
      co_await Wait::NextFrame(this);
      continue;
    }
    // IsIdle needs this flag, because NextBatch takes the labels out of the queue before they are
    // loaded.
    _loading = true;
    const Finally done{[&] { _loading = false; }};
    co_await _lazy->LoadLabelsAsync(NextBatch());
  }
}

// The first batch is the core alone, so that it doesn't have to wait for the rest.
std::vector<Name> HeroAnimationPreload::NextBatch() {
  std::vector<Name> core;
  // Only the first call splits the queue: from Core, Interactions and BasicMovement it returns
  // Core, and the next call returns the other two.
  if (!std::exchange(_coreDone, true)) std::ranges::copy_if(_labels, std::back_inserter(core), &IsCoreLabel);
  if (core.empty()) return std::exchange(_labels, {});
  std::erase_if(_labels, &IsCoreLabel);
  return core;
}

void HeroAnimationPreload::EnqueueLabel(Name label) {
  if (IsFirstTime(_queuedLabels, label)) _labels.push_back(label);
}

void HeroAnimationPreload::Collect(const Learned& learned, Mechanics mechanics, std::span<const PlayerHands> hands,
                                   bool atOnce) {
  for (const Name label : {Core, Interactions, BasicMovement}) EnqueueLabel(label);
  if (learned.RogueMastery) EnqueueLabel(Rogue);
  if (learned.WarfareMastery) EnqueueLabel(Warfare);

  bool executes = learned.DeadlyRiposte;
  std::vector<Name> states;
  for (const auto& mechanic : mechanics) {
    if (!mechanic) continue;
    if (mechanic->HeroAnimationLabel() == Execution)
      executes = true;  // only the finishers of his own weapons are needed
    else
      EnqueueLabel(mechanic->HeroAnimationLabel());
    for (const Name state : mechanic->HeroAnimationStates())
      if (IsFirstTime(_queuedStates, state)) states.push_back(state);
  }
  // These states wait neither for the start loads nor for _busy.
  if (_lazy && !states.empty()) _lazy->LoadStatesAsync(std::move(states)).Detach();

  std::vector<Name> urgent;
  for (const Name label : KindLabelsOf(learned, executes, hands, mechanics)) {
    // Before the start, or for the first settled hands, the labels join the queue. Later ones are
    // loaded at once, even while _busy returns true.
    if (!atOnce || !_started)
      EnqueueLabel(label);
    else if (IsFirstTime(_queuedLabels, label))
      urgent.push_back(label);
  }
  if (!urgent.empty()) LoadAtOnceAsync(std::move(urgent)).Detach();
}

std::vector<Name> HeroAnimationPreload::KindLabelsOf(const Learned& learned, bool executes,
                                                     std::span<const PlayerHands> hands, Mechanics mechanics) const {
  if (!_lazy) return {};
  return _lazy->LabelsCovering(StatesInReach(HandSelectors, learned, executes, hands, mechanics));
}

Task<> HeroAnimationPreload::LoadAtOnceAsync(std::vector<Name> labels) {
  // A count and not a flag, since several of these loads can overlap.
  ++_atOnceLoads;
  const Finally done{[&] { --_atOnceLoads; }};
  co_await _lazy->LoadLabelsAsync(std::move(labels));
}

void HeroAnimationPreload::CollectNow(bool force) {
  if (!_player) return;
  Guarded(this, [&] {
    PlayerEquipment& equipment = _player->Equipment();
    const bool anyRestoring = std::ranges::any_of(equipment.HeroSlots(), &PlayerEquipmentSlot::IsRestoringSaved);
    const bool settled = HandsSettled(equipment.IsInitialized(), force, _started, anyRestoring);
    // The first settled pass gets the old value false, so its labels are queued; later ones get
    // true. An unsettled pass stops at the && and leaves the flag alone.
    const bool atOnce = settled && std::exchange(_spawnHandsCollected, true);
    const auto hands = settled ? equipment.HandsInReach() : std::vector<PlayerHands>();
    Collect(Learned::Now(), _player->UniqueMechanics().All(), hands, atOnce);
  });
}

void HeroAnimationPreload::Collect() {
  // Further calls are dropped while a pass is pending, as it reads the state of its own frame and
  // so covers them.
  if (_player && !_collectPending) CollectNextFrameAsync().Detach();
}

Task<> HeroAnimationPreload::CollectNextFrameAsync() {
  _collectPending = true;
  co_await Wait::NextFrame(this);
  // Cleared before collecting, so that a change during the pass can ask for another.
  _collectPending = false;
  CollectNow(false);
}

Task<> HeroAnimationPreload::WatchHandsAsync() {
  // The wait also ends when the player is gone, hence the check after it.
  co_await Wait::Until(this, [&] { return !_player || _player->Equipment().IsInitialized(); });
  if (!_player) co_return;
  for (PlayerEquipmentSlot* slot : _player->Equipment().HeroWeaponSlots()) {
    slot->EquippedItemChanged.Add(this, &HeroAnimationPreload::OnHandChanged);
    slot->ActiveSelfChanged.Add(this, [this] { Collect(); });
    // Weapons equipped before the subscription raise no event here, so their attacks are loaded
    // directly.
    LoadAttacksOf(*slot);
  }
  Collect();
}

void HeroAnimationPreload::OnHandChanged(IEquipmentSlot& slot) {
  LoadAttacksOf(slot);
  Collect();
}

// A weapon names the states of its attacks itself, so they are loaded without a label.
void HeroAnimationPreload::LoadAttacksOf(const IEquipmentSlot& slot) {
  const auto weapon = slot.Data().As<WeaponData>();
  if (!weapon || !_lazy) return;
  std::vector<Name> states;
  for (const auto chain : {weapon->RightHandAttackAnimations(), weapon->HeavyRightHandAttackAnimations(),
                           weapon->LeftHandAttackAnimations(), weapon->HeavyLeftHandAttackAnimations()})
    states.insert(states.end(), chain.begin(), chain.end());
  states.insert(states.end(), {weapon->RightHandRunAttackAnimation(), weapon->LeftHandRunAttackAnimation(),
                               weapon->RightHandRollAttackAnimation(), weapon->LeftHandRollAttackAnimation(),
                               weapon->RightHandStepBackAttackAnimation(), weapon->LeftHandStepBackAttackAnimation()});
  _lazy->LoadStatesAsync(std::move(states)).Detach();
}
