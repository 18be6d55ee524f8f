// Copies of one effect, used again and again: a power plays dozens of them in a fight.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/math/pose.hpp"

class ParticleSystem;

// Its owner, as a rule a power's tracker, calls Tick in every frame. A copy that goes with what it hangs on is
// forgotten.
class EffectPool {
 public:
  explicit EffectPool(Ptr<Template> effect) : _template(std::move(effect)) {}
  EffectPool(const EffectPool&) = delete;
  ~EffectPool() { Dispose(); }

  bool IsSet() const { return bool(_template); }
  int BusyCount() const { return int(_busy.size()); }
  int FreeCount() const { return int(_free.size()); }

  static float LongestLifeOf(Ref<Template> effect);  // of its particles, from the start of a play

  struct Manner {
    double Lifetime = Infinity;
    Transform* Parent = nullptr;  // it moves with this one; its place is given in the world all the same
    float Scale = 1;              // times that of the template
  };
  // `setUp` gets the copy before it wakes, each time. None without a template.
  Ref<SceneObject> Play(const Pose& at, const Manner& manner, FunctionRef<void(SceneObject&)> setUp = {});
  void Fade(Ref<SceneObject> effect, double seconds);  // its particles may still finish; it never lives longer for it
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
  std::vector<Instance> _free, _busy;  // the last one that came back is the first to go out
};
