#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <simdjson.h>

#include <random>

#include "engine/core/frame_loop.hpp"
#include "game/core/encrypted_property.hpp"
#include "game/core/items_container.hpp"
#include "game/core/observable_tree_serializer.hpp"

namespace {

struct Flags : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> First{this, "FirstOfManyValues"};
  Flags(TreeItem* item, int count) : PropertiesContainer(item) {
    for (int i = 1; i < count; ++i) Add(Make<ObservableProperty<int>>(fmt::format("ChildNumber{}", i)));
  }
};

void LookUpByKey(benchmark::State& state) {
  auto section = Make<Flags>("section", int(state.range(0)));
  std::string_view key = "ChildNumber13";
  for (auto _ : state) {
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
  for (auto _ : state) section->First = ++i;
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(SetWithOneListener);

void SetWithASaver(benchmark::State& state) {
  auto section = Make<Flags>("section", 40);
  long changes = 0;
  IObservableProperty<>& any = section->First;
  any.ValueChanged.Add(section.Get(), [&changes](auto&) { ++changes; });
  int i = 0;
  for (auto _ : state) section->First = ++i;
  benchmark::DoNotOptimize(changes);
}
BENCHMARK(SetWithASaver);

// A hero who has played for months: 800 items, all quests, 60,000 cells of the map.
struct Level : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Experience{this, "Experience"}, FirstLevel{this, "FirstLevel", 275},
      Ascension{this, "Ascension"};
  ObservableProperty<float> Scaler{this, "Scaler", 0.05f};
};
struct Modifier : AutoExpandItemsContainer<ObservableProperty<float>> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<bool> IsLocked{this, "IsLocked"};
};
struct Item : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Guid> DataGuid{this, "DataGuid"};
  ObservableProperty<bool> Seen{this, "Seen"};
  AutoExpandItemsContainer<ObservableProperty<std::string>> StringTags{this, "StringTags"};
  Level ExperienceLevel{this, "ExperienceLevel"};
  ObservableProperty<float> Durability{this, "Durability", 1}, Capacity{this, "Capacity", 1},
      Corruption{this, "Corruption"};
  ObservableProperty<bool> IsCursed{this, "IsCursed"};
  AutoExpandItemsContainer<Modifier> Modifiers{this, "Modifiers"};
  AutoExpandItemsContainer<Level> AppliedSealsCollection{this, "AppliedSealsCollection"};
  EncryptedProperty_Int SealRngSeed{this, "SealRngSeed"};
  ObservableProperty<std::string> SealUndo{this, "SealUndo"};
};
enum class QuestState { None, Active, Completed };
struct Step : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<QuestState> State{this, "State"};
  ObservableProperty<bool> Seen{this, "Seen"};
};
struct Quest : AutoExpandItemsContainer<Step> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<QuestState> State{this, "State"};
  ObservableProperty<bool> Seen{this, "Seen"};
};
struct Hero : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  AutoExpandItemsContainer<Item> Equipment{this, "Equipment"};
  AutoExpandItemsContainer<Quest> Quests{this, "Quests"};
  AutoExpandItemsContainer<Step> ObjectStates{this, "ObjectStates"};
  ObservableProperty<std::string> PositionsArrayJson{this, "PositionsArrayJson"};
};

Ptr<Hero> GrownHero() {
  std::mt19937 random(1);
  auto guid = [&] { return Guid::FromText(std::to_string(random())); };
  auto hero = Make<Hero>("character-saves-character-0");
  for (int i = 0; i < 800; ++i) {
    Item& item = hero->Equipment[guid()];
    item.DataGuid = guid();
    item.Seen = true;
    item.Durability = float(random() % 10'000) / 9'999;
    item.ExperienceLevel.Experience = int(random() % 100'000);
    item.StringTags["Source"] = "loot-chest";
    for (int m = 0; m < 2; ++m) item.Modifiers[guid()]["_addPercent"] = float(random() % 1000) / 7;
    if (i % 4 == 0) item.SealRngSeed = int(random());
  }
  for (int quest = 0; quest < 35; ++quest)
    for (int step = 0; step < 8; ++step) hero->Quests[quest][step].State = QuestState::Completed;
  for (int i = 0; i < 1500; ++i) hero->ObjectStates[guid()].Seen = true;
  std::string cells;
  for (int i = 0; i < 60'000; ++i) cells += fmt::format(",{}_{}", int(random() % 900) - 300, int(random() % 900) - 300);
  hero->PositionsArrayJson = cells;
  return hero;
}

void ListTexts(const PropertiesContainer& container, std::vector<std::string>& texts) {
  texts.emplace_back(container.Key());
  TextRoom room;
  for (auto& child : container.ShallowQuery<TreeElement>())
    if (auto* section = child.AsContainer())
      ListTexts(*section, texts);
    else
      texts.emplace_back(child.Key()), texts.emplace_back(child.AsProperty()->ValueText(room));
}

// What a save costs at the very least: its strings, escaped into one buffer.
void EscapeTheTexts(benchmark::State& state) {
  auto hero = GrownHero();
  std::vector<std::string> texts;
  ListTexts(*hero, texts);
  JsonWriter json;
  for (auto _ : state) {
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
  std::string text = ObservableTreeSerializer().ToJson(*GrownHero(), SkipStorageAll);
  for (auto _ : state) {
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
    serializer.FromJsonOverride(text, *hero, SkipStorageAll);
    state.PauseTiming();
    FrameLoop::Step();  // frees the old items, as it does in the game
    state.ResumeTiming();
  }
}
BENCHMARK(ReadAGrownSave)->Unit(benchmark::kMicrosecond);

}  // namespace
