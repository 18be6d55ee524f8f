// Scylla: an enemy that hunts the hero and comes too close stands in terror; big ones and bosses only flinch. It can
// happen again once that enemy has been well away.
#include "engine/core/random.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/player.hpp"

namespace {
class UM_Strait_ScyllasRocks : public WeaponPower<class ScyllaTracker> {
 public:
  static constexpr Name TooltipKey = "strait-scyllas-rocks", PopupTextKey = "strait-scyllas-rocks-popup",
                        FlinchPopupTextKey = "strait-scyllas-rocks-flinch-popup", NearKey = "near";
  static constexpr std::string_view CueSpoutsName = "dark-water";  // the child of CueTemplate that spouts water

  float TriggerDistance = 2;
  float TerrorDuration = 1.5f;
  float RearmMargin = 3;  // how much farther away an enemy must have been before it counts again
  float ScanInterval = 0.1f;
  TerrorLook Look;
  Color PopupColor{0.75f, 0.55f, 1, 1};
  Ptr<Template> CueTemplate;
  float CueLifetime = 1.5f, CueSpamThreshold = 1.5f;    // seconds; CueSpamThreshold by Clock::Unscaled
  float CueMinRadius = 0.7f, CueRadiusPadding = 0.35f;  // metres; the padding is added to the largest body's radius

  float RearmDistance() const { return TriggerDistance + RearmMargin; }
  float CueRadius(float enemyRadius) const { return std::max(CueMinRadius, enemyRadius + CueRadiusPadding); }
  bool IsClose(const Player& player, AI& enemy) const {
    if (!EnemyClass::IsRegular(&enemy)) return MasteryTargeting::InBodyReach(player, enemy, TriggerDistance);
    return MasteryTargeting::IsLevel(player.Tf().Position(), enemy.Tf().Position()) &&
           FlatDistance(player, enemy) <= TriggerDistance;
  }
  bool IsAway(const Player& player, AI& enemy) const {
    const float body = EnemyClass::IsRegular(&enemy) ? 0 : enemy.ControllerRadius();
    return FlatDistance(player, enemy) > RearmDistance() + body;
  }
  static bool Hunts(const Player& player, Ref<AI> enemy) {
    return EnemyClass::IsEnemy(enemy) && enemy->TargetFinder() && enemy->TargetFinder()->Hunts(&player.Object());
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey, FlinchPopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(TriggerDistance), Number(TerrorDuration), Number(RearmDistance()))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("triggerDistance", TriggerDistance);
    f("terrorDuration", TerrorDuration);
    f("rearmMargin", RearmMargin);
    f("scanInterval", ScanInterval);
    f("look", Look);
    f("popupColor", PopupColor);
    f("cueTemplate", CueTemplate);
    f("cueLifetime", CueLifetime);
    f("cueSpamThreshold", CueSpamThreshold);
    f("cueMinRadius", CueMinRadius);
    f("cueRadiusPadding", CueRadiusPadding);
  }

 private:
  static float FlatDistance(const Player& player, const AI& enemy) {
    return Length(Flat(enemy.Tf().Position() - player.Tf().Position()));
  }
};

class ScyllaTracker : public PairWeaponTrackerOf<UM_Strait_ScyllasRocks> {
  static constexpr int Met = 1;  // an enemy that has come close, and hasn't been away since

 public:
  void OnFrame() override {
    _cues->Tick();
    if (Time::Now() < _nextScan) return;
    _nextScan = Time::Now() + Data().ScanInterval;
    if (IsInHand() || Near().Count() > 0) Scan(IsInHand());
  }

 private:
  void Begin() override { _cues = std::make_unique<EffectPool>(Data().CueTemplate); }
  PerEnemyFlag& Near() const { return Memory().Flag(Data().NearKey); }

  // While the weapon isn't in hand, this only forgets enemies that have gone away.
  void Scan(bool isInHand) {
    _frozenNow.clear();
    const auto& all = AI::Instances();
    for (size_t i = 0; i < all.size(); ++i) {  // by index, since a flinch may change the list
      const Ref<AI> enemy = all[i];
      if (Near().Has(enemy, Met)) {
        if (Data().IsAway(Player(), *enemy)) Near().Forget(enemy);
      } else if (isInHand && Data().Hunts(Player(), enemy) && Data().IsClose(Player(), *enemy)) {
        Frighten(*enemy);
      }
    }
    if (!_frozenNow.empty()) ShowCue();
  }
  void Frighten(AI& enemy) {
    if (EnemyClass::IsRegular(&enemy))
      TryTerrify(enemy);
    else
      TryFlinch(enemy);
  }

  void TryTerrify(AI& enemy) {
    if (!_terrors.TryStart(&enemy, Data().TerrorDuration)) return;
    Near().Remember(&enemy, Met);
    TrySay(&enemy, Data().PopupTextKey, Data().PopupColor);
    _frozenNow.push_back(&enemy);
  }
  void TryFlinch(AI& enemy) {
    if (!EnemyReactions::CanFlinch(&enemy)) return;
    Near().Remember(&enemy, Met);
    enemy.Flinch(&Object());
    TrySay(&enemy, Data().FlinchPopupTextKey, Data().PopupColor);
  }
  bool Terrify(AI& enemy) { return EnemyTerror::Begin(&enemy, EnemyStateKey(), Data().Look, &Object()); }
  void Calm(AI& enemy) { EnemyTerror::End(&enemy, EnemyStateKey()); }

  // Shows one cue for all enemies that were terrified together.
  void ShowCue() {
    const double now = Time::Now(Clock::Unscaled);
    if (now < _cueQuietUntil) return;
    _cueQuietUntil = now + Data().CueSpamThreshold;
    Vec3 sum;
    float widest = 0;
    for (const Ref<AI> enemy : _frozenNow) {
      sum += enemy->Tf().Position();
      widest = std::max(widest, enemy->ControllerRadius());
    }
    const Pose place{sum / float(_frozenNow.size()), Quat::AngleAxis(Random::Float(0, 360), Vec3::Up)};
    _cues->Play(place, {.Lifetime = Data().CueLifetime},
                [&](SceneObject& cue) { SpreadSpouts(cue, Data().CueRadius(widest)); });
  }
  void SpreadSpouts(SceneObject& cue, float radius) const {
    constexpr float LeastScale = 0.01f;
    const Transform* spouts = cue.Tf().FindChild(Data().CueSpoutsName);
    if (const auto water = spouts ? spouts->Find<ParticleSystem>() : nullptr)
      water->Shape.Radius = radius / std::max(spouts->Scale().X, LeastScale);
  }

  TimedEnemyStates _terrors{this, {this, &ScyllaTracker::Terrify}, {this, &ScyllaTracker::Calm}};
  std::vector<Ref<AI>> _frozenNow;  // enemies terrified by the present scan
  std::unique_ptr<EffectPool> _cues;
  double _cueQuietUntil = -Infinity, _nextScan = 0;
};
}  // namespace
REGISTER_TYPE(UM_Strait_ScyllasRocks);
