// Rules that masteries, skills and mechanics share: whether the hero may act at this moment.
#pragma once

class CharacterAnimator;
class Player;

namespace MasteryTargeting {
bool IsAble(const Player& player);  // alive, and neither frozen, petrified nor stunned
bool IsFree(const CharacterAnimator& animator);
bool CanAct(const Player& player);
bool CanMoveBody(const Player& player);
bool CanMove(const Player& player);
}  // namespace MasteryTargeting
