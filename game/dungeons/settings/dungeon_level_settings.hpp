// A floor of a dungeon: its stages, and how strong its enemies are for the hero who enters it.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "engine/math/curve.hpp"

class DungeonLevelStageSettings;
class DungeonSettings;
class Sprite;

class DungeonLevelSettings : public Asset {
 public:
  static constexpr int EnemyLevelJitterMin = -1, EnemyLevelJitterMax = 2;

  Ref<DungeonSettings> Dungeon;
  int Level = 0;                                       // the floor's number, from 1
  std::vector<Ptr<DungeonLevelStageSettings>> Stages;  // in the order of play
  int MinEnemiesLevel = 1;
  Curve EnemyLevelPerPlayerLevel, EquipmentPresetPerPlayerLevel;
  Color CardTint = Color::White;  // of its card in the dungeon's window
  AssetRef<Sprite> CardImage;

  // Follows the hero's level. `jitterUnit`, from 0 to 1, decides how far the result is off the curve.
  virtual int EnemyLevelFor(const DungeonLevelStageSettings& stage, double jitterUnit) const;
  virtual int EquipmentPresetIndex() const;  // for the hero's level

  virtual bool IsEndless() const { return false; }  // a floor of runs without end

  int EnemyLevelFor(double jitterUnit) const;
  int EnemyLevelFor(int playerLevel, double jitterUnit) const;

  Ref<DungeonLevelStageSettings> GetNextStage(Ref<DungeonLevelStageSettings> stage) const;  // null after the last

  void Describe(Fields& f) override;
};
