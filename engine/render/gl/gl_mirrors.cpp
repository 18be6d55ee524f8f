#include "engine/render/gl/gl_mirrors.hpp"

#include <bit>
#include <cstring>

#include "engine/render/value_noise.hpp"

namespace {
struct PackedVertex {
  Vec3 Position;
  int8_t Normal[4];
  Vec2 Uv;
  Color32 Color;
  std::array<uint8_t, 4> Bones, Weights;
};

float Clouds(Vec2 at, int cells, uint32_t seed) {
  float sum = 0, weight = 0.5f;
  for (int i = 0; i < 4; ++i, cells *= 2, weight *= 0.5f)
    sum += weight * ValueNoise::Smooth(at * float(cells), seed + uint32_t(i), cells);
  return Clamp01((sum - 0.2f) / 0.55f);
}
}  // namespace

void GlMirrors::SkipMips(int count) {
  if (count == _skippedMips) return;
  _skippedMips = count;
  for (auto& [id, picture] : _pictures) {
    BindForChange(picture.Id);
    SetLargestMip(picture);
  }
}

void GlMirrors::SetLargestMip(const Picture& picture) const {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, std::min(_skippedMips, picture.LastMip));
}

void GlMirrors::Forget(uint64_t mirrorId) {
  _pictures.erase(mirrorId);
  _surfaces.erase(mirrorId);
  _meshes.erase(mirrorId);
}

GlSurface& GlMirrors::SurfaceOf(const Texture& target, int samples) {
  GlSurface& surface = _surfaces[target.MirrorId()];
  surface.Resize(target.Width(), target.Height(), samples, target.Format(), target.HasDepth());
  return surface;
}

GLuint GlMirrors::Of(const Texture* texture) {
  if (!texture || texture->Width() == 0) texture = Texture::White().Get();
  if (texture->IsTarget()) {
    auto surface = _surfaces.find(texture->MirrorId());
    return surface == _surfaces.end() ? Of(nullptr) : surface->second.Picture();
  }
  const auto known = _pictures.find(texture->MirrorId());
  if (known != _pictures.end() && known->second.Version == texture->Version()) return known->second.Id;

  Texture& original = const_cast<Texture&>(*texture);
  if (!original.HasPixels()) original.Want();
  if (!original.IsThere()) return Of(nullptr);  // white until its pixels are there
  Picture& picture = _pictures[texture->MirrorId()];
  Upload(picture, *texture);
  original.GiveAway();
  return picture.Id;
}

void GlMirrors::Upload(Picture& picture, const Texture& texture) {
  picture.Version = texture.Version();
  bool red = texture.Format() == PixelFormat::R8;
  BindForChange(picture.Id);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, red ? GL_R8 : GL_RGBA8, texture.Width(), texture.Height(), 0, red ? GL_RED : GL_RGBA,
               GL_UNSIGNED_BYTE, texture.Pixels().data());
  const size_t bytes = size_t(texture.Width()) * size_t(texture.Height()) * (red ? 1 : 4);
  picture.Id.Size = {CardUse::Textures, texture.Mips ? bytes * 4 / 3 : bytes};
  if (red) {  // white with this alpha, so that one shader serves pictures and letters
    for (GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
  }
  GLint wrap = texture.Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, texture.Smooth ? GL_LINEAR : GL_NEAREST);
  if (texture.Mips) {
    // The smaller mip levels are made from the base level, which must be the new pixels, even if it isn't shown.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, 0);
    glGenerateMipmap(GL_TEXTURE_2D);
    picture.LastMip = int(std::bit_width(uint32_t(std::max(texture.Width(), texture.Height())))) - 1;
  }
  SetLargestMip(picture);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  texture.Mips     ? GL_LINEAR_MIPMAP_LINEAR
                  : texture.Smooth ? GL_LINEAR
                                   : GL_NEAREST);
}

GlMesh& GlMirrors::Of(const Mesh& mesh) {
  GlMesh& mirror = _meshes[mesh.MirrorId()];
  if (mirror.Version == mesh.Version()) return mirror;
  mirror.Version = mesh.Version();
  mirror.HasSkin = !mesh.Skins.empty();
  mirror.HasSmoothSkin = false;
  std::vector<PackedVertex> vertices(mesh.Positions.size());
  for (size_t i = 0; i < vertices.size(); ++i) {
    auto& v = vertices[i];
    v.Position = mesh.Positions[i];
    Vec3 normal = mesh.Normals.empty() ? Vec3::Up : Normalized(mesh.Normals[i]);
    for (int k = 0; k < 3; ++k) v.Normal[k] = int8_t(std::lround((&normal.X)[k] * 127));
    if (!mesh.Uvs.empty()) v.Uv = mesh.Uvs[i];
    if (!mesh.Colors.empty()) v.Color = mesh.Colors[i];
    Mesh::Skin skin = mirror.HasSkin ? mesh.Skins[i] : Mesh::Skin();
    v.Bones = skin.Bones;
    v.Weights = skin.Weights;
    mirror.HasSmoothSkin |= skin.Weights[0] != 255;
  }
  glBindVertexArray(mirror.Layout);
  FillBuffer(GL_ARRAY_BUFFER, mirror.Vertices, GL_STATIC_DRAW, vertices);
  PointAt<PackedVertex>(GlAttribute::Position, {3}, offsetof(PackedVertex, Position));
  PointAt<PackedVertex>(GlAttribute::Normal, {4, GL_BYTE, GL_TRUE}, offsetof(PackedVertex, Normal));
  PointAt<PackedVertex>(GlAttribute::Uv, {2}, offsetof(PackedVertex, Uv));
  PointAt<PackedVertex>(GlAttribute::Color, {4, GL_UNSIGNED_BYTE, GL_TRUE}, offsetof(PackedVertex, Color));
  PointAt<PackedVertex>(GlAttribute::Weights, {4, GL_UNSIGNED_BYTE, GL_TRUE}, offsetof(PackedVertex, Weights));
  glEnableVertexAttribArray(GlAttribute::Bones);
  glVertexAttribIPointer(GlAttribute::Bones, 4, GL_UNSIGNED_BYTE, sizeof(PackedVertex),
                         GlOffset(offsetof(PackedVertex, Bones)));

  bool isLarge = vertices.size() > 0xffff;
  mirror.IndexType = isLarge ? GL_UNSIGNED_INT : GL_UNSIGNED_SHORT;
  mirror.IndexSize = isLarge ? 4 : 2;
  if (isLarge)
    FillBuffer(GL_ELEMENT_ARRAY_BUFFER, mirror.Indices, GL_STATIC_DRAW, mesh.Indices);
  else
    FillBuffer(GL_ELEMENT_ARRAY_BUFFER, mirror.Indices, GL_STATIC_DRAW,
               std::vector<uint16_t>(mesh.Indices.begin(), mesh.Indices.end()));
  glBindVertexArray(0);
  return mirror;
}

GLuint GlMirrors::Noise() {
  constexpr int Size = 256;
  if (std::exchange(_hasNoise, true)) return _noise;
  std::vector<uint8_t> pixels;
  for (int i = 0; i < Size * Size; ++i) {
    Vec2 at{float(i % Size) / Size, float(i / Size) / Size};
    pixels.push_back(uint8_t(Clouds(at, 4, 1) * 255));
    pixels.push_back(uint8_t(Clouds(at, 16, 9) * 255));
  }
  BindForChange(_noise);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RG8, Size, Size, 0, GL_RG, GL_UNSIGNED_BYTE, pixels.data());
  glGenerateMipmap(GL_TEXTURE_2D);
  _noise.Size = {CardUse::Textures, pixels.size() * 4 / 3};
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  return _noise;
}
