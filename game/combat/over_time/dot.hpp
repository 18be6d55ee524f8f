// Damage over time: a status that hurts once when it is applied and in ticks while it lasts.
#pragma once
#include "engine/core/table.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/over_time/tick_timer.hpp"
#include "game/core/source_key.hpp"

// What a start does while the effect runs.
enum class DotMultipleActivationType : uint8_t {
  Ignore,       // it is refused
  MaxDuration,  // the lifetime begins again with the new duration,
  NewDuration,  // and so it does here
  AddDuration,  // it begins again with the old and the new duration together
};

// It deals no damage itself: listeners of `DamageTick` do. Its carrier keeps one of a kind and starts it again and
// again.
class ADot : public Entity {
 public:
  struct TickArgs {
    Ref<ADot> Sender;
    float Damage;
    ::TickDamageType TickDamageType;
  };
  struct StartArgs {
    float Duration;
  };
  struct EndArgs {
    Ref<ADot> Sender;
    bool IsCancelled = false;
  };
  struct ValidationArgs {
    float CallerDuration, OriginImposeDamage, OriginDps;
    float TargetDuration;  // what a running effect will be given
    bool CanStart;
  };

  explicit ADot(DotMultipleActivationType activationType, const Entity* whole = nullptr)
      : Entity(whole), _activationType(activationType) {}
  virtual std::string_view DotTypeGuid() const = 0;  // that of its DamageType

  Event<ValidationArgs&> Validate;   // may refuse or force a start
  Event<StartArgs> Starts, Updated;  // the second for a start while it runs
  Event<const TickArgs&> DamageTick;
  Event<const EndArgs&> Ends;

  float DamagePerSecond = 0;  // the highest of all its starts so far
  float ImposeDamage = 0;
  float TickRate = 1;  // seconds between ticks
  Callback<float()> TimeScaler;
  Table<SourceKey, std::monostate> Immunities;  // while anybody is in here, nothing starts

  bool TryStart(float imposeDamage, float damagePerSecond, float duration);
  void Stop();
  virtual void Dispose() { Stop(); }
  Task<> WaitForDeactivation();

  bool IsActive() const { return _timer && _timer->IsAlive(); }
  float Duration() const { return _timer ? _timer->Duration : 0; }
  float ElapsedDuration() const { return _timer ? float(_timer->ElapsedDuration) : 0; }
  float RemainingDuration() const { return _timer ? _timer->RemainingDuration() : 0; }
  const Ptr<TickTimer>& Timer() const { return _timer; }

  IDamager* Damager() const { return _damager.As<IDamager>(); }
  void SetDamager(IDamager* damager);  // held if it is a Shared; also settles the cause
  const DamageCause& Cause() const { return _cause; }

 private:
  void Begin(float duration);

  DotMultipleActivationType _activationType;
  Ptr<TickTimer> _timer;
  Any _damager;
  DamageCause _cause;
};

using IDotCompatible = ADot;

// Who carries an effect of a kind (elemental_kinds.hpp). The argument only tells the kinds of one carrier apart:
// `if (auto carrier = target.Find<IDotCompatibleProvider<IFlammable>>()) carrier->Implementation().TryStart(…)`.
template <class Kind> class IDotCompatibleProvider {
 public:
  virtual ~IDotCompatibleProvider() = default;
  virtual ADot& Implementation(Kind = {}) = 0;
};
