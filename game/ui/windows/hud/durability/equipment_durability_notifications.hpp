// The warnings of wear at the left edge of the screen: one for each weapon and each piece of armour.
#pragma once
#include <array>

#include "engine/ui/ui_rect.hpp"
#include "game/ui/windows/hud/durability/equipment_durability_notification.hpp"

class EquipmentDurabilityNotifications : public Component {
 public:
  void KeepClearOfSafeArea(Rect safeArea, float screenWidth);  // both in pixels

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  using Notification = EquipmentDurabilityNotification;
  Task<> Bind();
  std::array<Ref<Notification>, 8> Icons() const {
    return {_rightHand1, _rightHand2, _leftHand1, _leftHand2, _helmet, _body, _arms, _legs};
  }

  Ref<Notification> _rightHand1, _rightHand2, _leftHand1, _leftHand2, _helmet, _body, _arms, _legs;
  Notification::InactiveLook _weaponNotInHand;
  Notification::WeaponIcons _weaponIcons;
  float _safeAreaPadding = 8;

  Ref<UiRect> _rect, _parent;
  Vec2 _basePosition;
  float _safeAreaShift = 0;
  std::array<float, 3> _safeAreaKey{};  // the cut-out and the widths of screen and parent at the last layout
};
