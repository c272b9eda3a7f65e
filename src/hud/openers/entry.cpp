// Starts what runs in the background while a map is open, like the news and the assistant. Also reminds the player of
// battles.
#include "engine/Screen.h"
#include "features/assistant/CAssistantListennerLayer.h"
#include "features/newbie_guides/NewBieGuideLayer.h"
#include "hud/AutoRuns.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/CCPublicNoticeLayer.h"
#include "hud/DayOnlineTime.h"
#include "hud/News.h"
#include "hud/openers/Openers.h"
#include "net/Mark.h"
#include "net/messages/events.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/Activity.h"
#include "state/CCDataUitls.h"
#include "state/city_battle.h"
#include "state/event_details.h"
#include "state/family.h"
#include "state/overlay.h"
#include "state/plunder.h"
#include "state/world_boss.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

static void loadWifeInfos(Hud hud) {
    if (G::mainLevel() < 120) {
        G::bosomFriendSysInfo.wifeId = 0;
        return;
    }
    const auto ask = [] {
        if (const uint32_t wife = G::bosomFriendSysInfo.wifeId) send(Packet_C2S_BosomFriendPersonalInfo{wife});
    };
    hud.await({S_2_C_BOSOM_FRIEND_SYS_INFO}, ask, Quietly);
}

void startListeners(Hud hud) {
    add(&hud, make<CCPublicNoticeLayer>());
    add(&hud, make<DayOnlineTime>());
    add(&hud, make<News>(hud));
    add(&hud, make<AutoRuns>());
    loadWifeInfos(hud);
    askForQuestionnaire(hud);
}

// Asks the player to join the running city battle, or enters it at once if he has chosen that. Does nothing outside the
// city.
static void offerCityBattle(Hud hud) {
    if (!dynamic_cast<CCMainCtiyScene*>(hud.getParent())) return;
    G::s_isFirstInGame = false;
    if (G::s_isAutoEnterCityBattle)
        hud.agree(hud.CityBattle);
    else
        hud.pose(hud.CityBattle);
}
static void watchCityBattle(Hud hud) {
    const auto isOpen = [] {
        return G::mainLevel() > 80 &&
               G::s_cityDefenseBattleStatus.state == Packet_S2C_CityDefenseBattleStatus::InBattle;
    };
    if (isOpen()) {
        send(Packet_C2S_CityDefenseBattleReEnter());
        if (G::s_isFirstInGame) offerCityBattle(hud);
        return;
    }
    takeMark(S_2_C_CITY_DEFENSE_BATTLE_FORMATION);  // ignore the message of an earlier battle
    const auto begins = [&hud, isOpen] {
        if (isOpen()) offerCityBattle(hud);
    };
    hud.when([] { return !NewBieGuideLayer::isAnyOpen() && takeMark(S_2_C_CITY_DEFENSE_BATTLE_FORMATION); }, begins,
             Quietly);
}

void startEntryTasks(Hud hud) {
    watchCityBattle(hud);
    constexpr int assistantTag = 48;  // the layer still exists if the player returns to this map after a battle
    if (G::mainLevel() >= 110 && !hud.getChildByTag(assistantTag))
        hud.addChild(make<CAssistantListennerLayer>(), 0, assistantTag);
    // Wait for this condition, because the replies to the map's requests may not have arrived yet.
    const auto plunderGoesOn = [] {
        return !NewBieGuideLayer::isAnyOpen() && G::s_crossServerPlunderNeedShowTip &&
               G::s_crossServerPlunderWarStatus.status == Packet_S2C_CrossServerPlunderWarStatus::Fighting &&
               G::s_crossServerPlunderWarGetServerTimer.endTime > CCDataUitls::serverTime() &&
               !Screen::find("CCCrossPlunderDialog").node;
    };
    hud.when(
        plunderGoesOn, [&hud] { hud.pose(hud.CrossPlunder); }, Quietly);
    if (G::s_crossServerWorldBossNeedShowTip && G::mainLevel() >= 125 &&
        G::s_crossServerWorldBossStatus.canBeFought() &&
        CCDataTools::getWorldBossState() != 0)  // the status may be from yesterday
        hud.pose(hud.WorldBoss);
}

void sendGetDiscountActivityInfoPackage(Hud) {
    G::s_isGetDiscountInfo = true;
    send(Packet_C2S_ActivityInfo{Activity::Discounts});
}
}  // namespace Openers
