#include "game/masteries/rogue/rogue_mastery_data.hpp"

REGISTER_TYPE(RogueMasteryData);

void RogueMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("backstab", Backstab);
  f("knifeThrow", KnifeThrow);
  f("coupDeGrace", CoupDeGrace);
  f("answerFromTheShadow", AnswerFromTheShadow);
  f("crouch", Crouch);
  f("silentKill", SilentKill);
}
