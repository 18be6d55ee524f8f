#include "engine/render/gl/gl_canvas.hpp"

#include "engine/render/gl/gl_scene.hpp"
#include "engine/render/sprite_mask.hpp"

static const Material& Plain(Name shader) {
  static auto& ui = *new Ptr<Material>(Material::Create("ui", "ui"));
  static auto& copy = *new Ptr<Material>(Material::Create("copy", "copy"));
  return shader == "ui" ? *ui : *copy;
}

void GlCanvas::Draw(const CanvasView& canvas, const PropertySet& globals) {
  if (canvas.Indices.empty()) return;
  const auto calls = _calls.Of(canvas);
  auto fill = [](GLenum target, GLuint buffer, const auto& data) {
    glBindBuffer(target, buffer);
    glBufferData(target, GLsizeiptr(data.size_bytes()), data.data(), GL_STREAM_DRAW);
  };
  glBindVertexArray(_layout);
  fill(GL_ELEMENT_ARRAY_BUFFER, _indices, canvas.Indices);
  for (GLuint where : {GlAttribute::Position, GlAttribute::Uv, GlAttribute::Color, GlAttribute::Picture})
    glEnableVertexAttribArray(where);
  fill(GL_ARRAY_BUFFER, _pictures, _calls.Pictures());
  glVertexAttribIPointer(GlAttribute::Picture, 1, GL_UNSIGNED_BYTE, 1, nullptr);
  fill(GL_ARRAY_BUFFER, _vertices, canvas.Vertices);
  constexpr GLsizei Stride = sizeof(UiVertex);
  glVertexAttribPointer(GlAttribute::Position, 3, GL_FLOAT, GL_FALSE, Stride, GlOffset(offsetof(UiVertex, Position)));
  glVertexAttribPointer(GlAttribute::Uv, 2, GL_FLOAT, GL_FALSE, Stride, GlOffset(offsetof(UiVertex, Uv)));
  glVertexAttribPointer(GlAttribute::Color, 4, GL_UNSIGNED_BYTE, GL_TRUE, Stride, GlOffset(offsetof(UiVertex, Tint)));

  for (const CanvasCall& call : calls) {
    const UiBatch& batch = *call.First;
    const Material& look = batch.Look ? *batch.Look : Plain("ui");
    const uint32_t variant =
        (SpriteMask::Cuts(&look.Values) ? ShaderVariant::Masked : 0) | (call.Pictures[1] ? ShaderVariant::Pictures : 0);
    auto& program = _programs.Get(look.Info().File, 0, variant);
    program.Use();
    program.Apply(look, nullptr, &globals, _mirrors);
    ShaderPass pass = look.Info().Passes[0];
    if (canvas.BehindThings) pass.Depth = DepthTest::Nearer;
    GlScene::SetPass(pass);
    for (size_t i = 0; i < call.Pictures.size() && call.Pictures[i]; ++i)
      program.Show(_mirrors.Of(call.Pictures[i]), i);
    static constexpr float Far = 1e7f;  // what has no end, in numbers that shaders can reckon with
    auto bounded = [](float value) { return std::clamp(value, -Far, Far); };
    auto steepness = [](float width) { return 1 / std::max(width, 1e-4f); };
    glUniform4f(program.Find("uClip"), bounded(batch.Clip.Min.X), bounded(batch.Clip.Min.Y), bounded(batch.Clip.Max.X),
                bounded(batch.Clip.Max.Y));
    glUniform4f(program.Find("uSoftness"), steepness(batch.Softness.X), steepness(batch.Softness.Y),
                steepness(batch.Softness.Z), steepness(batch.Softness.W));
    glUniformMatrix4fv(program.Find("uCanvasToClip"), 1, GL_FALSE, &canvas.ToClip.Columns[0].X);
    glDrawElements(GL_TRIANGLES, GLsizei(call.IndexCount), GL_UNSIGNED_INT,
                   GlOffset(batch.FirstIndex * sizeof(uint32_t)));
  }
  glBindVertexArray(0);
}

void GlCanvas::Copy(GLuint picture, const Material* through, const PropertySet& globals) {
  const Material& look = through ? *through : Plain("copy");
  auto& program = _programs.Get(look.Info().File, 0, 0);
  program.Use();
  program.Apply(look, nullptr, &globals, _mirrors);
  GlScene::SetPass(look.Info().Passes[0]);
  program.Show(picture);
  glBindVertexArray(_nothing);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}
