// The real hero, played by fingers on the real HUD.
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/skills/skill_summon_base.hpp"
#include "game/ui/kit/devices/active_input_device.hpp"
#include "game/ui/kit/overlays/gui_overlay.hpp"
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control.hpp"
#include "game/ui/windows/hud/controls/ui_lock_target_stick.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
// Plays the hero through the touch HUD and checks what he does, what the HUD shows and where its
// controls lie. The fixture adds the overlay and the HUD to the hero's scene, on a screen with a
// margin at both sides, and touches the sky once because the controls are hidden until then.
// Single touches go through the UI driver, while Finger queues the phases of numbered fingers for
// holds and for several at a time. SkillButtons builds on it with skills made for the tests.
struct TouchControls : HeroTest {
  static constexpr Vec2 Sky{1200, 900};  // no control is there
  void SetUp() override {
    HeroTest::SetUp();
    if (!UiEvents::Current()) Create("Events").Add<UiEvents>();
    Ui.Screen(2400, 1080, Rect{{110, 0}, {2290, 1080}});
    Spawn("GuiOverlay");
    Spawn("Hud");
    Ui.Click(Sky);  // the first touch shows the controls
    Step(0.1);
  }
  Rect PlaceOf(std::string_view path) { return Ui.Find(path).Find<UiRect>()->ScreenRect(); }
  UIHealthBar& Bar(std::string_view name) { return *Ui.Find(name).Find<UIHealthBar>(); }
  // The offset counts from where the control is now, so the control has to be present in every
  // phase, also when the finger goes up. The two frames let the HUD and then the hero react.
  void Finger(int id, FingerPhase phase, std::string_view on, Vec2 offset = {}) {
    Input::QueueFinger(*Input::LastUsed(DeviceKind::Touchscreen), id, phase, PlaceOf(on).Center() + offset);
    Step(2 * Frame);
  }
  UiDriver Ui{UiDriver::By::Touch};
};

// Counts its uses, so that a test can tell one interaction from none or several.
struct Handle : SingleInteractable {
  int Pulls = 0;
  bool CanInteract() const override { return true; }
  void Interact(IInteraction&, PlayerInteractor&) override { ++Pulls; }
};

TEST_F(TouchControls, OneThumbWalksWhileTheOtherBlocks) {
  Wear("Item-WickerShield");
  Finger(0, FingerPhase::Down, "MoveStickZone");
  Finger(0, FingerPhase::Moved, "MoveStickZone", {0, 200});
  Finger(1, FingerPhase::Down, "Block");
  Step(1);
  EXPECT_TRUE(Hero().Blocker().IsBlocking());
  EXPECT_GT(Position().Z, 1);

  // The release has to reach the button that the finger went down on, not what is under the finger
  // now; otherwise the hero would go on blocking.
  Finger(1, FingerPhase::Up, "Block", {-300, 300});  // the finger has slid off the button
  EXPECT_FALSE(Hero().Blocker().IsBlocking());
  Finger(0, FingerPhase::Up, "MoveStickZone");
  // The first half second lets him come to a halt. Only the next one is measured.
  Step(0.5);
  const Vec3 stopped = Position();
  Step(0.5);
  EXPECT_NEAR(Distance(Position(), stopped), 0, 0.05);
  EXPECT_EQ(ActiveInputDevice::Current(), InputDeviceChangeHandler::DebugInputType::Touch);

  // A gamepad press changes the active device, which takes the touch controls off the screen.
  Ui.Press(PadControl::LeftShoulder);
  EXPECT_FALSE(Ui.Has("MoveStickZone"));
}

TEST_F(TouchControls, EachButtonDoesWhatItsGamepadButtonDoes) {
  Wear("Item-Xiphos");
  // Each press starts from the same state: three seconds end the previous move, and full stamina
  // pays for the next. The animation's name is copied, because Playing returns only a view.
  auto outcome = [](auto press) {
    Step(3);
    Hero().Stamina().Restore();
    press();
    Step(0.2);
    return std::string(Playing());
  };
  // Without this baseline, a button and its gamepad twin that both do nothing would count as
  // equal.
  const std::string idle = outcome([] {});
  for (auto [name, button] : {std::pair{"Attack", LightAttack}, {"HeavyAttack", HeavyAttack}, {"Roll", Dodge}}) {
    const std::string touched = outcome([&] {
      // The Tap of the previous round was a gamepad's, so the controls have to be brought back by
      // a touch first.
      Ui.Click(Sky);
      Ui.Click(name);
    });
    EXPECT_NE(touched, idle) << name;
    EXPECT_EQ(touched, outcome([&] { Tap(button); })) << name;
  }
  EXPECT_TRUE(outcome([&] {
                Ui.Click(Sky);
                Ui.Click("Kick");
              }).contains("Kick"));
}

TEST_F(TouchControls, WithAMouseOnlyTheBeltTakesClicks) {
  Wear("Item-Xiphos");
  Wear("Item-HealPotion");
  // The place is read while the touch controls are still shown; the key press below hides them.
  const Vec2 underTheThumb = PlaceOf("Kick").Center();
  UiDriver mouse;
  mouse.Press(Key::Z);
  // Neither the hidden Kick button nor the legend may swallow the click, so at both places it has
  // to become a light attack.
  for (const Vec2 at : {underTheThumb, PlaceOf("legend").Center()}) {
    Step(3);
    mouse.Click(at);
    Step(0.2);
    EXPECT_TRUE(Playing().contains("Light")) << Playing() << " at " << at.X;
  }
  Step(3);
  // With health at 1, the potion's effect is easy to see.
  Hero().Health()->SetValue(1);
  mouse.Click("belt/potionButton");
  EXPECT_TRUE(StepUntil([] { return Hero().Health()->Value() > 10; }, 3));
  EXPECT_TRUE(Ui.Has("legend")) << "the click is no gamepad";
}

TEST_F(TouchControls, TheDeadDoNothingWhateverIsPressed) {
  Wear("Item-Xiphos");
  Hero().Health()->Kill();
  Step(0.3);
  // The copy is needed because the animation is compared again after further steps.
  const std::string dying(Playing());
  for (const char* button : {"Kick", "Attack", "RightHand/switchButton"}) {
    Ui.Click(button);
    Step(0.2);
    EXPECT_EQ(Playing(), dying) << button;
  }
  EXPECT_TRUE(Hero().Equipment().RightArm().ActiveSelf());
}

TEST_F(TouchControls, HeDrinksAndUsesWhatIsNear) {
  Wear("Item-HealPotion");
  Hero().Health()->SetValue(1);
  Ui.Click("potionButton");
  EXPECT_TRUE(StepUntil([] { return Hero().Health()->Value() > 10; }, 3));
  EXPECT_EQ(Ui.Read("healthBar"), fmt::format("{}/{}", Hero().Health()->Value(), Hero().Health()->MaxValue()));

  SceneObject& object = Create("handle");
  // The handle is half a metre in front of him, and its collider is a trigger, so it doesn't push
  // him away.
  object.Tf().SetPosition({0, 0.5f, 0.5f});
  object.Add<SphereCollider>().SetTrigger(true);
  const Handle& handle = object.Add<Handle>();
  Step(2);
  Ui.Click("Interact");
  Step(0.1);
  EXPECT_EQ(handle.Pulls, 1);
}

TEST_F(TouchControls, WithABowTheHeavyButtonAims) {
  EXPECT_FALSE(Ui.Has("iconAim"));
  Wear("Item-HuntingBow");
  EXPECT_TRUE(Ui.Has("iconAim") && !Ui.Has("iconHeavyAttack"));
  Step(1);
  Finger(0, FingerPhase::Down, "HeavyAttack");
  Finger(0, FingerPhase::Moved, "HeavyAttack", {-120, 0});
  Step(1.5);
  // He faced +z at first. An x below -0.7 means that the drag to the left has turned him by more
  // than about 44 degrees.
  EXPECT_LT(Hero().Tf().Forward().X, -0.7f);
  Finger(0, FingerPhase::Up, "HeavyAttack");
}

TEST_F(TouchControls, AHandIsSwitchedAndItsWeaponInUseIsSecondAndLarger) {
  Wear("Item-Xiphos");
  // The click at the end of the first round switches the hand, so the second round expects the
  // slots the other way round. The wait at the start of a round lets the switch finish.
  for (auto [inUse, stowed] :
       {std::pair{"RightHand/slot1", "RightHand/slot2"}, {"RightHand/slot2", "RightHand/slot1"}}) {
    Step(1.5);
    EXPECT_GT(PlaceOf(inUse).Min.X, PlaceOf(stowed).Min.X) << inUse;
    // The stowed slot is drawn at 0.9 of the size of the one in use.
    EXPECT_NEAR(PlaceOf(stowed).Width(), PlaceOf(inUse).Width() * 0.9f, 0.01) << inUse;
    EXPECT_TRUE(Hero().Equipment().LeftArm().ActiveSelf());
    Ui.Click("RightHand/switchButton");
  }
}

TEST_F(TouchControls, BarsShowExhaustionAndShieldsThatHeHas) {
  const Color rested = Bar("staminaBar").TryGetFill()->Tint();
  Wear("Item-Xiphos");
  // This leaves 1 point of stamina, so the bar warns while he is not yet exhausted.
  Hero().Stamina().TakeDamage(Hero().Stamina().Value() - 1);
  Step(0.2);
  EXPECT_NE(Bar("staminaBar").TryGetFill()->Tint(), rested) << "it blinks before the last blow";
  Hero().Exhaustion().Exhaust();
  Step(0.5);
  EXPECT_EQ(Bar("staminaBar").TryGetFill()->Tint().ToString(), Hero().Exhaustion().BarColor.ToString());
  Hero().Stamina().Restore();
  // Full stamina doesn't end the exhaustion in the same moment, so the colour is compared only
  // once it is over.
  ASSERT_TRUE(StepUntil([] { return !Hero().Exhaustion().IsExhausted(); }));
  EXPECT_EQ(Bar("staminaBar").TryGetFill()->Tint(), rested);

  EXPECT_FALSE(Ui.Has("energyShieldBar") || Ui.Has("energyShieldOverflow"));
  Hero().EnergyShield().SetMaxValue(100);
  Hero().EnergyShieldOverflow().SetMaxValue(25);
  // The overflow is drawn to the scale of the shield: 25 of 100 is a quarter of its width.
  EXPECT_FLOAT_EQ(PlaceOf("energyShieldOverflow").Width(), PlaceOf("energyShieldBar").Width() / 4);
}

TEST_F(TouchControls, TheLockStickComesWithLevelFiveAndTellsWhatATapDid) {
  EXPECT_FALSE(Ui.Has("LockTarget"));
  ExperienceLevel& level = HeroSave().Progress.Player.Level;
  // The level follows from the experience, so the test grants what level 5 takes.
  level.Experience = level.CalculateExperience(5);
  Step(0.1);
  const auto before = Hero().TargetFinder().LockState();
  Ui.Drag("LockTarget", {-30, 0});
  Step(0.1);
  EXPECT_EQ(Hero().TargetFinder().LockState(), before) << "a drag is no tap";

  Ui.Click("LockTarget");
  // The hint is still readable 3.5 s after the tap and has gone by 5 s.
  Step(3.5);
  const auto after = Hero().TargetFinder().LockState();
  EXPECT_NE(after, before);
  EXPECT_FALSE(Ui.Has("autoState"));
  EXPECT_EQ(Ui.Read("LockTarget/hint"), LocString("Master", UILockTargetStick::HintKey(after)).Resolve());
  Step(1.5);
  EXPECT_FALSE(Ui.Has("LockTarget/hint"));
}

TEST_F(TouchControls, ADragOfTheLockStickPicksTheTargetOnThatSide) {
  ExperienceLevel& level = HeroSave().Progress.Player.Level;
  level.Experience = level.CalculateExperience(5);
  // The first is 2 m to the left and the second 3 m to the right, so distance alone picks the
  // first. The drag to the right has to overrule that.
  Health &near = Dummy({-2, 0, 0}), &far = Dummy({3, 0, 0});
  Step(0.1);
  ASSERT_EQ(Hero().TargetFinder().CurrentTarget().Get(), &near);
  Ui.Drag("LockTarget", {60, 0});
  Step(0.1);
  EXPECT_EQ(Hero().TargetFinder().CurrentTarget().Get(), &far);
  EXPECT_TRUE(Ui.Has("lockedState"));
}

TEST_F(TouchControls, TheyFollowTheSavedLayoutAndStayOnEveryScreen) {
  MobileUI& layout = SharedSave().Settings.MobileUI;
  const Rect designed = PlaceOf("Roll");
  layout["Roll"].AnchoredPosition = Vec2Int{-40, 30};
  layout["Roll"].LocalScale = 1.5f;
  // The saved position is an offset from the designed place, and the scale grows the button around
  // its centre.
  EXPECT_NEAR(Distance(PlaceOf("Roll").Center(), designed.Center() + Vec2{-40, 30}), 0, 0.01);
  EXPECT_NEAR(PlaceOf("Roll").Width(), designed.Width() * 1.5f, 0.01);
  layout.ResetLayout();
  // This takes the button far from its neighbours. A larger overall scale then has no reason to
  // shift its centre.
  layout["Roll"].AnchoredPosition = Vec2Int{-900, 300};
  const Vec2 alone = PlaceOf("Roll").Center();
  layout.Scale = 1.5f;
  EXPECT_LT(Distance(PlaceOf("Roll").Center(), alone), 0.01) << "only who meets a neighbour makes room";

  // The offsets below mirror the buttons: a centre at c moves by width - 2c and so lands at width
  // - c. On a width of 2400, a centre at 2100 moves by -1800 to 300.
  layout.ResetLayout();
  // Buttons that are arranged for the left hand move inwards together on a narrower screen.
  for (const char* name : {"Attack", "HeavyAttack", "Block", "Roll"})
    layout[name].AnchoredPosition = Vec2Int{RoundToInt(Screen::Size().X - PlaceOf(name).Center().X * 2), 0};
  const Vec2 toHeavy = PlaceOf("HeavyAttack").Center() - PlaceOf("Attack").Center();
  // Four fifths of the width would push the mirrored buttons over the left edge. They have to come
  // back in as a group, with their distances kept to within 10 pixels.
  Ui.Screen(int(Screen::Size().X * 0.8f), int(Screen::Size().Y));
  Step(0.1);
  EXPECT_GE(PlaceOf("Attack").Min.X, 0);
  EXPECT_LT(Distance(PlaceOf("HeavyAttack").Center() - PlaceOf("Attack").Center(), toHeavy), 10);

  // 2000 by 1200 is exactly 5:3 and still gets a match of 0; one pixel more in width changes it to
  // 1.
  for (auto [width, match] : {std::pair{2000, 0.f}, {2001, 1.f}}) {
    Ui.Screen(width, 1200);
    EXPECT_EQ(Ui.Find("Hud").Find<UiScaler>()->Match, match) << width;
  }
}

// Succeeds at once and does nothing else, so a test sees just the button's own charges and
// cooldown.
class Cry : public PlayerSkillBase {
  void ActivateInternal(SceneObject&, Callback<void()> onSuccess) override { onSuccess(); }
};

class CallZombie : public Skill_SummonBase {
  std::string SummonTemplateAddress() const override { return "Enemy-Zombie"; }
  int MaxCount() const override { return 2; }
  IObservableProperty<bool>& RecallHintShown() const override { return _hintShown; }
  Name RecallHintKey() const override { return "Spirit-EnergyShieldAsHp-Name"; }  // any text will do
  // The summoning runs on by itself after this returns, so tests have to wait until LivingCount
  // rises.
  void SummonSuccess() override { SummonAt(Tf().Position() + Vec3::Forward * 2).Detach(); }
  // It is mutable because the const getter has to return a reference through which the hint can be
  // changed.
  mutable ObservableProperty<bool> _hintShown{this};
};

REGISTER_TYPE(Cry);
REGISTER_TYPE(CallZombie);

// Two charges and a cooldown of 2 s let a test see a charge being spent and coming back within a
// few seconds.
template <class Skill> struct TwoCharges : ActiveMasteryNodeOf<MasteryTree::Spirit, Skill> {
  TwoCharges() {
    this->_manaPrice = {1};
    this->_cooldown = {2};
    this->Icon = AssetRef<Sprite>("icon-sun");
  }
  std::optional<int> Capacity() const override { return 2; }
};

struct SkillButtons : TouchControls {
  // The node is made here and not loaded from the content, so it is prepared and registered under
  // its guid before its level is stored. The returned guid is what an active slot saves.
  template <class Skill> std::string Learn() {
    const auto node = Assets::Create<TwoCharges<Skill>>("node");
    node->OnLoaded();
    Facade::MasterySkills.Add(node->Guid(), node);
    node->StoreMasterySkill().Level = 1;
    Hero().ManaPool().Restore();
    Step(0.1);
    return node->Guid();
  }
  static ObservableProperty<std::string>& Saved(int slot) {
    return HeroSave().Progress.Player.Masteries.ActiveSkillSlots[slot];
  }
};

TEST_F(SkillButtons, AtEveryScaleAllControlsAreOnTheScreenAndNoneCoversAnother) {
  // The skill and level 5 bring out the skill buttons and the lock stick, so that the crowded HUD
  // is measured.
  Learn<Cry>();
  ExperienceLevel& level = HeroSave().Progress.Player.Level;
  level.Experience = level.CalculateExperience(5);
  for (const Vec2 screen : {Vec2{1280, 720}, {2400, 1080}, {2048, 1536}})
    for (const float scale : {0.5f, 1.f, 2.f}) {
      Ui.Screen(int(screen.X), int(screen.Y));
      SharedSave().Settings.MobileUI.Scale = scale;
      Step(0.1);
      // A control is compared with those already listed and then added itself, so every pair is
      // checked once. The lists begin with parts of the HUD that the loop doesn't visit as
      // controls.
      std::vector<Rect> discs{PlaceOf("MoveStickZone/background")}, boxes{PlaceOf("pools"), PlaceOf("corner")};
      for (auto control : Ui.Find("Hud").FindAllBelow<UIControl>()) {
        SCOPED_TRACE(fmt::format("{} at {} on {}", control->Object().Name, scale, screen.X));
        EXPECT_NEAR(control->Tf().LocalScale().X, scale, 0.001);
        const Rect place = control->Find<UiRect>()->ScreenRect();
        const bool isRound = place.Width() < place.Height() * 1.1f;
        EXPECT_TRUE(place.Min.X > 0 && place.Min.Y > 0 && place.Max.X < screen.X && place.Max.Y < screen.Y);
        for (const Rect& box : boxes) EXPECT_FALSE(place.Touches(box));
        // Two round controls may have overlapping rectangles as long as the circles stay apart:
        // with widths of 100 and 80 their centres need more than 90 between them.
        for (const Rect& disc : discs)
          EXPECT_TRUE(isRound ? Distance(place.Center(), disc.Center()) > (place.Width() + disc.Width()) / 2
                              : !place.Touches(disc));
        (isRound ? discs : boxes).push_back(place);
      }
      // The stick's background is in the list from the start, so at least 12 round controls must
      // have been found. An empty HUD would otherwise pass.
      EXPECT_GT(discs.size(), 12u);
    }
}

TEST_F(SkillButtons, ALearnedSkillIsChosenForASlotAndUsed) {
  EXPECT_FALSE(Ui.Has("Skill2"));
  const std::string skill = Learn<Cry>();
  EXPECT_TRUE(Ui.Has("Skill1/countLabel"));
  Ui.Click("Skill2");
  Step(0.3);
  // A touch outside closes the panel without a choice, and the overlay behind it has to go too.
  Ui.Click(Sky);
  Step(0.3);
  EXPECT_FALSE(Ui.Has("slotsPanel") || Facade::GuiOverlay->Activator.IsActive());

  Ui.Click("Skill2");
  Step(0.3);
  Ui.Click("slotsPanel/content/equipEntry");
  Step(0.3);
  EXPECT_EQ(Saved(2).Value(), skill);
  // The one learned skill is now in a slot, so the other slot has none to offer.
  EXPECT_FALSE(Ui.Has("Skill1/countLabel"));
  Ui.Click("Skill1");
  EXPECT_FALSE(Ui.Has("slotsPanel")) << "there is nothing left to choose";

  EXPECT_EQ(Ui.Read("Skill2/capacityLevel"), "2");
  Ui.Click("Skill2");
  // Half of a second is gone from the cooldown of 2 s, and one of two charges is in use. After 1.6
  // s more the cooldown is over and the charge is back.
  Step(0.5);
  EXPECT_EQ(Ui.Read("Skill2/cooldownLabel"), "1.5");
  EXPECT_EQ(Ui.Read("Skill2/capacityLevel"), "1");
  Step(1.6);
  EXPECT_FALSE(Ui.Has("Skill2/cooldownOverlay"));
  EXPECT_EQ(Ui.Read("Skill2/capacityLevel"), "2");
}

TEST_F(SkillButtons, AHoldFillsTheRingFiresNothingAndAtLastRecalls) {
  // The skill is written straight into the slot, without the panel.
  Saved(1) = Learn<CallZombie>();
  Step(0.1);
  Ui.Click("Skill1");
  const auto skill = Hero().Find<CallZombie>();
  ASSERT_TRUE(StepUntil([&] { return skill->LivingCount() == 1; }));
  EXPECT_TRUE(Ui.Has("Skill1/recallHint"));
  Step(2);

  Finger(0, FingerPhase::Down, "Skill1");
  Step(0.5);
  EXPECT_NEAR(Ui.Find("Skill1/recallRingFill").Find<UiImage>()->Fill(), 0.42, 0.04);
  EXPECT_FALSE(Ui.Has("Skill1/recallHint"));
  Finger(0, FingerPhase::Up, "Skill1");
  Step(3);
  // Two zombies are allowed, so a count of 1 proves both that the short hold recalled nothing and
  // that letting go didn't summon another.
  EXPECT_EQ(skill->LivingCount(), 1);

  using Handler = InputDeviceChangeHandler;
  Finger(0, FingerPhase::Down, "Skill1");
  // The device changes while the finger is down, which removes the button. The three seconds are
  // longer than a full hold, so a hold that went on would recall the zombie.
  Handler::SetCurrentDebugInputType(Handler::DebugInputType::Gamepad);
  Step(3);
  // Touch has to be active again before the release, because Finger looks up where the button is.
  Handler::SetCurrentDebugInputType(Handler::DebugInputType::Touch);
  Finger(0, FingerPhase::Up, "Skill1");
  EXPECT_EQ(skill->LivingCount(), 1) << "the button has gone from under the finger";

  Finger(0, FingerPhase::Down, "Skill1");
  // With the two frames of Finger the hold lasts about 1.13 s, enough to complete it. The ring
  // disappears before the finger is lifted.
  Step(1.1);
  EXPECT_FALSE(Ui.Has("Skill1/recallRing"));
  Finger(0, FingerPhase::Up, "Skill1");
  Step(3);
  // The count also shows that lifting the finger after the recall didn't summon a new zombie.
  EXPECT_EQ(skill->LivingCount(), 0);
}
}  // namespace
