/*
 * Walks the hero up to things that log what happens to them, and lets him drink from a flask,
 * checking the order of events and what each action costs or gives. Things are found through their
 * trigger colliders while frames pass, then sorted into a list with one chosen entry, and used
 * once the hero has come to a stop. The potion tests follow a sip from the press through the
 * drinking animation to the change in health and capacity. Both halves rely on actions that
 * outlast the press that began them, so the waits between input and check matter.
 */
#include "engine/physics/simple_colliders.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/interactable_indicator.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
// Appends a word to Story at each callback, so a single comparison shows which calls came, how
// often and in what order.
struct Thing : SingleInteractable, IInteractableNotifyDetected, IInteractableNotifyLost {
  bool CanInteract() const override { return IsUsable; }
  int SortingOrder() const override { return Order; }
  void Interact(IInteraction&, PlayerInteractor&) override { Story += "used "; }
  void Detected(PlayerInteractor&) override { Story += "near "; }
  void Lost(PlayerInteractor&) override { Story += "gone "; }
  bool IsUsable = true;
  int Order = 0;
  std::string Story;
};

struct HeroInteraction : HeroTest {
  static PlayerInteractor& Hands() { return Hero().Interactor(); }
  static size_t Markers() { return Scenes::FindAll<InteractableIndicator>().size(); }
  static Thing& Put(Vec3 position, int order = 0) {
    SceneObject& object = Create("thing");
    object.Tf().SetPosition(position);
    // Two triggers on one thing: it must still be noticed once and lost once, however many of its
    // colliders the hero touches.
    for (int i = 0; i < 2; ++i) Scenes::Active().Create("part", &object.Tf()).Add<SphereCollider>().SetTrigger(true);
    Thing& thing = object.Add<Thing>();
    // Set before the Step, so that the order is in place when the hero first notices the thing.
    thing.Order = order;
    Step();
    return thing;
  }
  static bool IsChosen(Thing& thing) { return Hands().CurrentSelectedInteraction().Get() == &thing; }
};

TEST_F(HeroInteraction, AThingIsNoticedMarkedUsedAndLeft) {
  Thing& thing = Put({0, 0, 3});
  EXPECT_EQ(Markers(), 1u);
  Hands().Interact(&thing);  // has no effect, since the thing is out of reach
  Push({0, 1});
  StepUntil([&] { return IsChosen(thing); });
  EXPECT_EQ(Markers(), 2u);
  Hands().Interact(&thing);  // has no effect while the hero runs

  Hold(Interact);  // the hero stops while the button is held, and uses the thing when it is released
  Step(0.25);
  EXPECT_EQ(thing.Story, "near ");
  Release(Interact);
  // The stick is still pushed, so after the use the hero runs on and leaves the thing behind,
  // which adds "gone ".
  Step(2.5);
  EXPECT_EQ(thing.Story, "near used gone ");
  EXPECT_EQ(Markers(), 0u);
}

TEST_F(HeroInteraction, AShortPressOfTheButtonStopsTheRunningHero) {
  Thing& thing = Put({0, 0, 3});
  Push({0, 1});
  StepUntil([&] { return IsChosen(thing); });
  Tap(Interact);
  Step(2);
  EXPECT_EQ(thing.Story, "near used gone ");
}

TEST_F(HeroInteraction, ADoubleTapStopsTheRunningHeroAndUsesTheThingOnce) {
  Thing& thing = Put({0, 0, 3});
  Push({0, 1});
  StepUntil([&] { return IsChosen(thing); });
  for (int tap = 0; tap < 2; ++tap) {
    // Detached, so the second call comes while the first is still waiting for the hero to stop.
    // The two must end in a single use.
    Hands().StopAndInteract(&thing).Detach();
    Step();
  }
  EXPECT_EQ(thing.Story, "near ") << "he hasn't stopped yet";
  Step(2);
  EXPECT_EQ(thing.Story, "near used gone ") << "he runs on";
}

TEST_F(HeroInteraction, TheChoiceStaysWithItsEntryAndScrollsRound) {
  int changes = 0;
  const Subscription counting = Hands().AvailableInteractionsChanged.Subscribe(&Hero(), [&] { ++changes; });
  Thing &first = Put({1, 0, 0}), &second = Put({-1, 0, 0}), &ladder = Put({0, 0, 1}, -10);
  Step(0.2);
  EXPECT_EQ(changes, 3);
  // Lower orders come first, and equal ones keep the order in which they arrived. The ladder with
  // -10 pushes the first thing from index 0 to 1, yet the choice stays with the thing and not with
  // the index.
  EXPECT_EQ(Hands().AvailableInteractions(), (PlayerInteractor::Interactions{&ladder, &first, &second}));
  EXPECT_TRUE(IsChosen(first));

  Hold(Interact);
  // While the button is held, the cross scrolls the list: up from index 1 to the ladder at 0, then
  // round to the last entry.
  Tap(PadControl::DpadUp);
  EXPECT_TRUE(IsChosen(ladder));
  Tap(PadControl::DpadUp);
  EXPECT_TRUE(IsChosen(second));
  second.Object().DestroyNow();
  Step();
  EXPECT_TRUE(IsChosen(first));
  // A thing that can't be used drops out of the choice but isn't lost, as the hero is still beside
  // it; its Story stays at "near ".
  first.IsUsable = false;
  Step();
  EXPECT_TRUE(IsChosen(ladder));
  EXPECT_EQ(first.Story, "near ");
  EXPECT_EQ(Markers(), 2u);

  Hands().SetEnabled(false);
  EXPECT_TRUE(Hands().AvailableInteractions().empty()) << "as when he has died";
  Hands().SetEnabled(true);
  // Enabling doesn't bring the old list back by itself; the things are found anew in the next
  // frame.
  Step();
  EXPECT_TRUE(IsChosen(ladder));
}

// Starts each test with a flask on and health at 1, so that even a small heal shows and none is
// cut off by a full bar at the start.
struct HeroPotion : HeroTest {
  void SetUp() override {
    HeroTest::SetUp();
    Flask = Wear("Item-HealPotion");
    Data = Flask->Data<HealPotionData>();
    Hero().Health()->SetValue(1);
  }
  // Capacity divided by the share of one sip: a capacity of 1 with a share of 0.2 would be 5 sips.
  float SipsLeft() const { return Flask->Capacity()->Value() / Data->SipShare(); }
  // Reads the sprint lock that drinking sets. Anything else that forbids sprinting would count as
  // drinking too.
  static bool IsDrinking() { return Hero().Mover().SprintDisabler.IsActive(); }
  Ptr<IInventoryItem> Flask;
  Ref<HealPotionData> Data;
};

TEST_F(HeroPotion, SipsAreQueuedAndHealAtOnceAndOverTimeWhileHeWalks) {
  const float sips = SipsLeft();
  Push({0, 1});
  Tap(Drink);
  StepUntil([] { return Playing(1) == "Relax-Drink1"; });
  // Pressed during the first sip, so it waits and follows as Relax-Drink2.
  Tap(Drink);
  StepUntil([] { return Hero().Health()->Value() > 1; });
  const int atOnce = RoundToInt(Data->CalculateInstantHealAmount(Flask));
  // Checked in the first frame in which health rises, before the healing over time can add to it.
  EXPECT_EQ(Hero().Health()->Value(), 1 + atOnce);
  EXPECT_TRUE(StepUntil([] { return Playing(1) == "Relax-Drink2"; }, 1));
  EXPECT_TRUE(StepUntil([] { return !IsDrinking(); }, 2));
  EXPECT_NEAR(SipsLeft(), sips - 2, 0.001f);
  EXPECT_GT(Position().Z, 4);

  Push({});
  // Counted from after the second sip, a full duration is enough for the slow healing of both to
  // run out.
  Step(Data->CalculateHealDuration(Flask));
  const float healed = 2 * (float(atOnce) + Data->CalculateHealPerDuration(Flask));
  EXPECT_NEAR(Hero().Health()->Value(), std::min(1 + healed, float(Hero().Health()->MaxValue())), 2);
}

TEST_F(HeroPotion, ADodgeSpillsTheSipAndGivesHimBackHisWeapon) {
  Wear("Item-Xiphos");
  const ActivationStack& hidden = Hero().Equipment().RightArm().Hider;
  const float sips = SipsLeft();
  Tap(Drink);
  StepUntil([] { return Playing(1) == "Relax-Drink1"; });
  // The weapon is hidden for as long as this stack is active, so the dodge has to clear it as well
  // as end the drinking.
  EXPECT_TRUE(hidden.IsActive());
  Tap(Dodge);
  Step(1);
  EXPECT_FALSE(hidden.IsActive() || IsDrinking());
  EXPECT_EQ(Hero().Health()->Value(), 1);
  // The sip is paid for although it healed nothing.
  EXPECT_NEAR(SipsLeft(), sips - 1, 0.001f);
}

TEST_F(HeroPotion, TheLastSipCannotBeQueuedTwice) {
  // Leaves exactly one sip. A press during that sip must see that the rest is already spoken for.
  Flask->Capacity()->SetValue(Data->SipShare());
  int swallowed = 0;
  // Counts the "Hit" events of the animation, adding 1 for each match and 0 for other events.
  Hero().Animator()->EventFired.Add(&Hero(), [&](const AnimationEvent& event) { swallowed += event.Text == "Hit"; });
  for (int i = 0; i < 100; ++i) {
    Tap(Drink);
    Step();
  }
  EXPECT_EQ(swallowed, 1);
}

TEST_F(HeroPotion, AFlaskThatIsTakenOffWhileHeReachesForItIsNotDrunk) {
  Tap(Drink);
  Hero().Equipment().Deequip(*Flask);
  EXPECT_TRUE(StepUntil([] { return !IsDrinking(); }, 2));
  EXPECT_EQ(Hero().Health()->Value(), 1);
}
}  // namespace
