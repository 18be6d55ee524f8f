/*
 * Builds simple bodies into the lists of one mesh. Their corners go through Vertex, which applies
 * the current Place, Tint, Bone and Shade, and Face then joins them into triangles, sorted by
 * sub-mesh and by whether shadows need them. The mesh gets its indices and sub-meshes in Finish,
 * which must therefore come last. Sphere, Capsule and Cylinder are profiles that Lathe turns;
 * Ground and Sea share one grid.
 */
#include "engine/render/mesh_builder.hpp"

#include "engine/render/palette.hpp"
#include "engine/render/value_noise.hpp"

uint32_t MeshBuilder::Vertex(Vec3 position, Vec3 normal, Vec2 uv) {
  // A body without height counts as its own upper end, so Shade doesn't darken it.
  float height = _high > _low ? Clamp01((position.Y - _low) / (_high - _low)) : 1;
  Color32 color = Tint;
  // Shade fades with the square of the distance from the top. With Shade 0.5, alpha is 127 at the
  // lower end, 223 halfway up and 255 at the top. The alpha of Tint is dropped.
  color.A = uint8_t(255 * (1 - Shade * (1 - height) * (1 - height)));
  return PlacedVertex(Place.Point(position), Normalized(Place.Direction(normal)), color, Bone, uv);
}

uint32_t MeshBuilder::PlacedVertex(Vec3 position, Vec3 normal, Color32 color, int bone, Vec2 uv) {
  _mesh.Positions.push_back(position);
  _mesh.Normals.push_back(normal);
  _mesh.Colors.push_back(color);
  // The list starts with the first vertex that has coordinates; those before it are filled up with
  // zeros, so that it stays as long as Positions. If the fourth vertex is the first with any,
  // three are filled in and its own follows.
  if (uv != Vec2() && _mesh.Uvs.empty()) _mesh.Uvs.resize(_mesh.Positions.size() - 1);
  if (uv != Vec2() || !_mesh.Uvs.empty()) _mesh.Uvs.push_back(uv);
  // The same for the bones. The default Skin follows bone 0 with full weight, which is right for
  // the vertices before. A mesh that uses bone 0 alone stays without skins.
  if (bone != 0 && _mesh.Skins.empty()) _mesh.Skins.resize(_mesh.Positions.size() - 1);
  if (bone != 0 || !_mesh.Skins.empty()) _mesh.Skins.push_back({{uint8_t(bone)}, {255}});
  return uint32_t(_mesh.Positions.size() - 1);
}

void MeshBuilder::Face(uint32_t a, uint32_t b, uint32_t c) {
  auto& p = _mesh.Positions;
  Vec3 side = Cross(p[b] - p[a], p[c] - p[a]);
  if (LengthSquared(side) < 1e-14f) return;  // round bodies have empty triangles at their tips
  // The corners may come in either order: the triangle is turned to the side to which its normals
  // point. So the vertices need their outward normals before they are joined.
  if (Dot(side, _mesh.Normals[a] + _mesh.Normals[b] + _mesh.Normals[c]) < 0) std::swap(b, c);
  // Skipped numbers leave empty entries, which Finish() writes as empty sub-meshes, so that the
  // later ones keep their places.
  if (int(_faces.size()) <= SubMesh) _faces.resize(size_t(SubMesh) + 1);
  auto& faces = _faces[size_t(SubMesh)];
  auto& indices = _isFine ? faces.Fine : faces.Rough;
  indices.insert(indices.end(), {a, b, c});
}

void MeshBuilder::Finish() {
  for (auto& faces : _faces) {
    auto& all = _mesh.Indices;
    auto first = uint32_t(all.size());
    // The rough faces come first, because a shadow draws a sub-mesh from its start. With 36 rough
    // and 12 fine indices, Count is 48 and Rough is 36.
    all.insert(all.end(), faces.Rough.begin(), faces.Rough.end());
    all.insert(all.end(), faces.Fine.begin(), faces.Fine.end());
    _mesh.SubMeshes.push_back({first, uint32_t(all.size()) - first, uint32_t(faces.Rough.size())});
  }
  auto fit = [](auto&... lists) { (lists.shrink_to_fit(), ...); };  // most meshes stay for good
  fit(_mesh.Positions, _mesh.Normals, _mesh.Uvs, _mesh.Colors, _mesh.Skins, _mesh.Indices);
  _mesh.Changed();
}

void MeshBuilder::Add(const MeshPart& part) {
  // The rim comes first, since the nested call overwrites Place, Tint, Bone and SubMesh. The part
  // that RimOfMark() returns must have no rim itself, or this would never end.
  if (part.Rim > 0) Add(part.RimOfMark());
  Place = Mat4::Placed(part.At, part.Turn);
  Tint = Palette::Of(part.Paint);
  Bone = part.Bone;
  SubMesh = part.SubMesh;
  AddForm(part);
}

void MeshBuilder::AddForm(const MeshPart& part) {
  Shade = part.Shade;
  switch (part.Form) {
    case MeshForm::Box: Box(part.Size, part.Bevel, part.Top); return;
    case MeshForm::Cylinder: Cylinder(part.Size, part.Top.X, part.Sides, part.Bevel); return;
    case MeshForm::Sphere: Sphere(part.Size, part.Sides); return;
    case MeshForm::Capsule: Capsule(part.Size.X, part.Size.Y, part.Sides); return;
    // The profile sets the extent along x, and this ratio stretches it along z. The lower limit
    // keeps a width of 0 from dividing by zero.
    case MeshForm::Lathe: Lathe(part.Profile, part.Sides, part.Size.Z / std::max(part.Size.X, 1e-4f)); return;
    case MeshForm::Plane: Plane({part.Size.X, part.Size.Z}); return;
    case MeshForm::Ground:
      // The ground's vertices are moved by Place, so the part's position is passed on to read the
      // land's height where they end up.
      Ground(_mesh.Land, {part.Size.X, part.Size.Z}, part.Sides, part.Spread, {part.At.X, part.At.Z});
      return;
    case MeshForm::Sea: Sea(_mesh.Land, {part.Size.X, part.Size.Z}, part.Sides, part.Spread); return;
  }
}

// The six sides stop short of the edges. Narrow faces close the gaps and blend the normals, so that edges catch the
// light as if they were rounded.
void MeshBuilder::Box(Vec3 size, float bevel, Vec2 top) {
  Vec3 half = size * 0.5f;
  BeginBody(-half.Y, half.Y);
  // At most a quarter of the shortest edge, so that at least half of each side stays flat.
  bevel = std::min({bevel, half.X * 0.5f, half.Y * 0.5f, half.Z * 0.5f});
  // Reads the three coordinates as an array, which relies on X, Y and Z lying next to each other
  // in Vec3.
  const float* extent = &half.X;
  uint32_t corners[3][2][2][2];  // by axis of the face, and by the signs of the corner in x, y, z
  for (int axis = 0; axis < 3; ++axis)
    for (int x = 0; x < 2; ++x)
      for (int y = 0; y < 2; ++y)
        for (int z = 0; z < 2; ++z) {
          int signs[3]{x, y, z};
          float at[3], normal[3]{};
          for (int i = 0; i < 3; ++i) {
            float side = signs[i] ? 1.f : -1.f;
            // Each corner of the box has three vertices, one for each side that meets there. In a
            // cube of size 1 with bevel 0.1, the one of the x side is at (0.5, 0.4, 0.4).
            at[i] = side * (extent[i] - (i == axis ? 0 : bevel));
            if (i == axis) normal[i] = side;
          }
          float up = (at[1] + half.Y) / std::max(size.Y, 1e-4f);
          // The body narrows from its full width at the bottom to the share in top at the upper
          // end.
          Vec3 place{at[0] * LerpUnclamped(1, top.X, up), at[1], at[2] * LerpUnclamped(1, top.Y, up)};
          // The normals of leaning sides point up or down a little.
          Vec3 lean{normal[0],
                    normal[1] + std::abs(normal[0]) * half.X * (1 - top.X) / std::max(size.Y, 1e-4f) +
                        std::abs(normal[2]) * half.Z * (1 - top.Y) / std::max(size.Y, 1e-4f),
                    normal[2]};
          Vec2 uv{axis == 0 ? float(z) : float(x), axis == 1 ? float(z) : float(y)};
          corners[axis][x][y][z] = Vertex(place, lean, uv);
        }
  // The corners must go around the rectangle, in either direction, since Face() picks the winding.
  auto quad = [&](uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
    Face(a, b, c);
    Face(a, c, d);
  };
  auto& [xs, ys, zs] = corners;
  for (int i = 0; i < 2; ++i) {
    quad(xs[i][0][0], xs[i][0][1], xs[i][1][1], xs[i][1][0]);
    quad(ys[0][i][0], ys[0][i][1], ys[1][i][1], ys[1][i][0]);
    quad(zs[0][0][i], zs[0][1][i], zs[1][1][i], zs[1][0][i]);
  }
  if (bevel <= 0) return;
  _isFine = bevel < 0.08f;  // shadows don't need narrow bevels; without wider ones, sunlight would get through
  for (int i = 0; i < 2; ++i)
    for (int j = 0; j < 2; ++j) {
      // These three quads close the edges along z, y and x, four of each; the triangles below
      // close the eight corners.
      quad(xs[i][j][0], xs[i][j][1], ys[i][j][1], ys[i][j][0]);
      quad(xs[i][0][j], xs[i][1][j], zs[i][1][j], zs[i][0][j]);
      quad(ys[0][i][j], ys[1][i][j], zs[1][i][j], zs[0][i][j]);
      for (int k = 0; k < 2; ++k) Face(xs[i][j][k], ys[i][j][k], zs[i][j][k]);
    }
  // Otherwise the faces of the next body would be left out of shadows too.
  _isFine = false;
}

void MeshBuilder::Lathe(std::span<const Vec2> profile, int sides, float depth) {
  if (profile.size() < 2) return;
  sides = std::max(sides, 3);
  BeginBody(profile.front().Y, profile.back().Y);
  auto slope = [&](size_t i) {  // the outward normal of the piece between the points i and i + 1
    Vec2 way = profile[i + 1] - profile[i];
    // A piece that leads straight up, (0, 1), gets (1, 0), which points away from the axis. This
    // is why the profile must start at its lowest point.
    return Normalized(Vec2{way.Y, -way.X});
  };
  auto ring = [&](Vec2 point, Vec2 normal) {
    uint32_t first = uint32_t(_mesh.Positions.size());
    // One vertex more than there are sides: the last lies on the first, but has 1 instead of 0 as
    // its texture coordinate, so that the picture closes. It also lets the faces use k + 1 without
    // wrapping around.
    for (int i = 0; i <= sides; ++i) {
      float share = float(i) / float(sides), angle = share * 2 * Pi, x = std::sin(angle), z = std::cos(angle);
      // Where the place is multiplied by depth, the normal is divided by it, to stay upright on
      // the stretched surface. So depth must not be 0.
      Vertex({x * point.X, point.Y, z * point.X * depth}, {x * normal.X, normal.Y, z * normal.X / depth},
             {share, point.Y});
    }
    return first;
  };
  uint32_t below = ring(profile[0], slope(0));
  for (size_t i = 0; i + 1 < profile.size(); ++i) {
    Vec2 here = slope(i), next = i + 2 < profile.size() ? slope(i + 1) : here;
    // A smooth corner has one ring with the mean normal, which both pieces share. A sharp one gets
    // a second ring in the same place, with the normal of the next piece.
    bool smooth = Dot(here, next) > 0.75f;
    uint32_t above = ring(profile[i + 1], smooth ? Normalized(here + next) : here);
    for (uint32_t k = 0; k < uint32_t(sides); ++k) {
      Face(below + k, above + k, above + k + 1);
      Face(below + k, above + k + 1, below + k + 1);
    }
    below = smooth || i + 2 >= profile.size() ? above : ring(profile[i + 1], next);
  }
}

void MeshBuilder::Sphere(Vec3 size, int sides) {
  // Half as many rings as sides make the steps equal in both directions. A round ball with 8 sides
  // turns by 45 degrees per ring, which Lathe leaves sharp; with 10 sides it is 36 degrees and
  // smooth.
  int rings = std::max(sides / 2, 2);
  std::vector<Vec2> profile;
  for (int i = 0; i <= rings; ++i) {
    float angle = (float(i) / float(rings) - 0.5f) * Pi;
    profile.push_back({std::cos(angle) * size.X / 2, std::sin(angle) * size.Y / 2});
  }
  // The computed cosine isn't exactly 0 at the tips, and Face() should find the triangles there
  // empty.
  profile.front().X = profile.back().X = 0;
  Lathe(profile, sides, size.Z / std::max(size.X, 1e-4f));
}

void MeshBuilder::Capsule(float width, float height, int sides) {
  int rings = std::max(sides / 4, 2);
  float radius = width / 2, middle = std::max(height / 2 - radius, 0.f);
  std::vector<Vec2> profile;
  for (int end = -1; end <= 1; end += 2)
    for (int i = 0; i <= rings; ++i) {
      // The lower half runs from -90 to 0 degrees, the upper from 0 to 90, and middle moves them
      // apart. Width 1 and height 2 give radius 0.5 and middle 0.5, so the tips are at -1 and 1.
      float angle = float(end < 0 ? i - rings : i) / float(rings) * Pi / 2;
      profile.push_back({std::cos(angle) * radius, std::sin(angle) * radius + float(end) * middle});
    }
  profile.front().X = profile.back().X = 0;
  // Without a straight piece, both halves meet in the same point. Kept twice, it would make a
  // piece without length, which has no normal.
  if (middle == 0) profile.erase(profile.begin() + rings);
  Lathe(profile, sides);
}

void MeshBuilder::Cylinder(Vec3 size, float top, int sides, float bevel) {
  float low = size.X / 2, high = low * top, half = size.Y / 2;
  bevel = std::min({bevel, half / 2, low / 2});
  // The profile starts and ends on the axis, which closes both ends. Size (1, 2, 1) with top 1 and
  // bevel 0.1 gives (0, -1), (0.5, -1), (0.5, 0.9), (0.4, 1), (0, 1). With top 0 the side runs
  // straight to the tip.
  std::vector<Vec2> profile{{0, -half}, {low, -half}};
  if (high > 0) {
    if (bevel > 0) {
      profile.push_back({high, half - bevel});
      high = std::max(high - bevel, 0.f);
    }
    profile.push_back({high, half});
  }
  profile.push_back({0, half});
  Lathe(profile, sides, size.Z / std::max(size.X, 1e-4f));
}

void MeshBuilder::Plane(Vec2 size) {
  BeginBody(0, 0);
  uint32_t at[4];
  for (int i = 0; i < 4; ++i) {
    // The lowest bit of i chooses the side in x, the next one that in z.
    Vec2 uv{float(i & 1), float(i >> 1)};
    at[i] = Vertex({(uv.X - 0.5f) * size.X, 0, (uv.Y - 0.5f) * size.Y}, Vec3::Up, uv);
  }
  Face(at[0], at[2], at[3]);
  Face(at[0], at[3], at[1]);
}

void MeshBuilder::Triangle(Vec3 a, Vec3 b, Vec3 c) {
  Vec3 normal = Normalized(Cross(b - a, c - a));
  uint32_t first = Vertex(a, normal);
  Vertex(b, normal);
  Vertex(c, normal);
  Face(first, first + 1, first + 2);
}

void MeshBuilder::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec2 uvMin, Vec2 uvMax) {
  // The first three corners give the normal for all four, so d should lie in their plane.
  Vec3 normal = Normalized(Cross(b - a, c - a));
  uint32_t first = Vertex(a, normal, uvMin);
  Vertex(b, normal, {uvMin.X, uvMax.Y});
  Vertex(c, normal, uvMax);
  Vertex(d, normal, {uvMax.X, uvMin.Y});
  Face(first, first + 1, first + 2);
  Face(first, first + 2, first + 3);
}

namespace {
// Adds a grid over a rectangle around the origin: a vertex at each crossing, and two triangles for each cell.
template <class V> void Grid(Vec2 size, int cells, float spread, MeshBuilder& builder, V vertex) {
  std::vector<uint32_t> made;
  auto at = [&](int line) {
    float share = float(line) / float(cells) * 2 - 1;
    return share * LerpUnclamped(1, share * share, spread * 0.9f) / 2;
  };
  for (int i = 0; i <= cells; ++i)
    for (int k = 0; k <= cells; ++k) made.push_back(vertex(Vec2{at(k), at(i)} * size));
  for (int i = 0; i < cells; ++i)
    for (int k = 0; k < cells; ++k) {
      // The vertices were made row by row, cells + 1 in each, so b is the neighbour of a in the
      // next row.
      size_t a = size_t(i * (cells + 1) + k), b = a + size_t(cells) + 1;
      bool turned = (i + k) % 2;  // the diagonals form diamonds, which hide the grid
      builder.Face(made[a], made[b], made[turned ? b + 1 : a + 1]);
      builder.Face(made[turned ? a : a + 1], made[turned ? b + 1 : b], made[turned ? a + 1 : b + 1]);
    }
}
}  // namespace

void MeshBuilder::Ground(const Terrain& land, Vec2 size, int cells, float spread, Vec2 middle) {
  BeginBody(0, 0);
  const Color meadow = Palette::Of("meadow"), grass = Palette::Of("grass"), earth = Palette::Of("earth"),
              cliff = Palette::Of("cliff");
  const Color sand = Lerp(Palette::Of("sand"), earth, 0.55f);  // darker, or a flat beach would glare in the sun
  Grid(size, cells, spread, *this, [&](Vec2 inGrid) {
    // The land is read at its own coordinates, while the vertex stays relative to the grid,
    // because Place moves it.
    const Vec2 at = middle + inGrid;
    const float height = land.Height(at);
    const Vec3 normal = land.Normal(at);
    float above = height - land.SeaLevel;
    // Each layer covers those before it, so the order matters: cliffs show through sand, and water
    // darkens everything. Sand is full up to 0.7 above the sea and gone at 1.8. Cliff begins where
    // the normal's Y falls below 0.86, a slope of about 31 degrees, and is full at about 44.
    Color color = Lerp(meadow, grass, ValueNoise::Smooth(at * 0.07f, 11) * 1.6f - 0.3f);
    color = Lerp(color, earth, ValueNoise::Smooth(at * 0.16f, 12) * 2.4f - 1.6f);
    color = Lerp(sand, color, (above - 0.7f) / 1.1f);
    color = Lerp(color, cliff, (0.86f - normal.Y) * 7);
    color = Lerp(color, color * Color{0.75f, 0.82f, 0.8f, 1}, -above / 1.5f);  // darker under water
    // Vertex() takes its colour from Tint, so this must be set first for each vertex.
    Tint = color;
    return Vertex({inGrid.X, height, inGrid.Y}, normal, at);
  });
}

void MeshBuilder::Sea(const Terrain& land, Vec2 size, int cells, float spread) {
  BeginBody(0, 0);
  constexpr float DarkFrom = 7;  // metres
  Grid(size, cells, spread, *this, [&](Vec2 at) {
    uint32_t vertex = Vertex({at.X, land.SeaLevel, at.Y}, Vec3::Up, at);
    // Replaces the alpha that Vertex() wrote for Shade by the water's depth: 3.5 metres give 127,
    // 7 or more give 255, and land above the sea gives 0.
    _mesh.Colors[vertex].A = uint8_t(Clamp01((land.SeaLevel - land.Height(at)) / DarkFrom) * 255);
    return vertex;
  });
}
