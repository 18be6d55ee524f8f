// Puts simple bodies together into one mesh.
#pragma once
#include <span>

#include "engine/render/mesh.hpp"

class MeshBuilder {
 public:
  explicit MeshBuilder(Mesh& mesh) : _mesh(mesh) {}  // of an empty mesh

  void Add(const MeshPart& part);
  void AddForm(const MeshPart& part);  // with the place, tint, bone and sub-mesh that the builder has

  // For bodies with a place of their own in the world of the mesh.
  Mat4 Place;
  Color32 Tint{255, 255, 255, 255};
  float Shade = 0;  // how much darker the lower end is
  int Bone = 0, SubMesh = 0;

  void Box(Vec3 size, float bevel = 0, Vec2 top = {1, 1});
  // The profile runs from below to above, as distance from the axis and height. Corners sharper than some 40 degrees
  // stay edges.
  void Lathe(std::span<const Vec2> profile, int sides, float depth = 1);
  void Sphere(Vec3 size, int sides);
  void Capsule(float width, float height, int sides);
  void Cylinder(Vec3 size, float top, int sides, float bevel = 0);
  void Plane(Vec2 size);
  void Ground(const Terrain& land, Vec2 size, int cells, float spread = 0,
              Vec2 middle = {});  // coloured by height and slope
  void Sea(const Terrain& land, Vec2 size, int cells, float spread = 0);
  void Triangle(Vec3 a, Vec3 b, Vec3 c);
  void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec2 uvMin = {0, 0}, Vec2 uvMax = {1, 1});  // clockwise from the lower left

  uint32_t Vertex(Vec3 position, Vec3 normal, Vec2 uv = {});
  uint32_t PlacedVertex(Vec3 position, Vec3 normal, Color32 color, int bone, Vec2 uv = {});  // just as it is given
  void Face(uint32_t a, uint32_t b, uint32_t c);

  void Finish();

 private:
  void BeginBody(float low, float high) {
    _low = low;
    _high = high;
  }
  Mesh& _mesh;
  float _low = 0, _high = 0;  // between which the shade fades, before it is placed
  struct Faces {              // of a sub-mesh
    std::vector<uint32_t> Rough, Fine;
  };
  std::vector<Faces> _faces;
  bool _isFine = false;  // shadows do without what is added now
};
