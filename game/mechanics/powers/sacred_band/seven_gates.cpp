// The seven gates: a block closes one, an unblocked hit opens two. With all closed, the next block throws enemies back.
#include "game/audio/audio_effect.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/effects/push_wave.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/swing_guard.hpp"
#include "game/player/defence/block_tags.hpp"

namespace {
class UM_SacredBand_SevenGates : public HoplitePower<class SevenGatesTracker> {
 public:
  static constexpr std::string_view CounterKey = "seven-gates";
  static constexpr Name PopupKey = "sacredband-thebes-stands-popup";

  int MaxGates = 7, GatesOpenedByHit = 2;
  float GateCooldown = 0.25f;  // seconds between two gates that close
  float WaveRadius = 5;        // enemies this near are thrown back
  float PushDistance = 7, PushDuration = 0.5f;
  float HealShare = 0.2f;
  Color PopupColor = MechanicWords::Gold;
  AssetRef<Template> WaveVfx, HealVfx;  // HealVfx ends by itself
  float WaveVfxLifetime = 5;
  AssetRef<AudioEffect> WaveSfx;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override {
    return {"sacredband-seven-gates", "sacredband-seven-gates-open", "sacredband-thebes-stands", PopupKey};
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("sacredband-seven-gates", MaxGates), Line("sacredband-seven-gates-open", GatesOpenedByHit),
            Line("sacredband-thebes-stands", NumberText(WaveRadius, "0.#"), Percent(HealShare))};
  }
  void Describe(Fields& f) override {
    f("maxGates", MaxGates);
    f("gatesOpenedByHit", GatesOpenedByHit);
    f("gateCooldown", GateCooldown);
    f("waveRadius", WaveRadius);
    f("pushDistance", PushDistance);
    f("pushDuration", PushDuration);
    f("healShare", HealShare);
    f("popupColor", PopupColor);
    f("waveVfx", WaveVfx);
    f("waveVfxLifetime", WaveVfxLifetime);
    f("healVfx", HealVfx);
    f("waveSfx", WaveSfx);
  }
};

class SevenGatesTracker : public HopliteMechanicTrackerOf<UM_SacredBand_SevenGates> {
  void Begin() override {
    Player().Health()->DamageTaken.Add(this, &SevenGatesTracker::OnDamageTaken);
    Player().Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { SetGates(0); });
    OnEnd([this] { Player().UniqueMechanics().Counters.Remove(UM_SacredBand_SevenGates::CounterKey); });
    SetGates(0);
  }

  void SetGates(int closed) {
    _gates = std::clamp(closed, 0, Data().MaxGates);
    Player().UniqueMechanics().Counters.Set(UM_SacredBand_SevenGates::CounterKey,
                                            {.Source = &Mechanic(), .Current = _gates, .Max = Data().MaxGates});
  }

  void OnDamageTaken(const DamageTakenEventArgs& hit) {
    const Tags& tags = hit.CustomData();
    const auto* type = tags.Get<DamageType>();
    const bool isBlow = !tags.Has<TickDamageType>() && !tags.Has<ThornsTag>() && !(type && type->IsDamageOverTime());
    if (!hit.Owner || hit.Owner == &Object() || !isBlow) return;
    if (tags.Has<AttackBlockedEventTag>() || tags.Has<ProjectileBlockedEventTag>())
      OnBlocked();
    else if (hit.Damage > 0)
      OnHitTaken(hit.Owner);
  }
  void OnBlocked() {
    if (Time::Now() < _nextGateAt) return;
    _nextGateAt = Time::Now() + Data().GateCooldown;
    if (_gates < Data().MaxGates)
      SetGates(_gates + 1);
    else
      ThebesStands();
  }
  void OnHitTaken(Ref<SceneObject> attacker) {
    if (_woundedBy.Contains(attacker)) return;
    _woundedBy.Remember(attacker, true);
    SetGates(_gates - Data().GatesOpenedByHit);
  }

  void ThebesStands() {
    SetGates(0);
    Player().Health()->HealPercents(Data().HealShare);
    DamagePopup::SpawnWord(Player().Health(), {MechanicWords::Table, UM_SacredBand_SevenGates::PopupKey},
                           Data().PopupColor);
    Push(EnemiesInRange(), Tf().Position()).Detach();
    MinotaurMechanicFx::PlaySfx(Data().WaveSfx, Tf().Position());
    MinotaurMechanicFx::SpawnVfx(Data().HealVfx, &Player().CoinsAttractPoint(), 0);
    MinotaurMechanicFx::SpawnVfx(Data().WaveVfx, {Tf().Position()}, Data().WaveVfxLifetime);
  }
  std::vector<Ref<AI>> EnemiesInRange() const {
    std::vector<Ref<AI>> enemies;
    for (const Ref<AI>& enemy : AI::Instances())
      if (EnemyClass::IsFoe(enemy) && enemy->Health()->IsAlive() && !enemy->IsBoss() &&
          Distance(enemy->Tf().Position(), Tf().Position()) <= Data().WaveRadius)
        enemies.push_back(enemy);
    return enemies;
  }
  Task<> Push(std::vector<Ref<AI>> enemies, Vec3 middle) {
    const PushWave wave{Data().PushDistance, Data().PushDuration};
    for (double elapsed = 0; elapsed < wave.Seconds; elapsed += Time::Delta()) {
      for (const Ref<AI>& enemy : enemies)
        if (const auto body = enemy ? enemy->Controller() : nullptr)
          wave.Push(*body, Flat(enemy->Tf().Position() - middle));
      co_await Wait::NextFrame(this);
    }
  }

  int _gates = 0;
  double _nextGateAt = 0;
  SwingGuard<> _woundedBy;  // a blow with two kinds of damage counts as one hit
};
}  // namespace
REGISTER_TYPE(UM_SacredBand_SevenGates);
