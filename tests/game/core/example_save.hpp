// A small save with the kinds of sections and values that real ones have.
#pragma once
#include "game/core/encrypted_property.hpp"
#include "game/core/equipable_container.hpp"
#include "game/core/load_only_node.hpp"
#include "game/core/observable_tree_serializer.hpp"

namespace Example {

enum class Mood { Calm, Angry };

struct Resolution {
  bool Initialized = false;
  int Width = 0, Height = 0;
  friend bool operator==(const Resolution&, const Resolution&) = default;
  // The pointers lead into r itself, so the array must not outlive it.
  friend auto FieldsOf(Resolution& r) {
    return std::array{ValueField{"Initialized", &r.Initialized}, ValueField{"Width", &r.Width},
                      ValueField{"Height", &r.Height}};
  }
};

struct Sword : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Guid> DataGuid{this, "DataGuid"};
  ObservableProperty<float> Durability{this, "Durability", 1};
  EncryptedProperty_Int SealRngSeed{this, "SealRngSeed"};
  AutoExpandItemsContainer<ObservableProperty<std::string>> StringTags{this, "StringTags"};
};
using Swords = AutoExpandItemsContainer<Sword>;

struct Account : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  // The key is "a" and not the member's name, so it must stay as it is when the member is renamed.
  EncryptedProperty_Decimal Amount{this, "a"};
  ObservableProperty<bool> Seen{this, "Seen"};
};
struct Wallet : ItemsContainer<Account> {
  Wallet(PropertiesContainer* parent, MemberKey key) : ItemsContainer(parent, key) {
    // Both accounts exist as soon as the wallet does, before anything is loaded or filled in.
    for (auto* currency : {"Gold", "Crystal"}) Create(currency);
  }
};

struct Hand : EquipableContainer<Sword> {
  using EquipableContainer::EquipableContainer;
  ObservableProperty<bool> IsActive{this, "IsActive", true};
};
struct Hands : AutoExpandItemsContainer<Hand> {
  Hands(PropertiesContainer* parent, MemberKey key, Swords& swords)
      : AutoExpandItemsContainer(parent, key), _swords(swords) {}
  // A hand needs the swords besides its key, so the container has to build its items here.
  Ptr<Hand> NewItem(std::string_view key) override { return Make<Hand>(key, 2, _swords); }

 private:
  // This is a reference and not a copy, so the swords must outlive the hands.
  Swords& _swords;
};

struct Settings : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<float> Volume{this, "Volume", 0.7f};
  ObservableProperty<Resolution> Screen{this, "Screen"};
  ObservableProperty<Vec2Int> Stick{this, "Stick"};
};

struct Hero : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  Example::Wallet Wallet{this, "Wallet"};
  // Swords must stand before Hands: members are built in this order and destroyed in reverse, and
  // Hands keeps a reference to Swords.
  Example::Swords Swords{this, "Swords"};
  Example::Hands Hands{this, "Hands", Swords};
  Example::Settings Settings{this, "Settings", SkipStorageCloud};
  // This has the same type as Settings and differs only in its key and storage flag, so the two
  // show what the flag does.
  Example::Settings Unsaved{this, "Unsaved", SkipStorageAll};
  ObservableProperty<int> Deaths{this, "Deaths"}, Preview{this, "Preview", 0, SkipStorageAll};
  ObservableProperty<int64_t> Score{this, "Score"};
  ObservableProperty<double> Odds{this, "Odds"};
  ObservableProperty<std::string> Name{this, "Name", "nobody"};
  ObservableProperty<Example::Mood> Mood{this, "Mood"};
  ObservableProperty<Vec3> Position{this, "Position"};
  ObservableProperty<DateTime> FirstOpenAt{this, "FirstOpenAt", DateTime::Max()};
  ObservableProperty<TimeSpan> Played{this, "Played"};
  LoadOnlyNode Meta{this, "Meta"};
};

inline Ptr<Hero> FilledHero() {
  auto hero = Make<Hero>("hero");
  hero->Wallet["Gold"].Amount = 1250;
  for (auto* name : {"first", "second", "third"}) {
    // Indexing adds the sword if it is missing. The key comes from the name, so
    // Guid::FromText("second") finds the same sword again further down.
    Sword& sword = hero->Swords[Guid::FromText(name)];
    // The three swords share this value while their keys differ, so it cannot tell them apart.
    sword.DataGuid = Guid::FromText("a sword");
    sword.StringTags["Source"] = name;
    sword.SealRngSeed = 77;
  }
  hero->Swords[Guid::FromText("second")].Durability = 0.125f;
  // The equipped sword must be one from hero->Swords, the container that Hands was given.
  hero->Hands["Right"].SetEquippedItem(&hero->Swords[Guid::FromText("second")]);
  hero->Settings.Screen = Resolution{true, 1920, 1080};
  hero->Settings.Stick = Vec2Int{-5, 12};
  hero->Deaths = -3;
  // This is 1,099,511,627,776, which does not fit into 32 bits.
  hero->Score = 1ll << 40;
  // 0.1 has no exact binary form, so a save must write enough digits to get the same double back.
  hero->Odds = 0.1;
  // The name holds what a writer has to escape or keep: quotes, a backslash, a two-byte UTF-8
  // letter, a line break and a control character. It ends with the marker that stands before the
  // checksum in a save file.
  hero->Name = "\"Io\" \\ \xCE\xAC\n\x01 hash:";
  hero->Mood = Mood::Angry;
  hero->Position = Vec3{1.5f, -2, 1e-7f};
  hero->FirstOpenAt = DateTime(2024, 3, 5, 18, 30, 7);
  hero->Played = TimeSpan(3, 4, 5, 6, 7);
  return hero;
}

}  // namespace Example
