#include "features/city_battle_league/League.h"

#include "config/lookups/presentation.h"
#include "state/arena.h"

int64_t League::now() { return Arrived::now() + GlobelValue::s_athleticsFixServerTimeDelta; }

League::Reward::Reward(const CCXMLData& row) {
    auto texts = CCDataTools::getRewardIconPathAndNameAndCount(row.number("costType"), row.number("value"), false);
    texts.resize(3);
    icon = texts[0], name = texts[1], count = texts[2];
}
