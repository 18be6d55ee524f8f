// Counts how many of the hero's blows kill each kind of enemy, and how many of the enemy's blows kill him, to check the
// balance of a region.
#include <map>

#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
// Hits on the hero go straight into _kinds under the attacker's name. Hits on an enemy wait in
// _wounded under its id until NoteDeath adds them to its kind, so blows on enemies that survive
// never enter the average.
class FightTally : public Component {
 public:
  static inline Ref<FightTally> Instance;

  void OnCreated() override {
    Health::S_DamageTaken.Add(this, &FightTally::Note);
    Health::S_Death.Add(this, &FightTally::NoteDeath);
  }
  std::vector<std::string> Take();

 private:
  struct Blows {
    int Count = 0;
    uint64_t LastFrame = 0;
    double Since = 0;

    // Counts a blow once, even if it deals several kinds of damage.
    void Add() {
      if (Count == 0) Since = Time::Now();
      // exchange stores the present frame and yields the former one, so three hits in frame 100
      // raise Count by one, and the next in frame 101 raises it again.
      if (std::exchange(LastFrame, Time::Frame()) != Time::Frame()) ++Count;
    }
  };
  struct Kind {
    int Kills = 0, BlowsToKill = 0, Deaths = 0;
    std::string LeftAtDeaths;  // the enemy's remaining health each time it killed the hero
    double SecondsToKill = 0;
    Blows Dealt;
    float Damage = 0;

    void NoteDefeat(const Ref<SceneObject>& by) {
      ++Deaths;
      const auto enemy = by ? by->Find<AI>() : nullptr;
      // The death is counted even if no enemy can be found for it; only the remaining health is
      // left out then.
      if (!enemy) return;
      const HealthBase& health = *enemy->Health();
      const std::string left = fmt::format(" {:.0f}% of {}", 100 * health.NormalizedValue(), int(health.MaxValue()));
      LeftAtDeaths += left;
      Log::Info("[Remote] he fell to {}, which had{} left", by->Name, left);
    }
  };

  void Note(const HealthBase::DamageTakenEventArgs& hit);
  void NoteDeath(const HealthBase::DamageTakenEventArgs& hit);
  static std::string NameOfAttacker(const HealthBase::DamageTakenEventArgs& hit);
  static std::string Described(const std::string& name, const Kind& kind);

  std::map<std::string, Kind> _kinds;
  std::map<uint64_t, Blows> _wounded;  // by the enemy's id
};

std::string FightTally::NameOfAttacker(const HealthBase::DamageTakenEventArgs& hit) {
  const auto enemy = AI::MonsterBehind(hit);
  return enemy ? enemy->Object().Name : hit.Owner ? hit.Owner->Name : "what has no owner";
}

void FightTally::Note(const HealthBase::DamageTakenEventArgs& hit) {
  if (!Facade::Player || hit.Damage <= 0) return;
  if (hit.Sender == Facade::Player->Health()) {
    Kind& kind = _kinds[NameOfAttacker(hit)];
    kind.Dealt.Add();
    kind.Damage += hit.Damage;
    // The hit is added first, so the fatal one is part of the average damage too.
    if (!hit.Sender->IsAlive()) kind.NoteDefeat(hit.Owner);
  } else if (const auto enemy = hit.Sender->FindAbove<AI>(); enemy && hit.Owner == &Facade::Player->Object()) {
    _wounded[enemy->Id()].Add();
  }
}

void FightTally::NoteDeath(const HealthBase::DamageTakenEventArgs& hit) {
  const auto enemy = hit.Sender->FindAbove<AI>();
  if (enemy && enemy->Health() != hit.Sender) return;  // only a part of it died, such as a tail or a leg
  // extract takes the entry out of the map, so a second death event for the same enemy finds
  // nothing. An enemy that the hero never struck gives an empty node as well and isn't counted as
  // a kill.
  const auto wounded = enemy ? _wounded.extract(enemy->Id()) : decltype(_wounded)::node_type();
  if (!wounded) return;
  Kind& kind = _kinds[enemy->Object().Name];
  ++kind.Kills;
  kind.BlowsToKill += wounded.mapped().Count;
  kind.SecondsToKill += Time::Now() - wounded.mapped().Since;
}

std::string FightTally::Described(const std::string& name, const Kind& kind) {
  std::string text = name + ":";
  if (kind.Kills > 0)
    text += fmt::format(" {} killed, each by {:.1f} blows in {:.0f} s", kind.Kills,
                        float(kind.BlowsToKill) / float(kind.Kills), kind.SecondsToKill / kind.Kills);
  // Estimates from the average damage of a blow: with 100 health and 4 blows that dealt 50 in all,
  // 100 * 4 / 50 gives 8.0. Note ignores hits without damage, so Damage is above 0 whenever Count
  // is.
  if (kind.Dealt.Count > 0)
    text += fmt::format(" kills the hero by {:.1f} blows",
                        float(Facade::Player->Health()->MaxValue() * kind.Dealt.Count) / kind.Damage);
  if (kind.Deaths > 0) text += fmt::format(", and did so {}x", kind.Deaths);
  if (!kind.LeftAtDeaths.empty()) text += fmt::format(" (it had{} left)", kind.LeftAtDeaths);
  return text;
}

std::vector<std::string> FightTally::Take() {
  std::vector<std::string> lines;
  // Only _kinds starts anew. _wounded stays, so an enemy struck before this call and killed after
  // it appears in the next tally with all its blows.
  for (auto& [name, kind] : std::exchange(_kinds, {})) lines.push_back(Described(name, kind));
  return lines;
}

std::vector<std::string> TakeTally() {
  if (!FightTally::Instance) FightTally::Instance = &Scenes::Lasting().Create("FightTally").Add<FightTally>();
  return FightTally::Instance->Take();
}

DEBUG_COMMAND(&TakeTally, {.Prefix = "fights",
                           .Name = "tally",
                           .Description = "Print, for each kind of enemy, his blows to kill it and its blows to kill "
                                          "him; the first call begins to count, and each begins anew"});
}  // namespace
