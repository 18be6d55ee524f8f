// The card of a dungeon's endless floor.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/scene/component.hpp"

class AudioEffect;
class UILocalizedLabel;
class UiButton;

class UIDungeonEndlessCard : public Component {
 public:
  // A press raises one of the two, according to the lock.
  Event<UIDungeonEndlessCard&> Clicked, LockedClicked;

  bool IsUnlocked() const { return _isUnlocked; }
  void SetUnlocked(bool unlocked);
  UiButton& Face() const { return *_button; }
  void SetRecord(int deepest);  // 0 hides it

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Press();

  Ref<UiButton> _button;
  // Objects that are active in one state and inactive in the other.
  std::vector<Ref<SceneObject>> _locked, _unlocked;
  Ptr<AudioEffect> _lockedSfx;
  Ref<UILocalizedLabel> _record;
  // Until SetUnlocked is called, a press counts as one on a locked card.
  bool _isUnlocked = false;
};
