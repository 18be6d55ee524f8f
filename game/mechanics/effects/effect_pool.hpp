// Copies of one effect, used again and again: a power plays dozens of them in a fight.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/math/pose.hpp"

class ParticleSystem;

// Its owner, as a rule a power's tracker, calls Tick in every frame. A copy that is destroyed with its parent is
// forgotten.
class EffectPool {
 public:
  explicit EffectPool(Ptr<Template> effect) : _template(std::move(effect)) {}
  EffectPool(const EffectPool&) = delete;
  ~EffectPool() { Dispose(); }

  bool IsSet() const { return bool(_template); }
  int BusyCount() const { return int(_busy.size()); }
  int FreeCount() const { return int(_free.size()); }

  static float LongestLifeOf(Ref<Template> effect);  // the longest life of its particles, including their start delay

  struct Manner {
    double Lifetime = Infinity;
    Transform* Parent = nullptr;  // the copy moves with it, but Play() still takes a pose in world space
    float Scale = 1;              // times that of the template
  };
  // `setUp` is called with the copy each time, before the copy is activated. Returns null if the pool has no template.
  Ref<SceneObject> Play(const Pose& at, const Manner& manner, FunctionRef<void(SceneObject&)> setUp = {});
  void Fade(Ref<SceneObject> effect, double seconds);  // stops emitting; frees it after `seconds` at most
  void Release(Ref<SceneObject> effect);               // at once
  void Tick();
  void Dispose();

 private:
  struct Instance {
    Ref<SceneObject> Effect;
    std::vector<Ref<ParticleSystem>> Systems;
    double ReturnsAt = 0;
  };
  Instance Take();
  Instance Make() const;
  void Return(Instance instance);
  std::vector<Instance>::iterator Find(Ref<SceneObject> effect);

  Ptr<Template> _template;
  std::vector<Instance> _free, _busy;  // the copy that was freed last is reused first
};
