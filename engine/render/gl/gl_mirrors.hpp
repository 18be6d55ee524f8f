// The copies that the graphics card keeps of textures and meshes. A copy is updated when its original has changed.
#pragma once
#include <unordered_map>

#include "engine/render/gl/gl.hpp"
#include "engine/render/gl/gl_surface.hpp"
#include "engine/render/mesh.hpp"

struct GlMesh {
  GlVertexArray Layout;
  GlBuffer Vertices, Indices;
  uint32_t Version = 0;
  bool HasSkin = false, HasSmoothSkin = false;
  GLenum IndexType = GL_UNSIGNED_SHORT;
  size_t IndexSize = 2;
};

// Numbers of the vertex attributes, as content/shaders/surface.glsl has them.
namespace GlAttribute {
inline constexpr GLuint Position = 0, Normal = 1, Uv = 2, Color = 3, Bones = 4, Weights = 5, FirstRow = 6, Tint = 9,
                        Extra = 10;
inline constexpr GLuint Picture = 4;  // for canvases; they have no bones, so the number is free
}  // namespace GlAttribute

class GlMirrors {
 public:
  void SkipMips(int count);
  GLuint Of(const Texture* texture);  // a white texture if it is null
  GlSurface& SurfaceOf(const Texture& target, int samples);
  GlMesh& Of(const Mesh& mesh);
  void Forget(uint64_t mirrorId);
  GLuint Noise();  // smooth patterns that repeat, larger ones in red, smaller ones in green

 private:
  struct Picture {
    GlTexture Id;
    uint32_t Version = 0;
    int LastMip = 0;
  };
  void SetLargestMip(const Picture& picture) const;  // the picture has to be bound
  void Upload(Picture& picture, const Texture& texture);
  std::unordered_map<uint64_t, Picture> _pictures;
  std::unordered_map<uint64_t, GlSurface> _surfaces;
  std::unordered_map<uint64_t, GlMesh> _meshes;
  GlTexture _noise;
  bool _hasNoise = false;
  int _skippedMips = 0;
};
