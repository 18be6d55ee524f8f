// The base class for showing the level of the hero or of an item: a caption, a bar, and a star for each ascension.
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
  Task<> ShowInDevTooltip();  // says that there is no further ascension yet

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  explicit ExperienceView(int ascensions) : _ascensions(ascensions) {}

  void Follow(ExperienceLevel& level);  // replaces the last one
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

  const int _ascensions;  // how many there are
  Ref<ExperienceLevel> _experienceLevel;
  Subscription _experienceWatch, _ascensionWatch;
  std::string _expText;
};
