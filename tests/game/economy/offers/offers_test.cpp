#include "engine/ui/ui_driver.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/economy/offers/offer_rerun_service.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/economy/offers/schema_interest_offer.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/offers/window_pack_offer.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
struct PackOffers : GameTest {
  void SetUp() override {
    GameTest::SetUp();
    Finish(Facade::OffersProvider->WhenInitialized());
    SharedSave().PlayerCache.FirstGameOpenCache.Initialized = true;
    SharedSave().PlayerCache.FirstGameOpenCache.FirstOpenAt = DateTime(2020, 1, 1);
  }
  static Ptr<DonatePackOffer> TheOffer(std::string_view name) { return Load<DonatePackOffer>(name); }
  static void PassHours(int hours) { Facade::DateTimeProviderDebug->AdditionalHours += hours; }
};

TEST_F(PackOffers, GoFromDecoyOverDiscountAndLastChanceToMissed) {
  const auto offer = TheOffer("Offer_Fallen");
  PlayerRecord& hero = HeroSave().Progress.Player;
  hero.TotalDeathsCount = 2;
  EXPECT_FALSE(offer->AvailableForActivation());
  hero.TotalDeathsCount = 3;
  ASSERT_TRUE(offer->AvailableForActivation());
  offer->Activate();
  EXPECT_EQ(offer->ShownPack(), offer->DecoyPack());
  EXPECT_TRUE(offer->HasUnseenPhase());
  offer->MarkShownPhaseSeen();
  EXPECT_FALSE(offer->HasUnseenPhase());

  PassHours(1);
  EXPECT_FALSE(offer->AvailableForDiscount());
  hero.TotalSpawnCount += 1;
  ASSERT_TRUE(offer->AvailableForDiscount());
  offer->ActivateDiscount();
  EXPECT_EQ(offer->ShownPack(), offer->RealPack());
  EXPECT_TRUE(offer->HasUnseenPhase());

  PassHours(24);
  EXPECT_FALSE(offer->IsShown());
  EXPECT_FALSE(offer->IsMissed());
  ASSERT_TRUE(offer->AvailableForActivation());
  offer->Activate();
  EXPECT_TRUE(offer->IsMissed());
  EXPECT_FALSE(offer->AvailableForActivation());
}

TEST_F(PackOffers, AreTakenOnce) {
  const auto offer = TheOffer("Offer_Fallen");
  offer->Activate();
  UiDriver ui;
  const Task<> first = Facade::OffersProvider->TakePack(offer->DecoyPack());
  const Task<> second = Facade::OffersProvider->TakePack(offer->DecoyPack());
  EXPECT_TRUE(second.Done());
  EXPECT_EQ(HeroSave().Inventory.Equipment.Count(), 1);
  for (auto& gift : HeroSave().Inventory.Equipment.Items())
    EXPECT_EQ(ItemSource::KindOf(&gift.StringTags), ItemSource::FreeChest) << "merchants would refuse it for orders";
  EXPECT_TRUE(offer->IsBought());
  EXPECT_FALSE(offer->IsShown());
  EXPECT_EQ(offer->MissingItemsShare(), 2. / 3);  // the hero has the shield, but neither helmet nor cuirass

  const auto smashing = TheOffer("Offer_StoneBreaker");
  smashing->ActivateDiscount();
  smashing->SetPurchased();
  PassHours(24);
  EXPECT_FALSE(smashing->AvailableForActivation());  // an offer that was bought gets no last chance
}

TEST_F(PackOffers, OfASmithWaitForWhoLooksAtSchemasOfTheirThings) {
  const auto offer = TheOffer("Offer_Smith");
  Gameplay::SpawnsThisSession = 2;
  const auto looksAt = [](std::string_view schema) {
    SchemaInterestDonatePackOffer::NotifyMerchantSchemaClicked(*Load<CraftingSchemaData>(schema));
  };
  looksAt("Item-SchemaMyrmidonHelmet");
  EXPECT_FALSE(offer->AvailableForActivation());
  looksAt("Item-SchemaPelte");
  ASSERT_TRUE(offer->AvailableForActivation());
  offer->Activate();
  PassHours(24);
  EXPECT_FALSE(offer->AvailableForDiscount());  // only after the player has looked at a schema again
  looksAt("Item-SchemaPelte");
  EXPECT_TRUE(offer->AvailableForDiscount());
}

TEST_F(PackOffers, HoldThePlayerWhileTheDiscountIsNew) {
  const auto offer = TheOffer("Offer_Fallen");
  offer->ActivateDiscount();
  auto opened = [&] {
    const auto window = Finish(WindowManager::CreateWindowAsync(WindowOf<Window_PackOffer>));
    window->Initialize(offer).Open();
    Step(1);
    window->Back();
    Step(0.5);
    return window;
  };
  const auto first = opened();
  ASSERT_TRUE(first && !first->IsClosingOrClosed());
  Step(3);
  first->Back();
  EXPECT_TRUE(first->IsClosingOrClosed());
  Step(1);
  EXPECT_FALSE(opened());  // the second time, Back closes the window at once
}
}  // namespace
