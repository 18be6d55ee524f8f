// The card of a hero in the menu: his level, his money, and a menu by which he can be deleted.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class SphereCollider;
class UILocalizedLabel;
class UiButton;
class UiSelectable;
struct CharacterStorage;

class UICharacterInfo : public Component {
 public:
  // Shows this hero instead of the previous one. With `characterInstance`, the card follows the sphere collider of that
  // object on the screen. The callback is called when the player wants to delete the hero.
  void Initialize(CharacterStorage& character, Ref<SceneObject> characterInstance = nullptr,
                  Callback<void()> onDeletionWanted = nullptr);
  void Forget();  // stops following the hero, who is being deleted, and hides the card until Initialize

  bool TryCloseOptions();  // false if they aren't open

  // Sets where the focus moves from this card. Up leads to the card's own buttons.
  void Link(Ref<UiSelectable> left, Ref<UiSelectable> right, Ref<UiSelectable> down);

  void OnCreated() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void Follow();
  void Refresh();
  Task<> ToggleManageOptions();

  Ref<UILocalizedLabel> _level, _gold, _gems;
  Ref<SceneObject> _goldContent, _gemsContent, _manageOptions, _unreadable, _damaged;
  Ref<UiButton> _manage, _delete;  // null on the card in the dialog that confirms a deletion

  Ref<CharacterStorage> _character;
  Ref<SphereCollider> _characterCollider;
  Callback<void()> _onDeletionWanted;
  std::vector<Subscription> _bindings;
};
