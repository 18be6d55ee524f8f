// Which parts of the world the hero has been to. The map shows these and hides the rest.
#pragma once
#include "game/core/properties_container.hpp"
#include "game/save/schema/map/cell_set.hpp"

// Explored positions, saved as a text like ",3_-7,4_-7". New positions are appended in a batch after some seconds,
// without a change event, so exploring alone doesn't trigger a save. The text is parsed on first use.
class VisitedPositions : public PropertiesContainer, public Entity {
 public:
  VisitedPositions(PropertiesContainer* parent, MemberKey key);
  ObservableProperty<std::string> PositionsArrayJson{this, "PositionsArrayJson"};

  void SaveImmediately();     // appends at once and notifies the savers, since the game may end
  virtual void ClearCache();  // also drops positions that aren't in the text yet

 protected:
  CellSet& Positions() const;  // including those that aren't in the text yet
  void Add(Vec2Int position);

 private:
  Task<> SavePositionsJsonDelayed();
  void AppendToText();

  mutable std::optional<CellSet> _positions;
  std::vector<Vec2Int> _positionsToSave;
  bool _scheduled = false, _areSaversBehind = false;
};

// The format of older saves: positions in whole metres. CharacterStorage::Upgrade moves them to FogOfWarV3.
struct FogOfWarV2 : VisitedPositions {
  using VisitedPositions::VisitedPositions;
  const CellSet& AllPositions() const { return Positions(); }
  void AddWorldPosition(Vec2Int position) { Add(position); }
};

// Explored cells, 3 m wide. From time to time single cells are merged into rectangles, which are far fewer.
class FogOfWarV3 : public VisitedPositions {
 public:
  using VisitedPositions::VisitedPositions;
  ObservableProperty<std::string> RectsArrayJson{this, "RectsArrayJson"};

  static constexpr float CellSize = 3;
  static Vec2Int WorldToCellPosition(Vec3 position);
  static constexpr Vec3 CellToWorldPosition(Vec2 cell) { return {cell.X * CellSize, 0, cell.Y * CellSize}; }
  static constexpr Vec3 CellToWorldPosition(Vec2Int cell) {
    return CellToWorldPosition(Vec2{float(cell.X), float(cell.Y)});
  }
  static constexpr Vec2 CellToWorldPositionXZ(Vec2Int cell) { return Vec2{float(cell.X), float(cell.Y)} * CellSize; }

  void AddCellPosition(Vec2Int cell) { Add(cell); }
  const CellSet& AllUncompressedPositions() const { return Positions(); }
  const std::vector<RectInt>& AllRects() const;
  void ClearCache() override;

  Task<> CompressPositions();  // merges single cells into rectangles, on a worker

 private:
  mutable std::optional<std::vector<RectInt>> _rects;
  bool _isCompressing = false;
  int _timesCleared = 0;
};
