/*
 * Takes a press of an active skill from its checks to its payment. Activate refuses, hands the
 * press to _queued, or lets the derived ActivateInternal start the skill. A queued press runs
 * Activate again from the top. When the use takes effect, OnSuccess takes the mana and starts a
 * cooldown. Cooldowns share _usedCapacity, and a change of _cooldownVersion tells the running ones
 * that they were reset. The tracked transition lets the skills of one hero find out through
 * TryGetPlaying which of them is playing.
 */
#include "game/player/skills/player_skill_base.hpp"

#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/mana.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_mana.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

namespace {
// A hero who climbs, pulls or carries would have to let go for a skill.
bool AreHandsFull(const PlayerMover& mover) {
  return mover.Climber().IsClimbing() || mover.Pulling.IsActive() || mover.Carrying.IsActive();
}

bool AreArmsBusy(CharacterAnimator& animator) { return animator.IsLocked() && !animator.IsLayerLocked(); }

Task<bool> ArmsAreFree(Ref<CharacterAnimator> animator, double within) {
  const double latest = Time::Now() + within;
  co_await Wait::Until(animator, [&] { return !AreArmsBusy(*animator) || Time::Now() > latest; });
  // The wait also ends at the deadline, so the arms are checked again: false means that they were
  // still busy when the time ran out.
  co_return !AreArmsBusy(*animator);
}
}  // namespace

void PlayerSkillBase::OnCreated() { LoadLockedSfx().Detach(); }

Task<> PlayerSkillBase::LoadLockedSfx() {
  _lock = co_await Assets::Load<AudioEffect>("sfx-locked").ReleaseWith(Object()).Wait();
}

void PlayerSkillBase::Activate(SceneObject& owner) {
  Player& player = *owner.Find<Player>();
  if (IsOnCooldown()) {
    Refuse(LocString("Master", "Is on cooldown"));
    return;
  }
  // The price is only checked here and is taken in OnSuccess, so a cast that is broken off before
  // its effect costs nothing.
  if (const int price = Data->ManaPrice(); player.Mana().TotalAvailableMana() < price) {
    Refuse(LocString("Master", "Not enough mana", price, player.ManaPool().Value()));
    return;
  }
  if (!MasteryTargeting::IsAble(player) || AreHandsFull(player.Mover())) {
    Refuse();
    return;
  }
  // RefusesAtOnce comes first, so a press that it turns down isn't queued.
  if (QueuesPress() ? RefusesAtOnce(player) || WaitsForTurn(player) : WaitsForArms(player)) return;

  CharacterAnimator& animator = *player.Animator();
  auto track = [&](const Ptr<ITransitionResult>& started) {
    if (started->AnimationData().Layer == 0) TrackPlaying(started, animator);
  };
  // The subscription ends with this call, so it catches only animations that start before
  // ActivateInternal returns. A skill that starts one later must call TrackPlaying itself.
  const Subscription tracking = TracksPlaying() ? animator.TransitionStarted.Subscribe(this, track) : nullptr;
  ActivateInternal(owner, {this, &PlayerSkillBase::OnSuccess});
}

bool PlayerSkillBase::WaitsForTurn(Player& player) {
  const auto turn = TryGetTurn(player.Mover().DodgeRunPoint, player.Object());
  // Calls Activate and not ActivateInternal, since the mana, the cooldown or the hero's state may
  // have changed during the wait.
  if (turn) _queued.Wait(*turn, {this, [this, owner = Ref<SceneObject>(&player.Object())] { Activate(*owner); }});
  return turn.has_value();
}

// While the hero draws a weapon or drinks, his arms are busy. The press waits until they are free, but no longer than
// the press of an attack would.
bool PlayerSkillBase::WaitsForArms(Player& player) {
  if (!AreArmsBusy(*player.Animator())) return false;
  _queued.Wait(ArmsAreFree(player.Animator(), player.Attacker().CachedLifetime),
               {this, [this, owner = Ref<SceneObject>(&player.Object())] { Activate(*owner); }});
  return true;
}

void PlayerSkillBase::OnSuccess() {
  _hasTakenEffect = true;
  // With a capacity of 1, a second report of the same use ends here and isn't paid for again.
  if (IsOnCooldown()) return;
  Find<Player>()->ManaPool().TakeDamage(Data->ManaPrice());
  Cooldown();
  Succeeded.RaiseLogged(*this);
}

// Each use runs its own cooldown, side by side with the others. With a capacity of 2, the first
// use leaves 1 free and a second one 0, which is when IsOnCooldown() becomes true.
Task<> PlayerSkillBase::RunCooldown() {
  const float duration = Find<Player>()->Stats().SkillCooldown(Data->CooldownDuration());
  if (duration <= 0) co_return;

  const int version = _cooldownVersion;
  ++_usedCapacity;
  for (float timer = 0; timer < duration;) {
    // Capped at the duration, so the last tick reports exactly 0 seconds left and not a negative
    // time.
    timer = std::min(timer + float(Time::Delta()), duration);
    OnCooldown.Raise({Capacity() - _usedCapacity, duration - timer, 1 - timer / duration});
    co_await Wait::NextFrame(this);
    // RestoreCooldown has already set _usedCapacity to 0. Counting down here as well would make it
    // -1 and give the hero an extra use.
    if (version != _cooldownVersion) co_return;
  }
  --_usedCapacity;
  OnCooldown.Raise({});
}

void PlayerSkillBase::RestoreCooldown() {
  ++_cooldownVersion;
  _usedCapacity = 0;
  // Cooldowns that were reset leave without an event of their own, so listeners learn of the end
  // from this one.
  OnCooldown.Raise({});
}

int PlayerSkillBase::Capacity() const { return Data->Capacity().value_or(1); }

void PlayerSkillBase::Refuse(const LocString& why) const {
  TellHero(why);
  Refuse();
}

void PlayerSkillBase::Refuse() const { SoundManager::PlaySfx2D(Ref<AudioEffect>(_lock)); }

void PlayerSkillBase::TrackPlaying(Ptr<ITransitionResult> transition, CharacterAnimator& animator) {
  _playing = std::move(transition);
  _playingAnimator = &animator;
  // IsFinishing() must stay false for the new use until its own OnSuccess.
  _hasTakenEffect = false;
}

bool PlayerSkillBase::IsPlaying() const {
  // The lock counts too: once the animator is unlocked, the skill no longer holds up others, even
  // if its transition hasn't ended.
  return _playing && !_playing->ExitSuccess().Done() && _playingAnimator && _playingAnimator->IsLocked();
}

Ref<PlayerSkillBase> PlayerSkillBase::TryGetPlaying(const SceneObject& hero) {
  for (Component* component : hero.Components())
    if (auto* skill = As<PlayerSkillBase>(component); skill && skill->Alive() && skill->IsPlaying()) return skill;
  return nullptr;
}

std::optional<Task<bool>> PlayerSkillBase::TryGetTurn(const DodgeRunPoint& dodge, const SceneObject& hero) {
  // If a dodge and a skill are both under way, the dodge is waited for first. The renewed Activate
  // then finds the skill and waits again.
  if (auto runPoint = dodge.TryGetRunPoint()) return runPoint;
  if (const auto skill = TryGetPlaying(hero)) return skill->Playing()->ExitSuccess();
  return std::nullopt;
}

bool PlayerSkillBase::InterruptsLikeARoll(const CharacterAnimator& animator) {
  // A stun rules it out whatever else is set. "interacting" does so only while neither of the two
  // permissions is there.
  return animator.IsNot("stun") &&
         (animator.IsNot("interacting") || animator.Is("dodge-interrupt") || animator.Is("allow-movement-blend"));
}

bool PlayerSkillBase::CanInterrupt(const Player& player) {
  return MasteryTargeting::IsAble(player) && MasteryTargeting::CanMoveBody(player) &&
         InterruptsLikeARoll(*player.Animator()) && !AnyPlays(player.Object());
}

AnimationData PlayerSkillBase::Interrupting(Name state, float exitFixedTimeOffset) {
  return {.Animation = state,
          .LockLayer = true,
          .CrossFade = InterruptCrossFade,
          .ExitFixedTimeOffset = exitFixedTimeOffset,
          .IgnoreLocked = true};
}

void PlayerSkillBase::TakeOverMovementBlends(CharacterAnimator& animator) {
  // InterruptsLikeARoll asks for these same two names. Clearing them keeps a permission of the
  // interrupted animation from carrying over into the skill.
  animator.Animator().SetInteger("allow-movement-blend", 0);
  animator.Animator().SetInteger("dodge-interrupt", 0);
}
