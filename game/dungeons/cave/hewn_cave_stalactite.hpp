// A stalactite that breaks off when the hero walks below it.
#pragma once
#include "game/dungeons/traps/dungeon_roof_fall.hpp"

class GenericPlayerTrigger;

class HewnCaveStalactite : public DungeonRoofFall {
 public:
  Ref<GenericPlayerTrigger> Wake() const { return _wake; }
  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  void OnFalling() override { _waiting = {}; }

  Ref<GenericPlayerTrigger> _wake;
  Subscription _waiting;
};
