/*
 * Keeps a Detour mesh in step with the enabled pieces. Enter and Leave only queue pieces or edit
 * the part lists of tiles; TakeOverChanges then captures the arrivals and lets Settle do whatever
 * needs no build. What is left goes to BuildNow if ground was added, or else through Update to
 * BuildLater. Install swaps the result into Detour and raises the version. A tile is up to date
 * when its Parts equal Now.From. Prepare builds tiles for sleeping scenes ahead, and Settle picks
 * them from Ready.
 */
#include "engine/navigation/nav_mesh.hpp"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "engine/core/guarded.hpp"
#include "engine/core/jobs.hpp"
#include "engine/core/log.hpp"
#include "engine/core/workers.hpp"
#include "engine/scene/scene.hpp"

using namespace NavGrid;
using Kind = NavPart::Kind;

namespace {
constexpr int MostNodes = 4096;  // that one search may visit

// Whether both lists have the same parts of these kinds.
bool Same(const NavParts& a, const NavParts& b, std::initializer_list<Kind> kinds) {
  // Parts are compared by pointer, so a piece that was captured again counts as changed.
  auto isOne = [&](auto& part) { return std::ranges::find(kinds, part->Is) != kinds.end(); };
  return std::ranges::equal(a | std::views::filter(isOne), b | std::views::filter(isOne));
}
bool HasGround(const NavParts& parts) {
  return std::ranges::any_of(parts, [](auto& part) { return part->Is == Kind::Ground; });
}

// Keeps the list sorted by Number, so that lists with the same parts are equal whatever order the
// pieces came in; comparisons go element by element.
void Insert(NavParts& parts, const std::shared_ptr<const NavPart>& part) {
  auto place = std::ranges::lower_bound(parts, part->Number, {}, [](auto& other) { return other->Number; });
  parts.insert(place, part);
}

NavParts Union(NavParts parts, const NavParts& more) {
  for (auto& part : more)
    if (std::ranges::find(parts, part) == parts.end()) Insert(parts, part);
  return parts;
}
}  // namespace

NavMesh& NavMesh::Get() {
  // Never destroyed, so that pieces and tasks that end during shutdown can still reach it.
  static auto& mesh = *new NavMesh;
  return mesh;
}

NavMesh::NavMesh() : _mesh(dtAllocNavMesh(), dtFreeNavMesh), _query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery) {
  // 2048 tiles and 2048 polygons take 11 bits each of a 32-bit reference, which leaves 10 for the
  // salt, the fewest that Detour accepts. With a higher limit, init fails.
  const dtNavMeshParams size{{0, 0, 0}, TileSize, TileSize, MostTiles, MostPolygons};
  if (dtStatusFailed(_mesh->init(&size)) || dtStatusFailed(_query->init(_mesh.get(), MostNodes)))
    throw std::bad_alloc();
}

void NavMesh::Enter(NavPiece& piece) {
  _arrived.push_back(&piece);
  if (piece.Follows()) _followed.push_back(&piece);
}

void NavMesh::Leave(NavPiece& piece) {
  std::erase(_followed, &piece);
  // A piece that is still queued isn't among the Parts of any tile yet, so there is nothing to
  // remove. It keeps a part that Prepare made.
  if (std::erase(_arrived, &piece)) return;
  if (auto part = std::exchange(piece._part, nullptr)) Remove(part);
}

void NavMesh::Remove(const std::shared_ptr<const NavPart>& part) {
  for (Square square : part->Squares) {
    auto found = _tiles.find(square);
    if (found == _tiles.end()) continue;
    std::erase(found->second.Parts, part);
    std::erase(found->second.Coming, part);
    _changed.insert(square);
  }
}

// Makes the part of a piece, unless it was made before the piece woke and is still valid.
bool NavMesh::Capture(NavPiece& piece) {
  const Mat4& place = piece.Tf().ToWorldMatrix();
  if (piece._part && piece._place == place) return true;
  if (auto old = std::exchange(piece._part, nullptr)) Remove(old);
  return Guarded(&piece, [&] {
    piece._part = std::make_shared<NavPart>(piece.Capture());
    piece._place = place;
    piece._changes = piece.Tf().Changes();
  });
}

void NavMesh::TakeOverChanges() {
  if (_arrived.empty() && _changed.empty()) return;
  std::vector<Square> grown;
  for (auto& piece : std::exchange(_arrived, {})) {
    if (!piece || !Capture(*piece)) continue;
    for (Square square : piece->_part->Squares) {
      Tile& tile = _tiles[square];
      Insert(tile.Parts, piece->_part);
      // The part stands there for real now. If it stayed in Coming, Settle would never clear
      // Ready.
      std::erase(tile.Coming, piece->_part);
      _changed.insert(square);
    }
  }
  // Squares that Settle finishes or BuildNow will build leave the set; the rest, such as a tile
  // that only lost an obstacle, wait for Update.
  std::erase_if(_changed, [&](Square square) {
    Tile& tile = _tiles[square];
    if (Settle(square, tile)) return true;
    const bool hasGrown = std::ranges::any_of(tile.Parts, [&](auto& part) {
      return part->Is == Kind::Ground && std::ranges::find(tile.Now.From, part) == tile.Now.From.end();
    });
    if (hasGrown) grown.push_back(square);
    return hasGrown;
  });
  if (!grown.empty()) BuildNow(grown);
}

bool NavMesh::Settle(Square square, Tile& tile) {
  if (tile.Parts != tile.Now.From && !HasGround(tile.Parts)) Install(square, tile, {tile.Parts, nullptr});
  // Only the ground has to match a prepared build. If obstacles or areas differ, there is still
  // ground to walk on at once, and the tile stays marked as changed, so that a background build
  // follows.
  if (!Same(tile.Parts, tile.Now.From, {Kind::Ground})) {
    auto isReady = [&](const Built& built) { return Same(tile.Parts, built.From, {Kind::Ground}); };
    if (auto ready = std::ranges::find_if(tile.Ready, isReady); ready != tile.Ready.end())
      Install(square, tile, std::exchange(*ready, {}));
  }
  if (tile.Coming.empty()) tile.Ready.clear();
  // Only links can differ here, and Pack adds them to the mesh that exists, without a build.
  if (tile.Parts != tile.Now.From && tile.Now.Mesh &&
      Same(tile.Parts, tile.Now.From, {Kind::Ground, Kind::Obstacle, Kind::Area})) {
    tile.Now.Mesh->Pack(tile.Parts);
    Install(square, tile, {tile.Parts, tile.Now.Mesh});
  }
  return tile.Parts == tile.Now.From;
}

void NavMesh::BuildNow(std::span<const Square> squares) {
  std::vector<Built> built(squares.size());
  for (size_t i = 0; i < squares.size(); ++i) built[i].From = _tiles[squares[i]].Parts;
  // Each job writes only its own element and reads its own list of parts; the tiles are touched
  // before and after, on the calling thread.
  Jobs::For(int(squares.size()), 1, [&](int i) {
    auto& one = built[size_t(i)];
    one.Mesh = std::make_shared<TileMesh>(squares[size_t(i)], one.From);
  }).Wait();
  for (size_t i = 0; i < squares.size(); ++i) Install(squares[i], _tiles[squares[i]], std::move(built[i]));
}

Task<> NavMesh::BuildLater(Square square) {
  Tile& tile = Get()._tiles[square];
  tile.IsBuilding = true;
  const Finally ended{[square] {  // even if the game ends meanwhile: the tiles outlive it
    Get()._tiles[square].IsBuilding = false;
    // Update skips a square while it is being built, so changes that came meanwhile would be lost
    // without this.
    Get()._changed.insert(square);
  }};
  NavParts parts = tile.Parts;
  auto mesh = co_await Workers::Run([square, parts] { return std::make_shared<TileMesh>(square, parts); });
  Tile& now = Get()._tiles[square];
  // If an obstacle came during the build, the result goes in although it is already outdated, and
  // a later Update starts another build. If the ground changed, the result is dropped.
  if (now.Parts != now.Now.From && Same(parts, now.Parts, {Kind::Ground}))
    Get().Install(square, now, {std::move(parts), std::move(mesh)});
}

void NavMesh::Install(Square square, Tile& tile, Built built) {
  if (tile.Ref) _mesh->removeTile(std::exchange(tile.Ref, 0), nullptr, nullptr);
  tile.Now = std::move(built);
  ++_version;
  auto data = tile.Now.Mesh ? tile.Now.Mesh->Take() : TileMesh::Data();
  if (!data.Bytes) return;
  const bool fits = reinterpret_cast<const dtMeshHeader*>(data.Bytes)->polyCount <= MostPolygons;
  // On success Detour owns the bytes and frees them with the tile; on failure they are still ours
  // to free.
  if (fits && dtStatusSucceed(_mesh->addTile(data.Bytes, data.Size, DT_TILE_FREE_DATA, 0, &tile.Ref))) return;
  dtFree(data.Bytes);
  Log::Error("[Navigation] no mesh at {}, {}: {}", float(square.X) * TileSize, float(square.Z) * TileSize,
             fits ? "there are too many tiles" : "the ground there is too rugged");
}

// An obstacle that moves keeps its old hole until it rests.
void NavMesh::FollowMoved() {
  for (auto& piece : _followed) {
    if (!piece->_part) continue;
    // In the first frame without a new change, the old part is removed and the piece queued.
    // TakeOverChanges follows in the same Update, so one build covers the old and the new place.
    // An obstacle that is back where it was captured needs none.
    if (piece->Tf().Changes() != piece->_changes) {
      piece->_isMoving = piece->Tf().ToWorldMatrix() != piece->_place;
      piece->_changes = piece->Tf().Changes();
    } else if (std::exchange(piece->_isMoving, false)) {
      Remove(std::exchange(piece->_part, nullptr));
      _arrived.push_back(piece);
    }
  }
}

void NavMesh::Update() {
  FollowMoved();
  TakeOverChanges();
  for (Square square : std::exchange(_changed, {})) {
    Tile& tile = _tiles[square];
    if (tile.Parts.empty() && tile.Coming.empty() && !tile.IsBuilding)
      _tiles.erase(square);
    else if (tile.Parts != tile.Now.From && !tile.IsBuilding)
      BuildLater(square).Detach();
  }
}

// The pieces that will run once the scene wakes, or once the set-up of their root ends.
std::vector<Ref<NavPiece>> NavMesh::SleepingIn(Scene& scene) {
  std::vector<Ref<NavPiece>> pieces;
  auto collect = [&](this auto& self, SceneObject& object) -> void {
    for (auto piece : object.FindAll<NavPiece>())
      if (piece->Enabled() && !piece->Running()) pieces.push_back(piece);
    for (Transform* child : object.Tf().Children())
      if (child->Object().ActiveSelf()) self(child->Object());
  };
  for (auto root : scene.Roots())
    if (root->ActiveSelf()) collect(*root);
  return pieces;
}

// Other sleeping scenes may share tiles with this one. Shared tiles are built twice: for the case that the scene wakes
// before the others, and for the case that it wakes after them.
Task<> NavMesh::Prepare(Scene& scene) {
  NavMesh& all = Get();
  std::map<Square, NavParts> own;
  for (auto& piece : SleepingIn(scene)) {
    if (auto old = std::exchange(piece->_part, nullptr)) all.Remove(old);
    if (!all.Capture(*piece)) continue;
    for (Square square : piece->_part->Squares) Insert(own[square], piece->_part);
  }
  // Only new ground is needed the moment a scene wakes; where it just adds obstacles or areas, a
  // background build will do.
  std::erase_if(own, [](auto& entry) { return !HasGround(entry.second); });
  std::map<Square, NavParts> others;
  for (auto& [square, parts] : own) {
    Tile& tile = all._tiles[square];
    // Copied before this scene's own ground goes in, so it holds just what other sleeping scenes
    // will bring.
    others[square] = tile.Coming;
    for (auto& part : parts)
      if (part->Is == Kind::Ground) Insert(tile.Coming, part);
  }
  auto hasGone = std::make_shared<bool>(false);
  // Withdraws the ground announced in Coming. The flag is shared because the coroutine may be
  // waiting for workers meanwhile, and has to stop afterwards.
  scene.Undo([own, hasGone] {
    *hasGone = true;
    for (auto& [square, parts] : own) {
      std::erase_if(Get()._tiles[square].Coming,
                    [&](auto& part) { return std::ranges::find(parts, part) != parts.end(); });
      Get()._changed.insert(square);
    }
  });

  for (;;) {  // again, if other ground has woken meanwhile
    std::vector<std::pair<Square, NavParts>> missing;
    for (auto& [square, parts] : own)
      for (bool isLast : {false, true}) {
        Tile& tile = all._tiles[square];
        // If A stands there, this scene brings B and another one C, the two rounds ask for A and
        // B, then for A, B and C.
        NavParts from = Union(tile.Parts, parts);
        if (isLast) from = Union(from, others[square]);
        auto isIt = [&](const NavParts& known) { return Same(from, known, {Kind::Ground}); };
        if (std::ranges::any_of(tile.Ready, isIt, &Built::From)) continue;
        // Without other sleeping scenes both rounds ask for the same ground, which is then built
        // once.
        if (missing.empty() || missing.back().first != square || !isIt(missing.back().second))
          missing.emplace_back(square, std::move(from));
      }
    if (missing.empty()) co_return;
    std::vector<Task<std::shared_ptr<TileMesh>>> builds;
    for (auto& [square, parts] : missing)
      builds.push_back(Workers::Run([square, parts] { return std::make_shared<TileMesh>(square, parts); }));
    for (size_t i = 0; i < missing.size(); ++i) {
      auto mesh = co_await builds[i];
      if (*hasGone) co_return;
      all._tiles[missing[i].first].Ready.push_back({missing[i].second, std::move(mesh)});
    }
  }
}

static const FrameSystem update{Phase::Animation, -20, [] { NavMesh::Get().Update(); }};
static const bool isAwaitedByLoaders = [] {
  Scenes::Preparations.push_back(&NavMesh::Prepare);
  return true;
}();
