// Collects what one camera sees, and what throws shadows into its view.
#pragma once
#include <vector>

#include "engine/render/camera_view.hpp"
#include "engine/render/frustum.hpp"
#include "engine/render/renderer.hpp"

struct PlaceInGroup {  // of an item that has the order and the distance of its sorting group
  uint32_t Item, Group;
  int Order;
  float Distance;
};

class SceneItems {
 public:
  // For renderers, while they are asked.
  Vec3 Eye() const { return _eye; }
  Vec3 Forward() const { return _forward; }
  Vec3 Up() const { return _up; }

  // Sub-mesh by sub-mesh with the renderer's materials; more materials than sub-meshes draw the last one again. Mesh
  // and matrix must stay where they are until the camera has drawn.
  struct Pose {  // as DrawItem has it
    uint32_t FirstBone = DrawItem::NoBones, Still = 0;
  };
  void AddMesh(const Renderer& from, const Mesh& mesh, const Mat4& toWorld, Pose pose);

  // For shapes that are made for this camera: write vertices and indices (which count from the first new vertex), and
  // all of it becomes one item.
  class Stream {
   public:
    Stream(SceneItems& items, const Renderer& from, int slot = 0);
    ~Stream();
    uint32_t Add(const StreamVertex& vertex);  // its index
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c);
    void AddQuad(const StreamVertex& a, const StreamVertex& b, const StreamVertex& c, const StreamVertex& d);

    struct Room {  // for many at once, to be filled before more is added
      std::span<StreamVertex> Vertices;
      std::span<uint32_t> Indices;
      uint32_t First;  // the indices count from here
    };
    Room Add(size_t vertices, size_t indices);

   private:
    SceneItems& _items;
    const Renderer& _from;
    int _slot;
    uint32_t _firstVertex, _firstIndex;
  };

  uint32_t AddBones(std::span<const Mat4> toWorld);  // the index of the first

 private:
  friend class CameraDrawing;
  friend class OverlayRenderers;
  friend class RendererList;
  void Begin(const CameraView& view);
  void Add(const Renderer& from, DrawItem item, int slot, Vec3 place);
  void JoinGroup(const Renderer& from, DrawItem& item);
  float DistanceOf(Vec3 place) const { return Dot(place - _eye, _forward); }  // from the eye, along its direction

  Vec3 _eye, _forward, _up;
  bool _isSeen = true;    // of the renderer that is asked
  uint32_t _shadows = 0;  // the maps in which it throws one
  std::vector<DrawItem> _items;
  std::vector<PlaceInGroup> _inGroups;
  std::vector<uint32_t> _visible, _casters[ShadowMaps];
  std::vector<Mat4> _bones;
  std::vector<StreamVertex> _vertices;
  std::vector<uint32_t> _indices;
};
