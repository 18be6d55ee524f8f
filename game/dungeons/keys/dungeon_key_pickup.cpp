#include "game/dungeons/keys/dungeon_key_pickup.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/render/sprite.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

REGISTER_TYPE(DungeonKeyPickup);

void DungeonKeyPickup::Bind(KeySpot spot) {
  _spot = std::move(spot);
  _gate.Bind();
  _glint->SetActive(true);
}

Task<Ptr<Sprite>> DungeonKeyPickup::IconProvider() { return AssetRef<Sprite>("function_icon_shine").LoadSafe(); }

void DungeonKeyPickup::Interact(IInteraction&, PlayerInteractor&) {
  if (!_gate.TryTake()) return;
  Object().Destroy();  // at the end of the frame, whatever comes of it
  if (!Take()) return;
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  if (Facade::Popup) Facade::Popup->ShowWarning(FoundText());
}

bool DungeonKeyPickup::Take() const {
  switch (_kind) {
    case DungeonPickupKind::Key: return DungeonKeys::Take(_spot);
    case DungeonPickupKind::Fragment: return DungeonFragments::Take(_spot);
    case DungeonPickupKind::Relic: return false;
  }
  return false;
}

LocString DungeonKeyPickup::FoundText() const {
  if (_kind == DungeonPickupKind::Key)
    return {"Master", "Dungeon Key Found", DungeonKeys::Found(), DungeonKeys::Required()};
  return {"Master", "Dungeon Fragment Found", DungeonFragments::Found(), DungeonFragments::Required()};
}

void DungeonKeyPickup::OnCreated() { _visualRest = _visual->LocalPosition(); }

void DungeonKeyPickup::OnFrame() {
  constexpr float DegreesPerSecond = 90, BobHeight = 0.12f, BobSpeed = 2;
  _visual->SetRotation(Quat::AngleAxis(DegreesPerSecond * float(Time::Delta()), Vec3::Up) * _visual->Rotation());
  _visual->SetLocalPosition(_visualRest + Vec3::Up * BobHeight * float(std::sin(Time::Now() * BobSpeed)));
}

void DungeonKeyPickup::Describe(Fields& f) {
  f("kind", _kind);
  f("name", _name, Fill::Required);
  f("visual", _visual, Fill::Required);
  f("glint", _glint, Fill::Required);
}
