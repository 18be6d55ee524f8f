// The model of a piece of equipment, turning above its reflection. Its look is the preset "equipment-stand".
#pragma once
#include "engine/scene/component.hpp"

class EquipmentData;
class ModelPreview;
class Template;
class UiRawImage;
class UiRect;

class EquipmentStand : public Component {
 public:
  Task<> Show(Ref<EquipmentData> equipment);

  void OnCreated() override;
  void OnEnabled() override { UseCamera(true); }
  void OnDisabled() override { UseCamera(false); }
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  void UseCamera(bool isSeen);

  Ref<UiRawImage> _previewImage, _previewImageMirrored;
  Ref<UiRect> _mirroredTexture;
  Ptr<Template> _stageTemplate;

  Ref<ModelPreview> _stage;
  bool _isLoading = false;
};
