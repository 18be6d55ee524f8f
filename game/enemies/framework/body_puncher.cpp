#include "game/enemies/framework/body_puncher.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

REGISTER_TYPE(BodyPuncher);

void BodyPuncher::Describe(Fields& f) {
  f("body", _body, Fill::Self);
  f("forceMode", _forceMode);
  f("punchRotationY", _punchRotationY);
  f("punchFrequency", _punchFrequency);
}

void BodyPuncher::OnEnabled() {
  _puncher = CancelSource::Linked(this);
  Punch(_puncher.Token()).Detach();
}

Task<> BodyPuncher::Punch(CancelToken token) {
  for (;;) {
    co_await Wait::Seconds(_punchFrequency.GetRandom(), token);
    _body->AddTorque(_body->Tf().Up() * _punchRotationY.GetRandom(), _forceMode);
  }
}
