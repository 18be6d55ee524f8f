/*
 * Finds victims for attacks that the hero and a victim play together, picks their moves, and
 * shields him while one runs. VictimOf narrows a target down to a character fit for it and near
 * enough, ExecutionOf turns a weapon into a PairedAttack, and Execute or PlayPair hands the pair
 * to InitiateRiposte. Both keep _isExecuting set meanwhile, which makes VictimOf return null, so
 * no second victim is offered. The glow is separate: a source asks for one target, and the glowing
 * renderers are rebuilt from all requests when one changes.
 */
#include "game/player/attack/player_execution.hpp"

#include "engine/data/types.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/effects/figure_renderers.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/execution_target.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/rendering/reveal_glow_feature.hpp"

REGISTER_TYPE(PlayerExecution);

void PlayerExecution::Finisher::Describe(Fields& f) {
  f("riposte", Riposte);
  f("backstab", Backstab);
}

void PlayerExecution::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("maxGlowWidth", _maxGlowWidth);
  f("stabs", _stabs);
  f("blows", _blows);
  f("fists", _fists);
}

bool PlayerExecution::IsPaired(const CharacterBase& victim) const {
  return std::ranges::any_of(_pairedVictims, [&](auto paired) { return paired.Get() == &victim; });
}

Ref<CharacterBase> PlayerExecution::VictimOf(Ref<Health> target, float maxDistance) const {
  if (_isExecuting || !target || !target->IsAlive()) return nullptr;
  if (!_player->Health()->IsAlive() || _player->IsFrozenOrPetrified()) return nullptr;

  const auto victim = target->FindAbove<CharacterBase>().As<AI>();
  if (!victim || !victim->Find<ExecutionTarget>()) return nullptr;
  if (victim->Faction() != Faction::Monsters || victim->IsSummoned || victim->IsBoss()) return nullptr;
  if (victim->IsFrozenOrPetrified() || IsPaired(*victim) || !HasVictimState(*victim)) return nullptr;
  // Flat leaves only the distance along the ground, so a difference in height doesn't count
  // against the victim. One at exactly maxDistance still qualifies.
  return Length(Flat(victim->Tf().Position() - Tf().Position())) <= maxDistance ? victim : nullptr;
}

bool PlayerExecution::HasVictimState(const CharacterBase& victim) {
  // Tests the default VictimState, which is also what ExecutionOf leaves in its pair. A pair with
  // another state, given to PlayPair, isn't covered by this check.
  return victim.Animator() && victim.Animator()->Animator().HasState(0, PairedAttack().VictimState);
}

const PlayerExecution::Finisher& PlayerExecution::FinisherOf(Ref<Weapon> weapon) const {
  const Ref<Weapon> fist = _player->Attacker().UnarmedWeapon();
  // The unarmed weapon is recognised by its data, not by its instance. It and null both lead to
  // _fists.
  const bool isBare = !weapon || (fist && weapon->Data() == fist->Data());
  return FinisherWith(isBare ? nullptr : weapon->Data().Get());
}

const PlayerExecution::Finisher& PlayerExecution::FinisherWith(const WeaponData* data) const {
  if (!data) return _fists;
  return FinishesWithBlows(data) ? _blows : _stabs;
}

bool PlayerExecution::FinishesWithBlows(const WeaponData* data) {
  if (!data) return false;
  const ItemCategory category = data->FinisherWeapon().ItemCategory();
  return category.Is(ItemCategory::Mace) || category.Is(ItemCategory::Axe) || category.Is(ItemCategory::Shield);
}

Ref<Weapon> PlayerExecution::OtherHandOf(Ref<Weapon> weapon) const {
  PlayerEquipment& equipment = _player->Equipment();
  if (!weapon || !equipment.IsInitialized()) return nullptr;
  auto shownIn = [](const IEquipmentSlot* slot) { return slot ? slot->Instance().As<Weapon>() : nullptr; };
  const Ref<Weapon> right = shownIn(equipment.ActiveRightArmSlot()), left = shownIn(equipment.ActiveLeftArmSlot());
  // The weapon isn't null here, so an empty hand can't match it. A weapon that is in neither hand
  // gives null.
  if (weapon == right) return left;
  return weapon == left ? right : nullptr;
}

PairedAttack PlayerExecution::ExecutionOf(Ref<Weapon> weapon) const {
  return {.AttackerState = FinisherOf(weapon).Riposte, .Weapon = weapon, .OtherWeapon = OtherHandOf(weapon)};
}

void PlayerExecution::SetExecuting(bool isExecuting) {
  _isExecuting = isExecuting;
  _player->Invulnerability.Set(this, isExecuting);
}

Task<> PlayerExecution::Execute(CharacterBase& victim, Ref<Weapon> weapon, float stabHealthShare) {
  SetExecuting(true);
  // Runs however the coroutine ends, so he can't stay invulnerable after a riposte that was broken
  // off.
  const Finally done{[&] { SetExecuting(false); }};
  co_await _player->InitiateRiposte(victim, true, stabHealthShare, ExecutionOf(weapon));
}

Task<> PlayerExecution::PlayPair(CharacterBase& victim, PairedAttack pair) {
  SetExecuting(true);
  const Finally done{[&] { SetExecuting(false); }};
  // Detached, because the victim's part may outlast this task. He then stays in _pairedVictims
  // after _isExecuting is cleared, and VictimOf goes on refusing him until the whole pairing has
  // ended.
  HoldWhilePaired(&victim, _player->InitiateRiposte(victim, false, 0, std::move(pair))).Detach();
  // Waits for the transition that was started last, so the pairing has to be launched before this
  // line.
  co_await _player->Animator()->LastTransition()->WaitForExit();
}

Task<> PlayerExecution::HoldWhilePaired(Ref<CharacterBase> victim, Task<> pairing) {
  AddUnique(_pairedVictims, victim);
  const Finally free{[&] { std::erase(_pairedVictims, victim); }};
  co_await pairing;
}

void PlayerExecution::Glow(const Entity& source, Ref<CharacterBase> target) {
  const Ref<CharacterBase>* asked = _glowTargets.Find(&source);
  // With a target, an identical entry ends the call; with null, a missing entry does.
  if (target ? asked && *asked == target : !asked) return;
  if (target)
    _glowTargets[&source] = target;
  else
    _glowTargets.Remove(&source);
  RefreshGlow();
}

void PlayerExecution::RefreshGlow() {
  // Everything is rebuilt, since two sources may ask for the same target. Taking away the
  // renderers of one source alone would put out a glow that the other still wants.
  RevealGlowFeature::Clear(RevealGlowFeature::Kind::Execution);
  _renderers.clear();
  // A target may have been unloaded since it was stored, so each is tested before its renderers
  // are collected.
  for (const auto& [source, target] : _glowTargets)
    if (target) CollectFigureRenderers(target->Object(), _renderers);
  for (const auto renderer : _renderers)
    if (CanGlow(*renderer, _maxGlowWidth)) RevealGlowFeature::Add(renderer, RevealGlowFeature::Kind::Execution);
}

void PlayerExecution::AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const {
  if (!grip.Executes) return;
  // Null stands for bare hands here. A state can be added more than once, when several held
  // weapons share a finisher.
  if (grip.Attacking.empty()) states.push_back(FinisherWith(nullptr).Riposte);
  for (const auto& held : grip.Striking) states.push_back(FinisherWith(held.Weapon.Get()).Riposte);
}

void PlayerExecution::OnDisabled() {
  // The requests go first, so that the refresh finds none and leaves nothing glowing.
  _glowTargets.Clear();
  RefreshGlow();
}
