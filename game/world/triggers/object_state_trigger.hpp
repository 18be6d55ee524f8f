// Sets a flag when the hero comes here. Objects with the same GUID share it (see SavedFlag), and enemies can wait for
// it (see TargetFinder::WaitForState). It is saved only if "persistent" is true.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/core/observable_property.hpp"

class GenericPlayerTrigger;

class ObjectStateTrigger : public Component {
 public:
  ObservableProperty<bool>& State() const;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<GenericPlayerTrigger> _trigger;
  Guid _guid;
  bool _persistent = false;
};
