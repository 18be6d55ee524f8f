// A row of the skeletons' window: one slot, the kinds that may rise into it, and the skeleton that is there now.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/masteries/spirit/spirit_summon_nodes.hpp"

class UILocalizedLabel;
class UiButton;
class UiGroup;
class UiImage;
class UiRect;

// A kind that may be chosen for the slot.
class Window_SkeletonSlots_Tile : public Component {
 public:
  UiButton& Button() const { return *_button; }
  SummonedSkeletonType Type() const { return _type; }
  bool IsSelected() const;
  void Set(bool isSelected, bool isLocked);
  void SetNext(bool isNext);  // chosen, while a skeleton of another kind is still in the slot

  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiGroup> _canvasGroup;
  SummonedSkeletonType _type = SummonedSkeletonType::Melee;
  Ref<SceneObject> _selected, _lock, _next;
  float _lockedAlpha = 0.37f;
};

// Shows the skeleton that is in the slot now.
class Window_SkeletonSlots_Portrait : public Component {
 public:
  void ShowEmpty();
  void ShowFromCorpse(Ptr<Sprite> type);
  void ShowWithoutCorpse(Ptr<Sprite> type, float timeLeft, float lifetime);

  void Describe(Fields& f) override;

 private:
  void ShowFace(Ptr<Sprite> type, float lift);

  Ref<SceneObject> _empty, _fromCorpse, _withoutCorpse;
  Ref<UiRect> _face;
  Ref<UiImage> _type, _timeRing;
  Ref<UILocalizedLabel> _timeLeft;
  float _withoutCorpseLift = 13;
  int _shownSeconds = -1;
};

class Window_SkeletonSlots_Row : public Component {
 public:
  const std::vector<Ref<Window_SkeletonSlots_Tile>>& Tiles() const { return _tiles; }
  UiButton& Badge() const { return *_badge; }
  UiButton& LockedField() const { return *_locked; }
  bool IsOpen() const;
  const LocString& LockedHint() const;

  void SetNumber(int number, bool special);
  void SetBadge(LocString text);
  void ShowOpen(SummonedSkeletonType selected, FunctionRef<bool(SummonedSkeletonType)> isLearned, bool corpseOrHealth);
  void ShowLocked(LocString hint);

  void ShowEmpty();
  void ShowFromCorpse(SummonedSkeletonType type, Ptr<Sprite> icon);
  void ShowWithoutCorpse(SummonedSkeletonType type, Ptr<Sprite> icon, float timeLeft, float lifetime);

  void Describe(Fields& f) override;

 private:
  void ShowPart(bool open);
  void MarkNext(std::optional<SummonedSkeletonType> standing);

  Ref<UILocalizedLabel> _label, _badgeLabel, _lockedHint;
  Color _openColor = Color::White, _lockedColor{0.435f, 0.408f, 0.502f, 1};
  Ref<SceneObject> _corpseOrHealth, _open, _lockedHeart;
  Ref<UiButton> _badge, _locked;
  std::vector<Ref<Window_SkeletonSlots_Tile>> _tiles;
  Ref<Window_SkeletonSlots_Portrait> _portrait;
};
