// The statuses of one body, and the rules that characters and things share: fire against water and cold, shock, ice.
#pragma once
#include <memory>

#include "game/combat/over_time/dot.hpp"
#include "game/combat/statuses/freezing.hpp"

// A status is made when it is first asked for, with the rules that the carrier adds to it. A reaction stops both of its
// statuses before it returns, so of two that could follow a start, the one that is tried first wins.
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
  bool IsThawedByFire = true;  // else it burns inside its ice

 protected:
  using Slot = std::unique_ptr<ADot>;

  // What a character has over a thing.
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
