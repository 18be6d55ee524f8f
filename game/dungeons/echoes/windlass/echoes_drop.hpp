// How enemies that lay in wait come for the hero: from a perch above him, or out of a crack.
//
//   const Vec3 landing = EchoesDrop::LandingBesideHero(perch, i);
//   co_await EchoesDrop::ComeOut(std::move(held), landing, EchoesEntrance::DropFromPerch);
#pragma once
#include "engine/core/task.hpp"
#include "game/dungeons/spawns/held_enemy.hpp"

enum class EchoesEntrance : uint8_t { DropFromPerch, SlideFromCrack };

struct EchoesJump {  // from a perch
  float Height = 1.2f;
  double Seconds = 0.6;
};

namespace EchoesDrop {
Vec3 LandingBesideHero(Vec3 from, int index);  // on the ground; a different place for each index

// The place where the enemy lands becomes its home (see EnemyLeash).
Task<> ComeOut(HeldEnemy held, Vec3 landing, EchoesEntrance entrance, EchoesJump jump = {});
}  // namespace EchoesDrop
