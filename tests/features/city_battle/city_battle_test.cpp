
#include "state/city_battle.h"

#include "engine/Clock.h"
#include "features/city_battle/CityBattle.h"
#include "features/city_battle/CityEnterScene.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/server.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

static int score() { return G::s_cityBattleShowCredit.score; }

// The lobby stays open for this number of seconds.
static std::string sendsStatus(uint8_t state, int32_t seconds) {
    Packet_S2C_CityDefenseBattleStatus status{.state = state};
    status.times[status.UntilClosed].value = seconds;
    return sends(S_2_C_CITY_DEFENSE_BATTLE_STATUS, status);
}
// No other player waits for the battle.
static const std::string sendsEmptyWaitingRoom =
    sends(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, Packet_S2C_CityDefenseBattleWaitList{});
static const std::string refuses = "send(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE, u8(1))";

struct CityDefence : VeteranTest {
    // These variables outlive the test, so reset them here.
    ~CityDefence() override {
        G::s_isStartCityBattleHangUp = G::s_isAutoEnterCityBattle = false;
        G::s_cityBattleFightNeedCoolDown5S = 0;
        G::s_cityBattleMyBattles.clear();
    }

    // In the lobby, and in its shop
    static constexpr CCPoint Ranking{760, 410}, BuyGoods{700, 30}, JoinUnasked{596, 52};
    // In the dialog that shows the player's reward
    static constexpr CCPoint RaiseReward{430, 180}, RaiseRewardGreatly{550, 180};
    // On the battlefield
    static constexpr CCPoint FirstItem{480, 95}, BuyItem{640, 230}, ReturnToCamp{760, 95}, PromoteSoldiers{230, 160};
    static constexpr CCPoint Draft{45, 395}, InspireForCoins{45, 335}, InspireForGold{130, 335};
};

struct CityDefenceLobby : CityDefence {
    CityDefenceLobby() {
        open("CityEnterScene");
        stage.run(1.5f);
    }
    // Books a place on the first, second or third battlefield. If the player's level allows a higher one, the game asks
    // him first.
    void book(int field) {
        stage.tap({200.f * float(field), 157});
        stage.run(0.2f);
    }
};

TEST_F(CityDefenceLobby, APlayerWithABookingEntersTheBattleFromTheWaitingRoom) {
    expect({"Booked 11/20"});
    book(3);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleAttend>().entryLevel, 3);
    expect({"veteran", "Ally 2", "Enemy 6"});
    stage.run(4);
    expect({"16/20"});
    tap("Invite");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChatMsg>().content.text.str(),
              "Come and defend the city! There is room for 4 more.multibattle.label.attackLink20,3,1,1");
    tap("Invite");
    expect({"Wait a little before you invite again"});
    stage.run(10);
    tap("To the walls");
    stage.run(0.2f);
    expect({"CityBattleFightLayer"});
    EXPECT_EQ(CityEnterScene::getBattleMenu(), nullptr);
}

TEST_F(CityDefenceLobby, APlayerWhoWithdrawsFromABattleCanBookAgainAfterAMinute) {
    book(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
    tap("OK");
    tap("Withdraw");
    stage.run(1.1f);
    EXPECT_TRUE(G::s_cityBattleWaitPlayerList.players.empty());
    stage.sent.clear();
    book(3);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
    tap("OK");
    stage.run(60);
    book(3);
    expect({"BattleTeamDialog"});
}

TEST_F(CityDefenceLobby, TheCountdownToTheClosingTimeStartsAgainOnTheNextDay) {
    Clock::advance(24 * 3600);
    stage.run(1.1f);
    stage.settle();
    const int32_t left = G::s_cityDefenseBattleStatus.left(Packet_S2C_CityDefenseBattleStatus::UntilClosed);
    EXPECT_GT(left, 0);
    expect({CCDataUitls::getTimeHourStr(left).c_str()});
}

TEST_F(CityDefenceLobby, ARefusedBookingShowsAnErrorAndNoWaitingRoom) {
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND,
                    "if message:u8() == 3 then " + refuses + " else " + sendsEmptyWaitingRoom + " end"));
    book(3);
    stage.run(1);
    expect({"That did not work", "Collect"});
    EXPECT_FALSE(stage.shows("BattleTeamDialog") || stage.shows("Withdraw"));
    stage.run(4);
    book(2);
    tap("OK");
    expect({"1/20"});
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(CityDefenceLobby, ABookingIsSentAgainIfTheReplyIsLost) {
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, function() end)");
    book(3);
    stage.run(20);
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, sendsEmptyWaitingRoom));
    stage.run(12);
    expect({"veteran"});
}

TEST_F(CityDefenceLobby, APlayerWhoWithdrawsTooLateIsStillCalledToTheBattle) {
    book(3);
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_QUIT, function() end)");
    tap("Withdraw");
    stage.run(1);
    tap("Exchange");
    stage.server("player.defence.waiting.count = 16 player.defence.waiting.begins = 0");
    stage.run(2);
    EXPECT_FALSE(stage.shows("BattleTeamDialog"));
    stage.tap(CloseDialog);
    stage.run(0.4f);
    tap("To the walls");
    stage.run(0.2f);
    expect({"CityBattleFightLayer"});
}

TEST_F(CityDefenceLobby, TapsOnTheChatDoNotReachTheLobbyBelowEvenAfterAReplay) {
    tap("Chat");
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(0.1f);
    CCDirector::shared().popScene();
    stage.run(0.4f);
    tap("Send");
    expect({"CCChatDialog", "CityEnterScene"});
    stage.tap(CloseDialog);
    expect({"Leave"});
}

TEST_F(CityDefenceLobby, ARefusedRewardShowsAnError) {
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE, refuses));
    tap("Collect");
    tap("OK");
    expect({"That did not work"});
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(CityDefenceLobby, TapsOnTheRankingDoNotBookTheBattlefieldBelow) {
    stage.tap(Ranking);
    book(3);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
}

TEST_F(CityDefenceLobby, EnteringTheBattleCanBeTriedAgainIfTheReplyIsLost) {
    book(3);
    stage.run(16);
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, function() end)");
    stage.tap("To the walls");
    stage.run(Timeout + 1);
    stage.server("player.defence.battle = nil " +
                 on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, sendsStatus(Packet_S2C_CityDefenseBattleStatus::Open, 60)));
    stage.tap("To the walls");
    stage.run(3);
    expect({"Collect"});
    EXPECT_FALSE(stage.shows("BattleTeamDialog"));
}

TEST_F(CityDefenceLobby, APlayerWhoMissesTheBattleReturnsToTheLobby) {
    book(3);
    arrives(sendsEmptyWaitingRoom);
    stage.run(0.2f);
    expect({"1/20"});
    stage.run(16);
    expect({"To the walls"});
    stage.server("player.defence.battle.began = 0");
    stage.run(2);
    EXPECT_FALSE(stage.shows("To the walls") || stage.shows("BattleTeamDialog"));
    expect({"Collect"});
}

TEST_F(CityDefenceLobby, AutomaticPlayBooksABattlefieldAndEntersTheBattle) {
    tap("Automatic");
    stage.tap(JoinUnasked);
    tap("Start");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleAttend>().entryLevel, 3);
    stage.run(16);
    expect({"CityBattleFightLayer"});
    EXPECT_TRUE(G::s_isStartCityBattleHangUp && !G::s_isAutoStartCityBattleHangUp);
}

TEST_F(CityDefenceLobby, TapsOnTheCallToBattleDoNotChangeTheSettingsBelow) {
    const CCPoint option{598, 280};
    tap("Automatic");
    tap("Start");
    tap(option);
    const int choice = std::exchange(G::s_firstBuy, -1);
    EXPECT_GE(choice, 0);
    stage.run(16);
    expect({"The city is under attack. Defend it?"});
    tap(option);
    EXPECT_EQ(G::s_firstBuy, -1);
}

TEST_F(CityDefenceLobby, TheDailyRewardCanBeRaisedWithGold) {
    const int before = score();
    // The reward is free from VIP level 8 or city level 150 on.
    const uint32_t gold = std::exchange(G::charInfo.gold, 0);
    const uint8_t vip = std::exchange(G::charInfo.vipLevel, uint8_t(7));
    const uint16_t level = std::exchange(G::buildings[0]->level, uint16_t(149));
    tap("Collect");
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = gold, G::charInfo.vipLevel = vip, G::buildings[0]->level = level;
    tap("Collect");
    tap("OK");
    expect({"200", "1.0", VictoryTitle});
    stage.tap(RaiseRewardGreatly);
    stage.run(0.1f);
    expect({"Raise it greatly for at most 200 gold?"});
    tap("OK");
    expect({"600", "3.0"});
    EXPECT_EQ(score(), before + 600);
    EXPECT_EQ(G::charInfo.gold, gold - 100);
    stage.tap(RaiseReward);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    tap("OK");
    tap("Collect");
    expect({"You have had today's reward"});
}

TEST_F(CityDefenceLobby, TheShopExchangesTheScoreForGoods) {
    const uint32_t silver = G::charInfo.silver,
                   stored = std::exchange(G::charInfo.storageUsed, G::charInfo.storageSize);
    tap("Exchange");
    stage.tap(BuyGoods);
    expect({"The storage is full"});
    G::charInfo.storageUsed = stored;
    stage.tap(BuyGoods);
    tap("OK");
    expect({"You receive Jade stone", "2370"});
    tap("Supplies");
    EXPECT_FALSE(CityEnterScene::getBattleMenu()->isVisible());
    expect({"237000"});
    stage.tap(BuyGoods);
    tap(Plus);
    tap("OK");
    expect({"2 points for 200 x Silver"});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver + 200);
    tap("Etching");
    stage.tap(BuyGoods);
    tap("Most");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleExchangeEtched>().score, 2200u);
    tap("People");
    stage.tap(BuyGoods);
    expect({"168", "Not enough points"});
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(300))");
    stage.tap(BuyGoods);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleExchangeResource>().goodsId, 2u);
    EXPECT_FALSE(stage.shows("You receive Singer"));
    stage.tap(CloseDialog);
    EXPECT_TRUE(CityEnterScene::getBattleMenu()->isVisible());
}

TEST_F(CityDefenceLobby, TheShopShowsTheNewScoreEvenIfItArrivesAfterTheReply) {
    const Packet_S2C_CityDefenseBattleExchangeResourceRes silver{.goodsType = Reward::Silver, .score = 2};
    const std::string newScore = "send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(2368))";
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE,
                    sends(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES, silver) + newScore));
    tap("Exchange");
    tap("Supplies");
    stage.tap(BuyGoods);
    tap(Plus);
    tap("OK");
    tap("OK");
    stage.run(0.5f);
    expect({"2368", "236800"});
}

TEST_F(CityDefenceLobby, TheLargestPurchaseCostsNoMoreThanTheRemainingScore) {
    tap("Exchange");
    tap("Supplies");
    stage.tap(BuyGoods);
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(30))");
    stage.run(0.2f);
    tap("Most");
    expect({"30 points for 3000 x Silver", "3000"});
}

// If the game doesn't know the score yet, the shop must request the weekly ranking. The server then also sends the
// score.
TEST_F(CityDefence, TheShopShowsTheScoreEvenIfTheLobbyWasNeverOpened) {
    G::s_cityBattleShowCredit = {};
    open("CCCrossPlunderDialog");
    stage.run(0.3f);
    tap("Exchange");
    tap("Supplies");
    expect({"2400", "240000"});
}

TEST_F(CityDefence, TheOpenRankingShowsThePlayersWhenTheReplyArrives) {
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_TOTAL_CREDIT_RANK, function() end)");
    open("CityEnterScene");
    stage.run(1.5f);
    stage.tap(Ranking);
    tap("All time");
    const Packet_S2C_CityDefenseBattleTotalCreditRank ranking{
        .places = {{.credit = 4321, .name = "Latecomer", .country = 1}}, .ownCredit = 1, .ownRank = 5};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_TOTAL_CREDIT_RANK, ranking));
    stage.run(0.2f);
    expect({"Latecomer"});
}

TEST_F(CityDefenceLobby, TapsOnTheChatDoNotChangeTheTabOfTheRankingBelow) {
    stage.tap(Ranking);
    tap("Chat");
    tap({670, 405});   // here, the ranking has a tab
    expect({"8345"});  // a score of this week, as before
}

TEST_F(CityDefence, EnteringABattleThatHasJustEndedLeavesNoWaitIndicator) {
    open("CityBattleFightScene", "player.defence.battles = 1");  // today's only battle is over
    stage.run(2);
    EXPECT_FALSE(stage.shows("CCProgress"));
    EXPECT_FALSE(stage.shows("CityBattleFightLayer"));
}

// A battlefield on which the other lords do nothing until they lose a fight.
struct CityDefenceField : CityDefence {
    CityDefenceField() {
        open("CityBattleFightScene");
        stage.server("battle = player.defence.battle for i = 2, 16 do battle.lords[i].restsUntil = now() + 9999 end");
        stage.run(1);
    }
    // Moves an army to a tile. The player's army has seat 1. His allies have odd seats, and his enemies even ones.
    void put(int seat, Tile tile) {
        arrives("local one = battle.lords[" + to_str(seat) + "] one.tile = '" + tile.key() +
                "' send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, u64(one.id), text(48, one.server), u32(" +
                to_str(tile.x) + "), u32(" + to_str(tile.y) + "))");
        stage.run(0.7f);
    }
    void tapTile(Tile tile) {
        stage.tap(
            stage.scene()->getChildren()[0]->getChildren()[0]->convertToScreen(CityBattle::Grid.positionOf(tile)));
        stage.run(0.2f);
    }
    enum Purchase { Nothing = -1, Soldiers, Swords };
    // From now on, the game plays for the player. This is what it buys.
    static void playAutomatically(Purchase purchase) {
        G::s_firstBuy = purchase;
        G::s_isStartCityBattleHangUp = true;
    }
    static constexpr char Guards[] = "ZD102_dj_1_01.png";  // the player's army after its first promotion
    static Tile here() { return CityBattle::tileOf(*CityBattle::own()); }
    enum Gear : uint8_t {
        IronSword = 11,
        SteelSword,
        IronShield = 21,
        IronBoots = 31,
        IronSaddle = 41,
        IronBanner = 51,
        IronSeal = 61
    };
    static std::vector<uint8_t> held() { return G::s_cityBattleField.items; }
};

TEST_F(CityDefenceField, AnArmyMovesToNeighbouringTilesAndMustRestBetweenMoves) {
    tapTile({3, 7});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
    tapTile({2, 6});
    EXPECT_EQ(here(), (Tile{2, 6}));
    stage.run(0.5f);
    tapTile({3, 5});
    expect({"The army is still resting"});
    stage.run(2);
    put(1, {4, 5});
    tapTile({5, 4});  // a wall, which no army can enter
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleMove>().x, 2);
    stage.tap(ReturnToCamp);
    tap("OK");
    EXPECT_EQ(here(), (Tile{1, 7}));
}

TEST_F(CityDefenceField, AnEnemyDisappearsWhenTheFriendlyGateBesideHimFalls) {
    const char* enemy = "ZD203_dj_2_01.png";
    put(1, {9, 7});
    put(2, {11, 7});  // the player's side sees the tiles around its gates
    EXPECT_TRUE(stage.shows(enemy));
    const Packet_S2C_CityDefenseBattleGateUpdated fallen{.gateId = 4, .health = 0};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, fallen));
    stage.frame();
    EXPECT_FALSE(stage.shows(enemy));
    put(3, {12, 7});
    EXPECT_TRUE(stage.shows(enemy));
}

TEST_F(CityDefenceField, AttackingAGateNeeds20000Soldiers) {
    stage.server("battle.gates[8] = 20");
    put(1, {16, 2});
    G::charInfo.soldiers = 19999;
    tapTile({17, 2});
    expect({"An assault takes 20000 soldiers"});
    G::charInfo.soldiers = 20000;
    tapTile({17, 2});
    expect({"You deal 20 damage", "You gain 10 coins", "+2%"});
    stage.run(5);
    tapTile({17, 2});
    EXPECT_EQ(here(), (Tile{17, 2}));
}

TEST_F(CityDefenceField, AReplayCanBeWatchedWhileTheBattleContinues) {
    stage.server("player.generals[1].leaderLearnt = 9000");  // so that he wins
    put(1, {2, 8});
    tapTile({3, 9});
    stage.run(0.2f);
    expect({"You have beaten the robbers", "You gain 60 coins"});
    stage.run(5);
    put(6, {3, 7});
    stage.server("player.name = 'Renamed'");  // the player can change his name during the battle
    tapTile({3, 7});
    const std::string won = "You have beaten " + G::s_cityBattleFormation.players[5].name.str();
    expect({won.c_str()});
    tap("Reports");
    tap("Watch");
    stage.run(0.5f);
    ASSERT_FALSE(stage.shows("CityBattleFightLayer"));
    put(4, {8, 8});
    put(4, {8, 9});
    EXPECT_EQ(G::s_cityBattleFormation.players[3].y, 9);
}

TEST_F(CityDefenceField, ANewPieceOfGearReplacesTheOldOneIfAllSlotsAreFull) {
    const auto deal = [&](float slot, std::optional<CCPoint> item, const char* question) {
        stage.tap(FirstItem + CCPoint{70 * slot, 0});
        stage.run(0.1f);
        if (item) stage.tap(*item);
        stage.tap(BuyItem);
        stage.run(0.1f);
        if (question) expect({question});
        tap("OK");
    };
    deal(0, {}, "Pay 50 coins for Iron sword?");
    deal(1, {}, "Pay 120 coins to get Steel sword?");
    deal(0, {}, "Sell Steel sword for 136 coins?");
    EXPECT_TRUE(held().empty());
    const CCPoint sword{150, 290}, shield{240, 290}, boots{330, 290}, saddle{150, 195}, seal{330, 195};
    for (const CCPoint item : {sword, shield, boots, saddle}) deal(3, item, nullptr);
    deal(1, seal, "Your slots are full. Sell Iron shield for 40 coins and pay 50 for Iron seal?");
    EXPECT_EQ(held(), (std::vector<uint8_t>{IronSword, IronBoots, IronSaddle, IronSeal}));
    const Packet_S2C_CityDefenseBattleUpgradeEquipRes refused{.result = 1, .itemId = IronSword};
    const Packet_S2C_CityDefenseBattleSellEquipRes notOwned{.itemId = IronShield};
    const Packet_S2C_CityDefenseBattleBuyEquipRes withoutSlot{.itemId = IronBanner};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES, refused) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_SELL_EQUIP_RES, notOwned) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES, withoutSlot));
    EXPECT_EQ(held(), (std::vector<uint8_t>{IronSword, IronBoots, IronSaddle, IronSeal}));
}

TEST_F(CityDefenceField, GearCannotBeTradedOutsideTheCamp) {
    put(1, {3, 7});
    stage.tap(FirstItem);
    expect({"Gear is traded in your camp only"});
}

TEST_F(CityDefenceField, TheOpenShopOffersTheNextLevelAfterAutomaticPlayHasBoughtGear) {
    stage.tap(FirstItem);
    stage.run(0.2f);
    stage.tap(BuyItem);
    stage.run(0.4f);
    expect({"Pay 50 coins for Iron sword?"});
    playAutomatically(Swords);
    for (int tenth = 0; tenth < 30 && held().empty(); ++tenth) stage.run(0.1f);
    G::s_isStartCityBattleHangUp = false;
    stage.run(0.4f);
    tap("OK");
    EXPECT_EQ(held(), std::vector<uint8_t>{IronSword});
    stage.tap(BuyItem);
    stage.run(0.4f);
    expect({"Pay 120 coins to get Steel sword?"});
}

TEST_F(CityDefenceField, NothingIsPaidIfTheArmyIsPromotedBeforeThePlayerConfirms) {
    tap("Promote");
    stage.tap(PromoteSoldiers);
    stage.run(0.4f);
    arrives(
        "local own = battle.lords[1] own.level = 2 "
        "send(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, u64(player.id), text(48, own.server), u8(own.level))");
    stage.run(0.4f);
    expect({Guards});
    expect({"Image/Soldier/bz2110.png"});  // the open dialog now offers the next promotion
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleChangeShape>());
}

TEST_F(CityDefenceField, ADraftRequestContainsTheBattlesIdEvenIfAnotherTabWasOpenBefore) {
    stage.tap(Draft);
    stage.run(0.4f);
    tap("Studies");
    tap("Draft");
    tap("All");
    stage.tap({687, 235});  // drafts them
    stage.run(0.2f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().unknown2, G::s_cityBattleFormation.battleId);
}

TEST_F(CityDefenceField, CoinsPromoteAndInspireTheArmy) {
    tap("Promote");
    expect({"Guards", "Attack +12%", "Siege damage +10"});
    stage.tap(PromoteSoldiers);
    tap("OK");
    EXPECT_EQ(CityBattle::own()->soldierLevel, 2);
    expect({Guards});
    stage.tap(InspireForCoins);
    stage.run(0.2f);
    expect({"+1", "The coins inspire the army"});
    stage.server("player.gold = 0");
    stage.tap(InspireForGold);
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("The gold inspires the army"));
    auto& field = G::s_cityBattleField;
    const auto inspire = [&](CCPoint button, const char* refusal) {
        stage.tap(button);
        expect({refusal});
    };
    G::charInfo.gold = 1;
    inspire(InspireForGold, "Inspiring costs 2 gold");
    field.coins = 0;
    inspire(InspireForCoins, "Inspiring costs 70 coins");
    field.coinInspireLevel = field.goldInspireLevel = 5;
    inspire(InspireForCoins, "The army cannot be inspired any further");
    G::s_cityBattleFormation.players[0].soldierLevel = 5;
    tap("Promote");
    expect({"Your soldiers are of the highest level"});
}

TEST_F(CityDefenceField, ThePlayerIsListedOnlyOnHisOwnSideOfTheSituation) {
    tap("Situation");
    expect({"veteran"});
    tap("East");
    EXPECT_FALSE(stage.shows("veteran"));
}

TEST_F(CityDefenceField, AutomaticPlayConquersTheEnemysCamp) {
    // Weakens the enemy's camp and the gates on the way to it, and moves the enemies out of the way.
    stage.server("for _, id in ipairs { 8, 12, 10 } do battle.gates[id] = 20 end battle.camps[2] = 20");
    stage.server("for i = 2, 16, 2 do battle.lords[i].tile = '27,0' end");
    G::s_firstBuy = Swords, G::s_selectWay = 0;
    tap("Auto");
    tap("Start");
    stage.tap(CloseDialog);
    const int before = score();
    for (int second = 0; second < 120 && !stage.shows("CityBattleResultDialog"); ++second) stage.run(1);
    EXPECT_EQ(held(), std::vector<uint8_t>{SteelSword});
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().unknown2, G::s_cityBattleFormation.battleId);
    expect({VictoryTitle, "80", "308"});
    EXPECT_EQ(score(), before + 308);
    EXPECT_FALSE(G::s_isStartCityBattleHangUp);
    tap("OK");
    stage.run(1);
    expect({"CCMainCtiyScene"});
    EXPECT_FALSE(G::s_cityBattleIsIn);
}

TEST_F(CityDefenceField, AutomaticPlayPaysOnlyOnceEvenIfTheServerIsSlow) {
    stage.moveServer(1.5);
    playAutomatically(Swords);
    stage.run(10);
    EXPECT_EQ(held().size(), 1u);
    put(1, {8, 8});
    stage.run(5);
    const int coins = std::stoi(stage.atServer("battle.lords[1].coins"));
    G::charInfo.soldiers = 100;  // so few that the army returns to the camp, for 20 coins
    stage.run(5);
    EXPECT_EQ(std::stoi(stage.atServer("battle.lords[1].coins")), coins - 20);
}

TEST_F(CityDefenceField, AutomaticPlayContinuesEvenIfTheReplyToADraftIsLost) {
    stage.server("on(C_2_S_DRAFT, function() end)");
    const Tile home = here();
    playAutomatically(Nothing);
    stage.run(10);
    EXPECT_EQ(here(), home);
    stage.run(26);
    EXPECT_NE(here(), home);
}

TEST_F(CityDefenceField, TheSettingsOfAutomaticPlayCloseWhenTheBattleEnds) {
    tap("Auto");
    stage.server("battle.camps[2] = 0");
    stage.run(2);
    expect({"CityBattleResultDialog"});
    EXPECT_FALSE(stage.shows("CCBattleHangUpLayer"));
}

TEST_F(CityDefenceField, AfterANewLoginTheArmyIsStillOnItsTile) {
    put(1, {8, 8});
    enter("veteran");
    G::s_isFirstInGame = true;
    CityBattle::returnToCity();
    stage.run(1);
    tap("To the walls");
    stage.run(0.2f);
    expect({"CityBattleFightLayer"});
    EXPECT_EQ(here(), (Tile{8, 8}));
}

TEST_F(CityDefenceField, APlayerWhoOpensTheLobbyDuringTheBattleIsCalledBack) {
    arrives(sendsEmptyWaitingRoom);
    CityEnterScene::enter();  // as after an invitation in the chat
    stage.run(1);
    tap("To the walls");
    stage.run(0.2f);
    expect({"CityBattleFightLayer"});
}

TEST_F(CityDefenceField, ThePlayerCanStillLeaveAfterInvalidMessagesFromTheServer) {
    put(1, {200, 90});
    const Packet_S2C_CityDefenseBattleRobberStatus unknownRobber{.robberId = 77, .isAlive = 1};
    const Packet_S2C_CityDefenseBattleFormation withoutPlayers{.battleId = 1};
    arrives(
        "local level = 99 "
        "send(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, u64(player.id), text(48, battle.lords[1].server), u8(level))");
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_ROBBER_STATUS, unknownRobber) +
            sends(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, withoutPlayers));
    put(2, {3, 3});
    tap("Promote");
    tap("Leave");
    stage.run(1);
    expect({"CCMainCtiyScene"});
}

TEST_F(CityDefenceField, AGatesHealthStaysCurrentEvenIfManyMessagesArriveAtOnce) {
    stage.moveServer(0);
    put(1, {9, 7});
    for (uint32_t frame = 1; frame <= 120; ++frame) {
        const Packet_S2C_CityDefenseBattleGateUpdated gate{.gateId = 4, .health = 500 - frame};
        const std::string column = to_str(5 + frame % 2);
        stage.server(
            "for seat = 2, 5 do local one = battle.lords[seat] "
            "send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, u64(one.id), text(48, one.server), u32(" +
            column + "), u32(seat)) " + sends(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, gate) + " end");
        stage.frame();
        ASSERT_EQ(CityBattle::gateHealth(4), int(500 - frame));
    }
    expect({"380/500"});
}

TEST_F(CityDefenceField, AnAssaultShowsTheWonCoinsEvenIfTheServerSendsThemAfterTheReply) {
    const Packet_S2C_CityDefenseBattleCreditCoinUpdated won{.credit = 2, .coins = 310, .coinGain = 10};
    const std::string reply = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0)) ";
    stage.server(
        on(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_GATE, reply + sends(S_2_C_CITY_DEFENSE_BATTLE_CREDIT_COIN_UPDATED, won)));
    put(1, {16, 2});
    G::charInfo.soldiers = CityBattle::SoldiersForAssault;
    tapTile({17, 2});
    stage.run(0.5f);
    expect({"You gain 10 coins"});
}

TEST_F(CityDefenceField, IfTheReplyIsLostTheArmyCanMoveAgainAfter30Seconds) {
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_MOVE, function() end)");
    tapTile({2, 6});
    stage.run(Timeout);
    stage.sent.clear();
    tapTile({2, 6});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
}

TEST_F(CityDefenceField, TheBattlefieldIsUpdatedWhenTheServerAnnouncesTheBattleAgain) {
    stage.server("battle.camps[1] = 777 battle.lords[1].items = { 11 } battle.lords[1].tile = '3,7'");
    arrives(sendsStatus(Packet_S2C_CityDefenseBattleStatus::InBattle, 3600));
    stage.run(1);
    expect({"777/1500"});
    tapTile({4, 7});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
}

TEST_F(CityDefenceField, TheRewardCannotBeRaisedAgainBeforeTheReply) {
    stage.server("battle.camps[2] = 0 on(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD, function() end)");
    stage.run(2);
    stage.tap(RaiseReward);
    stage.run(0.4f);
    stage.tap({590, 180});  // taps the other offer, which the question covers
    stage.run(0.4f);
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    stage.tap(RaiseRewardGreatly);
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(CityDefenceField, RaisingTheRewardCanBeTriedAgainAfterARefusal) {
    stage.server("battle.camps[2] = 0 " + on(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD, refuses));
    stage.run(2);
    stage.tap(RaiseReward);
    stage.run(0.4f);
    tap("OK");
    expect({"That did not work"});
    stage.run(0.4f);
    tap(RaiseRewardGreatly);
    expect({"Raise it greatly for at most 200 gold?"});
    G::charInfo.gold = 99;
    tap("OK");
    expect({"You do not have enough gold"});
}

TEST_F(CityDefenceField, ClosingTheResultReturnsToTheCity) {
    const Packet_S2C_CityDefenseBattleFinalResult result{
        .sideCredit = {10, 5}, .credit = 3, .rank = 1, .rewardBase = 100, .wins = 1, .damage = 1};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FINAL_RESULT, result));
    stage.run(0.5f);
    tap("OK");
    stage.run(2);
    expect({"CCMainCtiyScene"});
    EXPECT_FALSE(stage.shows("CityBattleResultDialog"));
}

TEST_F(CityDefenceField, NothingIsPaidIfTheArmyReturnsToTheCampBeforeThePlayerConfirms) {
    tap(ReturnToCamp);
    expect({"You are in your camp already"});
    put(1, {8, 8});
    stage.tap(ReturnToCamp);
    stage.run(0.4f);
    expect({"Return to the camp for 20 coins?"});
    put(1, {0, 5});  // in the camp
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleReturnCamp>());
}

TEST_F(CityDefenceField, BeatingAnArmyInTheEnemysCampIsNotAnnouncedAsDamageToTheCamp) {
    put(1, {25, 6});
    put(2, {26, 7});
    G::charInfo.soldiers = CityBattle::SoldiersForAssault;
    const Player& enemy = G::s_cityBattleFormation.players[1];
    const Packet_S2C_CityDefenseBattleFightResult won{.opponentId = enemy.id,
                                                      .opponentServer = enemy.serverId,
                                                      .outcome = won.AttackerWon,
                                                      .isAttacker = 1,
                                                      .reportKey = 7};
    stage.server(on(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP,
                    "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, u8(0)) for credit = 3, 6 do "
                    "send(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED, u8(1), u32(credit)) end " +
                        sends(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, won)));
    tapTile({26, 7});
    stage.run(0.5f);
    expect({("You have beaten " + enemy.name.str()).c_str()});
    EXPECT_FALSE(stage.shows("You deal 20 damage"));
}

TEST_F(CityDefenceField, PlayerAndAutomaticPlayTogetherPayForOnlyOnePromotion) {
    stage.moveServer(1.5);
    tap("Promote");
    stage.tap(PromoteSoldiers);
    stage.run(0.4f);
    G::s_selectWay = -1;  // the army stays in the camp
    playAutomatically(Soldiers);
    stage.run(1.0f);
    G::s_isStartCityBattleHangUp = false;
    tap("OK");
    stage.run(6);
    EXPECT_EQ(CityBattle::own()->soldierLevel, 2);
}

struct CityDefenceMessages : ServerTest {
    CityDefenceMessages() {
        G::accinfo.roleName = "Zhao";
        G::localServerId = {"s1", "Red Cliffs"};
    }
};

TEST_F(CityDefenceMessages, AnArmyRestsLongerAfterAnAssaultThanAfterAMove) {
    using Fight = Packet_S2C_CityDefenseBattleFightResult;
    const auto fight = [](Fight::Outcome outcome, bool isAttacker, const char* opponentServer) {
        return sends(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, Fight{1, opponentServer, outcome, isAttacker});
    };
    const std::string moves = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0)) ",
                      cannotMove = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(1)) ",
                      attacksGate = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0)) ",
                      attacksCamp = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, u8(0)) ",
                      attacksRobbers = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE, u8(0)) ",
                      cannotAttackRobbers = "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE, u8(1)) ",
                      failsToBeatRobbers = fight(Fight::AttackerLost, true, ""),
                      isBeaten = fight(Fight::AttackerWon, false, ""),
                      repelsAnAttack = fight(Fight::AttackerLost, false, "x");
    // `then` happens five seconds after `first`.
    const struct {
        int soldierLevel;
        std::string first;
        int rest;
        std::string then = "";
    } cases[] = {{4, moves, 1},
                 {3, cannotMove, 2},
                 {4, attacksGate, 3},
                 {3, attacksCamp, 4},
                 {5, attacksRobbers, 2},
                 {5, cannotAttackRobbers, 0},
                 {0, attacksGate, 0},
                 {5, failsToBeatRobbers + moves, 5},
                 {5, moves, 1},
                 {5, moves + failsToBeatRobbers, 5},
                 {5, moves + failsToBeatRobbers, 1, moves},
                 {5, isBeaten, 5},
                 {5, isBeaten + moves, 5},
                 {5, isBeaten, 1, moves},
                 {5, attacksGate + repelsAnAttack, 0}};
    for (const auto& one : cases) {
        const Player own{
            .id = 6, .name = "Zhao", .serverId = "Red Cliffs", .side = 1, .soldierLevel = uint8_t(one.soldierLevel)};
        const Packet_S2C_CityDefenseBattleFormation battle{.battleId = 1, .players = {own}};
        arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, battle) + one.first);
        Clock::advance(5);
        arrives(one.then);
        EXPECT_EQ(int(G::s_cityBattleMoveCDTimes.rest.value), one.rest) << "row " << &one - cases;
    }
}

TEST_F(CityDefenceMessages, TheCountdownToTheBattleStopsWhileTheNumberOfPlayersIsOdd) {
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, rows(u32, others(9), function(lord) return u64(lord.id), text(48, "
        "'x'), text(36, lord.name) end))");
    EXPECT_TRUE(G::s_cityBattleWaitPlayerList.players.at(9).isOwn());
    const CoolDown& beginning = G::s_cityBattleMoveCDTimes.beginning;
    EXPECT_EQ(beginning.value, 10u);
    const Packet_S2C_CityDefenseBattlePlayerAttendNotice eleventh{.playerId = 70, .name = "Li", .serverId = "x"};
    for (int twice = 0; twice < 2; ++twice) arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_NOTICE, eleventh));
    EXPECT_EQ(beginning.value, 0u);
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_QUIT_NOTICE, Packet_S2C_CityDefenseBattlePlayerQuitNotice{70, "x"}));
    EXPECT_EQ(beginning.value, 10u);
}

TEST_F(CityDefenceMessages, AutomaticPlayStopsWhenANewBattleBegins) {
    const auto battle = [](uint32_t id) {
        return sends(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, Packet_S2C_CityDefenseBattleFormation{.battleId = id});
    };
    arrives(battle(7));
    G::s_isStartCityBattleHangUp = true;
    const Packet_S2C_CityDefenseBattleFightResult fight{
        .opponentId = 1, .opponentServer = "x", .outcome = fight.AttackerLost, .reportKey = 70};
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, fight));
    arrives(battle(7));
    EXPECT_EQ(G::s_cityBattleMyBattles.size(), 1u);
    EXPECT_TRUE(G::s_isStartCityBattleHangUp);
    arrives(battle(8));
    EXPECT_TRUE(G::s_cityBattleMyBattles.empty());
    EXPECT_FALSE(G::s_isStartCityBattleHangUp);
}
