#include "net/messages/recruiting.h"

#include <algorithm>

#include "net/messages/character.h"
#include "net/messages/formations.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"
#include "state/fightForce.h"
#include "state/formations.h"
#include "state/GameConfig.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "state/recruiting.h"
#include "state/sea_trade.h"
#include "state/tavern.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Recruiting : PlayerTest {
    enum General : uint32_t { CaiYing = 12, BaoNing = 21, FuShan = 24, HouSheng = 1028 };
    static bool has(uint32_t id) { return std::ranges::count(G::generalList, id, &SGeneralInfo::generalId) > 0; }
};

TEST_F(Recruiting, ARecruitedGeneralJoinsThePlayer) {
    open("CCRecruitDialog");
    expect({"14/40", "1/2", "Bao Ning"});
    tap("Recruit");
    expect({"Choose a general first."});
    tap("Fu Shan");
    expect({"9000", "Fu Shan1 lv"});
    tap("Recruit");
    EXPECT_TRUE(has(FuShan));
    EXPECT_EQ(G::charInfo.silver, 241000u);
    expect({"15/40"});
    EXPECT_FALSE(stage.shows("9000"));
    tap("Recruit");  // recruits nobody, because nobody is selected now
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecruitGeneral>().generalId, FuShan);
    EXPECT_EQ(G::generalList.size(), 15u);
}

TEST_F(Recruiting, ADismissedGeneralCanBeRecruitedAgain) {
    open("CCRecruitDialog");
    G::s_autoTavernConfigInfo.gList = {CaiYing, FuShan};
    G::allGeneralInfo.mainGeneralId = CaiYing;
    const SGeneralInfo* const first = G::generalList.front();
    ASSERT_EQ(first->generalId, CaiYing);
    tap("Cai Ying");
    tap("Dismiss");
    expect({"[Cai Ying]"});
    tap("OK");
    EXPECT_FALSE(has(CaiYing));
    EXPECT_EQ(first->generalId, CaiYing);  // the general's record still exists, because a screen may still show it
    EXPECT_EQ(G::s_autoTavernConfigInfo.gList, std::vector<int32_t>{FuShan});
    EXPECT_EQ(G::allGeneralInfo.mainGeneralId, 0u);
    EXPECT_EQ(G::recruitGeneralList.back(), CaiYing);
    // The server says again that Cai Ying can be recruited.
    arrives(sends(S_2_C_ADD_GENARAL_CRUITED, Packet_S2C_AddCruitedGenaral{.generalId = CaiYing}));
    EXPECT_EQ(std::ranges::count(G::recruitGeneralList, CaiYing), 1);
    expect({"13/40"});
    // the next login must not bring Cai Ying back into `gList`
    arrives("received(player.link, u32(C_2_S_LOAD_CHAR_INFO))");
    EXPECT_EQ(G::s_autoTavernConfigInfo.gList, std::vector<int32_t>{FuShan});
}

TEST_F(Recruiting, ARecruitAppearsEvenIfHisDataArrivesAfterTheReply) {
    open("CCRecruitDialog", "changesLast = true");
    tap("Fu Shan");
    stage.tap("Recruit");
    tap("Recruit");
    EXPECT_TRUE(has(FuShan));
    EXPECT_EQ(G::charInfo.silver, 241000u);
    expect({"15/40"});
}

TEST_F(Recruiting, ASecondTapDoesNotRecruitTheSameGeneralAgain) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    stage.tap("Recruit");
    while (!has(FuShan)) stage.frame();
    stage.frame();
    stage.sent.clear();
    stage.tap("Recruit");
    stage.frame();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RecruitGeneral>());
    stage.tap("Bao Ning");  // stays selected when the new list arrives
    stage.settle();
    tap("Recruit");
    EXPECT_TRUE(has(BaoNing));
}

TEST_F(Recruiting, AGeneralSelectedWhileAnotherIsBeingRecruitedStaysSelected) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    stage.tap("Recruit");
    stage.tap("Hou Sheng");
    stage.settle();
    ASSERT_TRUE(has(FuShan));
    expect({"16000", "Hou Sheng1 lv"});
    arrives("grant(General, 285)");
    G::charInfo.extraGenerals = 30;
    tap("Recruit");
    EXPECT_TRUE(has(HouSheng));
}

TEST_F(Recruiting, LateDetailsOfOneGeneralDoNotReplaceTheGeneralSelectedLast) {
    open("CCRecruitDialog");
    lose(stage, C_2_S_GENERAL_INFOS);  // the request for Fu Shan's record gets lost
    stage.tap("Fu Shan");
    stage.settle();
    expect({"Fu Shan1 lv"});
    stage.tap("Hou Sheng");
    stage.tap({78, 285});  // one of the player's own generals
    stage.settle();
    EXPECT_FALSE(stage.shows("Hou Sheng1 lv"));
}

TEST_F(Recruiting, TheReopenedDialogCountsARecruitedGeneralEvenIfTheReplyIsLate) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    stage.moveServer(2);
    stage.tap("Recruit");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.run(0.4f);
    Openable::open("CCRecruitDialog");
    stage.run(0.4f);
    expect({"14/40"});
    stage.settle();
    expect({"15/40"});
}

TEST_F(Recruiting, OnlyRecruitedGeneralsHaveAnUpgradeButton) {
    enter("veteran");
    open("CCRecruitDialog");
    expect({"Upgrade"});
    tap("Fu Shan");
    expect({"Fu Shan1 lv"});
    EXPECT_FALSE(stage.shows("Upgrade"));
}

TEST_F(Recruiting, ADismissedGeneralLeavesTheFormation) {
    open("CCRecruitDialog", "local caiYing = 12 player.formations[1].places = { [2] = 2, [5] = caiYing }");
    tap("Dismiss");
    tap("OK");
    ASSERT_FALSE(has(CaiYing));
    EXPECT_EQ(G::formations.at(1)->places.size(), 1u);
    arrives("battleReport(me(), 'Robbers', true)");  // the server can still let this formation fight
}

TEST_F(Recruiting, ADismissedGeneralIsRemovedFromTheFleetAndTheArena) {
    enter("veteran");
    open("CCRecruitDialog",
         "local caiYing = 12 player.hunter, player.arena.defence = caiYing, caiYing "
         "player.fleet = { { place = 3, general = caiYing, ship = 1 }, { place = 1, general = 1, ship = 3 } }");
    tap("Dismiss");
    tap("OK");
    ASSERT_FALSE(has(CaiYing));
    EXPECT_EQ(stage.atServer("player.hunter + player.arena.defence"), "0");
    open("CCSeaShipFormationDialog");
    std::vector<uint32_t> sailors;
    for (const ShipFormationPosInfo& one : G::shipFormationItemInfos) sailors.push_back(one.generalId);
    EXPECT_EQ(sailors, (std::vector<uint32_t>{1, 2, 3}));
}

TEST_F(Recruiting, AGeneralCannotBeRecruitedWithoutEnoughSilverOrRoom) {
    open("CCRecruitDialog");
    const struct {
        uint32_t silver;
        uint8_t places;
        const char* text;
    } cases[] = {
        {799, 30, "You have not enough silver."}, {800, 14, "More generals need more prestige."}, {800, 15, nullptr}};
    for (const auto& [silver, places, text] : cases) {
        tap("Bao Ning");
        G::charInfo.silver = silver;
        G::charInfo.extraGenerals = places;
        tap("Recruit");
        EXPECT_EQ(stage.hasSent<Packet_C2S_RecruitGeneral>(), !text);
        if (!text) continue;
        expect({text});
        if (stage.shows("OK")) tap("OK");
    }
}

TEST_F(Recruiting, AGeneralWithEquipmentCannotBeDismissed) {
    open("CCRecruitDialog");
    ItemStore::add({.uniqueId = 5, .itemId = 1, .generalId = CaiYing});
    tap("Dismiss");
    tap("OK");
    expect({"He still wears equipment. Take it off first."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DismissGeneral>());
}

TEST_F(Recruiting, DismissingAGeneralOfTheFormationLowersTheFightForce) {
    arrives(
        "local caiYing = 12 player.formations[1].places[5] = caiYing "
        "received(player.link, u32(C_2_S_FORMATION_INFO)) sendForce()");
    const int32_t before = CCDataTools::resetFormationPower(), his = CCDataTools::getGeneralForceById(CaiYing);
    ASSERT_GT(his, 0);
    open("CCRecruitDialog");
    tap("Dismiss");
    tap("OK");
    EXPECT_FALSE(has(CaiYing));
    EXPECT_EQ(CCDataTools::resetFormationPower(), before - his);
}

TEST_F(Recruiting, ARefusedDismissalKeepsTheGeneral) {
    open("CCRecruitDialog");
    arrives(sends(S_2_C_DISMISSGENERAL_RES, Packet_S2C_DismissGeneralRes{.result = 1, .generalId = CaiYing}));
    EXPECT_TRUE(has(CaiYing));
    EXPECT_TRUE(G::generalMap.contains(CaiYing));
    EXPECT_FALSE(std::ranges::count(G::recruitGeneralList, CaiYing));
}

TEST_F(Recruiting, TheListOfGeneralsCanBeFilteredByQualityAndStrategy) {
    open("CCRecruitDialog");
    const auto generals = [&] {
        std::string shown;
        for (const char* name : {"Chu Mo", "Fu Shan", "Gu Xi", "Tao Jin", "Jiang Wu"})
            if (stage.shows(name)) shown += std::string(name) + ", ";
        return shown;
    };
    const auto tapBoxOf = [&](CCPoint box) {
        stage.tap(CCPoint{301, 10} + box);
        stage.run(0.4f);  // otherwise the next tap on the same box would be ignored as a double tap
    };
    const CCPoint purple{280, 310}, gold{370, 310}, strategy{190, 360};
    EXPECT_EQ(generals(), "Chu Mo, Fu Shan, Gu Xi, Tao Jin, ");
    tapBoxOf(purple);
    EXPECT_EQ(generals(), "Fu Shan, Gu Xi, ");
    tapBoxOf(strategy);
    EXPECT_EQ(generals(), "Gu Xi, ");
    tapBoxOf(purple);
    EXPECT_EQ(generals(), "Chu Mo, Gu Xi, ");
    tapBoxOf(strategy);
    tapBoxOf(gold);
    EXPECT_EQ(generals(), "Jiang Wu, ");
}

TEST_F(Recruiting, SearchingAGeneralByHisNameOpensHisPageAndSelectsHim) {
    open("CCRecruitDialog");
    const CCPoint nameField{491, 275}, nextPage{741, 110};
    stage.tap(nameField);
    stage.type("yuqing");
    tap("Search");
    expect({"2/2", "Yu Qing", "16000"});
    stage.tap(nextPage);  // there is none, but this clears the selection
    tap("Recruit");
    expect({"Choose a general first."});
    const auto expectChosen = [&](uint32_t price) {
        G::charInfo.silver = price - 1;
        tap("Recruit");
        EXPECT_FALSE(stage.shows("Choose a general first."));
        expect({"You have not enough silver."});
        G::charInfo.silver = price;
        stage.run(4);
    };
    stage.run(4);
    // This button was disabled while the general was selected. Now nobody is selected, so the button must work again.
    tap("Yu Qing");
    expectChosen(16000);
    tap("Jiang Wu");
    tap(CCPoint{400, 470});  // closes the keyboard. This must not search again, and keeps the selection
    expect({"25000"});
    stage.tap(nameField);
    stage.type("nobody");
    tap("Search");
    expect({"Nobody of that name is looking for a lord.", "2/2"});
}

}  // namespace
