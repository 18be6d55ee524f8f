#include "game/ui/kit/loading/screen_fader.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"

REGISTER_TYPE(ScreenSpaceCanvasScreenFader);

void ScreenSpaceCanvasScreenFader::Initialize() {
  Find<UiCanvas>()->SetMode(CanvasMode::Overlay);
  _canvasGroup = Find<UiGroup>();
  _canvasGroup->SetAlpha(0);
}

Tween ScreenSpaceCanvasScreenFader::Fade(float target) {
  _tween.Kill();
  auto fade = [this](float alpha) { _canvasGroup->SetAlpha(alpha); };
  return _tween = Tweens::Value(this, _canvasGroup->Alpha(), target, _duration, fade);
}
