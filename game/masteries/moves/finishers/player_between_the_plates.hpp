// The point of a dagger passes between the armour plates of whoever can't move out of its way.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "game/combat/health/health_base.hpp"

class AudioEffect;
class Player;
class PlayerParry;
class Weapon;

class PlayerBetweenThePlates : public Component {
 public:
  float IgnoredShare(const DamageValidationEventArgs& hit) const;  // of armour and resist

  bool IsDaggerPierce(const DamageValidationEventArgs& hit) const;
  bool IsHelpless(const DamageValidationEventArgs& hit) const;  // the victim: struck in the back, down or off balance
  bool IsWielded(const Weapon& weapon) const;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void AnnounceBoostedHit(DamageValidationEventArgs& hit);

  Ref<Player> _player;
  Ref<PlayerParry> _parry;
  AssetRef<AudioEffect> _crunch;
  Color _popupColor{0.85f, 0.85f, 0.8f, 1};
  float _popupHeight = 1.3f;
  std::optional<uint64_t> _lastPopupFrame;
};
