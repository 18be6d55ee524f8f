// Commands that apply a status to the hero or an enemy, and print those that they have.
#include "engine/render/renderer.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/combat/statuses/elemental_compatible_implementation.hpp"
#include "game/combat/statuses/skin_effects.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"

namespace {
// Finds a body by name and starts or lists the statuses on it. BodyCalled turns "hero", "target"
// or the name of something with Health into an object, and throws if there is none, so its callers
// needn't test for null. StatusesOn then collects the elemental statuses that this body can carry,
// whether active or not. ApplyStatus picks one of them by its damage type, and ListStatuses names
// the active ones along with the body's other states.
SceneObject& BodyCalled(const std::string& name) {
  if (name == "hero") return RemoteHero::RequireHero().Object();
  if (name == "target") {
    const Ref<Health> target = RemoteHero::RequireHero().TargetFinder().CurrentTarget();
    if (!target) throw std::invalid_argument("the hero has no target");
    return target->Object();
  }
  const auto found = Finding::All<Health>(name);
  if (found.empty()) throw std::invalid_argument("nothing with hit points is called '" + name + "'");
  return found.front()->Object();
}

// Looks for one provider per kind, in the order of the template arguments, and skips the kinds
// that the body lacks.
template <class... Kinds> std::vector<Ref<ElementalDotBase>> StatusesOfKinds(const SceneObject& body) {
  std::vector<Ref<ElementalDotBase>> all;
  auto add = [&](auto carrier) {
    if (carrier) all.emplace_back(As<ElementalDotBase>(&carrier->Implementation()));
  };
  (add(body.Find<IDotCompatibleProvider<Kinds>>()), ...);
  return all;
}

// Both commands see only the kinds listed here, so a new kind has to be added to this list.
std::vector<Ref<ElementalDotBase>> StatusesOn(const SceneObject& body) {
  return StatusesOfKinds<IFlammable, IElectriciable, IWet, IFreezable, IWindable, IRootable, IPoisonable, IPetrifiable,
                         IStunable, IFatigueable>(body);
}

// The first status whose damage type has this Guid decides: it returns either "started" or
// "refused". The exception is left for a body without such a status.
std::string ApplyStatus(std::string who, std::string element, float seconds, float perSecond) {
  for (const auto status : StatusesOn(BodyCalled(who))) {
    if (status->ImposeDamageType().Guid() != element) continue;
    const auto pool = status->ElementalHpBase();
    // The pool is emptied before the start and restored if the start is refused, so a refusal
    // doesn't leave it at zero. Some statuses have no pool.
    if (pool) pool->SetValue(0);
    // The rate comes before the duration here, the other way round than in this function's own
    // parameters.
    if (status->TryStart(0, perSecond, seconds)) return "started";
    if (pool) pool->Restore();
    return "refused";
  }
  throw std::invalid_argument("it can't take '" + element + "'");
}

std::vector<std::string> ListStatuses(std::string who) {
  const SceneObject& body = BodyCalled(who);
  // Each of these three may be missing on a body, so each is tested before use below.
  const auto character = body.Find<CharacterBase>();
  const auto thing = body.Find<ElementalCompatibleImplementation>();
  const auto skin = SkinEffects::TryGetSkin(body);

  std::vector<std::string> words;
  for (const auto status : StatusesOn(body))
    if (status->IsActive()) words.emplace_back(status->ImposeDamageType().Guid());
  // Either source can report the freezing, but the word is added once. It can stand beside the
  // active statuses from the loop above.
  if ((character && character->IsFrozen()) || (thing && thing->IsFrozen())) words.emplace_back("frozen");
  if (character && character->IsRooted()) words.emplace_back("rooted");
  if (skin && skin->Covering()) words.push_back("in " + skin->Covering()->AssetName());
  // Gives the caller a word to print even if nothing was found.
  if (words.empty()) words.emplace_back("none");
  return words;
}
}  // namespace

DEBUG_COMMAND(&ApplyStatus,
              {.Prefix = "status",
               .Name = "apply",
               .Description = "Start a status without build-up on <who>: hero, target or a name. <element>: Fire, "
                              "Electro, Water, Cold, Air, Earth, Poison, Petrification, Stun, Fatigue",
               .Options = {{"who"}, {"element"}, {"seconds", "5"}, {"per-second", "2"}}});
DEBUG_COMMAND(&ListStatuses, {.Prefix = "status",
                              .Name = "of",
                              .Description = "Print the statuses of <who>, and what covers his skin",
                              .Options = {{"who", "hero"}}});
