// Tests the daily limits, on the sample server and in the game.
#include "app/CCDataUitls.h"
#include "app/GlobelValue.h"
#include "engine/Clock.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/arena.h"
#include "state/campaign.h"
#include "state/city.h"
#include "state/equipment_draw.h"
#include "state/event_states.h"
#include "state/family.h"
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

struct Days : PlayerTest {
    Days() { arrives("function asks(id, ...) received(player.link, u32(id) .. table.concat { ... }) end"); }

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

TEST_F(Days, ADayBeginsAtFourForWhoPlaysAndForWhoComesBack) {
    const char* const tire =
        "asks(117) for _ = 1, 5 do asks(245, u8(0), u32(1), u32(1), u8(1), u8(0)) end asks(300, u32(1), u32(1))";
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
    arrives("asks(300, u32(1), u32(1))");
    EXPECT_EQ(G::npcInfo.attacksLeft, 5);

    arrives(tire);
    enter("veteran");
    moveClockTo(5);
    enter("newcomer");
    EXPECT_EQ(G::charInfo.orders, 16u);
    enter("veteran");
    moveClockTo(4);
    enter("newcomer");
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
    {"patrols", "asks(471)", "asks(469)", [] { return int64_t(G::patrolInfo.freeLeft); }, 16},
    {"levies", "asks(350)", "asks(349)", [] { return int64_t(G::collectionInfo.leviesUsed); }, 0},
    {"military orders", "asks(117)", "", [] { return int64_t(G::charInfo.ordersBought); }, 0},
    {"plunders", "asks(119, u32(17), u32(1), u8(1))", "", [] { return int64_t(G::charInfo.plundersUsed); }, 0},
    {"talks at home", "asks(941, u32(player.harem.found[2]))", "asks(939)",
     [] { return int64_t(G::bosomFriendInfo.talkCount); }, 0},
    {"talks in the tavern", "asks(420)", "asks(421)", [] { return int64_t(G::s_tavernLoadTavernInfo.talksUsed); }, 0},
    {"other taverns", "asks(422)", "asks(421)", [] { return int64_t(G::s_tavernFreeExpireTime.searchesUsed); }, 0},
    {"challenges", "", "asks(1369)", [] { return int64_t(G::s_loadAthleticsInfo.usedTimes); }, 0},
    {"new projects", "asks(963, u32(0))", "asks(962, u32(0), u32(0))",
     [] { return int64_t(G::generalSchoolProjectInfo.refreshes); }, 0},
    {"donations", "asks(284, u32(19), u32(0), u32(1000))", "asks(289)",
     [] { return int64_t(G::perDatContribute.donated); }, 0},
    {"throws", "asks(1020)", "asks(1019)", [] { return int64_t(G::s_enterTravelWorld.leftTimes); }, 36},
    {"shakes", "asks(834)", "asks(833)", [] { return int64_t(G::activityShakeInfo.shakesToday); }, 0},
    {"draws", "asks(210, u32(1), u32(0))", "asks(211)", [] { return int64_t(G::appointInfo.freeSilverUsed); }, 0},
    {"caravans", "asks(869)", "asks(870)", [] { return int64_t(G::etchedHouseCaravanInfo.dispatchCount); }, 0},
    {"the salary", "asks(320)", "asks(319)", [] { return int64_t(G::officialPosition.isDrawn); }, 0},
    {"new soldiers", "asks(185, u32(1))", "asks(184)", [] { return int64_t(G::allGeneralInfo.freeRebuildUsed); }, 0},
    {"levels for gold", "asks(197, u32(1), u8(0), u8(1))", "asks(184)",
     [] { return int64_t(G::allGeneralInfo.goldFlightCount); }, 0},
    {"the check-in", "asks(691)", "asks(689)", [] { return int64_t(G::vitalityInfo.canCheckIn); }, 1},
    {"new goods", "asks(1300)", "asks(1299)", [] { return int64_t(G::s_shopItemInfo.refreshes); }, 0},
};

TEST_F(Days, TheNextOneAllowsEverythingAgain) {
    enter("veteran");
    for (const Limit& one : limits) arrives(one.use);
    enter("veteran");
    for (const Limit& one : limits) {
        arrives(one.ask);
        EXPECT_NE(one.told(), one.fresh) << "the server still allows as much as before: " << one.name;
    }
    moveClockTo(4);
    enter("veteran");
    for (const Limit& one : limits) {
        arrives(one.ask);
        EXPECT_EQ(one.told(), one.fresh) << one.name;
    }
}

// A screen that is open when the day begins must show the new numbers by itself.
TEST_F(Days, TheNextOneAlsoBeginsOnAnOpenScreen) {
    enter("veteran");
    for (const Limit& one : limits) arrives(one.use);
    arrives(R"(player.hunts, player.prisonFights, player.stable.rushes = 0, 3, 2
        player.arena.exchanges, player.school.lessons, player.travel.throws = 2, 5, 0 asks(1593))");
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
