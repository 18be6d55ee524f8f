// The base class of bosses with one body. The banner shows them, and their death earns an achievement and may send an
// analytics event.
#pragma once
#include "game/enemies/bosses/boss_identity.hpp"
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"

// A boss with several bodies or heads, or a plain enemy used as a boss, has another component that implements
// IBossOverlayData.
class BossController : public EnemyController, public IBossOverlayData {
 public:
  LocString Title() const override { return _identity.Title; }
  LocString SubTitle() const override { return _identity.SubTitle; }
  bool IsAlive() const override;
  Ref<::Health> Health() const override { return _health; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void OnDeath(const DamageTakenEventArgs& death) override;
  virtual void TellOfDeath();  // unlocks the achievement and reports the death

  const BossIdentity& Identity() const { return _identity; }

 private:
  bool FightsAtAnyDistance() const override { return true; }  // his moves may take him far from the hero
  BossIdentity _identity;
};
