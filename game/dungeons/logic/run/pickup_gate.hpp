// Lets a pickup be taken once, and not before it is bound to its spot.
#pragma once

class PickupGate {
 public:
  void Bind() { _bound = true; }
  bool IsBound() const { return _bound; }
  bool IsTaken() const { return _taken; }
  bool CanInteract() const { return _bound && !_taken; }

  bool TryTake() {
    if (!CanInteract()) return false;
    _taken = true;
    return true;
  }

 private:
  bool _bound = false, _taken = false;
};
