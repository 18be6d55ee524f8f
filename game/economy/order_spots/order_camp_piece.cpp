/*
 * Settles one piece of a camp on the ground, or switches it off where it doesn't fit. Settle waits
 * for the piece that holds this one, rolls whether it appears, shifts and turns it, and measures
 * the ground below its footprint. FitsAt then lowers or raises it to that ground and looks for
 * obstacles, the navigation mesh and water. The rolls follow from the position, so the same place
 * gives the same camp.
 */
#include "game/economy/order_spots/order_camp_piece.hpp"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/land/land.hpp"
#include "engine/land/landform.hpp"
#include "engine/land/square_ground.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/physics.hpp"
#include "game/economy/order_spots/merchant_order_chest_guards.hpp"

REGISTER_TYPE(OrderCampPiece);

static constexpr float BlockerLift = 0.3f;
static constexpr Vec2 GroundSamples[] = {{0, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};  // of the footprint

void OrderCampPiece::Describe(Fields& f) {
  f("ground", _ground);
  f("maxUnevenness", _maxUnevenness);
  f("maxStep", _maxStep);
  f("navMeshDistance", _navMeshDistance);
  f("footprint", _footprint);
  f("footprintOffset", _footprintOffset);
  f("chance", _chance);
  f("obstacle", _obstacle);
  f("jitter", _jitter);
  f("yawJitter", _yawJitter);
}

void OrderCampPiece::OnFirstFrame() { Settle().Detach(); }

Task<> OrderCampPiece::Settle() {
  constexpr double GroundWaitSeconds = 10, GroundPollSeconds = 0.5;
  // Pieces held by this one wait for the flag, so it is set even if this piece is switched off.
  const Finally done{[&] { _placed = true; }};
  const Ref<OrderCampPiece> holder = Tf().Parent() ? Tf().Parent()->Object().FindAbove<OrderCampPiece>(true) : nullptr;
  // The holder's move carries this piece along, and the rolls depend on the position, so they must
  // wait until the holder is at rest.
  co_await Wait::Until(this, [&] { return !holder || holder->Placed(); });

  // This roll comes before the jitter, which changes the position it is made from. A chance of 0
  // drops the piece, as no roll is below 0.
  if (_chance < 1 && PlaceUnit(0) >= _chance) {
    Object().SetActive(false);
    co_return;
  }
  ApplyJitter();
  std::optional<Heights> ground;
  // The ground may still be loading, so it is measured up to 21 times, half a second apart.
  for (double waited = 0; waited <= GroundWaitSeconds; waited += GroundPollSeconds) {
    ground = MeasureGround(CampRoot());
    if (ground) break;
    co_await Wait::Seconds(GroundPollSeconds, this);
  }
  if (!ground || !FitsAt(CampRoot(), *ground)) {
    Object().SetActive(false);
    co_return;
  }
  if (_obstacle) _obstacle->SetEnabled(true);
}

bool OrderCampPiece::FitsAt(const Transform& root, Heights ground) const {
  const bool isLevel = ground.Highest - ground.Lowest <= _maxUnevenness;
  if (!isLevel || std::abs(ground.Lowest - root.Position().Y) > _maxStep) return false;
  const Vec3 at = Tf().Position();
  // The piece goes to the lowest sample, so that no corner hangs in the air. The checks below read
  // this position, so it has to be set first.
  Tf().SetPosition({at.X, ground.Lowest, at.Z});
  return !IsBlocked(root) && StandsOnNavMesh() && !StandsInWater();
}

// Returns a number from 0 to just below 1 that looks random, but is always the same for the same place and salt.
float OrderCampPiece::PlaceUnit(int salt) const {
  const Vec3 at = Tf().Position();
  const float wave = std::abs(std::sin(at.X * 12.9898f + at.Z * 78.233f + float(salt) * 37.719f) * 43758.547f);
  return wave - std::floor(wave);
}

const Transform& OrderCampPiece::CampRoot() const {
  // Colliders below this root belong to the camp and count neither as ground nor as obstacles.
  // Without guards above it, the topmost parent serves as the root.
  if (const auto camp = FindAbove<MerchantOrderChestGuards>(true)) return camp->Tf();
  const Transform* top = &Tf();
  while (top->Parent()) top = top->Parent();
  return *top;
}

void OrderCampPiece::ApplyJitter() {
  // All rolls are made before the pose changes, as a moved piece would roll other numbers. A third
  // roll of 0.75 gives half of the yaw jitter, and one of 0.25 gives minus half.
  const float angle = PlaceUnit(1) * 2 * Pi, distance = _jitter * PlaceUnit(2),
              turn = _yawJitter * (2 * PlaceUnit(3) - 1);
  const Vec3 at = Tf().Position(), forward = Tf().Forward();
  // Only the yaw is kept, so a tilted piece is set upright.
  const float yaw = std::atan2(forward.X, forward.Z) * 180 / Pi + turn;
  Tf().SetPose(at + Vec3{std::cos(angle) * distance, 0, std::sin(angle) * distance}, Quat::Euler(0, yaw, 0));
}

Vec3 OrderCampPiece::FootprintPoint(Vec2 sample) const {
  // Samples run from -1 to 1, hence the half: for a footprint 4 wide, the sample -1 lies 2 from
  // the middle.
  const Vec3 offset{_footprintOffset.X + sample.X * _footprint.X / 2, 0,
                    _footprintOffset.Z + sample.Y * _footprint.Z / 2};
  return Tf().Position() + Tf().Rotation() * offset;
}

std::optional<float> OrderCampPiece::GroundHeight(const Transform& root, Vec3 point) const {
  constexpr float ProbeHeight = 4;
  std::array<CastHit, 16> hits;
  const int count =
      Physics::RayAll(point + Vec3::Up * ProbeHeight, -Vec3::Up, ProbeHeight * 2, hits, _ground, Triggers::Ignore);
  const CastHit* nearest = nullptr;
  // The ray starts 4 above the point, so the nearest hit is the highest surface, whatever the
  // order of the hits.
  for (const CastHit& hit : std::span(hits).first(size_t(count)))
    if (!hit.Collider->Tf().IsUnder(root) && (!nearest || hit.Distance < nearest->Distance)) nearest = &hit;
  return nearest ? std::optional(nearest->Point.Y) : std::nullopt;
}

std::optional<OrderCampPiece::Heights> OrderCampPiece::MeasureGround(const Transform& root) const {
  Heights heights{Infinity, -Infinity};
  for (const Vec2 sample : GroundSamples) {
    const auto height = GroundHeight(root, FootprintPoint(sample));
    // One sample without ground voids the whole measurement, so that Settle tries again rather
    // than trust land that is half loaded.
    if (!height) return std::nullopt;
    heights = {std::min(heights.Lowest, *height), std::max(heights.Highest, *height)};
  }
  return heights;
}

// Whether anything stands in the way, apart from the camp itself, the land and its scenery.
bool OrderCampPiece::IsBlocked(const Transform& root) const {
  // With a footprint 2 high and an unevenness of 0.2, the box reaches from 0.5 to 2.2 above the
  // piece, so permitted bumps don't block it. The lower bound keeps the box from vanishing for
  // flat pieces.
  const float halfHeight = std::max((_footprint.Y - BlockerLift) / 2, 0.05f);
  const Vec3 middle{_footprintOffset.X, halfHeight + _maxUnevenness + BlockerLift, _footprintOffset.Z};
  const Shape box = Shape::Box({_footprint.X * 0.45f, halfHeight, _footprint.Z * 0.45f});
  std::array<Ref<Collider>, 16> found;
  const int count = Physics::Overlap(box, {Tf().Position() + Tf().Rotation() * middle, Tf().Rotation()}, found, _ground,
                                     Triggers::Ignore);
  return std::any_of(found.begin(), found.begin() + count, [&](auto collider) {
    return !collider->Tf().IsUnder(root) && !collider->template FindAbove<SquareGround>();
  });
}

bool OrderCampPiece::StandsOnNavMesh() const {
  if (_navMeshDistance <= 0) return true;
  const AreaMask dry = NavAreas::All.Without(NavAreas::Index("DeepWater"));
  return std::ranges::all_of(GroundSamples, [&](Vec2 sample) {
    const Vec3 point = FootprintPoint(sample);
    const auto walkable = Nav::Nearest(point, _navMeshDistance, dry);
    // The piece stands at its lowest sample, so the mesh may lie higher by the permitted
    // unevenness, which is added here.
    return walkable && std::abs(walkable->Y - point.Y) <= _navMeshDistance + _maxUnevenness;
  });
}

// Even shallow water counts: nobody pitches a tent in it.
bool OrderCampPiece::StandsInWater() const {
  const Ptr<Land> land = Land::Current();
  if (!land) return false;
  const auto form = land->Form();
  return std::ranges::any_of(
      GroundSamples, [&](Vec2 sample) { return form->WaterDepth(form->At(FromAbove(FootprintPoint(sample)))) > 0; });
}
