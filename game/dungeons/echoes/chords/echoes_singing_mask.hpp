#pragma once
#include "engine/scene/scene_object.hpp"

// A mask that glows while it sings.
class EchoesSingingMask : public Component {
 public:
  void Show(bool singing);

  void OnCreated() override { Show(_isSinging); }  // its owner may have called Show already
  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> _glow, _signLit;
  bool _isSinging = false;
};
