#include "game/ui/windows/content_packs/window_content_pack.hpp"

#include "engine/core/time.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/content/content_pack_needs.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/content_packs/content_pack_card.hpp"

REGISTER_TYPE(Window_ContentPack);

void Window_ContentPack::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("frame", _frame, Fill::Required);
  f("topBarTitle", _topBarTitle, Fill::Required);
  f("topBarIcon", _topBarIcon, Fill::Required);
  f("topBarCurrencies", _topBarCurrencies, Fill::Required);
  f("placeIcon", _placeIcon, Fill::Required);
  f("downloadIcon", _downloadIcon, Fill::Required);
  f("missingIcon", _missingIcon, Fill::Required);
}

void Window_ContentPack::OnCreated() {
  KorvaneWindow::OnCreated();
  _frame->BindBar(_amount.Text());
  _frame->NotNow().Clicked.Add(this, [this] { Dismiss(Choice::NotNow); });
  _frame->Everything().Clicked.Add(this, [this] {
    Answer(Choice::Everything);
    Download(true);
  });
  _frame->ThisOnly().Clicked.Add(this, [this] {
    Answer(Choice::ThisOnly);
    Download(false);
  });
  _frame->Primary().Clicked.Add(this, &Window_ContentPack::PressPrimary);
  _frame->Secondary().Clicked.Add(this, &Window_ContentPack::PressSecondary);
  _frame->Cancel().Clicked.Add(this, &Window_ContentPack::PressCancel);
  Closing.Add(this, [this](WindowBase&) { OnClosing(); });
  BackButtonValidation.Add(this, [this](BackButtonValidationArgs& args) { args.Handled |= _isBlocking; });
}

// What the window can be opened for

void Window_ContentPack::Begin(IContentPacks& packs, std::optional<std::string> packId,
                               std::vector<std::string> offered) {
  _packs = &packs;
  _packId = std::move(packId);
  _offered = std::move(offered);
  packs.StatusChanged.Add(this, &Window_ContentPack::OnStatusChanged);
}

Task<bool> Window_ContentPack::OfferAsync(IContentPacks& packs, std::string packId, Place place) {
  Begin(packs, packId, {packId});
  _askedFrom = place;
  _choicePack = packId;
  if (packs.GetStatus(packId).State == ContentPackState::Missing)
    Show(View::Door);
  else
    TakeOver(packId);
  return _result.Task();
}

Task<bool> Window_ContentPack::OfferPlayAsync(IContentPacks& packs, std::vector<std::string> packIds) {
  _choicePack = ContentPackAnalytics::PackName(packIds);
  Begin(packs, std::nullopt, std::move(packIds));
  _askedFrom = Place::Start;
  _leftText = LocString("Master", "ContentPack Start At First Fountain");
  _leftChoice = Choice::FirstFountain;
  packs.AutoChanged.Add(this, &Window_ContentPack::OnAutoChanged);
  DecidePlay();
  return _result.Task();
}

Task<bool> Window_ContentPack::RecoverAsync(IContentPacks& packs, std::optional<std::string> packId) {
  Begin(packs, packId, packId ? std::vector{*packId} : std::vector<std::string>());
  _askedFrom = Place::SafetyNet;
  _choicePack = packId.value_or(std::string(ContentPackAnalytics::UnknownPack));
  Block();
  _leftText = LocString("Master", "Exit To Menu");
  _leftChoice = Choice::Exit;
  if (!packId || packs.GetStatus(*packId).State == ContentPackState::Missing)
    Show(View::Missing);
  else
    TakeOver(*packId);
  return _result.Task();
}

void Window_ContentPack::ShowDownloads(IContentPacks& packs, Place place) {
  Begin(packs, std::nullopt, {});
  _askedFrom = place;
  const bool followsAll = packs.Auto().State == ContentPackAutoState::Downloading;
  std::vector<std::string> ids;
  for (const std::string& id : packs.PackIds()) {
    const ContentPackState state = packs.GetStatus(id).State;
    const bool isUnderWay = state == ContentPackState::Downloading || state == ContentPackState::Failed;
    if (followsAll ? state != ContentPackState::Ready : isUnderWay) ids.push_back(id);
  }
  _choicePack = ContentPackAnalytics::PackName(ids);
  Follow(ids);
}

void Window_ContentPack::Block() {
  _isBlocking = true;
  SortingOrder().UpdateSortingOrder(AboveLoadingScreen);
}

void Window_ContentPack::Follow(const std::vector<std::string>& ids) {
  _progress.Clear();
  for (const std::string& id : ids) _progress.Track(_packs->GetStatus(id));
  _isFollowing = true;
  Refresh();
}

// Shows a download that was begun earlier. If it is still running, it counts as started by the player from now on.
void Window_ContentPack::TakeOver(const std::string& packId) {
  Follow({packId});
  if (_packs->GetStatus(packId).State == ContentPackState::Downloading)
    _packs->DownloadAsync({packId}, _askedFrom).Detach();
}

// Reactions to the state of the downloads

void Window_ContentPack::OnStatusChanged(const ContentPackStatus& status) {
  if (_progress.Update(status)) Refresh();
}

void Window_ContentPack::OnAutoChanged() {
  if (!_hasChosenDownload && (_view == View::Ask || _view == View::Wait)) DecidePlay();
}

void Window_ContentPack::DecidePlay() {
  const ContentPackAutoState running = _packs->Auto().State;
  if (ContentPackGates::NotReady(*_packs, _offered).empty()) {
    if (_view == View::Wait) ReportWait(WaitResult::Ready);
    Finish(true);
  } else if (running == ContentPackAutoState::Yielding || running == ContentPackAutoState::Downloading) {
    if (_view != View::Wait) ShowWait(Place::StartWait);
  } else {
    _isFollowing = false;
    Prompt(Place::Start);
    Show(View::Ask);
  }
}

void Window_ContentPack::Refresh() {
  if (!_isFollowing) return;
  if (_progress.IsReady()) {
    const bool saysSo = _packId && !_isBlocking;
    if (!saysSo && _view == View::Wait) ReportWait(WaitResult::Ready);
    if (saysSo) {
      _isFollowing = false;
      Show(View::Done);
    } else {
      Finish(true);
    }
  } else if (_progress.Failure() && !_progress.IsRunning()) {
    Show(View::Error);
  } else if (_view == View::Wait || _view == View::Progress) {
    ShowAmount();
  } else if (_askedFrom == Place::Start) {
    ShowWait(_waitPlace);
  } else {
    Show(View::Progress);
  }
}

void Window_ContentPack::Show(View view) {
  const bool isAnother = std::exchange(_view, view) != view;
  _waitsForAnswer = true;
  ShowTopBar(view);
  _frame->Show(PageOf(view));
  if (isAnother) WindowFocus::Offer(_frame->FirstButton());
  ShowAmount();
}

void Window_ContentPack::ShowWait(Place place) {
  _waitPlace = place;
  if (!_waitStarted) _waitStarted = Time::Now(Clock::Real);
  Prompt(place);
  if (!_hasChosenDownload) {
    _progress.Clear();
    for (const std::string& id : _offered) _progress.Track(_packs->GetStatus(id));
  }
  _isFollowing = true;
  Show(View::Wait);
}

void Window_ContentPack::ShowAmount() {
  _amount.Show(_progress.DoneBytes(), _progress.Bytes());
  _frame->ShowBar(_amount.Share);
}

// Actions of the player

void Window_ContentPack::Download(bool all) {
  _wantsAll = all;
  _progress.Clear();
  for (const std::string& id : _offered) _progress.Track(_packs->GetStatus(id));
  if (_askedFrom == Place::Start) {
    _hasChosenDownload = true;
    ShowWait(Place::Start);
  }
  StartDownloads();
}

void Window_ContentPack::StartDownloads() {
  _isFollowing = true;
  const auto wanted = ContentPackGates::NotReady(*_packs, _progress.PackIds());
  (_wantsAll ? _packs->DownloadAllAsync(_askedFrom) : _packs->DownloadAsync(wanted, _askedFrom)).Detach();
  Refresh();
}

void Window_ContentPack::PressPrimary() {
  switch (_view.value_or(View::Wait)) {
    case View::Ask:
    case View::Missing:
      Answer(Choice::Download);
      Download(false);
      return;
    case View::Error:
      Answer(Choice::Retry);
      StartDownloads();
      return;
    case View::Done:
      Answer(DoneButton(_askedFrom).Choice);
      Finish(true);
      return;
    default: return;
  }
}

void Window_ContentPack::PressSecondary() {
  if (_askedFrom == Place::Start) {
    Answer(Choice::FirstFountain);
    Finish(true);
  } else {
    Dismiss(LeftChoice());
  }
}

void Window_ContentPack::PressCancel() {
  if (_view == View::Wait) {
    ReportWait(WaitResult::FirstFountain);
    Finish(true);
    return;
  }
  Answer(Choice::Cancel);
  if (_wantsAll)
    _packs->CancelAll(_askedFrom);
  else
    _packs->Cancel(_progress.PackIds(), _askedFrom);
  CloseSoon();
}

// Called for every way of closing the window: by its close button, by Escape, or together with all windows. Reports how
// the player left it, unless a button has reported that already.
void Window_ContentPack::OnClosing() {
  _result.TrySet(false);
  StopListening();
  if (!std::exchange(_waitsForAnswer, false) || _isBlocking) return;
  if (_view == View::Wait)
    ReportWait(WaitResult::Back);
  else
    Answer(_askedFrom == Place::Start ? Choice::Back : LeftChoice());
}

ContentPackChoice Window_ContentPack::LeftChoice() const {
  if (_view == View::Door) return Choice::NotNow;
  if (_view == View::Done) return Choice::Close;
  if (_leftText.IsSet()) return _leftChoice;
  return _view == View::Progress ? Choice::KeepPlaying : Choice::Close;
}

void Window_ContentPack::Answer(Choice choice) {
  _waitsForAnswer = false;
  ContentPackAnalytics::Choice(_choicePack, _askedFrom, choice);
}

void Window_ContentPack::Dismiss(Choice choice) {
  Answer(choice);
  CloseSoon();
}

void Window_ContentPack::Finish(bool value) {
  _waitsForAnswer = false;
  StopListening();
  _result.TrySet(value);
  CloseSoon();
}

void Window_ContentPack::StopListening() {
  if (!_packs) return;
  _packs->StatusChanged.Remove(this);
  _packs->AutoChanged.Remove(this);
}

// Closes the window, if necessary as soon as it has opened: the packs may be ready while it is still opening, and it
// can't be closed then.
void Window_ContentPack::CloseSoon() {
  if (State() == WindowState::Opening)
    Opened.Add(this, [this](WindowBase&) { Close(); });
  else
    Close();
}

void Window_ContentPack::Prompt(Place place) {
  if (_prompted.insert(place).second) ContentPackAnalytics::Prompt(_choicePack, place, _packs->Auto().FreeBytes);
}

void Window_ContentPack::ReportWait(WaitResult result) {
  _waitsForAnswer = false;
  const double now = Time::Now(Clock::Real);
  ContentPackAnalytics::Wait(_choicePack, _waitPlace, result, now - _waitStarted.value_or(now));
}
