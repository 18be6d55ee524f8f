/*
 * Projects the source's position plus the offset through the main camera once per frame. Without a
 * camera, nothing moves.
 */
#include "game/ui/kit/widgets/track_world_space_to_canvas_space.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(TrackWorldSpaceToCanvasSpace);

void TrackWorldSpaceToCanvasSpace::OnFrame() {
  const Ref<Camera> camera = TrackSource ? Camera::Main() : nullptr;
  if (camera) Tf().SetPosition(camera->ToScreen(TrackSource->Position() + WorldSpaceOffset));
}
