/*
 * Plays states on the layers of an animator and gives each accepted request a result that tells
 * when it ended and whether it succeeded. Play checks a request against the lock, hold and current
 * state of its layer; Start then replaces the running transition and detaches a routine that
 * loads, fades, counts down, unlocks the layer and sets the result. Requests and routines share
 * _layers, so _isCancelled and _isReplaced tell an older routine to leave the layer to its
 * successor.
 */
#include "game/animation/character_animator.hpp"

#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/animation/lazy/lazy_animator_override_controller.hpp"

REGISTER_TYPE(CharacterAnimator);

namespace {
constexpr float StandstillSpeed = 0.01f;  // at a lower speed requests wait, since a frozen body can't start a move

bool IsState(const StateInfo& info, Name state) { return info.ShortName == state || info.FullPath == state; }

StateInfo Newest(const Animator& animator, int layer) {
  // During a fade, the state being faded into counts as the layer's state, not the one being left.
  return animator.InTransition(layer) ? animator.Next(layer) : animator.Current(layer);
}
}  // namespace

void CharacterAnimator::Describe(Fields& f) {
  f("animator", _animator, Fill::Child);
  f("events", _events);
}

void CharacterAnimator::Initialize() {
  if (_initialized) return;
  if (!_animator) _animator = FindBelow<::Animator>(true);
  _layers.resize(size_t(_animator->LayerCount()));
  // Has to be set before Restore, which calls Initialize itself and would otherwise recurse
  // without end.
  _initialized = true;
  Restore();
  if (!_events) _events = _animator->Find<AnimatorEvents>();
  if (_events) _events->EventFired.Add(this, [this](const AnimationEvent& event) { EventFired.RaiseGuarded(event); });
  SpeedScaler.ValuesChanged.Add(this, [this](ExtraValuesCollection&) { ApplySpeed(); });
  IgnoreSpeedScalers.StateChanged.Add(this, [this](bool) { ApplySpeed(); });
  if (SpeedScaler.Count() > 0) ApplySpeed();  // for a character that was slowed before this
}

void CharacterAnimator::Restore() {
  Initialize();
  for (int i = 0; i < int(_layers.size()); ++i) {
    LayerState& layer = _layers[size_t(i)];
    // Fields that aren't named here fall back to their defaults, so locks and holds are dropped
    // while the running transition is kept.
    layer = {.Current = Newest(*_animator, i).ShortName, .Running = layer.Running};
  }
}

void CharacterAnimator::ApplySpeed() {
  if (_animator) _animator->Speed = IgnoreSpeedScalers.IsActive() ? 1 : SpeedScaler.Multiplier();
}

CharacterAnimator::LayerState& CharacterAnimator::LayerAt(int layer) {
  Initialize();
  if (!HasLayer(layer)) throw std::out_of_range(fmt::format("an animator has no layer {}", layer));
  return _layers[size_t(layer)];
}

bool CharacterAnimator::LayerState::Refuses(const AnimationData& data) const {
  // Each obstacle has its own way past it: Uninterruptible, IgnoreLocked or TransitionToSelf. A
  // request with IgnoreLocked is still refused if its animation is already the current one and
  // TransitionToSelf is not set.
  return (IsUninterruptible && !data.Uninterruptible) || ((IsLocked || IsHeld) && !data.IgnoreLocked) ||
         (Current == data.Animation && !data.TransitionToSelf);
}

bool CharacterAnimator::LayerState::HasJustEnded(const AnimationData& data) const {
  return Current == data.Animation && !Running && !IsLocked && !IsHeld;
}

Ptr<ITransitionResult> CharacterAnimator::Play(AnimationData data, int layer) {
  Initialize();
  // Layer 0 counts as "not given" on either side: 0 with a data.Layer of 2 plays on 2, but 1 with
  // a data.Layer of 2 plays on 1.
  if (layer == 0) layer = data.Layer;
  if (data.Layer == 0) data.Layer = layer;

  Ptr<ITransitionResult> result = FalseEntranceResult::Instance();
  if (!data.Animation)
    DefaultAnimationRequested.RaiseLogged(layer);
  else if (HasLayer(layer) && !_layers[size_t(layer)].Refuses(data))
    result = Start(data, layer);
  // Counts locking requests that were refused although their animation has ended and the layer is
  // free. A success on the noted layer resets the count.
  if (result->EntranceSuccess() && layer == _inVain.Layer)
    _inVain = {};
  else if (!result->EntranceSuccess() && data.LockLayer && HasLayer(layer) && _layers[size_t(layer)].HasJustEnded(data))
    _inVain = {data.Animation, layer, _inVain.Count + 1};
  return _lastTransition = result;
}

Ptr<ITransitionResult> CharacterAnimator::Start(const AnimationData& data, int layer) {
  LayerState& state = _layers[size_t(layer)];
  // Marked before Fail, so that the old routine, once woken, neither starts its fade nor waits for
  // the animator to move.
  if (state.Running) state.Running->_isReplaced = true;
  Fail(std::exchange(state.Running, nullptr));
  // Fail may have woken a routine that has made another request just now. That one is replaced, too, and ends in the
  // next frame.
  if (state.Running) state.Running->_isCancelled = state.Running->_isReplaced = true;

  const auto transition = Make<TransitionResult>(*this, data);
  // A hold outlasts the change of animation, while the lock and the protection from interruption
  // come from the new request.
  state = {.Current = data.Animation,
           .IsLocked = data.LockLayer,
           .IsHeld = state.IsHeld,
           .IsUninterruptible = data.Uninterruptible,
           .Running = transition};
  WaitForTransitionExitAsync(transition, layer).Detach();
  TransitionStarted.RaiseLogged(transition);
  return transition;
}

void CharacterAnimator::Fail(Ptr<TransitionResult> transition) {
  if (!transition) return;
  transition->_isCancelled = true;
  transition->_subscriptions.clear();  // otherwise subscribers could still get an event in this frame, after the end
  // The routine sets the result again when it ends; the first value stands.
  transition->_exit.TrySet(false);
}

bool CharacterAnimator::IsFadingInto(Name state, int layer) const {
  return _animator->InTransition(layer) && IsState(_animator->Next(layer), state);
}

// Starts the fade, and returns how long the request lasts, in seconds at animator speed 1.
float CharacterAnimator::Enter(TransitionResult& transition, int layer) {
  const AnimationData& data = transition._data;
  _animator->CrossFade(data.Animation, data.CrossFade, layer, data.EnterFixedTimeOffset);
  const StateInfo entered = Newest(*_animator, layer);
  // Length times speed gives the length at speed 1. For example, a length of 4 at speed 0.5, with
  // a fade of 0.25 and no entrance offset, makes 2.25; an exit offset of 0.25 then leaves 2.
  transition._duration = entered.Length * _animator->Speed + data.CrossFade - data.EnterFixedTimeOffset;
  return std::max(transition._duration - data.ExitFixedTimeOffset, 0.f);
}

// Waits without a cancel token: even if the character is destroyed, the result has to end, since other routines may
// wait for it.
Task<> CharacterAnimator::WaitForTransitionExitAsync(Ptr<TransitionResult> transition, int layer) {
  const Name state = transition->_data.Animation;
  auto isWanted = [&] { return _animator && !transition->_isCancelled; };
  auto step = [&] {
    // Scaled by the animator's speed, to match the time from Enter: at speed 0.5, a frame of 0.02
    // seconds takes off 0.01.
    return float(Time::Delta(_animator->IsUnscaled ? Clock::Unscaled : Clock::Scaled)) * _animator->Speed;
  };

  // Loads the clips of all layers, since a state may be played on another layer than the one that lists it.
  if (const auto lazy = LazyAnimatorOverrideController::Of(*_animator); lazy && !lazy->IsLoaded(state)) try {
      co_await lazy->LoadState(lazy->State(layer, state).ShortName);
    } catch (const std::exception& error) {
      Log::Exception(error, this);
      // Must come before the flags are set, since a cancelled transition no longer unlocks its
      // layer below. If it was cancelled during loading, the layer's lock is no longer its own to
      // release.
      if (!transition->_isCancelled) SetLocked(false, layer);
      transition->_isCancelled = transition->_isReplaced = true;
    }

  while (_animator && !transition->_isReplaced && _animator->Speed < StandstillSpeed) co_await Wait::NextFrame();
  while (isWanted() && IsFadingInto(state, layer)) co_await Wait::NextFrame();

  // A request that was interrupted but not replaced still enters its state; only the waits after
  // that are skipped.
  if (_animator && !transition->_isReplaced) {
    float remaining = Enter(*transition, layer);
    while (isWanted() && remaining > 0 && IsFadingInto(state, layer)) {
      remaining -= step();
      co_await Wait::NextFrame();
    }
    while (isWanted() && remaining > 0) {
      remaining -= step();
      const StateInfo playing = _animator->Current(layer);
      // If the layer has moved on to another state, the request ends early, but still as a
      // success.
      if (!IsState(playing, state)) break;
      transition->UpdateTime(playing.NormalizedTime);
      co_await Wait::NextFrame();
    }
  }

  // The layer is unlocked and cleared before the result is set, because that may wake routines
  // which make their next request at once.
  if (!transition->_isCancelled) SetLocked(false, layer);
  // By now the layer may be running a newer transition, which must stay.
  if (auto& running = _layers[size_t(layer)].Running; running == transition) running = nullptr;
  transition->_exit.TrySet(!transition->_isCancelled);
  transition->Dispose();
}

Ptr<ITransitionResult> CharacterAnimator::LastTransition() const {
  return _lastTransition && !_lastTransition->IsDisposed() ? _lastTransition : FalseEntranceResult::Instance();
}

Name CharacterAnimator::GetCurrentAnimation(int layer) {
  Initialize();
  if (HasLayer(layer)) return _layers[size_t(layer)].Current;
  Log::Error(this,
             "AnimatorCoder Error: Can't retrieve Current Animation. Fix: Initialize() in Start() and don't exceed "
             "number of animator layers");
  return {};
}

void CharacterAnimator::Interrupt(int layer) {
  // Unlocks first: Fail wakes routines, whose new requests must be neither refused nor unlocked.
  SetLocked(false, layer);
  Fail(std::exchange(LayerAt(layer).Running, nullptr));
}

void CharacterAnimator::SetLocked(bool lockLayer, int layer) {
  LayerState& state = LayerAt(layer);
  state.IsLocked = lockLayer;
  // Unlocking also ends the protection from interruption, but not a hold, which only SetHeld or
  // Restore lifts.
  if (!lockLayer) state.IsUninterruptible = false;
}
void CharacterAnimator::SetHeld(bool held, int layer) { LayerAt(layer).IsHeld = held; }
bool CharacterAnimator::IsLocked(int layer) { return LayerAt(layer).IsLocked || LayerAt(layer).IsHeld; }
// Unlike IsLocked, this ignores holds and answers false for a layer that doesn't exist, instead of
// throwing.
bool CharacterAnimator::IsLayerLocked(int layer) {
  Initialize();
  return HasLayer(layer) && _layers[size_t(layer)].IsLocked;
}

bool CharacterAnimator::GetBool(Name id) const {
  const bool* value = _parameters.Find(id);
  // A parameter that was never set counts as false.
  return value && *value;
}

void CharacterAnimator::OnDisabled() {
  // All layers are cleared before the first Fail, since a woken routine may make a new request,
  // which must not be failed along with the old ones.
  std::vector<Ptr<TransitionResult>> running;
  for (LayerState& layer : _layers)
    if (layer.Running) {
      layer.Running->_isCancelled = true;
      running.push_back(std::exchange(layer.Running, nullptr));
    }
  for (auto& transition : running) Fail(transition);
}
