// Describes a node of a mastery tree: what it gives now and at the next level, and the button that learns it.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class KorvaneWindow;
class MasterySkillData;
class UILocalizedLabel;
class UiButton;
class UiScroll;
class Window_Mastery;

class Window_Mastery_InfoPanel : public Component {
 public:
  void Present(Window_Mastery& window, MasterySkillData& skill);
  void Hide() { Leave().Detach(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  enum class Offer { Upgrade, MaxLevel, Unavailable, NoAscensionAccess };

  void Reinitialize();
  void AddEntry(const UILocalizedLabel& model, const LocString& text);
  void AddDetails(Name heading, const std::vector<LocString>& lines);
  Offer OfferOf(const MasterySkillData& skill) const;
  LocString WhatTreeNeeds() const;
  void TempValueChanged();
  void Upgrade();
  Task<> Leave();

  Ref<KorvaneWindow> _window;
  Ref<Transform> _content;
  Ref<UiScroll> _scroll;
  Ref<UILocalizedLabel> _title, _freePoints, _ascensionAccessLabel;
  Ref<UiButton> _upgrade;
  Ref<SceneObject> _unavailable, _maxLevel, _noAscensionAccess;
  Ref<UILocalizedLabel> _entry, _heading;  // cloned, like _line, for the texts that the panel lists
  Ref<SceneObject> _line;

  Ref<MasterySkillData> _skill;
  Ref<Window_Mastery> _masteriesWindow;
  bool _isLeaving = false;
};
