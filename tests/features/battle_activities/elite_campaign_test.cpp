// Tests the elite campaigns: their attacks, and the cards that the player draws for rewards.
#include "net/messages/elite_campaign.h"

#include <set>

#include "features/battle_activities/elite_campaign/CCSuperCampaignDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/login.h"
#include "state/Building.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct EliteCampaign : VeteranTest {
    ~EliteCampaign() override { CCSuperCampaignDialog::s_mapId = 1; }

    // `s_mapId` is the selected map. The player can attack each map five times a day. Each map has its own cards, which
    // he draws for rewards.
    enum Map { Stone = 1, Fire = 2, Underworld = 5 };
    static constexpr const char *HasTwoFireCards = "player.eliteCards[2] = 2",
                                *Has20StoneCards = "player.eliteCards[1] = 20";
    static constexpr const char *PreviousMap = "d358_1.png", *NextMap = "d359_1.png", *Cards = "c283_1.png";
    static constexpr CCPoint Card{200, 280}, AmountField{300, 270};

    void drawAutomatically(const char* cards) {
        tap("Auto draw");
        stage.tap(AmountField);
        stage.type(cards);
        tap("OK");
        tap("OK");  // confirms the number
    }
};

TEST_F(EliteCampaign, OnlyTheCardsOfTheSelectedMapAreCounted) {
    CCSuperCampaignDialog::s_mapId = Underworld;  // map 5
    // The text is "map,cards;map,cards". If it names a map twice, the last number of cards counts.
    for (const auto& [text, cards] : {std::pair{"1,3;2,0;5,12", "12"}, {"5,1;5,7", "7"}, {"1,3;5", "0"}, {"", "0"}})
        EXPECT_EQ(CCSuperCampaignDialog::getLeftNumStr(text), cards) << text;
}

TEST_F(EliteCampaign, TheRightArrowDisappearsAtTheLastAvailableMap) {
    G::buildings[Building::Main]->level = 190;  // the fifth map needs this level
    open("CCSuperCampaignDialog");
    EXPECT_FALSE(stage.shows(PreviousMap));
    for (int i = 0; i < 4; ++i) tap(NextMap);
    expect({"The underworld", PreviousMap});
    EXPECT_FALSE(stage.shows(NextMap));
}

TEST_F(EliteCampaign, ThePlayerEntersTheSelectedMap) {
    CCSuperCampaignDialog::s_mapId = Underworld;
    open("CCSuperCampaignDialog");
    tap("Enter");
    expect({"Enter The underworld?\nAttacks left today: 5"});
    tap("OK");
    expect({"CCGameCampainSence"});
}

TEST_F(EliteCampaign, EachAutomaticAttackCostsAMilitaryOrderAndBringsACard) {
    open("CCSuperCampaignDialog", "player.eliteCards[1] = 2");
    expect({"*2", "*3"});  // the numbers of cards and of star dust
    const uint32_t orders = G::charInfo.orders;
    tap("Auto fight");
    tap("Max");  // all five attacks
    tap("OK");
    EXPECT_EQ(G::charInfo.orders, orders - 5);
    EXPECT_EQ(stage.timesSent<Packet_C2S_EliteInstanceAutoAttack>(), 5);
    expect({"You win stone cards: 1", "You get [Star dust]*1"});  // after each attack
    stage.run(1);
    expect({"*7", "*8"});
    EXPECT_FALSE(stage.shows("Auto fight"));  // No attacks are left today.
}

TEST_F(EliteCampaign, TheRulesExplainHowToWinCards) {
    open("CCSuperCampaignDialog");
    tap("Explain");
    expect({"Who beats them all wins an elite card."});
}

TEST_F(EliteCampaign, AMessageTellsThatThePlayerHasNoMilitaryOrders) {
    open("CCSuperCampaignDialog");
    G::charInfo.orders = 1;
    tap("Enter");
    EXPECT_FALSE(stage.shows("You have no orders"));
    tap("Cancel");
    G::charInfo.orders = 0;
    tap("Enter");
    expect({"You have no orders"});
}

TEST_F(EliteCampaign, AfterADrawTheCampaignShowsOneCardLess) {
    CCSuperCampaignDialog::s_mapId = Fire;
    open("CCSuperCampaignDialog", HasTwoFireCards);
    expect({"*2"});
    tap(Cards);
    stage.tap(Card);
    stage.run(1);
    tap(CloseDialog);
    stage.run(1);
    expect({"The mountain of fire", "*1"});
    EXPECT_FALSE(stage.shows("CCCardDialog"));
}

TEST_F(EliteCampaign, AMapCannotBeAttackedWhenNoAttacksAreLeftToday) {
    open("CCSuperCampaignDialog", "player.eliteAttacks[1] = 5");  // he has attacked the first map five times
    EXPECT_FALSE(stage.shows("Auto fight"));
    tap("Enter");
    expect({"No attacks are left today"});
}

TEST_F(EliteCampaign, ZeroAutomaticAttacksSendNothing) {
    open("CCSuperCampaignDialog");
    tap("Auto fight");
    stage.tap(AmountField);
    stage.type("0");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EliteInstanceAutoAttack>());
}

TEST_F(EliteCampaign, TheAutoFightButtonWorksAgainIfTheServerDoesNotReply) {
    open("CCSuperCampaignDialog", "unanswered(C_2_S_ELITE_INSTANCE_AUTO_ATTACK)");
    tap("Auto fight");
    tap("OK");
    stage.run(Timeout);
    tap("Auto fight");
    expect({"CCMaxDailog"});  // asks how often to attack
    tap("Cancel");
    EXPECT_FALSE(stage.shows("CCMaxDailog"));
}

TEST_F(EliteCampaign, NoRewardCanBeDrawnWithoutACard) {
    CCSuperCampaignDialog::s_mapId = Fire;
    open("CCCardDialog");
    stage.tap(Card);
    expect({"You have no fire cards"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EliteCardUse>());
}

TEST_F(EliteCampaign, TwoFireCardsCost60Gold) {
    CCSuperCampaignDialog::s_mapId = Fire;
    open("CCCardDialog");
    const uint32_t gold = G::charInfo.gold;
    tap("Buy cards");
    tap(Plus);
    expect({"2 fire cards for 60 gold"});
    tap("OK");
    tap("OK");  // confirms the price
    EXPECT_EQ(G::charInfo.gold, gold - 60);
    expect({"The cards are yours", "Your fire cards: 2"});
}

TEST_F(EliteCampaign, TwoQuickTapsDrawOnlyOneCard) {
    CCSuperCampaignDialog::s_mapId = Fire;
    open("CCCardDialog", HasTwoFireCards);
    for (int i = 0; i < 2; ++i) stage.tap(Card);
    stage.run(1);
    expect({"Your fire cards: 1"});
}

// The player wins two stones. The other two cards then show that they had three.
TEST_F(EliteCampaign, TheOtherCardsAreTurnedOverAfterTheDrawnOne) {
    CCSuperCampaignDialog::s_mapId = Fire;
    open("CCCardDialog", HasTwoFireCards);
    stage.tap(Card);
    stage.run(1);
    expect({"[Fire stone]*2", "Silver 10000"});
    EXPECT_FALSE(stage.shows("[Fire stone]*3"));
    stage.run(1.2f);
    expect({"[Fire stone]*2", "[Fire stone]*3"});
}

TEST_F(EliteCampaign, TheAgainButtonCoversTheCards) {
    CCSuperCampaignDialog::s_mapId = Fire;
    open("CCCardDialog", HasTwoFireCards);
    const char* const coveredCard = "c285_2.png";
    stage.tap(Card);
    stage.run(6);  // until all cards have been turned over
    EXPECT_FALSE(stage.shows(coveredCard));
    tap("Again");
    expect({coveredCard});
}

TEST_F(EliteCampaign, CardsCostHalfAsMuchWhileADiscountOf50PercentLasts) {
    CCSuperCampaignDialog::s_mapId = Fire;
    open("CCCardDialog");
    G::s_activityIdAndDiscount[int(Discount::EliteCard)] = {true, 50};
    G::charInfo.gold = 15;
    tap("Buy cards");
    tap("OK");
    expect({"Buy 1 fire cards for 15 gold?"});  // They cost 30 gold.
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EliteCardBuy>());
}

TEST_F(EliteCampaign, AutomaticDrawsUseTheTypedNumberOfCards) {
    open("CCCardDialog", Has20StoneCards);
    drawAutomatically("14");
    stage.run(16);  // A draw takes about a second.
    expect({"Your stone cards: 6"});
    expect({"Auto draw"});  // during the draws, this button said "Stop"
}

TEST_F(EliteCampaign, EachAutomaticDrawShowsItsOwnReward) {
    stage.moveServer(0.5f);  // some replies arrive when the next draw is already due
    // Each draw brings another amount of silver.
    open("CCCardDialog", R"(
        player.eliteCards[1] = 20
        on(C_2_S_ELITE_CARD_USE, function()
            player.eliteCards[1] = player.eliteCards[1] - 1
            local map, rewards, silver = 1, 1, 7000 + player.eliteCards[1]
            send(S_2_S_ELITE_CARD_USE, u32(map), i32(rewards), u32(Silver), u32(silver), u32(0))
        end))");
    drawAutomatically("14");
    std::set<std::string> messages;
    for (int i = 0; i < 60; ++i, stage.run(0.5f))
        for (const std::string& text : stage.texts())
            if (text.starts_with("Silver +")) messages.insert(text);
    EXPECT_EQ(messages.size(), 14u);
}

TEST_F(EliteCampaign, TheLastAutomaticDrawShowsItsRewardEvenIfThePlayerTapsStop) {
    open("CCCardDialog", Has20StoneCards);
    tap("Auto draw");
    tap("Max");
    tap("OK");
    stage.tap("OK");  // confirms the number
    stage.moveServer(0.5f);
    while (!stage.hasSent<Packet_C2S_EliteCardUse>()) stage.frame();
    stage.tap("Stop");  // before the reply to the first draw
    stage.settle();
    expect({"Silver +5000"});  // the reward of a stone card
}

TEST_F(EliteCampaign, BelowVipLevel5CardsCannotBeBoughtOrDrawnAutomatically) {
    G::accinfo.vipLevel = 4;
    open("CCCardDialog");
    EXPECT_FALSE(stage.shows("Buy cards") || stage.shows("Auto draw"));
}

TEST_F(EliteCampaign, ACardCanBeDrawnAgainIfTheServerDoesNotReply) {
    open("CCCardDialog", std::string(Has20StoneCards) + " unanswered(C_2_S_ELITE_CARD_USE)");
    stage.tap(Card);
    stage.run(Timeout);
    stage.sent.clear();
    stage.tap(Card);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EliteCardUse>());
}

TEST_F(EliteCampaign, TheEnterButtonAppearsEvenIfTheFirstRequestIsLost) {
    lose(stage, C_2_S_ELITE_INSTANCE_INFO);
    open("CCSuperCampaignDialog");
    stage.run(Timeout);
    expect({"Enter"});
}

TEST_F(EliteCampaign, CardsOfTheNextMapCannotBeDrawnBeforeItsDataArrives) {
    open("CCSuperCampaignDialog");
    stage.server("unanswered(C_2_S_ELITE_INSTANCE_INFO)");
    stage.tap(NextMap);
    stage.run(Timeout);  // until the wait indicator no longer covers the buttons
    stage.tap(Cards);
    stage.frame();
    EXPECT_FALSE(stage.shows("CCCardDialog"));
    EXPECT_FALSE(stage.shows("Auto fight"));  // the next map can't be attacked yet, either
}

TEST_F(EliteCampaign, TheConfirmationToEnterTheMapStaysOpenWhenAutomaticAttacksEnd) {
    open("CCSuperCampaignDialog");
    tap("Auto fight");
    stage.moveServer(1);
    stage.tap("OK");  // starts the automatic attacks
    stage.run(0.5f);
    stage.tap("Enter");
    stage.run(5);  // until the attacks have ended
    tap("OK");     // confirms that he wants to enter
    expect({"CCGameCampainSence"});
}

}  // namespace
