#include "engine/ui/canvas_drawing.hpp"

#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_mask.hpp"

void CanvasDrawing::MarkOrder(const Transform& what) {
  if (UiCanvas* canvas = UiCanvas::DrawnOn(what)) canvas->Drawing()._orderKnown = canvas->Drawing()._isBuilt = false;
}

void CanvasDrawing::MarkLook(const Transform& what) {
  if (UiCanvas* canvas = UiCanvas::DrawnOn(what)) canvas->Drawing()._isBuilt = false;
}

const std::vector<CanvasDrawing::Item>& CanvasDrawing::Items() {
  if (!std::exchange(_orderKnown, true) || HasDead()) {
    _items.clear();
    _clips.clear();
    _isBuilt = false;
    Gather(_canvas.Tf(), 1, -1);
  }
  return _items;
}

bool CanvasDrawing::HasDead() const {  // that left unnoticed, with a parent that is no rectangle
  return std::ranges::any_of(_items, [](auto& item) { return !item.Graphic; }) ||
         std::ranges::any_of(_clips, [](auto& clip) { return !clip.Mask; });
}

void CanvasDrawing::Gather(const Transform& at, float alpha, int clip) {
  SceneObject& object = at.Object();
  if (!object.ActiveInTree()) return;
  if (&object != &_canvas.Object())
    if (auto inner = object.Find<UiCanvas>(); inner && (!inner->Enabled() || inner->SortsItself())) return;
  if (auto group = object.Find<UiGroup>(); group && group->Enabled())
    alpha = group->IgnoresParents() ? group->Alpha() : alpha * group->Alpha();
  for (Component* component : object.Components())
    if (auto* graphic = component->Running() ? As<UiGraphic>(component) : nullptr)
      _items.push_back({graphic, alpha, clip});
  if (auto mask = object.Find<UiMask>(); mask && mask->Running()) {
    _clips.push_back({mask, clip});
    clip = int(_clips.size()) - 1;
  }
  for (Transform* child : at.Children()) Gather(*child, alpha, clip);
}

bool CanvasDrawing::HasMoved() {
  size_t i = 0;
  bool moved = _places.size() != _items.size() + _clips.size() + 1;
  auto check = [&](const Transform& place) {
    if (moved || _places[i++] == place.Changes()) return;
    moved = true;
  };
  check(_canvas.Tf());
  for (auto& item : _items) check(item.Graphic->Tf());
  for (auto& clip : _clips) check(clip.Mask->Tf());
  return moved;
}

void CanvasDrawing::PlaceClips(const Mat4& toCanvas) {
  for (auto& clip : _clips) {
    clip.Mask->Place(toCanvas, clip.Place, clip.Softness);
    if (clip.Above < 0) continue;
    const Clip& above = _clips[size_t(clip.Above)];  // the tighter edge counts, with its own softness
    auto tighten = [](float& edge, float& softness, float other, float otherSoftness, bool lower) {
      if (lower ? other > edge : other < edge) {
        edge = other;
        softness = otherSoftness;
      }
    };
    tighten(clip.Place.Min.X, clip.Softness.X, above.Place.Min.X, above.Softness.X, true);
    tighten(clip.Place.Min.Y, clip.Softness.Y, above.Place.Min.Y, above.Softness.Y, true);
    tighten(clip.Place.Max.X, clip.Softness.Z, above.Place.Max.X, above.Softness.Z, false);
    tighten(clip.Place.Max.Y, clip.Softness.W, above.Place.Max.Y, above.Softness.W, false);
  }
}

void CanvasDrawing::AddPlaced(std::span<const UiVertex> vertices, const Mat4& place, float alpha) {
  const size_t first = _mesh.Vertices.size();
  _mesh.Vertices.insert(_mesh.Vertices.end(), vertices.begin(), vertices.end());
  const Vec4 x = place.Columns[0], y = place.Columns[1], z = place.Columns[2], origin = place.Columns[3];
  const auto opacity = uint32_t(Clamp01(alpha) * 256 + 0.5f);
  for (UiVertex& vertex : std::span(_mesh.Vertices).subspan(first)) {
    const Vec3 p = vertex.Position;
    vertex.Position = {x.X * p.X + y.X * p.Y + z.X * p.Z + origin.X, x.Y * p.X + y.Y * p.Y + z.Y * p.Z + origin.Y,
                       x.Z * p.X + y.Z * p.Y + z.Z * p.Z + origin.Z};
    vertex.Tint.A = uint8_t(vertex.Tint.A * opacity >> 8);
  }
}

// At once: a large window's mesh has a megabyte or two, and growing into them step by step touches twice as much.
void CanvasDrawing::ReserveMesh() {
  size_t vertices = 0, indices = 0;
  for (auto& item : _items) {
    vertices += item.Graphic->Mesh().Vertices.size();
    indices += item.Graphic->Mesh().Indices.size();
  }
  if (vertices > _mesh.Vertices.capacity()) _mesh.Vertices.reserve(2 * vertices);
  if (indices > _mesh.Indices.capacity()) _mesh.Indices.reserve(2 * indices);
}

void CanvasDrawing::Build() {
  const Mat4 toCanvas = Inverse(_canvas.Tf().ToWorldMatrix());
  _mesh.Clear();
  _batches.clear();
  _pictures.clear();
  _places.clear();
  ReserveMesh();
  PlaceClips(toCanvas);
  int lastClip = -1;
  auto batchFor = [&](const Ptr<Texture>& picture, const Ptr<Material>& look, int clip) -> UiBatch& {
    const bool goesOn = !_batches.empty() && _batches.back().Picture == picture.Get() &&
                        _batches.back().Look == look.Get() && lastClip == clip;
    if (goesOn) return _batches.back();
    UiBatch made{.Picture = picture.Get(), .Look = look.Get(), .FirstIndex = uint32_t(_mesh.Indices.size())};
    if (clip >= 0) {
      made.Clip = _clips[size_t(clip)].Place;
      made.Softness = _clips[size_t(clip)].Softness;
    }
    lastClip = clip;
    _pictures.push_back(picture);
    _batches.push_back(made);
    return _batches.back();
  };

  _places.push_back(_canvas.Tf().Changes());
  for (auto& item : _items) {
    const UiGraphic& graphic = *item.Graphic;
    Mat4 place = graphic.Tf().ToWorldMatrix();
    if (graphic.FitsPixels() && _canvas.Root().Mode() == CanvasMode::Overlay) {
      Vec4& pivot = place.Columns[3];
      pivot.X = std::round(pivot.X);
      pivot.Y = std::round(pivot.Y);
    }
    place = toCanvas * place;
    _places.push_back(graphic.Tf().Changes());
    const UiDrawing& mesh = graphic.Mesh();
    if (mesh.Indices.empty() || item.Alpha <= 0) continue;
    const auto first = uint32_t(_mesh.Vertices.size());
    AddPlaced(mesh.Vertices, place, item.Alpha);
    auto addRun = [&](const Ptr<Texture>& picture, size_t from, size_t to) {
      if (from == to) return;
      batchFor(picture, graphic.Surface(), item.Clip).IndexCount += uint32_t(to - from);
      for (size_t i = from; i < to; ++i) _mesh.Indices.push_back(first + mesh.Indices[i]);
    };
    const auto& runs = mesh.Runs();
    addRun(nullptr, 0, runs.empty() ? mesh.Indices.size() : runs[0].FirstIndex);
    for (size_t i = 0; i < runs.size(); ++i)
      addRun(runs[i].Picture, runs[i].FirstIndex, i + 1 < runs.size() ? runs[i + 1].FirstIndex : mesh.Indices.size());
  }
  for (auto& one : _clips) _places.push_back(one.Mask->Tf().Changes());
}

CanvasView CanvasDrawing::View() {
  Items();
  if (!_isBuilt || HasMoved()) Build();
  _isBuilt = true;
  return {.Vertices = _mesh.Vertices, .Indices = _mesh.Indices, .Batches = _batches};
}
