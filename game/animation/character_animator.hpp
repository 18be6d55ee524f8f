// The one way in which game code plays states on a character, and asks what it is doing.
#pragma once
#include <vector>

#include "engine/animation/animator.hpp"
#include "game/animation/transition_result.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/animator_events.hpp"
#include "game/core/extra_values_collection.hpp"

// Each layer has three marks that refuse requests: a lock and a hold those without IgnoreLocked, an uninterruptible
// request those that aren't such themselves. Locks end with their request; only SetHeld and Restore end holds.
class CharacterAnimator : public Component {
 public:
  ExtraValuesCollection SpeedScaler{this};  // their product is the animator's speed,
  ActivationStack IgnoreSpeedScalers;       // unless this is active

  Event<int> DefaultAnimationRequested;  // a request without a state came for this layer
  Event<const AnimationEvent&> EventFired;
  Event<const Ptr<ITransitionResult>&> TransitionStarted;

  ::Animator& Animator() const { return *_animator; }
  Ref<AnimatorEvents> Events() const { return _events; }

  // Never none and never throws: a refusal is a result whose waits all give false. It allocates nothing, so asking in
  // every frame for what plays already is cheap.
  Ptr<ITransitionResult> Play(AnimationData data, int layer = 0);
  Ptr<ITransitionResult> Play(Name state, int layer = 0) { return Play({.Animation = state}, layer); }
  Ptr<ITransitionResult> PlayLocked(Name state, int layer = 0) {
    return Play({.Animation = state, .LockLayer = true}, layer);
  }
  Ptr<ITransitionResult> LastTransition() const;  // of the last Play; a refusal once that is over
  Name GetCurrentAnimation(int layer = 0);        // the state that was last accepted

  // The locked move that is asked for in vain because it was played last, and how often since anything has begun there:
  // what has ended still counts as playing. Who may play it twice in a row says so by TransitionToSelf.
  struct VainRequests {
    Name Move;
    int Layer = 0, Count = 0;
  };
  const VainRequests& RequestsInVain() const { return _inVain; }

  void Interrupt(int layer);  // fails the layer's request and unlocks it; the state goes on playing
  void Restore();             // forgets all marks, and takes what the animator plays for the last accepted

  void SetLocked(bool lockLayer, int layer = 0);  // unlocking ends being uninterruptible too
  void SetHeld(bool held, int layer = 0);
  bool IsLocked(int layer = 0);       // locked or held
  bool IsLayerLocked(int layer = 0);  // locked; false for a layer that isn't there

  bool Is(Name flag) const { return _animator->Integer(flag) > 0; }  // a state that raises it plays
  bool IsNot(Name flag) const { return !Is(flag); }

  void SetBool(Name id, bool value) { _parameters[id] = value; }  // notes of the callers: no state reads them
  bool GetBool(Name id) const;

  void Initialize();  // by itself, when it is first needed

  void OnFirstFrame() override { Initialize(); }
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct LayerState {
    Name Current;
    bool IsLocked = false, IsHeld = false, IsUninterruptible = false;
    Ptr<TransitionResult> Running;

    bool Refuses(const AnimationData& data) const;
    bool HasJustEnded(const AnimationData& data) const;
  };
  LayerState& LayerAt(int layer);  // throws std::out_of_range
  bool HasLayer(int layer) const { return layer >= 0 && layer < int(_layers.size()); }
  Ptr<ITransitionResult> Start(const AnimationData& data, int layer);
  static void Fail(Ptr<TransitionResult> transition);
  Task<> WaitForTransitionExitAsync(Ptr<TransitionResult> transition, int layer);
  bool IsFadingInto(Name state, int layer) const;
  float Enter(TransitionResult& transition, int layer);
  void ApplySpeed();

  Ref<::Animator> _animator;
  Ref<AnimatorEvents> _events;  // left out: those beside the animator, if there are any
  std::vector<LayerState> _layers;
  Table<Name, bool> _parameters;
  Ptr<ITransitionResult> _lastTransition;
  VainRequests _inVain;
  bool _initialized = false;
};
