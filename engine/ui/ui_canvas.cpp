#include "engine/ui/ui_canvas.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/layout/layout_pass.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_scaler.hpp"

REGISTER_TYPE(UiCanvas);

namespace {
std::vector<UiCanvas*> running, shown;
bool shownKnown = true;

bool IsHidden(const UiCanvas& canvas) {  // whether a canvas above it is disabled
  for (const Transform* at = canvas.Tf().Parent(); at; at = at->Parent())
    if (auto above = at->Object().Find<UiCanvas>(); above && !above->Enabled()) return true;
  return false;
}
UiCanvas* Above(const UiCanvas& canvas) {
  const Transform* parent = canvas.Tf().Parent();
  return parent ? UiCanvas::Of(*parent) : nullptr;
}
}  // namespace

void UiCanvas::Describe(Fields& f) {
  f("mode", _mode);
  f("order", _order);
  f("sortingLayer", _sortingLayer);
  f("sortsItself", _sortsItself);
  f("catchesHits", _catchesHits);
  f("scale", _scale);
  f("distance", _distance);
}

UiCanvas* UiCanvas::Of(const Transform& what) {
  for (const Transform* at = &what; at; at = at->Parent())
    if (auto canvas = at->Object().Find<UiCanvas>()) return canvas.Get();
  return nullptr;
}

UiCanvas* UiCanvas::DrawnOn(const Transform& what) {
  UiCanvas* canvas = Of(what);
  while (canvas && !canvas->_sortsItself)
    if (UiCanvas* above = Above(*canvas))
      canvas = above;
    else
      break;
  return canvas;
}

UiCanvas& UiCanvas::Root() const {
  const UiCanvas* root = this;
  while (const UiCanvas* above = Above(*root)) root = above;
  return const_cast<UiCanvas&>(*root);
}

void UiCanvas::MarkShown() { shownKnown = false; }

const std::vector<UiCanvas*>& UiCanvas::Shown() {
  if (std::exchange(shownKnown, true)) return shown;
  auto height = [](const UiCanvas* canvas) { return canvas->HeightAt(canvas->_order); };
  shown.clear();
  for (UiCanvas* canvas : running)
    if ((canvas->_sortsItself || !Above(*canvas)) && !IsHidden(*canvas))
      shown.insert(std::ranges::upper_bound(shown, height(canvas), {}, height), canvas);
  return shown;
}

void UiCanvas::SetMode(CanvasMode mode) {
  if (mode == _mode) return;
  _mode = mode;
  MarkShown();
  if (Running()) Fit();
}

Camera* UiCanvas::ViewCamera() const {
  if (_mode == CanvasMode::Overlay) return nullptr;
  return _camera ? _camera.Get() : Camera::Main().Get();
}

void UiCanvas::ShowIn(Ref<Camera> camera, float distance) {
  _camera = camera;
  _distance = distance;
  if (_mode == CanvasMode::Overlay) SetMode(CanvasMode::Camera);
}

void UiCanvas::SetOrder(int order) {
  if (std::exchange(_order, order) != order) MarkShown();
}
void UiCanvas::SetSortingLayer(Name layer) {
  if (std::exchange(_sortingLayer, layer) != layer) MarkShown();
}
void UiCanvas::SetSortsItself(bool sorts) {
  if (sorts == _sortsItself) return;
  CanvasDrawing::MarkOrder(Tf());
  _sortsItself = sorts;
  CanvasDrawing::MarkOrder(Tf());
  MarkShown();
}

void UiCanvas::SetScaleFactor(float scale) {
  if (scale == _scale || !(scale > 0)) return;
  _scale = scale;
  Object().Walk([](SceneObject& object) {  // rebuilds all meshes: fine edges and glyphs depend on the size of a pixel
    for (Component* component : object.Components())
      if (auto* graphic = As<UiGraphic>(component)) graphic->MarkMesh();
  });
  if (Running()) Fit();
}

// Makes an outermost canvas cover the screen, or fill the view of its camera.
void UiCanvas::Fit() {
  if (_mode == CanvasMode::World || Above(*this)) return;
  const Camera* camera = ViewCamera();
  const Vec2 screen = camera ? camera->PixelSize() : Screen::Size();
  if (auto scaler = Find<UiScaler>(); scaler && scaler->Enabled()) SetScaleFactor(scaler->ScaleFor(screen));
  UiRect& area = Area();
  area.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  area.SetSizeDelta(screen / _scale);
  float pixel = 1;  // the size of a pixel in world units
  Vec3 corner;
  Quat rotation;
  if (camera) {
    const float height = camera->Orthographic ? camera->OrthographicSize * 2
                                              : std::tan(ToRadians(camera->FieldOfView) / 2) * _distance * 2;
    pixel = height / screen.Y;
    rotation = camera->Tf().Rotation();
    corner = camera->Tf().Position() + rotation * Vec3{-screen.X * pixel / 2, -height / 2, _distance};
  }
  area.SetLocalScale(Vec3::One * (_scale * pixel));
  const Vec2 pivot = screen * area.Pivot() * pixel;
  area.SetPose(corner + rotation * Vec3{pivot.X, pivot.Y, 0}, rotation);
}

void UiCanvas::FlushAll() {
  for (size_t i = 0; i < running.size(); ++i) running[i]->Fit();
  LayoutPass::Run();
}

void UiCanvas::RebuildNow(UiRect& what) { LayoutPass::Run(what); }

CanvasView UiCanvas::View() {
  CanvasView view = _drawing.View();
  const Camera* camera = ViewCamera();
  view.ToClip = (camera ? camera->ProjectionMatrix() * camera->ViewMatrix() : CanvasView::OverScreen(Screen::Size())) *
                Tf().ToWorldMatrix();
  view.BehindThings = _mode == CanvasMode::World;
  return view;
}

void UiCanvas::OnCreated() { Fit(); }

void UiCanvas::OnEnabled() {
  running.push_back(this);
  MarkShown();
  CanvasDrawing::MarkOrder(Tf());
  if (const Transform* parent = Tf().Parent()) CanvasDrawing::MarkOrder(*parent);
  Fit();
}

void UiCanvas::OnDisabled() {
  std::erase(running, this);
  _drawing.DropCopies();
  MarkShown();
  if (const Transform* parent = Tf().Parent()) CanvasDrawing::MarkOrder(*parent);
}
