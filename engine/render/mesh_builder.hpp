// Puts simple bodies together into one mesh.
#pragma once
#include <span>

#include "engine/render/mesh.hpp"

class MeshBuilder {
 public:
  explicit MeshBuilder(Mesh& mesh) : _mesh(mesh) {}  // the mesh must be empty

  void Add(const MeshPart& part);
  void AddForm(const MeshPart& part);  // with the builder's Place, Tint, Bone and SubMesh, not the part's

  // These apply to the bodies that are added next; Add() takes them from its part. Place is in the space of the mesh.
  Mat4 Place;
  Color32 Tint{255, 255, 255, 255};
  float Shade = 0;  // the share of the ambient light that the lower end lacks
  int Bone = 0, SubMesh = 0;

  void Box(Vec3 size, float bevel = 0, Vec2 top = {1, 1});
  // Turns the profile about the y axis. Its points are (distance from the axis, height), the lowest first. Corners
  // that turn by more than about 40 degrees aren't smoothed.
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
  uint32_t PlacedVertex(Vec3 position, Vec3 normal, Color32 color, int bone, Vec2 uv = {});  // adds the vertex as given
  void Face(uint32_t a, uint32_t b, uint32_t c);

  void Finish();

 private:
  void BeginBody(float low, float high) {
    _low = low;
    _high = high;
  }
  Mesh& _mesh;
  float _low = 0, _high = 0;  // the lower and upper end of the current body, between which Shade fades
  struct Faces {              // the indices of a sub-mesh
    std::vector<uint32_t> Rough, Fine;
  };
  std::vector<Faces> _faces;
  bool _isFine = false;  // whether the faces that are added now aren't needed for shadows
};
