// Opens beside a slot for active skills, and offers those that can go into it.
#pragma once
#include "engine/scene/component.hpp"

class MasteryActiveSkillData;
class UiButton;
class UiImage;
class UiRect;
class UISkillSlot;

class UIMasterySkillsSlotsSelectionPanel : public Component {
 public:
  Event<> Hiding;

  void Show(UISkillSlot& slot);
  void Hide() { Leave().Detach(); }
  bool IsInSelection() const;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OfferSkills(const UISkillSlot& slot);
  void Offer(Ptr<MasteryActiveSkillData> skill);
  void PlaceBeside(const UISkillSlot& slot);
  void Choose(const std::string& guid);
  Task<> ShowIcon(Ref<UiImage> image, Ptr<MasteryActiveSkillData> skill);
  Task<> Enter();
  Task<> Leave();

  Ref<UiButton> _unequipEntry, _equipEntry, _cancel;  // the entries are cloned
  Ref<Transform> _content, _panel;
  Ref<UiRect> _box;
  Ref<SceneObject> _empty;
  Ref<UISkillSlot> _slot;
  bool _isLeaving = false;
};
