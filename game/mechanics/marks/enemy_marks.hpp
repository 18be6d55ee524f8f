// The marks that one power shows on the enemies near the hero for whom it holds.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/core/function_ref.hpp"
#include "game/mechanics/marks/enemy_mark.hpp"

class Player;

// All marks go with it. Two powers never show the same template on one enemy: the first one does.
class EnemyMarks {
 public:
  using Shown = Table<Ref<AI>, Ref<EnemyMark>>;

  EnemyMarks(Player& player, std::string_view name, Ptr<Template> mark, Color color, Callback<void(AI&)> shownNew = {});
  ~EnemyMarks();
  EnemyMarks(const EnemyMarks&) = delete;

  static inline bool IsPreviewOn = false;  // powers that only light a pip show their marks too

  float ViewRange = 0;  // in metres round the hero; 0: the template's

  // To be called in every frame; it looks round at the template's interval, or at once. `isMarked` is only asked about
  // enemies in range.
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
