// Two men with swords, a seed, and three frame rates: blades, clips, triggers, the pipeline and the sounds together.
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/player/defence/block_tags.hpp"
#include "tests/game/combat/combat_test.hpp"

namespace {
struct Line {
  double Time;
  std::string Text;
};

class Duellist : public CharacterBase {
 public:
  std::vector<Line>* Chronicle = nullptr;

  void Enter(std::string name, std::string_view sword, std::vector<Line>& chronicle) {
    Object().Name = std::move(name);
    Chronicle = &chronicle;
    _sword = &CombatTest::Arm<MeleeWeapon>(*this, sword);
    // Joins the pipeline at the step for blocking, so the quartered damage is what the later steps
    // see.
    _health->DamageValidation.Add(DamageValidationId::Blocking, this, &Duellist::Block);
    _health->DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) {
      Say(fmt::format("loses {}, has {}", hit.Damage, _health->Value()));
    });
    _health->Death.Add(this, [this](const DamageTakenEventArgs&) { Say("dies"); });
  }

  void Await() {
    // Drawn once a turn, as is the kind of attack. Draws that depended on the number of frames
    // would make the fights differ between frame rates.
    _guards = Random::Value() < 0.4f;
    _animator->Play(_guards ? Name("Shield-Block") : Name("Combat-Idle"));
  }

  void Attack() {
    const bool heavy = Random::Value() < 0.3f;
    const auto swing =
        _animator->Play({.Animation = heavy ? Name("Heavy_Attack_1") : Name("Stab_1"), .TransitionToSelf = true});
    // The blow begins at the clip's own event, so its moment follows the animation and not the
    // frame in which the turn began.
    swing->SubscribeForEvent("attack", this, [this, heavy] {
      Say(heavy ? "chops" : "stabs");
      _sword->StartAttack(0.5f, heavy ? WeaponData::AttackType::Heavy : WeaponData::AttackType::Light, nullptr,
                          Layers::Mask({"enemy-controller"}), {}, {});
    });
  }

 private:
  void Block(DamageValidationEventArgs& hit) {
    if (!_guards) return;
    Say("blocks");
    hit.ModifiedDamage /= 4;
    hit.CustomData.Add(AttackBlockedEventTag{});
    SoundManager::PlaySfx("AudioEffect-block-wicker", Tf().Position()).Detach();
  }
  void Say(std::string_view what) const {
    Chronicle->push_back({Time::Now(), fmt::format("{} {}", Object().Name, what)});
  }

  Ref<MeleeWeapon> _sword;
  bool _guards = false;
};

class Duel : public CombatTest {
 protected:
  std::vector<Line> Fight(int framesPerSecond, uint64_t seed) {
    Scenes::Create("Arena", true);
    std::vector<Line> chronicle;
    Duellist *striker = &Man<Duellist>({}, 70), *other = &Man<Duellist>({0, 0, 1.2f}, 70);
    other->Tf().SetRotation(Quat::Euler(0, 180, 0));
    striker->Enter("Aias", "Item-Xiphos", chronicle);
    other->Enter("Hektor", "Item-SatyrBlade", chronicle);
    Step(2);  // the last sounds of the previous fight end

    // Seeded only now, so that random numbers used up while the men are set up don't shift the
    // fight.
    Random::Seed(seed);
    const double start = Time::Now();
    // After the swap the striker is the man who was just attacked, so the fight ends once he is
    // dead, or after 40 turns.
    for (int turn = 0; turn < 40 && striker->Health()->IsAlive(); ++turn, std::swap(striker, other)) {
      other->Await();
      striker->Attack();
      // A turn lasts 1.5 s at each rate: 180, 90 or 45 frames.
      for (int frame = 0; frame < framesPerSecond * 3 / 2; ++frame) {
        FrameLoop::Step(1. / framesPerSecond);
        Listen(chronicle);
      }
    }
    for (Line& line : chronicle) line.Time -= start;
    return chronicle;
  }

 private:
  void Listen(std::vector<Line>& chronicle) {
    std::vector<std::string> begun;
    for (auto source : SoundManager::Instance->FindAllBelow<CustomAudioSource3D>()) {
      const float left = source->IsDisposed ? 0 : source->RemainingLifetime;
      // The remaining time of a sound only runs down, so a rise since the last frame means that a
      // new one has begun, even on a source that is used again. A source not met before counts
      // from 0.
      if (left > std::exchange(_left[source], left))
        begun.push_back(fmt::format("{} at pitch {:.3}", source->Source().Clip->AssetName(), source->Source().Pitch));
    }
    // Sounds begun in the same frame are sorted, as their order among the sources says nothing
    // about the fight.
    std::ranges::sort(begun);
    for (auto& sound : begun) chronicle.push_back({Time::Now(), sound});
  }
  Table<Ref<CustomAudioSource3D>, float> _left;
};

// Leaves out the times, which may differ a little between frame rates and are compared separately.
std::string TextOf(const std::vector<Line>& chronicle) {
  std::string text;
  for (const Line& line : chronicle) text += line.Text + "\n";
  return text;
}
}  // namespace

TEST_F(Duel, GoesTheSameWayAtAnyFrameRate) {
  const auto finest = Fight(120, 7);
  const std::string text = TextOf(finest);
  for (auto part : {"stabs", "chops", "blocks", "dies", "clip-swing", "clip-hit", "clip-block"})
    EXPECT_TRUE(text.contains(part)) << part << " is missing in\n" << text;

  for (int rate : {60, 30}) {
    const auto other = Fight(rate, 7);
    // Has to stop the test on a difference, because the loop below pairs the lines by index.
    ASSERT_EQ(TextOf(other), text) << rate;
    // Physics sees a pose one frame after it was made.
    for (size_t i = 0; i < other.size(); ++i) EXPECT_NEAR(other[i].Time, finest[i].Time, 2. / rate) << other[i].Text;
  }
  // Another seed must give another fight, or the equality above would prove little.
  EXPECT_NE(TextOf(Fight(60, 8)), text);
}
