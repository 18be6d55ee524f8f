#include "tools/baking/room_template.hpp"

#include "game/dungeons/logic/map/map_shape.hpp"
#include "tools/baking/scene_records.hpp"

static constexpr float Cell = BlockGrid::CellSize;

static Int3 Millimetres(Vec3 v) {
  return {int(std::lround(v.X * 1000)), int(std::lround(v.Y * 1000)), int(std::lround(v.Z * 1000))};
}

Bounds RoomTemplate::BoundsOf(const RectInt& cells) const {
  constexpr float below = 1;
  const Vec3 middle = _room.Grid.MiddleOf(cells),
             half{float(cells.Width()) * Cell / 2, 0, float(cells.Height()) * Cell / 2};
  return {middle - half - Vec3{0, below, 0},
          middle + half + Vec3{0, _room.Grid.HighestFloor() + _room.Theme.WallHeight, 0}};
}

std::string RoomTemplate::MapGridFor(int turn) const {
  const bool isAcross = turn % 2;
  const int width = isAcross ? _room.Grid.Depth() : _room.Grid.Width(),
            depth = isAcross ? _room.Grid.Width() : _room.Grid.Depth();
  std::vector<bool> cells(size_t(width) * size_t(depth));
  _room.Grid.Each([&](BlockCell cell) {
    if (!_room.Grid.IsFloor(cell)) return;
    const Vec3 at = BlockTurn{turn} * _room.Grid.MiddleOf(cell);
    const int x = int(std::floor(at.X / Cell + float(width) / 2)), z = int(std::floor(at.Z / Cell + float(depth) / 2));
    cells[size_t(z) * size_t(width) + size_t(x)] = true;
  });
  return MapShapeGrid(-float(width) / 2 * Cell, -float(depth) / 2 * Cell, Cell, width, depth, std::move(cells))
      .Encode();
}

BlockMetadata RoomTemplate::MetadataFor(int turn) const {
  const BlockTurn turned{turn};
  const std::string name = _room.Plan.CopyName(turn);
  BlockMetadata block{.PrefabGuid = Guid::FromText(name).ToString(),
                      .SceneGuid = Guid::FromText(BakedRoom::SceneOf(name)).ToString(),
                      .Name = name,
                      .Family = _room.Plan.Family.empty() ? _room.Plan.Theme : _room.Plan.Family,
                      .Role = _room.Plan.Role,
                      .Passage = _room.Plan.Passage,
                      .IsCap = _room.Plan.IsCap,
                      .BeastDen = _room.Plan.IsBeastDen,
                      .EndChallenge = _room.Plan.Challenge,
                      .ChallengeBudgetSeconds = _room.Plan.ChallengeBudgetSeconds,
                      .HasBlockScene = true,
                      .HasNavMesh = true};
  for (auto& opening : _room.Grid.Openings()) {
    const int index = int(block.Connectors.size());
    block.Connectors.push_back(
        {Millimetres(turned * opening.Middle), turned * opening.Facing, opening.Flags, index, index});
  }
  auto add = [&](std::vector<LayoutBox>& boxes, const RectInt& cells) {
    const Bounds box = turned * BoundsOf(cells);
    boxes.push_back({Millimetres(box.Min), Millimetres(box.Max)});
  };
  for (const RectInt& cells : _room.Grid.Boxes()) add(block.Boxes, cells);
  for (const RectInt& cells : _room.Grid.Spacers()) add(block.SpacerBoxes, cells);
  return block;
}

Record RoomTemplate::For(int turn, const Record& metadata) const {
  const std::string name = _room.Plan.CopyName(turn);
  const BlockTurn turned{turn};
  Record made;
  made["$type"] = "Template";
  made["$name"] = name;
  Record& root = made["root"];
  root["name"] = name;

  Record block = PartOf("DungeonBlock");
  block["scene"] = BakedRoom::SceneOf(name);
  if (!_room.Plan.Water.empty()) block["waterScene"] = BakedRoom::WaterSceneOf(name);
  Record::List silent;
  for (size_t box = _room.Grid.Openings().size(); const RectInt& cells : _room.Grid.Boxes()) {
    if (_room.Grid.IsSilent(cells)) silent.push_back(fmt::format("#box-{}", box));
    ++box;
  }
  if (!silent.empty()) block["silentColliders"] = std::move(silent);
  Record known = PartOf("DungeonBlockMetadata");
  for (auto& [field, value] : Record(metadata).All()) known[field] = value;
  Record shape = PartOf("DungeonBlockMapShape");
  shape["grid"] = MapGridFor(turn);
  Record::List components{block, known, shape};
  if (_room.Plan.IsCap) components.push_back(PartOf("DungeonBlockCap"));
  if (_room.Plan.IsBeastDen) components.push_back(PartOf("DungeonBeastDen"));
  root["components"] = std::move(components);

  Record::List children;
  for (auto& opening : _room.Grid.Openings()) {
    Record connector = PartOf("Connector");
    connector["types"] = EnumName(opening.Flags);
    Record child = Child(fmt::format("connector-{}", children.size()), turned * opening.Middle,
                         float(turned * opening.Facing) * 90);
    child["components"] = Record::List{connector};
    children.push_back(child);
  }
  auto addBox = [&](std::string_view id, const RectInt& cells, std::string_view part) {
    const Bounds box = turned * BoundsOf(cells);
    Record& child = children.emplace_back(Child(fmt::format("{}-{}", id, children.size()), box.Center()));
    Record trigger = BoxOf(box.Size());
    trigger["isTrigger"] = true;
    child["layer"] = "DungeonBlockCollider";
    child["components"] = Record::List{trigger, PartOf(part)};
  };
  for (const RectInt& cells : _room.Grid.Boxes()) {
    addBox("box", cells, "DungeonBlockCollider");
    // The map draws a silent box only if the box has a renderer, which needs no mesh.
    if (_room.Grid.IsSilent(cells)) children.back()["components"].Items().push_back(PartOf("MeshRenderer"));
  }
  for (const RectInt& cells : _room.Grid.Spacers()) addBox("spacer", cells, "DungeonBlockSpacer");
  if (_room.Plan.Role == BlockRole::Start && !_room.Theme.Air.empty()) {
    Record air = Child("air", {});
    air["template"] = _room.Theme.Air;
    children.push_back(air);
  }
  root["children"] = std::move(children);
  return made;
}
