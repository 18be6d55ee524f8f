// How the statistics name enemies and bosses.
#pragma once
#include <string_view>

class AI;
class BossRewards;

namespace EnemyKinds {
std::string_view EnemyFamily(const AI& enemy);  // "skeleton", whatever weapon it carries; "other" for the rest
std::string_view BossId(const BossRewards& boss);
}  // namespace EnemyKinds
