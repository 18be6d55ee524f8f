#pragma once
#include "engine/scene/scene_object.hpp"

// Glows while it sings.
class EchoesSingingMask : public Component {
 public:
  void Show(bool singing);

  void OnCreated() override { Show(_isSinging); }  // which its owner may have told before
  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> _glow, _signLit;
  bool _isSinging = false;
};
