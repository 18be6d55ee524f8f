// Commands for the hero's animation clips, a knock-down and the character creator.
#include "game/animation/lazy/lazy_animator_override_controller.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/ui/creator/simple_character_creator.hpp"

namespace {
// Looks the controller up anew on each call and keeps nothing between commands. The commands about
// clips go through here, so they fail with this message if the hero's animator has no such
// controller.
LazyAnimatorOverrideController& HeroClips() {
  const auto lazy = LazyAnimatorOverrideController::Of(RemoteHero::RequireHero().Animator()->Animator());
  if (!lazy) throw std::logic_error("this hero has all his clips from the start");
  return *lazy;
}

// Keeps the order in which the controller lists its labels. The list is empty, and no error, if
// none of them is loaded yet.
std::vector<std::string> ListLoadedLabels() {
  std::vector<std::string> loaded;
  for (const Name label : HeroClips().Labels())
    if (HeroClips().IsLabelLoaded(label)) loaded.emplace_back(label.Text());
  return loaded;
}

// Asks about a single state, where ListLoadedLabels asks about whole labels.
bool IsStateLoaded(std::string state) { return HeroClips().IsLoaded(Name(state)); }

void KnockHeroDown() { RemoteHero::RequireHero().Mover().KnockDown(); }

// Passes on the streamer's own task, so whoever awaits it waits for the streamer directly.
Task<> OpenCreator() { return WorldStreamer::LeaveFor("CharacterCreator"); }

// Describes what the model's renderers and animator really show, not what the creator has set.
std::string DescribeCreatorModel() {
  // If several creators are found, the first one is described.
  const auto creators = Scenes::FindAll<SimpleCharacterCreator>();
  if (creators.empty()) throw std::logic_error("the creator isn't open");
  const SceneObject& model = creators.front()->Model().Object();
  const Animator& animator = *model.Find<Animator>();
  // During a transition this names the state that is coming, not the one being left. Only layer 0
  // is looked at.
  const Name state = animator.InTransition(0) ? animator.Next(0).ShortName : animator.Current(0).ShortName;
  // A disabled animator can still report a state, so Enabled decides whether anything is said to
  // play. The text grows to the form "Model plays Idle; Body Skin Cloth; Sword Steel", with each
  // renderer followed by its materials.
  std::string text = fmt::format("{} plays {}", model.Name, animator.Enabled() ? state.Text() : "nothing");
  for (const auto renderer : model.FindAllBelow<Renderer>()) {
    text += fmt::format("; {}", renderer->Object().Name);
    for (const auto& material : renderer->Materials()) text += " " + material->AssetName();
  }
  return text;
}
}  // namespace

DEBUG_COMMAND(&ListLoadedLabels, {.Prefix = "hero",
                                  .Name = "animation-labels",
                                  .Description = "Print the labels of which he has all clips"});
DEBUG_COMMAND(&IsStateLoaded, {.Prefix = "hero",
                               .Name = "has-clip",
                               .Description = "Print whether the clip of a <state> has been loaded",
                               .Options = {{"state"}}});
DEBUG_COMMAND(&KnockHeroDown, {.Prefix = "hero", .Name = "knock-down", .Description = "Throw him on his back"});
DEBUG_COMMAND(&OpenCreator, {.Prefix = "creator", .Name = "open", .Description = "Go to the character creator"});
DEBUG_COMMAND(&DescribeCreatorModel,
              {.Prefix = "creator", .Name = "model", .Description = "Print what its model plays, wears and holds"});
