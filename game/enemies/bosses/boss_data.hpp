// The records of the game's bosses: whether the hero who is played has killed each.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/core/guid.hpp"
#include "game/core/observable_property.hpp"

class BossData : public Asset {
 public:
  ::Guid Guid() const { return _guid; }
  virtual ObservableProperty<bool>& IsKilled() const;  // as the boss's stage keeps it: see BossFlags

  void Describe(Fields& f) override;

 private:
  ::Guid _guid;
  bool _sharesGuid = true;  // with the boss's stage, which keeps his death
};

// The minotaur has no stage that keeps his death, nor has the Orniskra. Their spawners do, under their own Guids.
class MinotaurBossData : public BossData {
 public:
  ObservableProperty<bool>& IsKilled() const override;
};

class BossesCollectionData : public Asset {
 public:
  Ptr<BossData> Minotaur, Golem, Limos, HydraBlack, HydraWhite, Laurel, Cyclops, Orniskra;  // Laurel: the general
  void Describe(Fields& f) override;
};
