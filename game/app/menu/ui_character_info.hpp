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
  // With a model, the card follows its sphere on the screen. It takes the place of what was bound before.
  // The callback comes when the player wants to delete him.
  void Initialize(CharacterStorage& character, Ref<SceneObject> characterInstance = nullptr,
                  Callback<void()> onDeletionWanted = nullptr);
  void Forget();  // the hero, who is being deleted: the card is hidden until it gets another

  bool TryCloseOptions();  // false if they aren't open

  // Where the focus goes from a hero who can be chosen. His options lie above him.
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
  Ref<UiButton> _manage, _delete;  // the card in the question has none

  Ref<CharacterStorage> _character;
  Ref<SphereCollider> _characterCollider;
  Callback<void()> _onDeletionWanted;
  std::vector<Subscription> _bindings;
};
