/*
 * Keeps two fog masks, one for all explored ground and one for this session, and gives them to the
 * shaders as global textures. Begin must run first, since it fetches or creates the masks that the
 * other steps use. Revealing then calculates new pixels on a worker, merges them into the sharp
 * mask and blurs that into the texture on show. The cache is static, so a window opened later
 * starts with the fog already lifted.
 */
#include "game/ui/windows/map/layers/map_fog.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/workers.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/rendering.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/click_thresholds.hpp"
#include "game/ui/windows/map/layers/reveal_fog_job.hpp"
#include "game/ui/windows/map/window_map.hpp"

REGISTER_TYPE(MapFog);

namespace {
struct FogCache {
  Ptr<FogMask> Explored, Visited;
  CellSet VisitedThisSession;
};
FogCache& Cached() {
  static auto& cache = *new FogCache;  // never destroyed: at the program's end the renderer is gone first
  return cache;
}

ObservableProperty<bool>& FadesEarlierSessions() {
  return Facade::Storage->SharedStorage->Settings.MapFadeEarlierSessions;
}

Ptr<Texture> NewBlurTarget(int width, float ratio) {
  // The limits can override the ratio: a width of 256 at a ratio of 0.4 would give 102 rows, and
  // gets 128.
  constexpr int Lowest = 128, Highest = 2048;
  return Texture::CreateTarget(width, std::clamp(RoundToInt(ratio * float(width)), Lowest, Highest), PixelFormat::Rgba8,
                               false);
}

Ptr<Texture> NewPlainMask(int width, int height, uint8_t value) {
  const Ptr<Texture> mask = Texture::Create(width, height, PixelFormat::R8);
  mask->Mips = false;
  mask->Pixels().assign(size_t(width * height), value);
  mask->Changed();
  return mask;
}
}  // namespace

START_UP(ResetStatics, [] { Cached() = {}; });

// Keeps the cells of this session, from which the next window can reveal its new visited mask.
void MapFog::ClearCache() {
  Cached().Explored = nullptr;
  Cached().Visited = nullptr;
}
void MapFog::StartNewSession() { Cached().VisitedThisSession = {}; }
void MapFog::NoticeVisited(Vec2Int cell) { Cached().VisitedThisSession.Add(cell); }

void MapFog::Describe(Fields& f) {
  f("map", _map, Fill::Self);
  f("fog", _fog, Fill::Required);
  f("fogRaycast", _fogRaycast, Fill::Child);
  f("blurMaterial", _blurMaterial, Fill::Required);
}

float MapFog::Ratio() const { return _fog->Area().Size().Y / _fog->Area().Size().X; }

void MapFog::Begin() {
  for (Ptr<FogMask>* mask : {&Cached().Explored, &Cached().Visited}) {
    if (*mask) continue;
    *mask = Make<FogMask>();
    (*mask)->Sharp =
        NewPlainMask(FogResolution, std::max(RoundToInt(Ratio() * FogResolution), 1), RevealFogJob::Fogged);
    (*mask)->Blurred = NewBlurTarget(FogResolution3, Ratio());
    BlurFog(**mask);  // a new target holds no fog, and would give the world away for a frame
  }
  // The window holds the masks itself, so clearing the cache does not take them from under it.
  _explored = Cached().Explored;
  _visited = Cached().Visited;
  _fog->Show(_explored->Blurred);
  Render::SetGlobal(FogProperty, _explored->Blurred);
  // Clicks are tested against the sharp mask, whose pixels are kept in main memory, while the
  // blurred one is a render target.
  _fogRaycast->Texture = _explored->Sharp;

  ApplySessionFog();
  FadesEarlierSessions().ValueChanged.Add(this, [this](auto&) { ApplySessionFog(); });
  // Calculated anew whenever the canvases draw, so that the session fog follows the map as it
  // moves.
  Render::CanvasesDraw.Add(this, &MapFog::UpdateSessionFogMatrix);
}

void MapFog::TakeColourOfWindow() { _fog->SetTint(Find<UiGraphic>()->Tint()); }

Task<> MapFog::RevealAllAreasAsync() {
  if (!_map->HasWorld()) co_return;
  const FogOfWarV3& saved = Window_Map::Saved().FogOfWarV3;
  // The session's mask gets single cells only, the explored one also the saved rectangles.
  co_await WhenAll({Reveal(_explored, saved.AllUncompressedPositions().Cells(), saved.AllRects()),
                    Reveal(_visited, Cached().VisitedThisSession.Cells(), {})});
}

// Takes its arguments by value, because they must last across the wait for the worker. The job
// gets copies of the frame and sizes, and so needs nothing from the window while it runs.
Task<> MapFog::Reveal(Ptr<FogMask> mask, std::vector<Vec2Int> cells, std::vector<RectInt> rects) {
  RevealFogJob job;
  job.CellRects = std::move(rects);
  job.CellPositions = std::move(cells);
  job.Frame = _map->Frame();
  job.FogTextureWidth = mask->Sharp->Width();
  job.FogTextureHeight = mask->Sharp->Height();
  job.ContentRectSize = _map->Content().Size();

  const std::vector<uint8_t> revealed = co_await Workers::Run([job = std::move(job)] { return job.Execute(); });
  if (!Alive()) co_return;  // the next window reveals all of it again
  std::vector<uint8_t>& pixels = mask->Sharp->Pixels();
  // The lower value wins, so fog is only ever lifted: 255 and 40 give 40. Reveals that overlap may
  // therefore finish in any order.
  std::ranges::transform(pixels, revealed, pixels.begin(), std::ranges::min);
  mask->Sharp->Changed();
  BlurFog(*mask);
}

// Blurs in two passes while enlarging, from 128 pixels wide to 256 and then 512. The texture
// between them is needed only here.
void MapFog::BlurFog(FogMask& mask) const {
  const Ptr<Texture> between = NewBlurTarget(FogResolution2, Ratio());
  Render::Port().Copy(*mask.Sharp, *between, _blurMaterial.Get());
  Render::Port().Copy(*between, *mask.Blurred, _blurMaterial.Get());
}

void MapFog::ApplySessionFog() const {
  // With the setting off, a single clear pixel stands in for the mask, so the shaders need no case
  // of their own.
  Render::SetGlobal(SessionFogProperty,
                    FadesEarlierSessions() ? _visited->Blurred : NewPlainMask(1, 1, RevealFogJob::Clear));
}

// The matrix turns a place on the canvas into the same place in the masks, from 0 to 1 on both axes.
void MapFog::UpdateSessionFogMatrix() const {
  const UiCanvas* canvas = _fog->Canvas();
  if (!canvas) return;
  const Rect area = _fog->Area().In(canvas->Root().Tf());
  // Maps Min to 0 and Max to 1: for an area from 100 to 300 the scale is 1/200 and the origin
  // -0.5, so 300 becomes 1.5 - 0.5 = 1.
  const Vec2 scale = Vec2{1, 1} / area.Size(), origin = -area.Min * scale;
  Render::SetGlobal(SessionFogMatrixProperty, Mat4::Placed({origin.X, origin.Y, 0}, {}, {scale.X, scale.Y, 1}));
}
