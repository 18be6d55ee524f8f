/*
 * Owns a temporary orthographic camera above the given area and queues flat shapes for it. The
 * Draw methods only add meshes, on the one layer that the camera sees; RenderWithoutFog then draws
 * them into a texture. The free functions at the end decide which boxes belong on the map and make
 * the darker material for known blocks.
 */
#include "game/ui/windows/dungeons/map/dungeon_map_camera.hpp"

#include "engine/core/guarded.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/rendering.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_map_shape.hpp"
#include "game/dungeons/logic/map/map_blocks.hpp"

static int BlockLayer() { return Layers::Index("DungeonBlockCollider"); }

DungeonMapCamera::DungeonMapCamera(const Bounds& area, Ptr<Mesh> unitBox) : _unitBox(std::move(unitBox)) {
  constexpr bool Asleep = false;  // created inactive: it draws only in RenderWithoutFog
  const Vec3 centre = area.Center(), extents = area.Extents();
  Camera& camera = Scenes::Active().Create("DungeonMapCamera", nullptr, Asleep).Add<Camera>();
  camera.Tf().SetPose(centre + Vec3::Up * (extents.Y + MapCameraMargin), Quat::Euler(90, 0, 0));
  camera.Clear = CameraClear::Color;
  camera.Background = Color::Clear;
  camera.NearPlane = 0;
  // Reaches as far below the area as the camera stands above it. With a vertical extent of 4, the
  // camera is 9 above the centre and sees 18 deep, down to 5 under the area's lowest point.
  camera.FarPlane = extents.Y * 2 + 2 * MapCameraMargin;
  camera.Orthographic = true;
  // Half the height of the picture. Seen from above, that is the extent along Z; the width follows
  // from the target's proportions.
  camera.OrthographicSize = extents.Z;
  camera.CullingMask = Layers::Mask({"DungeonBlockCollider"});
  _camera = &camera;
}

DungeonMapCamera::~DungeonMapCamera() {
  // The object may already be gone, for example together with its scene.
  if (_camera) _camera->Object().Destroy();
}

void DungeonMapCamera::DrawBlock(const DungeonBlock& block, const Ptr<Material>& look) {
  for (const auto& box : block.Colliders())
    if (box && IsDrawnOnMap(block, *box)) DrawBox(*box, look);
  for (const auto& connector : block.Connectors())
    if (connector) DrawConnector(*connector, look);
}

void DungeonMapCamera::DrawBox(DungeonBlockCollider& box, const Ptr<Material>& look) {
  const auto shape = box.FindAbove<DungeonBlockMapShape>();
  // Without a baked shape, the unit cube is stretched to the box's world bounds. These are aligned
  // to the axes, so a rotated box is drawn as the larger rectangle around it.
  if (!shape || !shape->Shape()) {
    const Bounds bounds = box.WorldBounds();
    Render::DrawMesh(*_camera, _unitBox, 0, look, Mat4::Placed(bounds.Center(), {}, bounds.Size()), BlockLayer());
  } else if (const Ptr<Mesh> outline = shape->TryGetMesh(&box)) {
    // The outline is placed by the shape's transform, not by the box's. A box for which the shape
    // has no mesh isn't drawn.
    Render::DrawMesh(*_camera, outline, 0, look, shape->Tf().ToWorldMatrix(), BlockLayer());
  }
}

void DungeonMapCamera::DrawConnector(const Connector& connector, const Ptr<Material>& look) {
  Render::DrawMesh(*_camera, _unitBox, 0, look, connector.Tf().ToWorldMatrix(), BlockLayer());
}

void DungeonMapCamera::RenderWithoutFog(const Ptr<Texture>& target) {
  bool& fog = Atmosphere::Current().Fog.Enabled;
  // The exchange switches the fog off and remembers its old value. Both the fog and the camera's
  // target are put back when the scope ends, even if rendering throws.
  const Finally restore{[&fog, was = std::exchange(fog, false), camera = _camera] {
    fog = was;
    if (camera) camera->Target = nullptr;
  }};
  _camera->Target = target;
  _camera->Render();
}

Ptr<Material> KnownBlockMaterial(const Material& mapMaterial) {
  // Changes a copy, so that the map's own material keeps its colour and queue.
  Ptr<Material> known = mapMaterial.Copy();
  // A lower queue is drawn earlier: 2999 if the map's is 3000.
  known->Queue = mapMaterial.DrawnAt() - 1;
  known->Set("_BaseColor", mapMaterial.Get<Color>("_BaseColor") * DungeonMapCamera::KnownBlockBrightness);
  return known;
}

bool HasRendererOn(const DungeonBlockCollider& box) {
  const auto renderer = box.Find<MeshRenderer>();
  return renderer && renderer->Enabled();
}

bool IsDrawnOnMap(const DungeonBlock& block, DungeonBlockCollider& box) {
  // Answers for a revealed block; callers choose the blocks beforehand.
  constexpr bool Revealed = true;
  return MapBlockStates::DrawsCollider(HasRendererOn(box),
                                       Contains(block.SilentColliders(), Ref<DungeonBlockCollider>(&box)), Revealed);
}
