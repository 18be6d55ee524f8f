// Forge sparks: an enemy struck by the hammer throws sparks on the regular enemies beside it.
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

namespace {
// Sparks() is the one test of who counts as a neighbour. The mark on the target and the hit itself
// both use it, so the mark foretells what a blow would do.
class UM_SmithHammers_ForgeSparks : public WeaponPower<class SparksTracker> {
 public:
  static constexpr Name TooltipKey = "smithhammers-forge-sparks", PopupTextKey = "smithhammers-forge-sparks-popup";

  float Radius = 1.5f;
  float DamageShare = 0.3f;  // of the blow's physical damage
  Ptr<Template> SparksTemplate;
  float SparksLifetime = 1, SparksHeight = 1;

  // The struck target may be of any class; it is the neighbour who has to be a regular enemy
  // within Radius.
  bool Sparks(AI& target, Ref<AI> enemy) const {
    return EnemyClass::IsEnemy(enemy) && EnemyClass::IsRegular(enemy) && EnemyClass::IsNextTo(&target, enemy, Radius);
  }
  bool HasNeighbour(AI& target) const {
    return std::ranges::any_of(AI::Instances(), [&](Ref<AI> enemy) { return Sparks(target, enemy); });
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(DamageShare), Number(Radius))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("radius", Radius);
    f("damageShare", DamageShare);
    f("sparksTemplate", SparksTemplate);
    f("sparksLifetime", SparksLifetime);
    f("sparksHeight", SparksHeight);
  }
};

class SparksTracker : public PairWeaponTrackerOf<UM_SmithHammers_ForgeSparks> {
 public:
  void OnFrame() override {
    _sparks->Tick();
    // Until starts at minus infinity, so there is no verdict before the first hit.
    const bool isFresh = Time::Now() < _lastHit.Until;  // the pip briefly shows whether the last blow hit neighbours
    RefreshMark([this](AI& enemy) { return Data().HasNeighbour(enemy); },
                {.Verdict = isFresh ? std::optional(_lastHit.HadNeighbours) : std::nullopt});
  }

 private:
  struct LastHit {
    bool HadNeighbours = false;
    double Until = -Infinity;
  };

  void Begin() override {
    _sparks.emplace(Data().SparksTemplate);
    OnEnd([this] { _sparks->Dispose(); });
    ListenToWeaponHits({this, &SparksTracker::OnHit}, Victims::AlsoKilled);
  }

  // The struck enemy throws sparks even when nobody stands beside him; the neighbours are then
  // burnt one by one.
  void OnHit(const Weapon::HitArgs& hit, AI& target) {
    const Ref<MeleeWeapon> hammer = hit.Weapon.As<MeleeWeapon>();
    // Hits from anything but a melee weapon end here, since Burn needs the hammer for its damage.
    if (!hammer) return;
    // A hit point of exactly zero is taken as missing, and the sparks then start at the chest.
    Spark(hit.HitPoint.Point == Vec3::Zero ? ChestOf(target) : hit.HitPoint.Point);
    int count = 0;
    for (const Ref<AI> enemy : AI::Instances()) {
      if (!Data().Sparks(target, enemy)) continue;
      Burn(*enemy, target.Tf().Position(), *hammer);
      ++count;
    }
    // Stored for a count of 0 as well, so that the pip can also show a miss.
    _lastHit = {count > 0, Time::Now() + MarkFlash()};
  }
  // The damage waits for the next frame instead of falling inside OnHit's loop over the enemies.
  // With a share of 0.3, a blow of 50 physical damage burns for 15.
  void Burn(AI& neighbour, Vec3 from, MeleeWeapon& hammer) {
    // The push leads away from the struck enemy, not from the hero.
    const Vec3 push = CorpseThrow().Along(neighbour.Tf().Position() - from);
    const auto blow = Make<WeaponBlow>(&hammer, from, WeaponBlow::Look{.CorpsePush = push});
    KeptWeaponHit(&hammer).DealNextFrame(this, neighbour.Health(), {.Share = Data().DamageShare, .Blow = blow});
    TrySay(&neighbour, Data().PopupTextKey);
    Spark(ChestOf(neighbour));
  }

  Vec3 ChestOf(const AI& enemy) const { return enemy.Tf().Position() + Vec3::Up * Data().SparksHeight; }
  void Spark(Vec3 at) { _sparks->Play({at}, {.Lifetime = Data().SparksLifetime}); }

  std::optional<EffectPool> _sparks;
  LastHit _lastHit;
};
}  // namespace
REGISTER_TYPE(UM_SmithHammers_ForgeSparks);
