#include <cmath>

#include "features/tile_war/AStar.h"
#include "features/tile_war/CCBattleHangUpLayer.h"
#include "features/tile_war/TileGrid.h"
#include "net/messages/character.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "support/PlayerTest.h"

namespace G = GlobelValue;

TEST(Tiles, TheTilesLieOnADiamondShapedGrid) {
    constexpr CCPoint first{161, 591};
    constexpr TileGrid grid{.columns = 12, .rows = 12, .origin = first};
    EXPECT_EQ(grid.positionOf({0, 0}), first);
    // A tile is 152 points wide and 92 high. A step in x leads up and to the right, and a step in y down and to the
    // right, both by half a tile.
    constexpr CCPoint nextX{76, 46}, nextY{76, -46};
    EXPECT_EQ(grid.positionOf({11, 0}), first + nextX * 11);
    EXPECT_EQ(grid.positionOf({0, 11}), first + nextY * 11);
}

TEST(Tiles, TheFirstNeighbourOfATileLiesAboveIt) {
    constexpr CCPoint first{161, 591}, tileHeight{0, 92};
    constexpr TileGrid grid{.columns = 12, .rows = 12, .origin = first};
    const int firstNeighbour = 0;
    EXPECT_EQ(grid.positionOf(Tile{0, 0}.neighbour(firstNeighbour)), first + tileHeight);
}

TEST(Tiles, TilesOutsideTheGridAreLeftOutWhenTextsAreRead) {
    constexpr TileGrid grid{.columns = 12, .rows = 12, .origin = {}};
    EXPECT_EQ(grid.tilesOf({"3,7", "12,0", "-1,2"}), (std::vector<Tile>{{3, 7}}));
    EXPECT_EQ(grid.tilesOf({"4"}), (std::vector<Tile>{{4, 0}}));  // a missing number counts as 0
}

TEST(PathSearch, GoesDiagonallyFirstAndAroundWalls) {
    // In `rows`, '#' is a wall. A path lists the indices of its cells, which are counted row by row.
    const struct {
        const char* leads;
        std::vector<std::string> rows;
        Tile from, to;
        std::vector<int> path;
    } cases[] = {
        {"diagonally", {"...", "...", "..."}, {0, 0}, {2, 2}, {0, 4, 8}},
        {"first diagonally", {".....", ".....", "....."}, {0, 0}, {4, 2}, {0, 6, 12, 13, 14}},
        {"between two walls", {".#", "#."}, {0, 0}, {1, 1}, {0, 3}},
        {"around a wall", {".#.", ".#.", "..."}, {0, 0}, {2, 0}, {0, 3, 7, 5, 2}},
        {"out of a wall", {"#."}, {0, 0}, {1, 0}, {0, 1}},
        {"from a wall to itself", {"#"}, {0, 0}, {0, 0}, {0}},
        {"not into a wall", {".#"}, {0, 0}, {1, 0}, {}},
        {"not out of the map", {".."}, {0, 0}, {2, 0}, {}},
    };
    AStar finder;
    for (const auto& [leads, rows, from, to, path] : cases) {
        std::vector<bool> walkable;
        for (const std::string& row : rows)
            for (const char cell : row) walkable.push_back(cell == '.');
        ASSERT_TRUE(finder.loadMap(int(rows[0].size()), int(rows.size()), walkable));
        EXPECT_EQ(finder.findPath(from.x, from.y, to.x, to.y), !path.empty()) << leads;
        EXPECT_EQ(finder.getPath(), path) << leads;
    }
}

TEST(PathSearch, FindsNoPathOnAnIncompleteMap) {
    AStar finder;
    const std::vector<bool> oneOfNineCells{true};
    EXPECT_FALSE(finder.loadMap(3, 3, oneOfNineCells));
    EXPECT_FALSE(finder.findPath(0, 0, 1, 1));
}

struct AutoPlaySettings : PlayerTest {
    // Settings for the battle between servers: the capital to attack, the city on the way, and a skill to buy
    static constexpr CCPoint SecondCapital{370, 314}, ThirdCity{601, 164}, FirstSkill{139, 171};
    static constexpr CCPoint JoinUnasked{596, 52};  // for the battle over cities

    // Taps the check box beside this text.
    void tapOption(const char* text) {
        const Screen::Item label = Stage::find(text);
        ASSERT_TRUE(label.node) << text;
        tap(label.middle - CCPoint{label.size.width / 2 + 30, 0});
    }
    bool isTicked(CCPoint option) {
        return std::ranges::any_of(Screen::items(), [&](const Screen::Item& item) {
            const CCPoint distance = Stage::toPoints(item.middle) - option;
            return item.visible && item.node->pictureName() == Tick && std::hypot(distance.x, distance.y) < 20;
        });
    }
};

// The settings of the battle between servers are open.
struct ServerBattleSettings : AutoPlaySettings {
    bool isOn = false;
    ServerBattleSettings() {
        addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CrossServer, [this](bool on) { isOn = on; }));
        stage.frame();
    }
};

TEST_F(ServerBattleSettings, TheTargetsChangeAsSoonAsTheyAreTapped) {
    EXPECT_EQ(G::s_selectCountry, 0);
    EXPECT_FALSE(isTicked(SecondCapital));
    stage.tap(SecondCapital);
    EXPECT_TRUE(isTicked(SecondCapital));
    EXPECT_EQ(G::s_selectCountry, 1);  // capitals and cities are counted from 0
    stage.tap(ThirdCity);
    EXPECT_EQ(G::s_selectMidCountry, 2);
}

TEST_F(AutoPlaySettings, ThePlayerCanDefendHisOwnCapitalInsteadOfAttackingIt) {
    const struct {
        uint8_t country;
        const char* capital;
    } cases[] = {{1, "Shu"}, {2, "Wu"}, {3, "Wei"}};
    for (const auto& [country, capital] : cases) {
        G::charInfo.country = country;
        addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CrossServer));
        stage.frame();
        expect({"Defend"});
        EXPECT_FALSE(stage.shows(capital));
        tap(CloseDialog);
    }
}

TEST_F(AutoPlaySettings, ThePlayerChoosesWhatTheGameBuysAndWhichRoadItTakes) {
    const int32_t shield = 2, south = 2;
    open("CCBattleHangUpLayer");
    tapOption("Shield");
    EXPECT_EQ(G::s_firstBuy, shield);
    dragVia({260, 100}, {260, 130}, {260, 330});  // scrolls down to the roads
    stage.run(1);
    tapOption("South");
    EXPECT_EQ(G::s_selectWay, south);
}

TEST_F(ServerBattleSettings, ASecondTapDeselectsASkill) {
    dragVia({260, 100}, {260, 130}, {260, 330});  // scrolls down to the skills
    stage.run(1);
    stage.tap(FirstSkill);
    EXPECT_TRUE(G::s_selectBuySkill[0]);
    stage.run(0.4f);  // otherwise the next tap would be ignored as half of a double tap
    stage.tap(FirstSkill);
    EXPECT_FALSE(G::s_selectBuySkill[0]);
}

TEST_F(ServerBattleSettings, AutomaticPlayStartsAndStopsOnlyInTheBattleBetweenServers) {
    tap("Start");
    EXPECT_TRUE(isOn && G::s_isStartCSBattleHangUp);
    EXPECT_FALSE(G::s_isStartCityBattleHangUp);
    tap("Stop");
    EXPECT_FALSE(isOn || G::s_isStartCSBattleHangUp);
}

TEST_F(AutoPlaySettings, AutomaticPlayForCitiesWaitsForTheNextBattle) {
    open("CCBattleHangUpLayer");
    tap("Start");
    EXPECT_TRUE(G::s_isAutoStartCityBattleHangUp);                             // the game will play the next battle
    EXPECT_FALSE(G::s_isStartCityBattleHangUp || G::s_isStartCSBattleHangUp);  // it doesn't play yet
}

TEST_F(AutoPlaySettings, TheOptionToJoinBattlesIsUntickedOnClosingIfAutomaticPlayIsOff) {
    open("CCBattleHangUpLayer");
    stage.tap(JoinUnasked);
    EXPECT_TRUE(G::s_isAutoEnterCityBattle);
    stage.tap(CloseDialog);  // automatic play has not been started
    EXPECT_FALSE(G::s_isAutoEnterCityBattle);
}
