// The hero looks for the three winches that still have their rope, and winds up the slab in front of the exit. Statues
// of the hall come for him whenever he turns his back on them.
#pragma once
#include "game/dungeons/echoes/echoes_trial.hpp"
#include "game/dungeons/echoes/echoes_winder.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_sentinel_hall.hpp"

class Collider;
class EchoesSentinel;
class EchoesWinch;

class EchoesSentinels : public EchoesTrial<EchoesSentinelHall> {
 public:
  int NextWinch() const;  // one that still has its rope and isn't wound up yet; -1: none

  LocString TaskText() const override;
  void ShowTask() override;

  void StartSolved() override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  EchoesSentinelHall Roll(const Guid& block, std::string_view key, int floor) const override {
    return EchoesSentinelHall::Roll(block, key, floor);
  }
  void Arrange() override;
  void OnAttached() override;
  void OnWoken() override;

  Task<> Wind(int index);
  bool WindOn(int index, float seconds);
  void OnHeroStruck();
  void OnLocked();
  void OnSolved();
  void ShowWinches() const;
  void ShowSlab() const;
  void Say(Name key) const;

  std::vector<Ref<EchoesWinch>> _winches;
  std::vector<Ref<EchoesSentinel>> _sentinels;
  WindingStyle _winding{.Blows = UnbrokenWork::Blows::DontMatter};  // except the sentinels' blows
  Ptr<AudioEffect> _lockedSfx;
  Ref<Transform> _slab;
  Ref<Collider> _slabBlock;  // stops the hero until the slab is up
  float _slabLift = 5;

  Vec3 _slabDown;
};
