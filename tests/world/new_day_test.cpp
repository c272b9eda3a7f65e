// Tests that a new day gives a player who stays online the same limits and rewards as a new login.
#include <algorithm>

#include "engine/Clock.h"
#include "features/city/CCMainCtiyDialog.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/nation.h"
#include "state/ancient_city.h"
#include "state/assistant.h"
#include "state/city.h"
#include "state/city_battle.h"
#include "state/city_life.h"
#include "state/daily_tasks.h"
#include "state/economy.h"
#include "state/equipment_draw.h"
#include "state/events.h"
#include "state/family.h"
#include "state/fields.h"
#include "state/GlobelValue.h"
#include "state/login_rewards.h"
#include "state/mini_games.h"
#include "state/nation_politics.h"
#include "state/patrol.h"
#include "state/production.h"
#include "state/recharge.h"
#include "state/sea_trade.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The player has already done things that are limited each day.
struct NewDay : VeteranTest {
    // The order matters: the record on the server is used up first, then the login brings it to
    // the game, and only then is the message with the record silenced. `tells` keeps the real
    // function, so that a test can put it back.
    NewDay() {
        arrives(R"(
            player.firstDay = player.day + 1 -- tomorrow is summer; autumn would allow more harvests
            player.harvests, player.freeDrafts, player.plunders, player.levy.used = 0, 0, 10, player.levy.allowed
            player.production = { made = 10, forced = 3, smelts = 0, smeltsBought = 1, refreshes = 1, sent = 30, sentForGold = 2 }
            player.draws.freeUsed, player.patrol.free, player.sea.voyages = 6, 0, 0
            player.nation.done = { rank = true, office = true }
            for _, wallet in ipairs(player.wallets) do wallet.taken = 1 end
            player.tavern.talks, player.jars.free, player.ordersBought, player.ancientEntries.used = 10, 0, 40, 3
            player.monthCards[1] = { ends = now() + 10 * Day, isClaimed = true }
            player.loginDays, player.goals.hasLoginGift = { 1 }, true
            player.harem.talks, player.defence.battles, player.dayTask.left, player.rebuilds = 10, 1, 0, 3
            charge(Silver, player.silver) charge(Food, player.food) charge(Soldiers, player.soldiers)
            grant(Silver, 100000))");
        logIn("veteran");
        // Stops the message with the player's record. The game must notice the new day without it.
        arrives("tells, sendCharacter = sendCharacter, function() end");
    }
    // Twenty hours are less than a day, so at most one change of day lies in between. The month
    // card of the fixture, which lasts ten days, is still valid afterwards. The frames that follow
    // give the game time to notice the new day.
    void sleep() {
        Clock::advance(20 * 3600);
        stage.run(1);
        stage.settle();
    }
};

// Reads the limits from the game's own state, not from the server. The order of the list matters
// only for messages, where a failure names the index: 0 is the harvests. The last value counts the
// wallets that are taken, and the fixture has marked all of them.
std::vector<int64_t> counters() {
    const auto& own = G::charInfo;
    return {own.harvestCount,
            own.tavernCount,
            own.plundersUsed,
            own.ordersBought,
            G::allGeneralInfo.freeRebuildUsed,
            G::allGeneralInfo.paidRebuildCount,
            G::freeDraftTimes,
            G::collectionInfo.leviesUsed,
            G::workShopInfo.productionsLeft,
            G::appointInfo.freeSilverUsed,
            G::patrolInfo.freeLeft,
            G::tradeLoadSelfInfo.voyagesLeft,
            G::officialPosition.isDrawn,
            G::assistantInfo.isOfficerSelectDay,
            G::jarInfo.freeHits,
            G::s_enterAncientCity.used,
            G::dayTask.remainingTimes,
            G::bosomFriendInfo.talkCount,
            G::s_cityBattleChallengeNum.count,
            G::s_loadSmeltInfo.leftTimes,
            G::s_monthCardInfo.drawState1,
            std::ssize(G::g_sevenDaysLoginRewardInfo.days),
            G::g_NewLoginActivityState,
            std::ranges::count(G::s_loadWalletInfo.wallets, 1, &Wallet::isTaken)};
}

// Compares two ways into the same new day: first without the player's record, then with it after a
// real login.
TEST_F(NewDay, APlayerWhoStaysOnlineGetsTheSameLimitsAsAfterALogin) {
    const auto old = counters();
    sleep();
    const auto stayed = counters();
    // Must come before the login, or the login would not send the record either and the comparison
    // would prove nothing.
    arrives("sendCharacter = tells");
    logIn("veteran");
    EXPECT_EQ(stayed, counters());
    // Each counter must also differ from the day before. Otherwise one that neither way renews
    // would pass as equal.
    for (size_t i = 0; i < old.size(); ++i) EXPECT_NE(stayed[i], old[i]) << i;
}

// The workshop stays open overnight, so its screen has to change without being opened again. The
// count on the server goes from 10 to 1: it was reset, and then one production was added.
TEST_F(NewDay, WorkshopProductionsAndEquipmentDrawsAreFreeAgain) {
    open("CCWorkShopDialogNew");
    expect({"Force"});
    sleep();
    // Read after the night, so that only the two taps can change it. The check at the end covers
    // both the production and the draw, while the silver is read later and covers only the draw.
    const uint32_t gold = G::charInfo.gold;
    expect({"10"});
    tap("Produce");
    EXPECT_EQ(stage.atServer("player.production.made"), "1");

    open("CCNewAppointDialog");
    const uint32_t silver = G::charInfo.silver;
    tap("Draw one");
    EXPECT_EQ(stage.atServer("player.draws.freeUsed"), "1");
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(G::charInfo.gold, gold);
}

// Both limits start at 0 and count down, so the numbers after the tap are what the new day grants
// less the use: 5 harvests become 4.
TEST_F(NewDay, HarvestsAndFreeDraftsOfSoldiersArePossibleAgain) {
    const struct {
        int building;
        const char *button, *left, *after;
    } cases[] = {{17, "Harvest", "player.harvests", "4"}, {7, "Free draft", "player.freeDrafts", "23"}};
    for (const auto& [building, button, left, after] : cases) {
        // The popup is made before the night and must offer its button again without being
        // rebuilt.
        auto* popup = addToScene(make<CCMainCtiyDialog>(building));
        sleep();
        tap(button);
        EXPECT_EQ(stage.atServer(left), after);
        // Without this, the popup of the first building would still be in the scene during the
        // second case.
        popup->removeFromParent();
    }
}

// This counter goes up: the fixture sets it to 10, the night resets it, and one plunder makes it
// 1.
TEST_F(NewDay, FieldsCanBePlunderedAgain) {
    // Chooses the field through global state, so it has to be set before the dialog opens.
    G::currWorldId = 8;
    G::resourcePage = G::resIndex = 1;
    open("CResDialog");
    sleep();
    tap("Plunder");
    EXPECT_EQ(stage.atServer("player.plunders"), "1");
}

TEST_F(NewDay, TheIncomeFinderOffersNothingUntilADailyLimitIsUsedUp) {
    open("CCFindSysDialog");
    // Proves that the offer is there while the harvests are used up, so that its absence after the
    // night means something.
    expect({"5 harvests"});
    sleep();
    EXPECT_FALSE(stage.shows("5 harvests"));
}

}  // namespace
