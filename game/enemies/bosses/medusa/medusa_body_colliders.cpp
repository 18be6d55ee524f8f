#include "game/enemies/bosses/medusa/medusa_body_colliders.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/contacts.hpp"
#include "game/combat/damage/fragile.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(MedusaAi_BodyCollider);
REGISTER_TYPE(MedusaAi_TailCollider);

namespace {
constexpr float CrushingSpeed = 1, SweepingSpeed = 5;  // in metres a second
constexpr float MostUpwards = 0.7f, MostAlongTail = 0.4f;
constexpr double ShortestFrame = 0.001;
}  // namespace

void MedusaAiColliderBase::OnCollisionEnter(const Collision& collision) {
  if (!collision.Other || Length(collision.RelativeVelocity) <= CrushingSpeed) return;
  if (const auto fragile = collision.Other->FindAbove<Fragile>()) fragile->Break();
}

bool MedusaAiColliderBase::BreaksToucher(const ControllerHit& hit) {
  const Ref<Fragile> fragile = hit.Controller->Find<Fragile>();
  if (fragile) fragile->Break();
  return bool(fragile);
}

void MedusaAi_TailCollider::OnEnabled() {
  _lastPosition = Tf().Position();
  _cachedVelocity = Vec3::Zero;
}

void MedusaAi_TailCollider::OnFrame() {
  if (Time::Delta() <= ShortestFrame) return;
  _cachedVelocity = (Tf().Position() - _lastPosition) / float(Time::Delta());
  _lastPosition = Tf().Position();
}

bool MedusaAi_TailCollider::SweepsAway() const {
  if (Length(_cachedVelocity) <= SweepingSpeed) return false;
  const Vec3 way = Normalized(_cachedVelocity);
  return std::abs(Dot(way, Vec3::Up)) <= MostUpwards && std::abs(Dot(way, Tf().Right())) <= MostAlongTail;
}

void MedusaAi_TailCollider::Collide(const ControllerHit& hit) {
  if (BreaksToucher(hit) || !SweepsAway()) return;
  if (const Ref<Player> hero = hit.Controller->FindAbove<Player>()) hero->Mover().KnockDown();
}
