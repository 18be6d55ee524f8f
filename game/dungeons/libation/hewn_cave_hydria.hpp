// A jar of water that the hero carries over his head. It is heavy, and a blow spills it; then it reappears full at its
// spring.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/core/event.hpp"
#include "game/combat/health/health_base.hpp"

class CarryOverheadIntractable;
class Player;

class HewnCaveHydria : public Component {
 public:
  Event<> Spilled;

  void Bind(Transform& home, Ref<Transform> spring);  // its parent when it isn't carried, and where it is filled

  const Ref<CarryOverheadIntractable>& Carry() const { return _carry; }
  bool IsCarried() const { return _isCarried; }
  bool IsAway() const { return _isAway; }

  Task<bool> PutDown(Ref<Player> hero);  // returns whether he carried it
  Task<> ReturnToSpring(double delay);   // hidden for `delay` seconds

  void OnFrame() override;
  void OnDestroyed() override { Unslow(); }
  void Describe(Fields& f) override;

 private:
  bool IsInHisHands() const;
  bool IsLost() const;
  void OnCarriedChanged(bool isCarried);
  void OnCarrierHit(const DamageTakenEventArgs& hit);
  void Spill();
  void ForceDrop();
  void GoHome();
  void HoldStill();
  void SetVisible(bool isVisible);
  static void Unslow();

  Ref<CarryOverheadIntractable> _carry;
  Ptr<Template> _spill;
  float _lostBelow = 4;  // metres under the spring

  Ref<Transform> _home, _spring;
  bool _isCarried = false, _isAway = false;
  Subscription _carrierHit;
};
