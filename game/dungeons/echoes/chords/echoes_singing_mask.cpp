#include "game/dungeons/echoes/chords/echoes_singing_mask.hpp"

REGISTER_TYPE(EchoesSingingMask);

void EchoesSingingMask::Show(bool singing) {
  _isSinging = singing;
  if (_glow) _glow->SetActive(singing);
  if (_signLit) _signLit->SetActive(singing);
}

void EchoesSingingMask::Describe(Fields& f) {
  f("glow", _glow);
  f("signLit", _signLit);
}
