// Tests how rewards are shown and what they cost.
#include "state/presentation.h"

#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/rewards.h"
#include "state/smithy.h"
#include "support/Lookups.h"

namespace {
using namespace CCDataTools;
namespace G = GlobelValue;

TEST(RewardTypes, EachScreenKnowsOnlySomeOfTheOlderAmounts) {
    // Every type in this range is tried, so the test also fails if a screen accepts a type that
    // isn't in its list. Types 55 to 57, for example, are known to Letters but not to PointsShop.
    // A newer type needs a higher limit here.
    constexpr int oldest = 1, newest = 58;
    const std::pair<Reward::Screen, std::vector<int>> cases[] = {
        {Reward::Letters, {1, 2, 3, 4, 10, 12, 13, 14, 15, 16, 26, 27, 28, 33, 36, 37, 38, 39, 40, 41, 47, 55, 56, 57}},
        {Reward::PointsShop, {1, 2, 3, 4, 10, 12, 13, 14, 15, 16, 26, 27, 28, 33, 36, 37, 38, 39, 40, 41, 47}},
        {Reward::DailyRecharge, {1,  2,  3,  4,  10, 12, 13, 14, 15, 16, 18, 19, 20, 21, 26, 27, 28,
                                 33, 36, 37, 38, 39, 40, 41, 43, 44, 45, 46, 47, 49, 55, 56, 57}},
        {Reward::SpendingEvents,
         {1, 2, 3, 4, 10, 11, 12, 13, 14, 15, 16, 18, 19, 20, 26, 27, 28, 33, 36, 37, 38, 51, 52}},
    };
    for (const auto& [screen, expected] : cases) {
        std::vector<int> types;
        for (int type = oldest; type <= newest; ++type)
            if (Reward::isAmount(type, screen)) types.push_back(type);
        EXPECT_EQ(types, expected) << screen;
    }
}

TEST_F(Lookups, ARewardIsShownWithItsNameAndCount) {
    // The level matters where silver is given per level: 20 becomes 20 * 35 = 700 if the second
    // argument is 1, but stays 20 if it is 2.
    grow(35);
    const struct {
        // For types 1 and 2 the number is an amount, and for type 6 it is the ident of an item,
        // whose count is 1 if none is given. A count of 0 is shown as 1 for an item but stays 0
        // for silver. An unknown type or item has neither icon nor name, only its count.
        Reward reward;
        const char *icon, *caption;
    } cases[] = {
        {getRewardIconPathAndNameAndCount(6, 1), "Image/Item/bronze_sword.png", "Bronze sword*1"},
        {getRewardIconPathAndNameAndCount(6, 1, 3), "Image/Item/bronze_sword.png", "Bronze sword*3"},
        {getRewardIconPathAndNameAndCount(2, 250), "Image/ResType/gold.png", "Gold*250"},
        {getRewardIconPathAndNameAndCount(24, 20), "Image/Material/dust.png", "Star dust*1"},
        {getRewardIconPathAndNameAndCount(42, 20), "Image/Material/dust.png", "Star dust*1"},
        {getRewardIconPathAndNameAndCount(30, 12), "Image/Item/etched_30_1.png", "12 def etching*1"},
        {getRewardIconPathAndNameAndCount(50, 9), "Image/AttStone/stone_2.png", "Opal*1"},
        {getRewardIconPathAndNameAndCount(53, 4), "Image/SkillCard/scroll_1.png", "Charge scroll*1"},
        {getRewardIconPathAndNameAndCount(6, 999), "", "*1"},
        {getRewardIconPathAndNameAndCount(99, 5), "", "*5"},
        {getRewardIconPathAndNameAndCount1(1, 1, 20), "Image/ResType/silver.png", "Silver*700"},
        {getRewardIconPathAndNameAndCount1(1, 2, 20), "Image/ResType/silver.png", "Silver*20"},
        {getRewardIconPathAndNameAndCount1(1, 0, 0), "Image/ResType/silver.png", "Silver*0"},
        {getRewardIconPathAndNameAndCount1(6, 1, 0), "Image/Item/bronze_sword.png", "Bronze sword*1"},
        {getRewardIconPathAndNameAndCount1(6, 1, 7), "Image/Item/bronze_sword.png", "Bronze sword*7"},
        {Reward::ofType(1, 20), "Image/ResType/silver.png", "Silver*20"},
        {Reward::ofType(24, 20), "", "Materials*20"},
        {getRewardIconPathAndNameAndCount2(7, 8), "Image/General/luheng.png", "Lu Heng*1"},
        {getRewardIconPathAndNameAndCount2(32, 3), "Image/Famous/famous_3.png", "Smith*1"},
    };
    for (const auto& [reward, icon, caption] : cases) {
        EXPECT_EQ(reward.icon, icon) << caption;
        EXPECT_EQ(reward.caption(), caption);
    }
    // The effect isn't part of the icon or caption, so the loop above doesn't cover it.
    EXPECT_EQ(getRewardIconPathAndNameAndCount2(32, 3).effect, "500");
}

TEST_F(Lookups, TheServersText6x1x2MeansTwoBronzeSwords) {
    grow(12);
    // A text needs exactly three parts; with fewer or more, nothing is read. The middle part 1
    // makes silver count per level, 100 * 12 = 1200, while 0 leaves it at 100.
    const std::pair<const char*, const char*> cases[] = {{"6x1x2", "Bronze sword*2"},
                                                         {"1x1x100", "Silver*1200"},
                                                         {"32x1x2", "Physician*2"},
                                                         {"1x0x100", "Silver*100"},
                                                         {"", "none"},
                                                         {"1x100", "none"},
                                                         {"1x1x1x1", "none"}};
    for (const auto& [text, caption] : cases) {
        const auto reward = Reward::read(text);
        EXPECT_EQ(reward ? reward->caption() : "none", caption) << text;
    }
    // Never switches off the multiplication by the level, so the same text gives 100 and not 1200.
    EXPECT_EQ(Reward::read("1x1x100", Reward::Never)->count, 100);

    std::string all;
    // Empty and incomplete parts of the list are skipped without stopping the reading: the silver
    // after the 7 is still found, and the comma at the end adds nothing.
    for (const Reward& reward : Reward::readAll("6x1x2,,7,1x1x10,")) all += reward.caption() + ";";
    EXPECT_EQ(all, "Bronze sword*2;Silver*120;");
}

TEST_F(Lookups, TheRewardOfATowerIsShownByName) {
    grow(35);
    // The second argument decides how the third is read: with 1 it leads to an item, with 3 it is
    // an amount of silver, which isn't multiplied by the level. A tower or drop without a row
    // gives an empty text.
    check({
        {getKnightTowerRewardImagePath(1, 1, 1), "Image/Item/bronze_sword.png"},
        {getKnightTowerRewardString(1, 1, 1), "Bronze sword"},
        {getKnightTowerRewardImagePath(1, 3, 500), "Image/ResType/silver.png"},
        {getKnightTowerRewardString(1, 3, 500), "Silver * 500"},
        {getKnightTowerRewardImagePath(99, 1, 1), ""},
        {getKnightTowerRewardString(99, 3, 1), ""},
        {getTowerDropGood(3), "Steel glaive"},
        {getTowerDropGood(0), ""},
        {all(getScourgeRewardInfoById(1)), "7000 Merit 14000 Merit"},
        {all(getScourgeRewardInfoById(9)), ""},
    });
}

TEST_F(Lookups, AMissingResourceIsNamedIfThePlayerCannotPay) {
    // Each stock is set to the number of its own cost type, such as 12 souls for type 12. So the
    // loop below can use the type as the price, and a type that reads the wrong stock fails one of
    // its two checks.
    auto& player = G::charInfo;
    player.gold = 5;
    player.souls = 12;
    player.towerOrders = 13;
    player.orders = 14;
    player.stock33 = 33;
    player.feats = 37;
    G::clientPurpleNum = 15;
    // These counts belong to the types by position. The fourth is the stock for type 36.
    G::g_RewardGeneralResourceInfo.counts = {26, 27, 28, 36, 39, 40, 41};
    for (const int type : {12, 13, 14, 15, 26, 27, 28, 33, 36, 37, 39, 40, 41}) {
        // A price equal to the stock can be paid, and the empty text says so. One more has to name
        // what is missing.
        EXPECT_EQ(getCostInfoEnough(type, type, 0), "") << type;
        EXPECT_NE(getCostInfoEnough(type, type + 1, 0), "") << type;
    }
    // An unknown type is never payable, not even at a price of 0, and is named by its number.
    check({
        {getCostInfoEnough(2, 5, 0), ""},
        {getCostInfoEnough(2, 6, 0), "Gold"},
        {getCostInfoEnough(6, 0, 1), ""},
        {getCostInfoEnough(99, 0, 0), "99"},
    });
    grow(12);
    EXPECT_TRUE(getRewardCanXLvl(5));
    EXPECT_FALSE(getRewardCanXLvl(99));
    // Type 5 is multiplied by the level, 100 * 12 = 1200, and the unknown type 99 keeps its 100.
    // Both arguments are texts here, unlike in the two checks before.
    EXPECT_EQ(getRewardCanXLvlExt("5", "100"), 1200);
    EXPECT_EQ(getRewardCanXLvlExt("99", "100"), 100);
    EXPECT_EQ(all(getDropRates(), "name"), "Rare Common Certain");
}

TEST_F(Lookups, GoodsAreFoundByTheCurrencyOfTheirPrice) {
    // The currencies use different rows, so some are compared by ident and others by the refId
    // column. Currency 5 has no goods and gives an empty list.
    check({
        {all(getCityBattleExItems(1)), "18"},
        {all(getCityBattleExItems(2), "refId"), "1 4 14"},
        {all(getCityBattleExItems(3), "refId"), "29 30"},
        {all(getCityBattleExItems(4)), "2 3"},
        {all(getCityBattleExItems(5)), ""},
    });
    // ASSERT ends the test on a wrong size, so the next line can't index into an empty list.
    ASSERT_EQ(getPurpleCostItems().size(), 5u);
    EXPECT_EQ(getPurpleCostItems()[0].text("name"), "Soul shard");
    EXPECT_EQ(getOrangeCostItems()[0].text("name"), "Recruiting letter");
}

}  // namespace
