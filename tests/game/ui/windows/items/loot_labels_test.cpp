/*
 * Checks where loot labels are placed, when they appear and vanish, and that moving them takes no
 * memory. Things with a pixel set by the test stand in for loot, and a component hands them all to
 * the labels as their source. Put adds a thing, and Shown steps a moment before it reads back the
 * rectangles of the active labels. The source is connected during setup, so things can be added or
 * changed at any time afterwards.
 */
#include "engine/camera/screen.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/loot_label_source.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_label.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_labels.hpp"
#include "tests/allocations.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"

namespace {
// Both ways to have no label can be switched on a living thing: an empty Pixel means out of sight,
// and HasName turned off gives an empty name.
struct LabelledThing : SingleInteractable, ILootLabelAnchor {
  std::optional<Vec2> Pixel;
  bool HasName = true;

  bool CanInteract() const override { return true; }
  void Interact(IInteraction&, PlayerInteractor&) override {}
  LocString Name() const override { return HasName ? IInteraction::Name() : LocString(); }
  std::optional<Vec2> TryGetScreenPoint() const override { return Pixel; }
};

// Hands out a view of the vector itself, so each thing put in later is seen without setting the
// source again. Destroyed things stay in it as dead references.
struct LabelledThings : Component, ILootLabelSource {
  std::vector<Ref<IInteractable>> All;
  bool IsActive() const override { return true; }
  std::span<const Ref<IInteractable>> Revealed() const override { return All; }
};

// Loot labels on a canvas whose units are pixels.
class LootLabelLayout : public ItemWindows {
 protected:
  void SetUp() override {
    ItemWindows::SetUp();
    SceneObject& canvas = Hero().Object().InScene()->Create<UiRect>("canvas");
    canvas.Add<UiCanvas>();
    // The labels are cloned under the canvas, so that has to exist first.
    Labels = Clone(Load<Template>("LootLabels")->Root(), Place::Under(canvas.Tf())).Find<UILootLabels>();
    Things = &Create("things").Add<LabelledThings>();
    Labels->SetSource(Things);
  }
  LabelledThing& Put(Vec2 pixel) {
    auto& thing = Create("thing").Add<LabelledThing>();
    thing.Pixel = pixel;
    Things->All.push_back(&thing);
    return thing;
  }
  // Labels not in use stay among the children but inactive, so only active ones count. Lines are
  // found in the same way by their name.
  std::vector<Rect> Shown(std::string_view name = "lootLabel") const {  // the lowest label first
    Step(0.1);
    std::vector<Rect> places;
    for (const Transform* child : Labels->Tf().Children())
      if (child->Object().ActiveSelf() && child->Object().Name == name)
        places.push_back(static_cast<const UiRect*>(child)->ScreenRect());
    std::ranges::sort(places, {}, [](const Rect& place) { return place.Min.Y; });
    return places;
  }

  Ref<UILootLabels> Labels;
  Ref<LabelledThings> Things;
};

// The lower thing is put second, so the order of the stack must come from height, not from age.
// Both lie left of the safe area and are pushed to its edge at 130; the lowest label begins 24
// above its thing at 300, the next 8 above that label. At the top only one of two fits below 1080,
// so there are three labels and three lines.
TEST_F(LootLabelLayout, LabelsStackUpwardsInsideTheSafeAreaAndThoseWithoutRoomHaveNoLine) {
  Screen::SetSize({1920, 1080}, {{130, 0}, {1790, 1080}});
  UILootLabels::LabelSettings().Scale = 2;
  UILootLabels::LabelSettings().Lines = true;
  Put({20, 301});
  Put({20, 300});
  Put({900, 1070});
  Put({900, 1070});

  const auto places = Shown();
  ASSERT_EQ(places.size(), 3u);
  EXPECT_EQ(places[0].Min, (Vec2{130, 324}));
  EXPECT_EQ(places[1].Min, (Vec2{130, places[0].Max.Y + 8}));
  EXPECT_EQ(places[2].Max.Y, 1080);
  EXPECT_EQ(Shown("line").size(), 3u);
}

TEST_F(LootLabelLayout, WhatIsNamelessOutOfSightOrGoneHasNoLabel) {
  Put({200, 200}).HasName = false;
  LabelledThing &hidden = Put({600, 200}), &taken = Put({1000, 200});
  EXPECT_EQ(Shown().size(), 2u);
  hidden.Pixel.reset();
  taken.Object().Destroy();
  EXPECT_EQ(Shown().size(), 0u);

  hidden.Pixel = Vec2{600, 200};
  // Counted before the new thing is seen: the two labels freed above must serve the thing that
  // returns and the new one, without a further child.
  const size_t made = Labels->Tf().Children().size();
  Put({1400, 200});
  EXPECT_EQ(Shown().size(), 2u);
  EXPECT_EQ(Labels->Tf().Children().size(), made) << "the free label is used again";
}

TEST_F(LootLabelLayout, AMovingHeapAsksForNoMemory) {
  UILootLabels::LabelSettings().Lines = true;
  std::vector<LabelledThing*> heap;
  // Ten columns only 30 pixels apart crowd the labels, so the layout has real work to do.
  for (int i = 0; i < 100; ++i) heap.push_back(&Put({800 + float(i % 10) * 30, 200 + float(i)}));
  // Moves right and back by 7, so each call ends where it began. Update and flush are called
  // directly, which keeps the rest of a frame out of the count.
  auto sway = [&] {
    for (float by : {7.f, -7.f}) {
      for (LabelledThing* thing : heap) thing->Pixel->X += by;
      Labels->Update();
      UiCanvas::FlushAll();
    }
  };
  // The first rounds let the buffers grow to their size; the third repeats the same places and
  // must need nothing more.
  sway();
  sway();
  const auto before = Allocations();
  sway();
  EXPECT_EQ(Allocations() - before, 0);
}
}  // namespace
