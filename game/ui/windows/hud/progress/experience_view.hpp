// What the level of the hero and that of an item have in common: a caption, a bar, and a star for each ascension.
#pragma once
#include <string>

#include "engine/scene/component.hpp"

class ExperienceLevel;
class Tooltip;
class UILocalizedLabel;
class UiButton;
class UiImage;

// Every part is optional. Bars are filled images.
class ExperienceView : public Component {
 public:
  Task<> ShowInDevTooltip();  // that there is no further ascension yet

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  explicit ExperienceView(int ascensions) : _ascensions(ascensions) {}

  void Follow(ExperienceLevel& level);  // in place of the one before
  virtual void ShowExperience();
  void ShowPair(int have, int need);
  void ShowAscendButtons(bool ascend, bool preview);
  float ShareOfLevel(int experience) const;
  ExperienceLevel& Shown() const { return *_experienceLevel; }

 private:
  void ShowAscension();
  void Ascend();

  Ref<UILocalizedLabel> _level, _expPercent;
  Ref<UiImage> _slider;
  Ref<Transform> _ascendingStars;
  Ref<UiButton> _ascend, _ascendPreview;
  Ref<Tooltip> _tooltip;

  const int _ascensions;  // that the game has
  Ref<ExperienceLevel> _experienceLevel;
  Subscription _experienceWatch, _ascensionWatch;
  std::string _expText;
};
