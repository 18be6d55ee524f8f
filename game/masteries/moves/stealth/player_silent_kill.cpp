/*
 * Judges which enemies the hero may kill outright, builds the tags for such hits, and keeps a
 * victim blind and hushed meanwhile. The tests build on each other: CanBeKilled looks at the
 * target's kind, DiesOutright adds what the node spares, and Takes adds that the node is learned
 * and the enemy isn't hunting the hero. A hush lasts until the caller completes the source it was
 * given, or until a time limit.
 */
#include "game/masteries/moves/stealth/player_silent_kill.hpp"

#include "engine/core/task_groups.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/finishers/player_backstab.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerSilentKill);

// Waits for the first frame to hook into the hero's damage and attack events, in the places of the
// handler order meant for judging and swapping.
void PlayerSilentKill::OnFirstFrame() {
  _player->OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &PlayerSilentKill::KillByShot);
  _player->Attacker().AttackStarting.Add(HandlerPlace::Swap, this, &PlayerSilentKill::DrawLongShot);
}

Ref<RogueMastery_SilentKill> PlayerSilentKill::Node() {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  return rogue ? rogue->SilentKill : nullptr;
}

bool PlayerSilentKill::CanBeKilled(Ref<const CharacterBase> target) {
  return PlayerBackstab::CanStabInTheBack(target) && target->CanBeSilentlyKilled();
}

bool PlayerSilentKill::DiesOutright(Ref<const AI> target, Ref<const RogueMastery_SilentKill> node) {
  // A missing node means no outright kill. Whether it is learned isn't asked here, so callers that
  // care must ask, as Takes does.
  return node && CanBeKilled(target) &&
         !node->Spares(target->IsBoss(), target->IsChampion || target->CountsAsChampion());
}

bool PlayerSilentKill::Takes(Ref<const AI> target) const {
  const auto node = Node();
  return target && IsLearned(node) && DiesOutright(target, node) && !target->TargetFinder()->Hunts(&Object());
}

bool PlayerSilentKill::Hushes(Ref<const WeaponData> weapon) {
  return weapon && !weapon->IsThoHandedOnly() && !weapon->IsShield();
}

void PlayerSilentKill::Mark(PlayerAttackStart& start, const CharacterBase& target, bool quiet) {
  if (quiet) start.HitData.Add(QuietHitTag{});
  // The tag carries the target's health, which ties the lethal effect to one victim. It also keeps
  // PlayerCrouch from adding ambush damage to the hit.
  start.HitData.Add(LethalForTag{target.Health()});
}

Tags PlayerSilentKill::HitData(Ref<HealthBase> victim, bool quiet) {
  Tags data{BackstabHitTag{}};
  if (quiet) data.Add(QuietHitTag{});
  data.Add(LethalForTag{victim});
  return data;
}

Name PlayerSilentKill::DeathStateOf(Ref<const CharacterBase> victim) const {
  const auto animator = victim ? victim->Animator() : nullptr;
  // An empty name tells the caller that the victim has no animator or lacks this state on layer 0.
  return animator && animator->Animator().HasState(0, _deathState) ? _deathState : Name();
}

CompletionSource<> PlayerSilentKill::Hush(Ref<const AI> victim) {
  return Hush(victim ? victim->TargetFinder() : nullptr);
}

// The caller ends the hush by completing the returned source. Without a victim it still gets a
// source, so it needs no special case.
CompletionSource<> PlayerSilentKill::Hush(Ref<TargetFinder> victim) {
  const CompletionSource<> over(nullptr);
  if (victim) KeepHushed(victim, over.Task()).Detach();
  return over;
}

Task<> PlayerSilentKill::KeepHushed(Ref<TargetFinder> victim, Task<> over) {
  // The counter makes each key unique, such as silent-kill-1 and silent-kill-2. Overlapping hushes
  // of one victim therefore release only their own hold. _hushing, in contrast, counts those still
  // running.
  const Name key(fmt::format("silent-kill-{}", ++_hushes));
  ++_hushing;
  victim->Blindness.Activate(key);
  victim->Hush.Activate(key);
  // Runs however the coroutine ends. The count falls before the victim is checked, or one who
  // disappeared meanwhile would leave it too high for good.
  const Finally release{[&] {
    --_hushing;
    if (!victim) return;
    victim->Blindness.TryDeactivate(key);
    victim->Hush.TryDeactivate(key);
  }};
  // The limit frees the victim even if the caller never completes the source.
  co_await WhenAny({over, Wait::Seconds(_hushLimit, this)});
}

void PlayerSilentKill::Announce(Ref<const Component> victim, bool quiet) const {
  if (!victim) return;
  const Vec3 point = victim->Tf().Position() + Vec3::Up * _popupHeight;
  const LocString word("Mastery", quiet ? Name("Rogue-SilentKill-Name") : Name("Rogue-SilentKill-Loud-Popup"));
  // With a Health, the word is attached to that; other victims get it at a point above them. The
  // sound uses the point in both cases.
  if (const auto health = victim->Find<Health>())
    DamagePopup::SpawnWord(health, word, _popupColor);
  else
    DamagePopup::Spawn(point, word, _popupColor);
  if (_sfx.IsSet()) SoundManager::PlaySfx(_sfx, point).Detach();
}

Task<> PlayerSilentKill::AnnounceWhenDead(Ref<const AI> victim, bool quiet) const {
  // Gives the hit a frame to take effect. The victim may be gone after the wait, so it is checked
  // again, and a survivor is not announced.
  co_await Wait::NextFrame(this);
  if (victim && !victim->Health()->IsAlive()) Announce(victim, quiet);
}

void PlayerSilentKill::AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const {
  // Either skill is enough for the long shot, but only a bow needs its state loaded.
  const bool surprises = grip.Learned.SilentKill || grip.Learned.Crouch;
  if (surprises && grip.Hands.IsBow()) states.push_back(_longShotState);
}

void PlayerSilentKill::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("crouch", _crouch, Fill::Self);
  f("deathState", _deathState);
  f("hushLimit", _hushLimit);
  f("aimLineMargin", _aimLineMargin);
  f("longShotState", _longShotState);
  f("popupColor", _popupColor);
  f("popupHeight", _popupHeight);
  f("sfx", _sfx);
}
