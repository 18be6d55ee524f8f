// Commands that print what the interface shows, and open its windows.
#include "engine/camera/screen.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/hit_test.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/settling.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"
#include "game/ui/kit/widgets/pad_shortcuts.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

namespace {
// Answers questions about the interface as it stands at the moment of the call. Some commands take
// a path and look up one object through UiDriver; the checks of whole screens walk
// UiSelectable::Active() and use hit tests to learn what a press would reach. Those checks call
// UiCanvas::FlushAll() before they measure, because they read places and sizes straight
// afterwards. Touchables feeds the two checks of gaps, and FollowSteps feeds the check of gamepad
// focus. A check that returns a list leaves it empty if it finds nothing to report.
std::string Read(std::string path) { return UiDriver().Read(path); }

// Multiplies the alpha of the groups from the object up to the root. Groups at 0.1 and 0.05 give
// 0.005, which counts as faded out. Only groups matter here: an object that is covered or off the
// screen still counts as shown.
bool Shown(std::string path) {
  constexpr float Faintest = 0.01f;
  const UiDriver driver;
  // A path that leads nowhere is a plain "no" here, so Has must be asked before Find.
  if (!driver.Has(path)) return false;
  float alpha = 1;
  for (const Transform* at = &driver.Find(path).Tf(); at; at = at->Parent()) {
    const auto group = at->Find<UiGroup>();
    // A group that isn't running neither fades the object nor cuts it off from the groups above.
    if (!group || !group->Running()) continue;
    alpha *= group->Alpha();
    // Comes after the multiplication, because such a group's own alpha still counts.
    if (group->IgnoresParents()) break;
  }
  return alpha > Faintest;
}

// Asks for path[0], path[1] and so on until an index is missing. Hidden ones don't end the count:
// of three objects with the second faded out, it finds 2.
int CountShown(std::string path) {
  const UiDriver driver;
  int shown = 0;
  for (int i = 0; driver.Has(fmt::format("{}[{}]", path, i)); ++i) shown += Shown(fmt::format("{}[{}]", path, i));
  return shown;
}

// Looks upwards, so the path may also name a part inside the control. No control at all is an
// error, which keeps "false" for a control that is there but can't be used.
bool Usable(std::string path) {
  const auto control = UiDriver().Find(path).FindAbove<UiSelectable>();
  if (!control) throw std::invalid_argument(path + " is no control");
  return control->Interactable();
}

std::string ControlValue(std::string path) {
  const SceneObject& object = UiDriver().Find(path);
  // The toggle is tried first, so an object with both kinds below it answers for its toggle.
  if (auto toggle = object.FindBelow<UiToggle>()) return ConvertToString(toggle->IsOn());
  if (auto slider = object.FindBelow<UiSlider>()) return ConvertToString(slider->Value());
  throw std::invalid_argument(path + " is neither a toggle nor a slider");
}

std::string PlaceOnScreen(std::string path) {
  const Rect place = UiDriver().RectOf(path);
  return fmt::format("({:.1f}, {:.1f})", place.Center().X, place.Center().Y);
}

// The camera comes from the canvas that draws the area. Without such a canvas, ScreenRect gets a
// null camera.
Rect PlaceOf(const UiRect& area) {
  const UiCanvas* canvas = UiCanvas::DrawnOn(area);
  return area.ScreenRect(canvas ? canvas->ViewCamera() : nullptr);
}

// Whether a press on the control's middle reaches it. It doesn't if the control is under another window, or scrolled
// out of its list.
bool IsHit(const UiSelectable& control) {
  // The hit may land on a part inside the control, such as its label, so anything under the
  // control counts. Hitting nothing counts as not reached.
  const SceneObject* hit = HitTest(PlaceOf(control.Area()).Center()).Object;
  return hit && hit->Tf().IsUnder(control.Tf());
}

std::vector<std::string> ControlsInReach() {
  UiCanvas::FlushAll();
  std::vector<std::string> lines;
  for (const UiSelectable* control : UiSelectable::Active()) {
    // The cheap question comes first and spares a hit test for controls that can't be used anyway.
    if (!control->Interactable() || !IsHit(*control)) continue;
    const Vec2 middle = PlaceOf(control->Area()).Center();
    lines.push_back(fmt::format("({:.0f}, {:.0f}) {}", middle.X, middle.Y, control->Object().Path()));
  }
  return lines;
}

// Measures how far one can go from a point in one direction and still hit the control. The
// distance is a whole number of steps. The step mustn't be zero, or the loop would never leave the
// control.
float Reach(const Transform& control, Vec2 from, Vec2 step) {
  float steps = 0;
  // The starting point counts as a step too. With steps of 2 pixels, hits at 0, 2 and 4 and none
  // at 6 give 3 steps, so 6 pixels.
  for (Vec2 at = from; Screen::SafeArea().Contains(at); at += step, ++steps) {
    const SceneObject* hit = HitTest(at).Object;
    if (!hit || !hit->Tf().IsUnder(control)) break;
  }
  return steps * Length(step);
}

// Lists controls that something else on their canvas covers, or that are smaller than `least` units of 1/1080 of the
// screen's height.
std::vector<std::string> HardToTouch(float least) {
  UiCanvas::FlushAll();
  std::vector<std::string> lines;
  // On a screen 2160 pixels high, a unit is 2 pixels.
  const float unit = Screen::Size().Y / 1080;
  for (const UiSelectable* control : UiSelectable::Active()) {
    const Vec2 middle = PlaceOf(control->Area()).Center();
    if (!control->Interactable() || !Screen::SafeArea().Contains(middle)) continue;
    if (!IsHit(*control)) {
      const SceneObject* hit = HitTest(middle).Object;
      // A cover on another canvas isn't reported, so a window lying over this one doesn't list all
      // the controls beneath it.
      if (hit && UiCanvas::DrawnOn(hit->Tf()) == UiCanvas::DrawnOn(control->Area()))
        lines.push_back(fmt::format("COVERED {} by {}", control->Object().Path(), hit->Path()));
      // The size can't be measured here: Reach starts from the middle, which isn't hit, and would
      // return 0.
      continue;
    }
    const Transform& tf = control->Tf();
    // Measured by hits rather than by the control's rectangle, so whatever overlaps its edges
    // makes it smaller. The middle counts in both directions, so the result is a little generous:
    // a hit area 74 units wide gives 19 steps of 2 units each way, so 76.
    const float width = (Reach(tf, middle, {unit * 2, 0}) + Reach(tf, middle, {-unit * 2, 0})) / unit;
    const float height = (Reach(tf, middle, {0, unit * 2}) + Reach(tf, middle, {0, -unit * 2})) / unit;
    if (std::min(width, height) < least)
      lines.push_back(fmt::format("{:.0f}x{:.0f} {}", width, height, control->Object().Path()));
  }
  return lines;
}

struct Touchable {
  Rect Place;  // in pixels; only the visible part
  float Unit;  // pixels per unit of the interface
  // Not owned. It also serves to tell an entry from its neighbours in ControlsTooNear.
  const SceneObject* Control;
};

std::vector<Touchable> Touchables() {
  UiCanvas::FlushAll();
  std::vector<Touchable> all;
  for (const UiSelectable* control : UiSelectable::Active()) {
    if (!control->Interactable() || !IsHit(*control)) continue;
    Rect place = PlaceOf(control->Area());
    // Taken before the mask cuts the place, since the full height on the screen must be compared
    // with the full local height. 120 pixels for a local height of 60 make a unit of 2 pixels.
    const float unit = place.Size().Y / control->Area().LocalRect().Size().Y;
    // A row that is half scrolled out counts only with the part inside the mask. Otherwise it
    // would seem to overlap controls beside the list.
    if (const auto mask = control->FindAbove<UiMask>()) {
      const Rect window = PlaceOf(static_cast<UiRect&>(mask->Tf()));
      place.Min = {std::max(place.Min.X, window.Min.X), std::max(place.Min.Y, window.Min.Y)};
      place.Max = {std::min(place.Max.X, window.Max.X), std::min(place.Max.Y, window.Max.Y)};
    }
    all.push_back({place, unit, &control->Object()});
  }
  return all;
}

// On each axis, at most one of the two differences is positive, and an overlap leaves 0. If a
// spans 0 to 100 and b 130 to 200 on X while they overlap on Y, the gap is 30. Gaps of 30 and 40
// on the two axes make 50.
float GapBetween(const Rect& a, const Rect& b) {
  return Length(Vec2{std::max({a.Min.X - b.Max.X, b.Min.X - a.Max.X, 0.f}),
                     std::max({a.Min.Y - b.Max.Y, b.Min.Y - a.Max.Y, 0.f})});
}

// Lists pairs of controls that a thumb may mix up, since the gap between them is smaller than `least` units of 1/1080
// of the screen's height.
std::vector<std::string> CrowdedControls(float least) {
  const auto all = Touchables();
  const float unit = Screen::Size().Y / 1080;
  std::vector<std::string> lines;
  for (size_t i = 0; i < all.size(); ++i)
    for (size_t j = i + 1; j < all.size(); ++j) {
      // The inner loop starts after i, so each pair comes up once. This divides by the unit of the
      // screen, not by Touchable::Unit, so that all pairs are measured alike.
      const float gap = GapBetween(all[i].Place, all[j].Place) / unit;
      if (gap < least)
        lines.push_back(fmt::format("{:.0f} {} | {}", gap, all[i].Control->Path(), all[j].Control->Path()));
    }
  return lines;
}

// Lists controls that others should stay away from (UiLayoutElement::Apart), with each neighbour that is too near. The
// gaps are in units of the interface.
std::vector<std::string> ControlsTooNear() {
  constexpr float Tolerance = 3;
  const auto all = Touchables();
  std::vector<std::string> lines;
  // The unit is that of the control that asks for distance, not of its neighbour. If both ask for
  // it, the same pair can appear twice, once from each side.
  for (auto& [place, unit, control] : all) {
    const auto element = control->Find<UiLayoutElement>();
    if (!element || element->Apart() == Vec2{}) continue;
    for (auto& other : all) {
      const float gap = GapBetween(place, other.Place) / unit;
      // The smaller of the two distances decides. Apart of {40, 24} allows gaps down to 21, so a
      // gap of 20 is listed. If one of them is 0, the limit is negative and nothing can be listed
      // for this control.
      if (other.Control != control && gap < std::min(element->Apart().X, element->Apart().Y) - Tolerance)
        lines.push_back(fmt::format("{:.0f} {} | {}", gap, control->Path(), other.Control->Path()));
    }
  }
  return lines;
}

// Lists texts that need more room than the layout gives them, and how many units they lack.
std::vector<std::string> OutgrownTexts() {
  constexpr Vec2 Tolerance{4, 8};  // for the tails of letters, and for stacked Arabic marks
  UiCanvas::FlushAll();
  std::vector<std::string> lines;
  for (UiCanvas* canvas : UiCanvas::Shown())
    for (auto text : canvas->Object().FindAllBelow<UiText>()) {
      // The search below an outer canvas also finds the texts of canvases nested in it. Asking
      // which canvas draws the text keeps them from being listed twice.
      if (UiCanvas::DrawnOn(text->Tf()) != canvas || text->PlainText().empty()) continue;
      const Rect room = text->Area().LocalRect(), taken = text->Bounds();
      // On each axis, the side that sticks out further counts; the value is negative if there's
      // room to spare. A room from 0 to 100 and a text from -2 to 107 give 7, which is over the
      // tolerance of 4.
      const Vec2 excess{std::max(room.Min.X - taken.Min.X, taken.Max.X - room.Max.X),
                        std::max(room.Min.Y - taken.Min.Y, taken.Max.Y - room.Max.Y)};
      if (excess.X > Tolerance.X || excess.Y > Tolerance.Y)
        lines.push_back(
            fmt::format("{:.0f} {} \"{}\"", std::max(excess.X, excess.Y), text->Object().Path(), text->PlainText()));
    }
  return lines;
}

// Whether the control reacts to this direction of a gamepad instead of passing on the focus: a slider does so along its
// track.
bool KeepsStep(const UiSelectable& control, MoveDirection direction) {
  const bool isLevel = direction == MoveDirection::Left || direction == MoveDirection::Right;
  // A slider 300 long and 20 high lies flat, so it keeps left and right and passes on up and down.
  // A square one counts as upright.
  const bool lies = control.Area().Length(Axis::X) > control.Area().Length(Axis::Y);
  return As<const UiSlider>(&control) && lies == isLevel;
}

// All controls that a gamepad can get to from this one.
std::vector<const UiSelectable*> FollowSteps(const UiSelectable& from) {
  std::vector<const UiSelectable*> reached{&from};
  // The list is both the result and the queue: controls found here are appended and get their own
  // turn later. It goes by index because push_back may move the elements. The search for
  // duplicates makes it end where steps lead in circles.
  for (size_t i = 0; i < reached.size(); ++i)
    for (auto direction : {MoveDirection::Left, MoveDirection::Up, MoveDirection::Right, MoveDirection::Down}) {
      const UiSelectable* next = KeepsStep(*reached[i], direction) ? nullptr : reached[i]->Neighbour(direction);
      if (next && std::ranges::find(reached, next) == reached.end()) reached.push_back(next);
    }
  return reached;
}

// Lists the controls of the topmost window that a gamepad can't reach, and covered controls that it can reach. A
// control needn't be reached if it has a gamepad button of its own, or contains a control that is reached, like a
// list's row.
std::vector<std::string> Stranded() {
  UiCanvas::FlushAll();
  const auto window = WindowManager::ActiveWindows.Topmost();
  const auto* focus = UiEvents::Current() ? UiEvents::Current()->Selected() : nullptr;
  const auto start = focus ? focus->Find<UiSelectable>() : nullptr;
  // Without a window and a focused control, there is nowhere to start. This line sets that case
  // apart from an empty list, which means that all is well.
  if (!window || !start) return {"NO FOCUS"};
  const auto reached = FollowSteps(*start);
  std::vector<std::string> lines;
  for (const UiSelectable* control : UiSelectable::Active()) {
    if (!control->Interactable() || !control->Tf().IsUnder(window->Tf())) continue;
    // The steps may lead to something inside the control, which is enough for a row that holds a
    // button.
    const bool isReached = std::ranges::any_of(reached, [&](auto* one) { return one->Tf().IsUnder(control->Tf()); });
    const bool isShown = IsHit(*control);
    if (isShown && !isReached && !control->Object().FindBelow<PadShortcut>())
      lines.push_back("UNREACHED " + control->Object().Path());
    const auto graphics = control->Object().FindAllBelow<UiGraphic>();
    // A control without any graphic that catches hits can't be hit in any case, so a failed hit
    // test doesn't show that it's covered.
    const bool isForPointers = std::ranges::any_of(graphics, [](auto& one) { return one->CatchesHits(); });
    // Here the control itself must have been reached, not just something inside it. Those in a
    // scroll are left out, as they may merely be scrolled out of view.
    if (!isShown && isForPointers && std::ranges::find(reached, control) != reached.end() &&
        !control->FindAbove<UiScroll>())
      lines.push_back("COVERED " + control->Object().Path());
  }
  return lines;
}

std::string Focus() {
  // Gives an empty string both without a focus and without a current UiEvents.
  const SceneObject* selected = UiEvents::Current() ? UiEvents::Current()->Selected() : nullptr;
  return selected ? selected->Path() : "";
}

void AppendTree(const SceneObject& object, int depth, std::string& tree) {
  // Ends the whole branch, so an inactive object hides its children too, and an inactive root
  // gives an empty string.
  if (!object.ActiveInTree()) return;
  // Pads an empty string to twice the depth: a grandchild of the root is indented by 4 spaces.
  // Each line begins with its line break, so the tree starts with one.
  tree += fmt::format("\n{:{}}{}", "", 2 * depth, object.Name);
  if (auto text = object.Find<UiText>()) tree += fmt::format(" \"{}\"", text->PlainText());
  for (const Transform* child : object.Tf().Children()) AppendTree(child->Object(), depth + 1, tree);
}

std::string Tree(std::string path) {
  std::string tree;
  AppendTree(UiDriver().Find(path), 0, tree);
  return tree;
}

Task<> OpenWindow(std::string name) {
  // Both "Map" and "Window-Map" lead to "Window-Map".
  const std::string prefix = name.starts_with("Window-") ? "" : "Window-";
  co_await WindowManager::OpenWindowAsync(TWindowHandler<WindowBase>(Name(prefix + name)));
}

void Screenshot(std::string file) { Render::SaveScreenshot(file); }
}  // namespace

DEBUG_COMMAND(&Read, {.Prefix = "ui", .Description = "Print what a player reads at a <path>", .Options = {{"path"}}});
DEBUG_COMMAND(&Shown,
              {.Prefix = "ui", .Description = "Whether a <path> is there and not faded out", .Options = {{"path"}}});
DEBUG_COMMAND(&CountShown, {.Prefix = "ui",
                            .Name = "count",
                            .Description = "Print how many are shown of what a <path> names",
                            .Options = {{"path"}}});
DEBUG_COMMAND(&Usable,
              {.Prefix = "ui", .Description = "Whether the control at a <path> can be used", .Options = {{"path"}}});
DEBUG_COMMAND(&ControlValue, {.Prefix = "ui",
                              .Name = "value",
                              .Description = "Print how the toggle or slider at a <path> stands",
                              .Options = {{"path"}}});
DEBUG_COMMAND(&PlaceOnScreen, {.Prefix = "ui",
                               .Name = "place",
                               .Description = "Print the pixel in the middle of a <path>",
                               .Options = {{"path"}}});
DEBUG_COMMAND(&ControlsInReach, {.Prefix = "ui",
                                 .Name = "controls",
                                 .Description = "Print the place and the path of each control that can be clicked"});
// The default is in units of 1/1080 of the screen's height, as HardToTouch measures.
DEBUG_COMMAND(&HardToTouch, {.Prefix = "ui",
                             .Description = "Print which controls are smaller than <least> or covered",
                             .Options = {{"least", "76"}}});
DEBUG_COMMAND(&CrowdedControls, {.Prefix = "ui",
                                 .Name = "crowded",
                                 .Description = "Print which controls are less than <least> units apart",
                                 .Options = {{"least", "51"}}});
// Takes no limit, because each control brings its own in UiLayoutElement::Apart.
DEBUG_COMMAND(&ControlsTooNear,
              {.Prefix = "ui",
               .Name = "too-near",
               .Description = "Print which controls lie nearer to what costs something than that is to be kept apart"});
DEBUG_COMMAND(&OutgrownTexts,
              {.Prefix = "ui", .Name = "outgrown", .Description = "Print which texts need more room than they have"});
DEBUG_COMMAND(&Stranded, {.Prefix = "ui",
                          .Description = "Print which controls a gamepad's steps don't lead to, though one sees them, "
                                         "and those to which they do though one doesn't"});
DEBUG_COMMAND(&Focus, {.Prefix = "ui", .Description = "Print what has the focus"});
DEBUG_COMMAND(&Tree,
              {.Prefix = "ui", .Description = "Print the names and texts below a <path>", .Options = {{"path"}}});
DEBUG_COMMAND(&OpenWindow, {.Prefix = "window",
                            .Name = "open",
                            .Description = "Open the window whose template is called Window-<name>",
                            .Options = {{"name"}}});
DEBUG_COMMAND(&NamesOfOpenWindows, {.Name = "windows", .Description = "Print the open windows, the lowest first"});
DEBUG_COMMAND(&Screenshot, {.Description = "Write the next frame into a PNG <file>", .Options = {{"file"}}});
// Registers the handler's own function directly, so it needs no wrapper above.
DEBUG_COMMAND(
    &InputDeviceChangeHandler::SetCurrentDebugInputType,
    {.Prefix = "ui",
     .Name = "device",
     .Description = "Show the interface for a <kind>: Touch, Gamepad, MouseAndKeyboard; Unset for the real one",
     .Options = {{"kind"}}});
