#include "game/dungeons/echoes/echoes_winch.hpp"

REGISTER_TYPE(EchoesWinch);

void EchoesWinch::Interact(IInteraction&, PlayerInteractor&) {
  if (Armed()) Pressed.RaiseLogged(*this);
}

void EchoesWinch::ShowReal(bool real) {
  if (_ropeTaut) _ropeTaut->SetActive(real);
  if (_ropeCut) _ropeCut->SetActive(!real);
}

void EchoesWinch::ShowLocked(bool locked) {
  if (_locked) _locked->SetActive(locked);
}

void EchoesWinch::Describe(Fields& f) {
  EchoesWinder::Describe(f);
  f("ropeTaut", _ropeTaut);
  f("ropeCut", _ropeCut);
  f("locked", _locked);
}
