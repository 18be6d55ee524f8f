#include "game/world/mechanisms/env_torch.hpp"

#include "engine/physics/collider.hpp"
#include "engine/render/sprite.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(EnvTorch);
REGISTER_TYPE(TorchInteractable);
REGISTER_TYPE(DeactivateEnvTorchDelayed);
REGISTER_TYPE(EnvTorchAsGatesLocker);

void EnvTorch::Show(bool isLit) {
  _isActivated = isLit;
  _activeFx->SetActive(isLit);
}

void EnvTorch::Activate() {
  if (_isActivated) return;
  Show(true);  // before the flag: its listeners may put the fire out again at once
  SoundManager::PlaySfx(Tf().Position(), _activateSfx);
  Flag() = true;
}

void EnvTorch::ActivateNoSfx() { Show(true); }

void EnvTorch::Deactivate() {
  if (!_isActivated) return;
  Show(false);
  Flag() = false;
}

void EnvTorch::OnTriggerEnter(Collider& other) {
  // Not the hero's triggers, which reach far beyond his body.
  if (_autoActivate && !other.IsTrigger() && other.FindAbove<Player>()) Activate();
}

void EnvTorch::Describe(Fields& f) {
  DescribeFlag(f);
  f("activateSfx", _activateSfx);
  f("activeFx", _activeFx, Fill::Required);
  f("autoActivate", _autoActivate);
}

Task<Ptr<Sprite>> TorchInteractable::IconProvider() { return AssetRef<Sprite>("function_icon_fire").LoadSafe(); }

Task<> TorchInteractable::Use(Ref<Player>) {
  _torch->Activate();
  co_return;
}

void DeactivateEnvTorchDelayed::OnFirstFrame() {
  _torch->Flag().ValueChanged.Add(this, [this](const auto& change) {
    if (change.NewValue) BurnDown().Detach();
  });
  if (_torch->Flag()) BurnDown().Detach();  // the hero left while the torch burnt, and has come back
}

Task<> DeactivateEnvTorchDelayed::BurnDown() {
  co_await Wait::Seconds(_delay, this);
  if (Enabled()) _torch->Deactivate();
}

void DeactivateEnvTorchDelayed::Describe(Fields& f) {
  f("torch", _torch, Fill::Parent);
  f("delay", _delay);
}

GatesValidationState EnvTorchAsGatesLocker::State() const {
  return _torch->Flag() ? GatesValidationState::Unlocked : GatesValidationState::Locking;
}

Task<std::optional<EnvTorchAsGatesLocker::ValidationMetaData>> EnvTorchAsGatesLocker::ValidateInternal(
    Ref<PlayerInteractor>) {
  co_return ValidationMetaData{{"Master", "Ignite the fire"}};
}

void EnvTorchAsGatesLocker::OnFirstFrame() {
  GatesInteractionValidatorBase::OnFirstFrame();
  _torch->Flag().ValueChanged.Add(this, [this](const auto&) { FireUpdatedEvent(); });
}

void EnvTorchAsGatesLocker::Describe(Fields& f) {
  GatesInteractionValidatorBase::Describe(f);
  f("torch", _torch, Fill::Parent);
}
