// A hanging blade that swings for ever. A hero who faces it as it comes can block it.
#pragma once
#include "engine/scene/scene_object.hpp"

class AnimatorEvents;
class AudioEffect;
class DamageTrigger;
struct AnimationEvent;

class DungeonTrapSwingBlade : public Component {
 public:
  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnEvent(const AnimationEvent& event) const;

  Ref<AnimatorEvents> _events;
  Ref<DamageTrigger> _damage;
  Ptr<AudioEffect> _swingSfx;
  Vec3 _lastBladePosition;
};
