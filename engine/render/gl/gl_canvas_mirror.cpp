#include "engine/render/gl/gl_canvas_mirror.hpp"

#include "engine/render/gl/gl_mirrors.hpp"

void GlCanvasMirror::Follow(const CanvasView& canvas, CanvasCalls& joiner) {
  glBindVertexArray(_layout);
  const bool isForThisCall = canvas.MirrorId == 0;
  if (isForThisCall || _builtAt != canvas.BuiltAt) Renew(canvas, joiner);
  if (isForThisCall || _copies[_newest].Version != canvas.Version) SendVertices(canvas);
}

void GlCanvasMirror::Renew(const CanvasView& canvas, CanvasCalls& joiner) {
  const auto calls = joiner.Of(canvas);
  _calls.assign(calls.begin(), calls.end());
  _builtAt = canvas.BuiltAt;
  for (Copy& copy : _copies) copy.Version = 0;
  FillBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices, GL_DYNAMIC_DRAW, canvas.Indices);
  FillBuffer(GL_ARRAY_BUFFER, _pictures, GL_DYNAMIC_DRAW, joiner.Pictures());
  glEnableVertexAttribArray(GlAttribute::Picture);
  glVertexAttribIPointer(GlAttribute::Picture, 1, GL_UNSIGNED_BYTE, 1, nullptr);
}

void GlCanvasMirror::SendVertices(const CanvasView& canvas) {
  if (_copies[_newest].Version != 0) _newest = (_newest + 1) % _copies.size();
  Copy& copy = _copies[_newest];
  if (copy.Version == 0) {
    FillBuffer(GL_ARRAY_BUFFER, copy.Vertices, GL_DYNAMIC_DRAW, canvas.Vertices);
  } else {
    glBindBuffer(GL_ARRAY_BUFFER, copy.Vertices);
    SendNewer(canvas, copy.Version);
  }
  copy.Version = canvas.Version;
  PointAt<UiVertex>(GlAttribute::Position, {3}, offsetof(UiVertex, Position));
  PointAt<UiVertex>(GlAttribute::Uv, {2}, offsetof(UiVertex, Uv));
  PointAt<UiVertex>(GlAttribute::Color, {4, GL_UNSIGNED_BYTE, GL_TRUE}, offsetof(UiVertex, Tint));
}

// Sends the pieces that have changed since `version`. Consecutive ones are sent in one call.
void GlCanvasMirror::SendNewer(const CanvasView& canvas, uint32_t version) {
  const auto isNewer = [&](const UiPiece& piece) { return piece.Version > version; };
  for (auto from = canvas.Pieces.begin(), end = canvas.Pieces.end(); from != end;) {
    from = std::find_if(from, end, isNewer);
    if (from == end) return;
    const auto to = std::find_if_not(from, end, isNewer);
    const size_t first = from->FirstVertex, last = to == end ? canvas.Vertices.size() : to->FirstVertex;
    const auto vertices = canvas.Vertices.subspan(first, last - first);
    glBufferSubData(GL_ARRAY_BUFFER, GLintptr(first * sizeof(UiVertex)), GLsizeiptr(vertices.size_bytes()),
                    vertices.data());
    from = to;
  }
}
