#include "game/player/input/target_health_bar.hpp"

#include "game/combat/health/health.hpp"

REGISTER_TYPE(TargetHealthBar);

void TargetHealthBar::Follow(Health& health) {
  auto show = [this](const HpChangedEventArgs& change) {
    _fill->SetLocalScale({change.Sender->NormalizedValue(), 1, 1});
  };
  health.ValueChanged.Add(this, show);
  show({&health});
}
