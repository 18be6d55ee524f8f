// Collects what one camera sees, and what casts shadows into its view.
#pragma once
#include <vector>

#include "engine/render/camera_view.hpp"
#include "engine/render/frustum.hpp"
#include "engine/render/renderer.hpp"

struct PlaceInGroup {  // an item's own order and distance, since its DrawItem has those of its sorting group
  uint32_t Item, Group;
  int Order;
  float Distance;
};

class SceneItems {
 public:
  // The camera's place and directions, for renderers during their Collect().
  Vec3 Eye() const { return _eye; }
  Vec3 Forward() const { return _forward; }
  Vec3 Up() const { return _up; }

  struct Pose {  // as in DrawItem
    uint32_t FirstBone = DrawItem::NoBones, Still = 0;
  };
  // Adds each sub-mesh with the renderer's material for it; each further material draws the last sub-mesh again. Only
  // pointers to `mesh` and `toWorld` are stored, so both must exist until the camera has been drawn.
  void AddMesh(const Renderer& from, const Mesh& mesh, const Mat4& toWorld, Pose pose);

  // Collects triangles that are generated for this camera. Except in a Room, indices count from the stream's first
  // vertex. The destructor adds all triangles as one item.
  class Stream {
   public:
    Stream(SceneItems& items, const Renderer& from, int slot = 0);
    ~Stream();
    uint32_t Add(const StreamVertex& vertex);  // returns its index
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c);
    void AddQuad(const StreamVertex& a, const StreamVertex& b, const StreamVertex& c, const StreamVertex& d);

    struct Room {  // for many vertices at once; fill it before you add more
      std::span<StreamVertex> Vertices;
      std::span<uint32_t> Indices;
      uint32_t First;  // index of the first new vertex: add it to each index
    };
    Room Add(size_t vertices, size_t indices);

   private:
    SceneItems& _items;
    const Renderer& _from;
    int _slot;
    uint32_t _firstVertex, _firstIndex;
  };

  uint32_t AddBones(std::span<const Mat4> toWorld);  // returns the index of the first

 private:
  friend class CameraDrawing;
  friend class OverlayRenderers;
  friend class RendererList;
  void Begin(const CameraView& view);
  void Add(const Renderer& from, DrawItem item, int slot, Vec3 place);
  void JoinGroup(const Renderer& from, DrawItem& item);
  float DistanceOf(Vec3 place) const { return Dot(place - _eye, _forward); }  // along the direction of view

  Vec3 _eye, _forward, _up;
  bool _isSeen = true;    // whether the view shows the renderer that is collected now
  uint32_t _shadows = 0;  // the shadow maps in which that renderer casts a shadow, one bit for each
  std::vector<DrawItem> _items;
  std::vector<PlaceInGroup> _inGroups;
  std::vector<uint32_t> _visible, _casters[ShadowMaps];
  std::vector<Mat4> _bones;
  std::vector<StreamVertex> _vertices;
  std::vector<uint32_t> _indices;
};
