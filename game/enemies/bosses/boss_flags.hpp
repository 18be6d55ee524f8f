// What the hero's save keeps of one boss: whether the boss has come out (Arrived for hydras, Appeared for most
// others), and whether it was killed.
#pragma once
#include "engine/core/guid.hpp"
#include "game/save/schema/world/object_states.hpp"

class Fields;

// A member of the component that stages the fight: `BossFlags _saved;` and `_saved.Describe(f)`, which reads "guid".
//
//   if (_saved.Killed()) return RemoveBoss();
//   _saved.Appeared() = true;
class BossFlags {
 public:
  BossFlags() = default;
  explicit BossFlags(const Guid& boss) : _boss(boss) {}

  ObservableProperty<bool>& Appeared() const { return Flag("appeared"); }
  ObservableProperty<bool>& Arrived() const { return Flag("arrived"); }
  ObservableProperty<bool>& Killed() const { return Flag("killed"); }
  const Guid& Boss() const { return _boss; }

  void Describe(Fields& f);

 private:
  ObservableProperty<bool>& Flag(std::string_view event) const;

  Guid _boss;
};
