// The real game, with definitions that a test adds to its content. They are written as in a file.
#pragma once
#include <string>
#include <vector>

#include "engine/data/data_reader.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "tests/game/support/game_test.hpp"

template <class Game> class WithItems : public Game, References {
 public:
  using Texts = std::vector<std::string>;

  // Creates an asset that later definitions may refer to by its name. Items and modifiers join the catalogues.
  template <class T> Ptr<T> Define(std::string name, std::string_view json = "{}") {
    auto asset = Assets::Create<T>(name);
    for (auto& field : asset->DescribedFields().All)  // gives it a GUID, as in a file
      if (field.Name == "guid") *static_cast<Guid*>(field.In(asset.Get())) = Guid::New();
    Set(*asset, json);
    _defined.push_back(asset);
    if constexpr (std::derived_from<T, ItemData>) Facade::Items.Add(asset->Guid(), asset);
    if constexpr (std::derived_from<T, ItemModifierBase>) Facade::Modifiers.Add(asset->Guid(), asset);
    return asset;
  }
  template <class T> void Set(T& object, std::string_view json) {
    DataReader reader("test", this);
    reader.ReadFields(&object, JsonDocument(json).Root(), object.DescribedFields());
    EXPECT_EQ(reader.Problems, Texts());
  }

  static Ptr<ItemData> Item(std::string_view address) { return Game::template Load<ItemData>(address); }
  static Inventory& Bag() { return Game::HeroSave().Inventory; }

  // Puts an undamaged piece without modifiers into the hero's bag.
  static Ptr<StoreItemAsInventoryItem> Own(Ptr<ItemData> data) {
    return StoreItemAsInventoryItem::GetOrCreate(&Bag().Equipment.Add(MakeItem<InventoryItemEquipment>(data->Guid())));
  }
  static void AddModifier(IInventoryItem& item, std::string_view address) {
    Game::template Load<ItemModifierBase>(address)->InitializeNewModifier(item);
  }

  // The lines as texts, without markup tags. A divider becomes "--", the mark of a locked modifier "[lock]".
  static Texts Read(const StatLines& lines) {
    constexpr const char* Marks[] = {"", "--", "", "[lock]"};
    Texts texts;
    for (auto& line : lines) {
      std::string text = line.LocalizedString.Resolve() + Marks[int(line.Element)];
      for (size_t at; (at = text.find('<')) != text.npos;) text.erase(at, text.find('>', at) - at + 1);
      texts.push_back(text);
    }
    return texts;
  }

 private:
  Entity* Find(std::string_view name, const TypeInfo&, DataReader&) override {
    for (auto& asset : _defined)
      if (asset->AssetName() == name) return asset.Get();
    return Game::template Load<Asset>(name).Get();
  }
  void Check(std::string_view, const TypeInfo*, DataReader&) override {}
  void FillIn(void*, const FieldTable::Field&, const JsonNode&, DataReader&) override {}

  std::vector<Ptr<Asset>> _defined;
};
using ItemTest = WithItems<GameTest>;
