
#include "state/city_battle.h"

#include "app/CCDataUitls.h"
#include "engine/Clock.h"
#include "features/city_battle/CityBattle.h"
#include "features/city_battle/CityEnterScene.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/server.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

static int score() { return G::s_cityBattleShowCredit.score; }

struct CityDefence : VeteranTest {
    // These variables outlive the test, so reset them here.
    ~CityDefence() override {
        G::s_isStartCityBattleHangUp = G::s_isAutoEnterCityBattle = false;
        G::s_cityBattleFightNeedCoolDown5S = 0;
        G::s_cityBattleMyBattles.clear();
    }
};

struct CityDefenceLobby : CityDefence {
    CityDefenceLobby() {
        open("CityEnterScene");
        stage.run(1.5f);
    }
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
    stage.server(
        "on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, function(message) "
        "send(message:u8() == 3 and S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE or S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, "
        "u32(0)) end)");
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
    stage.server(
        "on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, function() "
        "send(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, u32(0)) end)");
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
    stage.tap({769, 449});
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
    stage.tap({769, 449});
    expect({"Leave"});
}

TEST_F(CityDefenceLobby, ARefusedRewardShowsAnError) {
    stage.server(
        "on(C_2_S_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE, function() "
        "send(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE, u8(1)) end)");
    tap("Collect");
    tap("OK");
    expect({"That did not work"});
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(CityDefenceLobby, TapsOnTheRankingDoNotBookTheBattlefieldBelow) {
    stage.tap({760, 410});
    book(3);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleAttend>());
}

TEST_F(CityDefenceLobby, EnteringTheBattleCanBeTriedAgainIfTheReplyIsLost) {
    book(3);
    stage.run(16);
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, function() end)");
    stage.tap("To the walls");
    stage.run(32);
    stage.server(
        "player.defence.battle = nil on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, function() "
        "send(S_2_C_CITY_DEFENSE_BATTLE_STATUS, u8(1), u32(0), u32(60), u32(0)) end)");
    stage.tap("To the walls");
    stage.run(3);
    expect({"Collect"});
    EXPECT_FALSE(stage.shows("BattleTeamDialog"));
}

TEST_F(CityDefenceLobby, APlayerWhoMissesTheBattleReturnsToTheLobby) {
    book(3);
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, u32(0))");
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
    stage.tap({596, 52});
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
    const uint32_t gold = std::exchange(G::charInfo.gold, 0);
    const uint8_t vip = std::exchange(G::charInfo.vipLevel, uint8_t(7));
    const uint16_t level = std::exchange(G::buildings[0]->level, uint16_t(149));
    tap("Collect");
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = gold, G::charInfo.vipLevel = vip, G::buildings[0]->level = level;
    tap("Collect");
    tap("OK");
    expect({"200", "1.0", "d778_1.png"});
    stage.tap({550, 180});
    stage.run(0.1f);
    expect({"Raise it greatly for at most 200 gold?"});
    tap("OK");
    expect({"600", "3.0"});
    EXPECT_EQ(score(), before + 600);
    EXPECT_EQ(G::charInfo.gold, gold - 100);
    stage.tap({430, 180});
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
    stage.tap({700, 30});
    expect({"The storage is full"});
    G::charInfo.storageUsed = stored;
    stage.tap({700, 30});
    tap("OK");
    expect({"You receive Jade stone", "2370"});
    tap("Supplies");
    EXPECT_FALSE(CityEnterScene::getBattleMenu()->isVisible());
    expect({"237000"});
    stage.tap({700, 30});
    tap("d388.png");
    tap("OK");
    expect({"2 points for 200 x Silver"});
    tap("OK");
    EXPECT_EQ(G::charInfo.silver, silver + 200);
    tap("Etching");
    stage.tap({700, 30});
    tap("Most");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleExchangeEtched>().score, 2200u);
    tap("People");
    stage.tap({700, 30});
    expect({"168", "Not enough points"});
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(300))");
    stage.tap({700, 30});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CityDefenseBattleExchangeResource>().goodsId, 2u);
    EXPECT_FALSE(stage.shows("You receive Singer"));
    stage.tap({769, 449});
    EXPECT_TRUE(CityEnterScene::getBattleMenu()->isVisible());
}

TEST_F(CityDefenceLobby, TheShopShowsTheNewScoreEvenIfItArrivesAfterTheReply) {
    stage.server(
        "on(C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE, function() "
        "send(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES, u8(0), u8(1), u32(2)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(2368)) end)");
    tap("Exchange");
    tap("Supplies");
    stage.tap({700, 30});
    tap("d388.png");
    tap("OK");
    tap("OK");
    stage.run(0.5f);
    expect({"2368", "236800"});
}

TEST_F(CityDefenceLobby, TheLargestPurchaseCostsNoMoreThanTheRemainingScore) {
    tap("Exchange");
    tap("Supplies");
    stage.tap({700, 30});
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
    stage.tap({760, 410});
    tap("All time");
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_TOTAL_CREDIT_RANK, u8(1), u64(4321), text(36, 'Latecomer'), u8(1), u64(1), "
        "u32(5))");
    stage.run(0.2f);
    expect({"Latecomer"});
}

TEST_F(CityDefenceLobby, TapsOnTheChatDoNotChangeTheTabOfTheRankingBelow) {
    stage.tap({760, 410});
    tap("Chat");
    tap({670, 405});
    expect({"8345"});
}

TEST_F(CityDefence, EnteringABattleThatHasJustEndedLeavesNoWaitIndicator) {
    open("CityBattleFightScene", "player.defence.battles = 1");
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
    static Tile here() { return CityBattle::tileOf(*CityBattle::own()); }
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
    stage.tap({760, 95});
    tap("OK");
    EXPECT_EQ(here(), (Tile{1, 7}));
}

TEST_F(CityDefenceField, AnEnemyDisappearsWhenTheFriendlyGateBesideHimFalls) {
    const char* enemy = "ZD203_dj_2_01.png";
    put(1, {9, 7});
    put(2, {11, 7});  // the player's side sees the tiles around its gates
    EXPECT_TRUE(stage.shows(enemy));
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, u32(4), u32(0), u64(0), text(48, ''))");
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
    stage.server("player.generals[1].leaderLearnt = 9000");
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

TEST_F(CityDefenceField, GearCanBeTradedOnlyInTheCamp) {
    const auto deal = [&](float slot, std::optional<CCPoint> item, const char* question) {
        stage.tap({480 + 70 * slot, 95});
        stage.run(0.1f);
        if (item) stage.tap(*item);
        stage.tap({640, 230});
        stage.run(0.1f);
        if (question) expect({question});
        tap("OK");
    };
    deal(0, {}, "Pay 50 coins for Iron sword?");
    deal(1, {}, "Pay 120 coins to get Steel sword?");
    deal(0, {}, "Sell Steel sword for 136 coins?");
    EXPECT_TRUE(held().empty());
    for (CCPoint item : {CCPoint{150, 290}, {240, 290}, {330, 290}, {150, 195}}) deal(3, item, nullptr);
    deal(1, CCPoint{330, 195}, "Your slots are full. Sell Iron shield for 40 coins and pay 50 for Iron seal?");
    EXPECT_EQ(held(), (std::vector<uint8_t>{11, 31, 41, 61}));
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES, u8(1), u8(11)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_SELL_EQUIP_RES, u8(0), u8(21)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES, u8(0), u8(51))");
    EXPECT_EQ(held(), (std::vector<uint8_t>{11, 31, 41, 61}));
    put(1, {3, 7});
    stage.tap({480, 95});
    expect({"Gear is traded in your camp only"});
}

TEST_F(CityDefenceField, TheOpenShopOffersTheNextLevelAfterAutomaticPlayHasBoughtGear) {
    stage.tap({480, 95});
    stage.run(0.2f);
    stage.tap({640, 230});
    stage.run(0.4f);
    expect({"Pay 50 coins for Iron sword?"});
    G::s_firstBuy = 1;
    G::s_isStartCityBattleHangUp = true;
    for (int tenth = 0; tenth < 30 && held().empty(); ++tenth) stage.run(0.1f);
    G::s_isStartCityBattleHangUp = false;
    stage.run(0.4f);
    tap("OK");
    EXPECT_EQ(held(), std::vector<uint8_t>{11});
    stage.tap({640, 230});
    stage.run(0.4f);
    expect({"Pay 120 coins to get Steel sword?"});
}

TEST_F(CityDefenceField, NothingIsPaidIfTheArmyIsPromotedBeforeThePlayerConfirms) {
    tap("Promote");
    stage.tap({230, 160});
    stage.run(0.4f);
    const std::string told =
        "send(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, u64(player.id), text(48, battle.lords[1].server), u8(2))";
    arrives("battle.lords[1].level = 2 " + told);
    stage.run(0.4f);
    expect({"ZD102_dj_1_01.png", "Image/Soldier/bz2110.png"});
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleChangeShape>());
}

TEST_F(CityDefenceField, ADraftRequestContainsTheBattlesIdEvenIfAnotherTabWasOpenBefore) {
    stage.tap({45, 395});
    stage.run(0.4f);
    tap("Studies");
    tap("Draft");
    tap("All");
    stage.tap({687, 235});
    stage.run(0.2f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().unknown2, G::s_cityBattleFormation.battleId);
}

TEST_F(CityDefenceField, CoinsPromoteAndInspireTheArmy) {
    tap("Promote");
    expect({"Guards", "Attack +12%", "Siege damage +10"});
    stage.tap({230, 160});
    tap("OK");
    EXPECT_EQ(CityBattle::own()->soldierLevel, 2);
    expect({"ZD102_dj_1_01.png"});
    stage.tap({45, 335});
    stage.run(0.2f);
    expect({"+1", "The coins inspire the army"});
    stage.server("player.gold = 0");
    stage.tap({130, 335});
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("The gold inspires the army"));
    auto& field = G::s_cityBattleField;
    const auto inspire = [&](float x, const char* refusal) {
        stage.tap({x, 335});
        expect({refusal});
    };
    G::charInfo.gold = 1;
    inspire(130, "Inspiring costs 2 gold");
    field.coins = 0;
    inspire(45, "Inspiring costs 70 coins");
    field.coinInspireLevel = field.goldInspireLevel = 5;
    inspire(45, "The army cannot be inspired any further");
    G::s_cityBattleFormation.players[0].soldierLevel = 5;
    tap("Promote");
    expect({"Your soldiers are of the highest level"});
    tap("Situation");
    expect({"veteran"});
    tap("East");
    EXPECT_FALSE(stage.shows("veteran"));
}

TEST_F(CityDefenceField, AutomaticPlayConquersTheEnemysCamp) {
    // Weakens the enemy's camp and the gates on the way to it.
    stage.server("for _, id in ipairs { 8, 12, 10 } do battle.gates[id] = 20 end battle.camps[2] = 20");
    stage.server("for i = 2, 16, 2 do battle.lords[i].tile = '27,0' end");
    G::s_firstBuy = 1, G::s_selectWay = 0;
    tap("Auto");
    tap("Start");
    stage.tap({759, 449});
    const int before = score();
    for (int second = 0; second < 120 && !stage.shows("CityBattleResultDialog"); ++second) stage.run(1);
    EXPECT_EQ(held(), std::vector<uint8_t>{12});
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().unknown2, G::s_cityBattleFormation.battleId);
    expect({"d778_1.png", "80", "308"});
    EXPECT_EQ(score(), before + 308);
    EXPECT_FALSE(G::s_isStartCityBattleHangUp);
    tap("OK");
    stage.run(1);
    expect({"CCMainCtiyScene"});
    EXPECT_FALSE(G::s_cityBattleIsIn);
}

TEST_F(CityDefenceField, AutomaticPlayPaysOnlyOnceEvenIfTheServerIsSlow) {
    stage.moveServer(1.5);
    G::s_firstBuy = 1;
    G::s_isStartCityBattleHangUp = true;
    stage.run(10);
    EXPECT_EQ(held().size(), 1u);
    put(1, {8, 8});
    stage.run(5);
    const int coins = std::stoi(stage.atServer("battle.lords[1].coins"));
    G::charInfo.soldiers = 100;
    stage.run(5);
    EXPECT_EQ(std::stoi(stage.atServer("battle.lords[1].coins")), coins - 20);
}

TEST_F(CityDefenceField, AutomaticPlayContinuesEvenIfTheReplyToADraftIsLost) {
    stage.server("on(C_2_S_DRAFT, function() end)");
    const Tile home = here();
    G::s_firstBuy = -1;
    G::s_isStartCityBattleHangUp = true;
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
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, u32(0))");
    CityEnterScene::enter();  // as after an invitation in the chat
    stage.run(1);
    tap("To the walls");
    stage.run(0.2f);
    expect({"CityBattleFightLayer"});
}

TEST_F(CityDefenceField, ThePlayerCanStillLeaveAfterInvalidMessagesFromTheServer) {
    put(1, {200, 90});
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_ROBBER_STATUS, u32(77), u8(1)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, u64(player.id), text(48, battle.lords[1].server), u8(99)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, "
        "u8(0), u32(1), u8(0))");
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
        stage.server(
            "for seat = 2, 5 do local one = battle.lords[seat] "
            "send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, u64(one.id), text(48, one.server), u32(" +
            to_str(5 + frame % 2) + "), u32(seat)) send(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, u32(4), u32(" +
            to_str(500 - frame) + "), u64(0), text(48, '')) end");
        stage.frame();
        ASSERT_EQ(CityBattle::gateHealth(4), int(500 - frame));
    }
    expect({"380/500"});
}

TEST_F(CityDefenceField, AnAssaultShowsTheWonCoinsEvenIfTheServerSendsThemAfterTheReply) {
    stage.server(
        "on(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_GATE, function() "
        "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0)) "
        "send(S_2_C_CITY_DEFENSE_BATTLE_CREDIT_COIN_UPDATED, u32(2), u32(310), u16(10)) end)");
    put(1, {16, 2});
    G::charInfo.soldiers = CityBattle::SoldiersForAssault;
    tapTile({17, 2});
    stage.run(0.5f);
    expect({"You gain 10 coins"});
}

TEST_F(CityDefenceField, IfTheReplyIsLostTheArmyCanMoveAgainAfter30Seconds) {
    stage.server("on(C_2_S_CITY_DEFENSE_BATTLE_MOVE, function() end)");
    tapTile({2, 6});
    stage.run(31);
    stage.sent.clear();
    tapTile({2, 6});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
}

TEST_F(CityDefenceField, TheBattlefieldIsUpdatedWhenTheServerAnnouncesTheBattleAgain) {
    stage.server("battle.camps[1] = 777 battle.lords[1].items = { 11 } battle.lords[1].tile = '3,7'");
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_STATUS, u8(0), u32(0), u32(3600), u32(0))");
    stage.run(1);
    expect({"777/1500"});
    tapTile({4, 7});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleMove>());
}

TEST_F(CityDefenceField, TheRewardCannotBeRaisedAgainBeforeTheReply) {
    stage.server("battle.camps[2] = 0 on(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD, function() end)");
    stage.run(2);
    stage.tap({430, 180});
    stage.run(0.4f);
    stage.tap({590, 180});  // taps the other offer, which the question covers
    stage.run(0.4f);
    tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    stage.tap({550, 180});
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(CityDefenceField, RaisingTheRewardCanBeTriedAgainAfterARefusal) {
    stage.server(
        "battle.camps[2] = 0 on(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD, function() "
        "send(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE, u8(1)) end)");
    stage.run(2);
    stage.tap({430, 180});
    stage.run(0.4f);
    tap("OK");
    expect({"That did not work"});
    stage.run(0.4f);
    tap({550, 180});
    expect({"Raise it greatly for at most 200 gold?"});
    G::charInfo.gold = 99;
    tap("OK");
    expect({"You do not have enough gold"});
}

TEST_F(CityDefenceField, ClosingTheResultReturnsToTheCity) {
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_FINAL_RESULT, u32(10), u32(5), u8(0), u32(3), u8(1), u16(100), u32(1), "
        "u32(1))");
    stage.run(0.5f);
    tap("OK");
    stage.run(2);
    expect({"CCMainCtiyScene"});
    EXPECT_FALSE(stage.shows("CityBattleResultDialog"));
}

TEST_F(CityDefenceField, NothingIsPaidIfTheArmyReturnsToTheCampBeforeThePlayerConfirms) {
    tap({760, 95});
    expect({"You are in your camp already"});
    put(1, {8, 8});
    stage.tap({760, 95});
    stage.run(0.4f);
    expect({"Return to the camp for 20 coins?"});
    put(1, {0, 5});
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleReturnCamp>());
}

TEST_F(CityDefenceField, BeatingAnArmyInTheEnemysCampIsNotAnnouncedAsDamageToTheCamp) {
    put(1, {25, 6});
    put(2, {26, 7});
    G::charInfo.soldiers = CityBattle::SoldiersForAssault;
    stage.server(
        "on(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP, function() "
        "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, u8(0)) for seat = 3, 6 do "
        "send(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED, u8(1), u32(seat)) end "
        "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(battle.lords[2].id), text(48, battle.lords[2].server), "
        "u8(3), u8(1), u64(7)) end)");
    tapTile({26, 7});
    stage.run(0.5f);
    expect({("You have beaten " + G::s_cityBattleFormation.players[1].name.str()).c_str()});
    EXPECT_FALSE(stage.shows("You deal 20 damage"));
}

TEST_F(CityDefenceField, PlayerAndAutomaticPlayTogetherPayForOnlyOnePromotion) {
    stage.moveServer(1.5);
    tap("Promote");
    stage.tap({230, 160});
    stage.run(0.4f);
    G::s_firstBuy = 0;
    G::s_selectWay = -1;
    G::s_isStartCityBattleHangUp = true;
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
    const struct {
        int level;
        const char* told;
        int seconds;
        const char* toldAfterRest = "";
    } cases[] = {{4, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0))", 1},
                 {3, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(1))", 2},
                 {4, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0))", 3},
                 {3, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, u8(0))", 4},
                 {5, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE, u8(0))", 2},
                 {5, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE, u8(1))", 0},
                 {0, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0))", 0},
                 {5,
                  "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, ''), u8(4), u8(1), u64(0)) "
                  "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0))",
                  5},
                 {5, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0))", 1},
                 {5,
                  "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0)) "
                  "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, ''), u8(4), u8(1), u64(0))",
                  5},
                 {5,
                  "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0)) "
                  "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, ''), u8(4), u8(1), u64(0))",
                  1, "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0))"},
                 {5, "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, ''), u8(3), u8(0), u64(0))", 5},
                 {5,
                  "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, ''), u8(3), u8(0), u64(0)) "
                  "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0))",
                  5},
                 {5, "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, ''), u8(3), u8(0), u64(0))", 1,
                  "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, u8(0))"},
                 {5,
                  "send(S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, u8(0)) "
                  "send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, 'x'), u8(4), u8(0), u64(0))",
                  0}};
    for (const auto& [level, told, seconds, toldAfterRest] : cases) {
        arrives(
            "send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(1), u8(1), u64(6), text(36, 'Zhao'), u8(0), u8(0), "
            "text(48, 'Red Cliffs'), u8(1), "
            "u8(" +
            to_str(level) + ")) " + told);
        Clock::advance(5);
        arrives(toldAfterRest);
        EXPECT_EQ(int(G::s_cityBattleMoveCDTimes.rest.value), seconds) << told << toldAfterRest;
    }
}

TEST_F(CityDefenceMessages, TheCountdownToTheBattleStopsWhileTheNumberOfPlayersIsOdd) {
    arrives(
        "send(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, rows(u32, others(9), function(lord) return u64(lord.id), text(48, "
        "'x'), text(36, lord.name) end))");
    EXPECT_TRUE(G::s_cityBattleWaitPlayerList.players.at(9).isOwn());
    const CoolDown& beginning = G::s_cityBattleMoveCDTimes.beginning;
    EXPECT_EQ(beginning.value, 10u);
    for (int twice = 0; twice < 2; ++twice)
        arrives(
            "send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_NOTICE, u16(0), u8(0), u64(70), text(36, 'Li'), text(48, "
            "'x'))");
    EXPECT_EQ(beginning.value, 0u);
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_QUIT_NOTICE, u64(70), text(48, 'x'))");
    EXPECT_EQ(beginning.value, 10u);
}

TEST_F(CityDefenceMessages, AutomaticPlayStopsWhenANewBattleBegins) {
    const char* formation = "send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(7), u8(0))";
    arrives(formation);
    G::s_isStartCityBattleHangUp = true;
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(1), text(48, 'x'), u8(4), u8(0), u64(70))");
    arrives(formation);
    EXPECT_EQ(G::s_cityBattleMyBattles.size(), 1u);
    EXPECT_TRUE(G::s_isStartCityBattleHangUp);
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(8), u8(0))");
    EXPECT_TRUE(G::s_cityBattleMyBattles.empty());
    EXPECT_FALSE(G::s_isStartCityBattleHangUp);
}
