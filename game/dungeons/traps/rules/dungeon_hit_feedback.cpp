/*
 * Plays a sound and a pooled effect where a hit lands. Play takes an idle effect for the address
 * or starts loading a new one, Show restarts it and notes when it is due, and Tick must be called
 * regularly to bring due effects back to their pool. ResetStatics empties both tables, so a load
 * that is under way must cope with its pool being gone.
 */
#include "game/dungeons/traps/rules/dungeon_hit_feedback.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/particles/effect_controller.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/dungeons/run/dungeon_run_runner.hpp"

namespace {
struct Pool {
  std::vector<Ref<SceneObject>> Idle;
  size_t Loading = 0;
};
struct Shown {
  Pool* Home;
  Ref<SceneObject> Effect;
  double ReleaseAt;
};
Table<std::string, Pool> pools;  // by address; its entries never move
std::vector<Shown> shownEffects;

void Show(Pool& pool, SceneObject& effect, Vec3 position) {
  effect.Tf().SetPosition(position);
  effect.SetActive(false);
  effect.SetActive(true);  // its particles begin anew
  shownEffects.push_back({&pool, &effect, Time::Now() + DungeonHitFeedback::Lifetime});
}

void Release(Pool& pool, Ref<SceneObject> effect) {
  if (!effect) return;
  if (pool.Idle.size() >= DungeonHitFeedback::MaxPooledPerAddress) {
    effect->Destroy();
    return;
  }
  effect->SetActive(false);
  pool.Idle.push_back(effect);
}

Ref<SceneObject> TakeIdle(Pool& pool) {
  // Effects can be destroyed while they lie idle, so dead ones are dropped until a live one turns
  // up.
  while (!pool.Idle.empty()) {
    const Ref<SceneObject> effect = pool.Idle.back();
    pool.Idle.pop_back();
    if (effect) return effect;
  }
  return nullptr;
}

void KeepWhenFinished(const SceneObject& effect) {
  constexpr bool AlsoInactive = true;
  // An effect that destroyed itself at its end could not be used again.
  for (const auto& end : effect.FindAllBelow<EffectController>(AlsoInactive))
    if (end->WhenFinished == EffectEnd::Destroy) end->WhenFinished = EffectEnd::Disable;
}

Task<> LoadAndShow(std::string address, Vec3 position) {
  ++pools[address].Loading;
  const Finally arrived{[&] {
    // The pools may have been cleared during the load: Find makes no new entry, and the test for
    // more than 0 keeps the unsigned count from wrapping.
    if (Pool* pool = pools.Find(address); pool && pool->Loading > 0) --pool->Loading;
  }};
  const auto effect = co_await Assets::Spawn(address, Place::At(position, {}, &DungeonRunRunner::Ensure()));
  if (!effect) co_return;
  KeepWhenFinished(*effect);
  Show(pools[address], *effect, position);
}
}  // namespace

START_UP(ResetStatics, [] {
  // Shown entries hold pointers into pools, so the two must be cleared together.
  shownEffects.clear();
  pools.Clear();
});

void DungeonHitFeedback::Play(Ref<const IWeaponElementalDamage> source, Vec3 position) {
  if (source) Play(std::string(source->HitVfxAddress()), std::string(source->HitSfxAddress()), position);
}

void DungeonHitFeedback::Play(const std::string& vfxAddress, const std::string& sfxAddress, Vec3 position) {
  if (!sfxAddress.empty()) SoundManager::PlaySfx(sfxAddress, position).Detach();
  if (vfxAddress.empty()) return;
  Pool& pool = pools[vfxAddress];
  // Up to 6 effects per address load at once; a hit beyond that keeps its sound but shows nothing.
  // Effects on show are not counted.
  if (const auto effect = TakeIdle(pool))
    Show(pool, *effect, position);
  else if (pool.Loading < MaxPooledPerAddress)
    LoadAndShow(vfxAddress, position).Detach();
}

void DungeonHitFeedback::Tick() {
  std::erase_if(shownEffects, [](const Shown& shown) {
    if (shown.ReleaseAt > Time::Now()) return false;
    Release(*shown.Home, shown.Effect);
    return true;
  });
}
