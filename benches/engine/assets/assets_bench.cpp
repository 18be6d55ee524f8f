/*
 * Measures how long it takes to open a folder of 5,000 assets. The benchmark writes 50 JSON files
 * with 100 weapons each into a temporary folder, then opens that folder again and again and checks
 * that no problem was reported and the count is right. BenchWeapon exists for this alone: its
 * Describe ties each field to a JSON key, and the fields range from text, numbers and an enum to
 * lists, nested values and links to other assets.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <fstream>

#include "engine/assets/asset_ref.hpp"
#include "engine/assets/assets.hpp"
#include "engine/math/vector.hpp"
#include "tests/support/temp_folder.hpp"

enum class BenchKind : uint8_t { Axe, Sword, Spear };
struct BenchDamage {
  BenchKind Kind = BenchKind::Axe;
  float Value = 1;
  void Describe(Fields& f) {
    f("kind", Kind);
    f("value", Value);
  }
};
class BenchWeapon : public Asset {
  ::Guid _guid;
  std::string _name, _animation;
  bool _twoHanded = false;
  int _price = 1, _level = 1;
  float _reach = 1, _weight = 1, _speed = 1;
  Vec3 _grip;
  BenchKind _kind = BenchKind::Sword;
  std::vector<BenchDamage> _damage;
  std::vector<std::string> _attacks;
  Ptr<BenchWeapon> _next;
  AssetRef<Template> _model;

 public:
  void Describe(Fields& f) override {
    // Only the guid is marked as required; the written files leave out the model, for example.
    f("guid", _guid, Fill::Required);
    f("name", _name);
    f("animation", _animation);
    f("twoHanded", _twoHanded);
    f("price", _price);
    f("level", _level);
    f("reach", _reach);
    f("weight", _weight);
    f("speed", _speed);
    f("grip", _grip);
    f("kind", _kind);
    f("damage", _damage);
    f("attacks", _attacks);
    f("next", _next);
    f("model", _model);
  }
};
REGISTER_TYPE(BenchWeapon);

static void Open5000Assets(benchmark::State& state) {
  TempFolder folder;
  std::filesystem::create_directory(folder / "items");
  for (int file = 0; file < 50; ++file) {
    std::ofstream out(folder / fmt::format("items/{}.json", file));
    for (int i = 0; i < 100; ++i) {
      // Numbers run on through the files, so Weapon-100 is the first in file 1. Each weapon links
      // to the next one, so a file's last weapon points into another file, and the remainder
      // closes the ring from 4999 to 0.
      int number = file * 100 + i;
      out << (i ? ",\n" : "[\n")
          << fmt::format(
                 R"({{"$type": "BenchWeapon", "$name": "Weapon-{}", "$labels": ["items"], "guid": "{}", "name": "Items/W{}",
  "animation": "Swing", "twoHanded": true, "price": {}, "level": 3, "reach": 1.25, "weight": 2.5, "speed": 0.8,
  "grip": [0, 0.1, 0.02], "kind": "Spear", "damage": [{{"kind": "Axe", "value": 12}}, {{"value": 3.5}}],
  "attacks": ["Attack-R-1", "Attack-R-2"], "next": "Weapon-{}"}})",
                 number, Guid::FromText(std::to_string(number)).ToString(), number, i, (number + 1) % 5000);
    }
    out << "]";
  }
  // Nothing is dropped between iterations, so the check of the count would also fail if opening
  // again added a second set to the first.
  for (auto _ : state)
    if (!Assets::Open(folder.Path).empty() || Assets::All().size() != 5000) state.SkipWithError("not all were read");
  Assets::DropAll();
}
BENCHMARK(Open5000Assets)->Unit(benchmark::kMillisecond);
