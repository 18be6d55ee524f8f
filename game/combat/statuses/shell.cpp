/*
 * Stops a body under a covering material, then either frees it or replaces it by chunks. Close
 * holds the animator and the movers, switches the cloth off and starts to load the material; Open
 * cancels that load and takes everything back. Shatter goes through Open too, but marks the shell
 * as broken first, so that the hold stays. The holds use the key of the shell's kind, which Close
 * and Open must share.
 */
#include "game/combat/statuses/shell.hpp"

#include "engine/cloth/bone_cloth.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/sound/sound_listener.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/statuses/shatter_hit.hpp"
#include "game/effects/figure_renderers.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

void Shell::Close() {
  _closing = CancelSource::Linked(this);
  Hold(true);
  _cloth = _body.FindAllBelow<BoneCloth>();
  // Cloth that was already off is forgotten here, or Open would switch it on.
  std::erase_if(_cloth, [](Ref<BoneCloth> cloth) { return !cloth->Enabled(); });
  for (const auto cloth : _cloth) cloth->SetEnabled(false);
  PutOnMaterial().Detach();
}

void Shell::Open() {
  // A load that is still under way then ends without covering the body.
  _closing.Cancel();
  for (const auto renderer : std::exchange(_covered, {}))
    if (renderer) renderer->Uncover(_material);
  // A broken body stays held. This matters for the hero, whose object isn't destroyed.
  if (_isBroken) return;
  Hold(false);
  for (const auto cloth : std::exchange(_cloth, {}))
    if (cloth) cloth->SetEnabled(true);
}

void Shell::Hold(bool isHeld) const {
  if (const auto animator = _body.Find<CharacterAnimator>()) {
    if (isHeld) animator->SetLocked(false, 0);
    animator->SpeedScaler.Set(_kind.Key, isHeld ? 0 : 1);
  }
  if (const auto enemy = _body.Find<AI>()) enemy->MoverDisabler.Set(_kind.Key, isHeld);
  if (const auto mover = _body.Find<PlayerMover>()) {
    mover->MovementDeactivator.Set(_kind.Key, isHeld);
    mover->RotationDeactivator.Set(_kind.Key, isHeld);
  }
}

Task<> Shell::PutOnMaterial() {
  // A copy of the token, because another Close replaces _closing during the load. The copy still
  // tells whether this call's shell has been opened.
  const CancelToken closing = _closing;
  const Ptr<Material> material = co_await Assets::Load<Material>(_kind.Material).Wait();
  if (closing.Cancelled()) co_return;
  // Kept as a member because Open needs the same material to uncover the parts.
  _material = material;
  CollectFigureRenderers(_body, _covered);
  if (!_kind.CoversPlainMeshes) std::erase_if(_covered, [](Ref<Renderer> part) { return !part.As<SkinnedRenderer>(); });
  for (const auto renderer : _covered) renderer->Cover(_material);
}

void Shell::Shatter() {
  // The flag must be set before Open, which reads it. A second call finds it set and does nothing.
  if (std::exchange(_isBroken, true)) return;
  Open();  // takes the shell's material off any part that outlasts the body
  const Vec3 position = _body.Tf().Position();
  SoundManager::PlaySfx(std::string(_kind.BreakSound), position).Detach();
  Assets::Spawn(std::string(_kind.Chunks), Place::At(position)).Detach();
  RemoveBody();
}

Task<> Shell::ShatterNextFrame() {
  co_await Wait::NextFrame(this);
  Shatter();
}

void Shell::RemoveBody() const {
  // The camera, the HUD and the window of his defeat depend on the hero. So he only becomes invisible, and can't be
  // revived.
  if (const auto hero = _body.Find<Player>()) {
    hero->ReviveDisabler.Activate(_kind.Key);
    for (const auto renderer : _body.FindAllBelow<Renderer>(true)) renderer->SetEnabled(false);
    return;
  }
  // A listener below the body would be destroyed with it, so it is detached first.
  if (const auto ears = _body.FindBelow<SoundListener>()) ears->Tf().SetParent(nullptr);
  _body.Destroy();
}

// The arguments are copies and no member is used, so the chips can still appear if the shell is
// gone when the load ends.
Task<> Shell::SpawnCrackChips(ShellKind kind, Vec3 position) {
  SoundManager::PlaySfx(std::string(kind.BreakSound), position, false, ShatterHit::ChipsVolumeScale).Detach();
  const Ptr<Template> chunks = co_await Assets::Load<Template>(kind.Chunks).ReleaseWithScene().Wait();
  Clone(chunks->Root(), Place::At(position), [](SceneObject& chips) {
    ShatterHit::Shrink(chips);
  }).Destroy(ShatterHit::ChipsLifetime);
}
