// Where particles begin, and in which direction.
#pragma once
#include "engine/core/quick_random.hpp"
#include "engine/render/renderer.hpp"

class Fields;
class Mesh;

// Cones, boxes and edges send their particles along z, spheres and circles outwards.
enum class ParticleShapeKind : uint8_t {
  Point,
  Cone,  // out of a disc in the xy plane
  Sphere,
  Circle,   // in the xy plane
  Box,      // one metre wide
  Edge,     // along x
  Surface,  // of a mesh or skinned renderer, along its normals
};

struct ParticleShape {
  ParticleShapeKind Kind = ParticleShapeKind::Cone;
  float Radius = 1;     // for an edge: half of its length
  float Thickness = 1;  // the share of the radius, from outside, in which they begin; 0: on the rim or surface
  float Arc = 360;      // about z, in degrees
  float Angle = 25;     // how far a cone opens to each side

  // In the object's space. They don't apply to a surface, which is used where it is.
  Vec3 Position, Rotation, Scale = Vec3::One;

  Ref<Renderer> Source;  // of the surface

  void Describe(Fields& f);
};

struct ParticleStart {
  Vec3 Position, Direction;
};

// Picks random starts from one system's shape.
class ParticleStarts {
 public:
  ParticleStart Draw(const ParticleShape& shape, QuickRandom& random) const;  // in the object's space

  // In the world; nullopt if the shape's source has no mesh.
  std::optional<ParticleStart> DrawOnSurface(const ParticleShape& shape, QuickRandom& random);

 private:
  void Measure(const Mesh& mesh);
  std::vector<float> _areas;  // sums of the areas up to each triangle, so that large triangles get more particles
  uint64_t _mesh = 0;         // id of the mesh that _areas belongs to
  uint32_t _version = 0;
};
