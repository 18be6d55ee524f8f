// Pyrrhos, the blacksmith of the mountain city. He has a quest for a hero who brings a gorgon's tail, and the schema of
// the sickle that cuts the cursed straw.
#include "engine/render/sprite.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/npcs/conversation.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/shopkeepers/shopkeeper.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/giving/window_give_item_selection.hpp"

// Added to the object of his Shopkeeper component, which says his lines.
class PyrrhosBlacksmith : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override { _speech.Validate(check); }

 private:
  struct Talk : Entity, IAdditionalInteraction {
    explicit Talk(PyrrhosBlacksmith& smith) : Entity(&smith), Smith(smith) {}
    Ref<IInteractable> Interactable() override { return Smith._merchant; }
    PyrrhosBlacksmith& Smith;
  };
  struct GorgonTailQuest : Talk {
    using Talk::Talk;
    LocString Name() const override { return {"Master", "Gorgon Tail"}; }
    Task<Ptr<Sprite>> IconProvider() override { return AssetRef<Sprite>("function_icon_tool_3").LoadSafe(); }
    void Interact(PlayerInteractor&) override { Smith.TellOfTheTail().Detach(); }
  };
  struct CursedStrawField_AskBlacksmithForSickle_Quest : Talk {
    using Talk::Talk;
    LocString Name() const override { return {"Master", "The Sickle"}; }
    Task<Ptr<Sprite>> IconProvider() override { return AssetRef<Sprite>("function_icon_exclamation").LoadSafe(); }
    void Interact(PlayerInteractor&) override { Smith.TellOfTheSickle().Detach(); }
  };

  static GorgonTail& Tail() { return HeroQuests().GorgonTail; }
  static Inventory& Bag() { return Facade::Storage->CurrentCharacterStorage().Inventory; }

  void GreetHero(const Player& hero);
  bool Offer(Talk& talk);  // returns whether it wasn't offered before
  Task<> TellOfTheTail();
  Task<> TellOfTheSickle();

  Task<bool> TryGiveItemsFor(std::vector<Reward> schemas, Ref<Quest> step);
  Task<bool> FollowUp(Showing when);  // advances the quest to match the lines heard; returns whether the hero got items
  Task<bool> AskForForged(std::vector<Reward> schemas, Ref<Quest> step, Showing when);

  Ref<Shopkeeper> _merchant;
  Ptr<const ItemData> _gorgonTail;
  std::vector<Reward> _basicSchemas, _specialSchemas, _gorgonTailQuestRewards, _sickleSchemaRewards;

  Conversation _speech{this};
  TalkList _questEntries{_speech, "Pyrrhos-gorgontail-{0}", 10};
  TalkList _dialogues{_speech, "Kostas-blacksmith-sickle-{0}", 2, "{0}-sickle"};
  GorgonTailQuest _gorgonTailTalk{*this};
  CursedStrawField_AskBlacksmithForSickle_Quest _sickleTalk{*this};
};
REGISTER_TYPE(PyrrhosBlacksmith);

namespace {
constexpr std::string_view Source = "PyrrhosBlacksmith";

std::vector<Ptr<CraftingSchemaData>> SchemasOf(const std::vector<Reward>& rewards) {
  std::vector<Ptr<CraftingSchemaData>> schemas;
  for (const Reward& reward : rewards)
    if (const auto schema = reward.Item.As<CraftingSchemaData>()) schemas.push_back(schema);
  return schemas;
}

void MarkSchemasAsQuestItems(const std::vector<Ptr<IInventoryItem>>& received, const Quest& step) {
  for (const auto& item : received)
    if (item->Data<CraftingSchemaData>()) item->SetTag(InventoryItemTags::QuestGuid, std::string(step.Key()));
}
}  // namespace

void PyrrhosBlacksmith::Describe(Fields& f) {
  f("guid", _speech.Id, Fill::Required);
  f("merchant", _merchant, Fill::Self);
  f("gorgonTail", _gorgonTail, Fill::Required);
  f("basicSchemas", _basicSchemas);
  f("specialSchemas", _specialSchemas);
  f("gorgonTailQuestRewards", _gorgonTailQuestRewards);
  f("sickleSchemaRewards", _sickleSchemaRewards);
}

void PyrrhosBlacksmith::OnFirstFrame() {
  _merchant->InteractableDetected.Add(this, [this](PlayerInteractor& hero) { GreetHero(hero.Player()); });
}

// Called when the hero comes near, since the smith isn't loaded anew for each visit. The smith speaks first if the hero
// has a gorgon's tail and hasn't heard about it yet.
void PyrrhosBlacksmith::GreetHero(const Player& hero) {
  const bool wantsSickle = HeroQuests().CursedStrawField.AskBlacksmithForSickle.IsActive();
  if (wantsSickle) Offer(_sickleTalk);
  if (!InventoryExtensions::HasItem(Bag(), *_gorgonTail) || Tail().IsCompletedSuccessfully()) return;
  const bool isNews = Offer(_gorgonTailTalk);
  if (isNews && _questEntries.Heard() <= 1) _merchant->ShowDialogOnDetected = false;
  if (_questEntries.Heard() == 0 && !EnemyClass::IsHunted(hero)) TellOfTheTail().Detach();
}

bool PyrrhosBlacksmith::Offer(Talk& talk) { return AddUnique(_merchant->AllInteractions, Ref<IInteraction>(&talk)); }

// The smith may be unloaded while he speaks: the hero still gets what he has earned by then. If the hero asks again
// before a line is over, he first gets what that line was about, or the next one would praise what he has yet to forge.
Task<> PyrrhosBlacksmith::TellOfTheTail() {
  if (_questEntries.Heard() > 0 && co_await FollowUp(Showing::AtOnce)) co_return;
  if (Tail().ForgeBasicSchemas.IsActive()) {
    if (!co_await TryGiveItemsFor(_basicSchemas, &Tail().ForgeBasicSchemas)) co_return;
    MarkActive(Tail().WhatsNext);
  }
  if (Tail().ForgeSpecialSchemas.IsActive()) {
    if (!co_await TryGiveItemsFor(_specialSchemas, &Tail().ForgeSpecialSchemas)) co_return;
    MarkActive(Tail().ReceiveGorgonTailSchemas);
  }
  if (!_merchant || (_questEntries.IsOver() && Facade::DialogueOverlay->EndLineBefore(&_gorgonTailTalk))) co_return;
  const Ref<Quests> quests = &HeroQuests();
  const auto line = _merchant->Say(_questEntries.Next(), &_gorgonTailTalk);
  const int heard = _questEntries.Heard();
  co_await line->WaitForCompletion();
  if (quests != &HeroQuests()) co_return;         // another hero is played by now, who hasn't earned it
  if (heard != _questEntries.Heard()) co_return;  // the next line has begun, and its call does the rest
  if (_merchant) _merchant->ShowDialogOnDetected = true;
  co_await FollowUp(Showing::AtEase);
}

Task<bool> PyrrhosBlacksmith::FollowUp(Showing when) {
  const int heard = _questEntries.Heard();
  MarkActive(Tail().AskAboutTheGorgonTail);
  if (heard >= 4) {
    MarkCompleted(Tail().AskAboutTheGorgonTail);
    if (co_await AskForForged(_basicSchemas, &Tail().ForgeBasicSchemas, when)) co_return true;
  }
  if (heard >= 7) {
    MarkCompleted(Tail().WhatsNext);
    if (co_await AskForForged(_specialSchemas, &Tail().ForgeSpecialSchemas, when)) co_return true;
  }
  if (heard < 9) co_return false;
  MarkCompleted(Tail().ReceiveGorgonTailSchemas);
  if (!MarkCompleted(Tail())) co_return false;
  co_await ShowReceivedItems(ReceiveQuestRewards(_gorgonTailQuestRewards, Source), when);
  co_return true;
}

// Gives the hero the schemas, once. They and the items forged from them are marked until `step` is completed.
Task<bool> PyrrhosBlacksmith::AskForForged(std::vector<Reward> schemas, Ref<Quest> step, Showing when) {
  if (!MarkActive(*step)) co_return false;
  const auto received = ReceiveQuestRewards(schemas, Source);
  MarkSchemasAsQuestItems(received, *step);
  co_await ShowReceivedItems(received, when);
  co_return true;
}

// Takes one item for each schema, which must have been forged from it, and completes the step. Returns false if the
// hero gives none.
Task<bool> PyrrhosBlacksmith::TryGiveItemsFor(std::vector<Reward> schemas, Ref<Quest> step) {
  std::vector<Window_GiveItemSelection::SlotRequirement> slots;
  for (const auto& schema : SchemasOf(schemas)) {
    auto isSuchAPiece = [schema](IInventoryItem& item) {
      return item.Data() && item.Data()->Guid() == schema->Result()->Guid();
    };
    auto isForgedFromIt = [schema](IInventoryItem& item) {
      const auto origin = item.TryGetTag(InventoryItemTags::CraftedFromSchemaGuid);
      return origin && origin->Value() == schema->Guid().ToString();
    };
    slots.push_back({.Filter = {this, isSuchAPiece}, .InteractionValidation = {this, isForgedFromIt}});
  }
  if (const bool asksForAny = !slots.empty();
      asksForAny && (co_await AskForItems(std::move(slots), "give-forged")).empty())
    co_return false;
  MarkCompleted(*step);
  co_return true;
}

Task<> PyrrhosBlacksmith::TellOfTheSickle() {
  if (_dialogues.IsOver() && Facade::DialogueOverlay->EndLineBefore(&_sickleTalk)) co_return;
  const Ref<Quests> quests = &HeroQuests();
  co_await _merchant->Say(_dialogues.Next(), &_sickleTalk)->WaitForCompletion();
  if (quests != &HeroQuests()) co_return;
  CursedStrawField& curse = quests->CursedStrawField;
  const bool isNews = MarkCompleted(curse.AskBlacksmithForSickle);
  MarkActive(curse.ForgeTheSickle);
  if (isNews) GrantQuestRewards(_sickleSchemaRewards, std::string(Source)).Detach();
}
