// Caches the vertices of motionless meshes in world space, so that one call can draw any number of them. The index list
// for these calls is rebuilt for each view.
#pragma once
#include <unordered_map>

#include "engine/render/camera_view.hpp"
#include "engine/render/gl/gl.hpp"

class GlStills {
 public:
  void Begin(std::span<const DrawItem> items);  // empties the index list, and caches the vertices of new items

  uint32_t IndexCount() const { return uint32_t(_indices.size()); }
  void Add(const DrawItem& item, bool roughly);  // to the index list; `roughly`: only what shadows need
  void FillIndices();                            // uploads the index list, after the last Add()

  GLuint Layout() { return _layout; }

 private:
  struct Vertex {
    Vec3 Position;
    uint32_t Normal;  // ten bits for each axis
    Vec2 Uv;
    Color32 Color;
  };
  void PlaceNew(std::span<const DrawItem> items);
  void Renew(uint32_t room);
  static void Copy(const DrawItem& item, Vertex* to);

  GlVertexArray _layout;
  GlBuffer _vertexBuffer, _indexBuffer;
  std::unordered_map<uint32_t, uint32_t> _firstVertex;  // by DrawItem::Still
  uint32_t _room = 0, _used = 0;                        // numbers of vertices
  std::vector<uint32_t> _indices;
};
