/*
 * Names the data fields of a figure's plan; legs and chains refer to Bones by index, so its order
 * matters.
 */
#include "engine/animation/body_plan.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/transform.hpp"

REGISTER_TYPE(BodyPlan);

void BodyPlan::Leg::Describe(Fields& f) {
  f("first", First);
  f("group", Group);
}

void BodyPlan::Chain::Describe(Fields& f) {
  f("name", Id);
  f("first", First);
  f("links", Links);
}

void BodyPlan::Describe(Fields& f) {
  f("bones", Bones);
  f("legs", Legs);
  f("chains", Chains);
}
