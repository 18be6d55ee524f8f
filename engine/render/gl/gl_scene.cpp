#include "engine/render/gl/gl_scene.hpp"

#include <algorithm>

#include "engine/render/draw_runs.hpp"
#include "engine/render/sprite_mask.hpp"

namespace {
constexpr int BoneTextureWidth = 768;  // in pixels, three for each bone; the same as in content/shaders/surface.glsl

Vec4 Linear(Color color, float times = 1) {
  return {color.R * color.R * times, color.G * color.G * times, color.B * color.B * times, color.A};
}
Vec4 AsIs(Color color) { return {color.R, color.G, color.B, color.A}; }
Vec4 With(Vec3 v, float w) { return {v.X, v.Y, v.Z, w}; }
Vec4 RowOf(const Mat4& matrix, int row) {
  const auto& c = matrix.Columns;
  return {(&c[0].X)[row], (&c[1].X)[row], (&c[2].X)[row], (&c[3].X)[row]};
}

constexpr int MostLamps = 32;
struct FrameBlock {  // the uniform block in content/shaders/frame.glsl
  Mat4 ToClip, ToSunShadow, ToSkyShadow, ToLampShadow;
  Vec4 Eye, SunDirection, SunPower, SkyLight, GroundLight, Fog, FogColor, Zenith, Horizon, SunGlow;
  Vec4 NearShadow, ShadowPixel, LampShadow, LightCount, LightPlaces[MostLamps], LightPowers[MostLamps],
      LightDirections[MostLamps];
};
constexpr size_t BlockStep = (sizeof(FrameBlock) + 255) / 256 * 256;
constexpr size_t Blocks = 1 + ShadowMaps;  // one for the view, and one for each shadow map

constexpr Name BaseColor = "_BaseColor", BaseMap = "_BaseMap", MainTexture = "_MainTex", InstanceColor = "_Color",
               Smoothness = "_Smoothness", InstanceTiling = "_TilingAndOffset";

const PropertyValue* ValueOf(Name property, const Material& look, const PropertySet* overrides) {
  const PropertyValue* own = overrides ? overrides->Find(property) : nullptr;
  return own ? own : look.Find(property);
}

// The width and height of a shadow map. The maps lie side by side in one texture, as content/shaders/lighting.glsl
// expects.
int PixelsOf(ShadowMap map, const RenderQuality& quality) {
  if (map == ShadowMap::Sky) return quality.SunShadowSize / 4;
  return map == ShadowMap::Lamp ? std::min(quality.OtherShadowSize, quality.SunShadowSize) : quality.SunShadowSize;
}
int WidthOfShadowMaps(const RenderQuality& quality) {
  int width = 0;
  for (size_t i = 0; i < ShadowMaps; ++i) width += PixelsOf(ShadowMap(i), quality);
  return width;
}

bool HasSun(const CameraView& view) { return !view.Lights.empty() && view.Lights[0].Kind == LightKind::Directional; }
std::span<const LightView> LampsOf(const CameraView& view) { return view.Lights.subspan(HasSun(view) ? 1 : 0); }

void AddLamps(std::span<const LightView> lamps, const RenderQuality& quality, FrameBlock& block) {
  const size_t count = std::min(lamps.size(), size_t(MostLamps));
  for (size_t i = 0; i < count; ++i) {
    const LightView& lamp = lamps[i];
    const bool isSpot = lamp.Kind == LightKind::Spot;
    block.LightPlaces[i] = With(lamp.Position, 1 / std::max(lamp.Range, 1e-3f));
    block.LightPowers[i] = With(lamp.Power, isSpot ? lamp.CosOuter : -2);
    block.LightDirections[i] = With(lamp.Direction, isSpot ? 1 / std::max(lamp.CosInner - lamp.CosOuter, 1e-3f) : 1);
  }
  block.LightCount.X = float(count);
  const auto size = float(quality.SunShadowSize);
  block.LampShadow = {lamps.empty() ? 0 : lamps[0].ShadowStrength,
                      float(PixelsOf(ShadowMap::Lamp, quality)) / size, size / float(WidthOfShadowMaps(quality)), 0};
}

FrameBlock BlockOf(const CameraView& view, const RenderQuality& quality) {
  const Atmosphere& air = view.Air;
  const LightView sun = HasSun(view) ? view.Lights[0] : LightView{.Direction = Vec3::Up * -1.f};
  const ShadowView &near = view.Shadow(ShadowMap::Near), &far = view.Shadow(ShadowMap::Far);
  const float closer = near.PixelSize > 0 ? far.PixelSize / near.PixelSize : 1;
  FrameBlock block{
      .ToClip = view.Projection * view.View,
      .ToSunShadow = far.ToClip,
      .ToSkyShadow = view.Shadow(ShadowMap::Sky).ToClip,
      .ToLampShadow = view.Shadow(ShadowMap::Lamp).ToClip,
      .Eye = With(view.Eye, view.Time),
      .SunDirection = With(sun.Direction, sun.ShadowStrength),
      .SunPower = With(sun.Power, 1),
      .SkyLight = Linear(air.SkyLight, air.Ambient),
      .GroundLight = Linear(air.GroundLight, air.Ambient),
      .Fog = {air.Fog.Start, 1 / std::max(air.Fog.End - air.Fog.Start, 1e-3f), air.Fog.Enabled ? 1.f : 0.f, 0},
      .FogColor = AsIs(air.Fog.Tint),
      .Zenith = AsIs(air.Zenith),
      .Horizon = AsIs(air.Horizon),
      .SunGlow = AsIs(air.SunGlow),
      .NearShadow = {closer, near.ToClip.Columns[3].X - far.ToClip.Columns[3].X * closer,
                     near.ToClip.Columns[3].Y - far.ToClip.Columns[3].Y * closer, 0},
      .ShadowPixel = {1.f / float(quality.SunShadowSize), near.PixelSize, far.PixelSize,
                      view.Shadow(ShadowMap::Sky).PixelSize}};
  AddLamps(LampsOf(view), quality, block);
  return block;
}
}  // namespace

void GlScene::SetPass(const ShaderPass& pass) {
  auto flip = [](GLenum what, bool on) {
    if (on)
      glEnable(what);
    else
      glDisable(what);
  };
  flip(GL_BLEND, pass.Mix != Blend::None);
  if (pass.Mix != Blend::None)
    glBlendFuncSeparate(GL_SRC_ALPHA, pass.Mix == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
  flip(GL_CULL_FACE, pass.Shown != Sides::Both);
  glCullFace(pass.Shown == Sides::Back ? GL_FRONT : GL_BACK);
  flip(GL_DEPTH_TEST, pass.Depth != DepthTest::None);
  glDepthFunc(pass.Depth == DepthTest::Farther ? GL_GREATER : GL_LEQUAL);
  glDepthMask(pass.WritesDepth);
}

void GlScene::FillFrame(const CameraView& view, const RenderQuality& quality) {
  FrameBlock block = BlockOf(view, quality);
  _variant = (view.Shadow(ShadowMap::Sky).PixelSize > 0 ? ShaderVariant::Shadows : 0) |
             (HasSun(view) && view.Lights[0].SoftShadows ? ShaderVariant::SoftShadows : 0) |
             (LampsOf(view).empty() ? 0 : ShaderVariant::Lamps);

  std::array<std::byte, BlockStep * Blocks> blocks{};
  std::memcpy(&blocks[0], &block, sizeof block);
  for (size_t i = 0; i < ShadowMaps; ++i) {
    block.ToClip = view.Shadows[i].ToClip;
    std::memcpy(&blocks[BlockStep * (i + 1)], &block, sizeof block);
  }
  FillBuffer(GL_UNIFORM_BUFFER, _frame, GL_STREAM_DRAW, blocks);
}

void GlScene::FillBones(std::span<const Mat4> bones) {
  if (bones.empty()) return;
  constexpr size_t PerRow = BoneTextureWidth / 3;
  int height = int((bones.size() + PerRow - 1) / PerRow);
  static std::vector<Vec4> rows;
  rows.resize(size_t(height) * BoneTextureWidth);
  for (size_t i = 0; i < bones.size(); ++i)
    for (int row = 0; row < 3; ++row) rows[i * 3 + size_t(row)] = RowOf(bones[i], row);
  BindForChange(_bones);
  if (height > _bonesHeight) {
    _bonesHeight = height;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, BoneTextureWidth, height, 0, GL_RGBA, GL_FLOAT, nullptr);
    _bones.Size = {CardUse::Textures, rows.size() * sizeof(Vec4)};
    for (GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, way, GL_NEAREST);
  }
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, BoneTextureWidth, height, GL_RGBA, GL_FLOAT, rows.data());
}

void GlScene::FillStreams(const CameraView& view) {
  glBindVertexArray(_streamLayout);
  FillBuffer(GL_ARRAY_BUFFER, _streamVertices, GL_STREAM_DRAW, view.Vertices);
  PointAt<StreamVertex>(GlAttribute::Position, {3}, offsetof(StreamVertex, Position));
  PointAt<StreamVertex>(GlAttribute::Normal, {4}, offsetof(StreamVertex, Custom));
  PointAt<StreamVertex>(GlAttribute::Uv, {2}, offsetof(StreamVertex, Uv));
  PointAt<StreamVertex>(GlAttribute::Color, {4, GL_UNSIGNED_BYTE, GL_TRUE}, offsetof(StreamVertex, Tint));
  FillBuffer(GL_ELEMENT_ARRAY_BUFFER, _streamIndices, GL_STREAM_DRAW, _streamed);
}

GlScene::Instance GlScene::InstanceOf(const DrawItem& item, const Mat4& place) {
  Instance made;
  for (int row = 0; row < 3; ++row) made.Rows[row] = RowOf(place, row);
  made.Tint = AsIs(As<Color>(ValueOf(BaseColor, *item.Look, item.Overrides)).value_or(Color::White));
  made.Extra = {item.FirstBone == DrawItem::NoBones ? 0.f : float(item.FirstBone), item.ReceivesShadows ? 1.f : 0.f, 0,
                0};
  return made;
}

void GlScene::LineUp(const CameraView& view, std::span<const uint32_t> order, bool forDepth, std::vector<Run>& runs) {
  runs.clear();
  for (uint32_t index : order) {
    const DrawItem& item = view.Items[index];
    if (forDepth && !item.Shape) continue;
    const bool isFirst = runs.empty() || !SharesCall(*runs.back().First, item, forDepth);
    const bool joins = JoinsShapes(item, forDepth);
    if (isFirst)
      runs.push_back({.First = &item,
                      .FirstInstance = uint32_t(_instances.size()),
                      .FirstIndex = joins ? _stills.IndexCount() : uint32_t(_streamed.size())});
    Run& run = runs.back();
    if (joins) {
      _stills.Add(item, forDepth);
      run.IndexCount = _stills.IndexCount() - run.FirstIndex;
    } else if (!item.Shape) {
      const auto own = view.Indices.subspan(item.FirstIndex, item.IndexCount);
      _streamed.insert(_streamed.end(), own.begin(), own.end());
      run.IndexCount += item.IndexCount;
    }
    if (run.IndexCount > 0 && !isFirst) continue;
    ++run.Count;
    _instances.push_back(InstanceOf(item, joins ? Mat4() : *item.ToWorld));
  }
}

void GlScene::Fill(GlBuffer& buffer, const std::vector<Instance>& instances) {
  _placed = &buffer;
  FillBuffer(GL_ARRAY_BUFFER, buffer, GL_STREAM_DRAW, instances);
}

void GlScene::PointAtInstances(size_t first) {
  glBindBuffer(GL_ARRAY_BUFFER, *_placed);
  for (GLuint i = 0; i < 5; ++i) {
    PointAt<Instance>(GlAttribute::FirstRow + i, {4}, first * sizeof(Instance) + i * sizeof(Vec4));
    glVertexAttribDivisor(GlAttribute::FirstRow + i, 1);
  }
}

uint32_t GlScene::VariantOf(const DrawItem& item, const Material& look, const PropertySet* overrides) {
  uint32_t variant = _variant;
  if (item.Shape && item.FirstBone != DrawItem::NoBones) {
    GlMesh& mesh = _mirrors.Of(*item.Shape);
    variant |= (mesh.HasSkin ? ShaderVariant::Skinned : 0) | (mesh.HasSmoothSkin ? ShaderVariant::SmoothSkin : 0);
  }
  for (Name picture : {BaseMap, MainTexture}) {
    auto* texture = std::get_if<Ptr<Texture>>(ValueOf(picture, look, overrides));
    if (texture && *texture) variant |= ShaderVariant::Textured;
  }
  if (As<float>(ValueOf(Smoothness, look, overrides)).value_or(0) > 0) variant |= ShaderVariant::Polished;
  if (SpriteMask::Cuts(overrides)) variant |= ShaderVariant::Masked;
  return variant;
}

void GlScene::DrawRun(const Run& run, const GlProgram& program, bool roughly) {
  program.Use();
  const DrawItem& item = *run.First;
  glFrontFace(IsMirrored(item) ? GL_CCW : GL_CW);
  if (run.IndexCount > 0) {
    glBindVertexArray(item.Shape ? _stills.Layout() : _streamLayout);
    PointAtInstances(run.FirstInstance);
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(run.IndexCount), GL_UNSIGNED_INT,
                            GlOffset(run.FirstIndex * sizeof(uint32_t)), 1);
  } else {
    GlMesh& mesh = _mirrors.Of(*item.Shape);
    glBindVertexArray(mesh.Layout);
    PointAtInstances(run.FirstInstance);
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(roughly ? item.RoughCount : item.IndexCount), mesh.IndexType,
                            GlOffset(item.FirstIndex * mesh.IndexSize), GLsizei(run.Count));
  }
}

void GlScene::DrawShadows(const RenderQuality& quality) {
  const int size = quality.SunShadowSize, width = WidthOfShadowMaps(quality);
  if (size != _shadowSize || width != _shadowWidth) {
    _shadowSize = size;
    _shadowWidth = width;
    _shadows = {};
    _shadowBuffer = {};
    BindForChange(_shadows);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width, size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    _shadows.Size = {CardUse::Surfaces, size_t(width) * size_t(size) * 4};
    for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    for (GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, way, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glBindFramebuffer(GL_FRAMEBUFFER, _shadowBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _shadows, 0);
    GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glReadBuffer(GL_NONE);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, _shadowBuffer);
  SetPass({.Shown = Sides::Both});
  glClear(GL_DEPTH_BUFFER_BIT);
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(0.5f, 1);
  int left = 0;
  for (size_t i = 0; i < ShadowMaps; ++i) {
    const int pixels = PixelsOf(ShadowMap(i), quality);
    glViewport(std::exchange(left, left + pixels), 0, pixels, pixels);
    glBindBufferRange(GL_UNIFORM_BUFFER, 0, _frame, GLintptr(BlockStep * (i + 1)), sizeof(FrameBlock));
    for (auto& run : _casters[i])
      DrawRun(run, _programs.Get("depth", 0, VariantOf(*run.First, *run.First->Look, nullptr)), true);
  }
  glDisable(GL_POLYGON_OFFSET_FILL);
}

void GlScene::DrawSky(const CameraView& view) {
  static auto& look = *new Ptr<Material>(Material::Create("sky", "sky"));
  SetPass(look->Info().Passes[0]);
  auto& program = _programs.Get("sky", 0, _variant);
  program.Use();
  program.Apply(*look, nullptr, view.Globals, _mirrors);
  Mat4 toWorld = Inverse(view.Projection * view.View);
  glUniformMatrix4fv(program.Find("uClipToWorld"), 1, GL_FALSE, &toWorld.Columns[0].X);
  glBindVertexArray(_nothing);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void GlScene::DrawThings(const CameraView& view) {
  bool skyIsDue = view.Clear == CameraClear::Sky;
  for (auto& run : _runs) {
    const Material& look = *run.First->Look;
    if (skyIsDue &&
        look.DrawnAt() >= DrawQueue::FirstBlended) {  // the sky comes after all opaque things, which hide most of it
      DrawSky(view);
      skyIsDue = false;
    }
    auto& info = look.Info();
    auto& program = _programs.Get(info.File, 0, VariantOf(*run.First, look, run.First->Overrides));
    program.Use();
    program.Apply(look, run.First->Overrides, view.Globals, _mirrors);
    SetPass(info.Passes[0]);
    DrawRun(run, program);
  }
  if (skyIsDue) DrawSky(view);
}

void GlScene::DrawInstanced(const CameraView& view) {
  for (auto& item : view.Instanced) {
    _instances.clear();
    auto listed = [&](Name property) {
      const PropertyValue* value = item.Overrides->Find(property);
      return value ? std::get_if<std::vector<Vec4>>(value) : nullptr;
    };
    auto *colors = listed(InstanceColor), *tilings = listed(InstanceTiling);
    DrawItem one{.Shape = item.Shape, .Look = item.Look, .ReceivesShadows = true};
    for (size_t i = 0; i < item.Places.size(); ++i) {
      one.ToWorld = &item.Places[i];
      _instances.push_back(InstanceOf(one, *one.ToWorld));
      if (colors && i < colors->size()) _instances.back().Tint = (*colors)[i];
      _instances.back().Extra = tilings && i < tilings->size() ? (*tilings)[i] : Vec4{1, 1, 0, 0};
    }
    Fill(_extras, _instances);
    auto& part = item.Shape->SubMeshes[item.SubMesh];
    one.FirstIndex = part.First;
    one.IndexCount = part.Count;
    auto& program = _programs.Get(item.Look->Info().File, 0, VariantOf(one, *item.Look, item.Overrides));
    program.Use();
    program.Apply(*item.Look, item.Overrides, view.Globals, _mirrors);
    SetPass(item.Look->Info().Passes[0]);
    DrawRun({&one, 0, uint32_t(_instances.size())}, program);
  }
}

// Visible parts mark the stencil buffer, and hidden parts aren't drawn over the marks: a figure's hidden arm mustn't
// shine through its own chest.
void GlScene::DrawPass(const CameraView& view, const OverridePass& pass, std::span<const uint32_t> order) {
  auto& info = pass.Look->Info();
  if (size_t(pass.ShaderPass) >= info.Passes.size()) return;
  static std::vector<DrawItem> items;
  static std::vector<uint32_t> all;
  items.clear();
  all.clear();
  for (uint32_t index : order) {
    auto& item = view.Items[index];
    if (!item.Shape || !(item.RenderingLayers & pass.RenderingLayers) || !(pass.Layers >> item.Layer & 1) ||
        (pass.Only && pass.Only != item.Owner) ||
        (pass.ExceptAllOf && (item.RenderingLayers & pass.ExceptAllOf) == pass.ExceptAllOf))
      continue;
    all.push_back(uint32_t(items.size()));
    items.push_back(item);
    items.back().Look = pass.Look;
    items.back().Overrides = nullptr;
    // Draw it from the same vertices as before this pass, or the depths would differ slightly.
    if (!JoinsShapes(item, false)) items.back().Still = 0;
  }
  CameraView again = view;
  again.Items = items;
  _instances.clear();
  _stills.Begin(items);
  LineUp(again, all, false, _runs);
  Fill(_extras, _instances);
  _stills.FillIndices();

  const ShaderPass& state = info.Passes[size_t(pass.ShaderPass)];
  bool hidden = state.Depth == DepthTest::Farther;
  SetPass(state);
  glEnable(GL_STENCIL_TEST);
  glStencilFunc(hidden ? GL_NOTEQUAL : GL_ALWAYS, 1, 0xff);
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  for (auto& run : _runs) {
    auto& program = _programs.Get(info.File, pass.ShaderPass, VariantOf(*run.First, *pass.Look, nullptr));
    program.Use();
    program.Apply(*pass.Look, nullptr, view.Globals, _mirrors);
    DrawRun(run, program);
  }
  glDisable(GL_STENCIL_TEST);
}

void GlScene::Draw(const CameraView& view, GlSurface& onto, const RenderQuality& quality) {
  FillFrame(view, quality);
  FillBones(view.Bones);
  _stills.Begin(view.Items);
  _streamed.clear();
  _instances.clear();
  LineUp(view, view.Visible, false, _runs);
  for (size_t i = 0; i < ShadowMaps; ++i) LineUp(view, view.Shadows[i].Casters, true, _casters[i]);
  Fill(_things, _instances);
  _stills.FillIndices();
  FillStreams(view);

  auto bind = [](int unit, GLuint texture) {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, texture);
  };
  bind(GlPrograms::Noise, _mirrors.Noise());
  bind(GlPrograms::Bones, _bones);
  glFrontFace(GL_CW);
  if (_variant & ShaderVariant::Shadows) DrawShadows(quality);
  if (_shadowSize > 0) bind(GlPrograms::Shadows, _shadows);

  onto.BeginDrawing();
  glBindBufferRange(GL_UNIFORM_BUFFER, 0, _frame, 0, sizeof(FrameBlock));
  GLbitfield clear = view.Clear == CameraClear::Nothing ? 0 : GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
  if (view.Clear == CameraClear::Color) clear |= GL_COLOR_BUFFER_BIT;
  glDepthMask(GL_TRUE);
  glClearColor(view.Background.R, view.Background.G, view.Background.B, view.Background.A);
  if (clear) glClear(clear);

  DrawInstanced(view);
  _placed = &_things;
  DrawThings(view);
  for (auto& pass : view.Passes)
    if (pass.Look) DrawPass(view, pass, view.Visible);
  glBindVertexArray(0);
}
