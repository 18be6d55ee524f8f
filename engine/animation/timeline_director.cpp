#include "engine/animation/timeline_director.hpp"

#include "engine/animation/animator.hpp"
#include "engine/animation/running_components.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/core/strict.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(TimelineDirector);

namespace {
auto& RunningDirectors() {
  static auto& all = *new RunningComponents<TimelineDirector>;
  return all;
}
const FrameSystem direct{
    Phase::Animation, 5, [] {  // before the animators, since timelines request states
      RunningDirectors().Step([](TimelineDirector& director, double seconds) { director.Step(seconds); });
    }};

void ShowMovement(Transform& object, const std::vector<Timeline::MoveKey>& keys, float time) {
  auto at = [&](auto member, auto mix, auto set) {
    const Timeline::MoveKey *before = nullptr, *after = nullptr;
    for (auto& key : keys)
      if (key.*member) {
        if (key.At <= time || !before) before = &key;
        if (key.At > time && !after) after = &key;
      }
    if (!before) return;
    const float share = after ? InverseLerp(before->At, after->At, time) : 0;
    (object.*set)(after ? mix(*(before->*member), *(after->*member), share * share * (3 - 2 * share))
                        : *(before->*member));
  };
  auto way = [](Vec3 from, Vec3 to, float share) { return Lerp(from, to, share); };
  at(&Timeline::MoveKey::Position, way, &Transform::SetLocalPosition);
  at(&Timeline::MoveKey::Rotation, &Slerp, &Transform::SetLocalRotation);
  at(&Timeline::MoveKey::Scale, way, &Transform::SetLocalScale);
}
}  // namespace

void TimelineDirector::OnEnabled() {
  RunningDirectors().Add(*this);
  if (PlaysWhenEnabled && !_isPlaying) Play();
}
void TimelineDirector::OnDisabled() {
  for (auto& mixer : _mixers) mixer->Paused();
}
void TimelineDirector::OnDestroyed() { Stop(); }

Ref<SceneObject> TimelineDirector::Find(const std::string& target) const {
  if (target.empty()) return &Object();
  Transform* found = Tf().FindChild(target);
  return found ? &found->Object() : nullptr;
}

void TimelineDirector::Build() {
  if (_built == Asset) return;
  _built = Asset;
  _mixers.clear();
  if (!Asset) return;
  auto expect = [this](const auto& parts) {
    for (auto& part : parts)
      if (!Find(part.Target))
        Strict::ReportMissing(this, "{} moves \"{}\", which isn't there", Asset->AssetName(), part.Target);
  };
  expect(Asset->Movements);
  expect(Asset->Showings);
  expect(Asset->States);
  expect(Asset->Tellings);
  for (auto& track : Asset->Tracks)
    if (track)
      if (auto mixer = track->Build(*this, Find(track->Target))) _mixers.push_back(std::move(mixer));
}

void TimelineDirector::Play() {
  Time = StartTime;
  _isPlaying = Asset != nullptr;
  Evaluate();
  if (!Asset) return;
  for (auto& state : Asset->States)  // earlier states play as if they had begun on time
    if (auto target = Find(state.Target); target && state.At < Time)
      if (auto animator = target->Find<Animator>()) {
        animator->Play(state.State, state.Layer);
        animator->Play(state.State, state.Layer, float(Time - state.At) / animator->Current(state.Layer).Length);
      }
}
void TimelineDirector::Play(Ptr<Timeline> asset, WrapMode wrap) {
  Asset = std::move(asset);
  Wrap = wrap;
  Play();
}
void TimelineDirector::Stop() {
  _isPlaying = false;
  for (auto& mixer : _mixers) mixer->Stopped();
}

void TimelineDirector::Evaluate() {
  if (!Asset) return;
  Build();
  const Ptr<Timeline> shown = Asset;  // an object that wakes may change Asset
  const double time = std::clamp(Time, 0., Duration());
  for (auto& movement : shown->Movements)
    if (auto target = Find(movement.Target)) ShowMovement(target->Tf(), movement.Keys, float(time));
  for (auto& showing : shown->Showings)
    if (auto target = Find(showing.Target)) target->SetActive(time >= showing.From && time < showing.To);
  for (size_t i = 0; i < _mixers.size(); ++i) _mixers[i]->Frame(time);
}

void TimelineDirector::Step(double seconds) {
  if (!_isPlaying || !Asset) return;
  const double end = Duration(), from = Time;
  Time += seconds;
  if (Wrap == WrapMode::Loop && end > 0 && Time >= end) {
    Tell(from, end);
    Time = std::fmod(Time, end);
    Evaluate();
    Tell(0, Time);
    return;
  }
  if (Wrap == WrapMode::Hold) Time = std::min(Time, std::max(from, end));
  const bool isOver = Wrap == WrapMode::None && Time >= end;
  Evaluate();
  if (isOver) Stop();
  Tell(from, Time);
}

// Starts the states and sends the events that lie between `from` and `to`. Those at the very end come when the end is
// reached.
void TimelineDirector::Tell(double from, double to) {
  if (to <= from || !Asset) return;
  const Ptr<Timeline> told = Asset;
  const double end = told->Duration();
  auto passed = [&](double at) { return (from <= at && at < to) || (at >= end && from < end && to >= end); };
  const Ref<TimelineDirector> self = this;
  for (auto& state : told->States)
    if (self && passed(state.At))
      if (auto target = Find(state.Target))
        if (auto animator = target->Find<Animator>()) animator->CrossFade(state.State, state.Fade, state.Layer);
  for (auto& telling : told->Tellings)
    for (auto& event : telling.Events) {
      if (!self || !passed(event.Time)) continue;
      const AnimationEvent record{
          .Function = event.Function, .Text = event.Text, .Integer = event.Integer, .Time = event.Time};
      if (auto target = Find(telling.Target))
        ForEachHandler<AnimationReceiver>(*target, [&](AnimationReceiver& receiver, Component&) {
          receiver.OnAnimationEvent(record.Function, record);
        });
    }
}

void TimelineDirector::Describe(Fields& f) {
  f("asset", Asset);
  f("startTime", StartTime);
  f("wrap", Wrap);
  f("playsOnWake", PlaysWhenEnabled);
  f("isUnscaled", IsUnscaled);
}
