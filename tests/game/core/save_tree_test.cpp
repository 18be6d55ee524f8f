#include "game/core/encrypted_property.hpp"
#include "game/core/equipable_container.hpp"
#include "game/core/load_only_node.hpp"

namespace {

// A small save of its own, declared the way real sections are.
enum class Mood { Calm, Angry };

struct Sword : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Guid> DataGuid{this, "DataGuid"};
  ObservableProperty<float> Durability{this, "Durability", 1};
  EncryptedProperty_Int SealRngSeed{this, "SealRngSeed"};
  AutoExpandItemsContainer<ObservableProperty<std::string>> StringTags{this, "StringTags"};
};

struct Account : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  EncryptedProperty_Decimal Amount{this, "a"};
  ObservableProperty<bool> Seen{this, "Seen"};
};

struct Wallet : ItemsContainer<Account> {
  Wallet(PropertiesContainer* parent, MemberKey key) : ItemsContainer(parent, key) {
    for (auto* currency : {"Gold", "Crystal"}) Create(currency);
  }
};

using Swords = AutoExpandItemsContainer<Sword>;

struct Hand : EquipableContainer<Sword> {
  using EquipableContainer::EquipableContainer;
  ObservableProperty<bool> IsActive{this, "IsActive", true};
};
struct Hands : AutoExpandItemsContainer<Hand> {
  Hands(PropertiesContainer* parent, MemberKey key, Swords& swords)
      : AutoExpandItemsContainer(parent, key), _swords(swords) {}
  Ptr<Hand> NewItem(std::string_view key) override { return Make<Hand>(key, 2, _swords); }

 private:
  Swords& _swords;
};

struct HeroSave : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ::Wallet Wallet{this, "Wallet"};
  ::Swords Swords{this, "Swords"};
  ::Hands Hands{this, "Hands", Swords};
  ObservableProperty<int> Deaths{this, "Deaths"}, Preview{this, "Preview", 0, SkipStorageAll};
  ObservableProperty<::Mood> Mood{this, "Mood"};
  ObservableProperty<Vec3> Position{this, "Position"};
  LoadOnlyNode Meta{this, "Meta"};
};

}  // namespace

TEST(SaveTree, ReadsAndWritesLikePlainData) {
  auto save = Make<HeroSave>("hero");
  save->Deaths += 2;
  save->Mood = Mood::Angry;
  save->Wallet["Gold"].Amount += 50;
  Sword& sword = save->Swords[Guid::FromText("a sword")];
  sword.StringTags["Source"] = "chest";
  save->Hands["Right"].SetEquippedItem(&sword);

  EXPECT_EQ(save->Deaths, 2);
  EXPECT_TRUE(save->Mood == Mood::Angry);
  EXPECT_EQ(save->Wallet["Gold"].Amount.Value(), Decimal(50));
  EXPECT_EQ(sword.Durability, 1);
  EXPECT_EQ(sword.StringTags["Source"].Value(), "chest");
  EXPECT_EQ(save->Hands["Right"].GetEquippedItem(), &sword);
  EXPECT_EQ(sword.Durability.Path(), "hero.Swords." + Guid::FromText("a sword").ToString() + ".Durability");
}
