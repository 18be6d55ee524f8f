// A switch that is on or off. In a UiToggleGroup only one is on at a time.
#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiToggleGroup;

class UiToggle : public UiSelectable, public IPointerClick, public ISubmit {
 public:
  bool IsOn() const { return _isOn; }
  void SetOn(bool on) { Set(on, true); }
  void SetOnQuietly(bool on) { Set(on, false); }  // without an event
  Event<bool> Changed;

  UiToggleGroup* Group() const { return _group.Get(); }
  void SetGroup(UiToggleGroup* group);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit() override;
  void Describe(Fields& f) override;

 private:
  friend class UiToggleGroup;
  void Set(bool on, bool tell);
  void ShowMark();
  bool _isOn = false;
  Ref<UiToggleGroup> _group;
  Ref<SceneObject> _mark;  // active while it is on
};

// A group of toggles. When one is switched on, the others are switched off.
class UiToggleGroup : public Component {
 public:
  bool AllowsNone = false;                                         // if not, the last one that is on stays on
  std::vector<Ref<UiToggle>> Toggles() const { return _toggles; }  // that are enabled
  UiToggle* On() const;                                            // the first one that is on, or null

  void Describe(Fields& f) override;

 private:
  friend class UiToggle;
  bool IsAnotherOn(const UiToggle& than) const;
  void Join(UiToggle& toggle);
  void SwitchOthersOff(UiToggle& on, bool tell);
  void Leave(UiToggle& toggle);
  std::vector<Ref<UiToggle>> _toggles;
};
