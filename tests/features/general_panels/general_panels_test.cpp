// Tests the panels that show a general, his skill and a confidant, and the generals that the trials tower offers.
#include <algorithm>

#include "engine/Screen.h"
#include "features/general_panels/CCBosomFriendInfoPanel.h"
#include "features/general_panels/CCGeneralInfoPanel.h"
#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "net/messages/city.h"
#include "net/messages/family.h"
#include "net/messages/generals.h"
#include "start/Crowding.h"
#include "state/battles.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "state/trials_tower.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// Zhao Li has level 20, leads 7070 soldiers, and has the skill "Spear Storm". His attributes are 88, 91 and 64.
struct GeneralPanels : PlayerTest {
    enum Generals : uint32_t { ZhaoLi = 1, GuanLie, MeiLan, HanDuo, QiuRong };
    static constexpr char Share[] = "Show";        // the button that shows the general to other players, in the chat
    static constexpr char AreaChannel[] = "Area";  // one of the chat channels that this button lists
    static constexpr char Awaken[] = "c242_1.png";
    // Part of the explanation of Zhao Li's portrait: the leadership that he gains with each reincarnation
    static constexpr char Growth[] = "1.4";
    static constexpr char SoldierTypes[] = "Cavalry,Archers";  // part of the explanation of his occupation

    GeneralPanels() : PlayerTest("newcomer", {800, 480}) {}  // the panels belong to the scene, so nothing scales them
    static void setMainBuilding(int level) { G::buildings[0]->level = uint16_t(level); }
    template <class Panel>
    Panel* addPanel() {
        return add(stage.scene(), make<Panel>(), {143, 59});
    }
    // Presses this point. Returns true if the text appears, and disappears when the finger is lifted.
    bool showsWhileHeld(CCPoint at, const char* text) {
        stage.touchDown(at);
        const bool isShown = stage.shows(text);
        stage.touchUp(at);
        return isShown && !stage.shows(text);
    }
};

TEST_F(GeneralPanels, AGeneralsAttributesIncludeReincarnationsAndTraining) {
    // Each reincarnation adds 1.4, 1.3 and 1.3 to his attributes.
    SGeneralInfo& general = G::generalMap.at(ZhaoLi);
    general.reincarnationCount = 3;
    general.addLeader = 5;
    addPanel<CCGeneralInfoPanel>()->updateGeneralInfo(ZhaoLi);
    expect({"97", "94", "67"});  // 88 + 3 * 1.4 + 5, 91 + 3 * 1.3, and 64 + 3 * 1.3, rounded down
}

TEST_F(GeneralPanels, TheLargePanelAddsTheBonusOfThePlayersHorses) {
    auto& horses = G::rankPowerAtriInfo;
    horses.horseEffect27 = 10;  // leadership
    horses.horseEffect28 = 20;  // strength
    horses.horseEffect29 = 30;  // intellect
    addPanel<CCGeneralInfoPanelNew>()->updateGeneralInfo(ZhaoLi);
    expect({"158", "111", "94"});  // 88 + 60 from a bond + 10, 91 + 20, and 64 + 30
}

TEST_F(GeneralPanels, AnOwnGeneralIsShownWithHisLevelSoldiersAndSkill) {
    addPanel<CCGeneralInfoPanel>()->updateGeneralInfo(ZhaoLi);
    expect({"Zhao Li20 lv", "7070/7070", "Spear Storm", Share});
    EXPECT_FALSE(stage.shows(Awaken));  // he is one of the generals who can't awaken
}

TEST_F(GeneralPanels, AGeneralNotYetOwnedIsShownWithHisStartingValues) {
    // The player doesn't have Guan Lie any more. The list points into the map, so remove him from both.
    G::generalList.erase(std::ranges::find(G::generalList, uint32_t(GuanLie), &SGeneralInfo::generalId));
    G::generalMap.erase(GuanLie);
    auto* panel = addPanel<CCGeneralInfoPanel>();
    panel->updateGeneralInfo(ZhaoLi);  // shows the button for sharing him
    panel->updateGeneralInfo(GuanLie);
    expect({"Guan Lie1 lv", "92", "96", "70", "0/360"});  // from the table of generals
    EXPECT_FALSE(stage.shows(Share));
}

TEST_F(GeneralPanels, AnUnknownGeneralDoesNotReplaceTheShownOne) {
    const uint32_t unknown = 12345;
    auto* panel = addPanel<CCGeneralInfoPanel>();
    panel->updateGeneralInfo(ZhaoLi);
    panel->updateGeneralInfo(unknown);
    expect({"Zhao Li20 lv"});
    EXPECT_EQ(panel->generalId(), 0u);  // the panel's buttons no longer apply to him
}

// A link in the chat describes another player's general. In its values, some numbers stand for the usual value.
struct LinkedGenerals : GeneralPanels {
    CCGeneralInfoPanel* panel = addPanel<CCGeneralInfoPanel>();

    // The panel must not offer to share the general: the player doesn't have him.
    void expectNotOwn() {
        EXPECT_EQ(panel->generalId(), 0u);
        EXPECT_FALSE(stage.shows(Share));
    }
};

TEST_F(LinkedGenerals, AGeneralIsShownWithTheValuesOfTheLink) {
    const int level = 7, songOfFire = 3, usualOccupation = -1, seaLevel = 5, soldiers = 450;
    const float intellect = 10.9f, strength = 20, leadership = 30;
    panel->showGeneral(ZhaoLi, level, "Zhao", intellect, strength, leadership, songOfFire, usualOccupation, seaLevel,
                       soldiers);
    expect({"Zhao7 lv", "10", "20", "30"});
    expect({"Song of Fire"});
    expect({"Sea", "5"});  // the row with his sea level
    expect({"0/450"});     // His soldiers. The link only has the highest number.
    expectNotOwn();
}

TEST_F(LinkedGenerals, ALinkWithoutNameAndSkillShowsTheUsualOnes) {
    const int level = 9, usual = -1, notAtSea = -1, soldiers = 450;
    const float intellect = 10, strength = 20, leadership = 30;
    panel->showGeneral(ZhaoLi, level, "", intellect, strength, leadership, usual, usual, notAtSea, soldiers);
    expect({"Zhao Li9 lv", "Spear Storm"});
    EXPECT_FALSE(stage.shows("Sea"));
    expectNotOwn();
}

TEST_F(LinkedGenerals, TheAttributesGrowWithTheReincarnationsInTheLink) {
    const int reincarnations = 10, level = 1, usual = 0, seaLevel = 0;
    panel->showGeneral(ZhaoLi, reincarnations, level, "", usual, usual, seaLevel);
    expect({"102", "104", "77", "0/320"});  // 88 + 10 * 1.4, 91 + 10 * 1.3, 64 + 10 * 1.3, and the usual soldiers
    expectNotOwn();
}

TEST_F(LinkedGenerals, TheAttributesIncludeTheBonusesInTheLink) {
    const int reincarnations = 10, level = 1, usual = 0, soldiers = 777, seaLevel = 0;
    panel->showGeneral150(ZhaoLi, reincarnations, level, {10, 20, 30, soldiers}, "", usual, usual, seaLevel);
    expect({"112", "124", "107"});  // 88 + 10 * 1.4 + 10, 91 + 10 * 1.3 + 20, and 64 + 10 * 1.3 + 30
    expect({"0/777"});              // The link has the total number of his soldiers.
    expectNotOwn();
}

TEST_F(GeneralPanels, HoldingThePortraitTheOccupationOrTheSkillShowsAnExplanation) {
    const CCPoint portrait{222, 349}, occupation{222, 137}, skill{222, 110};
    addPanel<CCGeneralInfoPanel>()->updateGeneralInfo(ZhaoLi);
    EXPECT_TRUE(showsWhileHeld(portrait, Growth));
    EXPECT_TRUE(showsWhileHeld(occupation, SoldierTypes));
    EXPECT_TRUE(showsWhileHeld(skill, "Strikes all troops of one column"));
}

TEST_F(GeneralPanels, TheLargePanelAlsoExplainsTheAttributes) {
    const CCPoint leadership{169, 230}, portrait{222, 350}, occupation{222, 122};
    open("CCGeneralInfoPanelNew");
    EXPECT_TRUE(showsWhileHeld(leadership, "Leadership: how much damage the soldiers do and take."));
    EXPECT_TRUE(showsWhileHeld(occupation, SoldierTypes));
    EXPECT_TRUE(showsWhileHeld(portrait, Growth));
}

TEST_F(GeneralPanels, ATapOnTheSkillInTheLargePanelOpensItsDialog) {
    const CCPoint skill{222, 95};
    open("CCGeneralInfoPanelNew");
    tap(skill);
    expect({"Strikes all troops of one column", "Watch"});
}

TEST_F(GeneralPanels, NothingIsExplainedWhileThePageForReinforcingSoldiersIsOpen) {
    const CCPoint portrait{222, 349};
    addPanel<CCGeneralInfoPanel>()->updateGeneralInfo(ZhaoLi);
    G::g_reinforcedMenu = false;  // this page clears the flag
    EXPECT_FALSE(showsWhileHeld(portrait, Growth));
    G::g_reinforcedMenu = true;  // the next tests need the usual value
}

TEST_F(GeneralPanels, NoTextOverlapsTheListOfChatChannels) {
    G::charInfo.country = G::charInfo.legionState = 2;  // the list has more channels for members of a country or legion
    setMainBuilding(40);                                // and one more from level 40
    open("CCGeneralInfoPanelNew");
    tap(Share);
    expect({"Legion"});
    EXPECT_EQ(crowdedTexts(), "");
}

TEST_F(GeneralPanels, AGeneralCanBeSharedOnlyInChatChannelsOpenToThePlayer) {
    const struct {
        int country, legion, level;  // `country` and `legion` are 0 if he belongs to none
        std::vector<std::string> channels;
    } cases[] = {
        {0, 0, 39, {"Area"}}, {2, 0, 40, {"Area", "Country", "World"}}, {2, 2, 39, {"Area", "Country", "Legion"}}};
    for (const auto& [country, legion, level, channels] : cases) {
        G::charInfo.country = uint8_t(country);
        G::charInfo.legionState = uint8_t(legion);
        setMainBuilding(level);
        auto* panel = addPanel<CCGeneralInfoPanel>();
        panel->updateGeneralInfo(HanDuo);
        tap(Share);
        for (const char* name : {"Area", "Country", "Legion", "World"})
            EXPECT_EQ(stage.shows(name), std::ranges::count(channels, name) > 0) << name << " " << level;
        panel->removeFromParent();
    }
}

TEST_F(GeneralPanels, ATapOnAChannelSharesTheGeneralAndClosesTheList) {
    const int idOfArea = 4;
    addPanel<CCGeneralInfoPanel>()->updateGeneralInfo(HanDuo);
    tap(Share);
    tap(AreaChannel);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowGeneral>().channel, idOfArea);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowGeneral>().generalId, HanDuo);
    EXPECT_FALSE(stage.shows(AreaChannel));
}

TEST_F(GeneralPanels, TheGeneralOnThePanelIsSharedNotTheOneShownBefore) {
    auto* panel = addPanel<CCGeneralInfoPanel>();
    panel->updateGeneralInfo(HanDuo);
    tap(Share);
    panel->updateGeneralInfo(QiuRong);
    tap(AreaChannel);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowGeneral>().generalId, QiuRong);
}

TEST_F(GeneralPanels, ThePlayerMustWaitAfterSharingTenGenerals) {
    addPanel<CCGeneralInfoPanel>()->updateGeneralInfo(HanDuo);
    for (int time = 1; time <= 11; ++time) {
        tap(Share);
        tap(AreaChannel);
    }
    expect({"You have shown too much. Wait a moment."});
    EXPECT_EQ(stage.timesSent<Packet_C2S_ShowGeneral>(), 10);
}

TEST_F(GeneralPanels, TheOpenPanelShowsTheCurrentNumberOfSoldiers) {
    open("CCGeneralInfoPanelNew");
    expect({"7070/7070"});
    G::generalMap.at(ZhaoLi).curSoldiers = 250;
    stage.run(0.2f);
    expect({"250/7070"});
}

// The player can limit how many soldiers a general leads. Zhao Li can lead 7070.
struct SoldierLimit : GeneralPanels {
    SGeneralInfo& general = G::generalMap.at(ZhaoLi);

    SoldierLimit() {
        setMainBuilding(16);  // from this level on, he can set a limit
        open("CCGeneralInfoPanelNew");
    }
    void setLimit(const char* typed) {
        tap("7070/7070");
        tap("7070");  // the text field
        stage.type(typed);
        tap("Confirm");  // while the keyboard is still open
        tap("OK");
    }
};

TEST_F(SoldierLimit, ALimitDismissesTheSoldiersAboveIt) {
    setLimit("150");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralLimitSoldierNum>().limit, 150);
    EXPECT_EQ(general.soldierLimit, 150);
    EXPECT_EQ(general.curSoldiers, 150);
    EXPECT_FALSE(stage.shows("Soldier limit"));  // the dialog has closed
}

TEST_F(SoldierLimit, ALimitAboveWhatTheGeneralCanLeadCountsAsNoLimit) {
    setLimit("9000");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralLimitSoldierNum>().limit, 0);
    EXPECT_EQ(general.soldierLimit, 0);
    EXPECT_EQ(general.curSoldiers, 7070);
}

TEST_F(SoldierLimit, AGeneralKeepsAtLeastOneSoldier) {
    setLimit("0");
    EXPECT_EQ(general.soldierLimit, 1);
    EXPECT_EQ(general.curSoldiers, 1);
}

TEST_F(SoldierLimit, TheReopenedDialogShowsTheCurrentLimit) {
    setLimit("150");
    tap("150/7070");
    expect({"Soldier limit", "150"});
}

TEST_F(SoldierLimit, TheCancelButtonKeepsAllSoldiers) {
    tap("7070/7070");
    tap("Cancel");
    EXPECT_FALSE(stage.shows("Soldier limit"));
    expect({"7070/7070"});
}

TEST_F(SoldierLimit, CannotBeChangedBelowLevel16OfTheMainBuilding) {
    setMainBuilding(15);
    tap("7070/7070");
    expect({"The main building has to reach level 16 first."});
}

TEST_F(GeneralPanels, TheUpgradeAndBondsButtonsAppearAtMainBuildingLevel100) {
    for (const int level : {99, 100}) {
        setMainBuilding(level);
        open("CCGeneralInfoPanelNew");
        EXPECT_EQ(stage.shows("Upgrade"), level == 100);
        EXPECT_EQ(stage.shows("Bonds"), level == 100);
    }
}

TEST_F(GeneralPanels, AGeneralCanAwakenFromMainBuildingLevel21On) {
    const uint32_t gaoLin = 11;
    open("CCGeneralDialog");
    const auto place = std::ranges::find(G::generalList, gaoLin, &SGeneralInfo::generalId) - G::generalList.begin();
    CCGeneralsPanel::pThis->select(int(place));
    setMainBuilding(20);
    tap(Awaken);
    expect({"Generals awaken from level 21 on."});
    tap("OK");
    setMainBuilding(21);
    tap(Awaken);
    expect({"CCSecondEpiphqnyDialog"});
}

TEST_F(GeneralPanels, TheButtonToAwakenAGeneralIsNotCoveredInTheSmallPanel) {
    const uint32_t gaoLin = 11;
    addPanel<CCGeneralInfoPanel>()->updateGeneralInfo(gaoLin);
    tap(Awaken);
    expect({"CCSecondEpiphqnyDialog"});
}

TEST_F(GeneralPanels, TheUpgradeButtonOpensTheUpgradeOfTheGeneralsSkill) {
    setMainBuilding(100);  // needed for this button
    open("CCGeneralInfoPanelNew");
    dragVia({223, 150}, {223, 200}, {223, 300});  // scrolls down to it
    tap("Upgrade");
    expect({"GeneralSkillUpgradePanel"});
}

struct SkillDialog : GeneralPanels {
    SkillDialog() { open("CCSkillInfoDialog"); }
    void watch(const Packet_S2C_BattleRes& reply) {
        stage.server(on(C_2_S_GENERAL_BATTLE_DEMO, sends(S_2_C_BATTLE_RES, reply)));
        tap("Watch");
    }
};

TEST_F(SkillDialog, TheWatchButtonPlaysADemoBattleOfTheSkill) {
    CCScene* const city = stage.scene();
    watch({.reportId = 0x11223344'55660007});
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralBattleDemo>().generalId, ZhaoLi);
    EXPECT_NE(stage.scene(), city);
    // The name of the battle's report consists of the id's bytes in decimal: 17, 51, 68, 85, 102 and 7. Only the second
    // byte stays hexadecimal: 22.
    EXPECT_EQ(G::reportId, "17225168851027");
}

TEST_F(SkillDialog, StaysOpenIfTheServerRefusesTheDemoBattle) {
    const uint8_t refused = 2;
    watch({.result = refused});
    expect({"Spear Storm"});
}

TEST_F(SkillDialog, ClosesAfterATapBesideItButNotAfterATapOnIt) {
    const CCPoint onIt{250, 190}, besideIt{60, 60};
    stage.tap(onIt);
    expect({"Spear Storm", "Strikes all troops of one column"});
    stage.tap(besideIt);
    stage.frame();
    EXPECT_FALSE(stage.shows("Spear Storm"));
}

struct Confidants : GeneralPanels {
    enum { Noble = 1, Common };
    CCBosomFriendInfoPanel* panel = addPanel<CCBosomFriendInfoPanel>();

    Confidants() {
        const Packet_S2C_BosomFriendInfo confidants{.friends = {{.womanId = Noble, .level = 12, .happyLevel = 3},
                                                                {.womanId = Common, .level = 1, .happyLevel = 7}}};
        arrives(sends(S_2_C_BOSOM_FRIEND_INFO, confidants));
    }
};

TEST_F(Confidants, AConfidantsBonusGrowsWithHerHappiness) {
    panel->updateInfo(Noble);
    EXPECT_TRUE(stage.mentions("+0.6%"));  // happiness 3, and 0.2% for each point
    panel->updateInfo(Common);
    EXPECT_TRUE(stage.mentions("+1.05%"));  // happiness 7, and 0.15% for each point
}

TEST_F(Confidants, AHiddenPanelIsNotUpdated) {
    panel->updateInfo(Noble);
    expect({"Qin", "12"});  // her name and level
    panel->setVisible(false);
    panel->updateInfo(Common);
    panel->setVisible(true);
    expect({"Qin", "12"});  // The other one has level 1.
}

// The list must scroll until the next general to recruit is at its right end, also on a large screen.
TEST_F(GeneralPanels, TheListScrollsToTheNextGeneralThatTheTowerOffers) {
    constexpr float scale = 1.6f, rowEnds = 600, card = 120;
    CCDirector::shared().setWinSize({800 * scale, 480 * scale});
    G::scaleX = G::scaleY = scale;
    open("CCGeneralChooseDialog", "player.tower.last = 1448");  // Lin Que comes after this general
    const float middleOfCard = Stage::find("Lin Que").middle.x;
    EXPECT_GT(middleOfCard, rowEnds - card);
    EXPECT_LT(middleOfCard, rowEnds - card / 3);  // otherwise, more than a sixth of the card is cut off
}

// The trials tower offers one general after another. Mei Lan costs 20 souls. Duan Fei costs 60, and the player must
// have reached the first floor.
struct TowerRecruits : GeneralPanels {
    static constexpr uint32_t DuanFei = 1447;
    // Scripts that set how many souls the player has, and whom he has recruited
    static constexpr char NobodyRecruited[] = "player.souls, player.tower = 90, { layer = 0, last = 0 } ",
                          MeiLanRecruited[] = "player.souls, player.tower = 70, { layer = 1, last = 3 } ";
};

TEST_F(TowerRecruits, AfterARecruitmentTheNextGeneralAppears) {
    open("CCGeneralChooseDialog", NobodyRecruited);
    expect({"Mei Lan", "Your souls: ", "90"});
    EXPECT_FALSE(stage.shows("Duan Fei"));
    tap("Recruit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecruitTowerGeneral>().generalId, MeiLan);
    expect({"70", "Duan Fei"});  // 90 - 20 souls, and the next general
}

TEST_F(TowerRecruits, AGeneralCannotBeRecruitedBeforeThePlayerHasReachedHisFloor) {
    open("CCGeneralChooseDialog", NobodyRecruited);
    tap("Recruit");  // Mei Lan
    stage.sent.clear();
    tap("Recruit");  // Duan Fei
    expect({"You have not climbed high enough yet."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RecruitTowerGeneral>());
}

TEST_F(TowerRecruits, AGeneralOnAReachedFloorCanBeRecruited) {
    open("CCGeneralChooseDialog", std::string(MeiLanRecruited) + "player.souls = 60");  // his price
    tap("Duan Fei");
    tap("Recruit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecruitTowerGeneral>().generalId, DuanFei);
    expect({"Your souls: ", "0"});
}

TEST_F(TowerRecruits, ARecruitedGeneralCannotBePaidAgain) {
    open("CCGeneralChooseDialog", MeiLanRecruited);
    tap("Mei Lan");
    expect({"Mei Lan22 lv"});  // the panel shows her
    tap("Recruit");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RecruitTowerGeneral>());
}

TEST_F(TowerRecruits, TheSoulsAreSubtractedOnlyOnceEvenIfTheirNewNumberArrivesBeforeTheReply) {
    open("CCGeneralChooseDialog", NobodyRecruited);
    const std::string sendsSouls = "asks(C_2_S_LOAD_TOWER_RECRUIT_INFO) ",
                      accepts = "send(S_2_C_RECRUIT_TOWER_GENERAL, u8(0))";
    stage.server(on(C_2_S_RECRUIT_TOWER_GENERAL, MeiLanRecruited + sendsSouls + accepts));
    tap("Recruit");
    expect({"70"});  // 90 - 20 souls
}

TEST_F(TowerRecruits, AfterALostReplyTheRecruitButtonShowsTheNextGeneral) {
    open("CCGeneralChooseDialog", NobodyRecruited);
    stage.server(on(C_2_S_RECRUIT_TOWER_GENERAL, MeiLanRecruited));  // The server recruits her, but doesn't reply.
    stage.tap("Recruit");
    stage.run(Timeout);
    const std::string refuses = "send(S_2_C_RECRUIT_TOWER_GENERAL, u8(1))";  // because he already has her
    stage.server(on(C_2_S_RECRUIT_TOWER_GENERAL, refuses));
    tap("Recruit");
    expect({"70", "Duan Fei"});  // the souls that are left, and the next general
}

TEST_F(TowerRecruits, ADoubleTapRecruitsOnlyOneGeneral) {
    open("CCGeneralChooseDialog", "player.souls, player.tower = 900, { layer = 9, last = 0 }");  // enough for several
    stage.tap("Recruit");
    stage.run(0.2f);
    tap("Recruit");
    // A second request would be for the next general.
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecruitTowerGeneral>().generalId, MeiLan);
}

}  // namespace
