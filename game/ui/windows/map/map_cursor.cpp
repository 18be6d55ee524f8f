// The cross in the middle of the map, which is a gamepad's pointer. While it has the focus the left stick moves the map
// under it, and the south button does what a tap there would. The d-pad leads the focus on to the controls.
#include "engine/input/input.hpp"
#include "engine/input/input_feel.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/map/notes/map_notes_layer.hpp"
#include "game/ui/windows/map/pins/map_pin_board.hpp"
#include "game/ui/windows/map/window_map.hpp"

class MapCursor : public UiSelectable, public ISubmit {
 public:
  void OnFrame() override {
    const bool hasFocus = State() == UiState::Selected;
    _group->SetAlpha(hasFocus ? 1 : 0);
    _pickHelp->SetActive(hasFocus);  // otherwise the south button presses the focused control
    _help->SetActive(WindowManager::ActiveWindows.Topmost().Get() == _map.Get());
    if (!hasFocus || Stick() == Vec2{}) return;
    _map->StopMoving();
    _map->Scroll().ScrollBy(Stick() * Length(Stick()) * InputFeel::StickScrollSpeed *
                            float(Time::Delta(Clock::Unscaled)));
  }

  void OnMove(MoveDirection direction) override {
    if (Stick() == Vec2{}) UiSelectable::OnMove(direction);
  }

  void OnSubmit() override {
    const Rect place = Area().ScreenRect();
    if (const auto pin = _map->Pins().NearestShown(place.Center(), place.Width() / 2))
      _map->Pins().Select(pin);
    else
      _notes->Tap(place.Center());
  }

  void Describe(Fields& f) override {
    UiSelectable::Describe(f);
    f("group", _group, Fill::Required);
    f("help", _help, Fill::Required);
    f("pickHelp", _pickHelp, Fill::Required);
    f("map", _map, Fill::Parent);
    f("notes", _notes, Fill::Scene);
  }

 private:
  static Vec2 Stick() { return Input::Value(PadControl::LeftStick); }

  Ref<UiGroup> _group;
  Ref<SceneObject> _help, _pickHelp;
  Ref<Window_Map> _map;
  Ref<MapNotesLayer> _notes;
};
REGISTER_TYPE(MapCursor);
