/*
 * Shows damage numbers and words over the world, on one shared canvas. Damage events and the Spawn
 * functions start a detached coroutine that opens the Board, takes a resting popup or clones a new
 * one, sets its text and calls Play. The tween sequence of Play ends in Release, which hides the
 * popup and hands it back to the Board. Since popups are reused, _shown counts their uses, and
 * whoever remembers a popup must compare that count before touching it.
 */
#include "game/combat/feedback/damage_popup.hpp"

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/core/random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/interaction/interactable_indicator.hpp"
#include "game/services/facade.hpp"
#include "game/services/resource_loading_access.hpp"

REGISTER_TYPE(DamagePopup);

namespace {
constexpr Color Red{1, 0, 0, 1}, Blue{0, 0, 1, 1};

// Pale letters, such as yellow ones, would melt into a white outline.
Name StyleFor(Color color) {
  constexpr float Pale = 0.3f;  // above this, the contrast ratio to white is below 3
  // Squaring roughly undoes the gamma curve, so this is close to the relative luminance. Red gives
  // 0.21 and keeps the normal style, while yellow gives 0.93 and gets the pale one.
  const float brightness = 0.21f * color.R * color.R + 0.72f * color.G * color.G + 0.07f * color.B * color.B;
  return brightness > Pale ? Name("damage-pale") : Name("damage");
}

bool MayShow(const DamageTakenEventArgs& hit) {
  // A number is dropped while loading isn't allowed. Otherwise the first one would wait in Open
  // and appear long after its hit.
  return hit.Damage > 0 && Facade::ResourceLoadingAccessProvider && Facade::ResourceLoadingAccessProvider->CanLoad();
}

bool HidesItsNumber(const DamageValidationEventArgs& hit) {
  auto* stage = hit.CustomData.Get<FinisherStageTag>();
  return hit.CustomData.Has<FlinchHitTag>() || hit.CustomData.Has<OwnDamageNumberTag>() ||
         LethalForTag::IsLethalFor(hit) || (stage && stage->HidesNumber);
}

void ShowHealthNumber(const DamageTakenEventArgs& hit) {
  if (auto health = hit.Sender.As<Health>(); health && !health->ShowDamagePopups()) return;
  // Without validation arguments there are no tags to check, so the number is shown.
  if (!MayShow(hit) || (hit.ValidationArgs && HidesItsNumber(*hit.ValidationArgs))) return;
  DamagePopup::Spawn(DamagePopup::NumberPointOf(*hit.Sender), hit.Damage, Red);
}

void ShowShieldNumber(const DamageTakenEventArgs& hit) {
  if (MayShow(hit)) DamagePopup::Spawn(DamagePopup::NumberPointOf(*hit.Sender), hit.Damage, Blue);
}
}  // namespace

START_UP(BeforeFirstScene, [] {
  Health::S_DamageTaken.Add(&ShowHealthNumber);
  EnergyShield::S_DamageTaken.Add(&ShowShieldNumber);
  EnergyShieldOverflow::S_DamageTaken.Add(&ShowShieldNumber);
});

// A component of the canvas that all popups share, and that survives scene loads. Keeps unused popups for reuse, and
// the rows of words over each target.
class DamagePopup::Board : public Component {
 public:
  static Task<> ShowNumber(Vec3 position, float damage, Color color);
  static Task<> ShowWord(Vec3 position, LocString word, Color color);
  static Task<> ShowWordOver(Ref<HealthBase> target, LocString word, Color color);

 private:
  static constexpr size_t WordRows = 3;
  static constexpr int MostTargets = 32;  // above this, targets without words are removed
  struct WordRow {
    double Until = 0;
    Ref<DamagePopup> Word;
    // The popup's _shown when it took this row. A different count later means that the popup has
    // been reused for something else.
    int Shown = 0;
  };
  using Rows = std::array<WordRow, WordRows>;

  static Task<Ref<Board>> Open() {
    static Ref<Board> board;
    if (board) co_return board;
    // Other callers can run during each await, so several may get past the first check. After the
    // second check nothing awaits, so only one of them builds the board.
    if (auto gate = Facade::ResourceLoadingAccessProvider) co_await gate->WaitWhenCanLoadAsync();
    const Ptr<Template> popup = co_await Assets::Load<Template>("DamagePopup").Wait();
    if (board) co_return board;  // another caller that waited was first
    SceneObject& canvas = Clone(popup->Get<DamagePopup>()->_canvas->Root());
    canvas.SurviveSceneLoads();
    board = &canvas.Add<Board>();
    board->_template = popup;
    co_return board;
  }

  DamagePopup& Take() {
    while (!_resting.empty()) {
      // A resting popup may have been destroyed meanwhile, so dead references are dropped until a
      // live one turns up.
      const Ref<DamagePopup> last = _resting.back();
      _resting.pop_back();
      if (last) return *last;
    }
    DamagePopup& popup = Clone(*_template->Get<DamagePopup>(), Place::Under(Tf()));
    // Subscribed once, when the popup is made, so each release puts it on the resting list a
    // single time however often it is reused.
    popup.Released.Add(this, [this, made = Ref<DamagePopup>(&popup)] {
      // Words are attached with Subscribe and numbers with SetText. Ending the subscription here
      // leaves the label free for either.
      made->_label->Unsubscribe();
      _resting.push_back(made);
    });
    return popup;
  }

  // Whether this word is already shown near the place. Over enemies who stand together, equal words would pile up.
  bool Says(const LocString& word, Vec3 place) const {
    constexpr float Together = 2.5f;  // metres
    const std::string text = word.Resolve();
    return std::ranges::any_of(Tf().Children(), [&](const Transform* child) {
      const auto* other = child->Object().ActiveSelf() ? child->Find<DamagePopup>().Get() : nullptr;
      // Compares the resolved text, so different strings that read the same count as equal. Height
      // is ignored, because words over one target are stacked in rows.
      return other && Length(Flat(other->_worldPosition - place)) < Together && other->_label->Label().Text() == text;
    });
  }

  // Returns the lowest free row. If there is none, removes the oldest word and returns its row.
  size_t TakeWordSlot(Ref<HealthBase> target) {
    const double now = Time::Now();
    auto isFree = [now](const WordRow& row) { return row.Until <= now; };
    // Cleans up only when a new target arrives at a full table. Targets whose words are still
    // showing stay, so the table can grow past MostTargets.
    if (!_wordsOver.Has(target) && _wordsOver.Count() >= MostTargets)
      _wordsOver.RemoveIf([&](Ref<HealthBase> who, Rows& rows) { return !who || std::ranges::all_of(rows, isFree); });

    // A new target gets rows with Until at 0, which are all free, so its first word takes row 0.
    Rows& rows = _wordsOver[target];
    auto row = std::ranges::find_if(rows, isFree);
    if (row == rows.end()) {
      // With rows that end at 5, 4 and 6 seconds, the second one gives way.
      row = std::ranges::min_element(rows, {}, &WordRow::Until);
      if (row->Word) row->Word->GiveWay(row->Shown);
    }
    return size_t(row - rows.begin());
  }

  Ptr<Template> _template;
  std::vector<Ref<DamagePopup>> _resting;
  Table<Ref<HealthBase>, Rows> _wordsOver;
};

void DamagePopup::Describe(Fields& f) {
  f("label", _label, Fill::Child);
  f("canvas", _canvas, Fill::Required);
  f("numberPopScale", _numberPopScale);
  f("wordPopScale", _wordPopScale);
  f("popHoldDuration", _popHoldDuration);
  f("shrinkScale", _shrinkScale);
  f("shrinkDuration", _shrinkDuration);
  f("settleDuration", _settleDuration);
  f("rise", _rise);
  f("spread", _spread);
  f("fadeDuration", _fadeDuration);
  f("numberStayDuration", _numberStayDuration);
  f("wordStayDuration", _wordStayDuration);
  f("wordLift", _wordLift);
  f("wordStackStep", _wordStackStep);
}

Task<> DamagePopup::Board::ShowNumber(Vec3 position, float damage, Color color) {
  DamagePopup& popup = (co_await Open())->Take();
  popup._label->SetText(NumberText(damage, "0.#", Culture::Current()));
  popup.Play(position + Vec3::Up, color, popup._numberPopScale, popup._numberStayDuration, Motion::Rises);
}

Task<> DamagePopup::Board::ShowWord(Vec3 position, LocString word, Color color) {
  const Ref<Board> board = co_await Open();
  // Checked before Take, since a popup that was taken but not played would never return to the
  // resting list.
  if (board->Says(word, position)) co_return;
  DamagePopup& popup = board->Take();
  popup._label->Subscribe(word);
  popup.Play(position + Vec3::Up, color, popup._wordPopScale, popup._wordStayDuration, Motion::Rises);
}

Task<> DamagePopup::Board::ShowWordOver(Ref<HealthBase> target, LocString word, Color color) {
  const Ref<Board> board = co_await Open();
  // The target may have been destroyed while the board was opening.
  if (!target || board->Says(word, NumberPointOf(*target))) co_return;
  DamagePopup& popup = board->Take();
  const size_t row = board->TakeWordSlot(target);
  popup._label->Subscribe(word);
  popup.Play(WordPointOf(*target, int(row), popup._wordLift, popup._wordStackStep), color, popup._wordPopScale,
             popup._wordStayDuration, Motion::Stays);
  // Must come after Play, which raises _shown; the old count would make GiveWay ignore this word.
  board->_wordsOver[target][row] = {Time::Now() + popup.WordOnScreen(), &popup, popup._shown};
}

void DamagePopup::Spawn(Vec3 position, float damage, std::optional<Color> color) {
  // The caller doesn't wait. The coroutine takes its arguments by value, because it can outlast
  // this call.
  Board::ShowNumber(position, damage, color.value_or(Red)).Detach();
}

void DamagePopup::Spawn(Vec3 position, LocString word, std::optional<Color> color) {
  Board::ShowWord(position, std::move(word), color.value_or(Red)).Detach();
}

void DamagePopup::SpawnWord(Ref<HealthBase> target, LocString word, std::optional<Color> color) {
  Board::ShowWordOver(target, std::move(word), color.value_or(Red)).Detach();
}

Vec3 DamagePopup::NumberPointOf(const HealthBase& target) {
  auto bounds = target.FindBelow<InteractableIndicatorBounds>();
  return (bounds ? bounds->Bounds().Center() : target.Tf().Position()) + Vec3::Up;
}

Vec3 DamagePopup::WordPointOf(const HealthBase& target, int stacked, float lift, float stackStep) {
  // The 1 matches the Vec3::Up that ShowNumber adds, so lift is measured from where a number
  // starts. With a lift of 0.5 and a step of 0.4, row 2 is 0.5 + 1 + 0.8 = 2.3 above the number
  // point.
  return NumberPointOf(target) + Vec3::Up * (lift + 1 + float(stacked) * stackStep);
}

float DamagePopup::WordOnScreen() const {
  // Must equal the length of the sequence in Play, or a row would be given away too early or too
  // late. The rise runs alongside the shrinking and adds nothing.
  return _popHoldDuration + _shrinkDuration + _settleDuration + _wordStayDuration + _fadeDuration;
}

void DamagePopup::Play(Vec3 position, Color color, float popScale, float stayDuration, Motion motion) {
  ++_shown;
  // Only rising popups are scattered. Words over a target keep their exact place, so that their
  // rows line up.
  const Vec2 aside = motion == Motion::Rises ? Random::InCircle() * _spread : Vec2{};
  _worldPosition = position + Vec3{aside.X, 0, aside.Y};
  _top = _worldPosition.Y + (motion == Motion::Rises ? _rise : 0);
  // Holds the colour by value, since the fade calls this after Play has returned.
  auto setAlpha = [this, color](float alpha) { _label->Label().SetTint({color.R, color.G, color.B, alpha}); };

  _label->Label().SetStyle(StyleFor(color));
  Tf().SetLocalScale(Vec3::One * popScale);
  setAlpha(color.A);
  Object().SetActive(true);
  _lift = 0;
  // Measured once the text and the style are set, as both affect it. The parent's scale turns it
  // into screen units; the popup's own scale is left out because it comes to rest at 1.
  _size = _label->Label().Preferred() * Tf().Parent()->Scale().X;
  // Needs the new _size, _top and a _lift of 0, and must run before the popup is first placed.
  if (motion == Motion::Rises) StandAboveOthers();
  FollowWorldPosition();

  // Holds the enlarged popup, shrinks it while it rises to _top, settles at scale 1, stays and
  // fades. For a word that stays, _top is its own height, so the joined tween doesn't move it.
  _sequence =
      Sequence(this)
          .Pause(_popHoldDuration)
          .Append(Tweens::Scale(Tf(), Vec3::One * _shrinkScale, _shrinkDuration))
          .Join(Tweens::Value(this, _worldPosition.Y, _top, _shrinkDuration, [this](float y) { _worldPosition.Y = y; }))
          .Append(Tweens::Scale(Tf(), Vec3::One, _settleDuration))
          .Pause(stayDuration)
          .Append(Tweens::Value(this, color.A, 0.f, _fadeDuration, setAlpha))
          .OnDone(this, &DamagePopup::Release);
}

void DamagePopup::FollowWorldPosition() {
  auto camera = Camera::Main();
  if (!camera) return;
  const Vec3 onScreen = camera->ToScreen(_worldPosition);
  // A point behind the camera would still project somewhere on the screen. Only the label is
  // switched off, so the sequence runs on and the popup can reappear.
  _label->Label().SetEnabled(onScreen.Z > 0);
  if (onScreen.Z > 0) Tf().SetPosition({onScreen.X, onScreen.Y + _lift, 0});
}

// The rectangle where the popup will come to rest, not where it is now, so popups at different
// moments of their rise can be compared. Needs a main camera, which StandAboveOthers checks first.
Rect DamagePopup::PlaceAtRest() const {
  const Vec3 point = Camera::Main()->ToScreen({_worldPosition.X, _top, _worldPosition.Z});
  const Vec2 foot{point.X - _size.X / 2, point.Y + _lift};
  return {foot, foot + _size};
}

// Popups that overlap can't be read, and a 10 beside a 7 would read as 107.
void DamagePopup::StandAboveOthers() {
  constexpr int MostSteps = 5;
  if (!Camera::Main()) return;
  const float gap = _size.Y / 3;
  // Moving above one popup can lead into another, so the check is repeated. After MostSteps the
  // popup stays where it is, even if it still overlaps.
  for (int step = 0; step < MostSteps; ++step) {
    const Rect own = PlaceAtRest();
    float rise = 0;
    for (const Transform* child : Tf().Parent()->Children()) {
      const auto* other = child->Object().ActiveSelf() ? child->Find<DamagePopup>().Get() : nullptr;
      if (!other || other == this) continue;
      const Rect taken = other->PlaceAtRest();
      // Sideways, popups closer than a third of the text height count as touching. If the own
      // lower edge is at 100 and the other's upper edge at 130, the lift grows by 30.
      const bool isBeside = own.Min.X < taken.Max.X + gap && taken.Min.X < own.Max.X + gap;
      if (isBeside && own.Min.Y < taken.Max.Y && taken.Min.Y < own.Max.Y)
        rise = std::max(rise, taken.Max.Y - own.Min.Y);
    }
    if (rise == 0) return;
    _lift += rise;
  }
}

void DamagePopup::GiveWay(int shown) {
  // Does nothing if the word has already ended or the popup shows something newer.
  if (shown != _shown || !Object().ActiveSelf()) return;
  _sequence.Kill();
  // The sequence was cut short before its last step, so the popup is released by hand.
  Release();
}

void DamagePopup::Release() {
  _sequence = {};
  // Hidden before Released is raised, so it is already inactive when the Board lists it as
  // resting. Says and StandAboveOthers skip inactive popups.
  Object().SetActive(false);
  Released.RaiseGuarded();
}
