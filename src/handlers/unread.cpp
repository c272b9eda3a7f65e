// No screen reads the content of these messages. Some screens only wait until such a message arrives. If a feature
// needs the content, move the message's row to the handlers of that feature.
#include "state/unread.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::s_instanceRefreshTime>(S_2_C_INSTANCE_REFRESH_TIME),
    keep<&G::s_exchangeSuperSkillReward>(S_2_C_EXCHANGE_SUPER_SKILL_REWARD),
    mark(S_2_C_ELITE_ATTACK_NUM),
    keep<&G::s_ancientCityMove>(S_2_C_ANCIENT_CITY_MOVE),
    keep<&G::s_detourAncientCity>(S_2_C_ANCIENT_CITY_DETOUR),
    keep<&G::s_ancientCityQuestTimes>(S_2_C_ANCIENT_CITY_QUEST_TIMES),
    keep<&G::s_sendBuyMilitoryOrderTimes>(S_2_C_SEND_BUY_MILITORY_ORDER_TIMES),
};
