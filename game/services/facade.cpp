#include "game/services/facade.hpp"

#include "engine/core/start_up.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/platform/attribution.hpp"
#include "game/platform/consent.hpp"
#include "game/platform/custom_user_id_provider.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/services.hpp"
#include "game/services/time/date_time_provider.hpp"

namespace {
Ref<ICustomUserIdProvider> customUserIdProvider;
Ref<IGdprProvider> gdprProvider;
Ref<IATTProvider> attProvider;
Ref<IMmpProvider> mmpProvider;
}  // namespace

START_UP(ResetStatics, &Facade::Clear);

// Other members that are a Ref needn't be cleared: they are null once their objects are destroyed.
void Facade::Clear() {
  Services::End();
  Gameplay = {};  // waits that are tied to a destroyed Gameplay would be cancelled
  CurrentRestoreGoldPositionOverride.reset();
  DataLoaded = {};
  Items = {};
  Modifiers = {};
  FreePacks = {};
  MerchantDataOrders = {};
  MasterySkills = {};
  Masteries = {};
  UniqueMechanics = {};
  EquipmentSets = {};
  EquipmentSetsByEquipment = {};
  Tooltips = {};
  Dungeons = {};
  Bosses = {};
  ItemStylesCollection = {};
  CraftingModifiersProvider = {};
  CurrencyIcons = {};
  PersistedRng::StorageProvider = [] { return Storage; };
  MerchantOrdersQuests::NowProvider = [] { return DateTimeProvider ? DateTimeProvider->Now() : DateTime::Now(); };
}

ICustomUserIdProvider& Facade::CustomUserIdProvider() {
  if (!customUserIdProvider) customUserIdProvider = &Services::Add<::CustomUserIdProvider>(Host->Prefs);
  return *customUserIdProvider;
}

IGdprProvider& Facade::GdprProvider() {
  if (!gdprProvider) gdprProvider = &Services::Add<UmpGdprProvider>(Host->Consent.get());
  return *gdprProvider;
}

IATTProvider& Facade::AttProvider() {
  if (!attProvider) attProvider = &Services::Add<DummyATTProvider>();
  return *attProvider;
}

IMmpProvider& Facade::MmpProvider() {
  if (!mmpProvider) mmpProvider = &Services::Add<TenjinMmpProvider>(*Host, &CustomUserIdProvider());
  return *mmpProvider;
}
