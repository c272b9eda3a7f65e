#include <algorithm>

#include "engine/Clock.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/soldiers.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct RebuildSoldiersDialog : PlayerTest {
    enum Soldiers : uint32_t { HeavyRiders = 5, Vanguard = 12, Lancers, Trebuchets = 17 };
    RebuildSoldiersDialog() {
        arrives(
            "local one, lancers, heavyRiders = player.generals[3], 13, 5 "
            "one.kind, one.second, one.leads = lancers, heavyRiders, lancers sendGeneral(3)");
    }
    // The server's offers get lost on their way.
    static constexpr const char* LoseOffers =
        "local told = send function send(id, ...) if id ~= S_2_C_REBUILD_SOLDIER_IDS then told(id, ...) end end";
    const uint32_t id = 3;
    const SGeneralInfo& general() const { return G::generalMap.at(id); }
    void open(const std::string& before = "") {
        G::rebuildGeneralId = int32_t(id);
        PlayerTest::open("CCRebuildDialog", before);
    }
    // The general could lead lancers or heavy riders. The server offers trebuchets and the vanguard instead.
    void askAndLeave() {
        open();
        tap("Ask anew");
        stage.moveServer(2);
        stage.tap("OK");
        stage.run(0.4f);
        stage.tap("Back");
        stage.run(0.4f);
    }
};

TEST_F(RebuildSoldiersDialog, AcceptingAnOfferReplacesTheGeneralsSoldiers) {
    open("player.generals[3].leads = 5 received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
    expect({"Lancers", "Heavy riders"});
    ASSERT_EQ(general().battleSoldierType, HeavyRiders);
    tap("Ask anew");
    expect({"Today's first offer is free. See it?"});
    tap("OK");
    expect({"Trebuchets", "Vanguard"});
    EXPECT_EQ(G::charInfo.gold, 4800u);
    tap("Take them");
    EXPECT_EQ(general().soldierType1, Trebuchets);
    EXPECT_EQ(general().battleSoldierType, Vanguard);  // the general still leads his second type of soldiers
    EXPECT_FALSE(stage.shows("Lancers"));
    tap("Take them");  // changes nothing, because the offer has already been accepted
    EXPECT_EQ(general().soldierType1, Trebuchets);
    EXPECT_EQ(general().battleSoldierType, Vanguard);
    dontAskAgain(CostNotice::SoldierRebuilding);
    stage.tap("Ask anew");
    tap("Ask anew");
    EXPECT_EQ(G::charInfo.gold, 4795u);
    tap("Back");
    expect({"Advance"});
}

TEST_F(RebuildSoldiersDialog, AnOfferCannotBeAcceptedWhileTheNextOneIsOnItsWay) {
    open();
    tap("Ask anew");
    tap("OK");
    expect({"Trebuchets", "Vanguard"});
    dontAskAgain(CostNotice::SoldierRebuilding);
    stage.tap("Ask anew");
    stage.frame();
    tap("Take them");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildSoldier_Res>());
}

TEST_F(RebuildSoldiersDialog, AReopenedDialogShowsTheOfferWhenTheReplyArrives) {
    askAndLeave();
    PlayerTest::open("CCRebuildDialog");
    stage.settle();
    expect({"Trebuchets", "Vanguard"});
}

// The offer is still on its way. Until it arrives, the player can neither accept it nor ask for another one.
TEST_F(RebuildSoldiersDialog, AReopenedDialogRequestsNoSecondOfferBeforeTheFirstArrives) {
    askAndLeave();
    ASSERT_TRUE(Openable::open("CCRebuildDialog"));
    stage.run(0.4f);
    stage.tap("Ask anew");
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("Today's first offer is free. See it?"));
    stage.tap("Take them");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RebuildSoldier_Res>());
    expect({"Trebuchets", "Vanguard"});
}

TEST_F(RebuildSoldiersDialog, TheOfferIsShownEvenIfTheReplyIsLost) {
    open();
    stage.server(LoseOffers);
    tap("Ask anew");
    tap("OK");
    stage.run(Timeout);
    expect({"Trebuchets", "Vanguard"});
    tap("Ask anew");
    EXPECT_FALSE(stage.shows("Today's first offer is free. See it?"));
}

TEST_F(RebuildSoldiersDialog, AReopenedDialogShowsTheOfferEvenIfTheReplyIsLost) {
    stage.server(LoseOffers);
    askAndLeave();
    stage.moveServer(Distance);
    PlayerTest::open("CCRebuildDialog");
    stage.run(Timeout);
    expect({"Trebuchets", "Vanguard"});
}

TEST_F(RebuildSoldiersDialog, TheFirstOfferOfTheNextDayIsFree) {
    open();
    tap("Ask anew");
    tap("OK");
    tap("Ask anew");
    EXPECT_FALSE(stage.shows("Today's first offer is free. See it?"));
    tap("Cancel");
    Clock::advance(20 * 3600);
    stage.run(1);
    tap("Ask anew");
    expect({"Today's first offer is free. See it?"});
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, 4800u);
}

TEST_F(RebuildSoldiersDialog, TheGeneralsDialogShowsTheNewKindOfSoldiersWhenTheReplyArrives) {
    PlayerTest::open("CCGeneralDialog");
    CCGeneralsPanel::pThis->select(int(std::ranges::find(G::generalList, &general()) - G::generalList.begin()));
    tap("Rebuild");
    tap("Ask anew");
    tap("OK");
    stage.moveServer(1);
    stage.tap("Take them");
    stage.run(0.4f);
    stage.tap("Back");
    stage.settle();
    EXPECT_EQ(general().soldierType1, Trebuchets);
    expect({"CCGeneralDialog", "Trebuchets"});
}

TEST_F(RebuildSoldiersDialog, TheGeneralLeadsTheNewKindOfSoldiersEvenIfTheDialogIsClosedAtOnce) {
    open(
        "player.generals[3].leads = player.generals[3].kind "
        "received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
    tap("Ask anew");
    tap("OK");
    stage.tap("Take them");
    tap("Back");
    EXPECT_EQ(general().soldierType1, Trebuchets);
    EXPECT_EQ(general().battleSoldierType, Trebuchets);
}

TEST_F(RebuildSoldiersDialog, ThePriceOfFurtherOffersRisesFrom5To20Gold) {
    open();
    const struct {
        uint32_t paid;
        int price;
    } cases[] = {{0, 5}, {1, 10}, {3, 20}, {7, 20}};
    dontAskAgain(CostNotice::SoldierRebuilding);
    for (const auto& [paid, price] : cases) {
        G::allGeneralInfo.freeRebuildUsed = 1;
        for (const int missing : {1, 0}) {
            G::allGeneralInfo.paidRebuildCount = paid;
            G::charInfo.gold = uint32_t(price - missing);
            stage.sent.clear();
            tap("Ask anew");
            EXPECT_EQ(stage.hasSent<Packet_C2S_RebuildSoldier>(), !missing) << price;
            if (missing) tap("OK");
        }
    }
}

}  // namespace
