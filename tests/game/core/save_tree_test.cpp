/*
 * Exercises the save tree itself: properties that read like plain data, sections found by key,
 * collections whose items come and go, and the events that tell of it. Listener writes down what
 * it hears as text, so the tests can compare both the content and the order of events. Changes
 * travel upwards, from a property to the Changed event of the sections above it. Dropped objects
 * are gone after a FrameLoop::Step, so the lifetime tests step before they look.
 */
#include "engine/core/frame_loop.hpp"
#include "engine/core/wait.hpp"
#include "tests/game/core/example_save.hpp"
#include "tests/logged.hpp"

using namespace Example;
using testing::ElementsAre;

namespace {
struct Listener : Entity {
  std::vector<std::string> Heard;
  void OnAdded(PropertiesContainer& to, TreeElement& element) {
    Heard.push_back(fmt::format("{} gets {}", to.Key(), element.Key()));
  }
  void OnRemoved(PropertiesContainer& from, TreeElement& element) {
    // Tells whether the element still has a parent while the event runs. The tests expect "free",
    // so the link is cut before handlers are called.
    Heard.push_back(fmt::format("{} loses {}, {}", from.Key(), element.Key(), element.Parent() ? "but" : "free"));
  }
  void OnNumber(const ObservablePropertyChangedEventArgs<int>& change) {
    Heard.push_back(fmt::format("{} to {}", change.OldValue, change.NewValue));
  }
  void OnAny(IObservableProperty<>& property) { Heard.push_back(fmt::format("any {}", property.Key())); }
};
std::vector<std::string> Keys(auto&& elements) {
  std::vector<std::string> keys;
  for (auto& element : elements) keys.emplace_back(element.Key());
  return keys;
}
}  // namespace

TEST(SaveTree, ReadsAndWritesLikePlainData) {
  auto save = Make<Hero>("hero");
  EXPECT_TRUE(save->Name == "nobody" && save->Deaths == save->Preview && save->Settings.Volume != 1);
  EXPECT_TRUE(save->Mood == Mood::Calm && save->Played == TimeSpan() && !save->Wallet["Gold"].Seen);
  save->Deaths += 2;
  save->Mood = Mood::Angry;
  save->Wallet["Gold"].Amount += 50;
  // Swords creates an item for a key that it doesn't have, whereas Wallet throws std::out_of_range
  // for one.
  Sword& sword = save->Swords[Guid::FromText("a sword")];
  sword.StringTags["Source"] = "chest";
  save->Settings.Volume = sword.Durability;

  EXPECT_EQ(save->Deaths, 2);
  EXPECT_TRUE(save->Mood == Mood::Angry && save->Mood.HasValue());
  EXPECT_EQ(save->Wallet["Gold"].Amount.Value(), Decimal(50));
  EXPECT_EQ(sword.StringTags["Source"]->size(), 5);
  EXPECT_EQ(save->Settings.Volume, 1);
  EXPECT_EQ(sword.Durability.Path(), "hero.Swords." + Guid::FromText("a sword").ToString() + ".Durability");
}

TEST(SaveTree, FindsChildrenByKeyAndType) {
  auto hero = Make<Hero>("hero");
  EXPECT_EQ(hero->Get<int>("Deaths"), &hero->Deaths);
  // Get tells two failures apart: a child of another type gives nullptr, an unknown key throws.
  // GetProperty throws std::bad_cast for the wrong type instead.
  EXPECT_EQ(hero->Get<float>("Deaths"), nullptr);
  EXPECT_EQ(hero->Wallet["Gold"].Get<Decimal>("a"), &hero->Wallet["Gold"].Amount);
  EXPECT_EQ(&hero->GetProperty<Swords>("Swords"), &hero->Swords);
  EXPECT_EQ(hero->GetPropertyOrDefault<Swords>("Shields"), nullptr);
  EXPECT_THROW(hero->Get<int>("Shields"), std::out_of_range);
  EXPECT_THROW(hero->GetProperty<Example::Wallet>("Swords"), std::bad_cast);
  EXPECT_THROW(hero->Wallet["Silver"], std::out_of_range);

  for (int i = -20; i < 20; ++i) hero->Swords[i].DataGuid = Guid::FromText(std::to_string(i));
  // Removes -20, -17 and so on up to 19, which is 14 of the 40 items. The lookups afterwards check
  // that the other 26 are still found by their keys.
  for (int i = -20; i < 20; i += 3) hero->Swords.Remove(std::to_string(i));
  for (int i = -20; i < 20; ++i) EXPECT_EQ(!hero->Swords.TryGetItem(std::to_string(i)), (i + 20) % 3 == 0) << i;
}

TEST(SaveTree, RefusesKeysThatWouldBreakIt) {
  // A path joins keys with '.', so a key that contains one would be ambiguous. The inner catch
  // compares the message and throws again, since EXPECT_THROW has to see the exception as well.
  EXPECT_THROW(
      try { Make<Sword>("a.b"); } catch (const std::invalid_argument& error) {
        EXPECT_STREQ(error.what(),
                     "Used key are [a.b]. DO NOT use keys with '.' inside. Serializers for some reason going crazy; It "
                     "can kill whole save file. Consider replacing by '_'");
        throw;
      },
      std::invalid_argument);

  auto hero = Make<Hero>("hero");
  Listener listener;
  hero->Wallet.PropertyAdded.Add(&listener, &Listener::OnAdded);
  // The three refusals are a key that is taken by an item, a key that is taken by a member, and a
  // cycle. They come before the event, so the listener hears nothing.
  EXPECT_THROW(hero->Wallet.Create("Gold"), std::invalid_argument);
  EXPECT_THROW(hero->Add(Make<Sword>("Deaths")), std::invalid_argument);
  EXPECT_THROW(hero->Swords.Add(hero), std::invalid_argument);  // it would be below itself
  EXPECT_TRUE(listener.Heard.empty());
}

TEST(SaveTree, ItemsComeAndGo) {
  auto hero = Make<Hero>("hero");
  Listener listener;
  hero->Swords.PropertyAdded.Add(&listener, &Listener::OnAdded);
  hero->Swords.PropertyRemoved.Add(&listener, &Listener::OnRemoved);

  for (auto* key : {"a", "b", "c"}) hero->Swords[key];
  EXPECT_EQ(&hero->Swords["b"], hero->Swords.TryGetItem("b"));
  EXPECT_EQ(hero->Swords.TryGetItem("d"), nullptr);
  EXPECT_TRUE(hero->Swords.Remove("b"));
  EXPECT_FALSE(hero->Swords.Remove("b"));
  EXPECT_FALSE(hero->Remove("Deaths"));  // members can't be removed
  hero->Swords.CreateWithoutNotify("d");
  EXPECT_THAT(listener.Heard, ElementsAre("Swords gets a", "Swords gets b", "Swords gets c", "Swords loses b, free"));
  // The new item d takes the place that b left, so the order isn't that of creation. After
  // ClearItems the places are filled from the start again.
  EXPECT_THAT(Keys(hero->Swords.Items()), ElementsAre("a", "d", "c"));

  hero->Swords.ClearItems();
  // The four entries from before and one for each of a, d and c. The silent creation of d added
  // none, but its removal is told.
  EXPECT_EQ(listener.Heard.size(), 7);
  for (auto* key : {"x", "y", "z"}) hero->Swords[key];
  EXPECT_THAT(Keys(hero->Swords.Items()), ElementsAre("x", "y", "z"));
}

TEST(SaveTree, AHandlerThatThrowsLeavesTheChange) {
  auto hero = Make<Hero>("hero");
  Listener listener;
  // Exceptions from PropertyAdded reach whoever made the change, and the handlers after the
  // throwing one aren't called. The item is in the tree by then and stays there.
  hero->Swords.PropertyAdded.Add(&listener, [](auto&, auto&) { throw std::runtime_error("full"); });
  hero->Swords.PropertyAdded.Add(&listener, &Listener::OnAdded);
  EXPECT_THROW(hero->Swords["a"], std::runtime_error);
  EXPECT_NE(hero->Swords.TryGetItem("a"), nullptr);
  EXPECT_TRUE(listener.Heard.empty());
}

TEST(SaveTree, WalksDepthFirstAndBearsChanges) {
  auto hero = FilledHero();
  // The argument true includes the starting element itself, hence Wallet at the front.
  EXPECT_THAT(Keys(hero->Wallet.Query<TreeElement>(true)),
              ElementsAre("Wallet", "Gold", "a", "Seen", "Crystal", "a", "Seen"));
  EXPECT_THAT(Keys(hero->Hands.Query<ObservableProperty<std::string>>()), ElementsAre("ItemId", "ItemId"));
  EXPECT_THAT(Keys(hero->Wallet.ShallowQuery<Account>()), ElementsAre("Gold", "Crystal"));

  // Items are removed while the loop runs over them, so the iteration must neither skip nor repeat
  // one when places become free.
  for (auto& item : hero->Swords.Items()) hero->Swords.Remove(item);
  EXPECT_TRUE(Keys(hero->Swords.Items()).empty());
}

TEST(SaveTree, WhoHoldsAnItemKeepsIt) {
  auto hero = Make<Hero>("hero");
  Ptr<Sword> held = &hero->Swords["held"];
  Ref<Sword> seen = &hero->Swords["seen"];
  // A Ptr to a part keeps the whole item alive, just as a Ptr to the item does. A Ref keeps
  // nothing: seen is empty after the step, while other lives on because held holds the same sword.
  Ptr<IObservableProperty<float>> part = &hero->Swords["by a part"].Durability;
  Ref<IObservableProperty<float>> other = &hero->Swords["held"].Durability;
  EXPECT_FALSE(Ref<TreeElement>(&held->Durability) == Ref<TreeElement>(&held->DataGuid));

  hero->Swords.ClearItems();
  FrameLoop::Step();
  EXPECT_FALSE(seen);
  EXPECT_TRUE(part && other);
  held->Durability = 0.5f;
  *part = 0.25f;
  EXPECT_EQ(other->Value(), 0.5f);
  // Without a parent the path is just the item's own key.
  EXPECT_EQ(held->Path(), "held");

  // A removed item can be added again. It then outlives the hero too, and its Parent is cleared
  // instead of pointing to something that is gone.
  hero->Swords.Add(held);
  hero = nullptr;
  FrameLoop::Step();
  EXPECT_EQ(held->Parent(), nullptr);
}

TEST(SaveTree, TellsWhatChangedToWhoeverWatches) {
  auto hero = Make<Hero>("hero");
  Listener listener, saver;
  int changes = 0;
  hero->Changed.Add(&saver, [&] { ++changes; });
  IObservableProperty<>& any = hero->Deaths;
  any.ValueChanged.Add(&listener, &Listener::OnAny);
  // Exceptions from ValueChanged of a plain property are logged and the next handler runs, unlike
  // those from PropertyAdded.
  hero->Deaths.ValueChanged.Add(&listener, [](auto&) { throw std::runtime_error("no room"); });
  hero->Deaths.ValueChanged.Add(&listener, &Listener::OnNumber);
  hero->Deaths.ValueChanged.Add(&listener, &Listener::OnNumber);

  hero->Deaths = 3;
  EXPECT_THAT(TakeErrors(), ElementsAre("no room"));
  // A handler that was added twice is called twice. The untyped event comes after the typed one,
  // although its handler was added first.
  EXPECT_THAT(listener.Heard, ElementsAre("0 to 3", "0 to 3", "any Deaths"));
  hero->Deaths = 3;
  hero->Deaths.SetValueWithoutNotify(4);
  EXPECT_EQ(changes, 1);

  // Takes off one of the two registrations, so the next change is heard once.
  hero->Deaths.ValueChanged.Remove(&listener, &Listener::OnNumber);
  hero->Deaths.RestoreToDefaultValue();
  // Clears the "no room" that the throwing handler has logged again.
  TakeErrors();
  EXPECT_THAT(listener.Heard, ElementsAre("0 to 3", "0 to 3", "any Deaths", "4 to 0", "any Deaths"));
  listener.OnNumber(hero->Deaths.ToArgs());
  EXPECT_EQ(listener.Heard.back(), "0 to 0");

  hero->Wallet["Gold"].Amount = 5;
  hero->Swords["a"].Durability = 0;
  hero->Swords.Remove("a");
  // The first three are the two told changes of Deaths and the Amount. Equal values and
  // SetValueWithoutNotify don't count.
  EXPECT_EQ(changes, 6);  // the last three: the sword came, changed and went
}

TEST(SaveTree, ANestedChangeIsToldFirst) {
  auto hero = Make<Hero>("hero");
  Listener listener;
  hero->Deaths.ValueChanged.Add(&listener, [&](auto&) {
    // The inner assignment calls all handlers before the outer one goes on, so "1 to 10" is heard
    // first. The later "0 to 1" is out of date by then: a handler that needs the current value
    // must read the property. The condition ends the recursion.
    if (hero->Deaths < 10) hero->Deaths = 10;
  });
  hero->Deaths.ValueChanged.Add(&listener, &Listener::OnNumber);
  hero->Deaths = 1;
  EXPECT_THAT(listener.Heard, ElementsAre("1 to 10", "0 to 1"));
}

TEST(SaveTree, EqualValuesAreThoseThatLookEqual) {
  Entity view;
  int changes = 0;
  auto count = [&](auto& property) { property.ValueChanged.Add(&view, [&](auto&) { ++changes; }); };

  ObservableProperty<float> number(&view, NAN);
  count(number);
  number = NAN;
  EXPECT_EQ(changes, 0);
  number = 0;
  // -0 equals the stored 0, so nothing is assigned and the sign stays positive. The single change
  // is the one from NAN to 0.
  number = -0.f;
  EXPECT_FALSE(std::signbit(number));
  EXPECT_EQ(changes, 1);

  ObservableProperty<DateTime> date(&view, DateTime(5, DateTimeKind::Utc));
  count(date);
  // Dates are compared without their kind, so the Local one isn't stored and Utc remains.
  date = DateTime(5, DateTimeKind::Local);
  EXPECT_EQ(date->Kind(), DateTimeKind::Utc);

  ObservableProperty<Vec3> place(&view, Vec3{NAN, 0, 0});
  count(place);
  place = Vec3{NAN, 0, 0};
  // The second change comes from the vector: a NAN inside it differs from itself, while a float
  // property treats two NANs as equal.
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(place.Path(), "");
}

TEST(SaveTree, EnciphersWhatNobodyMayRead) {
  auto hero = Make<Hero>("hero");
  auto& amount = hero->Wallet["Gold"].Amount;
  auto& seed = hero->Swords["a"].SealRngSeed;
  Listener listener;
  seed.ValueChanged.Add(&listener, &Listener::OnNumber);
  TextRoom room;

  seed = 0;
  EXPECT_EQ(seed.ValueText(room), "");
  seed = 6;
  EXPECT_EQ(seed.ValueText(room).size(), 12);
  EXPECT_EQ(seed, 6);
  amount = *Decimal::Parse("-1234567.25");
  EXPECT_EQ(amount.Value().ToString(), "-1234567.25");

  for (auto* damaged : {"no cipher", "AAAAAAAAAAA=", "x"}) {
    seed.SetValueText(damaged);
    // Unreadable text resets the property to its default without a value. Just the first of the
    // three texts is heard, as "6 to 0", since the others find 0 already.
    EXPECT_EQ(seed, 0) << damaged;
    EXPECT_FALSE(seed.HasValue());
  }
  EXPECT_THAT(listener.Heard, ElementsAre("0 to 6", "6 to 0"));

  hero->Deaths = 7;
  EncryptionMigrationUtils::CopyPlain(hero->Deaths, seed);
  // CopyPlain also resets its source. The repeated call must not carry that 0 over the 7 that was
  // copied before.
  EncryptionMigrationUtils::CopyPlain(hero->Deaths, seed);
  EXPECT_TRUE(seed == 7 && hero->Deaths == 0);

  listener.Heard.clear();
  seed.ValueChanged.Add(&listener, [](auto&) { throw std::runtime_error("no"); });
  seed.ValueChanged.Add(&listener, &Listener::OnNumber);
  // An enciphered property passes the exception on to the caller, where the plain Deaths logs it.
  // The OnNumber registered before the throwing handler has heard the change, the one after it
  // hasn't, and the new value stays.
  EXPECT_THROW(seed = 8, std::runtime_error);
  EXPECT_EQ(listener.Heard.size(), 1);
  EXPECT_EQ(seed, 8);
}

namespace {
// A section that is an Entity as well, so that it can own its handler and the wait inside it.
struct Candle : PropertiesContainer, Entity {
  Candle(PropertiesContainer* parent, MemberKey key) : PropertiesContainer(parent, key), Entity(&Home()) {
    IsLit.ValueChanged.Add(this, &Candle::OnLit);
  }
  ObservableProperty<bool> IsLit{this, "IsLit"};
  ObservableProperty<std::string> State{this, "State"};

 private:
  // The argument is taken by value because a coroutine may outlive the call that started it, and a
  // reference could dangle after the wait.
  Task<> OnLit(ObservablePropertyChangedEventArgs<bool> change) {
    State = change.NewValue ? "burns" : "is out";
    co_await Wait::Seconds(1, this);
    State = "is gone";
  }
};
struct Ledger : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  Example::Swords Swords{this, "Swords"};
  ::Candle Candle{this, "Candle"};
};
}  // namespace

TEST(SaveTree, ASectionThatWaitsIsAnEntityToo) {
  auto table = Make<Ledger>("table");
  Ptr<Candle> candle = &table->Candle;
  // The Ptr keeps the section alive without its tree, and its handler still works.
  table = nullptr;
  candle->IsLit = true;
  EXPECT_TRUE(candle->State == "burns");
  // Three steps make 1.8 seconds, enough to pass the wait of 1 second.
  for (int i = 0; i < 3; ++i) FrameLoop::Step(0.6);
  EXPECT_TRUE(candle->State == "is gone");
  candle->IsLit = false;
  // Lets go of the candle in the middle of its second wait, then steps beyond the end of that
  // wait.
  candle = nullptr;
  FrameLoop::Step(2);
}

TEST(SaveTree, SlotsNameItemsOfAnotherSection) {
  auto hero = Make<Hero>("hero");
  Sword& sword = hero->Swords["a sword"];
  auto& hand = hero->Hands["Right"];
  EXPECT_THAT(hand.EmptySlotsIndices(), ElementsAre(0, 1));
  EXPECT_FALSE(hand.AnyEquipped());

  hand.SetEquippedItem(1, &sword);
  EXPECT_EQ(hand.GetEquippedItem(1), &sword);
  EXPECT_THAT(hand.FilledSlotsIndices(), ElementsAre(1));
  EXPECT_TRUE(hand.IsEquipped(&sword) && hand.HasEmptySlot());
  EXPECT_THROW(hand.GetSlotAt(2), std::out_of_range);

  hero->Swords.Remove(sword);
  // The slot stores the key of the item and looks it up in Swords. Once the sword is removed the
  // lookup gives nullptr, but the key still counts as equipped.
  EXPECT_EQ(hand.GetEquippedItem(1), nullptr);
  EXPECT_TRUE(hand.IsEquipped("a sword"));
  hand.SetEquippedItem(1, nullptr);
  // An empty slot holds an empty key, so asking for "" finds it, while asking for nullptr is
  // false.
  EXPECT_TRUE(hand.IsEquipped(""));
  EXPECT_FALSE(hand.IsEquipped(nullptr));
}
