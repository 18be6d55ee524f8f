// Calls objects at regular intervals, instead of in every frame.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class IUpdate {
 public:
  virtual ~IUpdate() = default;
  virtual float TickRate() const = 0;  // seconds between two calls
  virtual void OnUpdate() = 0;
};

// Register in OnEnabled and unregister in OnDisabled. The first call comes at a random moment of the first period,
// which spreads the work over frames. Nothing is called while the game is paused.
class UpdateManager : public Component {
 public:
  static void Register(Ref<IUpdate> update);
  static void Unregister(Ref<IUpdate> update);

  void OnFrame() override;

 private:
  friend struct UpdateManagerReset;
  struct Data {
    double TickAt;
    Ref<IUpdate> Update;
  };
  static Ref<UpdateManager> _instance;
  static std::vector<Data> _updates;
};
