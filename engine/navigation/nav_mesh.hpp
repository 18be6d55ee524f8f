// The one mesh that all agents walk on: tiles on a fixed grid, each built from all that stands there.
//
// New ground is added at the next query, or at the latest in the next Phase::Animation: tiles that weren't prepared are
// then built at once, on all threads. Links are added at once, too. Other changes are built on worker threads in the
// background.
#pragma once
#include <map>
#include <memory>
#include <set>

#include "engine/core/core.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/navigation/tile_builder.hpp"

class dtNavMesh;
class dtNavMeshQuery;
class Scene;

class NavMesh {
 public:
  static NavMesh& Get();

  void Enter(NavPiece& piece);
  void Leave(NavPiece& piece);

  dtNavMeshQuery& Query() {  // with all ground that has been enabled
    if (!_arrived.empty()) TakeOverChanges();
    return *_query;
  }
  uint32_t Version() {  // changes whenever polygons do
    Query();
    return _version;
  }

  static Task<> Prepare(Scene& scene);
  void Update();  // once a frame

 private:
  using Square = NavGrid::Square;
  struct Built {
    NavParts From;
    std::shared_ptr<TileMesh> Mesh;
  };
  struct Tile {
    NavParts Parts, Coming;  // what stands there, and the ground that prepared, sleeping scenes will add
    Built Now;
    std::vector<Built> Ready;  // built ahead, for when these scenes wake
    unsigned Ref = 0;
    bool IsBuilding = false;
  };
  NavMesh();

  void TakeOverChanges();
  bool Capture(NavPiece& piece);
  void Remove(const std::shared_ptr<const NavPart>& part);
  bool Settle(Square square, Tile& tile);  // updates the tile unless that needs a build; true if it is up to date
  void BuildNow(std::span<const Square> squares);
  static Task<> BuildLater(Square square);
  void Install(Square square, Tile& tile, Built built);
  void FollowMoved();
  static std::vector<Ref<NavPiece>> SleepingIn(Scene& scene);

  std::shared_ptr<dtNavMesh> _mesh;
  std::shared_ptr<dtNavMeshQuery> _query;
  std::map<Square, Tile> _tiles;
  std::set<Square> _changed;
  std::vector<Ref<NavPiece>> _arrived, _followed;
  uint32_t _version = 1;
};
