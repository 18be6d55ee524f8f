// What stands still, copied to its place in the world: one call draws any number of such shapes, by a list of indices
// that is made anew for each view.
#pragma once
#include <unordered_map>

#include "engine/render/camera_view.hpp"
#include "engine/render/gl/gl.hpp"

class GlStills {
 public:
  void Begin(std::span<const DrawItem> items);  // copies those of them that it doesn't have yet

  uint32_t IndexCount() const { return uint32_t(_indices.size()); }
  void Add(const DrawItem& item, bool roughly);  // to the list of indices
  void FillIndices();                            // when all have been added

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
  uint32_t _room = 0, _used = 0;                        // vertices
  std::vector<uint32_t> _indices;
};
