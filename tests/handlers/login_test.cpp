// Tests the login, and messages that may follow it.

#include "state/login.h"

#include "engine/Clock.h"
#include "net/CCCmdManager.h"
#include "net/MyThread.h"
#include "state/CCDataUitls.h"
#include "state/challenge_cup.h"
#include "state/character.h"
#include "state/chat.h"
#include "state/city.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/newbie_guides.h"
#include "state/overlay.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

// The marks of received messages and the guides are global, so they are cleared before each test.
// Otherwise a check of s2c_msg could succeed because of a message from an earlier test.
struct Login : ServerTest {
    Login() {
        G::s2c_msg.clear();
        G::tutorialMap.clear();
    }
    // Returns the ids of the messages that the game has sent since the last call. Leaves out the requests for the
    // details and the lucky wheels of events.
    std::vector<uint32_t> asked() {
        std::vector<uint32_t> ids;
        // The first four bytes of a message are its id. They are copied straight into the element
        // that emplace_back has just added.
        for (const auto& message : stage.sent) message.get(&ids.emplace_back(), 0, 4);
        stage.sent.clear();
        std::erase_if(ids, [](uint32_t id) { return id == 716 || id == 722; });
        return ids;
    }
};

TEST_F(Login, LoadsThePlayersCityAndGold) {
    // The welcome in the chat, which is checked below, ends in this name.
    MyThread::SERVER_NAME = "Red Cliff";
    CCCmdManager::login("beginner");
    stage.run(0.1f);
    EXPECT_TRUE(G::s2c_msg[S_2_C_LOGIN_RESULT]);
    // The login itself sends 64 and 0. Nothing follows for "beginner", while the login of
    // "newcomer" goes on to load a character with 71.
    EXPECT_EQ(asked(), (std::vector<uint32_t>{64, 0}));

    CCCmdManager::login("newcomer");
    stage.run(0.1f);
    EXPECT_TRUE(G::s2c_msg[S_2_C_CHAR_LOAD_END]);
    EXPECT_EQ(G::accinfo.roleName.str(), "Newcomer");
    EXPECT_EQ(G::charInfo.gold, 4800u);
    EXPECT_EQ(G::charInfo.vipLevel, 3);
    EXPECT_EQ(G::mainLevel(), 30);
    EXPECT_EQ(G::buildingLevel(Building::Treasury), 30);
    EXPECT_EQ(G::buildingLevel(Building::Smeltery), 25);
    EXPECT_EQ(G::chatMsgs.back().content.text.str(), "Welcome to Red Cliff");
    // The comparison includes the order and the repeated 1001, so moving, adding or dropping a
    // request in the loading of a character fails here.
    EXPECT_EQ(asked(), (std::vector<uint32_t>{64,  0,   71,   234,  211,  315, 349, 154, 689, 959, 939, 789, 1200,
                                              930, 380, 1001, 1001, 1001, 170, 224, 399, 215, 220, 934, 1569}));

    // Marks the items and the formations as loaded already. The end of the character's data then
    // leads to 19 requests, while 22 ids followed 64, 0 and 71 in the list above.
    G::isLoadItems = G::isloadFormationInfo = true;
    arrives("send(S_2_C_CHAR_LOAD_END)");
    EXPECT_EQ(asked().size(), 19u);
}

TEST_F(Login, TheSampleServerRefusesAWrongSignature) {
    // Keeps the server's own function before the loop replaces it. Each replacement calls this
    // saved one, so just one setting is wrong at a time and the second round doesn't inherit the
    // wrong value of the first.
    stage.server("right = setting");
    for (const std::string wrong : {"login_digits", "signing_text"}) {
        stage.server("function setting(name) return name == '" + wrong + "' and 'other' or right(name) end");
        // Must be reset in each round, or the refusal of the first round would make the second one
        // pass.
        G::isLoginRefused = false;
        CCCmdManager::login("newcomer");
        stage.run(0.1f);
        EXPECT_TRUE(G::isLoginRefused) << wrong;
    }
}

// The game must get the server's time at the login, because the device's clock may be wrong.
TEST_F(Login, TheGameUsesTheServersTimeAfterTheLogin) {
    // Replaces the server's answer to message 0 of the login. The hour of difference shows whether
    // the game has taken over the server's time or still uses the device's clock.
    stage.server("on(0, function() send(4, u32(now() + 3600), u32(0)) end)");
    CCCmdManager::login("newcomer");
    stage.run(0.1f);
    EXPECT_EQ(CCDataUitls::serverTime(), Clock::now() + 3600);
}

TEST_F(Login, TheGameLoadsTheCharacterOnlyAfterASuccessfulLogin) {
    // After result 0, the second number decides: 0 marks the message as received and asks for
    // nothing, 2 leads to request 76 and 7 to request 71. After result 1, nothing is asked or
    // marked, whatever the second number is.
    const struct {
        int result, characters;
        std::vector<uint32_t> asks;
        bool isMarked;
    } cases[] = {{0, 0, {}, true}, {0, 2, {76}, false}, {0, 7, {71}, false}, {1, 0, {}, false}, {1, 1, {}, false}};
    // The server must not answer these requests, because its answers could lead to further
    // requests and asked() would then return more than the one id.
    stage.server("on({C_2_S_LOAD_CHAR_INFO, C_2_S_LOAD_MULTI_ACCOUNT}, function() end)");
    for (const auto& [result, characters, asks, isMarked] : cases) {
        G::s2c_msg.clear();
        arrives("send(S_2_C_LOGIN_RESULT, u8(" + std::to_string(result) + "), u8(" + std::to_string(characters) +
                "), chars(38))");
        EXPECT_EQ(asked(), asks);
        EXPECT_EQ(G::s2c_msg[S_2_C_LOGIN_RESULT], isMarked);
    }
}

TEST_F(Login, Campaigns30And32SwapPlacesInTheList) {
    const struct {
        std::vector<uint16_t> before, after;
    } cases[] = {{{5, 30, 8, 32}, {5, 32, 8, 30}}, {{32, 30, 32}, {32, 32, 30}}, {{5, 32}, {5, 32}}, {{}, {}}};
    for (const auto& [before, after] : cases) {
        // The cast selects the assignment of the plain vector, so that a case can be copied into
        // the player's list directly.
        static_cast<std::vector<uint16_t>&>(G::charInfo.campaigns) = before;
        arrives("send(S_2_C_CHAR_LOAD_END)");
        EXPECT_EQ(G::charInfo.campaigns, after);
    }
}

TEST_F(Login, TheListOfGuidesEndsAtTheFirstEmptyEntry) {
    const auto character = [](const std::string& guides) {
        return "send(S_2_C_CHAR_INFO, chars(122), chars(200, '" + guides + "'), chars(49))";
    };
    // An entry is a pair of signed bytes, the value first and the guide second. 255, 7 gives guide
    // 7 the value -1, and 3, 255 gives guide -1 the value 3. In 9, 0 the guide is 0, which ends
    // the list despite the 9, so 4, 4 is not read.
    arrives(character("\\255\\7\\3\\255\\9\\0\\4\\4"));
    EXPECT_EQ(G::tutorialMap, (std::map<int, int>{{7, -1}, {-1, 3}}));
    // A field without any guide must empty the map, not leave the earlier entries in it.
    arrives(character(""));
    EXPECT_TRUE(G::tutorialMap.empty());
}

TEST_F(Login, AHigherVipLevelIsAnnouncedOnce) {
    G::charInfo.vipLevel = 2;
    arrives("send(S_2_C_ACCOUNT_INFO, text(36, 'Zhao'), u32(0), u8(5), u32(0))");
    // Keeps the level from before the message, so that both the old and the new one are known when
    // the rise is shown.
    EXPECT_EQ(G::s_lastVipLvl, 2);
    EXPECT_TRUE(G::s_isShowVipUPLvl);
    EXPECT_EQ(G::charInfo.vipLevel, 5);
    // Cleared by hand, so that the second message with the same level 5 would be noticed if it set
    // the flag again.
    G::s_isShowVipUPLvl = false;
    arrives("send(S_2_C_ACCOUNT_INFO, text(36, 'Zhao'), u32(0), u8(5), u32(0))");
    EXPECT_FALSE(G::s_isShowVipUPLvl);
}

TEST_F(Login, BuildingsFromSeveralMessagesFormOneList) {
    arrives(R"(send(S_2_C_CITY_INFOS, u16(7), u8(2), u32(0), u16(0), u16(10), u32(3), u16(0), u16(4)))");
    EXPECT_EQ(G::buildingLevel(Building::Smeltery), 0);
    arrives(
        R"(send(S_2_C_CITY_INFOS, u16(8), u8(3), u32(3), u16(0), u16(5), u32(18), u16(0), u16(6), u32(77), u16(0), u16(9)))");
    // The first message sets this value; the 8 in the second one doesn't replace it.
    EXPECT_EQ(G::citysInfo.value, 7);
    // 2 + 3 = 5: building 3 is in both messages and is kept twice, and the unknown building 77
    // counts too.
    EXPECT_EQ(G::citysInfo.buildings.size(), 5u);
    EXPECT_EQ(G::mainLevel(), 10);
    // Of the two entries for building 3, with the levels 4 and 5, the later one must win.
    EXPECT_EQ(G::buildingLevel(3), 5);
    EXPECT_EQ(G::buildingLevel(Building::Smeltery), 6);
}

TEST_F(Login, TheTimerOfABuilderThatThePlayerLacksIsIgnored) {
    // The message always has room for eight timers, but the number in front says that the player
    // has three builders. The fourth timer must stay at 0 although 60 was sent for it.
    arrives("send(S_2_C_CITY_BUILD_TIME, u8(3), u32(60):rep(8))");
    EXPECT_EQ(G::buildTime.builders[2].left(), 60);
    EXPECT_EQ(G::buildTime.builders[3].left(), 0);
    arrives("send(S_2_C_CITY_BUILD_TIME, u8(200), u32(60):rep(8))");
    // The number 200 is limited to the eight timers that the message holds; otherwise code that
    // goes through the builders would run past the last one.
    EXPECT_EQ(G::buildTime.count, 8);
}

TEST_F(Login, MallItemsFromSeveralMessagesFormOneList) {
    arrives(
        "send(S_2_C_MATERIALS_COUNT, u16(1), u16(4), u32(40)) "
        "send(S_2_C_MATERIALS_COUNT, u16(1), u16(5), u32(50))");
    // Here the second message replaces the first, so the entry for 4 is gone. The numbers for the
    // mall below are added to those already known, which is why that map is cleared first.
    EXPECT_EQ(G::shipMaterialMap, (std::map<int, int>{{5, 50}}));
    G::mallItemNums.clear();
    arrives(
        "send(S_2_C_LOAD_LIMIT_EQUIPMENT_NUM, u32(1), u32(4), u32(40)) "
        "send(S_2_C_LOAD_LIMIT_EQUIPMENT_NUM, u32(1), u32(5), u32(50))");
    EXPECT_EQ(G::mallItemNums, (std::map<int, int>{{4, 40}, {5, 50}}));
    arrives(
        "for _, first in ipairs{0, 6} do local people = '' for i = 1, 6 do people = people .. u32(first + i) .. "
        "u32(1):rep(2) end send(S_2_C_PATROL_NPC_INFO, u32(6), people) end");
    // The two messages bring 12 people with the ids 1 to 12, but no more than 8 are kept.
    EXPECT_EQ(G::patrolNpcInfos.size(), 8u);
    arrives("for _ = 1, 2 do send(S_2_C_BROAD_MSG, u32(0), u32(60), u32(5), text(910, 'Hear!')) end");
    // Ends the test if the list is too short, since back() may not be called on an empty one. Two
    // equal announcements count as two.
    ASSERT_EQ(G::broadMsgs.size(), 2u);
    EXPECT_EQ(G::broadMsgs.back().text.str(), "Hear!");
    // These messages must not be marked as received.
    for (const uint32_t id :
         {S_2_C_MATERIALS_COUNT, S_2_C_LOAD_LIMIT_EQUIPMENT_NUM, S_2_C_PATROL_NPC_INFO, S_2_C_BROAD_MSG})
        EXPECT_FALSE(G::s2c_msg[id]);
    // The list holds pointers into the map. Both must therefore be emptied together, or the list
    // would point to items that no longer exist.
    G::itemList.push_back(&G::itemMap[1]);
    arrives("send(S_2_C_EQUIPMENT_LOADALL_BEGIN)");
    EXPECT_TRUE(G::itemList.empty() && G::itemMap.empty());
}

TEST_F(Login, ChallengesForTheThroneHaveTheirOwnCoolDown) {
    arrives(
        "send(S_2_C_UPDATE_CHALLENGER_CDTIME, u8(0), u8(3), u32(60)) "
        "send(S_2_C_UPDATE_CHALLENGER_CDTIME, u8(1), u8(4), u32(70)) "
        "send(S_2_C_UPDATE_CHALLENGER_CDTIME, u8(2), u8(5), u32(80))");
    // Kind 0 goes into the general map, kind 1 into the one for the throne, and kind 2 into
    // neither. The sizes are checked first, because looking up a missing key below would add it.
    EXPECT_EQ(G::challengeCdTime.size() + G::challengeKingCdTime.size(), 2u);
    EXPECT_EQ(G::challengeCdTime[3].value, 60u);
    EXPECT_EQ(G::challengeKingCdTime[4].value, 70u);
}

TEST_F(Login, AtMostTwentyRolesOfAnAccountAreListed) {
    arrives(
        "send(S_2_C_ACCOUNT_MULTI_INFO, u16(25), (text(30, 'S1') .. u64(7) .. text(36, 'Zhao') .. chars(18)):rep(25))");
    ASSERT_EQ(G::multiInfo.roles.size(), 20u);
    // Index 19 is the last of the twenty, so this also shows that the records are read at the
    // right distance from each other.
    EXPECT_EQ(G::multiInfo.roles[19].roleName.str(), "Zhao");
    EXPECT_TRUE(G::s2c_msg[S_2_C_ACCOUNT_MULTI_INFO]);
}

}  // namespace
