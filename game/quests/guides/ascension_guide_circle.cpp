#include "game/quests/guides/ascension_guide_circle.hpp"

#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

void AscensionGuideCircle::Show(std::vector<Member> remaining) {
  _remaining = std::move(remaining);
  const auto fullest =
      std::ranges::max_element(_remaining, {}, [this](const Member& member) { return CountOf(*member.Item); });
  _item = fullest == _remaining.end() ? nullptr : fullest->Item;
}

int AscensionGuideCircle::CountOf(const ItemData& item) const {
  return int(std::ranges::count(_remaining, &item, [](const Member& member) { return member.Item.Get(); }));
}

bool AscensionGuideCircle::IsOpen() const { return !_remaining.empty() && Facade::DateTimeProvider->UtcNow() < Until; }
