/*
 * Decides whether a free draft is possible and requests it. The amount depends on the barracks,
 * and it must fit under the soldier limit as a whole. `draftFree` checks the battle and the room
 * itself, but not the remaining time or number of drafts, which `isFreeReady` covers.
 */
#include "features/city/Draft.h"

#include <algorithm>

#include "config/lookups/types.h"
#include "features/city_battle/CityBattleMenuLayer.h"
#include "state/city.h"
#include "state/city_battle.h"
#include "state/city_life.h"
#include "state/PlayerQueries.h"
#include "ui/CCNoticeLayer.h"

using namespace Protocol;

int Draft::freeAmount() {
    constexpr int soldiersPerLevel = 18;
    return CCDataTools::GetMaxLimitBase(soldiersPerLevel) * G::buildingLevel(Building::Barracks);
}
// There are no partial drafts. With a limit of 1000 and an amount of 180, 820 soldiers leave room,
// but 821 don't. The sum uses 64 bits so that it can't overflow.
bool Draft::hasRoom() { return int64_t(G::charInfo.soldiers) + freeAmount() <= soldierLimit(); }
int64_t Draft::secondsLeft() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::FreeDraft].surelyLeft(); }
bool Draft::isFreeReady() { return G::freeDraftTimes > 0 && secondsLeft() == 0 && hasRoom(); }

bool Draft::refusesInBattle(Widgets* screen) {
    const bool isBattle = G::s_cityDefenseBattleStatus.state == Packet_S2C_CityDefenseBattleStatus::InBattle;
    if (!isBattle || CityBattleMenuLayer::isCanZB()) return false;
    screen->tell(game_str("cities.battle.text109"), OneLine, 60);
    return true;
}

void Draft::draftFree(Widgets* screen, CCNoticeLayer* notices, CCPoint refusalAt, Callback<> drafted) {
    if (refusesInBattle(screen)) return;
    if (!hasRoom()) return notices->showMsg("Draft.freesoldiry", "0xff0000", refusalAt);
    const int amount = freeAmount();
    // `before` is copied now, since the reply changes the soldiers. If 500 have come and the free
    // amount is 180, the player reads 180.
    const auto tellGain = [drafted, amount, before = G::charInfo.soldiers] {
        // If a paid draft was still unanswered, `gained` also contains its soldiers. Don't report those as free.
        const int gained = int(G::freeDraft.soldiers - before);
        toast(game_str("draft.free.soldier.tip", std::min(gained, amount)));
        drafted();
    };
    screen->request(Packet_C2S_Draft{1, uint32_t(amount)}, {S_2_C_DRAFT_FREE_SOLDIER}, tellGain, Quietly);
}
