// Writes the catalogue of resource spots from the spawners of all scenes.
#include <map>

#include "engine/assets/derived_file.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/scene/scene.hpp"
#include "game/economy/resources/resource_spot_catalog.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"

namespace {
// Keeps finished lines of JSON rather than records: Note adds the spawners of one scene at a time,
// and Text only joins what has been gathered until then.
class ResourceSpotCatalogFile : public DerivedFile {
 public:
  std::string Path() const override { return "world/loot/resource-spot-catalog.json"; }

  void Note(const Scene& scene) override {
    for (auto root : scene.Roots())
      for (auto spawner : root->FindAllBelow<ResourceObjectSpawner>(true)) Add(*spawner, scene.Name());
  }

  // The doubled braces are fmt's way to write a literal brace; the single pairs are filled with
  // the address and the two lists.
  std::string Text() const override {
    return fmt::format(
        "{{\"$type\": \"ResourceSpotCatalog\", \"$name\": \"{}\",\n"
        " \"$comment\": \"Written from the scenes by content_check --write-guids.\",\n"
        " \"pools\": [{}],\n \"spots\": [{}]}}\n",
        ResourceSpotCatalog::Address, ListOf(_pools), ListOf(_spots));
  }

 private:
  using Lines = std::map<std::string, std::string>;  // sorted by their keys, so that the order of files doesn't count

  // The callback makes the writer put an asset's name wherever the record refers to an asset.
  template <class T> static std::string LineOf(const T& record) {
    DataWriter writer([](Entity& asset) { return As<Asset>(&asset)->AssetName(); });
    writer.Write(record);
    return std::string(writer.Json.Text());
  }

  // The first line gets no comma before it, and an empty map gives an empty string, so the array
  // around it stays valid JSON.
  static std::string ListOf(const Lines& lines) {
    std::string list;
    for (auto& [key, line] : lines) list += (list.empty() ? "\n  " : ",\n  ") + line;
    return list;
  }

  // Null if the spawner has no template, if its model has no pick-up, or if the pick-up has no
  // definition.
  static Ptr<ItemData> ItemOf(const ResourceObjectSpawner& spawner) {
    const auto model = spawner.Template().IsSet() ? spawner.Template().Load().Result() : nullptr;
    const auto pickUp = model ? model->Get<InteractablePickUp>() : nullptr;
    return pickUp ? pickUp->Definition() : nullptr;
  }

  void Add(const ResourceObjectSpawner& spawner, const std::string& scene) {
    const std::string key = spawner.PoolKeyOf(nullptr);
    const Vec3 exact = spawner.Tf().Position();
    // Rounded to whole units, so 12.4 is written as 12.
    const Vec3 place{float(RoundToInt(exact.X)), float(RoundToInt(exact.Y)), float(RoundToInt(exact.Z))};  // for maps
    // The guid keeps the spawners of one pool apart. With the pool's key alone they would
    // overwrite each other.
    _spots[key + spawner.Guid().ToString()] = LineOf(ResourceSpot{spawner.Guid(), key, scene, place});

    ResourceSpotPool pool{.Key = key, .Name = key, .Settings = spawner.Settings().Get(), .Timing = spawner.Timing()};
    // A pool without an item is still listed, with Item and ItemName left at their defaults.
    if (const auto item = ItemOf(spawner)) {
      pool.Item = item->Guid();
      pool.ItemName = item->AssetName();
    }
    // The first spawner met with a key describes the pool; try_emplace ignores the later ones.
    _pools.try_emplace(key, LineOf(pool));
  }

  Lines _pools, _spots;
};

// Registers the class while the program's statics are set up. The constant itself is never read.
const bool isCatalogFileKnown = DerivedFile::Register<ResourceSpotCatalogFile>();
}  // namespace
