// Fades a whole tree, or takes it out of play.
#pragma once
#include "engine/scene/component.hpp"

class UiGroup : public Component {
 public:
  float Alpha() const { return _alpha; }  // times those of the groups above
  void SetAlpha(float alpha);
  bool Interactable() const { return _interactable; }  // else no button below it can be used
  void SetInteractable(bool interactable);
  bool BlocksHits() const { return _blocksHits; }  // else pointers pass through all below it
  void SetBlocksHits(bool blocks) { _blocksHits = blocks; }
  // What the groups above say doesn't count below it.
  bool IgnoresParents() const { return _ignoresParents; }

  // Of the groups above, that of the object itself included.
  static bool InteractableAt(const Transform& what);
  static bool BlocksHitsAt(const Transform& what);
  static double SeenSince(const Transform& what);  // on the unscaled clock

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void ShowStates();
  float _alpha = 1;
  double _seenSince = 0;
  bool _interactable = true, _blocksHits = true, _ignoresParents = false;
};
