#include "engine/render/gl/gl_canvas.hpp"

#include "engine/render/gl/gl_scene.hpp"
#include "engine/render/sprite_mask.hpp"

static const Material& Plain(Name shader) {
  static auto& ui = *new Ptr<Material>(Material::Create("ui", "ui"));
  static auto& copy = *new Ptr<Material>(Material::Create("copy", "copy"));
  return shader == "ui" ? *ui : *copy;
}

static void SetMask(const GlProgram& program, const UiBatch& batch) {
  static constexpr float Far = 1e7f;  // stands for infinity, with which shaders can't calculate
  auto bounded = [](float value) { return std::clamp(value, -Far, Far); };
  auto steepness = [](float width) { return 1 / std::max(width, 1e-4f); };
  const Rect& clip = batch.Clip;
  const Vec4& softness = batch.Softness;
  glUniform4f(program.Find("uClip"), bounded(clip.Min.X), bounded(clip.Min.Y), bounded(clip.Max.X),
              bounded(clip.Max.Y));
  glUniform4f(program.Find("uSoftness"), steepness(softness.X), steepness(softness.Y), steepness(softness.Z),
              steepness(softness.W));
}

void GlCanvas::Draw(const CanvasView& canvas, const PropertySet& globals) {
  if (canvas.Indices.empty()) return;
  GlCanvasMirror& mirror = _canvases[canvas.MirrorId];
  mirror.Follow(canvas, _calls);
  for (const CanvasCall& call : mirror.Calls()) {
    const UiBatch& batch = call.First;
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
    SetMask(program, batch);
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
