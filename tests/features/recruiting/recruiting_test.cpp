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

// The player has 14 generals and room for 40. The first of them is Cai Ying, who is selected when the dialog opens.
struct Recruiting : PlayerTest {
    enum General : uint32_t { CaiYing = 12, BaoNing = 21, FuShan = 24, HouSheng = 1028 };
    static constexpr uint32_t PriceOfFuShan = 9000, PriceOfBaoNing = 800;
    static constexpr CCPoint NextPageOfRecruits{741, 110};
    static bool has(uint32_t id) { return std::ranges::count(G::generalList, id, &SGeneralInfo::generalId) > 0; }
    void dismissCaiYing(const std::string& before = "") {
        open("CCRecruitDialog", before);
        tap("Dismiss");
        expect({"[Cai Ying]"});  // the question names him
        tap("OK");
        ASSERT_FALSE(has(CaiYing));
    }
};

TEST_F(Recruiting, TheRecruitButtonNeedsASelectedGeneral) {
    open("CCRecruitDialog");
    tap("Recruit");
    expect({"Choose a general first."});
}

TEST_F(Recruiting, ASelectedGeneralIsShownWithHisPrice) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    expect({"Fu Shan1 lv", std::to_string(PriceOfFuShan).c_str()});
}

TEST_F(Recruiting, ARecruitedGeneralJoinsThePlayer) {
    open("CCRecruitDialog");
    expect({"14/40"});
    const uint32_t silver = G::charInfo.silver;
    tap("Fu Shan");
    tap("Recruit");
    EXPECT_TRUE(has(FuShan));
    EXPECT_EQ(G::charInfo.silver, silver - PriceOfFuShan);
    expect({"15/40"});
}

TEST_F(Recruiting, AfterARecruitmentNobodyIsSelected) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    tap("Recruit");
    EXPECT_FALSE(stage.shows(std::to_string(PriceOfFuShan)));
    tap("Recruit");
    EXPECT_EQ(stage.timesSent<Packet_C2S_RecruitGeneral>(), 1);
}

TEST_F(Recruiting, ADismissedGeneralCanBeRecruitedAgain) {
    dismissCaiYing();
    expect({"13/40"});
    tap(NextPageOfRecruits);
    tap("Cai Ying");
    tap("Recruit");
    EXPECT_TRUE(has(CaiYing));
}

TEST_F(Recruiting, ADismissedGeneralIsListedOnceEvenIfTheServerOffersHimAgain) {
    dismissCaiYing();
    arrives(sends(S_2_C_ADD_GENARAL_CRUITED, Packet_S2C_AddCruitedGenaral{.generalId = CaiYing}));
    EXPECT_EQ(std::ranges::count(G::recruitGeneralList, CaiYing), 1);
}

TEST_F(Recruiting, ADismissedGeneralIsNoLongerThePlayersMainGeneral) {
    G::allGeneralInfo.mainGeneralId = CaiYing;
    dismissCaiYing();
    EXPECT_EQ(G::allGeneralInfo.mainGeneralId, 0u);
}

TEST_F(Recruiting, ADismissedGeneralIsNoLongerChosenForTheAutomaticTavernTalks) {
    std::vector<int32_t>& chosen = G::s_autoTavernConfigInfo.gList;
    chosen = {CaiYing, FuShan};
    dismissCaiYing();
    EXPECT_EQ(chosen, std::vector<int32_t>{FuShan});
    arrives("asks(C_2_S_LOAD_CHAR_INFO)");  // as at the next login
    EXPECT_EQ(chosen, std::vector<int32_t>{FuShan});
}

// A screen may still show the general.
TEST_F(Recruiting, TheRecordOfADismissedGeneralStaysInMemory) {
    const SGeneralInfo* const record = G::generalList.front();
    ASSERT_EQ(record->generalId, CaiYing);
    dismissCaiYing();
    EXPECT_EQ(record->generalId, CaiYing);
}

TEST_F(Recruiting, ARecruitAppearsEvenIfHisDataArrivesAfterTheReply) {
    open("CCRecruitDialog", "changesLast = true");
    tap("Fu Shan");
    tap("Recruit");
    EXPECT_TRUE(has(FuShan));
    expect({"15/40"});
}

TEST_F(Recruiting, ADoubleTapOnTheRecruitButtonPaysOnlyOnce) {
    open("CCRecruitDialog", "changesLast = true");
    const uint32_t silver = G::charInfo.silver;
    tap("Fu Shan");
    stage.tap("Recruit");
    tap("Recruit");
    EXPECT_EQ(G::charInfo.silver, silver - PriceOfFuShan);
}

// The recruited general is still listed for a moment, until the new list arrives.
struct JustRecruited : Recruiting {
    JustRecruited() {
        open("CCRecruitDialog");
        tap("Fu Shan");
        stage.tap("Recruit");
        while (!has(FuShan)) stage.frame();
        stage.frame();
    }
};

TEST_F(JustRecruited, ASecondTapDoesNotRecruitTheSameGeneralAgain) {
    stage.tap("Recruit");
    stage.frame();
    EXPECT_EQ(stage.timesSent<Packet_C2S_RecruitGeneral>(), 1);
}

TEST_F(JustRecruited, AGeneralSelectedBeforeTheNewListArrivesStaysSelected) {
    stage.tap("Bao Ning");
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
    expect({"Hou Sheng1 lv"});
    tap("Recruit");
    EXPECT_TRUE(has(HouSheng));
}

TEST_F(Recruiting, ASelectedGeneralStaysSelectedIfAnotherCanBeRecruited) {
    open("CCRecruitDialog");
    tap("Hou Sheng");
    const uint32_t another = 4;
    arrives(sends(S_2_C_ADD_GENARAL_CRUITED, Packet_S2C_AddCruitedGenaral{.generalId = another}));
    stage.settle();
    tap("Recruit");
    EXPECT_TRUE(has(HouSheng));
}

TEST_F(Recruiting, ASelectedGeneralIsShownEvenIfHisRecordIsLost) {
    open("CCRecruitDialog");
    lose(stage, C_2_S_GENERAL_INFOS);
    tap("Fu Shan");
    expect({"Fu Shan1 lv"});
}

TEST_F(Recruiting, TheLateRecordOfAGeneralDoesNotReplaceTheGeneralSelectedLast) {
    open("CCRecruitDialog");
    const CCPoint generalOfThePlayer{78, 285};
    stage.tap("Hou Sheng");
    stage.tap(generalOfThePlayer);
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
    logIn("veteran");  // upgrades need level 100
    open("CCRecruitDialog");
    expect({"Upgrade"});
    tap("Fu Shan");
    expect({"Fu Shan1 lv"});
    EXPECT_FALSE(stage.shows("Upgrade"));
}

TEST_F(Recruiting, ADismissedGeneralLeavesTheFormation) {
    dismissCaiYing("local caiYing, another = 12, 2 player.formations[1].places = { [2] = another, [5] = caiYing }");
    EXPECT_EQ(G::formations.at(1)->places.size(), 1u);
    arrives("battleReport(me(), 'Robbers', true)");  // the server can still let this formation fight
}

TEST_F(Recruiting, ADismissedGeneralNoLongerHuntsNorDefendsThePlayerInTheArena) {
    logIn("veteran");
    dismissCaiYing("local caiYing = 12 player.hunter, player.arena.defence = caiYing, caiYing");
    EXPECT_EQ(stage.atServer("player.hunter"), "0");
    EXPECT_EQ(stage.atServer("player.arena.defence"), "0");
}

TEST_F(Recruiting, ADismissedGeneralLeavesTheFleet) {
    logIn("veteran");
    dismissCaiYing("local caiYing, raft = 12, 1 player.fleet = { { place = 3, general = caiYing, ship = raft } }");
    open("CCSeaShipFormationDialog");
    constexpr size_t allShips = 3;
    EXPECT_EQ(G::shipFormationItemInfos.size(), allShips);  // The server has given the free ships to other generals.
    EXPECT_EQ(std::ranges::count(G::shipFormationItemInfos, CaiYing, &ShipFormationPosInfo::generalId), 0);
}

TEST_F(Recruiting, AGeneralCannotBeRecruitedWithoutEnoughSilver) {
    open("CCRecruitDialog");
    tap("Bao Ning");
    G::charInfo.silver = PriceOfBaoNing - 1;
    tap("Recruit");
    expect({"You have not enough silver."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RecruitGeneral>());
    G::charInfo.silver = PriceOfBaoNing;
    tap("Recruit");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RecruitGeneral>());
}

TEST_F(Recruiting, AGeneralCannotBeRecruitedWithoutRoomForHim) {
    open("CCRecruitDialog");
    tap("Bao Ning");
    const auto owned = uint8_t(G::generalList.size());
    G::charInfo.extraGenerals = owned;  // the most generals that the player may have
    tap("Recruit");
    expect({"More generals need more prestige."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RecruitGeneral>());
    tap("OK");
    G::charInfo.extraGenerals = owned + 1;
    tap("Recruit");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RecruitGeneral>());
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
        "asks(C_2_S_FORMATION_INFO) sendForce()");
    const int32_t before = CCDataTools::resetFormationPower(), his = CCDataTools::getGeneralForceById(CaiYing);
    ASSERT_GT(his, 0);
    dismissCaiYing();
    EXPECT_EQ(CCDataTools::resetFormationPower(), before - his);
}

TEST_F(Recruiting, ARefusedDismissalKeepsTheGeneral) {
    open("CCRecruitDialog");
    const Packet_S2C_DismissGeneralRes refusal{.result = 1, .generalId = CaiYing};
    arrives(sends(S_2_C_DISMISSGENERAL_RES, refusal));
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
    const CCPoint purple{581, 320}, gold{671, 320}, strategy{491, 370};  // the boxes for two qualities and a skill
    const auto tapBoxOf = [&](CCPoint box) {
        stage.tap(box);
        stage.run(0.4f);  // Otherwise the game would ignore the next tap on the same box as a double tap.
    };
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

struct RecruitSearch : Recruiting {
    static constexpr CCPoint NameField{491, 275}, BesideTheKeyboard{400, 470};
    void search(const char* name) {
        open("CCRecruitDialog");
        expect({"1/2"});  // the first page
        stage.tap(NameField);
        stage.type(name);
        tap("Search");
    }
};

TEST_F(RecruitSearch, OpensThePageOfTheGeneralAndSelectsHim) {
    search("yuqing");
    expect({"2/2", "Yu Qing", "16000"});  // the page, the general and his price
}

TEST_F(RecruitSearch, ShowsAMessageIfNobodyHasThisName) {
    search("nobody");
    expect({"Nobody of that name is looking for a lord.", "1/2"});
}

TEST_F(RecruitSearch, TheFoundGeneralCanBeSelectedAgainAfterTheSelectionWasCleared) {
    search("yuqing");
    stage.tap(NextPageOfRecruits);  // there is none, but this clears the selection
    tap("Recruit");
    expect({"Choose a general first."});
    tap("Yu Qing");
    expect({"16000"});
}

TEST_F(RecruitSearch, ClosingTheKeyboardDoesNotSearchAgain) {
    search("yuqing");
    tap("Jiang Wu");
    tap(BesideTheKeyboard);
    expect({"25000"});  // the price of Jiang Wu, who is still selected
}

}  // namespace
