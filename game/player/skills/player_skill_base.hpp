// What all active skills share: refusals, waiting for a turn, the price in mana and the cooldowns.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/animation/animation_data.hpp"
#include "game/player/input/queued_press.hpp"

class AudioEffect;
class CharacterAnimator;
class DodgeRunPoint;
class ITransitionResult;
class MasteryActiveSkillData;
class Player;

// A component of the hero for as long as one of his slots names its mastery node.
class PlayerSkillBase : public Component {
 public:
  struct CooldownEventArgs {               // all empty when a cooldown has ended or was reset
    std::optional<int> RemainingCapacity;  // uses that are still free
    float RemainingDuration = 0;
    float RemainingNormalizedTime = 0;  // from 1 down to 0
  };
  static constexpr Name SkillSpeed = "skill-speed";  // the animator's parameter for the speed of skill states
  static constexpr float InterruptCrossFade = 0.1f;

  Ref<MasteryActiveSkillData> Data;
  Event<const CooldownEventArgs&> OnCooldown;  // in every frame of every cooldown
  Event<PlayerSkillBase&> Succeeded;

  void Activate(SceneObject& owner);  // may refuse, or start only when the hero is free
  void RestoreCooldown();
  bool IsOnCooldown() const { return _usedCapacity >= Capacity(); }
  bool IsRecharging() const { return _usedCapacity > 0; }
  bool IsPlaying() const;
  bool IsFinishing() const { return _hasTakenEffect && IsPlaying(); }
  const Ptr<ITransitionResult>& Playing() const { return _playing; }

  static Ref<PlayerSkillBase> TryGetPlaying(const SceneObject& hero);
  static bool AnyPlays(const SceneObject& hero) { return bool(TryGetPlaying(hero)); }
  // Returns what a press must wait for: the current dodge, or the skill that is playing. Nullopt if it may start now.
  static std::optional<Task<bool>> TryGetTurn(const DodgeRunPoint& dodge, const SceneObject& hero);

  // For skills that interrupt what the hero is doing.
  static bool InterruptsLikeARoll(const CharacterAnimator& animator);
  static bool CanInterrupt(const Player& player);
  static AnimationData Interrupting(Name state, float exitFixedTimeOffset);
  static void TakeOverMovementBlends(CharacterAnimator& animator);

  void OnCreated() override;

 protected:
  // Starts the skill. It calls `onSuccess` once, when the use takes effect: only then is it paid for.
  virtual void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) = 0;
  virtual bool QueuesPress() const { return false; }     // if true, a press waits only for a dodge or another skill
  virtual bool RefusesAtOnce(Player&) { return false; }  // only called if QueuesPress(); shows the reason itself
  virtual bool TracksPlaying() const { return true; }    // Playing() is the animation that ActivateInternal starts

  void TrackPlaying(Ptr<ITransitionResult> transition, CharacterAnimator& animator);
  void Refuse(Name key) const { Refuse(LocString("Mastery", key)); }
  void Refuse(const LocString& why) const;
  void Refuse() const;  // only plays the sound
  void Cooldown() { RunCooldown().Detach(); }

 private:
  int Capacity() const;
  bool WaitsForTurn(Player& player);
  bool WaitsForArms(Player& player);
  void OnSuccess();
  Task<> RunCooldown();
  Task<> LoadLockedSfx();

  Ptr<AudioEffect> _lock;
  int _usedCapacity = 0;
  int _cooldownVersion = 0;  // cooldowns that began at an older version have been reset
  Ptr<ITransitionResult> _playing;
  Ref<CharacterAnimator> _playingAnimator;
  bool _hasTakenEffect = false;
  QueuedPress _queued{this};
};
