/*
 * Collects labelled pictures and lays them out in a grid as a single image. Stage spawns an object
 * high above the hero and measures it; AddStaged and AddPoses then photograph it, so they need a
 * finished Stage. These and AddPlace render through a short-lived copy of the main camera, while
 * AddIcon takes a sprite as it is. All of them append to the same list of cells, which Save
 * empties onto a page, fits the screen to and captures.
 */
#include "game/devtools/sheet/sheet.hpp"

#include "engine/animation/animator.hpp"
#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "game/animation/lazy/lazy_animator_override_controller.hpp"
#include "game/app/startup/editor_image_capturer.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float StageHeight = 200, LabelHeight = 24, CommonMetres = 3.6f, CameraMetres = 12;
constexpr double SecondsToDress = 0.4;  // until equipment and the first pose are there

// Measures skinned meshes by their bones, since their own bounds have room for every pose.
Bounds BoundsOfMeshes(const SceneObject& object) {
  // Each bone counts as a cube 0.6 m wide, so bones that span 1.8 m in height give a box of 2.4 m.
  constexpr float Flesh = 0.3f;
  std::optional<Bounds> all;
  // The first box is taken as it is. Starting from a zero box would stretch the result to the
  // world's origin.
  const auto add = [&](const Bounds& one) { all = all ? Bounds{Min(all->Min, one.Min), Max(all->Max, one.Max)} : one; };
  for (auto renderer : object.FindAllBelow<Renderer>()) {
    if (!renderer->Running()) continue;
    if (auto skin = renderer.As<SkinnedRenderer>()) {
      for (auto bone : skin->Bones)
        if (bone) add({bone->Position() - Vec3::One * Flesh, bone->Position() + Vec3::One * Flesh});
    } else if (renderer.As<MeshRenderer>()) {
      // Renderers of other kinds add nothing. If none is left that counts, the result is a box 2 m
      // wide around the object.
      add(renderer->WorldBounds());
    }
  }
  const Vec3 at = object.Tf().Position();
  return all.value_or(Bounds{at - Vec3::One, at + Vec3::One});
}
}  // namespace

// Finds the one sheet or creates it in the lasting scene, so that separate calls add to the same
// cells.
Sheet& Sheet::Get() {
  const auto existing = Scenes::FindAll<Sheet>();
  return existing.empty() ? Scenes::Lasting().Create("Sheet").Add<Sheet>() : *existing.front();
}

Task<> Sheet::Stage(std::string address) {
  const Vec3 place = RemoteHero::RequireHero().Tf().Position() + Vec3::Up * StageHeight;
  // The staged object is spawned below the stage, so it goes together with it.
  if (_stage) _stage->Destroy();
  co_await Wait::NextFrame(this);
  _stage = co_await Assets::Spawn("Sheet-Stage", Place::At(place));
  // With a Turn of 0 the object looks the same way as the camera and shows its back. The side view
  // always turns it by 90 degrees and ignores Turn.
  const Quat facing =
      Quat::Euler(0, Seen == View::Side ? 90 : Turn, 0) * Quat::Look(Normalized(Flat(Camera::Main()->Tf().Forward())));
  _staged = co_await Assets::Spawn(address, Place::At(_stage->Tf().Position(), facing, &_stage->Tf()));
  _staged->Add<EditorImageCapturer>();
  SpawnOverrides overrides;
  overrides.Set({.Name = "guid", .String = Guid::New().ToString()});
  co_await AsyncObjectSpawner::InitializeSpawned(_staged, overrides, false, {this, [] { return true; }});
  // Animators have to play even while no camera sees them, or the bones might be measured before
  // they have taken their first pose.
  for (auto animator : _staged->FindAllBelow<Animator>()) animator->Culling = CullingMode::Always;
  co_await Wait::Seconds(SecondsToDress, this);
  // Measured once and used for all later pictures of this object, so its poses share one scale and
  // one centre.
  _framed = BoundsOfMeshes(*_staged);
}

// The check of the controller lets the callers use it without testing for null.
Animator& Sheet::StagedAnimator() const {
  const auto animator = _staged->FindBelow<Animator>();
  if (!animator || !animator->Controller()) throw std::invalid_argument(_staged->Name + " has no animator");
  return *animator;
}

std::vector<std::string> Sheet::States() const {
  std::vector<std::string> states;
  for (auto& [name, text] : StagedAnimator().Controller()->Root().Text.States.All) states.emplace_back(name.Text());
  return states;
}

// The copy stays disabled, so it draws only when Shoot renders it. Shoot also destroys it, so each
// new camera has to end there.
Camera& Sheet::NewCamera() {
  const Camera& main = *Camera::Main();
  auto& camera = Object().InScene()->Create("camera", &Tf()).Add<Camera>();
  camera.SetEnabled(false);
  camera.CullingMask = main.CullingMask;
  camera.FieldOfView = main.FieldOfView;
  camera.FarPlane = main.FarPlane;
  camera.Tf().SetPosition(main.Tf().Position());
  camera.Tf().SetRotation(main.Tf().Rotation());
  return camera;
}

// Renders at twice the cell's resolution, which smooths the edges.
void Sheet::Shoot(Camera& camera, std::string label) {
  camera.Target = Texture::CreateTarget(2 * CellSize.X, 2 * CellSize.Y);
  camera.Render();
  // The cell holds on to the texture, which is needed until Save, long after the camera is gone.
  _cells.push_back({std::move(label), camera.Target});
  camera.Object().Destroy();
}

void Sheet::AddStaged(std::string label) {
  Camera& camera = NewCamera();
  const Quat level = Quat::Look(Normalized(Flat(camera.Tf().Forward())));
  // Both views first drop the main camera's own tilt. The game view keeps it.
  if (Seen == View::Close) camera.Tf().SetRotation(level * Quat::Euler(12, 0, 0));
  if (Seen == View::Side) camera.Tf().SetRotation(level * Quat::Euler(3, 0, 0));

  const Vec3 size = _framed.Size();
  const float fitting = 1.3f * std::max({size.X, size.Y, size.Z});
  // In the game view small things share a frame of 3.6 m, so their sizes can be compared: an
  // object of 1 m would fit into 1.3 m but gets 3.6. One of 4 m gets 5.2.
  const float metres = Seen == View::Game ? std::max(fitting, CommonMetres) : fitting;
  const float distance = std::max(CameraMetres, 2 * metres);
  // The angle at which the frame just fills the picture's height. For 3.6 m the camera stands 12 m
  // away and needs about 17 degrees. From 6 m on the distance grows along with the frame, so the
  // angle never exceeds about 28 degrees.
  camera.FieldOfView = 2 * std::atan(metres / 2 / distance) * 180 / std::numbers::pi_v<float>;
  camera.Tf().SetPosition(_framed.Center() - camera.Tf().Forward() * distance);
  Shoot(camera, std::move(label));
}

// A count above zero gives that many evenly spaced poses. With 0, there is one for each event of
// the clip, or its middle if it has none. Afterwards the object's other components stay disabled,
// so it has to be staged again to behave as usual.
Task<> Sheet::AddPoses(std::string state, int count) {
  const Ref<Animator> animator = &StagedAnimator();
  for (auto component : _staged->FindAll<Component>())  // nothing else may choose its animations or move it
    if (!component.As<Transform>() && !component.As<Animator>() && !component.As<Renderer>())
      component->SetEnabled(false);
  animator->SetEnabled(true);
  animator->Culling = CullingMode::Always;
  // Holds the pose still, so that the frame that passes before the picture doesn't move it on.
  animator->Speed = 0;

  // Has to come before the clip is looked up, since this kind of controller loads the clips of a
  // state only on demand.
  if (const auto lazy = LazyAnimatorOverrideController::Of(*animator)) co_await lazy->LoadState(Name(state));
  const AnimatorController& controller = *animator->Controller();
  const AnimationClip* clip = &controller.InEffect(*controller.State(0, Name(state)).Clip);
  std::vector<std::pair<float, std::string>> moments;
  // Takes the middle of each part: a count of 4 gives 0.125, 0.375, 0.625 and 0.875 of the clip.
  for (int i = 0; i < count; ++i) moments.emplace_back((float(i) + 0.5f) / float(count), "");
  // Events are timed in seconds, Play wants a share of the clip: 0.6 s in a clip of 1.5 s becomes
  // 0.4.
  for (const AnimationEvent& event : count ? std::vector<AnimationEvent>() : clip->Events)
    moments.emplace_back(event.Time / clip->Length, (event.Text ? event.Text : event.Function).Text());
  if (moments.empty()) moments.emplace_back(0.5f, "");

  for (auto& [share, event] : moments) {
    animator->Play(Name(state), 0, share);
    // Play only sets the moment. The bones follow when the animator next updates, so a picture
    // taken at once would show the previous pose.
    co_await Wait::NextFrame(this);
    co_await Wait::FrameEnd(this);
    const std::string moment = event.empty() ? fmt::format("{:.2f} s", share * clip->Length) : event;
    // Comparing the addresses tells whether this is the first moment; only its label bears the
    // state's name.
    AddStaged(&share == &moments.front().first ? state + ": " + moment : moment);
  }
}

// Moves the camera along the line from the hero without turning it. A factor of 2 doubles its
// distance, the far plane and the fog's range; a factor below 1 leaves the far plane alone.
void Sheet::AddPlace(std::string label, float distanceFactor) {
  Camera& camera = NewCamera();
  const Vec3 hero = RemoteHero::RequireHero().Tf().Position();
  camera.Tf().SetPosition(hero + (camera.Tf().Position() - hero) * distanceFactor);
  camera.FarPlane *= std::max(distanceFactor, 1.f);
  FogSettings& fog = Atmosphere::Current().Fog;  // moved back with the camera, until the next frame sets it again
  fog.Start *= distanceFactor;
  fog.End *= distanceFactor;
  Shoot(camera, std::move(label));
}

Task<> Sheet::AddIcon(std::string address) {
  const Ptr<Sprite> icon = co_await AssetRef<Sprite>(address).LoadSafe();
  // Has an icon but no picture. Save switches off whichever of the two images is empty.
  _cells.push_back({address, nullptr, icon});
}

Task<> Sheet::Save(std::string file, int columns) {
  // Goes over copies of both lists, since disabling an entry may remove it from the list. The
  // canvases and cameras stay off after the sheet is saved.
  for (UiCanvas* canvas : std::vector(UiCanvas::Shown())) canvas->SetEnabled(false);
  for (Camera* camera : std::vector(Camera::All())) camera->SetEnabled(false);
  const Ref<SceneObject> page = co_await Assets::Spawn("Sheet-Page");
  // The page's first child is the pattern from which each cell is cloned.
  const SceneObject& model = page->Tf().Children().front()->Object();

  const Vec2 size{float(CellSize.X), float(CellSize.Y) + LabelHeight};
  Vec2 next, extent;
  // Empties the list as it takes it, so the next sheet begins without these cells.
  for (const Cell& cell : std::exchange(_cells, {})) {
    if (next.X >= float(columns) * size.X) next = {0, next.Y + size.Y};
    SceneObject& shown = Clone(model, Place::Under(page->Tf()));
    shown.SetActive(true);
    shown.Find<UiRect>()->Place(Axis::X, next.X, size.X);
    shown.Find<UiRect>()->Place(Axis::Y, next.Y, size.Y);
    shown.FindBelow<UiText>()->SetText(cell.Label);
    shown.FindBelow<UiRawImage>()->Show(cell.Picture);
    shown.FindBelow<UiRawImage>()->SetEnabled(bool(cell.Picture));
    shown.FindBelow<UiImage>()->Show(cell.Icon);
    shown.FindBelow<UiImage>()->SetEnabled(bool(cell.Icon));
    // The width is that of the widest row, the height reaches to the end of the last one. Five
    // cells in three columns make a page three cells wide and two high.
    extent = {std::max(extent.X, next.X + size.X), next.Y + size.Y};
    next.X += size.X;
  }
  Screen::SetSize(extent);
  // The page needs a frame to adapt to the new screen size before it is captured. The second wait
  // lets the captured frame finish before the caller goes on.
  co_await Wait::NextFrame(this);
  Render::SaveScreenshot(file);
  co_await Wait::NextFrame(this);
}
