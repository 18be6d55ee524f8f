/*
 * Simulates a hanging bridge that moves under the hero, living enemies and the wind. OnCreated
 * takes the planks away from the physics engine and builds the deck from their poses in the
 * bridge's own space. OnFrame then senses the riders, turns them into loads and kicks, advances
 * the deck in fixed steps and poses the planks. While the hero is far away and the bridge is at
 * rest, this work is skipped. A badly built bridge has no deck and disables itself.
 */
#include "game/world/ropes/rope_bridge.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/joints.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(RopeBridge);

namespace {
std::vector<Ref<RopeBridge>> enabledBridges;
}

START_UP(ResetStatics, [] { enabledBridges.clear(); });

const std::vector<Ref<RopeBridge>>& RopeBridge::Instances() { return enabledBridges; }

bool RopeBridge::IsWellBuilt() const {
  // The checks of size and null come first because front() and back() are dereferenced after them.
  // The two ends must lie apart, or the span would have no direction.
  return _settings && _segments.size() >= 2 && std::ranges::all_of(_segments, [](auto plank) { return bool(plank); }) &&
         _segments.front()->Position() != _segments.back()->Position();
}

void RopeBridge::OnCreated() {
  for (auto plank : _segments) {
    if (!plank) continue;
    // PosePlanks places the planks, and joints or gravity would pull against it. This is done for
    // a badly built bridge too, so its planks stay where they were put.
    for (auto joint : plank->FindAll<Joint>()) joint->Destroy();
    if (auto body = plank->Find<RigidBody>()) {
      body->SetKinematic(true);
      body->SetGravity(false);
    }
  }
  if (!IsWellBuilt()) {
    Log::Error(this, "RopeBridge '{}' needs RopeBridgeSettings and at least two segments in order", Object().Name);
    SetEnabled(false);
    return;
  }
  std::vector<Pose> planks;
  for (auto plank : _segments)
    planks.push_back({Tf().ToLocal(plank->Position()), Inverse(Tf().Rotation()) * plank->Rotation()});
  _deck.emplace(*_settings, std::move(planks), Tf().DirectionToLocal(Vec3::Up));
}

void RopeBridge::OnEnabled() {
  if (_deck) enabledBridges.push_back(this);
}

void RopeBridge::OnDisabled() {
  std::erase(enabledBridges, Ref<RopeBridge>(this));
  if (!_deck) return;
  // The bridge goes back to its initial shape and forgets its riders, so that old loads don't
  // return when it is enabled again.
  _deck->Reset();
  _riders.clear();
  _atRest = true;
  PosePlanks();
}

bool RopeBridge::IsHeroOn() const {
  return std::ranges::any_of(_riders, [&](const Rider& rider) { return rider.Body == _hero && rider.IsOn(); });
}

// The flag counts as 1 or 0: with three riders on the bridge, one of them the hero, the result is
// 2.
int RopeBridge::UnitsOn() const { return int(std::ranges::count_if(_riders, &Rider::IsOn)) - IsHeroOn(); }

void RopeBridge::Kick(Vec3 worldPoint, float down, float sideways) {
  if (!_deck) return;
  _deck->Push(_deck->SpanU(Tf().ToLocal(worldPoint)), {sideways, -down, 0});
  // Without this, OnFrame would skip a resting bridge that is far from the hero, and the push
  // wouldn't show.
  _atRest = false;
}

void RopeBridge::OnFrame() {
  constexpr float Step = RopeBridgeDeck::Step, WindGrowth = 0.5f;
  const Ref<Player> hero = Facade::Player;
  const auto seconds = float(Time::Delta());
  // Sense divides by the frame's time, so a paused frame must not get that far.
  if (!_deck || !hero || seconds <= 0) return;
  const bool isNear = _deck->DistanceToSpan(Tf().ToLocal(hero->Tf().Position())) < _settings->ActiveDistance;
  if (!isNear && _atRest) {
    _riders.clear();
    return;
  }

  SenseRiders(*hero, seconds);
  _loads.clear();
  for (const Rider& rider : _riders)
    if (rider.Load > 0) _loads.push_back({rider.U, rider.Side, rider.Load * rider.Weight});

  // The wind takes two seconds to rise from 0 to 1 when the hero comes near, and as long to die
  // down.
  _wind = MoveTowards(_wind, isNear, WindGrowth * seconds);
  // The rest of a step is carried over to the next frame: with steps of 0.02 s, a frame of 0.05 s
  // runs two and keeps 0.01 s. The cap keeps a long hitch from causing a burst of steps.
  _accumulator = std::min(_accumulator + seconds, Step * MaxStepsPerFrame);
  for (; _accumulator >= Step; _accumulator -= Step) _deck->Simulate(_loads, _wind);
  PosePlanks();
  // The bridge swings to a standstill before it rests, instead of freezing in the middle of a
  // movement.
  _atRest = !isNear && _loads.empty() && _deck->IsStill();
}

void RopeBridge::SenseRiders(const Player& hero, float seconds) {
  // Whoever isn't marked again below has left or died. His load fades out, so that the deck
  // doesn't jerk, and then he is removed.
  for (Rider& rider : _riders) rider.Seen = false;
  _hero = &hero.Tf();
  Sense(RiderOf(hero.Tf(), 1), seconds);

  const float heroRadius = hero.Mover().Mover().Radius() * std::abs(hero.Tf().Scale().X);
  for (auto enemy : AI::Instances()) {
    if (!enemy || !enemy->Health()->IsAlive()) continue;
    // Enemies are followed from a metre outside the deck's edge, so that their time in the air is
    // already counted when they land on it.
    if (_deck->DistanceToSpan(Tf().ToLocal(enemy->Tf().Position())) > _settings->HalfWidth + 1) continue;
    // The hero weighs 1 and enemies are weighed by their width: twice his radius gives 2, before
    // the settings limit it.
    const float size = heroRadius > 0 ? enemy->ControllerRadius() / heroRadius : 1;
    Sense(RiderOf(enemy->Tf(), std::clamp(size, _settings->MinUnitWeight, _settings->MaxUnitWeight)), seconds);
  }

  for (Rider& rider : _riders)
    if (!rider.Seen) rider.Load = MoveTowards(rider.Load, 0, seconds / _settings->LoadInTime);
  // A rider whose body no longer exists goes at once, even if he still has a load.
  std::erase_if(_riders, [](const Rider& rider) { return !rider.Seen && (rider.Load <= 0 || !rider.Body); });
}

RopeBridge::Rider& RopeBridge::RiderOf(Transform& body, float weight) {
  auto known = std::ranges::find(_riders, Ref<Transform>(&body), &Rider::Body);
  if (known != _riders.end()) return *known;
  // Half a stride is credited in advance, so the first footfall comes after 0.4 m if a stride is
  // 0.8 m. A known rider keeps the weight that he got here.
  return _riders.emplace_back(Rider{.Body = &body, .Weight = weight, .Stride = _settings->StrideLength / 2});
}

void RopeBridge::Sense(Rider& rider, float seconds) {
  constexpr float MostBelow = 0.4f, MostAbove = 0.5f;
  const Vec3 position = rider.Body->Position(), local = Tf().ToLocal(position);
  const float u = _deck->SpanU(local);
  const auto [deck, roll] = _deck->DeckPoint(u);
  const float lateral = Dot(local - deck, _deck->Side());
  // Allows for the roll of the deck under his feet. At 0.5 m to the side and a roll of -10
  // degrees, the planks there are about 0.09 m lower than the middle, and adding that brings the
  // height of someone standing on them back to 0.
  const float height = Dot(local - deck, _deck->Up()) + lateral * std::sin(ToRadians(-roll));
  const bool isOn =
      u > 0 && u < 1 && height > -MostBelow && height < MostAbove && std::abs(lateral) < _settings->HalfWidth;

  const Vec3 relative = position - Tf().ToWorld(deck);
  const Vec3 velocity = (relative - rider.PrevRelative.value_or(relative)) / seconds;
  rider.PrevRelative = relative;
  rider.Seen = true;
  rider.Load = MoveTowards(rider.Load, isOn, seconds / _settings->LoadInTime);
  if (isOn) {
    rider.U = u;
    rider.Side = lateral / _settings->HalfWidth;
    Tread(rider, Length(Flat(velocity)), seconds);
    rider.AirTime = 0;
  } else {
    rider.Stride = _settings->StrideLength / 2;
    rider.AirTime += seconds;
  }
  rider.WasOn = isOn;
  // Set after Tread, which therefore sees the falling speed of the frame before the landing; by
  // the landing frame the fall may already have been stopped.
  rider.FallSpeed = std::max(-velocity.Y, 0.f);
}

void RopeBridge::Tread(Rider& rider, float speed, float seconds) {
  constexpr float LeastLandingSpeed = 2, MostCountedRun = 1.5f, LightestStep = 0.35f, HeaviestStep = 1.3f;
  const RopeBridgeSettings& settings = *_settings;
  // Both a minimum time in the air and a minimum speed are needed, so that small hops and the
  // bouncing of the deck don't count as landings.
  if (!rider.WasOn && rider.AirTime >= LandingAirTime && rider.FallSpeed > LeastLandingSpeed) {
    const float blow = rider.Weight * std::min(rider.FallSpeed * settings.LandingKick, settings.MaxLandingKick);
    _deck->Push(rider.U, Vec3{0, -_deck->LengthScale(), -settings.StepRollKick * rider.Side} * blow);
  }

  // Limits the counted speed, so that a sudden jump in position doesn't fill several strides at
  // once.
  rider.Stride += std::min(speed, settings.RunSpeed * MostCountedRun) * seconds;
  if (rider.Stride < settings.StrideLength) return;
  // Keeps the surplus, so the rhythm doesn't depend on the frame rate: 0.85 m with a stride of 0.8
  // m leaves 0.05 m.
  rider.Stride -= settings.StrideLength;
  // The foot changes sign after each step, so the sideways and rolling kicks alternate. The
  // rider's place across the deck is subtracted to tilt it towards the side he walks on.
  const Vec3 step{rider.Foot * settings.StepSideKick, -settings.StepKick * _deck->LengthScale(),
                  (rider.Foot - rider.Side) * settings.StepRollKick};
  // At half the running speed a step has half its strength. The limits keep a slow step noticeable
  // and a fast one from growing too strong.
  _deck->Push(rider.U, step * (rider.Weight * std::clamp(speed / settings.RunSpeed, LightestStep, HeaviestStep)));
  rider.Foot = -rider.Foot;
}

void RopeBridge::PosePlanks() {
  for (size_t i = 0; i < _segments.size(); ++i) {
    const Pose pose = _deck->PlankPose(i);
    // The deck works in the bridge's own space, so the poses are converted back with its present
    // position and rotation. A plank that has been destroyed is passed over, and the indices of
    // the others still match.
    if (_segments[i]) _segments[i]->SetPose(Tf().ToWorld(pose.Position), Tf().Rotation() * pose.Rotation);
  }
}

void RopeBridge::Describe(Fields& f) {
  f("segments", _segments);
  f("settings", _settings);
}

void RopeBridge::Validate(Checker& check) const {
  check.Expect(IsWellBuilt(), "needs settings and at least two segments in order");
}
