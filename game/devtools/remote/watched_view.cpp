// What a player sees of a fight, measured in every frame: whether a boss is completely in the picture, whether
// something of the HUD covers the hero, and how fast the camera moves.
#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/settling.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/hud_place.hpp"

namespace {
// Note runs at each update of a camera brain and adds to the public tallies, which the commands
// further down print at any time without resetting them.
class WatchedView : public Component {
 public:
  struct Share {
    int Part = 0, Whole = 0;
    void Count(bool isPart) {
      ++Whole;
      Part += isPart;
    }
    // Tells 0 % while nothing has been counted, instead of dividing by zero. 3 of 8 gives 37.5 %.
    std::string Told() const { return fmt::format("{:.1f} % of {} frames", Whole ? 100. * Part / Whole : 0, Whole); }
  };
  Share BossCutOff, HeroCovered;
  float Fastest = 0;                        // speed of the camera, in metres per frame
  // Starts as an empty box, so the first place alone decides its corners.
  Bounds HeroesPlaces = Bounds::Nothing();  // as fractions of the picture

  void OnCreated() override { CameraBrain::Updated.Add(this, &WatchedView::Note); }
  void Film(std::string pictures, float seconds) {
    _pictures = std::move(pictures);
    _picturesEvery = seconds;
  }

 private:
  void Note(CameraBrain& brain);
  void NoteMove(Vec3 eye);
  void NoteBosses(const Camera& camera, Vec3 hero);
  void TakePicture();

  // Empty before the first measured frame and after a loading screen, so that no move is measured
  // across such a gap.
  std::optional<Vec3> _eye;
  uint64_t _warpedAt = 0;
  Ref<Player> _hero;
  std::string _pictures;
  float _picturesEvery = 0;
  double _nextPictureAt = 0;
  int _pictureCount = 0;
};
Ref<WatchedView> watched;

bool IsOutside(const Camera& camera, Vec3 point) {
  const Vec3 seen = camera.ToViewport(point);
  return seen.X < 0 || seen.X > 1 || seen.Y < 0 || seen.Y > 1;
}

// One bone outside the picture is enough. Empty bone slots and skins that aren't running are
// passed over, so a boss without a running skin never counts as cut off.
bool IsCutOff(const Camera& camera, const SceneObject& boss) {
  return std::ranges::any_of(boss.FindAllBelow<SkinnedRenderer>(), [&](const Ref<SkinnedRenderer>& skin) {
    const auto isOutside = [&](const Ref<Transform>& bone) { return bone && IsOutside(camera, bone->Position()); };
    return skin->Running() && std::ranges::any_of(skin->Bones, isOutside);
  });
}

void WatchedView::NoteBosses(const Camera& camera, Vec3 hero) {
  constexpr float Reach = 22;  // metres: bosses farther from the hero don't count
  // The list holds ordinary enemies too; only those with overlay data for a boss count. Each boss
  // that is alive, awake and has a target is counted by itself, so two of them add two to the
  // whole in one frame.
  for (const Ref<AI>& one : AI::Instances()) {
    if (!one || !one->Object().ActiveInTree() || !one->Find<IBossOverlayData>()) continue;
    const bool fights =
        one->Health()->IsAlive() && !one->IsDormant() && one->TargetFinder() && one->TargetFinder()->Target();
    if (!fights || Distance(one->Tf().Position(), hero) > Reach) continue;
    BossCutOff.Count(IsCutOff(camera, one->Object()));
  }
}

// Ignores the jump of the camera when the hero is teleported.
void WatchedView::NoteMove(Vec3 eye) {
  constexpr uint64_t FramesOfACut = 2;
  // Subscribes once for each player object, the first one included, since _hero starts empty.
  // Without the comparison a handler would be added in every frame.
  if (_hero != Facade::Player) Facade::Player->Mover().Warped.Add(this, [this] { _warpedAt = Time::Frame(); });
  _hero = Facade::Player;
  // After a warp in frame 100, the moves up to frame 102 are ignored and frame 103 counts again.
  // The eye is stored in any case, so the next distance starts from the new place.
  if (_eye && Time::Frame() > _warpedAt + FramesOfACut) Fastest = std::max(Fastest, Distance(*_eye, eye));
  _eye = eye;
}

// Does nothing until Film has set an interval above zero.
void WatchedView::TakePicture() {
  if (_picturesEvery <= 0 || Time::Now() < _nextPictureAt) return;
  // Counts from now and not from the time that was due, so a long frame isn't followed by a burst
  // of pictures. With the prefix "fight" the files are fight000.png, fight001.png and so on.
  _nextPictureAt = Time::Now() + _picturesEvery;
  Render::SaveScreenshot(fmt::format("{}{:03}.png", _pictures, _pictureCount++));
}

void WatchedView::Note(CameraBrain& brain) {
  const Ref<Camera> camera = brain.Output();
  if (!camera || !camera->IsMain) return;
  // Frames without a player or behind a loading screen enter none of the tallies.
  if (!Facade::Player || Settling::IsLoadingScreenShown()) {
    _eye.reset();
    return;
  }
  // The point one metre above the hero's position stands for him. It is needed twice: in screen
  // coordinates for the HUD, and as fractions of the picture for HeroesPlaces.
  const Vec3 hero = Facade::Player->Tf().Position(), chest = camera->ToScreen(hero + Vec3::Up);
  const Vec3 place = camera->ToViewport(hero + Vec3::Up);
  HeroesPlaces = HeroesPlaces.With({place, place});
  NoteMove(camera->Tf().Position());
  HeroCovered.Count(HudPlace::IsTaken({chest.X, chest.Y}));
  NoteBosses(*camera, hero);
  TakePicture();
}

WatchedView& Watched() {
  if (!watched) throw std::runtime_error("nobody watches: `view.watch` comes first");
  return *watched;
}

// Watching again begins from zero. The old component goes first, and its film settings with it, so
// Film has to be called after this.
void Watch() {
  if (watched) watched->Object().Destroy();
  watched = &Scenes::Lasting().Create("WatchedView").Add<WatchedView>();
}
void Film(std::string pictures, float seconds) { Watched().Film(std::move(pictures), seconds); }
std::string BossCutOff() { return Watched().BossCutOff.Told(); }
std::string HeroCovered() { return Watched().HeroCovered.Told(); }
float Fastest() { return Watched().Fastest; }
std::string HeroesPlaces() {
  const auto& [lowest, highest] = Watched().HeroesPlaces;
  return fmt::format("({:.2f}, {:.2f}) to ({:.2f}, {:.2f})", lowest.X, lowest.Y, highest.X, highest.Y);
}

// Needs no watcher, since it asks the main camera directly.
std::string PlaceInView(std::string name) {
  const Vec3 seen = Camera::Main()->ToViewport(Finding::Nearest(name).Position());
  return fmt::format("({:.2f}, {:.2f})", seen.X, seen.Y);
}
}  // namespace

DEBUG_COMMAND(&Watch, {.Prefix = "view", .Description = "Begin to note what is seen of a fight"});
DEBUG_COMMAND(&BossCutOff, {.Prefix = "view", .Description = "Print how often a boss wasn't whole in the picture"});
DEBUG_COMMAND(&HeroCovered, {.Prefix = "view", .Description = "Print how often the HUD lay over the hero"});
DEBUG_COMMAND(&Fastest, {.Prefix = "view", .Description = "Print by how many metres the view moved in one frame"});
DEBUG_COMMAND(&HeroesPlaces, {.Prefix = "view", .Description = "Print between which places of the picture he was"});
DEBUG_COMMAND(&Film, {.Prefix = "view",
                      .Description = "Take a picture every few <seconds>; the files' names begin with <pictures>",
                      .Options = {{"pictures"}, {"seconds", "2"}}});
DEBUG_COMMAND(&PlaceInView, {.Prefix = "view",
                             .Name = "place",
                             .Description = "Print where in the picture a <name> is; (0, 0) is its lower left corner",
                             .Options = {{"name"}}});
