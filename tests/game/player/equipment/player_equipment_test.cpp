/*
 * Checks what the hero wears and holds as items enter his bag, slots change and his hands are
 * needed elsewhere. The helpers either add an item to the bag, which may put it on by itself, or
 * place it straight into a slot; the results are read from the active hands, from the object a
 * weapon model follows and from the save. Wearing takes effect over the next frames, so most
 * checks come after a short step. Later tests cover wear, salvage, errand items, equipment sets,
 * dye and a ring with a lasting effect.
 */
#include "game/player/equipment/player_equipment.hpp"

#include "engine/physics/rigid_body.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/equipment.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/props/track_transform.hpp"
#include "game/ui/kit/overlays/popup.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
struct HeroEquipment : WithItems<HeroTest> {
  static PlayerEquipment& Gear() { return Hero().Equipment(); }
  static std::string Holding() { return Gear().ActiveHands().ToString(); }
  // Tells where a weapon is carried by the name of the object its model follows, such as a grip or
  // a hip. The slot must have a model already.
  static std::string HolderOf(PlayerEquipment::Slot& slot) {
    return slot.Instance()->Find<TrackTransform>()->Source->Object().Name;
  }
  static Ptr<IInventoryItem> Put(PlayerEquipment::Slot& slot, std::string_view item) {
    // Added without notice, so that the rule that wears the first piece of a kind can't interfere;
    // the slot is filled by the call below. A new record is made each time, so two calls give two
    // different swords.
    auto& record = Bag().Equipment.AddWithoutNotify(MakeItem<InventoryItemEquipment>(Item(item)->Guid()));
    slot.Equip(StoreItemAsInventoryItem::GetOrCreate(&record));
    Step(2 * Frame);
    return slot.Item();
  }
};

// A mechanic with one visible effect, 10 more health, so that a test can see whether a set
// supplies it.
struct Hardiness : UniqueMechanic {
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<TotalHealthModification>(Modification::Plain(10));
  }
};
}  // namespace

TEST_F(HeroEquipment, TheFirstPieceOfEachKindGoesOnByItselfAndIsWornAgainNextTime) {
  for (auto* item : {"Item-Xiphos", "Item-WickerShield", "Item-LinenCuirass", "Item-HealPotion", "Item-CopperRing"})
    Own(Item(item));
  Step(Frame);
  EXPECT_EQ(Holding(), "Item-Xiphos + Item-WickerShield");
  EXPECT_TRUE(Gear().IsShielded() && !Gear().IsDual() && Gear().Potion().Data());
  // Rings are left out: the bag holds one, but it doesn't go on by itself.
  EXPECT_FALSE(Gear().Ring1().Data());
  Gear().Deequip(*Gear().RightArm().Item());
  // The second sword isn't the first of its kind, so the emptied hand stays empty.
  Own(Item("Item-Xiphos"));
  Own(Item("Item-BronzeHelmet"))->SetTag(InventoryItemTags::QuestGuid, "errand");
  Step(Frame);
  EXPECT_EQ(Holding(), "empty + Item-WickerShield");
  EXPECT_FALSE(Gear().Head().Data()) << "it isn't for him";

  // A new hero reads the same save, so this shows what was stored: the shield comes back, and the
  // sword that was taken off does not.
  SpawnHero();
  Step(0.1);
  EXPECT_EQ(Holding(), "empty + Item-WickerShield");
  EXPECT_TRUE(Gear().Body().WhenInitialized().Result());
  // The result tells whether the slot had something to restore: true for the cuirass, false for
  // the empty head.
  EXPECT_FALSE(Gear().Head().WhenInitialized().Result() || Gear().Body().IsRestoringSaved());
  const auto cuirass = Gear().Body().Instance();
  EXPECT_FALSE(cuirass->FindBelow<Collider>(true));
  // Armour must hang on the hero's own skeleton to move with him, so its first bone is his root
  // bone.
  EXPECT_EQ(cuirass->Find<SkinnedRenderer>()->Bones[0], Gear().SkinBase()->RootBone);
}

TEST_F(HeroEquipment, TheFirstBowGoesOnBesideASwordAndASecondDoesNot) {
  Put(Gear().RightArm(), "Item-Xiphos");
  const auto bow = Own(Item("Item-HuntingBow"));
  Step(2 * Frame);
  EXPECT_EQ(Holding(), "empty + Item-HuntingBow");
  EXPECT_TRUE(Gear().RightArm().Item()) << "the sword stays in its slot";
  // With the bow off, the sword returns to the hand from its own slot; the second bow then leaves
  // it there.
  Gear().Deequip(*bow);
  Own(Item("Item-HuntingBow"));
  Step(2 * Frame);
  EXPECT_EQ(Holding(), "Item-Xiphos + empty");
}

TEST_F(HeroEquipment, ASlotFollowsTheSaveAndTheLastWordWins) {
  auto& slot = Gear().Ring1();
  const auto first = Own(Item("Item-CopperRing")), second = Own(Item("Item-CopperRing"));
  // Writes to the save alone; the slot must notice and follow by itself.
  slot.InventorySlot().GetSlotAt(0) = first->Guid();
  Step(0.1);
  EXPECT_EQ(slot.Item()->Guid(), first->Guid());

  const int version = Gear().GearVersion();
  int changes = 0;
  slot.ItemContentChanged.Add(&slot, [&](PlayerEquipment::Slot& changed) { changes += &changed == &slot; });
  AddModifier(*first, "Mod-Hale");
  EXPECT_GT(changes, 0);
  // The gear version rises by one for each change reported, so nothing alters the gear without a
  // report.
  EXPECT_EQ(Gear().GearVersion(), version + changes);

  // Both writes fall within one frame, so the slot goes straight to the later one and the second
  // ring isn't left marked as worn.
  slot.InventorySlot().GetSlotAt(0) = second->Guid();
  slot.InventorySlot().GetSlotAt(0) = "";
  Step(0.1);
  EXPECT_FALSE(slot.Item() || second->IsEquipped()->Value());

  Gear().Ring2().Equip(first);
  // Without a named slot the ring goes to the first finger and leaves the second, as one ring
  // can't be in two places.
  Gear().Equip(first);
  EXPECT_TRUE(slot.Data() && !Gear().Ring2().Data()) << "one ring is on one finger";
  Gear().Equip(second, false);
  EXPECT_EQ(Gear().Ring2().Item(), Ptr<IInventoryItem>(second));
}

TEST_F(HeroEquipment, ATwoHandedWeaponEmptiesTheOtherHandUntilANewerOneComes) {
  Put(Gear().RightArm(), "Item-Xiphos");
  Put(Gear().LeftArm(), "Item-HuntingBow");
  EXPECT_EQ(Holding(), "empty + Item-HuntingBow");
  EXPECT_EQ(HolderOf(Gear().RightArm()), "rightHip");
  // The newer weapon wins the hands: the bow now hangs on the back but keeps its slot.
  Put(Gear().RightArm(), "Item-Xiphos");
  EXPECT_EQ(Holding(), "Item-Xiphos + empty");
  EXPECT_EQ(HolderOf(Gear().LeftArm()), "backBow");

  Put(Gear().LeftArm2(), "Item-WickerShield");
  Texts grips;
  for (auto& hands : Gear().HandsInReach()) grips.push_back(hands.ToString());
  // Lists the combinations he could switch to: the sword alone, the bow alone, and the sword with
  // the shield stowed in the second left slot.
  EXPECT_EQ(grips, (Texts{"Item-Xiphos + empty", "empty + Item-HuntingBow", "Item-Xiphos + Item-WickerShield"}));

  Gear().SwitchSecondaryHand();
  // The change happens partway through the animation, so right after the call the old hands still
  // count.
  EXPECT_FALSE(Gear().IsShielded()) << "not before the hand is at the back";
  EXPECT_TRUE(StepUntil([] { return Holding() == "Item-Xiphos + Item-WickerShield"; }, 2));
  EXPECT_FALSE(Bag().Slots.LeftArm().IsActive);
  EXPECT_EQ(HolderOf(Gear().LeftArm2()), "leftShield");
}

TEST_F(HeroEquipment, HandsAreFreedForAWhileAndWeaponsFallWithTheHero) {
  EXPECT_TRUE(Gear().FreeHands("ladder").Result());
  Put(Gear().RightArm(), "Item-Xiphos");
  EXPECT_TRUE(Finish(Gear().FreeHands("ladder")));
  EXPECT_FALSE(Gear().IsArmed());
  Gear().ReturnHands("ladder");
  EXPECT_EQ(HolderOf(Gear().RightArm()), "rightGrip");

  // The hands are claimed back before they are empty. The task must then end with false, or the
  // waiting caller would go on as if they were free.
  const Task<bool> givenUp = Gear().FreeHands("lever");
  Gear().ReturnHands("lever");
  EXPECT_FALSE(Finish(givenUp));
  EXPECT_TRUE(Gear().IsArmed()) << "nobody would return them any more";
  StepUntil([] { return Playing().starts_with("Movement"); }, 2);
  EXPECT_TRUE(Finish(Gear().FreeHands("ladder")));
  // Both weapons are put on while the hands are taken; when they are returned, the later one, the
  // sword, is drawn.
  Put(Gear().LeftArm(), "Item-HuntingBow");
  Put(Gear().RightArm(), "Item-Xiphos");
  Gear().ReturnHands("ladder");
  EXPECT_EQ(Holding(), "Item-Xiphos + empty");
  Gear().LeftArm().Equip(nullptr);
  Step(2 * Frame);

  const auto sword = Gear().RightArm().Instance();
  const size_t before = Scenes::FindAll<Equipment>(true).size();
  Hero().Health()->Kill();
  Step(1.5);
  const auto all = Scenes::FindAll<Equipment>(true);
  // One more piece than before: a copy falls to the ground while the sword in the slot is merely
  // hidden, which lets the revival bring it back.
  ASSERT_EQ(all.size(), before + 1);
  EXPECT_FALSE(sword->Object().ActiveSelf());
  // The fallen copy is found by having no parent.
  const auto fallen = *std::ranges::find_if(all, [](auto one) { return !one->Tf().Parent(); });
  EXPECT_NEAR(fallen->Tf().Position().Y, 0.2, 0.4);
  Hero().Revive();
  Step(0.1);
  EXPECT_FALSE(fallen);
  EXPECT_TRUE(sword->Object().ActiveSelf());
}

TEST_F(HeroEquipment, ArmourWearsTwiceAsFastAsWeaponsAndRingsNotAtAll) {
  const std::tuple<PlayerEquipment::Slot*, const char*, float> cases[] = {{&Gear().RightArm(), "Item-Xiphos", 0.035f},
                                                                          {&Gear().Head(), "Item-BronzeHelmet", 0.07f},
                                                                          {&Gear().Ring1(), "Item-CopperRing", 0}};
  for (auto [slot, address, points] : cases) {
    const auto item = Put(*slot, address);
    slot->ReduceDurability(100);
    // Takes 100 * 0.035 = 3.5 points from the sword and 7 from the helmet, as a share of the base
    // durability: with a base of 350 the sword would be left at 0.99.
    EXPECT_NEAR(item->Durability()->Value(), 1 - 100 * points / float(slot->Data()->BaseDurability()), 1e-6) << address;
    // Far more than the item can bear, so the value must stop at 0 and not go below it.
    slot->ReduceDurability(1e6);
    EXPECT_EQ(item->Durability()->Value(), points > 0 ? 0 : 1);
  }
}

TEST_F(HeroEquipment, WearingWhatAnErrandIsAboutBringsACurseUnlessAMerchantWantsIt) {
  using enum InventoryItemTags;
  // Stamped with the present time, so the "open" order list is current; "lapsed" has no entry of
  // its own.
  HeroSave().Progress.MerchantOrdersQuests()["open"].LastUpdatedAd = MerchantOrdersQuests::NowProvider();
  struct Case {
    const char* Errand;
    bool IsOrder, IsCursed, IsMarked;
  };
  // An errand alone brings the curse; an order on an open list keeps its tags and no curse; an
  // order on a lapsed list loses its tags and is cursed like the errand.
  for (auto& [errand, isOrder, isCursed, isMarked] :
       {Case{"open", false, true, true}, {"open", true, false, true}, {"lapsed", true, true, false}}) {
    const auto ring = Own(Item("Item-CopperRing"));
    ring->SetTag(QuestGuid, errand);
    if (isOrder) ring->SetTag(MerchantOrderGuid, "order");
    Gear().Equip(ring, true);
    EXPECT_EQ(ring->IsCursed()->Value(), isCursed) << errand << isOrder;
    EXPECT_EQ(ring->HasTag(QuestGuid) || ring->HasTag(MerchantOrderGuid), isMarked) << errand << isOrder;
  }
}

TEST_F(HeroEquipment, SalvageTakesAWornPieceOffAndGivesItsShare) {
  const auto helmet = Own(Define<ArmourData>("Scrap", R"({"itemCategory": "Helmet", "dropPrefab": "Model-BronzeHelmet",
      "repairResources": [{"resource": "Item-Hide", "count": 7}],
      "additionalDismantleRewards": [{"item": "Item-Feather", "itemsCount": 2}]})"));
  Step(2 * Frame);
  ASSERT_TRUE(Gear().Head().Instance());
  // The helmet is named twice but must pay once: at most 4 of its 7 hides, and 2 feathers, not 4.
  Gear().Salvage({helmet, helmet});
  EXPECT_FALSE(Gear().Head().Instance() || Bag().Equipment.Find(helmet->Guid()));
  EXPECT_LE(InventoryExtensions::GetItemsCount(Bag(), *Item("Item-Hide")), 4);
  EXPECT_EQ(InventoryExtensions::GetItemsCount(Bag(), *Item("Item-Feather")), 2);

  Spawn("PopupOverlay");
  Gear().Salvage(
      {Own(Define<ArmourData>("Rust", R"({"itemCategory": "Helmet", "dropPrefab": "Model-BronzeHelmet"})"))});
  EXPECT_TRUE(Facade::Popup->Warning().IsPlaying()) << "it is gone, and there is no window that would say so";
}

TEST_F(HeroEquipment, ASharedMechanicWorksWhileAnyOfItsSetsIsComplete) {
  Define<Hardiness>("Hardiness");
  const auto pair = Define<EquipmentSetData>(
      "Pair", R"({"mechanics": ["Hardiness"], "requiredEquipment": ["Item-BronzeHelmet", "Item-BronzeGreaves"]})");
  const auto single =
      Define<EquipmentSetData>("Single", R"({"mechanics": ["Hardiness"], "requiredEquipment": ["Item-Xiphos"]})");
  // Both sets supply the same mechanic, so losing one must not switch it off while the other is
  // complete.
  Facade::EquipmentSets = {pair, single};
  PlayerEquipmentSets& sets = Hero().EquipmentSets();
  int changes = 0;
  sets.Changed.Add(&sets, [&] { ++changes; });

  const auto helmet = Put(Gear().Head(), "Item-BronzeHelmet");
  Put(Gear().RightArm2(), "Item-Xiphos");
  EXPECT_EQ(changes, 0) << "a stowed weapon doesn't count";
  Put(Gear().Boots(), "Item-BronzeGreaves");
  Put(Gear().RightArm(), "Item-Xiphos");
  // One change when the greaves complete the pair and one when the sword completes the single set.
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(sets.EquippedPiece(pair), helmet);

  Gear().Deequip(*helmet);
  ModificationList modifications;
  std::vector<Ref<EquipmentSetData>> sources;
  sets.CollectModifications(modifications, &sources);
  // With the helmet off, the sword's set is the sole source left, and the mechanic stays listed
  // once.
  EXPECT_EQ(sources, std::vector<Ref<EquipmentSetData>>{single});
  EXPECT_EQ(Hero().UniqueMechanics().All().size(), 1u);
  Put(Gear().LeftArm(), "Item-HuntingBow");
  EXPECT_FALSE(sets.IsActive(single)) << "the bow needs the hand of the sword";
  Gear().LeftArm().Equip(nullptr);
  Step(2 * Frame);
  EXPECT_TRUE(sets.IsActive(single));
  Gear().RightArm().Equip(nullptr);
  EXPECT_TRUE(Hero().UniqueMechanics().All().empty());
}

TEST_F(HeroEquipment, TheTunicTakesTheSavedDye) {
  auto cloth = [] { return Hero().Tf().FindChild("tunic")->Find<SkinnedRenderer>()->Materials()[0]->AssetName(); };
  Bag().TunicColor = Item("Item-SeaBlueDye")->Guid();
  EXPECT_EQ(cloth(), "tunic-sea-blue");
  // A hide is no dye, so the tunic falls back to its plain cloth.
  Bag().TunicColor = Item("Item-Hide")->Guid();
  EXPECT_EQ(cloth(), "tunic");
}

TEST_F(HeroEquipment, ASoddenRingSoaksHimAgainAndAgainUntilItIsOff) {
  const auto ring = Own(Item("Item-CopperRing"));
  AddModifier(*ring, "Mod-Sodden");
  ADot& water = Hero().Implementation(IWet{});
  int bouts = 0;
  water.Starts.Add(&Hero(), [&](ADot::StartArgs) { ++bouts; });
  Gear().Equip(ring, true);
  Step(10);
  // The soaking returns while the ring is worn, twice in 10 s; the same time without it must add
  // no bout and leave him dry.
  EXPECT_EQ(bouts, 2);
  Gear().Deequip(*ring);
  Step(10);
  EXPECT_EQ(bouts, 2);
  EXPECT_FALSE(water.IsActive());
}
