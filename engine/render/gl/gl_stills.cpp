/*
 * Keeps world-space vertices of still items in one growing vertex buffer, and builds a list of
 * indices into it for each view. Begin() gives each new Still number a stretch of the buffer and
 * copies its vertices there; Add() then appends an item's indices, shifted to that stretch, and
 * FillIndices() uploads them. They must run in that order, since Add() looks up what Begin()
 * placed. _firstVertex, _used and _room describe the buffer together and have to change together.
 */
#include "engine/render/gl/gl_stills.hpp"

#include <stdexcept>

#include "engine/render/gl/gl_mirrors.hpp"

// Each axis becomes a signed ten-bit integer: 1 gives 511, and -1 gives -511, which the mask cuts
// to 0x201. The top two bits stay 0.
static uint32_t Packed(Vec3 normal) {
  auto bits = [](float share) { return uint32_t(std::lround(share * 511)) & 0x3ff; };
  return bits(normal.X) | bits(normal.Y) << 10 | bits(normal.Z) << 20;
}

void GlStills::Begin(std::span<const DrawItem> items) {
  _indices.clear();
  uint32_t next = _used;
  PlaceNew(items);
  // Renew() discards the contents, so every placement is forgotten first and all items of this
  // view are copied again from 0. With room for 1000, if 1200 are needed in all but 700 by this
  // view, the new room is 1400.
  if (_used > _room) {  // the buffer is full, perhaps of destroyed objects: keep only the vertices for this view
    _firstVertex.clear();
    next = _used = 0;
    PlaceNew(items);
    Renew(std::max(_room, _used * 2));
  }
  // Nothing new to copy; mapping an empty range would be a GL error.
  if (next == _used) return;
  // The graphics card doesn't read this part of the buffer yet, so no synchronisation is needed.
  glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer);
  auto* to = static_cast<Vertex*>(
      glMapBufferRange(GL_ARRAY_BUFFER, GLintptr(next * sizeof(Vertex)), GLsizeiptr((_used - next) * sizeof(Vertex)),
                       GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_INVALIDATE_RANGE_BIT));
  if (!to) throw std::runtime_error("the graphics card has no more memory");
  for (const DrawItem& item : items) {
    // This walks the items in the order PlaceNew() did, so a new mesh starts exactly at `next`.
    // Cached meshes, and further sub-meshes of one just copied, start lower and are skipped.
    if (!item.Still || _firstVertex.at(item.Still) != next) continue;
    Copy(item, to);
    to += item.Shape->Positions.size();
    next += uint32_t(item.Shape->Positions.size());
  }
  glUnmapBuffer(GL_ARRAY_BUFFER);
}

// Reserves room for the vertices of new items. The sub-meshes of one renderer share a copy.
void GlStills::PlaceNew(std::span<const DrawItem> items) {
  for (const DrawItem& item : items)
    if (item.Still && _firstVertex.try_emplace(item.Still, _used).second)
      _used += uint32_t(item.Shape->Positions.size());
}

void GlStills::Renew(uint32_t room) {
  _room = room;
  glBindVertexArray(_layout);
  // The vertex array remembers this binding, so it must be bound first.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indexBuffer);
  FillBuffer(GL_ARRAY_BUFFER, _vertexBuffer, GL_STATIC_DRAW, _room * sizeof(Vertex), nullptr);
  PointAt<Vertex>(GlAttribute::Position, {3}, offsetof(Vertex, Position));
  PointAt<Vertex>(GlAttribute::Normal, {4, GL_INT_2_10_10_10_REV, GL_TRUE}, offsetof(Vertex, Normal));
  PointAt<Vertex>(GlAttribute::Uv, {2}, offsetof(Vertex, Uv));
  PointAt<Vertex>(GlAttribute::Color, {4, GL_UNSIGNED_BYTE, GL_TRUE}, offsetof(Vertex, Color));
  glBindVertexArray(0);
}

void GlStills::Copy(const DrawItem& item, Vertex* to) {
  const Mesh& mesh = *item.Shape;
  const Mat4& place = *item.ToWorld;
  for (size_t i = 0; i < mesh.Positions.size(); ++i) {
    // Normalized again because a scaled matrix changes the length, and Packed() needs axes within
    // -1 to 1.
    const Vec3 normal = mesh.Normals.empty() ? Vec3::Up : Normalized(place.Direction(mesh.Normals[i]));
    to[i] = {.Position = place.Point(mesh.Positions[i]),
             .Normal = Packed(normal),
             .Uv = mesh.Uvs.empty() ? Vec2() : mesh.Uvs[i],
             .Color = mesh.Colors.empty() ? Color32() : mesh.Colors[i]};
  }
}

// The item must have been passed to the latest Begin(), or at() can throw. Mesh index 5 becomes
// 1205 if the mesh starts at vertex 1200.
void GlStills::Add(const DrawItem& item, bool roughly) {
  const uint32_t first = _firstVertex.at(item.Still), count = roughly ? item.RoughCount : item.IndexCount;
  const size_t before = _indices.size();
  _indices.resize(before + count);
  const uint32_t* from = &item.Shape->Indices[item.FirstIndex];
  uint32_t* to = &_indices[before];
  for (uint32_t i = 0; i < count; ++i) to[i] = from[i] + first;
}

void GlStills::FillIndices() {
  glBindVertexArray(0);
  FillBuffer(GL_COPY_WRITE_BUFFER, _indexBuffer, GL_STREAM_DRAW, _indices);
}
