// The records of eight bosses: whether the current hero has killed each of them.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/core/guid.hpp"
#include "game/core/observable_property.hpp"

class BossData : public Asset {
 public:
  ::Guid Guid() const { return _guid; }
  virtual ObservableProperty<bool>& IsKilled() const;  // BossFlags::Killed of this boss, in the hero's save

  void Describe(Fields& f) override;

 private:
  ::Guid _guid;
  bool _sharesGuid = true;  // for the content check: the component that saves his death has the same Guid
};

// The deaths of the minotaur and the Orniskra aren't in BossFlags: their spawners save them, under the spawners' Guids.
class MinotaurBossData : public BossData {
 public:
  ObservableProperty<bool>& IsKilled() const override;
};

class BossesCollectionData : public Asset {
 public:
  Ptr<BossData> Minotaur, Golem, Limos, HydraBlack, HydraWhite, Laurel, Cyclops, Orniskra;  // Laurel: the general
  void Describe(Fields& f) override;
};
