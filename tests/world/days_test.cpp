// Tests the daily limits, on the sample server and in the game.
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/arena.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/city.h"
#include "state/equipment_draw.h"
#include "state/event_states.h"
#include "state/family.h"
#include "state/GlobelValue.h"
#include "state/legion.h"
#include "state/login_rewards.h"
#include "state/nation_politics.h"
#include "state/patrol.h"
#include "state/production.h"
#include "state/school.h"
#include "state/shops.h"
#include "state/tavern.h"
#include "state/towers_rider.h"
#include "state/travel_board.h"
#include "support/Apart.h"
#include "support/Numbers.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace G = GlobelValue;

namespace {

struct DailyLimits : PlayerTest {
    void moveClockTo(int hour) {
        tm date = CCDataUitls::localDate(Clock::now());
        date.tm_mday += hour < date.tm_hour;
        date.tm_hour = hour, date.tm_min = date.tm_sec = 0;
        Clock::set(double(mktime(&date)));
        stage.run(1.1f);
    }
    // Lets time pass in a few long frames. This is faster than `run`.
    void pass(float seconds) {
        for (; seconds > 0; seconds -= 0.25f) {
            Clock::advance(0.25);
            CCDirector::shared().frame(0.25f);
            stage.frame();
        }
    }
    // Returns the numbers on the screen, without countdowns.
    ::Numbers steadyNumbers() {
        ::Numbers numbers;
        pass(1.25f);
        numbers.keepSteady({});
        return numbers;
    }
    ::Numbers show(const std::string& screen) {
        CCDirector::shared().purge();
        CCDirector::shared().runScene(make<CCScene>());
        stage.frame();
        Openable::open(screen);
        pass(2);
        return steadyNumbers();
    }
};

TEST_F(DailyLimits, ANewDayBeginsAtFourEvenIfThePlayerIsOnline) {
    const char* const tire =
        "asks(C_2_S_BUY_MILITARY_ORDERS) for _ = 1, 5 do "
        "asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(1), u32(1), u8(1), u8(0)) end "
        "asks(C_2_S_LOOKUP_INSTANCE_NPC_INFO, u32(1), u32(1))";
    arrives(tire);
    EXPECT_EQ(G::charInfo.ordersBought, 1u);
    EXPECT_EQ(G::charInfo.orders, 16u);
    EXPECT_EQ(G::npcInfo.attacksLeft, 0);
    const size_t gifts = G::g_sevenDaysLoginRewardInfo.days.size();
    moveClockTo(3);
    EXPECT_EQ(G::charInfo.orders, 16u);
    moveClockTo(4);
    EXPECT_EQ(G::charInfo.ordersBought, 0u);
    EXPECT_EQ(G::charInfo.orders, 20u);
    EXPECT_EQ(G::g_sevenDaysLoginRewardInfo.days.size(), gifts + 1);
    arrives("asks(C_2_S_LOOKUP_INSTANCE_NPC_INFO, u32(1), u32(1))");
    EXPECT_EQ(G::npcInfo.attacksLeft, 5);

    arrives(tire);
    logIn("veteran");
    moveClockTo(5);
    logIn("newcomer");
    EXPECT_EQ(G::charInfo.orders, 16u);
    logIn("veteran");
    moveClockTo(4);
    logIn("newcomer");
    EXPECT_EQ(G::charInfo.orders, 20u);
}

// A daily limit, for example of levies. `use` and `ask` are scripts for the server, and empty if they aren't needed.
// `use` takes the limited action once. `ask` requests the number that `told` returns. At the beginning of a day, this
// number is `fresh`.
struct Limit {
    const char *name, *use, *ask;
    int64_t (*told)();
    int64_t fresh;
};
const Limit limits[] = {
    {"patrols", "asks(C_2_S_PATROL_OK)", "asks(C_2_S_PATROL_INFO)", [] { return int64_t(G::patrolInfo.freeLeft); }, 16},
    {"levies", "asks(C_2_S_COLLECTION)", "asks(C_2_S_LOAD_COLLECTION_INFO)",
     [] { return int64_t(G::collectionInfo.leviesUsed); }, 0},
    {"military orders", "asks(C_2_S_BUY_MILITARY_ORDERS)", "", [] { return int64_t(G::charInfo.ordersBought); }, 0},
    {"plunders", "asks(C_2_S_PLUNDER_RES, u32(17), u32(1), u8(1))", "",
     [] { return int64_t(G::charInfo.plundersUsed); }, 0},
    {"talks at home", "asks(C_2_S_BOSOM_FRIEND_NPC_REWARD, u32(player.harem.found[2]))",
     "asks(C_2_S_BOSOM_FRIEND_INFO)", [] { return int64_t(G::bosomFriendInfo.talkCount); }, 0},
    {"talks in the tavern", "asks(C_2_S_TALK_2_NPC)", "asks(C_2_S_TAVERN_LOAD_TAVERN_INFO)",
     [] { return int64_t(G::s_tavernLoadTavernInfo.talksUsed); }, 0},
    {"other taverns", "asks(C_2_S_TAVERN_LOOK_FOR_OTHER_CITY)", "asks(C_2_S_TAVERN_LOAD_TAVERN_INFO)",
     [] { return int64_t(G::s_tavernFreeExpireTime.searchesUsed); }, 0},
    {"challenges", "", "asks(C_2_S_ENTER_ATHLETICS)", [] { return int64_t(G::s_loadAthleticsInfo.usedTimes); }, 0},
    {"new projects", "asks(C_2_S_GENERAL_SCHOOL_PROJECT_REFRESH, u32(0))",
     "asks(C_2_S_GENERAL_SCHOOL_CHILD_TEACHER, u32(0), u32(0))",
     [] { return int64_t(G::generalSchoolProjectInfo.refreshes); }, 0},
    {"donations", "asks(C_2_S_CONTRIBUTE, u32(19), u32(0), u32(1000))", "asks(C_2_S_PER_DAY_CONTRIBUTE)",
     [] { return int64_t(G::perDatContribute.donated); }, 0},
    {"throws", "asks(C_2_S_PLAY_DICE)", "asks(C_2_S_ENTER_TRAVEL_WORLD)",
     [] { return int64_t(G::s_enterTravelWorld.leftTimes); }, 36},
    {"shakes", "asks(C_2_S_ACTIVITY_SHAKE)", "asks(C_2_S_LOAD_ACTIVITY_SHAKE_INFO)",
     [] { return int64_t(G::activityShakeInfo.shakesToday); }, 0},
    {"draws", "asks(C_2_S_APPOINT_ITEM, u32(1), u32(0))", "asks(C_2_S_LOAD_APPOINT_INFO)",
     [] { return int64_t(G::appointInfo.freeSilverUsed); }, 0},
    {"caravans", "asks(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH)", "asks(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_INFO)",
     [] { return int64_t(G::etchedHouseCaravanInfo.dispatchCount); }, 0},
    {"the salary", "asks(C_2_S_DRAW_SALARY)", "asks(C_2_S_LOAD_OFFICIALPOSITION)",
     [] { return int64_t(G::officialPosition.isDrawn); }, 0},
    {"new soldiers", "asks(C_2_S_REBUILD_SOLDIER, u32(1))", "asks(C_2_S_ALLGENERAL_INFO)",
     [] { return int64_t(G::allGeneralInfo.freeRebuildUsed); }, 0},
    {"levels for gold", "asks(C_2_S_SUDDEN_FLIGHT, u32(1), u8(0), u8(1))", "asks(C_2_S_ALLGENERAL_INFO)",
     [] { return int64_t(G::allGeneralInfo.goldFlightCount); }, 0},
    {"the check-in", "asks(C_2_S_VITALITY_CHECKIN)", "asks(C_2_S_VITALITY_LOAD)",
     [] { return int64_t(G::vitalityInfo.canCheckIn); }, 1},
    {"new goods", "asks(C_2_S_SHOP_ITEM_REFRESH)", "asks(C_2_S_SHOP_ITEM_INFO)",
     [] { return int64_t(G::s_shopItemInfo.refreshes); }, 0},
};

TEST_F(DailyLimits, StartAgainOnTheNextDay) {
    logIn("veteran");
    for (const Limit& one : limits) arrives(one.use);
    logIn("veteran");
    for (const Limit& one : limits) {
        arrives(one.ask);
        EXPECT_NE(one.told(), one.fresh) << "the server still allows as much as before: " << one.name;
    }
    moveClockTo(4);
    logIn("veteran");
    for (const Limit& one : limits) {
        arrives(one.ask);
        EXPECT_EQ(one.told(), one.fresh) << one.name;
    }
}

TEST_F(DailyLimits, AnOpenScreenShowsTheNewLimitsWhenADayBegins) {
    logIn("veteran");
    for (const Limit& one : limits) arrives(one.use);
    arrives(R"(player.hunts, player.prisonFights, player.stable.rushes = 0, 3, 2
        player.arena.exchanges, player.school.lessons, player.travel.throws = 2, 5, 0 asks(C_2_S_HORSE_INFO))");
    stage.moveServer(0);
    moveClockTo(3);
    Clock::advance(3590);
    for (const std::string& screen : Openable::names()) {
        if (!::Numbers::mustLast(screen)) continue;
        SCOPED_TRACE(screen);
        apart([&] {
            const ::Numbers before = show(screen);
            Clock::advance(15);
            pass(2);
            const ::Numbers now = steadyNumbers();
            EXPECT_EQ(now.olderThan(show(screen), before), "");
        });
    }
}

}  // namespace
