#include "state/epiphany.h"

#include "net/Handlers.h"

using namespace Protocol;

static void general_Eat_Food(const Packet_S2C_GeneralEatFood& meal) {
    auto& known = G::epiphanyInfo;
    if (meal.generalId != known.generalId || meal.food >= known.stock.size()) return;
    known.stock[meal.food] = meal.stock;
    known.eaten[meal.food] = meal.eaten;
}

static const Handlers NAMELESS{keep<&G::epiphanyInfo>(S_2_C_GENERAL_EPIPHANY_INFO),
                               take<general_Eat_Food>(S_2_C_GENERAL_EAT_FOOD)};
static const Until NAMELESS(AnotherRole, G::curEpiphqnyQualityType);
