/*
 * Tests how an enemy's equipment is put on, hidden and dropped. A satyr is spawned with overrides
 * that hand it items or forbid the drop, then its slots are read, and after its death a listener
 * or the slot shows what became of the things. An item and its model in the hand are separate: the
 * model can vanish while the item is still there to be dropped.
 */
#include "engine/render/renderer.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
struct NpcEquipmentTest : EnemyTest {
  static Ptr<IInventoryItem> Item(std::string_view address) {
    return Make<ItemDataAsInventoryItem>(Load<ItemData>(address));
  }
};
}  // namespace

TEST_F(NpcEquipmentTest, ItemsGoToTheirSlotsAndAllDropAtDeath) {
  const NpcEquipment::ItemList given{Item("Item-WickerShield"), Item("Item-BronzeHelmet"), Item("Item-CopperRing")};
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 10},
                     {{.Name = "equip-item", .PlainObject = given},
                      {.Name = "additional-drop", .PlainObject = Item("Item-TempleKey")}});
  NpcEquipment& equipment = *satyr.Equipment();
  EXPECT_TRUE(equipment.IsArmed() && equipment.IsShielded() && !equipment.IsDual() && !equipment.IsBow());
  // The very object that was given, not just an equal helmet.
  EXPECT_EQ(equipment.Head().Item(), given[1]);

  const Ref<Equipment> blade = equipment.RightArm().Instance();
  EXPECT_EQ(blade->Object().Layer(), Layers::Index("enemy-weapon"));
  EXPECT_LT(Distance(blade->Tf().Position(), equipment.RightArm().Holder()->Position()), 0.001);
  // The model is gone a step later, yet the blade is still among the drops below.
  equipment.KeepForDeath(equipment.RightArm());
  Step();
  EXPECT_FALSE(blade);

  std::string dropped;
  equipment.AnyDropped.Add(&satyr, [&](SceneObject& pickUp) {
    // Each name is followed by a space, so the expected text ends in one. It also fixes the order
    // of the drops.
    dropped += pickUp.Find<InteractablePickUp>()->Definition()->AssetName() + " ";
  });
  satyr.Health()->Kill();
  Step(1);
  EXPECT_EQ(dropped, "Item-TempleKey Item-CopperRing Item-SatyrBlade Item-WickerShield Item-BronzeHelmet ");
  EXPECT_FALSE(equipment.IsArmed());
}

TEST_F(NpcEquipmentTest, OneWhoDropsNothingKeepsHisWeapon) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 10}, {{.Name = "no-drop"}});
  satyr.Health()->Kill();
  Step(1);
  EXPECT_TRUE(satyr.Equipment()->RightArm().Instance());
}

TEST_F(NpcEquipmentTest, AHiddenSlotHidesAlsoTheModelThatComesLater) {
  NpcEquipment::Slot& arm = Statue("Enemy-Satyr", {0, 0, 10}).Equipment()->RightArm();
  // Asks the slot for its model anew each time, because Equip puts another one in its place.
  auto isShown = [&] { return arm.Instance()->FindBelow<Renderer>()->Enabled(); };
  arm.Hider.Activate("disarmed");
  EXPECT_FALSE(isShown());
  arm.Equip(Load<WeaponData>("Item-Xiphos"));
  Step();
  EXPECT_FALSE(isShown());
  arm.Hider.TryDeactivate("disarmed");
  EXPECT_TRUE(isShown());
}
