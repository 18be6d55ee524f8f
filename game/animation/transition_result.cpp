#include "game/animation/transition_result.hpp"

#include "game/animation/character_animator.hpp"

Task<bool> ITransitionResult::Never() {
  static const auto& ended = *new Task<bool>([](this auto) -> Task<bool> { co_return false; }());
  return ended;
}

const Ptr<ITransitionResult>& FalseEntranceResult::Instance() {
  static const auto& instance = *new Ptr<ITransitionResult>(Make<FalseEntranceResult>());
  return instance;
}

const AnimationData& FalseEntranceResult::AnimationData() const {
  static constexpr ::AnimationData Nothing{.CrossFade = 0};
  return Nothing;
}

TransitionResult::TransitionResult(CharacterAnimator& characterAnimator, const ::AnimationData& data)
    : _characterAnimator(&characterAnimator), _data(data) {}

void TransitionResult::Listen(std::optional<Name> eventName, EventHandler handler) {
  if (_isDisposed || !_characterAnimator) return;
  _subscriptions.push_back(
      _characterAnimator->EventFired.Subscribe(this, [eventName, handler](const AnimationEvent& event) {
        if (!eventName || event.Text == *eventName) handler(event);
      }));
}

Task<bool> TransitionResult::WaitForFirst(std::optional<Name> eventName) {
  if (_isDisposed) return Never();
  const auto source = _eventWaits.emplace_back(nullptr);
  Listen(eventName, {this, [source](const AnimationEvent&) { source.TrySet(true); }});
  return source.Task();
}

Task<bool> TransitionResult::WaitForTimeMark(float seconds, bool fromEnd) {
  if (_isDisposed) return Never();
  _timeWaits.push_back({seconds, fromEnd, CompletionSource<bool>(nullptr)});
  return _timeWaits.back().Source.Task();
}

// Who is woken may wait for another time, or dispose this.
void TransitionResult::UpdateTime(float normalizedTime) {
  if (_duration <= 0) return;
  for (size_t i = 0; i < _timeWaits.size();) {
    if (TimeMark(_timeWaits[i].Seconds, _timeWaits[i].FromEnd) >= normalizedTime) {
      ++i;
      continue;
    }
    const auto source = _timeWaits[i].Source;
    _timeWaits.erase(_timeWaits.begin() + ptrdiff_t(i));
    source.TrySet(true);
  }
}

void TransitionResult::Dispose() {
  _isDisposed = true;
  _subscriptions.clear();
  for (auto& source : std::exchange(_eventWaits, {})) source.TrySet(false);
  for (auto& wait : std::exchange(_timeWaits, {})) wait.Source.TrySet(false);
}
