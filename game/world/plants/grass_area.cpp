/*
 * Sows blades of grass on the land from a seed, draws them in one instanced call for a camera that
 * sees them, and tells whether a position is hidden among the plants. Sowing fills _grassPositions
 * and drops the two caches made from it, the draw data and the plant positions, which are rebuilt
 * when next needed. Areas of tall grass also go into a shared list, when a scene is loaded or when
 * they are enabled.
 */
#include "game/world/plants/grass_area.hpp"

#include "engine/camera/camera.hpp"
#include "engine/core/quick_random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/land/land.hpp"
#include "engine/render/frustum.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/props/cached_bounds.hpp"
#include "game/world/plants/tall_grass_plant.hpp"

REGISTER_TYPE(GrassArea);

// On the object of an area: sows it when it is created, so that no file has to list a thousand blades.
class GrassSower : public Component {
 public:
  void OnCreated() override { _area->Sow(_from, _to); }
  void Describe(Fields& f) override {
    f("area", _area, Fill::Self);
    f("from", _from);
    f("to", _to);
  }

 private:
  Ref<GrassArea> _area;
  Color _from, _to;
};
REGISTER_TYPE(GrassSower);

static std::vector<Ref<GrassArea>> tallAreas;

START_UP(ResetStatics, [] {
  tallAreas.clear();
  // Removing before adding keeps the handler from being registered twice if this runs again.
  Scenes::Loaded.Remove(&GrassArea::RegisterTallAreas);
  Scenes::Loaded.Add(&GrassArea::RegisterTallAreas);
});

const std::vector<Ref<GrassArea>>& GrassArea::TallAreas() { return tallAreas; }

void GrassArea::RegisterTall(GrassArea& area) {
  if (area._tallGrass) AddUnique(tallAreas, Ref<GrassArea>(&area));
}

void GrassArea::RegisterTallAreas(Scene& scene, bool) {
  std::erase_if(tallAreas, [](auto area) { return !area; });
  for (auto root : scene.Roots())
    for (auto area : root->FindAllBelow<GrassArea>(true)) RegisterTall(*area);
}

bool GrassArea::Hides(Vec3 position, float plantReach) const {
  // The box is tested first, so the plants are searched only for positions inside it.
  return _bounds && _bounds->IsContains(position) && TallGrassPlant::IsNearAny(Plants(), position, plantReach);
}

const std::vector<Vec3>& GrassArea::Plants() const {
  if (_plants) return *_plants;
  _plants.emplace();
  for (auto& blade : _grassPositions) _plants->push_back(blade.Position);
  // Positions are copied once: children that move later go unnoticed until Sow drops the cache.
  if (_plants->empty() && _instancesContainer)
    for (Transform* plant : _instancesContainer->Children()) _plants->push_back(plant->Position());
  return *_plants;
}

void GrassArea::Sow(Color from, Color to) {
  const Ptr<Land> land = Land::Current();
  if (!_bounds || !land) return;
  const auto ground = land->Form();
  const Mat4 box = _bounds->Matrix();
  // The same seed gives the same patch only while the number and order of the draws below stay as
  // they are.
  QuickRandom chance{uint64_t(_seed)};
  _grassPositions.clear();
  // A box of 10 by 6 metres at density 4 gives 240 tries. Those rejected below aren't repeated, so
  // fewer blades can come out.
  for (int left = RoundToInt(_bounds->Size().X * _bounds->Size().Z * _density); left > 0; --left) {
    const Vec3 inBox{chance.Between(-0.5f, 0.5f), 0, chance.Between(-0.5f, 0.5f)};
    // The limit is drawn anew for each try: a point within 0.4 of the middle stays, one beyond
    // 0.55 is dropped, and in between the chance falls with the distance.
    if (Length(inBox) > chance.Between(0.4f, 0.55f)) continue;  // a round patch that thins out
    Vec3 root = box.Point(inBox);
    root.Y = ground->At(FromAbove(root)).Height;
    _grassPositions.push_back({root, Lerp(from, to, chance.Share())});
  }
  _blades = nullptr;
  _plants.reset();
}

void GrassArea::OnEnabled() {
  Render::CameraBegins.Add(this, &GrassArea::Render);
  RegisterTall(*this);
}

void GrassArea::OnDisabled() { Render::CameraBegins.Remove(this, &GrassArea::Render); }

void GrassArea::Render(Camera& camera) {
  if (!_grassMaterial || !_grassMesh || _grassPositions.empty()) return;
  // Has to come before the view test, because it also fills _seen.
  if (!_blades) CreateMatrices();
  if (Frustum::Of(camera.ProjectionMatrix() * camera.ViewMatrix()).Sees(_seen))
    Render::DrawInstanced(camera, _grassMesh, 0, _grassMaterial, _blades);
}

void GrassArea::CreateMatrices() {
  constexpr float BladeScale = 0.4404128f;
  QuickRandom chance{uint64_t(_seed)};
  _blades = Make<Render::Instances>();
  _seen = Bounds::Nothing();
  std::vector<Vec4> colors, tilingAndOffsets;
  for (auto& blade : _grassPositions) {
    const Quat turn = Quat::Euler(0, float(chance.Next() % 360), 0);
    _blades->Places.push_back(Mat4::Placed(blade.Position, turn, _grassScale * BladeScale));
    _seen = _seen.With(_blades->Places.back() * _grassMesh->Box());
    colors.push_back({blade.Color.R, blade.Color.G, blade.Color.B, blade.Color.A});
  }
  const auto [columns, rows] = _columnsAndRows;
  // The pictures are drawn after all the turns. Merging the two loops would mix the draws and
  // change how the field looks for a given seed.
  for (size_t i = 0; i < _grassPositions.size(); ++i) {
    const auto column = float(RoundToInt(chance.Share() * columns)), row = float(RoundToInt(chance.Share() * rows));
    // With 2 by 2 pictures, column 1 and row 0 give a tiling of 0.5, 0.5 and an offset of 0.5, 0.
    tilingAndOffsets.push_back({1 / columns, 1 / rows, column / columns, row / rows});
  }
  // Both lists hold one value for each entry of Places, in the same order.
  _blades->Values.Set("_Color", std::move(colors));
  _blades->Values.Set("_TilingAndOffset", std::move(tilingAndOffsets));
}

void CachedGrassData::Describe(Fields& f) {
  f("position", Position);
  f("color", Color);
}

void GrassArea::Describe(Fields& f) {
  f("grassMaterial", _grassMaterial);
  f("grassMesh", _grassMesh);
  f("columnsAndRows", _columnsAndRows);
  f("grassScale", _grassScale);
  f("bounds", _bounds, Fill::Child);
  f("instancesContainer", _instancesContainer);
  f("tallGrass", _tallGrass);
  f("grassPositions", _grassPositions);
  f("density", _density);
  f("seed", _seed);
}
