/*
 * Casts the skills that summon allies and keeps track of those allies. Cast checks the limit,
 * plays the animation and, at its "Shoot" event, reports the success and calls SummonSuccess,
 * where the derived skill calls SummonAt. SummonAt spawns the ally and passes his Health to Adopt,
 * which enters it in the skill's own list and in the one that all skills share. Death takes a
 * summon out of the skill's list, whether he fell, was recalled or was left behind.
 */
#include "game/player/skills/skill_summon_base.hpp"

#include "engine/core/start_up.hpp"
#include "engine/navigation/nav.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"

namespace {
constexpr double FarCheckSeconds = 1, ParticleSeconds = 5;

// Dead summons stay in here until the next Adopt, so the count has to go through IsLiving.
std::vector<Ref<Health>> allAliveSummons;

bool IsLiving(Ref<Health> summon) { return summon && summon->IsAlive(); }

// Takes the list by value, because it runs on for a frame per summon after the caller has
// returned. A summon may die in the meantime, so each is checked just before his turn.
Task<> KillOneByOne(std::vector<Ref<Health>> summons) {
  for (Ref<Health> summon : summons) {
    if (IsLiving(summon)) summon->Kill();
    co_await Wait::NextFrame();
  }
}
}  // namespace

START_UP(ResetStatics, [] { allAliveSummons.clear(); });

int Skill_SummonBase::TotalAliveSummons() { return int(std::ranges::count_if(allAliveSummons, &IsLiving)); }

int Skill_SummonBase::LivingCount() const { return int(std::ranges::count_if(_aliveSummons, &IsLiving)); }

void Skill_SummonBase::OnCreated() {
  PlayerSkillBase::OnCreated();
  LoadEffects().Detach();
}

Task<> Skill_SummonBase::LoadEffects() {
  _sfx = co_await Assets::Load<AudioEffect>("AudioEffect-cast-summon").ReleaseWith(Object()).Wait();
  _particles = co_await Assets::Load<Template>("SummonFromUnderground-Particles").ReleaseWith(Object()).Wait();
}

void Skill_SummonBase::OnEnabled() {
  // OnDisabled cancels this source, so that enabling the skill again doesn't leave two checks
  // running.
  _farCheck = CancelSource::Linked(this);
  KillThoseLeftBehind(_farCheck).Detach();
}

// The killing isn't tied to this component and goes on after the skill is gone.
void Skill_SummonBase::OnDestroyed() { KillOneByOne(std::exchange(_aliveSummons, {})).Detach(); }

Task<> Skill_SummonBase::Cast(SceneObject& owner, Callback<void()> onSuccess) {
  if (LivingCount() >= MaxCount()) {
    Refuse(LocString("Master", "Max summoned count reached"));
    co_return;
  }
  if (!ValidateInternal(owner)) co_return;

  const auto transition = owner.Find<Player>()->Animator()->PlayLocked("Summon");
  if (!transition->EntranceSuccess()) co_return;
  SoundManager::PlaySfx2D(Ref<AudioEffect>(_sfx));
  // Ends without payment if the animation breaks off before "Shoot", or if the skill has left its
  // slot by then.
  if (!co_await transition->WaitForEvent("Shoot") || !Alive()) co_return;
  onSuccess();
  SummonSuccess();
}

Task<Ref<SceneObject>> Skill_SummonBase::SummonAt(Vec3 target, Any customData) {
  const Vec3 position = GroundNear(target, Tf().Position());
  PlaySummonParticles(position);

  SceneObject& point = Scenes::Active().Create("spawn point");
  point.Tf().SetPose(position, Quat::Look(Tf().Forward()));
  auto& spawner = point.Add<AsyncObjectSpawner>();
  spawner.TemplateAddress = SummonTemplateAddress();
  spawner.InstantiateInAwake = true;
  spawner.UseCache = false;  // nothing needs to know later that the summon was killed
  spawner.Overrides.Set({.Name = "faction", .PlainObject = Faction::Humans});
  for (const char* flag : {"summoned", "skeleton-appear-from-ground", "_showHpBarOnDamage"})
    spawner.Overrides.Set({.Name = flag});
  // Comes last, so that a derived skill can change any of the settings above.
  InitializeSpawnerInternal(spawner, customData);

  const Ref<SceneObject> summon = co_await spawner.WhenCompleted();
  if (!summon) co_return nullptr;
  if (const auto finder = summon->Find<TargetFinder>()) finder->SetTarget(nullptr);
  if (const auto health = summon->Find<Health>()) Adopt(*health);
  co_return summon;
}

void Skill_SummonBase::Adopt(Health& summon) {
  if (!Alive()) {  // the skill has left its slot while the summon was being spawned
    summon.Kill();
    return;
  }
  // The only place where dead summons leave the shared list during play.
  std::erase_if(allAliveSummons, std::not_fn(&IsLiving));
  allAliveSummons.push_back(&summon);
  _aliveSummons.push_back(&summon);
  summon.Death.Add(this,
                   [this](const DamageTakenEventArgs& death) { std::erase(_aliveSummons, death.Sender.As<Health>()); });
}

Task<> Skill_SummonBase::KillThoseLeftBehind(CancelToken token) {
  for (;;) {
    co_await Wait::Seconds(FarCheckSeconds, token);
    std::erase(_aliveSummons, nullptr);
    if (!KillsFarSummons()) continue;
    // Runs over a copy, because a death makes the handler from Adopt erase from _aliveSummons. A
    // summon at exactly 25 metres lives on, and one beyond that dies at the next check, up to a
    // second later.
    for (Ref<Health> summon : std::vector(_aliveSummons))
      if (summon && Distance(summon->Tf().Position(), Tf().Position()) > FarDistance) summon->Kill();
  }
}

void Skill_SummonBase::RecallAll() {
  for (Ref<Health> summon : std::vector(_aliveSummons))
    if (IsLiving(summon)) summon->Kill();
  OnRecalled();
}

std::optional<LocString> Skill_SummonBase::TakeRecallHint() {
  if (RecallHintShown()) return std::nullopt;
  RecallHintShown() = true;
  return LocString("Mastery", RecallHintKey());
}

Vec3 Skill_SummonBase::GroundNear(Vec3 position, Vec3 hero) {
  if (const auto ground = Nav::Nearest(position, GroundSearchRadius)) return *ground;
  // If there is no ground within 3 metres of the target, the summon appears near the hero, and if
  // there is none there either, at the hero's own position.
  return Nav::Nearest(hero, GroundSearchRadius).value_or(hero);
}

void Skill_SummonBase::PlaySummonParticles(Vec3 position) const {
  // The particles load in the background, so an early summon may appear without them.
  if (_particles) Clone(_particles->Root(), Place::At(position)).Destroy(ParticleSeconds);
}
