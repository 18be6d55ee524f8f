/*
 * Turns the plan of a room, a grid of letters, into records: meshes, and for each turn a scene,
 * metadata and a template. Meshes are made once and unturned; the other records turn positions and
 * directions with BlockTurn, so the copies of a room share their meshes. The parts find each other
 * by name only: Block shows meshes under the names that FloorMesh, FoundationMesh and WallMesh
 * give them, and HiderOf points to walls by the ids that Block makes from their index. A change to
 * one of these names has to be made on both sides.
 */
#include "tools/baking/block_baker.hpp"

#include "game/dungeons/logic/hash64.hpp"
#include "game/dungeons/logic/map/map_shape.hpp"
#include "tools/baking/block_meshes.hpp"
#include "tools/baking/piece_guids.hpp"

namespace {
constexpr float Cell = BlockGrid::CellSize;

Record ListOf(Vec3 v) { return Record::List{Tidy(v.X), Tidy(v.Y), Tidy(v.Z)}; }
Record PartOf(std::string_view type) {
  Record component;
  component["$type"] = type;
  return component;
}
// The turn is in degrees about the upright axis. A zero position or rotation is left out of the
// record.
Record Child(std::string_view id, Vec3 at, float turn = 0) {
  Record child;
  child["id"] = id;
  if (at != Vec3()) child["position"] = ListOf(at);
  if (turn != 0) child["rotation"] = ListOf({0, turn, 0});
  return child;
}
Record MeshShown(const std::string& mesh, const std::string& material) {
  Record renderer = PartOf("MeshRenderer");
  renderer["mesh"] = mesh;
  renderer["materials"] = Record::List{material};
  return renderer;
}
Record BoxOf(Vec3 size, Vec3 center = {}) {
  Record box = PartOf("BoxCollider");
  box["size"] = ListOf(size);
  if (center != Vec3()) box["center"] = ListOf(center);
  return box;
}
// Rounds to the nearest millimetre where a plain cast would cut off: 1.9996 becomes 2000 and not
// 1999, so edges that should meet do so in whole numbers.
Int3 Millimetres(Vec3 v) { return {int(std::lround(v.X * 1000)), int(std::lround(v.Y * 1000)), int(std::lround(v.Z * 1000))}; }
}  // namespace

// The walls are worked out once, because the index of a wall in this list becomes its id in the
// scene.
BlockBaker::BlockBaker(const BlockPlan& plan, const BlockTheme& theme)
    : _plan(plan), _theme(theme), _grid(plan.Rows, theme.LevelHeight), _walls(_grid.Walls()) {}

// The same for all turns, whose meshes are the same.
const PlanPiece* BlockBaker::Choose(const std::vector<PlanPiece>& pieces, BlockCell cell, int salt) const {
  // Draws a piece with a chance in proportion to its weight. A hash of room, cell and salt takes
  // the place of a random number, so baking again gives the same room; the salt separates several
  // choices for one cell.
  int all = 0;
  for (auto& piece : pieces) all += piece.Weight;
  // No pieces, or only weights of 0: there is nothing to draw, and the remainder below would
  // divide by zero.
  if (all == 0) return nullptr;
  // With weights 3, 1 and 2 the remainder is 0 to 5. A 4 goes down to 1, then 0, then -2, which
  // picks the third piece. A piece of weight 0 is never picked, as it can't bring the rest below
  // zero.
  int left = int(Hash64::Of(_plan.Name, fmt::format("{},{}", cell.X, cell.Z), salt) % uint64_t(all));
  for (auto& piece : pieces)
    if ((left -= piece.Weight) < 0) return &piece;
  return nullptr;
}

Record BlockBaker::Meshes() const {
  Record::List meshes{FloorMesh(), FoundationMesh()};
  for (auto& wall : _walls) meshes.push_back(WallMesh(wall));
  return meshes;
}

Record BlockBaker::FloorMesh() const {
  MeshText mesh(_plan.Name + "-floor");
  // Where a pit or a step opens the side of the floor to the view, it is as thick as that is deep.
  auto isThick = [&](BlockCell cell) {
    return std::ranges::any_of(BlockGrid::Sides, [&](BlockCell side) {
      const BlockCell other = cell + side;
      // The 0.01 allows for rounding, so that neighbours on the same level don't count as a step.
      return _grid.IsPit(other) || (_grid.IsFloor(other) && _grid.HeightOf(other) < _grid.HeightOf(cell) - 0.01f);
    });
  };
  _grid.Each([&](BlockCell cell) {
    if (!_grid.IsFloor(cell)) return;
    const Vec3 middle = _grid.MiddleOf(cell);
    if (_grid.IsRamp(cell)) {
      // A ramp is drawn as five steps, though AddGround gives it a smooth slope to walk on. Step i
      // is a block from the ground up to (i + 0.5) / 5 of a level: with a level of 2 the tops are
      // at 0.2, 0.6, 1, 1.4 and 1.8.
      constexpr int steps = 5;
      const BlockCell up = _grid.UpwardsOf(cell);
      for (int i = 0; i < steps; ++i) {
        // The middles of the steps go from -0.4 to 0.4 of a cell, counted from the cell's middle
        // towards its upper end.
        const float height = _theme.LevelHeight * (float(i) + 0.5f) / steps, along = (float(i) + 0.5f) / steps - 0.5f;
        const Vec3 size{up.X ? Cell / steps : Cell, height, up.X ? Cell : Cell / steps};
        mesh.Add({.Size = size,
                  .At = middle + Vec3{float(up.X) * along * Cell, height / 2, float(up.Z) * along * Cell},
                  .Paint = _theme.Foundation,
                  .Bevel = 0.03f,
                  .Shade = 0.1f});
      }
      // A ramp's cell gets no thick side and no tiles.
      return;
    }
    if (isThick(cell)) {
      // Reaches down to the pit's depth below height 0, wherever the floor is: a floor at 2 with a
      // pit depth of 3 gives a block 5 thick. Its top lies 0.01 lower than the floor, or it would
      // flicker against the ground plane at the same height.
      const float thick = middle.Y + _theme.PitDepth;
      mesh.Add({.Size = {Cell, thick, Cell}, .At = middle - Vec3{0, thick / 2 + 0.01f, 0}, .Paint = _theme.Floor, .Bevel = 0, .Shade = 0.9f});
    }
    if (auto* tiles = Choose(_theme.Tiles, cell, 0)) {
      // The tile is also turned by 0 to 3 quarters, again fixed by room and cell, so the same
      // piece can look different from cell to cell.
      const int quarters = int(Hash64::Of(_plan.Name, fmt::format("{},{}", cell.X, cell.Z)) % 4);
      mesh.AddAll(tiles->Parts, middle, {quarters});
    }
  });
  // One plane for each rectangle of equal height. It also closes the floor in cells for which
  // Choose found no tiles.
  for (auto& [cells, height] : _grid.Grounds())
    mesh.Add({.Form = MeshForm::Plane,
              .Size = {float(cells.Width()) * Cell, 1, float(cells.Height()) * Cell},
              .At = _grid.MiddleOf(cells) + Vec3{0, height, 0},
              .Paint = _theme.Floor,
              .Shade = 0});
  return mesh.Take();
}

// All low stones together: they stay when the walls on them are hidden.
Record BlockBaker::FoundationMesh() const {
  constexpr float ledge = 0.4f, shows = 0.12f;  // how wide its edge is, and how far it stands before the wall
  MeshText mesh(_plan.Name + "-foundation");
  for (auto& wall : _walls) {
    // The stone starts at height 0 and not at the wall's foot, so a wall on raised ground has no
    // gap below it. WallMesh begins where this one ends.
    const float height = wall.Foot + _theme.FoundationHeight;
    mesh.Add({.Size = {float(wall.Cells.Width()) * Cell, height, float(wall.Cells.Height()) * Cell},
              .At = _grid.MiddleOf(wall.Cells) + Vec3{0, height / 2, 0},
              .Paint = _theme.Rock,
              .Bevel = 0,
              .Shade = 0});
    EachFace(wall, [&](BlockCell cell, int side) {
      const BlockCell out = BlockGrid::Sides[side];
      // The ledge follows the floor in front of it, which may be lower than the wall's foot. Where
      // both are level, the extra 0.02 lifts it over the top of the rock.
      const float top = _grid.HeightOf(cell + out) + _theme.FoundationHeight + 0.02f;
      const Vec3 at = _grid.MiddleOf(RectInt{{cell.X, cell.Z}, {cell.X + 1, cell.Z + 1}});
      // The 0.24 is twice the 0.12 by which a ledge stands out, so the ledges of two faces close
      // the corner where they meet. Of its width of 0.4, the other 0.28 is inside the wall.
      mesh.Add({.Size = {out.X ? ledge : Cell + 0.24f, top, out.X ? Cell + 0.24f : ledge},
                .At = at + Vec3{float(out.X), 0, float(out.Z)} * (Cell / 2 + shows - ledge / 2) + Vec3{0, top / 2, 0},
                .Paint = _theme.Foundation,
                .Bevel = 0.04f});
    });
  }
  return mesh.Take();
}

// The sides of a wall's cells that one sees from the room.
void BlockBaker::EachFace(const BlockGrid::WallPiece& wall, FunctionRef<void(BlockCell cell, int side)> visit) const {
  for (int x = wall.Cells.Min.X; x < wall.Cells.Max.X; ++x)
    for (int z = wall.Cells.Min.Y; z < wall.Cells.Max.Y; ++z)
      for (int side = 0; side < 4; ++side) {
        const BlockCell before = BlockCell{x, z} + BlockGrid::Sides[side];
        // A blank is neither wall nor room, so the back of a wall that looks onto one gets no
        // ledge and no facing.
        if (!_grid.IsWall(before) && _grid.At(before) != ' ') visit({x, z}, side);
      }
}

Record BlockBaker::WallMesh(const BlockGrid::WallPiece& wall) const {
  const RectInt& cells = wall.Cells;
  MeshText mesh(fmt::format("{}-wall-{}-{}", _plan.Name, cells.Min.X, cells.Min.Y));
  // Sideways the mesh is centred on the wall, since Block places it at the middle of the wall's
  // cells. Its heights still count from 0 of the room.
  const Vec3 middle = _grid.MiddleOf(cells);
  const float width = float(cells.Width()) * Cell, depth = float(cells.Height()) * Cell;
  const float height = wall.Foot + (wall.IsInner ? _theme.InnerHeight : _theme.WallHeight), foot = wall.Foot + _theme.FoundationHeight;
  mesh.Add({.Size = {width, height - foot, depth}, .At = {0, (height + foot) / 2, 0}, .Paint = _theme.Wall, .Bevel = 0, .Shade = 0.45f});
  // Lies 0.012 above the box, because two surfaces at the same height would flicker.
  mesh.Add({.Form = MeshForm::Plane, .Size = {width, 1, depth}, .At = {0, height + 0.012f, 0}, .Paint = _theme.Rock, .Shade = 0});
  // Inner walls end here, without facings or jambs.
  if (wall.IsInner) return mesh.Take();
  EachFace(wall, [&](BlockCell cell, int side) {
    const BlockCell out = BlockGrid::Sides[side], before = cell + out;
    // The salts 1 to 4 let each side of a cell draw for itself, apart from the 0 that the floor
    // tiles use. Sides that look onto an opening draw from the jambs.
    auto* facing = Choose(_grid.IsOpening(before) ? _theme.Jambs : _theme.Facings, cell, side + 1);
    const Vec3 at = _grid.MiddleOf(RectInt{{cell.X, cell.Z}, {cell.X + 1, cell.Z + 1}}) - middle;
    // The facing stands on the floor before the wall, whatever the wall's own foot is. Nothing is
    // added if the theme has no pieces to choose from.
    if (facing) mesh.AddAll(facing->Parts, at + Vec3{float(out.X) * Cell / 2, _grid.HeightOf(before), float(out.Z) * Cell / 2}, {side});
  });
  return mesh.Take();
}

Record BlockBaker::SceneFor(int turn, std::vector<std::string>& problems) const {
  const std::string name = _plan.CopyName(turn);
  Record scene;
  scene["$type"] = "Scene";
  scene["$name"] = SceneOf(name);
  Record::List roots{Block(turn)};
  PieceGuids guids(name, problems);
  // Each piece is a root beside the block and not a child of it, and like the block it starts
  // inactive.
  auto add = [&](Record piece) {
    piece["active"] = false;
    guids.GiveTo(piece);
    roots.push_back(std::move(piece));
  };
  _grid.Each([&](BlockCell cell) {
    const char letter = _grid.At(cell);
    // An opening may be a letter too. TemplateFor makes a connector of it, and looking it up as a
    // mark would report it as unknown.
    if (!std::isalpha(letter) || _grid.IsOpening(cell)) return;
    const Name known(std::string_view(&letter, 1));
    // The plan's marks come before those of the theme, so a room can give a letter its own
    // meaning.
    const PlanMark* mark = _plan.Marks.Find(known);
    if (!mark) mark = _theme.Marks.Find(known);
    // A mark without a template is known but places nothing. With one, a plan can also switch off
    // a letter of its theme.
    if (mark && !mark->Template.empty())
      add(MarkAt(cell, *mark, turn));
    else if (!mark)
      problems.push_back(fmt::format("{}: {} has the unknown mark '{}'", _plan.File, _plan.Name, letter));
  });
  for (int i = 0; i < int(_plan.Objects.size()); ++i) add(ObjectAt(_plan.Objects[size_t(i)], i, turn));
  scene["roots"] = std::move(roots);
  return scene;
}

// The root that holds the scene together: ground, walls, and what shows or hides them.
Record BlockBaker::Block(int turn) const {
  Record block;
  block["name"] = _plan.CopyName(turn);
  block["active"] = false;
  Record head = PartOf("DungeonBlockScene");
  head["scopeStateGuids"] = true;
  block["components"] = Record::List{head, HiderOf(turn), PartOf("DungeonNeighbourHider"), PartOf("NavSurface")};

  const BlockTurn turned{turn};
  Record::List children;
  Record floor = Child("floor", {}, turned.Degrees());
  floor["components"] = Record::List{MeshShown(_plan.Name + "-floor", _theme.Material)};
  children.push_back(floor);
  Record foundation = Child("foundation", {}, turned.Degrees());
  foundation["components"] = Record::List{MeshShown(_plan.Name + "-foundation", _theme.Material), PartOf("DungeonWallFoundation")};
  children.push_back(foundation);
  AddGround(children, turn);
  for (size_t i = 0; i < _walls.size(); ++i) {
    const RectInt& cells = _walls[i].Cells;
    // Needs both turns: the position moves the wall around the middle of the room, and the
    // rotation turns its mesh, which was made unturned.
    Record wall = Child(fmt::format("wall-{}", i), turned * _grid.MiddleOf(cells), turned.Degrees());
    Record shown = MeshShown(fmt::format("{}-wall-{}-{}", _plan.Name, cells.Min.X, cells.Min.Y), _theme.Material);
    shown["lightmapIndex"] = 0.;
    const float height = _walls[i].Foot + (_walls[i].IsInner ? _theme.InnerHeight : _theme.WallHeight);
    // The collider goes down to the pit's depth, so there is no way through below a wall beside a
    // pit. With a height of 4 and a depth of 3 it is 7 tall with its centre at 0.5, and so reaches
    // from -3 to 4.
    const float below = _theme.PitDepth;
    wall["components"] = Record::List{
        shown, BoxOf({float(cells.Width()) * Cell, height + below, float(cells.Height()) * Cell}, {0, (height - below) / 2, 0})};
    children.push_back(wall);
  }
  block["children"] = std::move(children);
  return block;
}

void BlockBaker::AddGround(Record::List& children, int turn) const {
  constexpr float thick = 0.5f;
  const BlockTurn turned{turn};
  // Grounds, ramps and pits share one count: after two grounds and a ramp, the first pit is
  // "pit-3".
  int number = 0;
  auto add = [&](Record ground, Record::List components) {
    ground["components"] = std::move(components);
    children.push_back(std::move(ground));
  };
  // The box hangs half its thickness below the ground's height, so that its top is the surface to
  // walk on.
  for (auto& [cells, height] : _grid.Grounds())
    add(Child(fmt::format("ground-{}", number++), turned * (_grid.MiddleOf(cells) + Vec3{0, height, 0}), turned.Degrees()),
        {BoxOf({float(cells.Width()) * Cell, thick, float(cells.Height()) * Cell}, {0, -thick / 2, 0})});
  _grid.Each([&](BlockCell cell) {
    if (!_grid.IsRamp(cell)) return;
    const BlockCell up = _grid.UpwardsOf(cell);
    // The ramp is the long side of a triangle with a cell and a level as the other two: with a
    // cell of 4 and a level of 3 it is 5 long and rises by about 36.9 degrees.
    const float slope = std::atan2(_theme.LevelHeight, Cell), length = std::hypot(_theme.LevelHeight, Cell);
    // Placed at the middle of the slope, half a level up. The box's centre is lowered along its
    // own tilted axis, which keeps its top face on the slope.
    Record ramp = Child(fmt::format("ground-{}", number++), turned * (_grid.MiddleOf(cell) + Vec3{0, _theme.LevelHeight / 2, 0}));
    // The factor turns radians into degrees. An upward direction along +Z gives 0 and one along +X
    // gives 90, before the turn of the room is added.
    const float facing = std::atan2(float(up.X), float(up.Z)) * 57.29578f + turned.Degrees();
    ramp["rotation"] = ListOf({-slope * 57.29578f, facing, 0});
    add(std::move(ramp), {BoxOf({Cell, thick, length}, {0, -thick / 2, 0})});
  });
  for (const RectInt& cells : _grid.Cover([&](BlockCell cell) { return _grid.IsPit(cell); })) {
    Record deadly = BoxOf({float(cells.Width()) * Cell, 1, float(cells.Height()) * Cell});
    deadly["isTrigger"] = true;
    // The trigger is 1 tall and has its centre 1 above the pit's depth: with a depth of 3 it
    // reaches from -2.5 to -1.5, well below the floor at 0.
    add(Child(fmt::format("pit-{}", number++), turned * (_grid.MiddleOf(cells) - Vec3{0, _theme.PitDepth - 1, 0}), turned.Degrees()),
        {deadly, PartOf("KillTrigger")});
  }
}

Record BlockBaker::HiderOf(int turn) const {
  Record hider = PartOf("DungeonBlockWallHider");
  std::map<BlockGrid::WallPiece::Side, Record::List> faces;
  Record::List renderers;
  for (size_t i = 0; i < _walls.size(); ++i) {
    // Walls without sides aren't listed, so a place in renderers is not always the index of the
    // wall.
    if (_walls[i].Sides.empty()) continue;
    // The size before the push is the place this wall is about to get. If wall 0 has no sides and
    // wall 1 has, the faces hold 0, which stands for "#wall-1".
    for (auto& side : _walls[i].Sides) faces[side].push_back(double(renderers.size()));
    renderers.push_back(fmt::format("#wall-{}", i));
  }
  Record::List list;
  for (auto& [side, hidden] : faces) {
    Record face;
    face["box"] = double(side.Box);
    // Directions are stored for the turned copy, so they turn with the room, unlike the numbers of
    // the boxes and renderers.
    face["outward"] = ListOf(BlockTurn{turn} * Normalized(Vec3{float(side.Outward.X), 0, float(side.Outward.Z)}));
    face["renderers"] = hidden;
    list.push_back(face);
  }
  hider["renderers"] = std::move(renderers);
  hider["faces"] = std::move(list);
  return hider;
}

Record BlockBaker::MarkAt(BlockCell cell, const PlanMark& mark, int turn) const {
  const BlockTurn turned{turn};
  Vec3 at = _grid.MiddleOf(cell);
  float facing = mark.Turn;
  // A negative FromWall leaves the piece in the middle of its cell. Otherwise it moves to the
  // first wall in the order of Sides, and a cell in a corner uses only that one. Without a wall
  // beside it, it stays in the middle too.
  if (mark.FromWall >= 0)
    for (int side = 0; side < 4; ++side)
      if (const BlockCell wall = BlockGrid::Sides[side]; _grid.IsWall(cell + wall)) {
        // FromWall counts from the face of the wall: 0 puts the piece on the edge of the cell, and
        // half a cell leaves it in the middle.
        at = at + Vec3{float(wall.X), 0, float(wall.Z)} * (Cell / 2 - mark.FromWall);
        // The quarter turns point at the wall, and the 180 makes the piece look away from it into
        // the room. The mark's own turn comes on top.
        facing += float(side) * 90 + 180;
        break;
      }
  // The offset turns with the piece, so it means the same beside any wall.
  at = at + Quat::Euler(0, facing, 0) * mark.Offset;
  // The id tells the row as the plan does, from the top, while Z counts from the bottom: in a room
  // 10 deep, Z 9 is row 0. The turn isn't part of it, so a piece has the same id in each copy.
  Record piece = Child(fmt::format("{}-{}-{}", _grid.At(cell), cell.X, _grid.Depth() - 1 - cell.Z), turned * at,
                       std::fmod(facing + turned.Degrees(), 360.f));
  piece["template"] = mark.Template;
  // At 1 or more the piece always stays and needs no roll.
  if (mark.Keep < 1) {
    Record roll = PartOf("DungeonDeactivateProbability");
    roll["probability"] = Tidy(mark.Keep);
    piece["components"] = Record::List{roll};
  }
  return piece;
}

// An ordinary record of a scene that also tells its cell: column and row of the plan, from 0.
Record BlockBaker::ObjectAt(const JsonNode& object, int index, int turn) const {
  const BlockTurn turned{turn};
  Record piece = Record::From(object);
  std::vector<float> cell{0, 0}, offset{0, 0, 0}, rotation{0, 0, 0};
  DataReader reader(_plan.File);
  reader.Read(cell, object["cell"]);
  if (object["position"]) reader.Read(offset, object["position"]);
  if (object["rotation"]) reader.Read(rotation, object["rotation"]);
  // The lists in the plan may have another length. Resizing fills them up with zeros and makes the
  // indexes below valid.
  cell.resize(2);
  offset.resize(3);
  rotation.resize(3);
  // A cell may be a fraction, such as 2.5 for a place between two cells. The nearest whole cell
  // gives the floor's height: 2.4 takes cell 2, and 2.5 takes cell 3. The row is flipped, as plans
  // count it from the top.
  const BlockCell ground{int(std::floor(cell[0] + 0.5f)), _grid.Depth() - 1 - int(std::floor(cell[1] + 0.5f))};
  // Counts from the middle of the room to the middle of the cell: in a room 10 wide, column 0 is
  // at -4.5 cells and column 9 at 4.5. The offset is added before the turn, so it follows the axes
  // of the unturned plan.
  const Vec3 at = {(cell[0] + 0.5f - float(_grid.Width()) / 2) * Cell + offset[0], _grid.HeightOf(ground) + offset[1],
                   (float(_grid.Depth()) / 2 - cell[1] - 0.5f) * Cell + offset[2]};
  piece.Remove("cell");
  // The index is the object's place in the plan, so putting another object before one without an
  // id changes that id.
  if (!piece.Find("id")) piece["id"] = fmt::format("object-{}", index);
  piece["position"] = ListOf(turned * at);
  piece["rotation"] = ListOf({rotation[0], std::fmod(rotation[1] + turned.Degrees(), 360.f), rotation[2]});
  return piece;
}

Bounds BlockBaker::BoundsOf(const RectInt& cells) const {
  constexpr float below = 1;
  const Vec3 middle = _grid.MiddleOf(cells), half{float(cells.Width()) * Cell / 2, 0, float(cells.Height()) * Cell / 2};
  // Reaches from 1 below height 0 to a wall's height above the highest floor of the whole room, so
  // boxes of one room share bottom and top even where their own floors differ.
  return {middle - half - Vec3{0, below, 0}, middle + half + Vec3{0, _grid.HighestFloor() + _theme.WallHeight, 0}};
}

std::string BlockBaker::MapGridFor(int turn) const {
  // An odd number of quarter turns swaps the sides: a room 6 wide and 4 deep gives a grid 4 wide
  // and 6 deep.
  const bool isAcross = turn % 2;
  const int width = isAcross ? _grid.Depth() : _grid.Width(), depth = isAcross ? _grid.Width() : _grid.Depth();
  std::vector<bool> cells(size_t(width) * size_t(depth));
  _grid.Each([&](BlockCell cell) {
    if (!_grid.IsFloor(cell)) return;
    // Turns the middle of the cell, which stays half a cell away from each edge, so small rounding
    // errors can't move it into the next cell.
    const Vec3 at = BlockTurn{turn} * _grid.MiddleOf(cell);
    const int x = int(std::floor(at.X / Cell + float(width) / 2)), z = int(std::floor(at.Z / Cell + float(depth) / 2));
    cells[size_t(z) * size_t(width) + size_t(x)] = true;
  });
  return MapShapeGrid(-float(width) / 2 * Cell, -float(depth) / 2 * Cell, Cell, width, depth, std::move(cells)).Encode();
}

BlockMetadata BlockBaker::MetadataFor(int turn) const {
  const BlockTurn turned{turn};
  const std::string name = _plan.CopyName(turn);
  // The GUIDs come from the names, so they stay the same from bake to bake, and renaming a room
  // changes them.
  BlockMetadata block{.PrefabGuid = Guid::FromText(name).ToString(),
                      .SceneGuid = Guid::FromText(SceneOf(name)).ToString(),
                      .Name = name,
                      .Family = _plan.Family.empty() ? _plan.Theme : _plan.Family,
                      .Role = _plan.Role,
                      .Passage = _plan.Passage,
                      .IsCap = _plan.IsCap,
                      .BeastDen = _plan.IsBeastDen,
                      .EndChallenge = _plan.Challenge,
                      .ChallengeBudgetSeconds = _plan.ChallengeBudgetSeconds,
                      .HasBlockScene = true,
                      .HasNavMesh = true};
  for (auto& opening : _grid.Openings()) {
    // TemplateFor goes through the same openings in the same order, so connector 2 here is the
    // child "connector-2" there.
    const int index = int(block.Connectors.size());
    block.Connectors.push_back({Millimetres(turned * opening.Middle), turned * opening.Facing, opening.Flags, index, index});
  }
  auto add = [&](std::vector<LayoutBox>& boxes, const RectInt& cells) {
    const Bounds box = turned * BoundsOf(cells);
    boxes.push_back({Millimetres(box.Min), Millimetres(box.Max)});
  };
  for (const RectInt& cells : _grid.Boxes()) add(block.Boxes, cells);
  for (const RectInt& cells : _grid.Spacers()) add(block.SpacerBoxes, cells);
  return block;
}

Record BlockBaker::TemplateFor(int turn, const Record& metadata) const {
  const std::string name = _plan.CopyName(turn);
  const BlockTurn turned{turn};
  Record made;
  made["$type"] = "Template";
  made["$name"] = name;
  Record& root = made["root"];
  root["name"] = name;

  Record block = PartOf("DungeonBlock");
  block["scene"] = SceneOf(name);
  Record known = PartOf("DungeonBlockMetadata");
  for (auto& [field, value] : Record(metadata).All()) known[field] = value;
  Record shape = PartOf("DungeonBlockMapShape");
  shape["grid"] = MapGridFor(turn);
  Record::List components{block, known, shape};
  if (_plan.IsCap) components.push_back(PartOf("DungeonBlockCap"));
  if (_plan.IsBeastDen) components.push_back(PartOf("DungeonBeastDen"));
  root["components"] = std::move(components);

  Record::List children;
  for (auto& opening : _grid.Openings()) {
    Record connector = PartOf("Connector");
    connector["types"] = EnumName(opening.Flags);
    // The children so far are all connectors, so their number is the index of this one. Other
    // children have to be added after this loop.
    Record child = Child(fmt::format("connector-{}", children.size()), turned * opening.Middle, float(turned * opening.Facing) * 90);
    child["components"] = Record::List{connector};
    children.push_back(child);
  }
  auto addBox = [&](std::string_view id, const RectInt& cells, std::string_view part) {
    // The bounds are turned already, so the child gets a centre and a size but no rotation.
    const Bounds box = turned * BoundsOf(cells);
    // Goes on counting after the connectors: with two of them, the first box is "box-2".
    Record& child = children.emplace_back(Child(fmt::format("{}-{}", id, children.size()), box.Center()));
    Record trigger = BoxOf(box.Size());
    trigger["isTrigger"] = true;
    child["layer"] = "DungeonBlockCollider";
    child["components"] = Record::List{trigger, PartOf(part)};
  };
  for (const RectInt& cells : _grid.Boxes()) addBox("box", cells, "DungeonBlockCollider");
  for (const RectInt& cells : _grid.Spacers()) addBox("spacer", cells, "DungeonBlockSpacer");
  // Only a start room brings the air of its theme, and only if the theme names a template for it.
  if (_plan.Role == BlockRole::Start && !_theme.Air.empty()) {
    Record air = Child("air", {});
    air["template"] = _theme.Air;
    children.push_back(air);
  }
  root["children"] = std::move(children);
  return made;
}
