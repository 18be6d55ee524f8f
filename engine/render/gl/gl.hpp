// OpenGL ES 3.0 or, where that is missing, OpenGL 3.3. Only this folder calls it.
#pragma once
#include <epoxy/gl.h>

#include <ranges>
#include <span>
#include <utility>

#include "engine/render/card_memory.hpp"

enum class GlKind { Buffer, VertexArray, Texture, Framebuffer, Renderbuffer, Query };

// An OpenGL object. It is created when it is first used, and deleted by the destructor.
template <GlKind Kind> class GlObject {
 public:
  CardMemory Size;  // set when the object gets its memory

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

// Binds a texture to fill or set it up, on a unit that no shader reads, so that no other texture loses its unit.
inline void BindForChange(GLuint texture) {
  glActiveTexture(GL_TEXTURE15);
  glBindTexture(GL_TEXTURE_2D, texture);
}

// Binds the buffer to the target, and gives it new memory with these contents, or with undefined ones if they are null.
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
  GLboolean IsShare = GL_FALSE;  // integers stand for 0 to 1, or for -1 to 1 if they are signed
};

// Lets the bound vertex array read this attribute from the bound buffer, which holds vertices of this type.
template <class Vertex> void PointAt(GLuint attribute, GlFormat format, size_t offset) {
  glEnableVertexAttribArray(attribute);
  glVertexAttribPointer(attribute, format.Count, format.Type, format.IsShare, sizeof(Vertex), GlOffset(offset));
}
