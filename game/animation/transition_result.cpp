/*
 * Lets callers follow one played state through its animation events and through marks in its time.
 * Listen() and WaitForFirst() both go through Subscribe(), which filters the character's events by
 * name and by clip, while UpdateTime() ends the waits for time marks. Dispose() ends whatever
 * still waits with false. In strict mode, events that the state can't send are reported.
 */
#include "game/animation/transition_result.hpp"

#include "engine/core/strict.hpp"
#include "game/animation/character_animator.hpp"

namespace {
const AnimatorState& StateOf(const Animator& animator, const AnimationData& data) {
  return animator.Controller()->State(data.Layer, data.Animation);
}
// The clip in effect, so that events are compared with the loaded clip and not with the
// placeholder it replaced.
const AnimationClip& ClipOf(const Animator& animator, const AnimationData& data) {
  return animator.Controller()->InEffect(*StateOf(animator, data).Clip);
}

// Events of other states have to be ignored: a state that fades out still sends events, and so do states on other
// layers.
bool IsOfAnotherState(const AnimationEvent& event, const Animator& animator, const AnimationData& data) {
  // Events that come from a source other than this animator are let through.
  return event.Source.Get() == &animator && event.Clip != &ClipOf(animator, data);
}
}  // namespace

// The task is never destroyed, so it stays usable even while other statics are being destroyed at
// exit.
Task<bool> ITransitionResult::Never() {
  static const auto& ended = *new Task<bool>([](this auto) -> Task<bool> { co_return false; }());
  return ended;
}

const Ptr<ITransitionResult>& FalseEntranceResult::Instance() {
  static const auto& instance = *new Ptr<ITransitionResult>(Make<FalseEntranceResult>());
  return instance;
}

const AnimationData& FalseEntranceResult::AnimationData() const {
  // The leading colons are needed because the method of the same name hides the type.
  static constexpr ::AnimationData Nothing{.CrossFade = 0};
  return Nothing;
}

TransitionResult::TransitionResult(CharacterAnimator& characterAnimator, const ::AnimationData& data)
    : _characterAnimator(&characterAnimator), _data(data) {}

// Whether the state has this event. Also returns true for an unknown state, which is reported elsewhere, and for a clip
// that isn't loaded yet, whose events aren't known.
bool TransitionResult::CanSend(Name eventName) const {
  if (!_characterAnimator) return true;
  const Animator& animator = _characterAnimator->Animator();
  const AnimationClip& clip = ClipOf(animator, _data);
  return StateOf(animator, _data).IsUnknown || clip.IsPlaceholder ||
         std::ranges::any_of(clip.Events, [&](const AnimationEvent& event) { return event.Text == eventName; });
}

void TransitionResult::ReportMissingEvent(Name eventName) const {
  Strict::ReportMissing(_characterAnimator.Get(), "the state \"{}\" has no event \"{}\", which is waited for",
                        _data.Animation.Text(), eventName.Text());
}

// A missing event isn't reported yet, as callers may listen for alternatives. If "Hit" is missing
// but "End" exists, Dispose() reports nothing. Otherwise it names the first missing one.
void TransitionResult::Listen(std::optional<Name> eventName, EventHandler handler) {
  if (Strict::IsOn && eventName && !_isDisposed) {
    if (CanSend(*eventName))
      _sendsASubscribedEvent = true;
    else if (!_unsentEvent)
      _unsentEvent = *eventName;
  }
  Subscribe(eventName, std::move(handler));
}

void TransitionResult::Subscribe(std::optional<Name> eventName, EventHandler handler) {
  if (_isDisposed || _isCancelled || !_characterAnimator) return;
  _subscriptions.push_back(
      _characterAnimator->EventFired.Subscribe(this, [this, eventName, handler](const AnimationEvent& event) {
        if (eventName && event.Text != *eventName) return;
        if (!IsOfAnotherState(event, _characterAnimator->Animator(), _data)) handler(event);
      }));
}

Task<bool> TransitionResult::WaitForFirst(std::optional<Name> eventName) {
  if (_isDisposed) return Never();
  if (Strict::IsOn && eventName && !CanSend(*eventName)) ReportMissingEvent(*eventName);
  // The handler and the list share this wait, so either an event or Dispose() can end it. After a
  // cancel, Subscribe() adds no handler, and only Dispose() is left to do so.
  const auto source = _eventWaits.emplace_back(nullptr);
  Subscribe(eventName, {this, [source](const AnimationEvent&) { source.TrySet(true); }});
  return source.Task();
}

Task<bool> TransitionResult::WaitForTimeMark(float seconds, bool fromEnd) {
  if (_isDisposed) return Never();
  // The seconds are kept as given, since the duration may not be known before UpdateTime() needs
  // it.
  _timeWaits.push_back({seconds, fromEnd, CompletionSource<bool>(nullptr)});
  return _timeWaits.back().Source.Task();
}

// Ends the waits whose time has come. The routines that this wakes may add another wait, or dispose this result.
void TransitionResult::UpdateTime(float normalizedTime) {
  if (_duration <= 0) return;
  for (size_t i = 0; i < _timeWaits.size();) {
    // A mark has to be passed: one that equals the current time waits on.
    if (TimeMark(_timeWaits[i].Seconds, _timeWaits[i].FromEnd) >= normalizedTime) {
      ++i;
      continue;
    }
    // The wait is copied and erased before it is ended, because a woken routine may change the
    // list. The next entry moves to this index, so i stays.
    const auto source = _timeWaits[i].Source;
    _timeWaits.erase(_timeWaits.begin() + ptrdiff_t(i));
    source.TrySet(true);
  }
}

void TransitionResult::Dispose() {
  if (!_isDisposed && _unsentEvent && !_sendsASubscribedEvent) ReportMissingEvent(_unsentEvent);
  // Set before any routine is woken, so that one asking for another wait gets Never(). It also
  // keeps a second call from reporting again.
  _isDisposed = true;
  _subscriptions.clear();
  // The lists are emptied first, so woken routines can't disturb these loops.
  for (auto& source : std::exchange(_eventWaits, {})) source.TrySet(false);
  for (auto& wait : std::exchange(_timeWaits, {})) wait.Source.TrySet(false);
}
