/*
 * Plays copies of one template and keeps them for the next time. Play() takes a free copy or makes
 * one and lists it as busy until a given time; Tick() and Release() bring it back through
 * Return(). Copies that were destroyed meanwhile are dropped when Take() or Return() comes across
 * them.
 */
#include "game/mechanics/effects/effect_pool.hpp"

#include "engine/particles/effect_controller.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/clone.hpp"

// The slowest system counts: a delay of 0.5 and a lifetime of 2 give 2.5, which beats 2.2 without
// a delay. How long a system emits is not included.
float EffectPool::LongestLifeOf(Ref<Template> effect) {
  float longest = 0;
  if (!effect) return longest;
  for (const auto system : effect->Root().FindAllBelow<ParticleSystem>(true))
    longest = std::max(longest, system->Main.StartDelay.Max + system->Main.StartLifetime.Max);
  return longest;
}

EffectPool::Instance EffectPool::Make() const {
  SceneObject& copy = Clone(_template->Root(), {}, [](SceneObject& made) {
    made.SetActive(false);
    for (const auto ending : made.FindAllBelow<EffectController>(true)) ending->WhenFinished = EffectEnd::Nothing;
  });
  return {&copy, copy.FindAllBelow<ParticleSystem>(true)};
}

EffectPool::Instance EffectPool::Take() {
  while (!_free.empty()) {
    Instance instance = std::move(_free.back());
    _free.pop_back();
    if (instance.Effect) return instance;
  }
  return Make();
}

Ref<SceneObject> EffectPool::Play(const Pose& at, const Manner& manner, FunctionRef<void(SceneObject&)> setUp) {
  if (!IsSet()) return nullptr;
  Instance instance = Take();
  SceneObject& copy = *instance.Effect;
  // The parent comes first, because changing it later with the local pose kept would move the copy
  // away from its world pose.
  copy.Tf().SetParent(manner.Parent, Keep::Local);
  copy.Tf().SetPose(at.Position, at.Rotation);
  copy.Tf().SetLocalScale(_template->Root().Tf().LocalScale() * manner.Scale);
  if (setUp) setUp(copy);

  copy.SetActive(true);
  for (const auto system : instance.Systems) {
    if (!system) continue;
    system->Clear(false);
    system->Play(false);
  }
  instance.ReturnsAt = Time::Now() + manner.Lifetime;
  _busy.push_back(std::move(instance));
  return &copy;
}

std::vector<EffectPool::Instance>::iterator EffectPool::Find(Ref<SceneObject> effect) {
  // Null must not be searched for, as it would match a busy copy that has been destroyed.
  return effect ? std::ranges::find(_busy, effect, &Instance::Effect) : _busy.end();
}

void EffectPool::Fade(Ref<SceneObject> effect, double seconds) {
  const auto found = Find(effect);
  if (found == _busy.end()) return;
  for (const auto system : found->Systems)
    if (system) system->Stop(false);
  // A fade can only bring the return forward: at time 10, with a return at 12, fading for 5 keeps
  // 12 and fading for 1 gives 11.
  found->ReturnsAt = std::min(found->ReturnsAt, Time::Now() + seconds);
}

void EffectPool::Release(Ref<SceneObject> effect) {
  const auto found = Find(effect);
  if (found == _busy.end()) return;
  Instance instance = std::move(*found);
  _busy.erase(found);
  Return(std::move(instance));
}

void EffectPool::Return(Instance instance) {
  if (!instance.Effect || instance.Effect->Dying()) return;
  for (const auto system : instance.Systems) {
    if (!system) continue;
    system->Stop(false);
    system->Clear(false);
  }
  instance.Effect->SetActive(false);
  // A free copy must not stay below its parent, or it would be destroyed with it.
  instance.Effect->Tf().SetParent(nullptr, Keep::Local);
  _free.push_back(std::move(instance));
}

void EffectPool::Tick() {
  // Runs backwards, so that erasing an entry shifts only those already visited.
  for (size_t i = _busy.size(); i-- > 0;) {
    if (_busy[i].Effect && _busy[i].ReturnsAt > Time::Now()) continue;
    Instance instance = std::move(_busy[i]);
    _busy.erase(_busy.begin() + ptrdiff_t(i));
    Return(std::move(instance));
  }
}

void EffectPool::Dispose() {
  for (auto* instances : {&_busy, &_free}) {
    for (const Instance& instance : *instances)
      if (instance.Effect) instance.Effect->Destroy();
    instances->clear();
  }
}
