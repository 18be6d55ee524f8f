/*
 * Keeps the running impulses in one list and works out how much they shake a given place. Start
 * copies a definition into an event and adds it to the list. Impulses::At then asks each event on
 * a matching channel for its shake, which depends on the event's age and on the distance, and
 * combines the answers for the listener. A frame system drops events when they are over.
 */
#include "engine/camera/impulse.hpp"

#include "engine/core/frame_loop.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(ImpulseSignal);
REGISTER_TYPE(ImpulseListener);
REGISTER_TYPE(ImpulseSource);

namespace {
std::vector<Ptr<ImpulseEvent>>& Events() {
  static auto& all = *new std::vector<Ptr<ImpulseEvent>>;
  return all;
}

// Returns a curve that swings to and fro, each time less far.
Curve Swings(int count, float first) {
  Curve curve{{{0, first}}};
  for (int i = 1; i < count; ++i) {
    // For a count of 3 and a first value of 0 the keys are 0 at 0, 0.64 at 0.2, -0.16 at 0.6 and 0
    // at 1. With a count of 1 the loop is skipped and the curve only falls from its first value to
    // 0.
    float time = (float(i) - 0.5f) / (float(count) - 0.5f), rest = 1 - time;
    curve.Keys.push_back({time, rest * rest * (i % 2 ? 1.f : -1.f)});
  }
  curve.Keys.push_back({1, 0});
  return curve;
}

float Strength(const ImpulseDefinition& definition, float distance) {
  if (definition.Reach == ImpulseReach::Uniform) return 1;
  // At half the dissipation distance, a rate of 0.25 leaves 0.5 of the strength and a rate of 1
  // leaves 0.06. The lower limit of 0.01 prevents a division by zero.
  float left = 1 - distance / std::max(definition.DissipationDistance, 0.01f);
  return left > 0 ? std::pow(left, 4 * definition.DissipationRate) : 0;
}

float Delay(const ImpulseDefinition& definition, float distance) {
  bool travels = definition.Reach == ImpulseReach::Propagating && definition.PropagationSpeed > 0;
  return travels ? distance / definition.PropagationSpeed : 0;
}

std::optional<Pose> At(const ImpulseEvent& event, float distance) {
  auto& definition = event.Definition;
  float time = float(Impulses::Now() - event.StartTime) - Delay(definition, distance), length = event.Length();
  // A negative time means that the impulse has not arrived yet. The test of the length also
  // protects the division by it below.
  if (time < 0 || length <= 0) return std::nullopt;
  // Wraps the time before the test for the end, so a held impulse goes through its attack and
  // decay again in each round.
  if (event.HoldsForever) time = Repeat(time, length);
  if (time > length) return std::nullopt;
  float swell = event.Attack > 0 ? Clamp01(time / event.Attack) : 1;
  float fade = event.Decay > 0 ? Clamp01((length - time) / event.Decay) : 1;
  float strength = swell * fade * definition.AmplitudeGain * Strength(definition, distance);
  Pose shake = definition.At(time / length, event.Velocity);
  // Unclamped, so that a strength above 1 enlarges the rotation just as it enlarges the shift.
  return Pose(shake.Position * strength, LerpUnclamped(Quat::Identity, shake.Rotation, strength));
}
}  // namespace

Pose ImpulseSignal::At(float t) const {
  auto all = [&](const std::array<Curve, 3>& curves) { return Vec3{curves[0](t), curves[1](t), curves[2](t)}; };
  return {all(Position), Quat::Euler(all(Rotation))};
}
void ImpulseSignal::Describe(Fields& f) {
  f("x", Position[0]);
  f("y", Position[1]);
  f("z", Position[2]);
  f("xRotation", Rotation[0]);
  f("yRotation", Rotation[1]);
  f("zRotation", Rotation[2]);
}

const Curve& ImpulseDefinition::Course() const {
  // The order must match ImpulseShape, whose value is the index. The empty first entry only fills
  // the place of Custom.
  static const Curve shapes[]{{}, Swings(1, 1), Swings(3, 0), Swings(7, 0), Swings(16, 0)};
  return Shape == ImpulseShape::Custom ? CustomShape : shapes[size_t(Shape)];
}
Pose ImpulseDefinition::At(float part, Vec3 velocity) const {
  // A shape only shifts the view along the velocity. The share is stretched to the curve's own
  // time: if the last key is at 2, a part of 0.5 reads the curve at 1.
  if (!Signal) return velocity * Course()(part * Course().EndTime());
  Pose signal = Signal->At(part);
  // The velocity scales the shift alone; the signal's rotation does not depend on it.
  return {signal.Position * velocity, signal.Rotation};
}
void ImpulseDefinition::Describe(Fields& f) {
  f("channels", Channels);
  f("shape", Shape);
  f("customShape", CustomShape);
  f("signal", Signal);
  f("duration", Duration);
  f("amplitudeGain", AmplitudeGain);
  f("reach", Reach);
  f("dissipationRate", DissipationRate);
  f("dissipationDistance", DissipationDistance);
  f("propagationSpeed", PropagationSpeed);
}

// A length of 0 makes the event give no shake from now on, and lets the frame system below remove
// it.
void ImpulseEvent::Stop() {
  HoldsForever = false;
  Attack = Sustain = Decay = 0;
}

void ImpulseListener::Describe(Fields& f) {
  f("channels", Channels);
  f("combines", Combines);
  f("gain", Gain);
  f("ignoresHeight", IgnoresHeight);
}

void ImpulseSource::FireAt(Vec3 point, Vec3 velocity) {
  if (Definition) Impulses::Start(*Definition, point, velocity);
}
void ImpulseSource::Describe(Fields& f) {
  f("definition", Definition);
  f("defaultVelocity", DefaultVelocity);
}

double Impulses::Now() { return Time::Now(); }

Ptr<ImpulseEvent> Impulses::Start(const ImpulseDefinition& definition, Vec3 position, Vec3 velocity) {
  auto event = Make<ImpulseEvent>();
  event->Definition = definition;
  event->Position = position;
  event->Velocity = velocity;
  event->StartTime = Now();
  // Attack and Decay stay 0, so the impulse has full strength at once unless the caller changes
  // the returned event.
  event->Sustain = definition.Duration;
  Events().push_back(event);
  return event;
}

Pose Impulses::At(Vec3 position, const ImpulseListener& listener) {
  Pose all;
  for (auto& event : Events()) {
    if (!(event->Definition.Channels & listener.Channels)) continue;
    Vec3 way = event->Position - position;
    // The leading colons are needed: inside this function the plain name would find Impulses::At
    // itself.
    auto shake = ::At(*event, Length(listener.IgnoresHeight ? Flat(way) : way));
    if (!shake) continue;
    // Strongest compares only the shifts of position, and between equal ones the earlier event
    // stays.
    if (listener.Combines == ImpulseListener::Mode::Sum)
      all = {all.Position + shake->Position, all.Rotation * shake->Rotation};
    else if (LengthSquared(shake->Position) > LengthSquared(all.Position))
      all = *shake;
  }
  return all;
}

// Removes impulses that have passed every listener.
static const FrameSystem forget{Phase::Cameras, 20, [] {
                                  std::erase_if(Events(), [](auto& event) {
                                    auto& of = event->Definition;
                                    // The farthest place that can still feel a fading impulse
                                    // hears it last. With 0.2 seconds, a distance of 100 and a
                                    // speed of 343, the event is kept for about 0.49 seconds.
                                    float last = event->Length() + Delay(of, of.DissipationDistance);
                                    return !event->HoldsForever && Impulses::Now() > event->StartTime + last;
                                  });
                                }};
