// A character who fights from a distance with bow, staff or wand: he keeps his target within a band of distances, and
// shoots when he can.
#pragma once
#include "game/enemies/humanoids/humanoid_controller.hpp"

class WeaponBow;

// This class itself is the plain archer; other kinds derive from it. The band is _chaseRange.
class ArcherAI : public HumanoidController {
 public:
  // archer_states.hpp
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class State_RunTo;
  class State_LeashReturn;

  void RunTo(Vec3 destination);  // ignores everything else until he has arrived or is hit
  bool IsRunning() const;
  void StandFast(bool on) { _standsFast = on; }  // while on, he shoots from where he is

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return 0; }
  void Initialize(const SpawnOverrides& overrides) override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  struct Manner {  // the settings in which the kinds of archers differ
    std::span<const Name> Idles;
    float StaffEnlargement;  // added to the scale of one who bears a staff
    float AttackCryChance;
    bool TurnsWhileWaiting;  // while the animator refuses his attack
    float ChaseFade = 0.5f;
    bool DropsGuardAfterChase = true;
  };
  virtual const Manner& KindsManner() const;
  virtual bool Kicks() { return false; }  // at a target that has come too close, instead of backing away
  virtual void Kick() {}
  virtual void Loose(WeaponBow& bow);
  virtual void OnRightArmChanged();
  virtual bool ShowsAimIndicator() const;  // if so, casts fly to where the target stood, on a marked path

  // The animation state in which he moves in any direction, given by the animator's "x" and "y".
  virtual Name Footwork() const { return "Movement-Run"; }
  virtual float PauseBeforeShot() const { return _shootRate.GetRandom(); }

  void Steer(Vec3 direction) override { SteerFeet(direction, _backSpeed); }

  static constexpr RangedFloat UnsureBackSpeed{0.4f, 0.9f};  // of kinds in which each archer has his own pace
  float _backSpeed = 1;                                      // a factor for his speed backwards

 private:
  bool IsOffPost() const;
  bool KeepsPosition() const { return _keepPosition || _standsFast; }

  RangedFloat _shootRate{4, 7};  // seconds between shots
  bool _keepPosition = false;    // he holds his initial place
  bool _standsFast = false;
  Vec3 _plainScale;
};
