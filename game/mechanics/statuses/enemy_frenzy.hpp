// Turns an enemy against its own side. Whoever does so picks the victims, looks for new ones, and must end it.
#pragma once
#include "game/enemies/framework/ai.hpp"

namespace EnemyFrenzy {
bool CanFrenzy(Ref<AI> enemy);
bool IsFrenzied(Ref<AI> enemy);
bool IsVictimFor(const AI& enemy, Ref<AI> other);
bool CanBeStruckBy(const AI& enemy, const AI& other);  // by the layers on which its side strikes
Ref<AI> NearestVictim(Ref<AI> enemy, float radius);

bool Begin(Ref<AI> enemy, Name key, Ref<AI> victim);
bool HasVictim(Ref<AI> enemy, Name key);                 // who still lives
void Retarget(Ref<AI> enemy, Name key, Ref<AI> victim);  // nothing changes if he is none for it
void End(Ref<AI> enemy, Name key);
}  // namespace EnemyFrenzy
