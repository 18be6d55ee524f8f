// Components that hide their object, such as a cover or a notice, once the network or the trusted clock is there.
#include "engine/data/types.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/server_time.hpp"

// Deactivates its object once there is a network. It doesn't reappear until other code activates the object again.
class InternetReachabilityUIBlocker : public Component {
 public:
  void OnEnabled() override { _nextCheck = 0; }
  void OnFrame() override {
    const double now = Time::Now(Clock::Real);
    if (now < _nextCheck) return;
    _nextCheck = now + 1;
    Object().SetActive(Facade::Host->Network.Now() == Reachability::None);
  }

 private:
  double _nextCheck = 0;
};
REGISTER_TYPE(InternetReachabilityUIBlocker);

class SyncTimeUIBlocker : public Component {
 public:
  void OnCreated() override {
    Facade::ServerDateTimeProvider->DateTimeSynchronized.Add(this,
                                                             [this](bool success) { Object().SetActive(!success); });
  }
  void OnEnabled() override { Object().SetActive(!Facade::ServerDateTimeProvider->IsDateTimeSynchronized()); }
};
REGISTER_TYPE(SyncTimeUIBlocker);
