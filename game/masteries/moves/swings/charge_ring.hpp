// A ring over the hero that fills while he gathers strength for a blow, and flashes once it is full.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/tween/tween.hpp"
#include "engine/ui/ui_image.hpp"

class AudioEffect;

// The ring is on a canvas of its own, a child of the hero's object, so that it is created and destroyed with him.
class ChargeRing : public Component {
 public:
  void Show(float fill, float heldFor);  // does nothing until the button has been held for `_delay` seconds
  void Flash();
  void Hide();

  void OnCreated() override { Hide(); }
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void SetFlashAlpha(float alpha);

  Ref<UiRect> _ring;
  Ref<UiImage> _fill, _flash;
  float _delay = 0.15f, _height = 2.3f;
  float _flashScale = 1.3f, _flashDuration = 0.35f;
  AssetRef<AudioEffect> _fullSound;
  Tween _flashing;
};
