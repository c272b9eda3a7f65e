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

// The dialog lists the player's generals on the left, and the recruits that he can hire on the right. He has 14
// generals and room for 40. The first of them, Cai Ying, is selected when the dialog opens. No recruit is selected yet.
struct Recruiting : PlayerTest {
    enum General : uint32_t { CaiYing = 12, BaoNing = 21, FuShan = 24, HouSheng = 1028 };
    static constexpr uint32_t PriceOfFuShan = 9000, PriceOfBaoNing = 800;
    static constexpr CCPoint PreviousPageOfRecruits{741, 190}, NextPageOfRecruits{741, 110};
    // True if the player has this general.
    static bool has(uint32_t id) { return std::ranges::count(G::generalList, id, &SGeneralInfo::generalId) > 0; }
    // True if the middle of the dialog describes this recruit. All recruits begin at level 1.
    bool isDescribed(const std::string& recruit) { return stage.shows(recruit + "1 lv"); }
    void dismissCaiYing(const std::string& before = "") {
        open("CCRecruitDialog", before);
        tap("Dismiss");
        expect({"[Cai Ying]"});  // the question names him
        tap("OK");
        ASSERT_FALSE(has(CaiYing));
    }
};

TEST_F(Recruiting, TheRecruitButtonNeedsASelectedRecruit) {
    open("CCRecruitDialog");
    tap("Recruit");
    expect({"Choose a general first."});
}

TEST_F(Recruiting, NoRecruitCanBeSelectedBeforeTheListArrives) {
    const char* const recruit = "c203_1.png";
    Openable::open("CCRecruitDialog");
    stage.frame();
    EXPECT_FALSE(stage.shows(recruit));
    stage.settle();
    expect({recruit});
}

TEST_F(Recruiting, ASelectedGeneralIsShownWithHisPrice) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    EXPECT_TRUE(isDescribed("Fu Shan"));
    expect({std::to_string(PriceOfFuShan).c_str()});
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
    expect({"Choose a general first."});
}

TEST_F(Recruiting, ADismissedGeneralCanBeRecruitedAgain) {
    dismissCaiYing();
    expect({"13/40"});        // one general fewer than before
    tap(NextPageOfRecruits);  // He is now the last recruit.
    tap("Cai Ying");
    tap("Recruit");
    EXPECT_TRUE(has(CaiYing));
}

TEST_F(Recruiting, TheArrowsTurnToTheSecondPageAndBack) {
    const char* const recruit = "c203_1.png";
    const std::string leavesTenRecruits = "player.offers = { unpack(player.offers, 1, 10) }";  // a page shows nine
    open("CCRecruitDialog", leavesTenRecruits);
    tap(NextPageOfRecruits);
    expect({"2/2", recruit});
    EXPECT_FALSE(stage.shows("Fu Shan"));
    tap(PreviousPageOfRecruits);
    expect({"1/2", "Fu Shan"});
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
    const auto another = int32_t(G::generalList.back()->generalId);
    chosen = {CaiYing, another};
    dismissCaiYing();
    EXPECT_EQ(chosen, std::vector{another});
    arrives("asks(C_2_S_LOAD_CHAR_INFO)");  // At each login, the server sends the choice that it has saved.
    EXPECT_EQ(chosen, std::vector{another});
}

// A screen may still show the general.
TEST_F(Recruiting, TheRecordOfADismissedGeneralStaysInMemory) {
    const SGeneralInfo* const record = G::generalList.front();
    ASSERT_EQ(record->generalId, CaiYing);
    dismissCaiYing();
    EXPECT_EQ(record->generalId, CaiYing);
}

TEST_F(Recruiting, ARecruitAppearsEvenIfHisDataArrivesAfterTheReply) {
    open("CCRecruitDialog", "changesLast = true");  // the server sends its replies first
    tap("Fu Shan");
    tap("Recruit");
    EXPECT_TRUE(has(FuShan));
    expect({"15/40"});  // one general more than before
}

TEST_F(Recruiting, ADoubleTapOnTheRecruitButtonSendsOneRequest) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    stage.tapTwice(stage.placeOf("Recruit"));
    stage.settle();
    EXPECT_EQ(stage.timesSent<Packet_C2S_RecruitGeneral>(), 1);
}

// Fu Shan has just joined the player, but the server's new list of recruits is still on its way.
struct JustRecruited : Recruiting {
    JustRecruited() {
        open("CCRecruitDialog");
        tap("Fu Shan");
        stage.tap("Recruit");
        EXPECT_TRUE(stage.until([] { return has(FuShan); }));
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
    EXPECT_TRUE(isDescribed("Hou Sheng"));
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
    EXPECT_TRUE(isDescribed("Fu Shan"));
}

TEST_F(Recruiting, TheLateRecordOfAGeneralDoesNotReplaceTheGeneralSelectedLast) {
    open("CCRecruitDialog");
    const CCPoint generalOfThePlayer{78, 285};
    stage.tap("Hou Sheng");
    stage.tap(generalOfThePlayer);
    stage.settle();
    EXPECT_FALSE(isDescribed("Hou Sheng"));
}

TEST_F(Recruiting, TheReopenedDialogCountsARecruitedGeneralEvenIfTheReplyIsLate) {
    open("CCRecruitDialog");
    tap("Fu Shan");
    stage.moveServer(2);
    stage.tap("Recruit");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.run(0.4f);
    Openable::open("CCRecruitDialog");  // Unlike `open`, this doesn't wait for the reply.
    stage.run(0.4f);
    expect({"14/40"});
    stage.settle();
    expect({"15/40"});
}

TEST_F(Recruiting, OnlyRecruitedGeneralsHaveAnUpgradeButton) {
    logIn("veteran");  // upgrades need level 100
    open("CCRecruitDialog");
    expect({"Upgrade"});  // for the first general of the player, who is selected
    tap("Fu Shan");
    EXPECT_TRUE(isDescribed("Fu Shan"));
    EXPECT_FALSE(stage.shows("Upgrade"));
}

TEST_F(Recruiting, ADismissedGeneralLeavesTheFormation) {
    dismissCaiYing("local caiYing, another = 12, 2 player.formations[1].places = { [2] = another, [5] = caiYing }");
    EXPECT_EQ(G::formations.at(1)->places.size(), 1u);  // the place of the other general
    EXPECT_EQ(stage.atServer("player.formations[1].places[5]"), "nil");
}

// Checks the sample server, on which other tests rely.
TEST_F(Recruiting, ADismissedGeneralNoLongerHuntsNorDefendsThePlayerInTheArena) {
    dismissCaiYing("local caiYing = 12 player.hunter, player.arena.defence = caiYing, caiYing");
    const std::string nobody = "0";
    EXPECT_EQ(stage.atServer("player.hunter"), nobody);
    EXPECT_EQ(stage.atServer("player.arena.defence"), nobody);
}

// Checks the sample server, on which other tests rely.
TEST_F(Recruiting, ADismissedGeneralLeavesTheFleet) {
    dismissCaiYing("local caiYing, raft = 12, 1 player.fleet = { { place = 3, general = caiYing, ship = raft } }");
    open("CCSeaShipFormationDialog");
    EXPECT_EQ(G::shipFormationItemInfos.size(), 3u);  // The server always fills the fleet up to three generals.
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
        "asks(C_2_S_FORMATION_INFO)");
    const int32_t before = CCDataTools::resetFormationPower(), his = CCDataTools::getGeneralForceById(CaiYing);
    ASSERT_GT(his, 0);
    dismissCaiYing();
    EXPECT_EQ(CCDataTools::resetFormationPower(), before - his);
}

TEST_F(Recruiting, ARefusedDismissalKeepsTheGeneral) {
    const Packet_S2C_DismissGeneralRes refusal{.result = 1, .generalId = CaiYing};
    open("CCRecruitDialog", on(C_2_S_DISMISSGENERAL, sends(S_2_C_DISMISSGENERAL_RES, refusal)));
    tap("Dismiss");
    tap("OK");
    EXPECT_TRUE(has(CaiYing));
    EXPECT_TRUE(G::generalMap.contains(CaiYing));
    EXPECT_FALSE(std::ranges::count(G::recruitGeneralList, CaiYing));
}

TEST_F(Recruiting, TheRecruitsCanBeFilteredByRankAndSkill) {
    open("CCRecruitDialog");
    // Fu Shan and Gu Xi have rank III, and Jiang Wu has rank V. The skills of Chu Mo and Gu Xi depend on wit.
    const auto shown = [&] {
        std::string names;
        for (const char* name : {"Chu Mo", "Fu Shan", "Gu Xi", "Tao Jin", "Jiang Wu"})
            if (stage.shows(name)) names += std::string(name) + ", ";
        return names;
    };
    const CCPoint rank3{581, 320}, rank5{671, 320}, wit{491, 370};
    const auto tapBox = [&](CCPoint box) {
        stage.tap(box);
        stage.run(0.4f);  // Otherwise the game would ignore the next tap on the same box as a double tap.
    };
    EXPECT_EQ(shown(), "Chu Mo, Fu Shan, Gu Xi, Tao Jin, ");  // Jiang Wu is on the second page.
    tapBox(rank3);
    EXPECT_EQ(shown(), "Fu Shan, Gu Xi, ");
    tapBox(wit);
    EXPECT_EQ(shown(), "Gu Xi, ");
    tapBox(rank3);  // removes this filter
    EXPECT_EQ(shown(), "Chu Mo, Gu Xi, ");
    tapBox(wit);
    tapBox(rank5);
    EXPECT_EQ(shown(), "Jiang Wu, ");
    expect({Tick});
    tapBox(rank5);
    EXPECT_FALSE(stage.shows(Tick));
}

TEST_F(Recruiting, TheHandbookOpensFromTheListOfRecruits) {
    open("CCRecruitDialog");
    tap("Handbook");
    expect({"CCHandBookDialog"});
}

struct RecruitSearch : Recruiting {
    static constexpr CCPoint NameField{491, 275}, BesideTheKeyboard{400, 470};
    // The dialog shows the price of the selected recruit.
    static constexpr const char *PriceOfYuQing = "16000", *PriceOfJiangWu = "25000";
    // The game also finds a name in small letters without blanks, like "yuqing" for Yu Qing.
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
    expect({"2/2", "Yu Qing", PriceOfYuQing});
}

TEST_F(RecruitSearch, ShowsAMessageIfNobodyHasThisName) {
    search("nobody");
    expect({"Nobody of that name is looking for a lord."});
    expect({"1/2"});  // still the first page
}

TEST_F(RecruitSearch, TheFoundGeneralCanBeSelectedAgainAfterTheSelectionWasCleared) {
    search("yuqing");
    stage.tap(NextPageOfRecruits);  // there is none, but this clears the selection
    tap("Recruit");
    expect({"Choose a general first."});
    tap("Yu Qing");
    expect({PriceOfYuQing});
}

TEST_F(RecruitSearch, ClosingTheKeyboardDoesNotSearchAgain) {
    search("yuqing");
    tap("Jiang Wu");
    stage.tap(NameField);      // opens the keyboard again
    tap(BesideTheKeyboard);    // closes it
    expect({PriceOfJiangWu});  // Jiang Wu is still selected
}

}  // namespace
