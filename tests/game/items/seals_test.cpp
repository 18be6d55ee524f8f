#include "game/items/definitions/item_style.hpp"
#include "game/items/seals/chance_seals.hpp"
#include "game/items/seals/seal_snapshot.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class Seals : public ItemTest {
 public:
  // Creates a piece with these modifiers. A "!" in front of a name locks the modifier.
  Ptr<IInventoryItem> Piece(const Texts& modifiers, std::string_view address = "Item-LaconianXiphos") {
    const auto piece = Own(Item(address));
    for (std::string name : modifiers) {
      const bool isLocked = name.starts_with('!');
      const auto modifier = Load<ItemModifierBase>("Mod-" + name.substr(isLocked));
      modifier->InitializeNewModifier(*piece);
      if (isLocked) modifier->Lock(*piece);
    }
    return piece;
  }
  Ptr<SealData> Seal(std::string god, float corruptionChance = 0) {
    const auto seal = Load<SealData>("Item-Seal" + god);
    Set(*seal, fmt::format(R"({{"corruptionChance": {}}})", corruptionChance));
    return seal;
  }
  static bool Has(const IInventoryItem& piece, std::string modifier) {
    return piece.Modifiers()->TryGetItem(Load<ItemModifierBase>("Mod-" + modifier)->Guid().ToString());
  }
  static Task<int> Answer(int chosen) { co_return chosen; }
  static int LockedCount(const IInventoryItem& piece) {
    int locked = 0;
    for (auto& entry : piece.Modifiers()->Items()) locked += entry.IsLocked;
    return locked;
  }
};

TEST_F(Seals, EachKindTakesItsPiecesAndLeavesWhatItPromises) {
  struct Case {
    std::string God;
    Texts Refused, Taken;
    int Good, Bad, Locked;
    Texts Kept;
  };
  const Texts magic{"Keen"}, rare{"Keen", "Mighty", "Nimble"};
  const Case cases[] = {
      {"Hephaestus", magic, {"Dull"}, 2, 1, 0, {"Dull"}},
      {"Epigrams", rare, {"!Keen", "Mighty", "Brittle"}, 3, 0, 1, {"Keen"}},
      {"Authority", {}, magic, 3, 0, 0, magic},
      {"Charon", magic, {"!Keen", "Mighty", "Nimble", "Brittle"}, 4, 0, 1, {"Keen"}},
      {"Nike", {"Keen", "Mighty", "Nimble", "Fiery", "Brutal"}, rare, 4, 0, 0, rare},
      {"Themis", {"Light"}, {"Keen", "Brittle"}, 1, 1, 0, {"Keen", "Brittle"}},
      {"Lethe", {}, {"!Keen", "Mighty"}, 1, 0, 1, {"Keen"}},
      {"Hermes", magic, {}, 3, 0, 0, {}},
      {"Moirai", {"!Keen", "Brittle"}, {"!Keen", "Mighty", "Brittle"}, 2, 1, 2, {"Mighty"}},
      {"Prometheus", {}, {"!Keen", "Mighty", "Brittle"}, 1, 0, 1, {"Keen"}},
      {"Asclepius", rare, {"Keen", "!Brittle"}, 1, 0, 0, {"Keen"}},
      {"Tyche", {"Dull"}, {"!Keen", "Mighty", "Brittle"}, 3, 0, 1, {"Keen"}},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.God);
    const auto seal = Seal(each.God);
    EXPECT_FALSE(seal->IsApplicableTo(*Piece(each.Refused)));
    const auto piece = Piece(each.Taken);
    ASSERT_TRUE(seal->IsApplicableTo(*piece));
    const std::string before = SealSnapshot::Capture(*piece);

    seal->ApplyTo(*piece);
    EXPECT_NE(SealSnapshot::Capture(*piece), before);
    EXPECT_EQ(piece->PositiveModifiersCount(), each.Good);
    EXPECT_EQ(piece->NegativeModifiersCount(), each.Bad);
    EXPECT_EQ(LockedCount(*piece), each.Locked);
    for (auto& kept : each.Kept) EXPECT_TRUE(Has(*piece, kept)) << kept;

    // The seal of Mnemosyne undoes each of the others, once.
    const auto undo = Seal("Mnemosyne", 0.5f);
    ASSERT_TRUE(undo->IsApplicableTo(*piece));
    undo->ApplyTo(*piece);
    EXPECT_EQ(SealSnapshot::Capture(*piece), before);
    EXPECT_FALSE(undo->IsApplicableTo(*piece));
    std::vector<int> orders;
    for (auto& applied : piece->AppliedSeals()->Items()) orders.push_back(applied.Order);
    EXPECT_EQ(orders, (std::vector{2, 3}));
  }
}

TEST_F(Seals, AUniquePieceIsRerolledButNeverStripped) {
  const auto harpe = Piece({"Keen"}, "Item-Harpe");
  EXPECT_TRUE(Seal("Charon")->IsApplicableTo(*harpe));
  EXPECT_FALSE(Seal("Prometheus")->IsApplicableTo(*harpe));
}

TEST_F(Seals, OnlyAnankeTakesACorruptedPieceAndNoneACursedOne) {
  const auto piece = Piece({"!Keen"});
  Seal("Themis", 1)->ApplyTo(*piece);
  ASSERT_TRUE(piece->IsCorrupted());
  for (auto& seal : SealData::GetAvailableItemsToDrop())
    EXPECT_EQ(seal->IsApplicableTo(*piece), seal->AssetName() == "Item-SealAnanke") << seal->AssetName();

  Seal("Ananke", 1)->ApplyTo(*piece);
  EXPECT_EQ(piece->Corruption()->Value(), 0);
  EXPECT_EQ(LockedCount(*piece), 0);
  *piece->IsCursed() = true;
  EXPECT_FALSE(Seal("Ananke")->IsApplicableTo(*piece));
}

TEST_F(Seals, TycheLeavesTheChosenResultAndElseTheFirst) {
  const auto tyche = Seal("Tyche").As<SealData_14_Tyche>();
  for (auto [answer, left] : {std::pair{0, 0}, {1, 1}, {2, 0}, {-1, 0}}) {
    const auto piece = Piece({"Keen", "Mighty"});
    auto choose = [answer](Ptr<IInventoryItem>, std::string, Texts) { return Answer(answer); };
    Finish(tyche->ApplyToAsync(piece, {piece.Get(), choose}));
    EXPECT_NE(tyche->LastVariants()[0], tyche->LastVariants()[1]);
    EXPECT_EQ(SealSnapshot::Capture(*piece), tyche->LastVariants()[size_t(left)]) << answer;
  }
}

TEST_F(Seals, ErisDoesWhatHerOutcomeSays) {
  using enum SealData_15_Eris::Outcome;
  const auto eris = Seal("Eris").As<SealData_15_Eris>();
  const Guid mighty = Load<ItemModifierBase>("Mod-Mighty")->Guid();
  std::set<SealData_15_Eris::Outcome> seen;
  for (int i = 0; i < 60; ++i) {
    const auto piece = Piece({"Mighty"});
    const std::string before = SealSnapshot::Capture(*piece);
    eris->ApplyTo(*piece);
    const auto outcome = *seen.insert(eris->LastOutcome()).first;
    EXPECT_EQ(SealSnapshot::Capture(*piece) == before, outcome == Nothing);
    if (outcome == MaxValues) EXPECT_FLOAT_EQ((*piece->Modifiers())[mighty]["_addFlat"], 3);
    EXPECT_EQ(piece->PositiveModifiersCount(), outcome == ExtraModifier ? 2 : 1);
    EXPECT_EQ(Has(*piece, "Mighty"), outcome != Reroll);
  }
  EXPECT_EQ(seen.size(), 4u);
}

TEST_F(Seals, ADamagedSnapshotChangesNothing) {
  const auto piece = Piece({"Keen"});
  const std::string before = SealSnapshot::Capture(*piece);
  for (auto damaged : {R"({"Corruption":1,"Modifiers":[{"Key":"a","Names":["x","y"],"Values":[1]}]})",
                       R"({"Modifiers":[{"Key":"a.b"}]})", R"({"Modifiers":[{"Key":"a","Na)"}) {
    SealSnapshot::Restore(*piece, damaged);
    EXPECT_EQ(SealSnapshot::Capture(*piece), before) << damaged;
  }
}
}  // namespace
