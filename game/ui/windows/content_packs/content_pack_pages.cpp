// The texts and buttons of the content pack window in each of its views.
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/content/content_pack_needs.hpp"
#include "game/ui/windows/content_packs/content_pack_card.hpp"
#include "game/ui/windows/content_packs/window_content_pack.hpp"

namespace {
constexpr auto LowCard = ContentPackPage::Shape::Low;

template <class... A> LocString Text(std::string_view key, A&&... values) {
  return LocString("Master", Name(key), std::forward<A>(values)...);
}
LocString MegabytesOf(int64_t bytes) { return Text("ContentPack Megabytes", RoundMegabytes(bytes)); }
}  // namespace

// The place decides both the text and the choice that goes with it. DonePage uses only the text,
// so the label there follows the same rule.
Window_ContentPack::Button Window_ContentPack::DoneButton(ContentPackPlace place) {
  if (place == ContentPackPlace::Door) return {Text("ContentPack Enter"), ContentPackChoice::Enter};
  return {Text("Ok"), ContentPackChoice::Ok};
}

// Builds a new page from the window's current state on each call, so a change of state is seen
// only after the page is built and shown again.
ContentPackPage Window_ContentPack::PageOf(View view) const {
  switch (view) {
    case View::Door: return DoorPage();
    case View::Ask: return AskPage();
    case View::Wait: return WaitPage();
    case View::Progress: return ProgressPage();
    case View::Error: return ErrorPage();
    case View::Done: return DonePage();
    case View::Missing: return MissingPage();
  }
  // The switch has no default, so a compiler can warn about a new View without a case. An empty
  // page has no texts, bar or buttons.
  return {};
}

// While _isBlocking, the bar shows the missing icon and the general title, without currencies or
// close button. Otherwise it names the place in Progress and Done, and in Door only if a door
// asked. Without a _packId it keeps the general title and the download icon.
void Window_ContentPack::ShowTopBar(View view) {
  const bool isAboutPlace =
      view == View::Progress || view == View::Done || (view == View::Door && _askedFrom == ContentPackPlace::Door);
  const bool namesPlace = isAboutPlace && _packId && !_isBlocking;
  _topBarIcon->Show(_isBlocking ? _missingIcon : namesPlace ? _placeIcon : _downloadIcon);
  _topBarTitle->Subscribe(namesPlace ? PlaceName() : Text("ContentPack Top Bar"));
  _topBarCurrencies->SetActive(!_isBlocking);
  CloseButton()->Object().SetActive(!_isBlocking);
}

// Without a pack, or if the pack has no display name, a general text chosen by the asking place
// stands in, so callers get a text in either case.
LocString Window_ContentPack::PlaceName() const {
  const auto name = _packId ? _packs->DisplayName(*_packId) : std::nullopt;
  if (name) return *name;
  return Text(_askedFrom == ContentPackPlace::Door ? "Dungeon Button" : "ContentPack Top Bar");
}

ContentPackPage Window_ContentPack::DoorPage() const {
  const bool isDungeon = _askedFrom == ContentPackPlace::Door;
  // The sizes cover the packs in _offered. If IsThereMore is false, the card hides the button for
  // everything and only the smaller choice remains.
  const auto sizes = ContentPackGates::ButtonsOf(*_packs, _offered);
  return {.Title = isDungeon ? Text("ContentPack Door Title") : PlaceName(),
          .Message = Text(isDungeon ? "ContentPack Door Message" : "ContentPack Place Message"),
          .Ways = ContentPackPage::TwoWays{
              .ThisOnly = Text(isDungeon ? "ContentPack This Dungeon Only" : "ContentPack This Area Only"),
              .ThisOnlySize = MegabytesOf(sizes.Chosen),
              .EverythingSize = MegabytesOf(sizes.Everything),
              .IsThereMore = sizes.IsThereMore()}};
}

ContentPackPage Window_ContentPack::AskPage() const {
  const bool isOffline = _packs->Auto().Network == ContentPackNetworkKind::None;
  ContentPackPage page{.Title = Text(isOffline ? "ContentPack No Internet Title" : "ContentPack Missing Title"),
                       .Icon = isOffline ? Name("noInternet") : Name("missing"),
                       .Message = Text("ContentPack Start Message"),
                       .Secondary = _leftText};
  // Offline there is no primary button, so ContentPackCard::FirstButton falls through to the
  // secondary one if _leftText is set.
  if (!isOffline)
    page.Primary = {Text("ContentPack Download"), MegabytesOf(ContentPackGates::MissingBytes(*_packs, _offered))};
  return page;
}

// Has the card shape, title and bar of ProgressPage, so a change from this view to that one leaves
// them as they are. Cancel is the only button here.
ContentPackPage Window_ContentPack::WaitPage() const {
  return {.Card = LowCard,
          .Title = Text("ContentPack Progress Title"),
          .Message = Text("ContentPack Wait Message"),
          .HasBar = true,
          .Note = Text("ContentPack Wait Note"),
          .Cancel = Text("ContentPack Start At First Fountain")};
}

// A set _leftText takes over the secondary button and removes Cancel, which leaves one button.
// Without it, the player can keep playing or cancel. While _isBlocking, the place and the note are
// left out too.
ContentPackPage Window_ContentPack::ProgressPage() const {
  return {.Card = LowCard,
          .Title = Text("ContentPack Progress Title"),
          .Place = _packId && !_isBlocking ? PlaceName() : LocString(),
          .HasBar = true,
          .Note = _isBlocking ? LocString() : Text("ContentPack Progress Note"),
          .Secondary = _leftText.IsSet() ? _leftText : Text("ContentPack Keep Playing"),
          .Cancel = _leftText.IsSet() ? LocString() : Text("Cancel")};
}

ContentPackPage Window_ContentPack::ErrorPage() const {
  // Failure() can be empty; a default status then takes its place, so that the switch has an error
  // to work on.
  const ContentPackStatus failure = _progress.Failure().value_or(ContentPackStatus());
  // These two buttons are the same for each error. The cases below add only the title, icon,
  // message and details.
  ContentPackPage page{.Secondary = _leftText.IsSet() ? _leftText : Text("Close"),
                       .Primary = {Text("ContentPack Retry"), {}}};
  switch (failure.Error) {
    case ContentPackError::Interrupted:
      page.Title = Text("ContentPack Interrupted Title");
      page.Icon = "interrupted";
      page.Message = Text("ContentPack Interrupted Message");
      // Of the errors, only this one keeps the bar.
      page.HasBar = true;
      return page;
    case ContentPackError::NoSpace: {
      // With _wantsAll, the need is whatever is missing of all packs. Otherwise it is the rest of
      // the tracked download: with 150 of 200 MB done, 50 MB.
      const int64_t needed = _wantsAll ? ContentPackGates::MissingBytes(*_packs, _packs->PackIds())
                                       : _progress.Bytes() - _progress.DoneBytes();
      // A negative amount counts as 0. The integer division rounds down, so 99.9 MB free is shown
      // as 99 and the page never claims more room than there is.
      const int64_t free = std::max<int64_t>(0, _packs->FreeBytes()) / Megabyte;
      page.Title = Text("ContentPack No Space Title");
      page.Icon = "noSpace";
      page.Message = Text("ContentPack No Space Message");
      page.Space = {Text("ContentPack Space Needed", RoundMegabytes(needed)), Text("ContentPack Space Free", free)};
      return page;
    }
    case ContentPackError::NoInternet:
      page.Title = Text("ContentPack No Internet Title");
      page.Icon = "noInternet";
      page.Message = Text("ContentPack No Internet Message");
      return page;
    default:
      page.Title = Text("ContentPack Server Title");
      page.Icon = "server";
      page.Message = Text("ContentPack Server Message");
      // A response code of 0 or less leaves page.Code unset, and the card hides that line.
      if (failure.ResponseCode >= 1) page.Code = Text("ContentPack Error Code", failure.ResponseCode);
      return page;
  }
}

// Only the message for a dungeon takes the place's name as a value; the one for other places does
// without it.
ContentPackPage Window_ContentPack::DonePage() const {
  const bool isDungeon = _askedFrom == ContentPackPlace::Door;
  return {.Title = Text("ContentPack Done Title"),
          .Icon = "done",
          .Message = isDungeon ? Text("ContentPack Done Message", PlaceName()) : Text("ContentPack Place Done Message"),
          .Primary = {DoneButton(_askedFrom).Text, {}}};
}

ContentPackPage Window_ContentPack::MissingPage() const {
  ContentPackPage page{.Title = Text("ContentPack Missing Title"),
                       .Icon = "missing",
                       .Message = Text("ContentPack Missing Message"),
                       .Secondary = _leftText};
  // Without a pack there is no size to state and nothing to download, so the page offers only
  // _leftText.
  if (_packId) {
    const int64_t bytes = _packs->GetStatus(*_packId).Bytes;
    page.Size = Text("ContentPack Missing Size", RoundMegabytes(bytes));
    page.Primary = {Text("ContentPack Download"), MegabytesOf(bytes)};
  }
  return page;
}
