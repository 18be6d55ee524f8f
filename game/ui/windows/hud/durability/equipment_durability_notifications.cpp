#include "game/ui/windows/hud/durability/equipment_durability_notifications.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EquipmentDurabilityNotifications);

void EquipmentDurabilityNotifications::Describe(Fields& f) {
  f("rightHand1", _rightHand1, Fill::Required);
  f("rightHand2", _rightHand2, Fill::Required);
  f("leftHand1", _leftHand1, Fill::Required);
  f("leftHand2", _leftHand2, Fill::Required);
  f("helmet", _helmet, Fill::Required);
  f("body", _body, Fill::Required);
  f("arms", _arms, Fill::Required);
  f("legs", _legs, Fill::Required);
  f("weaponNotInHand", _weaponNotInHand);
  f("weaponIcons", _weaponIcons);
  f("safeAreaPadding", _safeAreaPadding);
}

void EquipmentDurabilityNotifications::OnCreated() {
  _rect = Find<UiRect>();
  _parent = Tf().Parent()->Find<UiRect>();
  _basePosition = _rect->AnchoredPosition();
  Bind().Detach();
}

Task<> EquipmentDurabilityNotifications::Bind() {
  while (!Facade::Player || !Facade::Player->Equipment().IsInitialized()) co_await Wait::NextFrame(this);
  PlayerEquipment& equipment = Facade::Player->Equipment();
  _rightHand1->Initialize(equipment.RightArm(), _weaponNotInHand, _weaponIcons);
  _rightHand2->Initialize(equipment.RightArm2(), _weaponNotInHand, _weaponIcons);
  _leftHand1->Initialize(equipment.LeftArm(), _weaponNotInHand, _weaponIcons);
  _leftHand2->Initialize(equipment.LeftArm2(), _weaponNotInHand, _weaponIcons);
  _helmet->Initialize(equipment.Head());
  _body->Initialize(equipment.Body());
  _arms->Initialize(equipment.Gloves());
  _legs->Initialize(equipment.Boots());
}

void EquipmentDurabilityNotifications::OnFrame() {
  const std::array key{Screen::SafeArea().Min.X, float(Screen::Size().X), _parent->Length(Axis::X)};
  if (std::exchange(_safeAreaKey, key) != key) KeepClearOfSafeArea(Screen::SafeArea(), float(Screen::Size().X));
}

void EquipmentDurabilityNotifications::KeepClearOfSafeArea(Rect safeArea, float screenWidth) {
  if (screenWidth <= 0) return;
  const float inset = safeArea.Min.X / screenWidth * _parent->Length(Axis::X);
  float left = Infinity;
  for (auto icon : Icons())
    left = std::min(left, icon->Tf().LocalPosition().X + icon->Find<UiRect>()->LocalRect().Min.X);
  const float unshifted = Tf().LocalPosition().X - _safeAreaShift;
  const float room = unshifted - _parent->LocalRect().Min.X + left * Tf().LocalScale().X;
  _safeAreaShift = inset > 0 ? std::max(inset + _safeAreaPadding - room, 0.f) : 0;
  _rect->SetAnchoredPosition(_basePosition + Vec2{_safeAreaShift, 0});
}
