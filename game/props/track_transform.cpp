#include "game/props/track_transform.hpp"

#include "engine/cloth/bone_cloth.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(TrackTransform);

void TrackTransform::OnEnabled() {
  _afterCloth = BoneCloth::Stepped.Subscribe(this, [this] {
    if (TrackAfterCloth) Track();
  });
}

void TrackTransform::Track() {
  if (!Source) return;
  Tf().SetPose(Source->Position(), Source->Rotation());
  if (Object().ActiveSelf() && !Source->Object().ActiveInTree()) Object().SetActive(false);
}
