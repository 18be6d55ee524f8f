/*
 * Plays a short show over the game: it renders the stage's known blocks into one picture and each
 * newly revealed block into its own, then makes the new ones pop up in a wave. The static entry
 * spawns the overlay and hands over to its play task, which destroys the object when it ends. The
 * stage's bounds are fixed before painting, because pictures and player icon are all placed as
 * shares of them. Painting returns the list of fresh pictures with their distances, from which the
 * wave is timed.
 */
#include "game/ui/windows/dungeons/map/dungeon_map_reveal_overlay.hpp"

#include "engine/assets/assets.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/clone.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_camera.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_picture.hpp"
#include "game/ui/windows/dungeons/map/revealed_blocks.hpp"
#include "game/ui/windows/dungeons/map/window_dungeon_map.hpp"

REGISTER_TYPE(DungeonMapRevealOverlay);

void DungeonMapRevealOverlay::Describe(Fields& f) {
  f("group", _group, Fill::Self);
  f("area", _area, Fill::Required);
  f("map", _map, Fill::Required);
  f("picture", _picture, Fill::Required);
  f("player", _player, Fill::Required);
}

// Returns at once, and the overlay runs on as a detached task. Without colliders the stage would
// have no bounds to measure the map by, so nothing is spawned then.
void DungeonMapRevealOverlay::Show(std::vector<Ref<DungeonBlock>> revealed, Vec3 origin, Callback<bool()> isShown,
                                   CancelToken token) {
  if (revealed.empty() || DungeonBlockCollider::Instances().empty()) return;
  ShowAsync(std::move(revealed), origin, std::move(isShown), token).Detach();
}

Task<> DungeonMapRevealOverlay::ShowAsync(std::vector<Ref<DungeonBlock>> revealed, Vec3 origin,
                                          Callback<bool()> isShown, CancelToken token) {
  const Ref<SceneObject> made = co_await Assets::Spawn("DungeonMapRevealOverlay");
  if (!made) co_return;
  // Runs on each way out of the coroutine, so the spawned object doesn't outlive its show. `made`
  // is tested again because the scene may have destroyed it while the overlay played.
  const Finally gone{[made] {
    if (made) made->Destroy();
  }};
  const Ref<DungeonMapRevealOverlay> overlay = made->Find<DungeonMapRevealOverlay>();
  co_await overlay->PlayAsync(std::move(revealed), origin, std::move(isShown), CancelSource::Linked(token, overlay));
}

Task<> DungeonMapRevealOverlay::PlayAsync(std::vector<Ref<DungeonBlock>> revealed, Vec3 origin,
                                          Callback<bool()> isShown, CancelToken token) {
  // The map window is preloaded, not opened: its picture supplies the material and the block mesh,
  // so both maps draw blocks alike.
  const auto window = co_await WindowManager::PreloadWindowResourcesAsync(WindowOf<Window_DungeonMap>);
  _look = &window->Picture();
  const Ptr<Sprite> playerIcon = Facade::Player ? co_await Facade::Player->IconProvider() : nullptr;
  // Loading can take several frames, and the caller may have ended the show by then. The check
  // comes before the costly painting.
  if (token.Cancelled() || !isShown()) co_return;

  _stage = StageBounds();
  const Vec3 margin{_blockMargin, 0, _blockMargin};
  // The stage gets the same margin that AreaOf adds to each block. Otherwise the margin of a block
  // at the edge would reach beyond the map. Height stays as it was.
  _stage = {_stage.Min - margin, _stage.Max + margin};
  FitMap();
  const std::vector<Fresh> wave = co_await PaintMapAsync(std::move(revealed), origin, token);
  if (!isShown()) co_return;

  AddPlayer(origin, playerIcon);
  PlayWave(wave);
  const auto fade = [this](float alpha, double seconds) {
    // A fade-out can begin while the fade-in still runs. Killing the old tween lets the new one
    // start from the alpha reached so far, without both writing to the group.
    Tweens::KillAll(_group.Get());
    return Tweens::Value(this, _group->Alpha(), alpha, seconds, [this](float a) { _group->SetAlpha(a); })
        .On(Clock::Unscaled)
        .Of(_group.Get());
  };
  fade(_alpha, _fadeInSeconds);
  co_await Wait::Until(token, [isShown] { return !isShown(); });
  // This fade is awaited, unlike the first, because returning from here destroys the overlay.
  co_await fade(0, _fadeOutSeconds).Done(token);
}

// Paints the blocks that were known before in one picture, then one new block a frame, so that no frame takes long.
Task<std::vector<DungeonMapRevealOverlay::Fresh>> DungeonMapRevealOverlay::PaintMapAsync(
    std::vector<Ref<DungeonBlock>> revealed, Vec3 origin, CancelToken token) {
  _knownMaterial = KnownBlockMaterial(*_look->MapMaterial());
  // RevealedBlocks decides what is on the map at all, and `revealed` just splits that into new and
  // old. A block in `revealed` whose state is still Hidden is therefore not painted.
  std::vector<RevealedBlock> fresh, before;
  for (const RevealedBlock& shown : RevealedBlocks())
    (Contains(revealed, shown.Block) ? fresh : before).push_back(shown);
  Paint("Shown", _stage, before);

  std::vector<Fresh> wave;
  for (const auto& [block, state] : fresh) {
    co_await Wait::NextFrame(token);
    // The block may have been destroyed during the wait for the next frame.
    if (!block) continue;
    const Bounds area = AreaOf(*block);
    // Drawn as Visited even if its state is Known, so that it can first appear in full white. Its
    // own brightness comes later from the tint, at the end of the wave.
    UiRawImage& picture = Paint(block->Object().Name, area, {{block, MapBlockState::Visited}});
    picture.SetTint(Color::White.WithAlpha(0));
    // The origin is moved to the height of the block's centre, so the distance counts in the plane
    // alone. For an origin at X 0, Z 0 and a block from X 3 to 7 and Z -1 to 1 it is 3, on
    // whatever storey the block lies.
    const Vec3 atItsHeight{origin.X, area.Center().Y, origin.Z};
    wave.push_back({&picture, state == MapBlockState::Known ? DungeonMapCamera::KnownBlockBrightness : 1,
                    Distance(area.Closest(atItsHeight), atItsHeight)});
  }
  co_return wave;
}

// Renders the blocks inside `area` into a texture of their own, and lays a clone of the template
// picture over the same part of the map. Needs _stage and _knownMaterial to be set.
UiRawImage& DungeonMapRevealOverlay::Paint(std::string name, const Bounds& area,
                                           const std::vector<RevealedBlock>& blocks) const {
  constexpr bool HasDepth = false;
  // One scale serves all pictures, so blocks look equally sharp. A stage of 128 by 90 m at
  // resolution 1024 gives 8 pixels per metre, and an area of 10 by 6.1 m then gets 80 by 49
  // pixels. The minimum of 4 keeps a very thin area from asking for an empty texture.
  const float pixelsPerMetre = float(_resolution) / std::max(_stage.Size().X, _stage.Size().Z);
  const auto pixels = [&](float metres) { return std::max(4, int(std::ceil(metres * pixelsPerMetre))); };
  const Ptr<Texture> target =
      Texture::CreateTarget(pixels(area.Size().X), pixels(area.Size().Z), PixelFormat::Rgba8, HasDepth);

  DungeonMapCamera camera(area, _look->BlockMesh());
  for (const auto& [block, state] : blocks)
    if (block) camera.DrawBlock(*block, state == MapBlockState::Known ? _knownMaterial : _look->MapMaterial());
  camera.RenderWithoutFog(target);

  UiRawImage& picture = Clone(*_picture, Place::Under(*_map));
  picture.Object().Name = std::move(name);
  // Anchors with zero offsets tie the picture to a share of the map, so it follows when FitMap
  // changes the map's size.
  picture.Area().SetAnchors(Normalized(area.Min), Normalized(area.Max));
  picture.Area().SetOffsets({}, {});
  picture.Show(target);
  return picture;
}

// Encloses the block's collider boxes and the positions of its connectors. A block with neither
// shrinks to a point at its own position, and the margin of 2 then makes that 4 by 4 m.
Bounds DungeonMapRevealOverlay::AreaOf(const DungeonBlock& block) const {
  Bounds area = Bounds::Nothing();
  for (const auto& box : block.Colliders())
    if (box && box->Find<Collider>()) area = area.With(box->WorldBounds());
  for (const auto& connector : block.Connectors())
    if (connector) area = area.With(connector->Tf().Position());
  if (area.IsEmpty()) area = Bounds::Around(block.Tf().Position(), {});
  const Vec3 margin{_blockMargin, 0, _blockMargin};
  return {area.Min - margin, area.Max + margin};
}

// The world's Z becomes the map's Y. On a stage from X -20 to 60, a position at X 0 gives 20 / 80
// = 0.25. Positions outside the stage aren't clamped.
Vec2 DungeonMapRevealOverlay::Normalized(Vec3 world) const {
  const Vec3 share = world - _stage.Min;
  return {share.X / _stage.Size().X, share.Z / _stage.Size().Z};
}

// Takes the smaller of two scales, so that the whole stage fits and keeps its proportions. An area
// of 800 by 400 and a stage of 100 by 80 m give min(8, 5) = 5, hence a map of 500 by 400. A stage
// without width leaves the map as it is.
void DungeonMapRevealOverlay::FitMap() {
  if (_stage.Size().X <= 0) return;
  const Vec2 room = _area->Size();
  const float unitsPerMetre = std::min(room.X / _stage.Size().X, room.Y / _stage.Size().Z);
  _map->SetSize(Vec2{_stage.Size().X, _stage.Size().Z} * unitsPerMetre);
}

void DungeonMapRevealOverlay::AddPlayer(Vec3 origin, const Ptr<Sprite>& icon) {
  if (!icon) return;
  _player->Show(icon);
  _player->Area().SetAnchors(Normalized(origin), Normalized(origin));
  _player->Area().SetPivot(icon->Pivot);  // the tip of a pin
  // Moves the icon to the last place among the map's children, behind the clones in the list. This
  // is why the player is added after painting.
  _player->Tf().SetSiblingIndex(int(_map->Children().size()) - 1);
  _player->Object().SetActive(true);
}

// Each block pops up in white, then fades to its own brightness.
void DungeonMapRevealOverlay::PlayWave(const std::vector<Fresh>& wave) {
  float farthest = 0;
  for (const Fresh& block : wave) farthest = std::max(farthest, block.Distance);
  for (const auto& [picture, brightness, distance] : wave) {
    UiRawImage& image = *picture;
    const auto tint = [&image](Color color) { image.SetTint(color); };
    const auto scale = [&image](float size) { image.Tf().SetLocalScale(Vec3::One * size); };
    const Color settled = Color{brightness, brightness, brightness, 1};
    scale(_blockPop);
    // The pause grows with distance: with the farthest block at 40 m, one at 10 m waits 1.6 * 0.25
    // = 0.4 s. The farthest one is done after 1.6 + 0.4 + 0.5 = 2.5 s. If all distances are 0, the
    // blocks start together and nothing is divided by 0.
    Sequence(&image)
        .Pause(farthest > 0 ? _waveSeconds * double(distance / farthest) : 0)
        .Append(Tweens::Value(&image, Color::White.WithAlpha(0), Color::White, _blockFadeSeconds, tint))
        .Join(Tweens::Value(&image, _blockPop, 1.f, _blockFadeSeconds, scale))
        .Append(Tweens::Value(&image, Color::White, settled, _blockSettleSeconds, tint))
        .On(Clock::Unscaled);
  }
}
