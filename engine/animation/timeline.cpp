#include "engine/animation/timeline.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Timeline);
REGISTER_TYPE(TimelineTrack);

float TimelineSpan::WeightAt(double time) const {
  const float at = float(time) - Start;
  if (at < 0 || at > Length) return 0;
  const float in = EaseIn > 0 ? Clamp01(at / EaseIn) : 1, out = EaseOut > 0 ? Clamp01((Length - at) / EaseOut) : 1;
  return in * out;
}

void TimelineSpan::Describe(Fields& f) {
  f("start", Start);
  f("length", Length);
  f("easeIn", EaseIn);
  f("easeOut", EaseOut);
}
void Timeline::MoveKey::Describe(Fields& f) {
  f("at", At);
  f("position", Position);
  f("rotation", Rotation);
  f("scale", Scale);
}
void Timeline::Movement::Describe(Fields& f) {
  f("target", Target);
  f("keys", Keys);
}
void Timeline::Showing::Describe(Fields& f) {
  f("target", Target);
  f("from", From);
  f("to", To);
}
void Timeline::Playing::Describe(Fields& f) {
  f("target", Target);
  f("state", State);
  f("at", At);
  f("fade", Fade);
  f("layer", Layer);
}
void Timeline::Telling::Describe(Fields& f) {
  f("target", Target);
  f("events", Events);
}
void Timeline::Describe(Fields& f) {
  f("length", Length);
  f("movements", Movements);
  f("showings", Showings);
  f("states", States);
  f("tellings", Tellings);
  f("tracks", Tracks);
}

double Timeline::Duration() const {
  if (Length > 0) return Length;
  double last = 0;
  auto reach = [&](double at) { last = std::max(last, at); };
  for (auto& movement : Movements)
    for (auto& key : movement.Keys) reach(key.At);
  for (auto& showing : Showings) {
    reach(showing.From);
    reach(showing.To < Infinity ? showing.To : 0);
  }
  for (auto& state : States) reach(state.At);
  for (auto& telling : Tellings)
    for (auto& event : telling.Events) reach(event.Time);
  for (auto& track : Tracks)
    if (track) reach(track->End());
  return last;
}
