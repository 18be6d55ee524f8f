// The statuses of one body, and the rules that characters and things share: fire against water and cold, shock, ice.
#pragma once
#include <memory>

#include "game/combat/over_time/dot.hpp"
#include "game/combat/statuses/freezing.hpp"

// A status is created on first use, and gets the carrier's rules. If a new status could cause two reactions, only the
// one that is tried first happens, because a reaction stops both of its statuses.
class StatusCarrier : public Entity {
 public:
  StatusCarrier(SceneObject& body, const Entity* whole) : Entity(whole), Ice(body, this), _body(body) {}

  ADot& Fire();
  ADot& Electricity();
  ADot& Water();
  ADot& Cold();
  ADot& Wind();
  ADot& Earth();

  Freezing Ice;
  bool IsThawedByFire = true;  // false: the body can burn inside its ice

 protected:
  using Slot = std::unique_ptr<ADot>;

  // Characters override these, other objects don't.
  virtual bool CanFreeze() const { return true; }
  virtual bool IsInVines() const { return false; }
  virtual void Say(const struct StatusNotice&) const {}
  virtual void TryBurnOut() {}
  virtual void TryFrostbite() {}
  virtual void TryRoot() {}

  SceneObject& _body;

 private:
  template <class Status> ADot& Make(Slot& slot);
  void TryExtinguishFire(bool doElementsClash, ADot::ValidationArgs& start);
  void TryShock();
  void TryFreeze();

  Slot _flammable, _electriciable, _wet, _freezable, _windable, _rootable;
};
