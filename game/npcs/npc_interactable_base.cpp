#include "game/npcs/npc_interactable_base.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/core/wait.hpp"
#include "engine/render/sprite.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/ui/windows/dialogue/dialogue_token.hpp"

REGISTER_TYPE(NpcInteractableBase);

namespace {
constexpr double FaceHeroSeconds = 0.25, BusySeconds = 1;
}

void NpcInteractableBase::Describe(Fields& f) { f("animator", _animator, Fill::Child); }

Task<Ptr<Sprite>> NpcInteractableBase::IconProvider() { return AssetRef<Sprite>("function_icon_talk_1").LoadSafe(); }
Vec3 NpcInteractableBase::WorldPosition() const { return Tf().Position(); }

LocString NpcInteractableBase::Title() const {
  const auto* character = dynamic_cast<const ICharacter*>(this);
  return character ? character->CharacterName() : LocString();
}

LocString NpcInteractableBase::Description() const {
  const auto* character = dynamic_cast<const ICharacter*>(this);
  return character ? character->Role() : LocString();
}

void NpcInteractableBase::SetInteractionVisible(IAdditionalInteraction& interaction, bool visible) {
  const Ref<IInteraction> entry = &interaction;
  if (visible) {
    AddUnique(_interactions, entry);
  } else if (const auto listed = std::ranges::find(_interactions, entry); listed != _interactions.end()) {
    _interactions.erase(listed);
  }
}

Tween NpcInteractableBase::RotateToTarget(Ref<Transform> target) {
  return target ? RotateToTarget(target->Position()) : Tweens::After(this, 0, [] {}).On(Clock::Unscaled);
}

Tween NpcInteractableBase::RotateToTarget(Vec3 position) {
  const Vec3 way = Normalized(Flat(position - Tf().Position()));
  return Tweens::Turn(Tf(), way == Vec3::Zero ? Tf().Rotation() : Quat::Look(way), FaceHeroSeconds);
}

void NpcInteractableBase::Interact(IInteraction& interaction, PlayerInteractor& interactor) {
  if (_busy > 0) return;
  if (RotateToTargetOnInteract) RotateToTarget(&interactor.Player().Tf());
  BeBusy(BusySeconds).Detach();
  if (const auto own = As<IAdditionalInteraction>(&interaction)) own->Interact(interactor);
}

Task<> NpcInteractableBase::BeBusy(double seconds) {
  ++_busy;
  co_await Wait::Seconds(seconds, this);
  --_busy;
}

void NpcInteractableBase::Detected(PlayerInteractor& playerInteractor) {
  HeroComes(playerInteractor);
  Guarded(this, [&] { PlayerDetected.Raise(playerInteractor); });
}

void NpcInteractableBase::Lost(PlayerInteractor& playerInteractor) {
  HeroLeaves(playerInteractor);
  Guarded(this, [&] { PlayerLost.Raise(playerInteractor); });
}
