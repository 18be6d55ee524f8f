#include "engine/render/mesh_part.hpp"

#include "engine/data/fields.hpp"

void MeshPart::Describe(Fields& f) {
  f("form", Form);
  f("size", Size);
  f("at", At);
  f("turn", Turn);
  f("paint", Paint);
  f("top", Top);
  f("bevel", Bevel);
  f("sides", Sides);
  f("spread", Spread);
  f("bone", Bone);
  f("subMesh", SubMesh);
  f("shade", Shade);
  f("profile", Profile);
}
