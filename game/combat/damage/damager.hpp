// Anything that deals damage, and the character who is credited with it.
#pragma once
#include "engine/scene/scene_object.hpp"

class IDamager {
 public:
  virtual ~IDamager() = default;
  virtual Ref<SceneObject> DamagerObject() const = 0;  // the blade, the arrow, the trap
  virtual Ref<SceneObject> Owner() const = 0;          // who is credited: the wielder, the archer
};

// A damager that can be stored or passed on, for damage without a weapon: `Make<DamagerWrapper>(&Object(), &Object())`.
class DamagerWrapper : public Shared, public IDamager {
 public:
  DamagerWrapper(Ref<SceneObject> object, Ref<SceneObject> owner) : _object(object), _owner(owner) {}
  Ref<SceneObject> DamagerObject() const override { return _object; }
  Ref<SceneObject> Owner() const override { return _owner; }

 private:
  Ref<SceneObject> _object, _owner;
};

// The damager and the owner of a hit, as a pool sees them. Pass any IDamager (`this`, a Ref, a Ptr), nullptr, or
// `{object, owner}`.
struct DamageSource {
  Ref<SceneObject> Damager, Owner;

  DamageSource(std::nullptr_t = nullptr) {}
  DamageSource(Ref<SceneObject> damager, Ref<SceneObject> owner) : Damager(damager), Owner(owner) {}
  DamageSource(const IDamager& damager) : DamageSource(&damager) {}
  template <class T> DamageSource(const Ref<T>& damager) : DamageSource(damager.Get()) {}
  DamageSource(const IDamager* damager) {
    auto* entity = As<const Entity>(damager);
    if (damager && (!entity || entity->Alive())) {
      Damager = damager->DamagerObject();
      Owner = damager->Owner();
    }
  }
};
