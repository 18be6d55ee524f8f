// The result of a request for an animation. Code can check whether it plays, and wait for its events, times and end.
#pragma once
#include <utility>
#include <vector>

#include "engine/animation/animation_event.hpp"
#include "engine/core/completion_source.hpp"
#include "engine/core/event.hpp"
#include "game/animation/animation_data.hpp"

class CharacterAnimator;

// A wait returns true when its event or time has come. It returns false when that can't happen any more: the request
// was refused, replaced or interrupted, it has ended, or its character was switched off. Waits never throw. The
// functions of this base class return what a refused request returns.
class ITransitionResult : public Shared {
 public:
  using EventHandler = Callback<void(const AnimationEvent&)>;

  virtual const ::AnimationData& AnimationData() const = 0;
  virtual bool IsDisposed() const { return false; }
  virtual bool EntranceSuccess() const { return false; }

  virtual Task<bool> ExitSuccess() const { return Never(); }  // whether it played to its end
  Task<bool> WaitForExit() const { return ExitSuccess(); }
  virtual Task<bool> WaitForExitTime(float /*timeFromEnd*/) { return Never(); }
  virtual Task<bool> WaitForTime(float /*timeFromStart*/) { return Never(); }
  virtual Task<bool> WaitForEvent(Name /*eventName*/) { return Never(); }
  virtual Task<bool> WaitForEvent() { return Never(); }  // any event

  // Calls a handler for every event with this name while the request lasts: `SubscribeForEvent("hit", this,
  // &Boar::Gore)`, or with a lambda. The handler may take the event or nothing. Code may subscribe to several names,
  // but the state must have at least one of these events. It must have every event that is awaited by name
  // (engine/core/strict.hpp).
  template <class O, class F> void SubscribeForEvent(Name eventName, O* owner, F handler) {
    Listen(eventName, Handling(owner, std::move(handler)));
  }
  template <class O, class F> void SubscribeForEvent(O* owner, F handler) {
    Listen(std::nullopt, Handling(owner, std::move(handler)));
  }

  static Task<bool> Never();  // a finished task that returns false

 protected:
  virtual void Listen(std::optional<Name> /*eventName*/, EventHandler /*handler*/) {}

 private:
  template <class O, class F> static EventHandler Handling(O* owner, F handler) {
    if constexpr (std::is_invocable_v<F&>)
      return {owner, [handler = std::move(handler)](const AnimationEvent&) mutable { return handler(); }};
    else if constexpr (std::is_invocable_v<F&, O&>)
      return {owner, [handler = std::move(handler)](O& self, const AnimationEvent&) mutable {
                return std::invoke(handler, self);
              }};
    else
      return {owner, std::move(handler)};
  }
};

// The result of every refused request.
class FalseEntranceResult final : public ITransitionResult {
 public:
  static const Ptr<ITransitionResult>& Instance();
  const ::AnimationData& AnimationData() const override;
};

// The result of a request that plays. CharacterAnimator updates it with the time of the state, and disposes it at the
// end.
class TransitionResult final : public ITransitionResult {
 public:
  TransitionResult(CharacterAnimator& characterAnimator, const ::AnimationData& data);

  const ::AnimationData& AnimationData() const override { return _data; }
  bool IsDisposed() const override { return _isDisposed; }
  bool EntranceSuccess() const override { return true; }
  Task<bool> ExitSuccess() const override { return _exit.Task(); }
  Task<bool> WaitForExitTime(float timeFromEnd) override { return WaitForTimeMark(timeFromEnd, true); }
  Task<bool> WaitForTime(float timeFromStart) override { return WaitForTimeMark(timeFromStart, false); }
  Task<bool> WaitForEvent(Name eventName) override { return WaitForFirst(eventName); }
  Task<bool> WaitForEvent() override { return WaitForFirst(std::nullopt); }

  // In seconds at animator speed 1, the fade included; 0 until the state is entered.
  float Duration() const { return _duration; }
  void Dispose();  // the remaining waits for events and times return false

 private:
  friend class CharacterAnimator;
  struct TimeWait {
    float Seconds;
    bool FromEnd;
    CompletionSource<bool> Source;
  };
  void Listen(std::optional<Name> eventName, EventHandler handler) override;
  void Subscribe(std::optional<Name> eventName, EventHandler handler);
  bool CanSend(Name eventName) const;
  void ReportMissingEvent(Name eventName) const;
  Task<bool> WaitForFirst(std::optional<Name> eventName);
  Task<bool> WaitForTimeMark(float seconds, bool fromEnd);
  float TimeMark(float seconds, bool fromEnd) const { return (fromEnd ? _duration - seconds : seconds) / _duration; }
  void UpdateTime(float normalizedTime);

  Ref<CharacterAnimator> _characterAnimator;
  ::AnimationData _data;
  CompletionSource<bool> _exit{nullptr};
  std::vector<TimeWait> _timeWaits;
  std::vector<CompletionSource<bool>> _eventWaits;
  std::vector<Subscription> _subscriptions;
  Name _unsentEvent;  // a subscribed event that the state doesn't have
  bool _sendsASubscribedEvent = false;
  float _duration = 0;
  bool _isDisposed = false, _isCancelled = false;
  // Cancelled by a newer request, which now rules the layer, or because a clip couldn't be loaded. A request that is
  // only cancelled still enters its state.
  bool _isReplaced = false;
};
