// The hero's marks on the ground: his steps, where he rolls, and where he lands.
#pragma once
#include "game/props/footprints/foot_print_stamps.hpp"

class Player;

// Belongs on the Player's object; the Player adds it.
class FootPrints : public Component {
 public:
  const FootPrintStamps* Stamps() const { return _stamps ? &*_stamps : nullptr; }

  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDestroyed() override;

 private:
  void OnStepped(const Transform& foot, const CastHit& hit);
  void OnDiveRolled(int staminaPrice);
  void OnRollEnded();
  void OnLanded(float height);
  void AddPatch(FootPrintStampKind kind, bool jitter);

  Ref<Player> _player;
  std::optional<FootPrintStamps> _stamps;
  bool _rolling = false;  // a dash doesn't count
};
