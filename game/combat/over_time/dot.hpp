// Damage over time: a status that hurts once when it is applied and in ticks while it lasts.
#pragma once
#include "engine/core/table.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/over_time/tick_timer.hpp"
#include "game/core/source_key.hpp"

// What happens if an effect is started again while it runs.
enum class DotMultipleActivationType : uint8_t {
  Ignore,       // the new start is refused
  MaxDuration,  // its time begins again, with the new duration
  NewDuration,  // the same as MaxDuration
  AddDuration,  // its time begins again, with the sum of the old and the new duration
};

// The effect deals no damage itself: listeners of `DamageTick` do. Its carrier has one object for each kind of effect,
// and reuses it for each start.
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
    float TargetDuration;  // the duration that a running effect will get
    bool CanStart;
  };

  explicit ADot(DotMultipleActivationType activationType, const Entity* whole = nullptr)
      : Entity(whole), _activationType(activationType) {}
  virtual std::string_view DotTypeGuid() const = 0;  // the GUID of its DamageType

  Event<ValidationArgs&> Validate;   // may refuse or force a start
  Event<StartArgs> Starts, Updated;  // Updated: it was started again, with a duration, while it ran
  Event<const TickArgs&> DamageTick;
  Event<const EndArgs&> Ends;

  float DamagePerSecond = 0;  // the highest of all starts so far that had a duration
  float ImposeDamage = 0;
  float TickRate = 1;  // seconds between ticks
  Callback<float()> TimeScaler;
  Table<SourceKey, std::monostate> Immunities;  // while this isn't empty, the effect can't start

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
  void SetDamager(IDamager* damager);  // keeps a Shared damager alive; also sets Cause()
  const DamageCause& Cause() const { return _cause; }

 private:
  void Begin(float duration);

  DotMultipleActivationType _activationType;
  Ptr<TickTimer> _timer;
  Any _damager;
  DamageCause _cause;
};

using IDotCompatible = ADot;

// Implemented by objects that can have an effect of this kind (elemental_kinds.hpp). An object can have several kinds:
// the argument of Implementation only selects the overload.
// `if (auto carrier = target.Find<IDotCompatibleProvider<IFlammable>>()) carrier->Implementation().TryStart(…)`.
template <class Kind> class IDotCompatibleProvider {
 public:
  virtual ~IDotCompatibleProvider() = default;
  virtual ADot& Implementation(Kind = {}) = 0;
};
