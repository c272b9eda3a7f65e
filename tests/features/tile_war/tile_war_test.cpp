#include "features/tile_war/AStar.h"
#include "features/tile_war/CCBattleHangUpLayer.h"
#include "features/tile_war/TileGrid.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "support/PlayerTest.h"

namespace G = GlobelValue;

TEST(Tiles, TheTilesLieOnADiamondShapedGrid) {
    constexpr TileGrid grid{12, 12, {161, 591}};
    EXPECT_EQ(grid.positionOf({11, 0}), (CCPoint{997, 1097}));
    EXPECT_EQ(grid.positionOf({0, 11}), (CCPoint{997, 85}));
    EXPECT_EQ(grid.positionOf(Tile{0, 0}.neighbour(0)), (CCPoint{161, 683}));
    EXPECT_EQ(grid.tilesOf({"3,7", "12,0", "-1,2", "4"}), (std::vector<Tile>{{3, 7}, {4, 0}}));
}

TEST(PathSearch, GoesDiagonallyFirstAndAroundWalls) {
    // In `cells`, '#' is a wall. A path lists the indices of its cells.
    const struct {
        int width;
        std::string cells;
        Tile from, to;
        std::vector<int> path;
    } cases[] = {
        {3, ".........", {0, 0}, {2, 2}, {0, 4, 8}},
        {5, std::string(25, '.'), {0, 0}, {4, 2}, {0, 6, 12, 13, 14}},
        {2, ".##.", {0, 0}, {1, 1}, {0, 3}},
        {3, ".#..#....", {0, 0}, {2, 0}, {0, 3, 7, 5, 2}},
        {2, "#.", {0, 0}, {1, 0}, {0, 1}},
        {1, "#", {0, 0}, {0, 0}, {0}},
        {2, ".#", {0, 0}, {1, 0}, {}},
        {2, "..", {0, 0}, {2, 0}, {}},
    };
    AStar finder;
    for (const auto& [width, cells, from, to, path] : cases) {
        std::vector<bool> walkable;
        for (char cell : cells) walkable.push_back(cell == '.');
        ASSERT_TRUE(finder.loadMap(width, int(cells.size()) / width, walkable));
        EXPECT_EQ(finder.findPath(from.x, from.y, to.x, to.y), !path.empty()) << cells;
        EXPECT_EQ(finder.getPath(), path) << cells;
    }
    EXPECT_FALSE(finder.loadMap(3, 3, {true}));
    EXPECT_FALSE(finder.findPath(0, 0, 1, 1));
}

struct AutoPlaySettings : PlayerTest {
    // Settings for the battle between servers: the capital to attack, the city on the way, and a skill to buy
    static constexpr CCPoint SecondCapital{370, 314}, ThirdCity{601, 164}, FirstSkill{139, 171};
    static constexpr CCPoint JoinUnasked{596, 52};  // for the battle over cities
};

TEST_F(AutoPlaySettings, ASettingChangesAsSoonAsItIsTapped) {
    bool isOn = false;
    addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CrossServer, [&](bool on) { isOn = on; }));
    stage.frame();
    EXPECT_EQ(G::s_selectCountry, 0);
    stage.tap(SecondCapital);
    EXPECT_EQ(G::s_selectCountry, 1);
    stage.tap(ThirdCity);
    EXPECT_EQ(G::s_selectMidCountry, 2);
    stage.touchDown({260, 100});  // scrolls down to the skills
    stage.touchMove({260, 330});
    stage.run(0.5f);
    stage.touchUp({260, 330});
    stage.run(1);
    stage.tap(FirstSkill);
    EXPECT_TRUE(G::s_selectBuySkill[0]);
    stage.run(0.4f);
    stage.tap(FirstSkill);
    EXPECT_FALSE(G::s_selectBuySkill[0]);
    tap("Start");
    EXPECT_TRUE(isOn && G::s_isStartCSBattleHangUp && !G::s_isStartCityBattleHangUp);
    tap("Stop");
    EXPECT_FALSE(isOn || G::s_isStartCSBattleHangUp);
}

TEST_F(AutoPlaySettings, TheOptionToJoinBattlesIsUntickedOnClosingIfAutomaticPlayIsOff) {
    open("CCBattleHangUpLayer");
    stage.tap(JoinUnasked);
    EXPECT_TRUE(G::s_isAutoEnterCityBattle);
    tap("Start");
    EXPECT_TRUE(G::s_isAutoStartCityBattleHangUp && !G::s_isStartCSBattleHangUp && !G::s_isStartCityBattleHangUp);
    tap("Stop");
    stage.tap(CloseDialog);
    EXPECT_FALSE(G::s_isAutoEnterCityBattle);
}
