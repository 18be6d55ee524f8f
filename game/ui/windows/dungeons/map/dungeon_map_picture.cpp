/*
 * RenderMap makes the textures, draws the stage into the map and the revealed blocks into the fog,
 * blurs the fog twice and only then shows both images. The steps are separated by waits to spread
 * the cost. The textures are kept in a static cache and used again by the next picture, while the
 * camera and the texture between the two blurs last for one call. The map and the fog share one
 * camera and one list of blocks, so that they match.
 */
#include "game/ui/windows/dungeons/map/dungeon_map_picture.hpp"

#include "engine/core/start_up.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/render_port.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_camera.hpp"
#include "game/ui/windows/dungeons/map/revealed_blocks.hpp"

REGISTER_TYPE(DungeonMapPicture);

namespace {
struct StageTextures {
  Ptr<Texture> Map, Fog, BlurredFog;
};
StageTextures& Kept() {
  static auto& textures = *new StageTextures;  // never destroyed: at the program's end the renderer is gone first
  return textures;
}

constexpr float FogMargin = 1.1f;  // times the size of the stage, so that the fog has room for its blurred edge

Ptr<Texture> NewTarget(int width, float ratio, PixelFormat format) {
  constexpr bool HasDepth = false;
  // The height follows the stage's proportions: a stage of 80 by 40 metres has a ratio of 0.5, so
  // 1024 pixels of width get 512 of height. A very narrow stage still gets one row.
  return Texture::CreateTarget(width, std::max(1, RoundToInt(ratio * float(width))), format, HasDepth);
}
}  // namespace

START_UP(ResetStatics, &DungeonMapPicture::ClearCache);

void DungeonMapPicture::ClearCache() { Kept() = {}; }

void DungeonMapPicture::Describe(Fields& f) {
  f("map", _map, Fill::Required);
  f("fog", _fog, Fill::Required);
  f("mapMaterial", _mapMaterial, Fill::Required);
  f("blurMaterial", _blurMaterial, Fill::Required);
}

Ptr<Mesh> DungeonMapPicture::BlockMesh() const { return Meshes::Cube(); }

// A stage of 80 by 40 metres measures 2000 by 1000 units.
Vec2 DungeonMapPicture::Size() const { return Vec2{_stage.Size().X, _stage.Size().Z} * UnitsPerMetre; }

void DungeonMapPicture::TakeBackground(const UiRawImage& background) {
  _fog->Surface()->Set("_Bg", background.Shown());
  _fog->SetTint(background.Tint());
}

Task<> DungeonMapPicture::RenderMap() {
  _map->SetEnabled(false);
  _fog->SetEnabled(false);
  // Without any box there are no bounds to measure, and both images stay off.
  if (DungeonBlockCollider::Instances().empty()) co_return;
  _stage = StageBounds();
  const float ratio = _stage.Size().Z / _stage.Size().X;
  // A texture in the cache is used as it is, whatever the ratio. The cache must therefore be
  // cleared before a stage with other proportions is drawn.
  if (!Kept().Map) Kept().Map = NewTarget(FogResolution3, ratio, PixelFormat::Rgba8);
  const Ptr<Texture> map = Kept().Map;  // kept alive here, since the cache may be cleared during a wait
  _map->Show(map);
  _map->Area().SetSize(Size());
  co_await Wait::NextFrame(this);

  if (!Kept().Fog) Kept().Fog = NewTarget(FogResolution, ratio, PixelFormat::R8);
  const Ptr<Texture> fog = Kept().Fog;
  co_await Wait::NextFrame(this);

  if (!Kept().BlurredFog) Kept().BlurredFog = NewTarget(FogResolution3, ratio, PixelFormat::R8);
  const Ptr<Texture> blurredFog = Kept().BlurredFog;
  _fog->Area().SetSize(Size() * FogMargin);
  co_await Wait::NextFrame(this);

  DungeonMapCamera camera(_stage, BlockMesh());
  co_await Wait::NextFrame(this);

  const std::vector<RevealedBlock> blocks = RevealedBlocks();
  // The shapes last for one frame only, so there must be no wait between adding them and
  // rendering.
  DrawStage(camera, blocks);
  camera.RenderWithoutFog(map);
  co_await Wait::NextFrame(this);

  DrawRevealed(camera, blocks);
  // The same factor as for the fog's area above, so a metre has the same length in both images.
  // For a stage 40 metres deep, the camera's half height grows from 20 to 22. The map must be
  // rendered before this.
  camera.Widen(FogMargin);
  camera.RenderWithoutFog(fog);
  co_await Wait::NextFrame(this);

  // Each blur also doubles the width, from 256 to 512 to 1024. This texture isn't cached, as only
  // the second blur reads it.
  const Ptr<Texture> between = NewTarget(FogResolution2, ratio, PixelFormat::R8);
  Render::Port().Copy(*fog, *between, _blurMaterial.Get());
  Render::Port().Copy(*between, *blurredFog, _blurMaterial.Get());
  _fog->Show(blurredFog);
  // Both images were off until now, so an unfinished picture isn't seen.
  _map->SetEnabled(true);
  _fog->SetEnabled(true);
}

void DungeonMapPicture::DrawStage(DungeonMapCamera& camera, const std::vector<RevealedBlock>& blocks) const {
  // Boxes with an enabled renderer are drawn for the whole stage, revealed or not; the fog lies
  // over them.
  for (const auto& box : DungeonBlockCollider::Instances())
    if (HasRendererOn(*box)) camera.DrawBox(*box, _mapMaterial);
  // Adds the boxes without an enabled renderer, but only for revealed blocks. The check of the
  // renderer keeps boxes from the first loop from being drawn twice.
  for (const auto& [block, state] : blocks)
    for (const auto& box : block->Colliders())
      if (box && !HasRendererOn(*box) && IsDrawnOnMap(*block, *box)) camera.DrawBox(*box, _mapMaterial);
  for (const auto& connector : Connector::Instances()) camera.DrawConnector(*connector, _mapMaterial);
}

void DungeonMapPicture::DrawRevealed(DungeonMapCamera& camera, const std::vector<RevealedBlock>& blocks) const {
  const Ptr<Material> known = KnownBlockMaterial(*_mapMaterial);
  // The list was made before a wait, so a block may be gone by now. Known blocks are drawn darker,
  // those in any other state at full brightness.
  for (const auto& [block, state] : blocks)
    if (block) camera.DrawBlock(*block, state == MapBlockState::Known ? known : _mapMaterial);
}
