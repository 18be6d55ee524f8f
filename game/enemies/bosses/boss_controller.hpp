// What those bosses share who are enemies like others: the banner shows them, and their death is told far and wide.
#pragma once
#include "game/enemies/bosses/boss_identity.hpp"
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"

// A boss that is more than one body, or a plain enemy on a stage, implements IBossOverlayData by himself.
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
  virtual void TellOfDeath();  // the achievement, then the report

  const BossIdentity& Identity() const { return _identity; }

 private:
  bool FightsAtAnyDistance() const override { return true; }  // his moves may take him far off
  BossIdentity _identity;
};
