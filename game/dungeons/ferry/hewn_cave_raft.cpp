/*
 * Works in the raft's local space to tell who is aboard, to move them along, and to find points at
 * its sides and on its deck. Carry takes one step of the raft's movement and applies it to loose
 * bodies first, then to the hero. The sides share one numbering, that of Normals, which also
 * orders the rims and rails.
 */
#include "game/dungeons/ferry/hewn_cave_raft.hpp"

#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/dungeons/ferry/hewn_cave_ferry_winch.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(HewnCaveRaft);

bool HewnCaveRaft::IsAboard(Vec3 world) const {
  // With a half size of 2, places up to 2.3 metres from the middle count, so a hero on the very
  // edge is still carried.
  const Vec3 place = Tf().ToLocal(world);
  return std::abs(place.X) <= _halfSize.X + AboardMargin && std::abs(place.Z) <= _halfSize.Y + AboardMargin &&
         place.Y > _deckTop - AboardBelow && place.Y < _deckTop + AboardAbove;
}

void HewnCaveRaft::Carry(Vec3 delta, Ref<Player> hero) const {
  CarryLooseThings(delta);
  if (!hero || !IsAboard(hero->Tf().Position())) return;
  // The hero moves through his controller, and is left alone while it is disabled.
  if (const auto legs = hero->Find<CharacterController>(); legs && legs->Enabled()) legs->Move(delta);
}

// Moves loose things by setting their positions: with friction alone they would slide, and go on sliding when the deck
// stops.
void HewnCaveRaft::CarryLooseThings(Vec3 delta) const {
  constexpr size_t MostParts = 128;
  const float height = AboardAbove / 2;
  std::array<Ref<Collider>, MostParts> parts;
  // The box is centred half its height above the deck, so that it reaches from the deck up to
  // AboardAbove.
  const Pose overDeck{Tf().ToWorld({0, _deckTop + height, 0}), Tf().Rotation()};
  const int count =
      Physics::Overlap(Shape::Box({_halfSize.X, height, _halfSize.Y}), overDeck, parts, Layers::All, Triggers::Ignore);

  std::array<Ref<RigidBody>, MostParts> carried;
  auto end = carried.begin();
  for (const auto& part : std::span(parts).first(size_t(count))) {
    const auto body = part->Body();
    // A body with several colliders turns up once for each. Without the search it would be moved
    // by delta several times.
    if (!body || body->IsKinematic() || std::find(carried.begin(), end, body) != end) continue;
    *end++ = body;
    // Drops the sideways speed, as the new position already supplies that movement, but lets the
    // body go on falling.
    body->SetVelocity(Vec3::Up * body->Velocity().Y);
    const auto holder = body->Tf().Parent();
    if (!holder || !holder->FindAbove<RigidBody>())  // the limbs of a ragdoll move with its trunk
      body->Tf().SetPosition(body->Tf().Position() + delta);
  }
}

void HewnCaveRaft::SetOpen(int side) {
  // Side -1 matches no index, so every rim and rail stays on.
  for (int i = 0; const auto& rim : _rims) rim->SetEnabled(i++ != side);
  for (int i = 0; const auto& rail : _rails) rail->SetActive(i++ != side);
}

int HewnCaveRaft::SideToward(Vec3 world) const {
  const Vec3 way = Tf().DirectionToLocal(world - Tf().Position());
  // The normal that points most nearly the same way wins. A local direction of (1, 0, 3) gives 3,
  // 1, -3 and -1, thus side 0; on a tie the lower number wins.
  return int(std::ranges::max_element(Normals, {}, [&](Vec3 normal) { return Dot(way, normal); }) - Normals.begin());
}

Vec3 HewnCaveRaft::SidePoint(int side, float outward, float worldY) const {
  // Wraps any number into 0 to 3: 5 becomes 1, and -1 becomes 3.
  const Vec3 normal = Normals[size_t((side % 4 + 4) % 4)];
  const float edge = normal.X != 0 ? _halfSize.X : _halfSize.Y;
  const Vec3 point = Tf().ToWorld(normal * (edge + outward));
  return {point.X, worldY, point.Z};
}

Vec3 HewnCaveRaft::DeckPoint(Vec3 nearWorld, float keepIn) const {
  const Vec3 place = Tf().ToLocal(nearWorld);
  // `keepIn` mustn't exceed either half size, or the lower bound of the clamp would lie above the
  // upper one.
  const Vec2 reach{_halfSize.X - keepIn, _halfSize.Y - keepIn};
  return Tf().ToWorld({std::clamp(place.X, -reach.X, reach.X), _deckTop, std::clamp(place.Z, -reach.Y, reach.Y)});
}

void HewnCaveRaft::Describe(Fields& f) {
  f("halfSize", _halfSize);
  f("deckTop", _deckTop);
  f("rims", _rims);
  f("rails", _rails);
  f("winch", _winch, Fill::Required);
}
