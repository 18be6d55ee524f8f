// A layer that dims everything below it, until all owners that have called Show have called Hide.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/core/source_key.hpp"

class FadeAnimation;

class DimOverlay : public Component {
 public:
  void Show(SourceKey owner);
  void Hide(SourceKey owner);

  void Describe(Fields& f) override { f("fade", _fade, Fill::Self); }

 private:
  Task<> FadeOut();

  Ref<FadeAnimation> _fade;
  std::vector<SourceKey> _owners;
};
