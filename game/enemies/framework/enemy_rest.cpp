#include "game/enemies/framework/enemy_rest.hpp"

#include "engine/data/types.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/frame_callbacks.hpp"
#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

REGISTER_TYPE(EnemyRest);

void EnemyRest::OnCreated() {
  _ai = Find<AI>();
  _ai->MoverDisabler.Deactivated.Add(this, &EnemyRest::End);
  _ai->TargetFinder()->TargetChanged.Add(this, [this](TargetFinder&) { End(); });
  _ai->Health()->DamageTaken.Add(this, [this](const DamageTakenEventArgs&) { End(); });
}

void EnemyRest::OnDisabled() {
  UpdateManager::Unregister(this);
  if (!Dying()) End();
}

bool EnemyRest::MayRest() const {
  if (_ai->CloseEnoughToPlayer() || _ai->TargetFinder()->Target() || !_ai->Leash().IsSlack()) return false;
  if (_ai->HasDetachedAgent() && _ai->Controller() && !_ai->Controller()->IsGrounded() && !Find<IFlier>()) return false;
  for (Component* part : Object().Components()) {
    if (auto* pool = As<RegeneratingPool>(part); pool && pool->Value() < pool->MaxValue()) return false;
    if (auto* busy = As<IRestless>(part); busy && busy->IsRestless()) return false;
  }
  const Ref<Renderer> body = _ai->Animator()->Animator().FindBelow<Renderer>();
  return body && !body->IsVisible();
}

void EnemyRest::Begin() {
  if (std::exchange(_isResting, true)) return;
  for (Ref<Component> part : FindAllBelow<Component>()) {
    if (!part->Running() || part.Get() == _ai.Get()) continue;
    if (const Ref<Animator> animator = part.As<Animator>()) {
      animator->SetEnabled(false);
      _stopped.push_back(animator);
    } else {
      FrameCallbacks::Remove(*part);
      _resting.push_back(part);
    }
  }
}

void EnemyRest::End() {
  if (!std::exchange(_isResting, false)) return;
  for (Ref<Animator> animator : std::exchange(_stopped, {}))
    if (animator) animator->SetEnabled(true);
  for (Ref<Component> part : std::exchange(_resting, {})) {
    if (!part || !part->Running()) continue;
    FrameCallbacks::Remove(*part);  // avoids adding it twice if it was disabled and enabled
    FrameCallbacks::Add(*part);
  }
}
