// The window for content that isn't on the device. It asks the player, shows the download, or explains why it has
// failed. Open a new window for each question.
#pragma once
#include <set>

#include "engine/core/completion_source.hpp"
#include "game/content/packs/content_pack_analytics.hpp"
#include "game/content/packs/content_pack_progress.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/content_packs/content_pack_totals.hpp"

class ContentPackCard;
class UILocalizedLabel;
class UiImage;
struct ContentPackPage;

class Window_ContentPack : public KorvaneWindow {
 public:
  static constexpr int AboveLoadingScreen = 31000;

  // These return true if the hero may go on.
  Task<bool> OfferAsync(IContentPacks& packs, std::string packId, ContentPackPlace place);
  Task<bool> OfferPlayAsync(IContentPacks& packs, std::vector<std::string> packIds);
  // Called when a file is missing. The player can only download it or leave to the menu.
  Task<bool> RecoverAsync(IContentPacks& packs, std::optional<std::string> packId);
  void ShowDownloads(IContentPacks& packs, ContentPackPlace place);

  struct Button {
    LocString Text;
    ContentPackChoice Choice;
  };
  static Button DoneButton(ContentPackPlace place);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  using Choice = ContentPackChoice;
  using Place = ContentPackPlace;
  using WaitResult = ContentPackAnalytics::WaitResult;
  enum class View : uint8_t { Door, Ask, Wait, Progress, Error, Done, Missing };

  // The requests for which the window was opened
  void Begin(IContentPacks& packs, std::optional<std::string> packId, std::vector<std::string> offered);
  void Block();
  void Follow(const std::vector<std::string>& ids);
  void TakeOver(const std::string& packId);

  // Reactions to the state of the downloads
  void OnStatusChanged(const ContentPackStatus& status);
  void OnAutoChanged();
  void DecidePlay();
  void Refresh();
  void Show(View view);
  void ShowWait(Place place);
  void ShowAmount();

  // Actions of the player
  void Download(bool all);
  void StartDownloads();
  void PressPrimary();
  void PressSecondary();
  void PressCancel();
  void OnClosing();
  Choice LeftChoice() const;
  void Answer(Choice choice);
  void Dismiss(Choice choice);
  void Finish(bool value);
  void StopListening();
  void CloseSoon();
  void Prompt(Place place);
  void ReportWait(WaitResult result);

  // The content of the views, in content_pack_pages.cpp
  ContentPackPage PageOf(View view) const;
  ContentPackPage DoorPage() const;
  ContentPackPage AskPage() const;
  ContentPackPage WaitPage() const;
  ContentPackPage ProgressPage() const;
  ContentPackPage ErrorPage() const;
  ContentPackPage DonePage() const;
  ContentPackPage MissingPage() const;
  LocString PlaceName() const;
  void ShowTopBar(View view);

  Ref<ContentPackCard> _frame;
  Ref<UILocalizedLabel> _topBarTitle;
  Ref<UiImage> _topBarIcon;
  Ref<SceneObject> _topBarCurrencies;
  Ptr<Sprite> _placeIcon, _downloadIcon, _missingIcon;

  Ref<IContentPacks> _packs;
  std::optional<std::string> _packId;  // set by OfferAsync, and by RecoverAsync if the pack is known
  std::vector<std::string> _offered;
  Place _askedFrom = Place::Door;
  std::string _choicePack;  // for the analytics
  bool _isBlocking = false;
  LocString _leftText;  // if set, replaces the text of the secondary button
  Choice _leftChoice = Choice::Close;

  CompletionSource<bool> _result{this};
  ContentPackProgress _progress;
  ContentPackAmount _amount;
  std::optional<View> _view;
  bool _isFollowing = false, _wantsAll = false, _hasChosenDownload = false, _waitsForAnswer = false;
  std::set<Place> _prompted;
  Place _waitPlace = Place::Start;
  std::optional<double> _waitStarted;
};
