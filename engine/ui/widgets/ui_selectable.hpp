// The base of widgets that can be used and have the focus, such as buttons, toggles, sliders and fields.
#pragma once
#include <optional>
#include <vector>

#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

enum class UiState : uint8_t { Normal, Hovered, Selected, Pressed, Disabled };

// Graphics and other components at or below a widget that show its state.
struct IShowsState {
  virtual void ShowState(UiState state) = 0;

 protected:
  ~IShowsState() = default;
};

class UiSelectable : public Component,
                     public IPointerEnter,
                     public IPointerExit,
                     public IPointerDown,
                     public IPointerUp,
                     public ISelect,
                     public IDeselect,
                     public IMove {
 public:
  bool Interactable() const;  // whether its own switch and the groups at and above it allow its use
  void SetInteractable(bool interactable);
  UiState State() const { return _state; }

  // Where the focus goes from here. Without links it goes to the nearest control in the direction. With links it
  // follows them, past controls that can't be used, and stays if the link for the direction is null.
  struct Links {
    Ref<UiSelectable> Left, Up, Right, Down;
    friend bool operator==(const Links&, const Links&) = default;
  };
  const std::optional<Links>& Navigation() const { return _links; }
  void Navigate(std::optional<Links> links) { _links = std::move(links); }
  UiSelectable* Neighbour(MoveDirection direction) const;

  static const std::vector<UiSelectable*>& Active();  // all that are enabled now
  static UiSelectable* First();  // gets the focus if nothing has it: the upper left one of the topmost canvas

  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  double SeenSince() const;  // when it appeared, on the unscaled clock

  void RefreshState();  // to be called after changes to what it depends on: groups, the focus

  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerEnter(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnMove(MoveDirection direction) override;
  void Describe(Fields& f) override;

 private:
  bool _interactable = true;
  bool _hovered = false, _pressed = false, _selected = false;
  UiState _state = UiState::Normal;
  std::optional<Links> _links;
  double _cameAt = 0;
  std::optional<uint64_t> _wentInFrame;
};
