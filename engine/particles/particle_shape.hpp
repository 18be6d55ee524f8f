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
  float Radius = 1;     // of an edge half of its length
  float Thickness = 1;  // the share of the radius, from outside, in which they begin; 0: on the rim or surface
  float Arc = 360;      // about z, in degrees
  float Angle = 25;     // how far a cone opens to each side

  // In the space of the system. A surface is taken where it is.
  Vec3 Position, Rotation, Scale = Vec3::One;

  Ref<Renderer> Source;  // of the surface

  void Describe(Fields& f);
};

struct ParticleStart {
  Vec3 Position, Direction;
};

// Draws starts out of one system's shape.
class ParticleStarts {
 public:
  ParticleStart Draw(const ParticleShape& shape, QuickRandom& random) const;  // in the system's space

  // In the world. None while there is no mesh.
  std::optional<ParticleStart> DrawOnSurface(const ParticleShape& shape, QuickRandom& random);

 private:
  void Measure(const Mesh& mesh);
  std::vector<float> _areas;  // of all triangles up to each one, so that large ones get more
  uint64_t _mesh = 0;         // of which they are
  uint32_t _version = 0;
};
