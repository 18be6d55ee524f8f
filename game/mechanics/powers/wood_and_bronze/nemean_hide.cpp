// Wood and bronze: beasts smell the lion, and leave the hero alone unless he hurts one of them.
#include "game/combat/feedback/damage_popup.hpp"
#include "game/enemies/framework/states/ai_states_builder.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_WoodBronze_NemeanHide : public WeaponPower<class NemeanHideTracker> {
 public:
  static constexpr Name TooltipKey = "woodbronze-nemean-hide", PopupTextKey = "woodbronze-nemean-hide-popup";

  float HearingRadius = 10;  // beasts this near the hero notice when he hurts one
  float ForgetAfter = 3;     // seconds without a target
  float CueQuietTime = 5;    // a beast shows the word again only if it last ignored him more than this many seconds ago
  float CheckInterval = 0.25f;
  Color PopupColor{0.95f, 0.8f, 0.45f, 1};

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey)}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("hearingRadius", HearingRadius);
    f("forgetAfter", ForgetAfter);
    f("cueQuietTime", CueQuietTime);
    f("checkInterval", CheckInterval);
    f("popupColor", PopupColor);
  }
};

class NemeanHideTracker : public PairWeaponTrackerOf<UM_WoodBronze_NemeanHide> {
 public:
  void OnFrame() override {
    if (Time::Now() < _nextCheck) return;
    _nextCheck = Time::Now() + Data().CheckInterval;
    Calm(IsInHand());
    Forget();
  }

 private:
  void Begin() override {
    Player().OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &NemeanHideTracker::OnOutgoingDamage);
    OnEnd([this] { Calm(false); });
    Calm(IsInHand());
  }

  void Calm(bool calms) {
    if (std::exchange(_isCalming, calms) == calms) return;
    if (!calms) {
      TargetFinder::Ignores.Remove(this);
      return;
    }
    for (const Ref<AI> beast : AI::Instances())  // a beast that already hunts him goes on
      if (EnemyClass::IsBeast(beast) && beast->TargetFinder() && beast->TargetFinder()->Hunts(&Object()))
        Provoke(*beast);
    TargetFinder::Ignores.Set(this, {this, &NemeanHideTracker::IgnoresYou});
  }
  void Provoke(AI& beast) { _provoked[&beast] = Time::Now(); }

  bool IgnoresYou(TargetFinder& finder, SceneObject& candidate) {
    const Ref<AI> beast = finder.Owner();
    const bool ignores = candidate.Tf().IsUnder(Tf()) && !finder.IsForced() && EnemyClass::IsBeast(beast) &&
                         !_provoked.Has(beast) && Player().Health()->IsAlive();
    if (ignores) ShowCalm(*beast);
    return ignores;
  }
  void ShowCalm(AI& beast) {
    if (beast.IsDormant()) return;
    const double* last = _refusedAt.Find(&beast);
    const bool isQuiet = !last || Time::Now() - *last > Data().CueQuietTime;
    _refusedAt[&beast] = Time::Now();
    if (!isQuiet) return;
    DamagePopup::SpawnWord(beast.Health(), Data().Text(Data().PopupTextKey), Data().PopupColor);
    const auto kind = beast.Find<IAIStatesBuilder>();
    if (const auto sound = kind ? kind->AlertSound() : nullptr) SoundManager::PlaySfx(sound, beast.Tf().Position());
  }

  void OnOutgoingDamage(DamageValidationEventArgs& hit) {
    const Ref<AI> struck = EnemyClass::TryGetFoe(&hit.Sender->Object());
    if (!EnemyClass::IsBeastKind(struck)) return;
    Provoke(*struck);
    for (const Ref<AI> beast : AI::Instances())
      if (EnemyClass::IsBeastKind(beast) && EnemyClass::IsFoe(beast) && beast->Health()->IsAlive() &&
          Distance(beast->Tf().Position(), Tf().Position()) <= Data().HearingRadius)
        Provoke(*beast);
  }

  static bool IsFighting(const AI& beast) {
    const auto finder = beast.TargetFinder();
    return finder && (finder->Target() || finder->Blindness.IsActive());
  }
  void Forget() {
    const double now = Time::Now();
    for (auto& [beast, at] : _provoked)
      if (beast && IsFighting(*beast)) at = now;
    _provoked.RemoveIf([&](Ref<AI> beast, double at) {
      return !beast || !beast->Health()->IsAlive() || now - at > Data().ForgetAfter;
    });
    _refusedAt.RemoveIf([&](Ref<AI> beast, double at) { return !beast || now - at > Data().CueQuietTime; });
  }

  Table<Ref<AI>, double> _provoked;   // when each beast was provoked or last fought
  Table<Ref<AI>, double> _refusedAt;  // when each beast last ignored the hero
  double _nextCheck = 0;
  bool _isCalming = false;
};
}  // namespace
REGISTER_TYPE(UM_WoodBronze_NemeanHide);
