/*
 * Finds the loose stones that matter to a hanging or sliding block, and moves one out of the path.
 * FindIn gathers the room's stones, and the two queries filter that list afresh on each call, so
 * stones that vanish, go inactive or are being shoved drop out by themselves. ShoveAside needs no
 * list: it tries the candidate moves in turn and takes the first that IsFree accepts.
 */
#include "game/dungeons/echoes/quarry/echoes_slipway_stones.hpp"

#include <array>

#include "engine/navigation/nav.hpp"
#include "engine/physics/physics.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/echoes/traps/echoes_roller_block.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_slipway_rules.hpp"

namespace {
bool IsLoose(const Ref<EchoesRollerBlock>& stone) {
  return stone && stone->Object().ActiveInTree() && !stone->IsShoved();
}

// Whether the stone has room and ground after a move by `way`. Characters are ignored: they are pushed aside.
bool IsFree(EchoesRollerBlock& stone, Vec3 way) {
  constexpr float GroundReach = 0.6f, MostStep = 0.4f, AboveGround = 0.15f, Tight = 0.95f;
  constexpr size_t MostColliders = 16;
  const Vec3 spot = stone.Tf().Position() + way;
  Bounds room = stone.Bounds();
  // How far the new spot lies inside the hole that the stone itself makes in the navigation mesh.
  const float ownHole = std::max(0.f, room.Size().X / 2 - Length(way));
  // A stone 2 metres wide that moves 0.6 still has 0.4 of its own hole around the new spot, so the
  // search reaches 1 metre instead of 0.6.
  const auto ground = Nav::Nearest(spot, GroundReach + ownHole);
  if (!ground || std::abs(ground->Y - spot.Y) > MostStep) return false;

  room.Min += way;
  room.Max += way;
  // Lifts the bottom off the ground, so that the floor doesn't count as an obstacle.
  room.Min.Y = std::max(room.Min.Y, ground->Y + AboveGround);
  if (room.Min.Y >= room.Max.Y) return true;
  const Vec3 half = room.Size() / 2;
  std::array<Ref<Collider>, MostColliders> there;
  const int count = Physics::Overlap(Shape::Box({half.X * Tight, half.Y, half.Z * Tight}), room.Center(), there,
                                     Layers::All, Triggers::Ignore);
  return std::ranges::all_of(std::span(there).first(size_t(count)), [&](const Ref<Collider>& collider) {
    return collider->FindAbove<EchoesRollerBlock>() == &stone || collider->FindAbove<Health>();
  });
}
}  // namespace

void EchoesSlipwayStones::FindIn(const Scene& room) {
  // Inactive stones are taken too, as they may be switched on later; IsLoose leaves them out until
  // then.
  constexpr bool AlsoInactive = true;
  for (const auto& root : room.Roots())
    for (const auto& stone : root->FindAllBelow<EchoesRollerBlock>(AlsoInactive)) _all.push_back(stone);
}

// The highest one counts because a block coming down meets it first.
Ref<EchoesRollerBlock> EchoesSlipwayStones::HighestIn(const TurnedBox& landing) const {
  constexpr float Margin = 0.25f;
  Ref<EchoesRollerBlock> highest;
  for (const auto& stone : _all)
    if (IsLoose(stone) && stone->Overlaps(landing, Margin) &&
        (!highest || stone->Bounds().Max.Y > highest->Bounds().Max.Y))
      highest = stone;
  return highest;
}

Ref<EchoesRollerBlock> EchoesSlipwayStones::InTheWayOf(const TurnedBox& block, Vec3 travel) const {
  constexpr float Margin = -0.05f;
  const auto met = std::ranges::find_if(_all, [&](const auto& stone) {
    // A product above 0 means that the stone's centre lies ahead; without travel it is 0, and no
    // stone is found.
    return IsLoose(stone) && Dot(travel, stone->Box().Centre - block.Centre) > 0 && stone->Overlaps(block, Margin);
  });
  return met == _all.end() ? nullptr : *met;
}

void EchoesSlipwayStones::ShoveAside(EchoesRollerBlock& stone, std::span<const Vec3> path, float width,
                                     double seconds) {
  const Vec3 half = stone.Bounds().Size() / 2;
  const float room = std::max(half.X, half.Z) + width / 2 + EchoesSlipwayRules::ShoveMargin;
  // If none of the ways is free, the stone stays where it is.
  for (const Vec3 way : EchoesSlipwayRules::WaysAside(path, stone.Box().Centre, room)) {
    if (!IsFree(stone, way)) continue;
    stone.ShoveAsync(stone.Tf().Position() + way, seconds).Detach();
    return;
  }
}
