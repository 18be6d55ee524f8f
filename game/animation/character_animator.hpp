// Plays animation states on a character, and shows what the character is doing. Game code should use this class instead
// of the engine's Animator.
#pragma once
#include <vector>

#include "engine/animation/animator.hpp"
#include "game/animation/transition_result.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/animator_events.hpp"
#include "game/core/extra_values_collection.hpp"

// A layer refuses the state that it accepted last, unless the request has TransitionToSelf. If it is locked or held, it
// refuses requests without IgnoreLocked. While an uninterruptible request plays, it refuses all that aren't
// uninterruptible too. A lock ends with its request, unless the request ends because this component is disabled. A hold
// ends only by SetHeld or Restore.
class CharacterAnimator : public Component {
 public:
  ExtraValuesCollection SpeedScaler{this};  // the animator's speed is the product of these values,
  ActivationStack IgnoreSpeedScalers;       // or 1 while this is active

  Event<int> DefaultAnimationRequested;  // raised by a request without a state, with its layer
  Event<const AnimationEvent&> EventFired;
  Event<const Ptr<ITransitionResult>&> TransitionStarted;

  ::Animator& Animator() const { return *_animator; }
  Ref<AnimatorEvents> Events() const { return _events; }

  // Requests a state. Never returns null and never throws: if the request is refused, all waits of the result return
  // false. A refusal allocates nothing, so it is cheap to request the same state in every frame.
  Ptr<ITransitionResult> Play(AnimationData data, int layer = 0);
  Ptr<ITransitionResult> Play(Name state, int layer = 0) { return Play({.Animation = state}, layer); }
  Ptr<ITransitionResult> PlayLocked(Name state, int layer = 0) {
    return Play({.Animation = state, .LockLayer = true}, layer);
  }
  Ptr<ITransitionResult> LastTransition() const;  // the result of the last Play, or a refused one once that has ended
  Name GetCurrentAnimation(int layer = 0);        // the state that was last accepted

  // Counts requests for a locked move that are refused because the layer played the same move last: a move that has
  // ended still counts as playing. A move that can follow itself needs TransitionToSelf. The count is reset when the
  // layer accepts a request.
  struct VainRequests {
    Name Move;
    int Layer = 0, Count = 0;
  };
  const VainRequests& RequestsInVain() const { return _inVain; }

  void Interrupt(int layer);  // ends the layer's request as failed, and unlocks the layer; the state goes on playing
  void Restore();             // ends all locks and holds; the state that plays now counts as accepted last

  void SetLocked(bool lockLayer, int layer = 0);  // unlocking also makes the current request interruptible
  void SetHeld(bool held, int layer = 0);
  bool IsLocked(int layer = 0);       // locked or held
  bool IsLayerLocked(int layer = 0);  // locked; false for a layer that isn't there

  bool Is(Name flag) const { return _animator->Integer(flag) > 0; }  // whether a playing state, or code, raises it
  bool IsNot(Name flag) const { return !Is(flag); }

  void SetBool(Name id, bool value) { _parameters[id] = value; }  // for the callers' own use: no state reads it
  bool GetBool(Name id) const;

  void Initialize();  // called when it is first needed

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
  Ref<AnimatorEvents> _events;  // by default those on the animator's object, if any
  std::vector<LayerState> _layers;
  Table<Name, bool> _parameters;
  Ptr<ITransitionResult> _lastTransition;
  VainRequests _inVain;
  bool _initialized = false;
};
