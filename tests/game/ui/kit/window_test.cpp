/*
 * Tests the kit's windows by opening them through WindowManager, stepping frames and reading what
 * the UI shows. The usual path is to create or open a window, step past its animation, act on it,
 * step again and compare its state, the topmost window or the events it raised. The fixture
 * gathers the events in one string, so a whole sequence is compared at once. Other tests check
 * drawing orders, panel animations and the scheduler directly, on objects they build themselves.
 */
#include "engine/assets/asset_index.hpp"
#include "engine/core/application.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_mask.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/ui/kit/animation/fade_animation.hpp"
#include "game/ui/kit/animation/move_animation.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/small_windows/window_dropdown.hpp"
#include "game/ui/kit/small_windows/window_info.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"
#include "game/ui/kit/windows/canvas_hider.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
class Windows : public KitTest {
 protected:
  // Adds one word per event to Heard, so a wrong order, a repeat and a gap all show in a single
  // comparison. Each word ends in a space, and the expected strings have to end in one too.
  void Listen(WindowBase& window) {
    window.Opening.Add(&window, [this](WindowBase&) { Heard += "opening "; });
    window.Opened.Add(&window, [this](WindowBase&) { Heard += "opened "; });
    window.Closing.Add(&window, [this](WindowBase&) { Heard += "closing "; });
    window.Closed.Add(&window, [this](WindowBase&) { Heard += "closed "; });
  }
  // Without a parent the canvas is a root; with one it is nested, which the sorting test relies
  // on. It returns the object, so callers fetch the UiCanvas from it themselves.
  static SceneObject& Canvas(std::string name, int order, Transform* parent = nullptr) {
    SceneObject& object = Scenes::Active().Create<UiRect>(std::move(name), parent);
    object.Add<UiCanvas>().SetOrder(order);
    return object;
  }
  std::string Heard;
};

// Fails in both directions, so a window that carries it can reach Opened and Closed only if a
// failing animation doesn't stop it.
struct BrokenAnimation : Component, IPanelAnimation {
  Task<> Enter(bool) override { throw std::runtime_error("broken"); }
  Task<> Exit(bool) override { throw std::runtime_error("broken"); }
};
}  // namespace

TEST_F(Windows, AllHaveTheTemplateOfTheirNameAndTheSimpleOnesOpen) {
  std::map<std::string, std::string, std::less<>> catalogue;
// Adjacent string literals join, so key has to be a literal, while type is turned into text. An
// entry with type Info and key "X" maps Window-X to Window_Info.
#define WINDOW(name, type, key) catalogue["Window-" key] = "Window_" #type;
  WINDOW_CATALOGUE(WINDOW)
#undef WINDOW
  for (const auto& asset : Assets::All()) {
    if (asset->Type != "Template" || !asset->Name.starts_with("Window-")) continue;
    SCOPED_TRACE(asset->Name);
    const Ref<KorvaneWindow> model = Load<Template>(asset->Name)->Get<KorvaneWindow>();
    if (!model) continue;  // this template only shows widgets
    const KorvaneWindow& window = *model;
    // Taking the entry out of the map leaves only those no template has claimed, which fail after
    // the loop. A template that isn't listed falls back to its own name: substr(7) cuts "Window-",
    // so Window-Info becomes Window_Info.
    const auto listed = catalogue.extract(asset->Name);
    const TypeInfo* type = TypeInfo::Find(listed ? listed.mapped() : "Window_" + asset->Name.substr(7));
    // If no such type exists, the component has to be a KorvaneWindow exactly. typeid looks at the
    // dynamic type, so a derived class without a matching name fails here.
    EXPECT_TRUE(type ? type->Cast(model.Get()) != nullptr : typeid(window) == typeid(KorvaneWindow))
        << "no class is called like this window, nor has it a line in the catalogue";

    const bool needsHero = !model->Find<Window_YesNoDialogue>() && !model->Find<Window_Info>();
    if (needsHero) continue;  // this test has no hero
    // The reference turns false once the window is destroyed, which is how the end of this loop
    // sees that Back has closed it.
    const auto opened = WindowManager::OpenWindow(TWindowHandler<WindowBase>(Name(asset->Name)));
    FrameLoop::Step(Animation);
    FrameLoop::Step(Animation);
    EXPECT_NE(Ui.Read("title"), "");
    WindowManager::HandleBack();
    FrameLoop::Step(Animation);
    FrameLoop::Step(Animation);
    EXPECT_FALSE(opened);
  }
  for (const auto& [key, type] : catalogue) ADD_FAILURE() << key << " is in the catalogue and has no template";
}

TEST_F(Windows, AreBlockedWhileTheyComeAndLeaveTheStackBeforeTheyTellOfTheirEnd) {
  const auto window = WindowManager::CreateWindow(WindowHandlers::ArenaRules);
  window->Object().Add<BrokenAnimation>();
  Listen(*window);
  // Both checks run inside the events: the window is already topmost when Opening is raised, and
  // is off the stack by the time Closed is.
  window->Opening.Add(window.Get(), [&](WindowBase&) { EXPECT_EQ(Topmost(), "Window-ArenaRules"); });
  window->Closed.Add(window.Get(), [&](WindowBase&) { EXPECT_EQ(Topmost(), ""); });
  const Task<> closed = window->WaitForClosed();

  // While the window is opening, a second Open, Back and Close all have no effect, and its button
  // can't be clicked. Heard therefore holds a single "opening " and nothing of a close.
  window->Open();
  window->Open();
  window->Back();
  window->Close();
  Step();
  EXPECT_THROW(Ui.Click("closeButton"), std::runtime_error);
  EXPECT_EQ(Heard, "opening ");
  Step(Animation);
  EXPECT_EQ(window->State(), State::Opened);

  // Marking the arguments as handled makes Back leave the window open, so Heard doesn't change
  // after the call.
  auto veto = window->BackButtonValidation.Subscribe(
      window.Get(), [](WindowBase::BackButtonValidationArgs& back) { back.Handled = true; });
  window->Back();
  EXPECT_EQ(Heard, "opening opened ");
  Ui.Click("closeButton");  // the veto doesn't apply to this button
  // The click only starts the closing; the task ends with the animation that the next step runs.
  EXPECT_FALSE(closed.Done());
  Step(Animation);
  EXPECT_EQ(Heard, "opening opened closing closed ");
  EXPECT_EQ(closed.State(), TaskState::Succeeded);
  EXPECT_FALSE(window);
}

TEST_F(Windows, OneThatIsDestroyedOnItsWayTellsAllTheRest) {
  const auto window = WindowManager::CreateWindow(WindowHandlers::ExitToMenuConfirmation);
  // This handler is added before those of Listen, so they hear "opened " only if one failing
  // handler doesn't stop the rest.
  window->Opened.Add([](WindowBase&) { throw std::runtime_error("deaf"); });
  Listen(*window);
  const Task<bool> answer = window->WaitForResult();
  window->Open();
  // The window dies in the middle of opening, yet its listeners still get the complete sequence.
  // The waiting caller gets false instead of hanging, and the single error is the one the handler
  // threw.
  window->Object().DestroyNow();
  Step(Animation);
  EXPECT_EQ(Heard, "opening opened closing closed ");
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_FALSE(answer.Result());
  EXPECT_TRUE(WindowManager::ActiveWindows.IsEmpty());
}

TEST_F(Windows, EachLiesAboveTheLastAndCanComeToTheFrontAgain) {
  UiCanvas& hud = *Canvas("hud", 0).Find<UiCanvas>();
  // A canvas with this component is switched off while windows are open and on again when the last
  // has gone.
  hud.Object().Add<CanvasHider>();
  const auto first = Open(WindowHandlers::ArenaRules), second = Open(WindowHandlers::ImportProgressFailed);
  EXPECT_EQ(first->Canvas().Order(), 100);
  EXPECT_EQ(second->Canvas().Order(), 200);
  EXPECT_FALSE(hud.Enabled());

  // The window that is already open comes back, not a second one, so the count stays at two. It
  // moves above the top order of 200 to 300 and doesn't return to its old 100.
  EXPECT_EQ(Finish(WindowManager::OpenOrBringToFrontWindowAsync(WindowHandlers::ArenaRules)), first);
  EXPECT_EQ(first->Canvas().Order(), 300);
  EXPECT_EQ(Topmost(), "Window-ArenaRules");
  EXPECT_EQ(WindowManager::ActiveWindows.Windows().size(), 2u);

  WindowManager::CloseAllWindows();
  Step(Animation);
  EXPECT_TRUE(hud.Enabled());
}

TEST_F(Windows, WhatTheyDrawKeepsItsDistances) {
  SceneObject& root = Canvas("root", 0);
  UiCanvas &own = *Canvas("own", 2, &root.Tf()).Find<UiCanvas>(),
           &plain = *Canvas("plain", 7, &root.Tf()).Find<UiCanvas>();
  // Only canvases that sort themselves get a new order. The plain one isn't marked so and keeps
  // its 7 through each step below.
  own.SetSortsItself(true);
  auto& sparks = root.Add<MeshRenderer>();
  sparks.SortingOrder = 5;
  auto& mask = root.Add<SpriteMask>();
  mask.SortingOrder = 2;
  mask.Reach = 4;
  auto orders = [&] {
    return std::vector{root.Find<UiCanvas>()->Order(), own.Order(), sparks.SortingOrder, plain.Order()};
  };

  SortingOrder order(root);
  order.UpdateSortingOrder(210);
  // The base of 210 is added to each part's own order: 0, 2 and 5 become 210, 212 and 215. The
  // mask reaches from 2 to 2 + 4 = 6, hence 216, which is above the sparks and so sets the upper
  // end.
  EXPECT_EQ(orders(), (std::vector{210, 212, 215, 7}));
  EXPECT_EQ(order.UpperSortingOrder(), 216);
  EXPECT_EQ(mask.FrontOrder(), 216);
  // Ranks replace distances: 210, 212 and 215 are first, second and third, so from 100 in steps of
  // 10 they become 100, 110 and 120.
  order.Compress(100, 10);
  EXPECT_EQ(orders(), (std::vector{100, 110, 120, 7}));
  // Restoring leads back to the orders from before the compression, not to the 0, 2 and 5 from
  // before the update.
  order.Restore();
  EXPECT_EQ(orders(), (std::vector{210, 212, 215, 7}));
}

TEST_F(Windows, ASingletonIsOpenedAgainAndAgainUntilItsSceneGoes) {
  const auto kept = Finish(WindowManager::PrewarmSingletonWindowAsync(WindowHandlers::ArenaRules, false));
  // The first round opens the prewarmed window, the second the same one after a close. Closing
  // only puts it back to Pending and inactive, and its alpha has to be full again when it reopens.
  for (int round = 0; round < 2; ++round) {
    EXPECT_EQ(Open(WindowHandlers::ArenaRules), kept);
    EXPECT_EQ(kept->Find<UiGroup>()->Alpha(), 1);
    kept->Close();
    Step(Animation);
    EXPECT_EQ(kept->State(), State::Pending);
    EXPECT_FALSE(kept->Object().ActiveSelf());
  }
  kept->Object().DestroyNow();
  // With the kept window gone, opening makes an ordinary one that is destroyed when it closes.
  EXPECT_EQ(Open(WindowHandlers::ArenaRules)->CloseBehaviour, WindowBase::CloseBehaviors::Destroy);
}

TEST_F(Windows, WhatCannotBeMadeFailsAndKeepsNobodyWaiting) {
  // The template exists but holds another class than the handler asks for. Opening the same
  // template afterwards shows that the failed attempt blocks nothing.
  const TWindowHandler<Window_Dropdown> wrongClass("Window-ArenaRules");
  EXPECT_THROW(WindowManager::PrewarmSingletonWindowAsync(wrongClass).Result(), std::logic_error);
  EXPECT_TRUE(Open(WindowHandlers::ArenaRules));
  EXPECT_THROW(WindowManager::CreateWindow(TWindowHandler<WindowBase>("Window-Book", WindowPathType::Resources)),
               std::runtime_error);
  // Once quitting has been raised, a request to open is cancelled at once, so its caller isn't
  // left waiting.
  Application::Quitting.RaiseGuarded();
  EXPECT_EQ(WindowManager::OpenWindowAsync(WindowHandlers::ArenaRules).State(), TaskState::Cancelled);
}

TEST_F(Windows, AQuestionIsTrueForYesAlone) {
  // The empty name stands for the Escape key: *button is then the terminating zero, and the else
  // branch presses the key.
  for (auto [button, expected] : {std::pair{"yes", true}, {"cancel", false}, {"", false}}) {
    const Task<bool> answer = Open(WindowHandlers::ExitFromGameConfirmation)->WaitForResult();
    if (*button)
      Ui.Click(button);
    else
      Ui.Press(Key::Escape);
    Step(Animation);
    EXPECT_EQ(answer.Result(), expected) << button;
    EXPECT_EQ(Topmost(), "");
  }
}

TEST_F(Windows, OneThatHasJustOpenedTakesNoPress) {
  // Input counts only after the window has been visible this long. The first Escape and click come
  // too early and are ignored; the same key works after the further steps.
  UiEvents::SecondsToSee = 0.6;
  const Ref<WindowBase> question = Open(WindowHandlers::ExitFromGameConfirmation);
  Ui.Press(Key::Escape);
  Ui.Click("cancel");
  Step(Animation);
  EXPECT_TRUE(question);
  Step(0.5);
  Ui.Press(Key::Escape);
  Step(Animation);
  EXPECT_FALSE(question);
}

TEST_F(Windows, WhenTheFocusGoesAwayTheNearestThatIsLeftGetsIt) {
  const auto list = WindowManager::CreateWindow(WindowOf<Window_Dropdown>);
  const LocString yes("Master", "yes");
  list->Initialize(yes, {yes, yes, yes, yes}, 0, nullptr);
  list->Open();
  Step(Animation);
  auto focus = [] { return UiEvents::Current()->Selected(); };
  SceneObject* rows[4];
  for (int i = 0; i < 4; ++i) rows[i] = &Ui.Find(fmt::format("optionPrefab[{}]", i));
  while (focus() != rows[2]) Ui.Press(PadControl::DpadDown);
  // Rows 1 and 3 are equally near to the hidden row 2, so either may get the focus.
  rows[2]->SetActive(false);
  Step();
  EXPECT_TRUE(focus() == rows[1] || focus() == rows[3]);
  list->Object().FindOrAdd<UiGroup>().SetAlpha(0);
  Step();
  EXPECT_EQ(focus(), nullptr) << "what isn't seen has no focus";
}

TEST_F(Windows, ADropdownShowsItsLastListAndClosesEvenIfItsCallerFails) {
  const auto list = WindowManager::CreateWindow(WindowOf<Window_Dropdown>);
  const LocString yes("Master", "yes"), no("Master", "no");
  list->Initialize(yes, {yes, yes, yes}, 0, nullptr);
  // The second call replaces the first list: three rows become two, and the mark moves from index
  // 0 to 1. The callback throws the index it gets, so the error's text also proves which row was
  // reported.
  list->Initialize(yes, {no, yes}, 1, [](int index) { throw std::runtime_error(std::to_string(index)); });
  list->Open();
  Step(Animation);
  EXPECT_FALSE(Ui.Has("optionPrefab[2]"));
  EXPECT_FALSE(Ui.Has("optionPrefab[0]/selected"));
  EXPECT_TRUE(Ui.Has("optionPrefab[1]/selected"));
  Ui.Click("optionPrefab[1]");
  Step(Animation);
  EXPECT_TRUE(TakeErrors().at(0).ends_with("1"));
  EXPECT_FALSE(list);
}

TEST_F(Windows, AnAnimationThatTakesOverEndsTheWaitForTheOneBefore) {
  SceneObject& root = Canvas("root", 0);
  UiRect& panel = *Scenes::Active().Create<UiRect>("panel", &root.Tf()).Find<UiRect>();
  auto& group = panel.Object().Add<UiGroup>();
  group.SetAlpha(0.5f);
  auto& fade = panel.Object().Add<FadeAnimation>();
  // Adding the animation takes the current alpha of 0.5 as the shown value and hides the panel
  // until it enters.
  EXPECT_EQ(group.Alpha(), 0);

  const Task<> leaving = fade.Exit();
  EXPECT_EQ(group.Alpha(), 0.5f);
  Step(0.1);
  // Entering in the middle of the exit ends the exit's task at once and starts from 0, not from
  // the alpha the exit had reached.
  const Task<> entering = fade.Enter();
  EXPECT_TRUE(leaving.Done());
  EXPECT_EQ(group.Alpha(), 0);
  Finish(entering);
  EXPECT_EQ(group.Alpha(), 0.5f);
  // With true the end state is set immediately, and the task is already done when it returns.
  EXPECT_TRUE(fade.Exit(true).Done());
  EXPECT_EQ(group.Alpha(), 0);
}

TEST_F(Windows, TheSchedulerRunsTheFirstRequestOfAKeyOnceAndFreesTheKeyBefore) {
  // Schedules itself again from within its first run. That works only if the key is free before
  // the run; otherwise the request would count as a repeat and be dropped.
  struct Counter : Component {
    int Runs = 0;
    void Run() {
      if (++Runs == 1) Scheduler::Schedule(this, &Counter::Run);
    }
  };
  auto &one = Create("one").Add<Counter>(), &other = Create("other").Add<Counter>();
  // The object is part of the key: the repeat for one is dropped, while other gets a run of its
  // own with the same method. The string key below keeps its first request, so "second " is never
  // heard.
  for (Counter* counter : {&one, &one, &other}) Scheduler::Schedule(counter, &Counter::Run);
  for (auto word : {"first ", "second "}) Scheduler::Schedule("key", {&one, [this, word] { Heard += word; }});
  Step();
  // The request made during the run waits for a later step, so each counter stands at 1 here and
  // at 2 after the next.
  EXPECT_EQ(std::pair(one.Runs, other.Runs), std::pair(1, 1));
  Step(0.1);
  EXPECT_EQ(std::pair(one.Runs, other.Runs), std::pair(2, 2));
  EXPECT_EQ(Heard, "first ");
}
