// A power for tests, which can be put on any weapon. It uses what many powers have: pips, a cooldown, a share of a
// swing's damage, and a reward for a perfect block.
#include "engine/data/data_reader.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/mechanics/defence/perfect_block.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr int HitsCounted = 5;

// The data side of the power. It names its tracker by a forward declaration, because the tracker's
// own base class needs this type in turn.
struct ConsolePower : WeaponPower<class ConsolePowerTracker> {
  bool HasReadyPip() const override { return true; }
  bool HasCountPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {}; }
};

// Half of a swing's damage also hits the nearest other enemy, once in ten seconds. The power counts hits up to five.
class ConsolePowerTracker : public PairWeaponTrackerOf<ConsolePower> {
  // The log has to exist before the first hit, since OnHit uses it without a test. Hits that kill
  // are counted too.
  void Begin() override {
    _log = CreateDamageLog();
    ShowCount(0, HitsCounted);
    ListenToWeaponHits({this, &ConsolePowerTracker::OnHit}, Victims::AlsoKilled);
    _block.Begin(2.5, 3);  // seconds; a window long enough for testers
    _block.Perfect.Add(this, &ConsolePowerTracker::OnPerfectBlock);
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Swap, this, [this](DamageValidationEventArgs& hit) {
      // Only hits that carry the tag of a blocked attack are offered to the perfect block.
      if (hit.CustomData.Has<AttackBlockedEventTag>()) _block.TryHold(hit);
    });
  }
  void OnHit(const Weapon::HitArgs& hit, AI& struck) {
    // Runs from 1 to 5 and starts again: 4 becomes 5, and 5 becomes 1. The full count therefore
    // stays visible until the next hit.
    _hits = _hits % HitsCounted + 1;
    ShowCount(_hits, HitsCounted, _hits == HitsCounted);
    const Ref<AI> other = EnemyClass::NearestEnemy(struck.Tf().Position(), 4, &struck);
    // Comes after the counting, so hits count during the cooldown and without a second enemy as
    // well. The cooldown starts only once damage has been dealt, so a hit with nobody else near
    // doesn't use it up.
    if (!other || IsCoolingDown()) return;
    const auto blow = BlowFrom(struck.Tf().Position(), {.CorpsePush = Vec3::Up * 6});
    DealShareOfSwing(*_log, hit.Health, other->Health(), 0.5f, {.Extra = {blow}});
    StartCooldown(10);
  }
  void OnPerfectBlock() {
    const AssetRef<AudioEffect> sound("AudioEffect-power-chime");
    const auto glint = Assets::Load<Template>("Power-Glint").ReleaseWithScene().Result();
    PerfectBlock::Show(Player(),
                       {.Sfx = sound, .Vfx = glint, .Key = "ring-monolith-popup", .Color = MechanicWords::Gold});
    // Fills the count at once, whatever it was. The next hit then begins again at 1.
    ShowCount(_hits = HitsCounted, HitsCounted, true);
  }
  std::unique_ptr<HitDamageLog> _log;
  PerfectBlock _block{this};
  int _hits = 0;
};

// Answers each reference that the reader looks up with the same power, whatever its name, and lets
// every check pass. The name in the JSON of PutOn therefore needs no matching entry.
struct ThePower final : References {
  Entity* Find(std::string_view, const TypeInfo&, DataReader&) override { return Power.Get(); }
  void Check(std::string_view, const TypeInfo*, DataReader&) override {}
  Ptr<ConsolePower> Power = Assets::Create<ConsolePower>("console-power");
};

void PutOn(std::string item) {
  auto* equipment = As<EquipmentData>(&Finding::Item(item));
  if (!equipment) throw std::invalid_argument("it can't be worn");
  ThePower power;
  DataReader reader(item, &power);
  // Feeds the item a small JSON text through its own described fields, as if it came from a data
  // file. This changes the data of the item kind, not a single weapon.
  reader.ReadFields(equipment, JsonDocument(R"({"uniqueMechanics": ["power"]})").Root(), equipment->DescribedFields());
}
}  // namespace

DEBUG_COMMAND(&PutOn,
              {.Prefix = "power",
               .Name = "put-on",
               .Description = "Give all weapons of a kind a power, until the game ends: half of a swing befalls "
                              "another enemy, hits are counted, and a guard raised just in time fills the count. Equip "
                              "one after that",
               .Options = {{"item"}}});
