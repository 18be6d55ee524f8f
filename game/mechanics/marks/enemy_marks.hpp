// The marks that one power shows on enemies near the hero to which the power applies.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/core/function_ref.hpp"
#include "game/mechanics/marks/enemy_mark.hpp"

class Player;

// The marks are destroyed with this object. If several powers with the same template apply to an enemy, only one of
// them marks it.
class EnemyMarks {
 public:
  using Shown = Table<Ref<AI>, Ref<EnemyMark>>;

  EnemyMarks(Player& player, std::string_view name, Ptr<Template> mark, Color color, Callback<void(AI&)> shownNew = {});
  ~EnemyMarks();
  EnemyMarks(const EnemyMarks&) = delete;

  static inline bool IsPreviewOn = false;  // for developers: even powers that only light a pip on the HUD mark enemies

  float ViewRange = 0;  // in metres round the hero; 0: the template's

  // To be called in every frame: it checks the enemies at the template's interval, or with `force` at once. `isMarked`
  // is only called for enemies in range.
  void Refresh(FunctionRef<bool(AI&)> isMarked, bool force = false);

  void Set(Ref<AI> enemy, bool isShown);
  void Flash(Ref<AI> enemy);
  void HideAll();
  bool IsShown(Ref<AI> enemy) const { return _shown.Has(enemy); }
  const Shown& Marked() const { return _shown; }

 private:
  bool IsElsewhere(Ref<AI> enemy) const;
  const EnemyMark& Look() const { return *_template->Get<EnemyMark>(); }

  Ref<Player> _player;
  Ptr<Template> _template;
  Color _color;
  Callback<void(AI&)> _shownNew;
  Ref<SceneObject> _root;
  Shown _shown;
  std::vector<Ref<EnemyMark>> _pool;
  double _nextRefresh = 0;
};
