// Downloads the packs that the store delivers, shows the progress, and destroys its object at the end.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiSlider;
class UiText;
struct AssetPacksProgressReport;

class AssetPacksLoadingProgressReporter : public Component {
 public:
  Task<> LoadAllAssetPacksAsync();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnProgress(const AssetPacksProgressReport& report);
  void Show(float value, float most, std::string text);

  Ref<UILocalizedLabel> _status;
  Ref<UiText> _progress;
  Ref<UiSlider> _slider;
};
