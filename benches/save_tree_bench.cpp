/*
 * Measures the tree of observable properties that saves are made of, first in small sections and
 * then as a whole character. The small cases look up a child by key and set a value that has one
 * listener. The large ones start from GrownHero, which builds the same content in each run, and
 * then write it as JSON, parse that text, or read it back into the tree. Escaping the bare strings
 * and parsing without filling a tree give lower bounds against which the full write and read can
 * be judged.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <simdjson.h>

#include <random>

#include "engine/core/frame_loop.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/hero/character_storage.hpp"

namespace {

struct Flags : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> First{this, "FirstOfManyValues"};
  // The count includes First, so the loop starts at 1: a count of 14 gives First and ChildNumber1
  // to ChildNumber13.
  Flags(TreeItem* item, int count) : PropertiesContainer(item) {
    for (int i = 1; i < count; ++i) Add(Make<ObservableProperty<int>>(fmt::format("ChildNumber{}", i)));
  }
};

void LookUpByKey(benchmark::State& state) {
  auto section = Make<Flags>("section", int(state.range(0)));
  // The key exists from a count of 14 upwards, which is the smallest size measured.
  std::string_view key = "ChildNumber13";
  for (auto _ : state) {
    // Keeps the compiler from treating the key as a known constant and working out part of the
    // lookup in advance.
    benchmark::DoNotOptimize(key);
    benchmark::DoNotOptimize(section->Get<int>(key));
  }
}
BENCHMARK(LookUpByKey)->Arg(14)->Arg(40)->Arg(1000);

void SetWithOneListener(benchmark::State& state) {
  auto section = Make<Flags>("section", 40);
  long sum = 0;
  section->First.ValueChanged.Add(section.Get(), [&sum](auto& change) { sum += change.NewValue; });
  int i = 0;
  // Counting up makes each assignment a real change; the same value again might not reach the
  // listener.
  for (auto _ : state) section->First = ++i;
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(SetWithOneListener);

void SetWithASaver(benchmark::State& state) {
  auto section = Make<Flags>("section", 40);
  long changes = 0;
  // Listens through the interface that does not know the value's type, while the assignments below
  // still go through the typed property.
  IObservableProperty<>& any = section->First;
  any.ValueChanged.Add(section.Get(), [&changes](auto&) { ++changes; });
  int i = 0;
  for (auto _ : state) section->First = ++i;
  benchmark::DoNotOptimize(changes);
}
BENCHMARK(SetWithASaver);

// A hero who has played for months: 800 items, all quests, 60,000 cells of the map.
Ptr<CharacterStorage> GrownHero() {
  // The seed is fixed and the generator's sequence is set by the standard, so the hero is the same
  // each time. Adding or moving a call to random changes everything drawn after it.
  std::mt19937 random(1);
  auto guid = [&] { return Guid::FromText(std::to_string(random())); };
  auto hero = Make<CharacterStorage>(CharacterStorage::IdOf(0));
  for (int i = 0; i < 800; ++i) {
    InventoryItemEquipment& item = hero->Inventory.Equipment[guid()];
    item.DataGuid = guid();
    item.Seen = true;
    // Runs from 0 to 1 with both ends included, since the largest draw is 9999.
    item.Durability = float(random() % 10'000) / 9'999;
    item.ExperienceLevel.Experience = int(random() % 100'000);
    item.StringTags["Source"] = "loot-chest";
    // Dividing by 7 gives long fractions, such as 100 / 7 = 14.2857, so that writing and parsing
    // numbers is not too easy.
    for (int m = 0; m < 2; ++m) item.Modifiers[guid()]["_addPercent"] = float(random() % 1000) / 7;
    // A quarter of the items, 200 of 800, have this value set.
    if (i % 4 == 0) item.SealRngSeed = int(random());
  }
  for (int i = 0; i < 1500; ++i) hero->Progress.ObjectStates[guid()].State = true;
  for (auto& quest : hero->Progress.Quests.Query<Quest>()) quest.State = Quest::States::Completed;

  FogOfWarV3& fog = hero->Progress.Map.FogOfWarV3;
  Vec2Int cell;
  for (int i = 0; i < 60'000; ++i) {  // in rows of 20 neighbours
    // When i is a multiple of 20 a new row starts at a random cell between -300 and 599; the next
    // 19 steps move X by one. That makes 3000 rows, which may overlap.
    cell = i % 20 ? Vec2Int{cell.X + 1, cell.Y} : Vec2Int{int(random() % 900) - 300, int(random() % 900) - 300};
    fog.AddCellPosition(cell);
  }
  fog.SaveImmediately();
  return hero;
}

// Walks the tree depth first. A section adds its own key when it is entered, so the caller adds
// keys for properties alone.
void ListTexts(const PropertiesContainer& container, std::vector<std::string>& texts) {
  texts.emplace_back(container.Key());
  // One room serves the properties of this level in turn. That works because each text is put into
  // a string of its own before the next is made.
  TextRoom room;
  for (auto& child : container.ShallowQuery<TreeElement>())
    if (auto* section = child.AsContainer()) {
      ListTexts(*section, texts);
    } else {
      texts.emplace_back(child.Key());
      texts.emplace_back(child.AsProperty()->ValueText(room));
    }
}

// What a save costs at the very least: its strings, escaped into one buffer.
void EscapeTheTexts(benchmark::State& state) {
  auto hero = GrownHero();
  std::vector<std::string> texts;
  ListTexts(*hero, texts);
  JsonWriter json;
  for (auto _ : state) {
    // Empties the writer, so that each pass produces the same text instead of appending to the
    // last.
    json.Clear();
    for (auto& text : texts) json.Value(text);
    benchmark::DoNotOptimize(json.Text().data());
  }
  state.counters["strings"] = double(texts.size());
}
BENCHMARK(EscapeTheTexts)->Unit(benchmark::kMicrosecond);

void WriteAGrownSave(benchmark::State& state) {
  auto hero = GrownHero();
  ObservableTreeSerializer serializer;
  size_t bytes = 0;
  for (auto _ : state) bytes = serializer.ToJson(*hero, SkipStorageAll).size();
  state.counters["bytes"] = double(bytes);
}
BENCHMARK(WriteAGrownSave)->Unit(benchmark::kMicrosecond);

void ParseAGrownSave(benchmark::State& state) {
  // The hero is a temporary and is gone after this line; the loop needs nothing but the text.
  std::string text = ObservableTreeSerializer().ToJson(*GrownHero(), SkipStorageAll);
  for (auto _ : state) {
    // A new parser in each pass, so the buffers it allocates are part of the time.
    simdjson::dom::parser parser;
    benchmark::DoNotOptimize(parser.parse(text).error());
  }
}
BENCHMARK(ParseAGrownSave)->Unit(benchmark::kMicrosecond);

void ReadAGrownSave(benchmark::State& state) {
  auto hero = GrownHero();
  ObservableTreeSerializer serializer;
  std::string text = serializer.ToJson(*hero, SkipStorageAll);
  for (auto _ : state) {
    // Reads into the hero that the text was written from, so each pass replaces a full tree rather
    // than filling an empty one.
    serializer.FromJsonOverride(text, *hero, SkipStorageAll);
    // The frame has to run between passes, or the replaced items would pile up, but its time does
    // not belong to the reading.
    state.PauseTiming();
    FrameLoop::Step();  // frees the old items, as it does in the game
    state.ResumeTiming();
  }
}
BENCHMARK(ReadAGrownSave)->Unit(benchmark::kMicrosecond);

}  // namespace
