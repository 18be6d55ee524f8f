// Whoever fights from a distance with bow, staff or wand: he keeps his target within a band and shoots when he can.
#pragma once
#include "game/enemies/humanoids/humanoid_controller.hpp"

class WeaponBow;

// As it stands it is the plain archer; kinds with more to them derive from it. The band is the chase range.
class ArcherAI : public HumanoidController {
 public:
  // archer_states.hpp
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class State_RunTo;
  class State_LeashReturn;

  void RunTo(Vec3 destination);  // whatever else happens, until he is there or is hit
  bool IsRunning() const;
  void StandFast(bool on) { _standsFast = on; }  // he can't get about, and shoots from where he is

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return 0; }
  void Initialize(const SpawnOverrides& overrides) override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  struct Manner {  // in which the kinds differ
    std::span<const Name> Idles;
    float StaffEnlargement;  // added to the scale of one who bears a staff
    float AttackCryChance;
    bool TurnsWhileWaiting;  // for an attack that the animator refuses
    float ChaseFade = 0.5f;
    bool DropsGuardAfterChase = true;
  };
  virtual const Manner& KindsManner() const;
  virtual bool Kicks() { return false; }  // at a target that has come too close, instead of backing away
  virtual void Kick() {}
  virtual void Loose(WeaponBow& bow);
  virtual void OnRightArmChanged();
  virtual bool ShowsAimIndicator() const;  // then casts fly at where the target stood, and the way is marked

  virtual Name Footwork() const { return "Movement-Run"; }  // in any direction, by the animator's "x" and "y"
  virtual float PauseBeforeShot() const { return _shootRate.GetRandom(); }

  void Steer(Vec3 direction) override { SteerFeet(direction, _backSpeed); }

  static constexpr RangedFloat UnsureBackSpeed{0.4f, 0.9f};  // of kinds in which each has a pace of his own
  float _backSpeed = 1;                                      // how much slower he goes backwards

 private:
  bool IsOffPost() const;
  bool KeepsPosition() const { return _keepPosition || _standsFast; }

  RangedFloat _shootRate{4, 7};  // seconds between shots
  bool _keepPosition = false;    // he holds his initial place
  bool _standsFast = false;
  Vec3 _plainScale;
};
