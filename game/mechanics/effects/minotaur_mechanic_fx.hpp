// What powers show and let be heard for a moment. An empty reference does nothing, so data may leave any of them out.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/pose.hpp"
#include "game/audio/audio_effect.hpp"

class Player;

// Nobody waits for these: they load by themselves. An effect is destroyed after its lifetime, or ends itself if that is
// 0. For many plays of one effect use an EffectPool.
namespace MinotaurMechanicFx {
void PlaySfx(const AssetRef<AudioEffect>& sound, Vec3 position, float volume = 1);
void SpawnVfx(const AssetRef<Template>& effect, const Pose& at, double lifetime);
void SpawnVfx(const AssetRef<Template>& effect, Ref<Transform> parent, double lifetime);  // placed by the template
void SpawnSkinVfx(const AssetRef<Template>& effect, Ref<Player> hero, double lifetime);   // out of his skin
}  // namespace MinotaurMechanicFx
