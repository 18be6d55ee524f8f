// Attacks with a short blade out of a dodge cut an enemy's hamstring: for a while it limps.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/core/table.hpp"
#include "engine/math/color.hpp"
#include "game/combat/health/health_base.hpp"

class AI;
class Player;
class PlayerAttackStart;
class RogueMastery_Hamstring;

class PlayerHamstring : public Component {
 public:
  static constexpr Name SpeedKey = "hamstring";

  bool IsLimping(const AI& enemy) const { return _limps.Has(Ref<AI>(const_cast<AI*>(&enemy))); }
  void Cut(AI& enemy, const RogueMastery_Hamstring& node);

  static bool Cuts(const PlayerAttackStart& start);
  static float HobbleSpeed(float speedScale, float swing, float phase);  // a phase of 1 is one whole limping step

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  struct Limp {
    float SpeedScale = 1;
    double StartTime = 0, EndTime = -Infinity, NextDust = 0;
    Vec3 LastPosition;
  };
  static Ptr<RogueMastery_Hamstring> Node();  // null until it is learned
  void MarkAttack(PlayerAttackStart& start) const;
  void OnAnyDamageTaken(const DamageTakenEventArgs& taken);
  void Hobble(AI& enemy, const Limp& limp) const;
  void KickUpDust(const AI& enemy, Limp& limp) const;
  static void Release(Ref<AI> enemy);

  Ref<Player> _player;
  Color _popupColor{0.85f, 0.85f, 0.8f, 1};
  float _limpPeriod = 0.6f, _limpSwing = 0.3f;
  Ptr<Template> _dust;
  float _dustScale = 1.2f, _dustInterval = 0.35f, _dustMinSpeed = 0.3f, _dustLifetime = 2;

  Table<Ref<AI>, Limp> _limps;
};
