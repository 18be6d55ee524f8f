/*
 * Drives timers and damage over time through simulated seconds and compares what they report with
 * an expected text or pool value. The early tests use bare timers and a recording dot, whose
 * handlers append to one string, so the order of events is checked along with their numbers. Later
 * ones go through a weapon, a character's elemental pools and the looping sound of a burn.
 */
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/combat/over_time/dot_loop_sound.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/combat/over_time/status_dots.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "tests/game/combat/combat_test.hpp"

namespace {
using OverTime = CombatTest;
using enum DotMultipleActivationType;

// Writes its own events into Text in the order they come; an exclamation mark sets the damage
// dealt at the start apart from the periodic ticks.
struct Fire : ADot {
  std::string Text;
  explicit Fire(DotMultipleActivationType rule, const Entity* whole = nullptr) : ADot(rule, whole) {
    Starts.Add(this, [this](StartArgs start) { Text += fmt::format("start {} ", start.Duration); });
    Updated.Add(this, [this](StartArgs start) { Text += fmt::format("again {} ", start.Duration); });
    DamageTick.Add(this, [this](const TickArgs& tick) {
      Text += fmt::format("{}{} ", tick.TickDamageType == TickDamageType::Impose ? "!" : "", tick.Damage);
    });
    Ends.Add(this, [this](const EndArgs&) { Text += "end"; });
  }
  std::string_view DotTypeGuid() const override { return DamageType::Fire.Guid(); }
};

struct Haystack : Component, IDotCompatibleProvider<IFlammable> {
  Fire Burning{MaxDuration, this};
  ADot& Implementation(IFlammable) override { return Burning; }
};
}  // namespace

TEST_F(OverTime, TimersTickWholePeriodsAndTellOfTheirEnd) {
  std::string text;
  auto start = [&](float duration, bool loops) {
    auto timer = TickTimer::StartNew(duration, 1, loops);
    timer->FirstTick.Add(timer.Get(), [&] { text += "first "; });
    timer->Tick.Add(timer.Get(), [&](TickTimer::TickArgs tick) { text += fmt::format("{} ", tick.TickNumber); });
    timer->Ends.Add(timer.Get(), [&] { text += "ends "; });
    timer->Canceled.Add(timer.Get(), [&] { text += "canceled "; });
    timer->Stopped.Add(timer.Get(), [&] { text += "stopped"; });
    return timer;
  };
  start(3, false);
  FrameLoop::Step(2.5);
  EXPECT_EQ(text, "first 1 2 ");
  Step(1);
  EXPECT_EQ(std::exchange(text, {}), "first 1 2 3 ends stopped");

  // Tick numbers run on across loops: the third second is tick 3, after another first. Stopping
  // writes canceled instead of ends, and the second Stop writes nothing.
  const auto looped = start(2, true);
  Step(3.1);
  looped->Stop();
  looped->Stop();
  EXPECT_EQ(std::exchange(text, {}), "first 1 2 ends first 3 canceled stopped");

  const auto quitter = start(2, false);
  // The step of five seconds covers both ticks of this timer, but stopping inside the first must
  // hold back the second.
  quitter->Tick.Add(quitter.Get(), [timer = quitter.Get()](TickTimer::TickArgs) { timer->Stop(); });
  FrameLoop::Step(5);
  EXPECT_EQ(std::exchange(text, {}), "first 1 canceled stopped") << "a tick that kills its victim is the last";

  start(1, false);
  // The timer has had no step yet, so the new scene takes it away without even a first or a
  // canceled.
  Scenes::Create("Another", true);
  Step(2);
  EXPECT_EQ(text, "");
}

TEST_F(OverTime, ATickMayStartMoreTimers) {
  int ticks = 0;
  auto spread = [&](TickTimer::TickArgs) {
    if (++ticks > 1) return;
    // These timers are started while others of the 64 still await their tick in the same step.
    // With a period of 9 they add no tick of their own.
    for (int i = 0; i < 100; ++i) TickTimer::StartNew(9, 9);
  };
  for (int i = 0; i < 64; ++i) {
    const auto timer = TickTimer::StartNew(1, 1);
    timer->Tick.Add(timer.Get(), spread);
  }
  FrameLoop::Step(1);
  EXPECT_EQ(ticks, 64);
}

TEST_F(OverTime, ASecondStartDoesWhatTheRuleSays) {
  const std::pair<DotMultipleActivationType, const char*> cases[] = {
      {Ignore, "start 3 !5 10 10 10 end"},
      {MaxDuration, "start 3 !5 10 again 1 !1 10 end"},
      {AddDuration, "start 3 !5 10 again 4 !1 10 10 10 10 end"},
  };
  // The second start comes after one tick of 10. Ignore refuses it; the other rules deal its 1 at
  // once and keep 10 a second over the weaker 4. AddDuration reports 3 + 1 = 4 and ticks four more
  // times.
  for (auto [rule, expected] : cases) {
    Fire fire(rule);
    fire.TryStart(5, 10, 3);
    Step(1.5);
    EXPECT_EQ(fire.TryStart(1, 4, 1), rule != Ignore);
    Finish(fire.WaitForDeactivation());
    EXPECT_EQ(fire.Text, expected);
  }

  Fire fire(MaxDuration);
  fire.TryStart(5, 10, 3);
  Step(1.5);
  // A start with no duration deals its 4 at once but raises no second start event, and the two
  // ticks still due stay at 10, not 14.
  fire.TryStart(4, 14, 0);
  Finish(fire.WaitForDeactivation());
  EXPECT_EQ(fire.Text, "start 3 !5 10 !4 10 10 end") << "a blow that burns for the moment puts no fire out";
}

TEST_F(OverTime, ImmunitiesAndListenersRefuseAStart) {
  Fire fire(MaxDuration);
  int asked = 0;
  // Immunity is checked before listeners are asked: had the soaked start been counted, the second
  // would already be allowed. So the listener refuses the second and lets the third pass.
  fire.Validate.Add(&fire, [&](ADot::ValidationArgs& start) { start.CanStart = ++asked > 1; });
  fire.Immunities.Add("soaked");
  EXPECT_FALSE(fire.TryStart(1, 1, 1));
  fire.Immunities.Remove("soaked");
  EXPECT_FALSE(fire.TryStart(1, 1, 1));
  EXPECT_TRUE(fire.TryStart(2, 1, 1));
  fire.Stop();
  EXPECT_EQ(fire.Text, "start 1 !2 end");
}

TEST_F(OverTime, OnlyTheLatestStartKeepsItsSound) {
  Fire fire(MaxDuration);
  std::vector<CompletionSource<Ref<CustomAudioSource3D>>> asked;
  // The sound is handed over through a task that stays open, so both starts have asked before
  // either source arrives.
  DotLoopSound sound(fire, {&fire, [&] { return asked.emplace_back(&fire).Task(); }});
  fire.TryStart(0, 0, 5);
  fire.Stop();
  fire.TryStart(0, 0, 2);
  std::vector<Ref<CustomAudioSource3D>> sources;
  for (size_t i = 0; i < asked.size(); ++i) {
    sources.push_back(SoundManager::PlaySfx(Vec3{}, Load<AudioEffect>("AudioEffect-fire-burning"), true));
    Step(0.5);
  }
  // One of the two seconds has passed by now. The first source belongs to a stopped start and is
  // disposed of at once; the second begins silent, still sounds 0.3 seconds after the fire ends
  // and is gone by 0.6.
  for (size_t i = 0; i < asked.size(); ++i) asked[i].TrySet(sources[i]);
  EXPECT_TRUE(sources[0]->IsDisposed);
  EXPECT_EQ(sources[1]->Source().Volume, 0);
  Step(1.3);
  EXPECT_TRUE(!fire.IsActive() && !sources[1]->IsDisposed && sources[1]->Source().Volume > 0);
  Step(0.3);
  EXPECT_TRUE(sources[1]->IsDisposed);
}

TEST_F(OverTime, ABurningBladeSetsFireWhileItsChargesLast) {
  Configure(*Load<WeaponData>("Item-Xiphos"), R"({"baseDamage": [{"type": "Slash", "value": 9},
    {"type": "Fire", "value": 12}, {"type": "Burn", "value": 4, "duration": 2}]})");
  CharacterBase& man = Man();
  auto& blade = Arm<MeleeWeapon>(man, "Item-Xiphos");
  blade.ReinitializeDamages();
  Step(0.1);
  ASSERT_EQ(blade.FindAll<IWeaponElementalDamage>().size(), 1u);
  blade.Find<WeaponFireDamage>()->SetRemainingHitsCount(1);

  Collider& hay = Wall({0, 0, 5});
  Health& health = AddPool(hay.Object(), 100);
  Fire& burning = hay.Object().Add<Haystack>().Burning;
  for (int swing = 0; swing < 2; ++swing) {
    blade.ForgetHits();
    blade.HitColliders({{&hay}}, WeaponData::AttackType::Light);
    Step(2.5);
  }
  // The single charge is spent on the first swing, so the second lights nothing. This dot only
  // reports its ticks, and the pool loses just the two slashes: 100 - 2 * 9 = 82.
  EXPECT_EQ(burning.Text, "start 2 !12 4 4 end");
  EXPECT_EQ(burning.Cause().Root.Get(), &man.Object());
  EXPECT_EQ(health.Value(), 82);
}

TEST_F(OverTime, EveryElementHasItsEffectsAndSound) {
  auto& blade = Arm<MeleeWeapon>(Man(), "Item-Xiphos");
  Step();
  std::vector<DamagePair> all;
  for (DamageType type : DamageType::AllTypes()) all.push_back({type, 1, 1});
  EXPECT_EQ(ElementalDamages::Add(blade.Object(), all).size(), 10u);
  blade.FireHit({.Collider = &Wall({0, 0, 5})});
  Step(0.1);  // a missing effect or sound would be logged as an error
}

TEST_F(OverTime, FireIsBuiltUpBurnsThawsTheColdAndLeavesAFullPool) {
  CharacterBase& man = Man({}, 1000);
  const auto& heat = AddPool<FireHealth>(man.Object(), 20);
  auto& cold = AddPool<ColdHealth>(man.Object(), 100);
  cold.SetValue(0);
  ADot& fire = man.Implementation(IFlammable{});
  // Both starts are spent on the fire pool, which falls from 20 to 2 while the health stays whole;
  // the next one empties it and lights the fire.
  EXPECT_FALSE(fire.TryStart(3, 5, 3) || fire.TryStart(3, 5, 3));
  EXPECT_EQ(heat.Value(), 2);
  EXPECT_EQ(man.Health()->Value(), 1000);

  EXPECT_TRUE(man.Implementation(IFlammable{}).TryStart(3, 5, 3));
  Step(3.1);
  EXPECT_EQ(man.Health()->Value(), 1000 - 3 - 3 * 12);  // 12: 5 and a third of the fire pool's 20
  EXPECT_EQ(cold.Value(), 40);
  EXPECT_EQ(heat.Value(), 20);
}

TEST_F(OverTime, WithoutAPoolAStatusStartsAtOnceAndOnlyFireAndPoisonGoOnHurting) {
  CharacterBase& man = Man();
  EXPECT_TRUE(man.Implementation(IElectriciable{}).TryStart(4, 5, 3));
  Step(3.1);
  EXPECT_EQ(man.Health()->Value(), 96);
}

TEST_F(OverTime, TheSoundOfBurningFollowsTheVictimAndGoesWithHim) {
  CharacterBase& man = Man();
  man.Implementation(IFlammable{}).TryStart(0, 0, 60);
  Step(0.2);
  Ref<CustomAudioSource3D> sound;
  for (auto source : Scenes::FindAll<CustomAudioSource3D>())
    if (!source->IsDisposed && source->Source().Loop) sound = source;
  ASSERT_TRUE(sound);
  man.Tf().SetPosition({5, 0, 0});
  Step(0.1);
  EXPECT_NEAR(sound->Tf().Position().X, 5, 0.01);
  man.Object().Destroy();
  Step(0.1);
  EXPECT_TRUE(sound->IsDisposed);
}
