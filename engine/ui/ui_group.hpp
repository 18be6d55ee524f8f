// Fades a whole tree, except canvases in it that sort themselves, or switches off its controls.
#pragma once
#include "engine/scene/component.hpp"

class UiGroup : public Component {
 public:
  float Alpha() const { return _alpha; }  // its own, without those of the groups above
  void SetAlpha(float alpha);
  bool Interactable() const { return _interactable; }  // if not, no control at or below its object can be used
  void SetInteractable(bool interactable);
  bool BlocksHits() const { return _blocksHits; }  // if not, pointers pass through its object and all below
  void SetBlocksHits(bool blocks) { _blocksHits = blocks; }
  // Whether the groups above have no effect on its object and all below.
  bool IgnoresParents() const { return _ignoresParents; }

  // These combine the groups at and above an object.
  static bool InteractableAt(const Transform& what);
  static bool BlocksHitsAt(const Transform& what);
  static double SeenSince(const Transform& what);  // when a group last faded it in, on the unscaled clock

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void ShowStates();
  float _alpha = 1;
  double _seenSince = 0;
  bool _interactable = true, _blocksHits = true, _ignoresParents = false;
};
