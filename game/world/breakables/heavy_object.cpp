// A body that breaks whatever is fragile by running into it.
#include "engine/data/types.hpp"
#include "engine/physics/contacts.hpp"
#include "game/combat/damage/fragile.hpp"

// On the object of a collider that heavy bodies may run into without breaking it.
class HeavyObjectSkipInteraction : public Component {};
REGISTER_TYPE(HeavyObjectSkipInteraction);

class HeavyObject : public Component {
 public:
  void OnCollisionEnter(const Collision& collision) override {
    if (!collision.Other || collision.Other->Find<HeavyObjectSkipInteraction>()) return;
    if (const auto fragile = collision.Other->FindAbove<Fragile>()) fragile->Break();
  }
};
REGISTER_TYPE(HeavyObject);
