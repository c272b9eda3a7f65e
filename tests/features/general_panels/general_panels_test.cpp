#include <algorithm>

#include "engine/Screen.h"
#include "features/general_panels/CCBosomFriendInfoPanel.h"
#include "features/general_panels/CCGeneralInfoPanel.h"
#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "net/messages/city.h"
#include "net/messages/family.h"
#include "net/messages/generals.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "start/Crowding.h"
#include "state/battles.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "state/trials_tower.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct GeneralPanels : PlayerTest {
    void mainBuilding(int level) { G::buildings[0]->level = uint16_t(level); }
    template <class Panel>
    Panel* show() {
        return add(stage.scene(), make<Panel>(), {143, 59});
    }
};

TEST_F(GeneralPanels, AGeneralsAttributesIncludeReincarnationsAndBonuses) {
    // The general's attributes are 88, 91 and 64. Each reincarnation adds 1.4, 1.3 and 1.3.
    SGeneralInfo& general = G::generalMap.at(1);
    general.reincarnationCount = 3;
    general.addLeader = 5;
    G::rankPowerAtriInfo.horseEffect28 = 20;
    show<CCGeneralInfoPanel>()->updateGeneralInfo(1);
    expect({"Zhao Li20 lv", "97", "94", "67", "7070/7070", "Spear Storm"});
    show<CCGeneralInfoPanelNew>()->updateGeneralInfo(1);
    expect({"114"});
}

TEST_F(GeneralPanels, AGeneralNotYetOwnedIsShownWithHisStartingValues) {
    auto* panel = show<CCGeneralInfoPanel>();
    panel->updateGeneralInfo(1);
    expect({"Show"});
    // The player loses this general. The record's name must not appear any more.
    G::generalMap.at(2).name = "nobody";
    G::generalList.erase(std::ranges::find(G::generalList, 2u, &SGeneralInfo::generalId));
    G::generalMap.erase(2);
    panel->updateGeneralInfo(2);
    expect({"Guan Lie1 lv", "92", "96", "70", "0/360"});
    EXPECT_FALSE(stage.shows("Show"));
    panel->updateGeneralInfo(12345);
    expect({"Guan Lie1 lv"});
    EXPECT_EQ(panel->generalId(), 0u);
}

TEST_F(GeneralPanels, AGeneralSharedByAnotherPlayerIsShownWithThatPlayersValues) {
    auto* panel = show<CCGeneralInfoPanel>();
    const std::vector<int> bonuses{10, 20, 30, 777};
    // General 1 with the values that a link in the chat contains (GeneralView.h)
    const struct {
        std::function<void()> show;
        std::initializer_list<const char*> texts;
    } cases[] = {
        {[&] { panel->showGeneral(1, 7, "Zhao", 10.9f, 20, 30, 3, -1, 5, 0); },
         {"Zhao7 lv", "10", "20", "30", "Song of Fire", "Sea"}},
        {[&] { panel->showGeneral(1, 9, "", 1, 2, 3, -1, -1, -1, 450); }, {"Zhao Li9 lv", "0/450", "Spear Storm"}},
        {[&] { panel->showGeneral(1, 10, 1, "", 0, 0, 0); }, {"102", "104", "77", "0/320", "Spear Storm"}},
        {[&] { panel->showGeneral150(1, 0, 1, bonuses, "", 2, 0, 0); }, {"98", "111", "94", "0/777"}},
    };
    for (const auto& [showHim, texts] : cases) {
        showHim();
        expect(texts);
        EXPECT_EQ(panel->generalId(), 0u);
        EXPECT_FALSE(stage.shows("Show"));
    }
}

TEST_F(GeneralPanels, HoldingThePortraitOrAnAttributeShowsAnExplanation) {
    auto* panel = show<CCGeneralInfoPanel>();
    panel->updateGeneralInfo(1);
    const auto holds = [&](CCPoint at, const char* tip) {
        stage.touchDown(at);
        const bool isShown = stage.shows(tip);
        stage.touchUp(at);
        EXPECT_FALSE(stage.shows(tip));
        return isShown;
    };
    const CCPoint portrait{222, 349}, occupation{222, 137}, skill{222, 110};
    EXPECT_TRUE(holds(portrait, "1.4"));
    EXPECT_TRUE(holds(occupation, "Leads:"));
    EXPECT_TRUE(holds(skill, "Strikes all troops of one column"));
    G::g_reinforcedMenu = false;
    EXPECT_FALSE(holds(portrait, "1.4"));
    G::g_reinforcedMenu = true;
    panel->removeFromParent();

    open("CCGeneralInfoPanelNew");
    const CCPoint leadership{169, 230}, newPortrait{222, 350}, newSkill{222, 95};
    EXPECT_TRUE(holds(leadership, "Leadership: how much damage the soldiers do and take."));
    EXPECT_TRUE(holds(newPortrait, "1.4"));
    tap(newSkill);
    expect({"Strikes all troops of one column", "Watch"});
}

TEST_F(GeneralPanels, NoTextOverlapsTheListOfChatChannels) {
    G::charInfo.country = G::charInfo.legionState = 2;
    mainBuilding(40);
    open("CCGeneralInfoPanelNew");
    tap("Show");
    expect({"Legion"});
    EXPECT_EQ(crowdedTexts(), "");
}

TEST_F(GeneralPanels, AGeneralCanBeSharedOnlyInChatChannelsOpenToThePlayer) {
    const struct {
        int country, legion, level;
        std::vector<std::string> channels;
    } cases[] = {
        {0, 0, 39, {"Area"}}, {2, 0, 40, {"Area", "Country", "World"}}, {2, 2, 39, {"Area", "Country", "Legion"}}};
    for (const auto& [country, legion, level, channels] : cases) {
        G::charInfo.country = uint8_t(country);
        G::charInfo.legionState = uint8_t(legion);
        mainBuilding(level);
        auto* panel = show<CCGeneralInfoPanel>();
        panel->updateGeneralInfo(4);
        tap("Show");
        for (const char* name : {"Area", "Country", "Legion", "World"})
            EXPECT_EQ(stage.shows(name), std::ranges::count(channels, name) > 0) << name << " " << level;
        tap("Area");
        EXPECT_FALSE(stage.shows("Area"));
        const auto sent = stage.lastSent<Packet_C2S_ShowGeneral>();
        EXPECT_EQ(sent.channel, 4);
        EXPECT_EQ(sent.generalId, 4u);
        panel->removeFromParent();
    }
}

TEST_F(GeneralPanels, TheGeneralOnThePanelIsSharedNotTheOneShownBefore) {
    auto* panel = show<CCGeneralInfoPanel>();
    panel->updateGeneralInfo(4);
    tap("Show");
    panel->updateGeneralInfo(5);
    tap("Area");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowGeneral>().generalId, 5u);
    for (int more = 0; more < 10; ++more) {
        tap("Show");
        tap("Area");
    }
    expect({"You have shown too much. Wait a moment."});
    EXPECT_EQ(stage.timesSent<Packet_C2S_ShowGeneral>(), 10);
}

TEST_F(GeneralPanels, TheOpenPanelShowsTheCurrentNumberOfSoldiers) {
    open("CCGeneralInfoPanelNew");
    expect({"7070/7070"});
    G::generalMap.at(1).curSoldiers = 250;
    stage.run(0.2f);
    expect({"250/7070"});
}

TEST_F(GeneralPanels, TheSoldierLimitCannotExceedWhatTheGeneralCanLead) {
    open("CCGeneralInfoPanelNew");
    mainBuilding(15);
    tap("7070/7070");
    expect({"The main building has to reach level 16 first."});
    mainBuilding(16);
    const struct {
        const char* typed;
        int sent, left;
    } cases[] = {{"9000", 0, 7070}, {"150", 150, 150}, {"0", 1, 1}};
    std::string shown = "7070/7070", field = "7070";
    for (const auto& [typed, sent, left] : cases) {
        tap(shown.c_str());
        tap(field.c_str());
        stage.type(typed);
        tap("Confirm");  // while the keyboard is still open
        tap("OK");
        EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralLimitSoldierNum>().limit, sent) << typed;
        EXPECT_EQ(G::generalMap.at(1).curSoldiers, left);
        EXPECT_EQ(G::generalMap.at(1).soldierLimit, sent);
        EXPECT_FALSE(stage.shows("Soldier limit"));
        shown = std::to_string(left) + "/7070";
        field = sent ? std::to_string(sent) : "7070";
    }
}

TEST_F(GeneralPanels, TheUpgradeAndBondsButtonsAppearAtMainBuildingLevel100) {
    for (const int level : {99, 100}) {
        mainBuilding(level);
        open("CCGeneralInfoPanelNew");
        EXPECT_EQ(stage.shows("Upgrade"), level == 100);
        EXPECT_EQ(stage.shows("Bonds"), level == 100);
    }
}

TEST_F(GeneralPanels, TheWatchButtonPlaysADemoBattleOfTheSkill) {
    open("CCSkillInfoDialog");
    expect({"Spear Storm", "Strikes all troops of one column"});
    stage.tap({250, 190});  // a tap on the panel doesn't close it
    expect({"Spear Storm"});
    const Packet_S2C_BattleRes refused{.result = 2}, fought{.reportId = 0x11223344'55660007, .coolDown = 60};
    stage.server(on(C_2_S_GENERAL_BATTLE_DEMO, sends(S_2_C_BATTLE_RES, refused)));
    tap("Watch");
    expect({"Spear Storm"});
    CCScene* const city = stage.scene();
    stage.server(on(C_2_S_GENERAL_BATTLE_DEMO, sends(S_2_C_BATTLE_RES, fought)));
    tap("Watch");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralBattleDemo>().generalId, 1u);
    // The id's bytes one after another: 17, hexadecimal 22, then 51, 68, 85, 102 and 7
    EXPECT_EQ(G::reportId, "17225168851027");
    EXPECT_NE(stage.scene(), city);
}
TEST_F(GeneralPanels, ATapBesideTheSkillsDialogClosesIt) {
    open("CCSkillInfoDialog");
    stage.tap({60, 60});
    stage.frame();
    EXPECT_FALSE(stage.shows("Spear Storm"));
}

TEST_F(GeneralPanels, AConfidantsBonusGrowsWithHerHappiness) {
    const Packet_S2C_BosomFriendInfo confidants{
        .friends = {{.womanId = 1, .level = 12, .happyLevel = 3}, {.womanId = 2, .level = 1, .happyLevel = 7}}};
    arrives(sends(S_2_C_BOSOM_FRIEND_INFO, confidants));
    auto* panel = show<CCBosomFriendInfoPanel>();
    const auto shows = [&](int id, const char* bonus) {
        panel->updateInfo(id);
        return std::ranges::any_of(stage.texts(), [&](const std::string& text) { return text.ends_with(bonus); });
    };
    // Each level of happiness adds 0.2% for a noble confidant like the first, and 0.15% for others.
    EXPECT_TRUE(shows(1, "+0.6%"));
    expect({"12"});
    EXPECT_TRUE(shows(2, "+1.05%"));
    panel->setVisible(false);
    panel->updateInfo(1);
    panel->setVisible(true);
    EXPECT_FALSE(stage.shows("12"));
}

// The list must scroll until the next general to recruit is at its right end, also on a large screen.
TEST_F(GeneralPanels, TheListScrollsToTheNextGeneralThatTheTowerOffers) {
    constexpr float scale = 1.6f, rowEnds = 600, card = 120;
    CCDirector::shared().setWinSize({800 * scale, 480 * scale});
    G::scaleX = G::scaleY = scale;
    open("CCGeneralChooseDialog", "player.tower.last = 1448");  // Lin Que comes after this general
    const float at = Screen::findText("Lin Que").middle.x / scale;
    EXPECT_GT(at, rowEnds - card);
    EXPECT_LT(at, rowEnds - card / 3);
}
TEST_F(GeneralPanels, TheTowersGeneralsAreRecruitedOneAfterAnother) {
    open("CCGeneralChooseDialog", "player.souls, player.tower = 90, { layer = 0, last = 0 }");
    expect({"Mei Lan", "Your souls: ", "90"});
    EXPECT_FALSE(stage.shows("Duan Fei"));  // he is offered after Mei Lan
    tap("Recruit");
    expect({"70", "Duan Fei"});
    tap("Recruit");
    expect({"You have not climbed high enough yet."});
    arrives("player.tower.layer = 1 received(player.link, u32(C_2_S_LOAD_TOWER_RECRUIT_INFO))");
    tap("Mei Lan");
    expect({"Mei Lan22 lv"});
    tap("Recruit");  // does nothing, because the player has already paid for Mei Lan
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecruitTowerGeneral>().generalId, 3u);
    tap("Duan Fei");
    tap("Recruit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecruitTowerGeneral>().generalId, 1447u);
    expect({"10"});
}

TEST_F(GeneralPanels, RecruitingATowerGeneralSubtractsTheSoulsOnlyOnce) {
    open("CCGeneralChooseDialog", "player.souls, player.tower = 90, { layer = 0, last = 0 }");
    // The new number of souls arrives before the reply.
    stage.server(on(C_2_S_RECRUIT_TOWER_GENERAL, R"(
        player.souls, player.tower.last = 70, 3
        received(player.link, u32(C_2_S_LOAD_TOWER_RECRUIT_INFO))
        send(S_2_C_RECRUIT_TOWER_GENERAL, u8(0)))"));
    tap("Recruit");
    expect({"70"});
}
// The server has recruited the general, but its answer got lost. So it refuses the second request.
TEST_F(GeneralPanels, AfterALostReplyTheRecruitButtonShowsTheNextGeneral) {
    open("CCGeneralChooseDialog", "player.souls, player.tower = 90, { layer = 0, last = 0 }");
    stage.server(
        "on(C_2_S_RECRUIT_TOWER_GENERAL, function()"
        " if player.tower.last == 3 then return send(S_2_C_RECRUIT_TOWER_GENERAL, u8(1)) end"
        " player.souls, player.tower.last = 70, 3 end)");
    stage.tap("Recruit");
    stage.run(Timeout);
    tap("Recruit");
    expect({"70", "Duan Fei"});
}
TEST_F(GeneralPanels, ADoubleTapRecruitsOnlyOneTowerGeneral) {
    open("CCGeneralChooseDialog", "player.souls, player.tower = 900, { layer = 9, last = 0 }");
    stage.tap("Recruit");
    stage.run(0.2f);
    tap("Recruit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecruitTowerGeneral>().generalId, 3u);
}

}  // namespace
