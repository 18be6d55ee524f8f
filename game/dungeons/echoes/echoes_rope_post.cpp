#include "game/dungeons/echoes/echoes_rope_post.hpp"

#include "game/dungeons/echoes/hero_struck.hpp"

REGISTER_TYPE(EchoesRopePost);

void EchoesRopePost::OnCreated() {
  EchoesWinder::OnCreated();
  if (_hitbox) ListenToHeroStrikes(*_hitbox, {this, &EchoesRopePost::Pull});
}

void EchoesRopePost::Pull() {
  if (!Armed()) return;
  SetArmed(false);
  Pulled.RaiseLogged(*this);
}

void EchoesRopePost::ShowProgress(float progress) { EchoesWinder::ShowProgress(progress < 1 ? progress : 0); }

LocString EchoesRopePost::Name() const { return {"Master", Armed() ? _pullKey : ::Name("Dungeon Winch Wind")}; }

void EchoesRopePost::Interact(IInteraction&, PlayerInteractor&) {
  if (Armed())
    Pull();
  else if (_windable)
    WindPressed.RaiseLogged(*this);
}

void EchoesRopePost::Describe(Fields& f) {
  EchoesWinder::Describe(f);
  f("hitbox", _hitbox);
  f("pullKey", _pullKey);
}
