// The labels of a hundred things that lie in a heap.
#include <benchmark/benchmark.h>

#include "benches/game/played_game.hpp"
#include "engine/camera/screen.hpp"
#include "engine/core/random.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/loot_label_source.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/settings/loot_settings.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/loot_labels/ui_loot_labels.hpp"

namespace {
// An interactable that can be used at once and does nothing when used, so the labels have a target
// without any behaviour behind it.
struct HeapedThing : SingleInteractable {
  bool CanInteract() const override { return true; }
  void Interact(IInteraction&, PlayerInteractor&) override {}
};

// Serves as the labels' source. Revealed hands out a view into Things, not a copy, so Things must
// not grow or shrink while such a view is in use.
struct Heap : Entity, ILootLabelSource {
  std::vector<Ref<IInteractable>> Things;
  bool IsActive() const override { return true; }
  std::span<const Ref<IInteractable>> Revealed() const override { return Things; }
};

// Limit: 0.3 ms. All things move in every frame, as they do on the screen when the hero walks.
void LootLabelsOverAHeap(benchmark::State& state) {
  Screen::SetSize({1920, 1080});
  PlayedGame game;

  Heap heap;
  SceneObject& pile = Facade::Player->Object().InScene()->Create("pile");
  const Vec3 middle = Facade::Player->Tf().Position();
  for (int i = 0; i < 100; ++i) {
    SceneObject& thing = pile.InScene()->Create("thing", &pile.Tf());
    // The offsets are local to the pile and fall in a square of 4 by 4 metres. Since the things
    // are its children, moving the pile moves them together.
    thing.Tf().SetLocalPosition({Random::Float(-2, 2), 0, Random::Float(-2, 2)});
    heap.Things.push_back(&thing.Add<HeapedThing>());
  }
  UILootLabels::LabelSettings().Lines = true;
  const auto labels = Scenes::FindAll<UILootLabels>().at(0);
  labels->SetSource(&heap);

  float sway = 0.1f;
  for (auto _ : state) {
    // Flips between -0.1 and 0.1, so the pile shifts by 0.2 in each pass and no pass finds it
    // where the last one left it.
    sway = -sway;
    pile.Tf().SetLocalPosition(middle + Vec3{sway, 0, 0});
    labels->Update();
    UiCanvas::FlushAll();
  }
}
BENCHMARK(LootLabelsOverAHeap)->Unit(benchmark::kMillisecond);
}  // namespace
