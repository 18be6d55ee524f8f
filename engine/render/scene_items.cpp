/*
 * Turns renderers into draw items, kept in flat lists that Begin() empties for a new view. Meshes
 * come in through AddMesh() and generated triangles through a Stream, and both end in the private
 * Add(). That reads _isSeen and _shadows, which must already fit the renderer being collected, and
 * notes the item's index in the lists of visible things and of casters. Bones, vertices and
 * indices of all renderers share one array of each kind, so items refer to them by offsets.
 */
#include "engine/render/scene_items.hpp"

#include "engine/render/mesh.hpp"
#include "engine/render/shader.hpp"
#include "engine/render/sorting_group.hpp"

void SceneItems::Begin(const CameraView& view) {
  _eye = view.Eye;
  // The rows of the view matrix's rotation are the camera's axes in world space, so no inverse is
  // needed.
  auto row = [&](int i) {
    auto& c = view.View.Columns;
    return Vec3{(&c[0].X)[i], (&c[1].X)[i], (&c[2].X)[i]};
  };
  _forward = row(2);
  _up = row(1);
  _items.clear();
  _inGroups.clear();
  _visible.clear();
  for (auto& casters : _casters) casters.clear();
  _bones.clear();
  _vertices.clear();
  _indices.clear();
}

void SceneItems::Add(const Renderer& from, DrawItem item, int slot, Vec3 place) {
  item.Owner = &from;
  item.Overrides = from.OverridesFor(slot);
  item.RenderingLayers = from.RenderingLayers;
  item.Layer = uint8_t(from.Object().Layer());
  item.Order = int16_t(from.SortingOrder);
  item.ReceivesShadows = from.ReceivesShadows;
  item.Distance = DistanceOf(place);
  // Blended things are sorted by order and distance, so here a group's values replace the item's
  // own. This has to come before the push_back below, as JoinGroup() takes _items.size() for the
  // item's index.
  if (item.Look->DrawnAt() >= DrawQueue::FirstBlended) JoinGroup(from, item);
  auto index = uint32_t(_items.size());
  if (_isSeen) _visible.push_back(index);
  // With _shadows = 5, for example, the item goes into the lists of maps 0 and 2.
  for (size_t i = 0; i < ShadowMaps; ++i)
    if (_shadows >> i & 1) _casters[i].push_back(index);
  _items.push_back(item);
}

void SceneItems::JoinGroup(const Renderer& from, DrawItem& item) {
  const SortingGroup* group = SortingGroup::Of(from);
  if (!group) return;
  // Saves the item's own order and distance before the next lines overwrite them. They can still
  // sort the items within one group.
  _inGroups.push_back({uint32_t(_items.size()), group->Number(), item.Order, item.Distance});
  item.Order = int16_t(group->SortingOrder);
  item.Distance = DistanceOf(group->Tf().Position());
}

void SceneItems::AddMesh(const Renderer& from, const Mesh& mesh, const Mat4& toWorld, Pose pose) {
  auto& materials = from.Materials();
  const Vec4& at = toWorld.Columns[3];
  size_t count = std::max(mesh.SubMeshes.size(), materials.size());
  // Further materials are drawn over the last sub-mesh. That needs equal depths, so all materials have to use the
  // mesh's own vertices, not those that are cached for motionless meshes (DrawItem::Still).
  if (materials.size() > mesh.SubMeshes.size()) pose.Still = 0;
  for (size_t i = 0; i < count; ++i) {
    // With 2 sub-meshes and 3 materials, i = 2 picks sub-mesh 1 again.
    auto& part = mesh.SubMeshes[std::min(i, mesh.SubMeshes.size() - 1)];
    const Material* look = i < materials.size() ? materials[i].Get() : nullptr;
    if (!look && i < materials.size()) continue;  // an empty slot hides its sub-mesh
    // If there are some materials but too few, the remaining sub-meshes are not drawn. The default
    // material is for renderers without any slots.
    if (!look && !materials.empty()) continue;
    if (part.Count == 0) continue;
    // Comes after the tests for empty slots, so that a covering material doesn't reveal hidden
    // sub-meshes.
    if (from.Covering()) look = from.Covering();
    Add(from,
        {.Shape = &mesh,
         .Look = look ? look : Material::Default().Get(),
         .ToWorld = &toWorld,
         .FirstIndex = part.First,
         .IndexCount = part.Count,
         .RoughCount = part.Rough ? part.Rough : part.Count,
         .FirstBone = pose.FirstBone,
         .Still = pose.Still},
        int(i), {at.X, at.Y, at.Z});
  }
}

uint32_t SceneItems::AddBones(std::span<const Mat4> toWorld) {
  auto first = uint32_t(_bones.size());
  _bones.insert(_bones.end(), toWorld.begin(), toWorld.end());
  return first;
}

SceneItems::Stream::Stream(SceneItems& items, const Renderer& from, int slot)
    : _items(items),
      _from(from),
      _slot(slot),
      _firstVertex(uint32_t(items._vertices.size())),
      _firstIndex(uint32_t(items._indices.size())) {}

uint32_t SceneItems::Stream::Add(const StreamVertex& vertex) {
  _items._vertices.push_back(vertex);
  // If the stream began at vertex 100, its first vertex gets index 0. AddTriangle() adds the 100
  // again.
  return uint32_t(_items._vertices.size()) - 1 - _firstVertex;
}

void SceneItems::Stream::AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
  for (uint32_t index : {a, b, c}) _items._indices.push_back(_firstVertex + index);
}

void SceneItems::Stream::AddQuad(const StreamVertex& a, const StreamVertex& b, const StreamVertex& c,
                                 const StreamVertex& d) {
  uint32_t first = Add(a);
  Add(b);
  Add(c);
  Add(d);
  // The corners must go around the edge in order, since both triangles share the diagonal from a
  // to c.
  AddTriangle(first, first + 1, first + 2);
  AddTriangle(first, first + 2, first + 3);
}

// The spans point into the shared vectors, whose memory may move when anything more is added.
SceneItems::Stream::Room SceneItems::Stream::Add(size_t vertices, size_t indices) {
  const size_t firstVertex = _items._vertices.size(), firstIndex = _items._indices.size();
  _items._vertices.resize(firstVertex + vertices);
  _items._indices.resize(firstIndex + indices);
  return {std::span(_items._vertices).subspan(firstVertex), std::span(_items._indices).subspan(firstIndex),
          uint32_t(firstVertex)};
}

// Takes all indices from the stream's start to the end of the shared list, so streams must be
// filled one after another, not in turns. Without triangles or a material, no item is added.
SceneItems::Stream::~Stream() {
  auto count = uint32_t(_items._indices.size()) - _firstIndex;
  auto& materials = _from.Materials();
  const Material* look = size_t(_slot) < materials.size() ? materials[size_t(_slot)].Get() : nullptr;
  if (count == 0 || !look) return;
  // Static because the item keeps a pointer to it beyond this call.
  static const Mat4 world;
  Vec3 middle;  // a stream is sorted by its first triangle
  for (uint32_t i = 0; i < 3; ++i) middle += _items._vertices[_items._indices[_firstIndex + i]].Position / 3;
  DrawItem item{.Look = look, .ToWorld = &world, .FirstIndex = _firstIndex, .IndexCount = count};
  uint32_t shadows = std::exchange(_items._shadows, 0);  // streams cast no shadows
  _items.Add(_from, item, _slot, middle);
  // Restored for meshes that the same renderer adds after this stream.
  _items._shadows = shadows;
}
