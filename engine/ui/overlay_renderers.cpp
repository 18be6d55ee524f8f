#include "engine/ui/overlay_renderers.hpp"

#include "engine/camera/camera.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/sprite_mask.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"

namespace {
template <class T> T ValueOf(const DrawItem& item, Name name, T otherwise) {
  if (auto own = item.Overrides ? item.Overrides->Get<T>(name) : std::nullopt) return *own;
  return item.Look->Get<T>(name, otherwise);
}

float FadeOf(const Transform& place) {
  float alpha = 1;
  for (const Transform* at = &place; at; at = at->Parent())
    if (auto group = at->Object().Find<UiGroup>(); group && group->Enabled()) {
      alpha *= group->Alpha();
      if (group->IgnoresParents()) break;
    }
  return alpha;
}

const Material& LookOf(const DrawItem& item) {
  static auto& plain = *new Ptr<Material>(Material::Create("ui", "ui"));
  static auto& light = *new Ptr<Material>(Material::Create("ui-add", "ui-add"));
  static auto& plainMasked = *new Ptr<Material>(plain->Copy());
  static auto& lightMasked = *new Ptr<Material>(light->Copy());
  const bool isLight = item.Look->Info().Passes[0].Mix == Blend::Add;
  if (!SpriteMask::Cuts(item.Overrides)) return isLight ? *light : *plain;
  // Can be shared, since each item is drawn before the next one changes it.
  Material& masked = isLight ? *lightMasked : *plainMasked;
  masked.Values = *item.Overrides;
  return masked;
}

const bool isKnown = [] {
  Renderer::LiesOnOverlay = [](const Transform& place) {
    const UiCanvas* canvas = UiCanvas::Of(place);
    return canvas && canvas->Root().Mode() == CanvasMode::Overlay;
  };
  return true;
}();
}  // namespace

void OverlayRenderers::Add(const SceneItems& items, const DrawItem& item, float alpha, UiMesh& mesh) {
  const Color base = ValueOf(item, "_BaseColor", Color::White), tint = base.WithAlpha(base.A * alpha);
  if (!item.Shape) {
    for (uint32_t i = 0; i < item.IndexCount; ++i) {
      const StreamVertex& from = items._vertices[items._indices[item.FirstIndex + i]];
      mesh.Indices.push_back(uint32_t(mesh.Vertices.size()));
      mesh.Vertices.push_back({from.Position, from.Uv, Color(from.Tint) * tint});
    }
    return;
  }
  const Mesh& shape = *item.Shape;
  for (uint32_t i = 0; i < item.IndexCount; ++i) {
    const uint32_t index = shape.Indices[item.FirstIndex + i];
    const Color own = shape.Colors.empty() ? Color::White : Color(shape.Colors[index]).WithAlpha(1);
    mesh.Indices.push_back(uint32_t(mesh.Vertices.size()));
    mesh.Vertices.push_back(
        {item.ToWorld->Point(shape.Positions[index]), shape.Uvs.empty() ? Vec2{} : shape.Uvs[index], own * tint});
  }
}

void OverlayRenderers::Draw(Renderer& renderer) {
  static SceneItems items;
  static UiMesh mesh;
  const float alpha = FadeOf(renderer.Tf());
  if (alpha <= 0) return;
  items.Begin({.Eye = {0, 0, -1000}});
  Guarded(&renderer, [&] { renderer.Collect(items); });
  for (auto& item : items._items) {
    mesh.Clear();
    Add(items, item, alpha, mesh);
    auto picture = ValueOf(item, "_BaseMap", ValueOf(item, "_MainTex", Ptr<Texture>()));
    const UiBatch batch{.Picture = picture.Get(), .Look = &LookOf(item), .IndexCount = uint32_t(mesh.Indices.size())};
    Render::Port().Draw(CanvasView{.Vertices = mesh.Vertices,
                                   .Indices = mesh.Indices,
                                   .Batches = {&batch, 1},
                                   .ToClip = CanvasView::OverScreen(Screen::Size())});
  }
}
