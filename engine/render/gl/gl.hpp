// OpenGL ES 3.0, or 3.3 on the desktop. Only this folder knows it.
#pragma once
#include <epoxy/gl.h>

#include <ranges>
#include <span>
#include <utility>

#include "engine/render/card_memory.hpp"

enum class GlKind { Buffer, VertexArray, Texture, Framebuffer, Renderbuffer, Query };

// An object of the driver; it is made when it is first used.
template <GlKind Kind> class GlObject {
 public:
  CardMemory Size;  // textures and buffers say it when they get their memory

  GlObject() = default;
  GlObject(GlObject&& other) noexcept : Size(std::move(other.Size)), _id(std::exchange(other._id, 0)) {}
  GlObject& operator=(GlObject&& other) noexcept {
    std::swap(Size, other.Size);
    std::swap(_id, other._id);
    return *this;
  }
  ~GlObject() {
    if (!_id) return;
    if constexpr (Kind == GlKind::Buffer) glDeleteBuffers(1, &_id);
    if constexpr (Kind == GlKind::VertexArray) glDeleteVertexArrays(1, &_id);
    if constexpr (Kind == GlKind::Texture) glDeleteTextures(1, &_id);
    if constexpr (Kind == GlKind::Framebuffer) glDeleteFramebuffers(1, &_id);
    if constexpr (Kind == GlKind::Renderbuffer) glDeleteRenderbuffers(1, &_id);
    if constexpr (Kind == GlKind::Query) glDeleteQueries(1, &_id);
  }
  operator GLuint() {
    if (_id) return _id;
    if constexpr (Kind == GlKind::Buffer) glGenBuffers(1, &_id);
    if constexpr (Kind == GlKind::VertexArray) glGenVertexArrays(1, &_id);
    if constexpr (Kind == GlKind::Texture) glGenTextures(1, &_id);
    if constexpr (Kind == GlKind::Framebuffer) glGenFramebuffers(1, &_id);
    if constexpr (Kind == GlKind::Renderbuffer) glGenRenderbuffers(1, &_id);
    if constexpr (Kind == GlKind::Query) glGenQueries(1, &_id);
    return _id;
  }

 private:
  GLuint _id = 0;
};
using GlBuffer = GlObject<GlKind::Buffer>;
using GlVertexArray = GlObject<GlKind::VertexArray>;
using GlTexture = GlObject<GlKind::Texture>;
using GlFramebuffer = GlObject<GlKind::Framebuffer>;
using GlRenderbuffer = GlObject<GlKind::Renderbuffer>;
using GlQuery = GlObject<GlKind::Query>;

// To fill or set up a texture: on a unit that no shader reads, so that nothing else loses its place.
inline void BindForChange(GLuint texture) {
  glActiveTexture(GL_TEXTURE15);
  glBindTexture(GL_TEXTURE_2D, texture);
}

// Binds the buffer there, and gives it new room with these contents; any, if there are none.
inline void FillBuffer(GLenum target, GlBuffer& buffer, GLenum use, size_t bytes, const void* contents) {
  glBindBuffer(target, buffer);
  glBufferData(target, GLsizeiptr(bytes), contents, use);
  buffer.Size = {CardUse::Buffers, bytes};
}
void FillBuffer(GLenum target, GlBuffer& buffer, GLenum use, const std::ranges::contiguous_range auto& contents) {
  FillBuffer(target, buffer, use, std::span(contents).size_bytes(), std::data(contents));
}

inline const void* GlOffset(size_t bytes) { return reinterpret_cast<const void*>(bytes); }

struct GlFormat {
  GLint Count;
  GLenum Type = GL_FLOAT;
  GLboolean IsShare = GL_FALSE;  // whole numbers stand for 0 to 1, or -1 to 1 if they have a sign
};

// The bound layout reads this attribute from the bound buffer, which is full of such vertices.
template <class Vertex> void PointAt(GLuint attribute, GlFormat format, size_t offset) {
  glEnableVertexAttribArray(attribute);
  glVertexAttribPointer(attribute, format.Count, format.Type, format.IsShare, sizeof(Vertex), GlOffset(offset));
}
