#include "game/dungeons/cave/vines.hpp"

#include "engine/physics/contacts.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(Vines);

void Vines::Collide(const ControllerHit& hit) { ProcessCollision(hit.Controller->Object()); }
void Vines::OnCollisionEnter(const Collision& collision) { ProcessCollision(collision.Other->Object()); }

void Vines::ProcessCollision(SceneObject& other) {
  const auto health = other.FindAbove<Health>();
  if (health && !Contains(_hits, health)) Prick(*health).Detach();
}

Task<> Vines::Prick(Health& health) {
  constexpr double restSeconds = 1;
  const Ref<Health> pricked = &health;
  _hits.push_back(pricked);
  for (const DamagePair& pair : _damage)
    if (pricked) pricked->TakeDamage(pair.TotalValue(), *this, {pair.Type});
  co_await Wait::Seconds(restSeconds, this);
  std::erase(_hits, pricked);
}

void Vines::Describe(Fields& f) {
  Burnable::Describe(f);
  f("damage", _damage);
}
