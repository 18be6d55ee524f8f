// The part of a control that shows a value and lets it be changed, for commands and for arguments alike.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/ui/layout_size.hpp"
#include "game/devtools/members/member_descriptor.hpp"

class UiButton;
class UiDropdown;
class UiInputField;
class UiToggle;
class UiToggleGroup;

struct ValueToShow {
  std::string Value;
  std::vector<std::string> Values;  // to choose from, if they are known
  bool MayBeNone = false;
  NumberKind Number = NumberKind::None;
};

class ValueControl : public Component {
 public:
  Event<const std::string&> Chosen;  // raised when a developer chooses a value, not by Show

  virtual void Show(const ValueToShow& what) = 0;
  virtual std::optional<std::string> Value() const = 0;
  virtual void Deselect() {}  // clears the choice, but keeps typed text
  virtual LayoutSize WidthFor(LayoutSize besideItsLabel) const { return besideItsLabel; }
};

class ToggleValue : public ValueControl {
 public:
  void OnCreated() override;
  void Show(const ValueToShow& what) override;
  std::optional<std::string> Value() const override;
  void Describe(Fields& f) override { f("toggle", _toggle, Fill::Child); }

 private:
  Ref<UiToggle> _toggle;
};

class SwitchValue : public ValueControl {
 public:
  void OnCreated() override;
  void Show(const ValueToShow& what) override;
  std::optional<std::string> Value() const override;
  void Deselect() override { Select({}); }
  LayoutSize WidthFor(LayoutSize besideItsLabel) const override;
  void Describe(Fields& f) override;

 private:
  void Select(std::string_view value);
  Ref<UiToggleGroup> _group;
  std::vector<Ref<UiToggle>> _toggles;
  std::vector<std::string> _values;
  bool _mayBeNone = false;
};

class DropdownValue : public ValueControl {
 public:
  void OnCreated() override;
  void Show(const ValueToShow& what) override;
  std::optional<std::string> Value() const override;
  void Deselect() override;
  void Describe(Fields& f) override { f("dropdown", _dropdown, Fill::Child); }

 private:
  Ref<UiDropdown> _dropdown;
};

class InputValue : public ValueControl {
 public:
  void OnCreated() override;
  void Show(const ValueToShow& what) override;
  std::optional<std::string> Value() const override;
  LayoutSize WidthFor(LayoutSize besideItsLabel) const override;
  void Describe(Fields& f) override;

 private:
  Ref<UiInputField> _input;
  Ref<UiButton> _run;  // null if the control is for an argument
};
