// Short effects and sounds of powers. An empty reference does nothing, so data may leave any of them out.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/pose.hpp"
#include "game/audio/audio_effect.hpp"

class Player;

// These functions return at once, and load the effect or sound in the background. An effect is destroyed after
// `lifetime` seconds; if that is 0, it has to end itself. To play one effect many times, use an EffectPool.
namespace MinotaurMechanicFx {
void PlaySfx(const AssetRef<AudioEffect>& sound, Vec3 position, float volume = 1);
void SpawnVfx(const AssetRef<Template>& effect, const Pose& at, double lifetime);
void SpawnVfx(const AssetRef<Template>& effect, Ref<Transform> parent, double lifetime);  // at the template's own pose
void SpawnSkinVfx(const AssetRef<Template>& effect, Ref<Player> hero, double lifetime);   // emitted from his skin
}  // namespace MinotaurMechanicFx
