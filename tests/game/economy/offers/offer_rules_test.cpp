#include "game/economy/offers/logic/mastery_offer_rules.hpp"
#include "game/economy/offers/logic/offer_rerun_rules.hpp"

namespace {
const DateTime Noon(2026, 3, 4, 12);
constexpr TimeSpan Day(24, 0, 0), Hour(1, 0, 0);

struct Missed : IOfferRerunCandidate {
  explicit Missed(std::string id, double share = 1) : Id(std::move(id)), Share(share) {}
  std::string RerunId() const override { return Id; }
  bool CanRerun() const override { return true; }
  bool IsMissed() const override { return !Bought; }
  bool IsBought() const override { return Bought; }
  DateTime ExpiredAt() const override { return RanOutAt; }
  double MissingItemsShare() const override { return Share; }
  Offer& OfferStore() const override { return *Stored; }

  std::string Id;
  double Share;
  bool Bought = false;
  DateTime RanOutAt = Noon - TimeSpan(14, 0, 0, 0);
  Ptr<Offer> Stored = Make<Offer>("offer");
};

struct Reruns : testing::Test {
  OfferRerunRules::Candidate Update(DateTime now) { return OfferRerunRules::Update(*Store, All, Settings, now, Dice); }
  OfferRerunPart PartOf(const Missed& offer, DateTime now) {
    return OfferRerunRules::PartOf(*Store, offer, Settings, now);
  }

  Missed Helmet{"helmet"}, Sword{"sword"};
  std::vector<OfferRerunRules::Candidate> All{&Helmet, &Sword};
  OfferRerunSettings Settings = OfferRerunSettings().WithEnabled(true);
  Ptr<OfferRerunsCache> Store = Make<OfferRerunsCache>("reruns");
  RandomStream Dice{1};
};
}  // namespace

TEST_F(Reruns, BeginWithinAPauseAndGoThroughTheirParts) {
  EXPECT_FALSE(Update(Noon));
  EXPECT_LE(Store->NextAt, Noon + TimeSpan(9, 0, 0, 0));
  Store->NextAt = Noon + TimeSpan(20, 0, 0, 0);  // as if the device's clock had been put back
  Update(Noon);
  EXPECT_EQ(Store->NextAt, Noon + TimeSpan(9, 0, 0, 0));

  Store->NextAt = Noon;
  Sword.Stored->RerunCount = 1;
  Sword.Share = 1;
  Helmet.Share = 0.1;
  ASSERT_EQ(Update(Noon), &Helmet);  // has had fewer reruns, which counts more than what the hero lacks
  EXPECT_EQ(Helmet.Stored->RerunCount, 1);
  struct {
    TimeSpan After;
    OfferRerunPart Part;
  } cases[] = {{{}, OfferRerunPart::Full},
               {TimeSpan(48, 0, 0) - TimeSpan(1), OfferRerunPart::Full},
               {TimeSpan(48, 0, 0), OfferRerunPart::Discount},
               {TimeSpan(72, 0, 0), OfferRerunPart::None}};
  for (auto& [after, part] : cases) EXPECT_EQ(PartOf(Helmet, Noon + after), part) << after.TotalHours();
  EXPECT_EQ(PartOf(Sword, Noon), OfferRerunPart::None);

  EXPECT_FALSE(Update(Noon + TimeSpan(71, 0, 0)));
  EXPECT_FALSE(Update(Noon + TimeSpan(80, 0, 0)));
  EXPECT_EQ(Helmet.Stored->RerunEndedAt, Noon + TimeSpan(72, 0, 0));
  EXPECT_GE(Store->NextAt, Noon + TimeSpan(72, 0, 0) + TimeSpan(5, 0, 0, 0));
  EXPECT_LE(Store->NextAt, Noon + TimeSpan(72, 0, 0) + TimeSpan(9, 0, 0, 0));
}

TEST_F(Reruns, EndWithThePackThatIsTaken) {
  Store->NextAt = Noon;
  All = {&Helmet};
  ASSERT_EQ(Update(Noon), &Helmet);
  auto taken = [&](const Missed& offer, TimeSpan after) {
    return OfferRerunRules::Purchased(*Store, offer, Settings, Noon + after, Dice);
  };
  EXPECT_EQ(taken(Sword, Hour), OfferRerunPart::None);
  EXPECT_EQ(taken(Helmet, TimeSpan(72, 0, 0)), OfferRerunPart::None);
  EXPECT_EQ(taken(Helmet, TimeSpan(60, 0, 0)), OfferRerunPart::Discount);
  EXPECT_TRUE(Store->LiveOffer->empty());
  EXPECT_EQ(taken(Helmet, TimeSpan(60, 0, 0)), OfferRerunPart::None);
}

TEST_F(Reruns, TakeOnlyWhatWasMissedLongAgoAndIsStillLacking) {
  auto isEligible = [&](auto change) {
    Missed offer{"offer"};
    change(offer);
    return OfferRerunRules::IsEligible(offer, Settings, Noon);
  };
  EXPECT_TRUE(isEligible([](Missed&) {}));
  EXPECT_FALSE(isEligible([](Missed& it) { it.RanOutAt = it.RanOutAt + TimeSpan(1); }));
  EXPECT_FALSE(isEligible([](Missed& it) { it.Share = 0; }));
  EXPECT_FALSE(isEligible([](Missed& it) { it.Bought = true; }));
  EXPECT_FALSE(isEligible([](Missed& it) { it.Stored->RerunEndedAt = Noon - TimeSpan(29, 0, 0, 0); }));
  EXPECT_TRUE(isEligible([](Missed& it) { it.Stored->RerunEndedAt = Noon - TimeSpan(30, 0, 0, 0); }));

  for (auto change :
       {+[](OfferRerunSettings& s) { s.DiscountHours = 80; }, +[](OfferRerunSettings& s) { s.PauseMaxDays = 3; },
        +[](OfferRerunSettings& s) { s.SameOfferCooldownDays = 2'000'000'000; }}) {
    OfferRerunSettings unfit = Settings;
    change(unfit);
    EXPECT_EQ(unfit.ValidOrDefault(), OfferRerunSettings());
  }
}

TEST(MasteryOffers, WaitForAHeroWhoKeepsQualifying) {
  using enum MasteryOfferVerdict;
  const MasteryOfferSettings settings;
  const MasteryOfferFacts ready{.CharacterLevel = 25, .MasteryPoints = 8, .QualifiedSince = Noon - TimeSpan(20, 0, 0)};
  struct {
    void (*Change)(MasteryOfferFacts&);
    MasteryOfferVerdict Verdict;
  } cases[] = {
      {[](auto&) {}, Activate},
      {[](auto& it) { it.Bought = it.AfterDeath = true; }, Bought},
      {[](auto& it) { it.AfterDeath = it.OwnsWholeSet = true; }, AfterDeath},
      {[](auto& it) { it.OwnsWholeSet = true; }, OwnsWholeSet},
      {[](auto& it) { it.CharacterLevel = 19; }, BelowLevel},
      {[](auto& it) { it.MasteryPoints = 7; }, BelowPoints},
      {[](auto& it) { it.QualifiedSince = Noon - TimeSpan(19, 0, 0); }, Qualifying},
      {[](auto& it) { it.QualifiedSince = DateTime::Min(); }, Qualifying},
      {[](auto& it) { it.LastOtherOfferPopupAt = Noon - TimeSpan(23, 0, 0); }, QuietAfterOtherOffer},
      {[](auto& it) { it.LastOtherOfferPopupAt = Noon - TimeSpan(24, 0, 0); }, Activate},
  };
  for (auto& [change, verdict] : cases) {
    MasteryOfferFacts facts = ready;
    change(facts);
    EXPECT_EQ(MasteryOfferRules::Verdict(facts, settings, Noon), verdict);
  }
  EXPECT_EQ(MasteryOfferRules::QualifiedSince(Noon, false, Noon + Day), Noon);
}
