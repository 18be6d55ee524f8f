// How powers show themselves: words over the fight, and their icons on the HUD.
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/indicators/mechanic_icon.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
using PowerSigns = PowerTest;

TEST_F(PowerSigns, AWordShowsOnceAnAttack) {
  const auto power = Assets::Create<UniqueMechanic>("power");
  Health &one = Dummy({0, 0, 5}), &other = Dummy({3, 0, 5});
  auto say = [&](Health& target, bool perEnemy) {
    return MechanicWords::TryShow(Hero(), power, &target, "ring-monolith-popup", MechanicWords::Gold, perEnemy);
  };
  EXPECT_TRUE(say(one, true) && say(other, true));
  EXPECT_FALSE(say(one, true));
  const auto attack = Make<PlayerAttackStart>(&Hero(), PlayerAttackStart::Choice{});
  Hero().Attacker().AttackPlayed.Raise(*attack);
  EXPECT_TRUE(say(one, true));
  EXPECT_TRUE(say(one, false));
  EXPECT_FALSE(say(other, false)) << "only over the first";
  Step(MechanicWords::Interval + 0.1);
  EXPECT_TRUE(say(other, false)) << "the attack takes long";

  const auto mine = Make<MechanicWordTag>(), another = Make<MechanicWordTag>();
  const Tags hit{another, mine};
  EXPECT_TRUE(MechanicWords::Carries(hit, mine));
  EXPECT_FALSE(MechanicWords::Carries(hit, Make<MechanicWordTag>()));
}

TEST_F(PowerSigns, ASetIsKnownByItsHelmetOrItsWeapons) {
  using Names = std::vector<std::string_view>;
  const struct {
    Names Pieces;
    std::string_view Worn;
    std::string_view Item, Overlay;
    bool IsMirrored = false;
  } sets[] = {{{"Item-Xiphos", "Item-BronzeHelmet", "Item-SatyrBlade"}, "", "Item-BronzeHelmet", ""},
              {{"Item-Xiphos", "Item-Xiphos", "Item-SatyrBlade"}, "", "Item-Xiphos", "Item-SatyrBlade", true},
              {{"Item-Xiphos", "Item-SatyrBlade"}, "Item-SatyrBlade", "Item-SatyrBlade", "Item-Xiphos", true},
              {{"Item-Xiphos", "Item-WickerShield"}, "", "Item-WickerShield", "Item-Xiphos"},
              {{"Item-BronzeGreaves", "Item-Xiphos"}, "", "Item-BronzeGreaves", ""},
              {{}, "", "", ""}};
  for (const auto& [pieces, worn, item, overlay, isMirrored] : sets) {
    const auto set = Assets::Create<EquipmentSetData>("set");
    std::vector<Ptr<EquipmentData>> loaded;
    std::string numbers;
    for (const std::string_view piece : pieces) {
      numbers += fmt::format(R"({}"{}")", loaded.empty() ? "" : ", ", loaded.size());
      loaded.push_back(Load<EquipmentData>(piece));
    }
    std::vector<Entity*> objects;
    for (const auto& piece : loaded) objects.push_back(piece.Get());
    Configure(*set, "{\"requiredEquipment\": [" + numbers + "]}", objects);

    const MechanicIcon icon =
        MechanicIcon::Of(*set, [&](const EquipmentData& piece) { return piece.AssetName() == worn; });
    auto name = [](Ref<const ItemData> of) { return of ? of->AssetName() : ""; };
    const std::string about = fmt::format("{}", fmt::join(pieces, ", "));
    EXPECT_EQ(name(icon.Item), item) << about;
    EXPECT_EQ(name(icon.Overlay), overlay) << about;
    EXPECT_EQ(icon.IsOverlayMirrored, isMirrored) << about;
  }
}
}  // namespace
