/*
 * Gives every piper its notes, its pan pipes and a part of one shared tune, and takes the sound
 * away when the piper dies. OnPiperSpawned starts all three and leaves a callback with WhenKilled,
 * which ends the part before it reports the death. The parts share _music: PlayPart reads it to
 * join the tune in step and adds to it, and EndPart removes from it.
 */
#include "engine/scene/clone.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/dungeons/revel/hewn_cave_revel.hpp"
#include "game/dungeons/revel/hewn_cave_syrinx.hpp"

void HewnCaveRevel::OnPiperSpawned(int index, SceneObject& piper) {
  const Ref<SceneObject> notes = _piperNotes ? &Clone(_piperNotes->Root(), Place::Under(piper.Tf())) : nullptr;
  HoldSyrinx(&piper).Detach();
  const auto part = PlayPart(index, piper.Tf().Position());
  WhenKilled(piper, {this, [this, notes, part] {
                       if (notes) notes->Destroy();
                       EndPart(part);
                       OnPiperDown();
                     }});
}

// Plays a piper's part of the tune, beginning where the other parts are now.
Ref<CustomAudioSource3D> HewnCaveRevel::PlayPart(int index, Vec3 position) {
  if (_pipesParts.empty()) return nullptr;
  // A source that has stopped or has no clip gives no position to follow. If none is playing, the
  // new part starts at its beginning.
  const auto playing = std::ranges::find_if(
      _music, [](const auto& part) { return part && part->Source().IsPlaying() && part->Source().Clip; });
  const std::optional<int64_t> sample =
      playing == _music.end() ? std::nullopt : std::optional((*playing)->Source().Sample());

  constexpr bool IsLooped = true;
  // The index wraps around: with three parts, the piper with index 3 plays part 0 again.
  const auto part = SoundManager::PlaySfx(position, _pipesParts[size_t(index) % _pipesParts.size()], IsLooped);
  if (!part) return nullptr;
  // The remainder keeps the position inside a shorter clip: sample 100000 in a clip of 90000
  // becomes 10000.
  if (const auto& clip = part->Source().Clip; clip && clip->Samples() > 0 && sample)
    part->Source().SetSample(*sample % clip->Samples());
  _music.push_back(part);
  return part;
}

void HewnCaveRevel::EndPart(Ref<CustomAudioSource3D> part) {
  // Only a part still listed in _music is disposed, so a second call for it does nothing.
  if (std::erase(_music, part) > 0 && part && !part->IsDisposed) part->Dispose();
}

// The piper's wand appears in his hand some frames after he does.
Task<> HewnCaveRevel::HoldSyrinx(Ref<SceneObject> piper) {
  constexpr double WandWait = 3, Interval = 0.25;
  if (!_syrinx) co_return;
  const auto hand = HewnCaveSyrinx::HandOf(*piper);
  // Tries at 0, 0.25 and so on up to 2.75 seconds, twelve times in all, then gives up and leaves
  // the wand visible.
  for (double waited = 0; hand && waited < WandWait && piper; waited += Interval) {
    if (const auto wand = HewnCaveSyrinx::WandOf(*piper, *hand)) {
      const SceneObject& syrinx = Clone(_syrinx->Root(), Place::Under(wand->Tf()));
      // The syrinx hangs under the wand, so Hide has to spare it or it would vanish with the
      // wand's own meshes.
      HewnCaveSyrinx::Hide(*wand, syrinx.Tf());
      co_return;
    }
    co_await Wait::Seconds(Interval, this);
  }
}
