// Tests messages that arrive while the player is on a map.

#include "app/GlobelValue.h"
#include "state/chat.h"
#include "state/cross_server.h"
#include "state/general_growth.h"
#include "state/lucky_draws.h"
#include "state/nation.h"
#include "state/recruiting.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;
struct OverlayMessages : ServerTest {};

TEST_F(OverlayMessages, TheKingsGiftIsToldInTheChat) {
    // Starts with an amount other than 0, so the check below shows that the message clears it.
    G::kingLargess.amount = 5;
    // The message gives silver before gold, while the chat names gold first: the 10 is silver and
    // the 20 is gold.
    arrives("send(2841, u32(10), u32(20), u32(30), u32(40))");
    EXPECT_EQ(G::kingLargess.amount, 0u);
    EXPECT_EQ(G::chatMsgs.back().content.text.str(), "You received Gold*20,Silver*10,Food*30,Merit*40");
}

TEST_F(OverlayMessages, OnlyALaterHigherLevelOfTheMasterIsNews) {
    const struct {
        int level;
        bool isNews;
    } cases[] = {{5, false}, {5, false}, {6, true}, {4, false}};
    // The rows build on each other. The first 5 is only the starting level, the second changes
    // nothing, 6 is a rise, and 4 is a drop. The experience is stored in each case, whether there
    // is news or not.
    for (const auto& [level, isNews] : cases) {
        G::s_isNeedShowTip = false;
        arrives("send(3700, u16(" + std::to_string(level) + "), u32(77))");
        EXPECT_EQ(G::s_isNeedShowTip, isNews) << level;
        EXPECT_EQ(G::s_loadMasterExp.experience, 77u);
    }
}

TEST_F(OverlayMessages, OnlyGeneralsThatThereAreAreRecruited) {
    G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED] = false;
    // There is no general 999999, so the message must not set the flag.
    arrives("send(2241, u32(999999))");
    EXPECT_FALSE(G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED]);
    arrives("send(2241, u32(1))");
    EXPECT_TRUE(G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED]);
    EXPECT_EQ(G::addres.generalId, 1u);
}

TEST_F(OverlayMessages, AWheelNamesWhatItStopsAt) {
    G::spinRewardTextVector.clear();
    const auto reward = [](const char* name, int count) {
        Reward one;
        one.name = name, one.count = count;
        return one;
    };
    // The slots count from 0. Slot 1 of the first wheel is therefore the food, and the zeros in
    // the other message pick gold and jade.
    G::saveReword = {reward("Silver", 100), reward("Food", 5)};
    G::s_sevenSpinReward = {{reward("Gold", 7)}};
    G::s_getRewardExt = {reward("Jade", 2)};
    arrives("send(2917, u32(0), u32(1)) send(2926, u32(0), u32(0), u32(0))");
    std::string won;
    for (const Reward& one : G::spinRewardTextVector) won += one.caption() + ";";
    EXPECT_EQ(won, "Food*5;Gold*7;Jade*2;");
    // The server names slots that the wheels don't have. The game must ignore them.
    arrives("send(2917, u32(0), u32(4000000000)) send(2926, u32(0), u32(9), u32(0))");
    // The three rewards from before and one more. The first message adds nothing, and of the two
    // rewards of the second only the one with a valid slot is added. 4000000000 would be negative
    // as a signed 32-bit number, so a check against the upper end alone would not be enough after
    // such a conversion.
    EXPECT_EQ(G::spinRewardTextVector.size(), 4u);
}

TEST_F(OverlayMessages, TheSkillsOfABattleBetweenServersAreThoseItNames) {
    arrives(
        "send(2697, u8(0), u8(3), u8(1), u8(2), u32(4), u32(50), u32(0), u8(0), u8(0), u8(0), u8(3), u8(1), u8(5), "
        "u8(9))");
    // The byte 3 before the skills is their count. Skills count from 1, so 1 and 5 set the first
    // and the last of the five entries. Skill 9 has no entry and is ignored.
    EXPECT_EQ(G::cs_curSkills, (std::vector<bool>{true, false, false, false, true}));
    EXPECT_EQ(G::s_csSelfCountryCredit, 50);
    EXPECT_EQ(G::s_csAttendResponse.mapId, 3);
}

}  // namespace
