#include "support/Lookups.h"

#include <gtest/gtest.h>

#include <set>

#include "config/CCDataTools.h"
#include "config/lookups/activities.h"
#include "config/lookups/battleMaps.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/city.h"
#include "config/lookups/contests.h"
#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/harem.h"
#include "config/lookups/horses.h"
#include "config/lookups/names.h"
#include "config/lookups/school.h"
#include "config/lookups/skills.h"
#include "engine/Clock.h"

namespace {
using namespace CCDataTools;

TEST_F(Lookups, SkillsAndAttributeStonesAreFoundByTheirId) {
    check({
        {getSkillCardInfoById(2).text("skillId"), "2"},
        {getSkillUpgradeInfoById(3).text("skillId"), "3"},
        {getSkillUpgradeInfoBySkillId(5).text("ident"), "5"},
        {all(getPlunderSkillItems()), "1 2 3"},
        {getBuffInfoById(2).text("name"), "Rich harvest"},
        {getSkillType().child("Type", "ident", 3).text("name"), "Support"},
        {getMasterHeadByType(2).text("ident"), "28"},
        {getMasterHead(5, 0).text("ident"), "27"},
        {getMasterHead(1, 28).text("name"), "Lord of the river"},
        {getMasterHead(1, 8).text("name"), "Lu Heng"},
        {getMasterHead(2, 28).text("name"), ""},
        {getMasterHead(3, 29).text("ident"), "29"},
        {getMasterInfoById(4).text("name"), "Universal"},
        {getAttStoneInfoById(9).text("name"), "Opal"},
        {all(getAttStoneInfoByType(9)), "8 9 10 11 12"},
        {getAttStoneInfoByTypeAndNum(8, 9).text("ident"), "1"},
        {getAttStoneInfoByTypeAndNum(8, 10).text("ident"), "2"},
        {getAttStoneInfoByTypeAndNum(8, 200).text("ident"), ""},
        {all(std::vector{getSkillUpgradeCostByLvl(3), getSkillUpgradeCostByLvl(101)}), "50 0"},
        {all(std::vector{getPlunderSkillCostById(2), getPlunderSkillCostById(9)}), "50 -1"},
        {all(std::vector{getIdentBySkillIdForMajestySkillCfg(2, 2), getIdentBySkillIdForMajestySkillCfg(2, 1),
                         getIdentBySkillIdForMajestySkillCfg(2, 0), getIdentBySkillIdForMajestySkillCfg(2, 6)}),
         "21 0 0 0"},
        {all(std::vector{getLimitLevelByIdentForMajestySkillCfg5(51), getLimitLevelByIdentForMajestySkillCfg5(41)}),
         "100 -1"},
    });
}

TEST_F(Lookups, AGeneralsQualityAndPictureAreFoundByHisId) {
    check({
        {all(getChooseIconByType(6)), "General/boy_1.png General/boy_2.png"},
        {all(std::vector{getHeadPathIcon(6, 1), getHeadPathIcon(7, 0), getHeadPathIcon(6, 2), getHeadPathIcon(6, -1)}),
         "62 71 0 0"},
        {getGeneralInfoExt(106).text("name"), "Ye Tao"},
        {getGeneralIconById(8), "General/luheng.png"},
        {all(std::vector{getGeneralQualityByGeneralId(8), getGeneralQualityByGeneralId(9999)}), "5 -1"},
        {all(getGeneralDes(), "name"), "Vanguard Guardian Adviser Duellist Reckless Steadfast"},
        {getGeneralDesById(3).text("name"), "Adviser"},
        // Levels 1 to 5 of this soul begin at 50, 200, 450, 800 and 1250 experience. Level 30, the last one, begins at
        // 13750.
        {all(std::vector{getGeneralSoulLvl(49, 1), getGeneralSoulLvl(50, 1), getGeneralSoulLvl(1249, 1),
                         getGeneralSoulLvl(13750, 1), getGeneralSoulLvl(50, 9)}),
         "0 1 4 30 0"},
        {all(std::vector{getSoulPreLevel(76803)}), "3"},
        {getGeneralLinkCfgByIdent(2).text("name"), "Advisers"},
        {getGeneralLinkCfg(10).text("ident"), "1"},
        {getGeneralLinkCfg(1).text("ident"), "1"},
        {getGeneralLinkCfg(0).text("ident"), ""},
        {all(std::vector{judegeGenerralIsHaveLinkById(8), judegeGenerralIsHaveLinkById(6),
                         judegeGenerralIsHaveLinkById(4)}),
         "2 -1 -1"},
        {all(getGeneralLinkDataByGeneralID(1)), "11 12 13"},
        {getGeneralLinkTypeForType(4, true), "Epic"},
        {getGeneralLinkTypeForType(2, true), "Level: "},
        {getGeneralLinkTypeForType(4, false), ""},
    });
}

TEST_F(Lookups, AHigherRankInAContestBringsABetterReward) {
    check({
        {all(getAllArenaShopItem()), "1 2 3 4 5 6 7 8 9 10 11"},
        {all(std::vector{getArenaRewardRank(1), getArenaRewardRank(2), getArenaRewardRank(10),
                         getArenaRewardRank(101)}),
         "1 2 2 0"},
        {getRankRwardTornament(3).text("rewardRankLimit"), "3"},
        {getRankRwardTornament(4).text("rewardRankLimit"), "10"},
        {getRankRwardTornament(0).text("rewardRankLimit"), ""},
        {getRankRwardTornament(51).text("rewardRankLimit"), ""},
        {all(getRwardByRankRwardTornament(50), "value"), "300 5"},
        {all(getRwardByIntegralRwardTournament(1000), "value"), "1500"},
        {getNameByIntegralRwardTournament(999), "Recruit"},
        {getNameByIntegralRwardTournament(5000), ""},
        {all(std::vector{gettoplimitByByIntegralRwardTournament(0), gettoplimitByByIntegralRwardTournament(5000)}),
         "1000 0"},
        {getWorldBossNameByIdent(2), "The iron giant"},
        {all(getWorldBossRewardByIdent(3), "value"), "2000 50"},
        {all(getWorldBossRewardByIdent(4), "value"), "1000 20"},
        {all(getWorldBossRewardByIdent(0), "value"), ""},
        {all(getWorldBossRewardByIdent(51), "value"), ""},
        {getWorldBossAchieveRewadByIdent(2).text("achieveValue"), "3"},
        {getWorldBossAchieveRewadByIdent(-1).name(), "AchieveRewards"},
    });
}

TEST_F(Lookups, NamesAndPicturesOfRewardsAndItemsAreFoundById) {
    check({
        {all(getRewardNameAndImg(2)), "Gold Image/ResType/small_gold.png"},
        {all(getRewardNameAndImg(99)), ""},
        {all(getFamousNameAndImg(3)), "Smith Famous/famous_3.png"},
        {all(getMaterialNameAndImg(20)), "Star dust Material/dust.png"},
        {all(getMaterialNameAndImg(20, 34)), "Star dust Material/dust.png"},
        {all(getMaterialNameAndImg(20, 24)), ""},
        {all(getItemsNameAndImg(1)), "Bronze sword Item/bronze_sword.png"},
        {all(getSealNameAndImg(30, 12)), "Bear etching 12 Image/Item/etched_30_1.png"},
        {all(getEtchedsPath(30, 12)), "Bear etching 12 etched_30_1.png"},
        {all(getEtchedsPath(30, 19)), ""},
        {getGameSimpleText("port").text("TextValue"), "Ships leave with the morning tide."},
        {all(getGameHyperText("main").children("String"), "TextValue"),
         "Hall The seat of your rule. No building outgrows it."},
        {getTaskTextInfo("task2").child("String").text("TextValue"), "The first sword"},
        {getGameBattleSoldier("ZC2200").text("BZ2"), "6"},
        {getGameBattleSkill("QT147").text("framenum1"), "12"},
        {getGameBattleSkill("147").text("framenum1"), ""},
    });
}

TEST_F(Lookups, AncientCitiesAndTowerBossesAreFoundByTheirId) {
    const CCXMLData city = getAncientCityInfoByCityId(2);
    check({
        {city.text("name"), "Bells"},
        {getAncientCityArmyInfoById(2, city).text("name"), "Bells"},
        {getAncientCityArmyInfoById(1, getAncientCityInfo()).text("name"), "Sunken"},
        {getAncientCityArmyInfoById(7, city).text("name"), ""},
        {getRewardByLvlAndNum(150, 0).child("TeamReward").text("value"), "15000"},
        {getRewardByLvlAndNum(150, 2).child("TeamReward").text("value"), "51000"},
        {getRewardByLvlAndNum(199, 1).child("TeamReward").text("value"), "34000"},
        {getRewardByLvlAndNum(149, 0).name(), ""},
        {getRewardByLvlAndNum(300, 0).name(), ""},
        {getRewardByLvlAndNum(170, -1).name(), ""},
        {all(getAncientBattleSpecialRewardInfo()), "1 2"},
        {getLevelLimitInfo(110).text("level"), "120"},
        {getLevelLimitInfo(210).text("level"), ""},
        {all(std::vector{getKnightTowerBossNum(0), getKnightTowerBossNum(50)}), "0 2"},
        {getKnightTowerBossProperty(2).text("name"), "Blade dancers"},
        {getKnightTowerBossProperty(9).text("name"), ""},
        {all(getKnightTowerBossGoods(2), "value"), "6 17"},
    });
}

TEST_F(Lookups, ABattleMapListsItsGatesAndCamps) {
    check({
        {all(getCSBattleWaterTile(1)), "8,2 8,3 9,2 9,3"},
        {all(getCSBattleWaterTile(0)), ""},
        {all(getCSBattleWaterTile(8)), ""},
        {getCSBattleMoveAbleTile(7).at(8), "1,1"},
        {all(getCSBattleCamp(2)), "5,5 6,5"},
        {all(getCSBattleReborns(2)), "3,4"},
        {all(getCSBattleObserve(2)), "4,8"},
        {all(getCSBattleGateInfo(3), "toMapId"), "5 6"},
        {getCSBattleSkill(2).text("name"), "Field kitchen"},
        {all(getCSBattleTask()), "1 2 3 4"},
        {getSmallMapInfo(3).text("name"), "Wei"},
        {getCityWaterTile().front(), "13,0"},
        {getCityMoveAbleTile().back(), "27,15"},
        {all(getCityBattleHomes(true)), "1,7 1,8"},
        {all(getCityBattleHomes(false)), "26,7 26,8"},
        {all(getCityBattleReborns(false)), "27,10"},
        {all(getCityBattleGates(), "id"), "1 2 3 4 5 6 7 8 9 10 11 12"},
        {all(getCityBattleRobbers()), "1 2 3 4 5 6"},
        {getCityBattleRobbersById(2).text("TextValue"), "8,4"},
        {getCityBattleSoldier(3).text("name"), "Veterans"},
        {all(getCityBattleItemsByType(2)), "21 22 23"},
        {getWorldFightCityInfoById(2).text("name"), "Heli"},
        {getScourgeTypeInfoById(2).text("name"), "Tribes"},
        {getScourgeEventInfoById(1).text("armyName"), "River bandits"},
    });
    EXPECT_EQ(getWorldMapPlotById(8).text("name"), "Block");
    EXPECT_EQ(getWorldFightMapXml().size(), 14u);
    EXPECT_EQ(getChannelPosition(2, 9, 1), (CCPoint{445, 350}));
    EXPECT_EQ(getChannelPosition(0, 0, 2), (CCPoint{193, 403}));
    EXPECT_EQ(getChannelPosition(5, 0, 2), (CCPoint{}));
}

TEST_F(Lookups, ConversationsAndBonusesOfTheHaremAreFoundById) {
    Chance::seed(1);
    std::set<std::string> greetings;
    for (int i = 0; i < 50; ++i) greetings.insert(getWifeTalkContent(1, 1, 0));
    EXPECT_EQ(greetings.size(), 3u);
    EXPECT_FLOAT_EQ(getWifeEffectFloat(5, 1), 5);
    EXPECT_EQ(getWifeEffectFloat(9, 2), 0);
    check({
        {getGirlProperty("2").text("name"), "Lian"},
        {getGirlProperty("02").text("name"), ""},
        {all(getYellowGirlIds()), "1 4 6"},
        {getFamousProperty(2).text("effect"), "100"},
        {getExpByLvl(3, 2), "600"},
        {getExpByLvl(9, 2), ""},
        {getWifeTalkContent(2, 2, 1), "I shall keep it always."},
        {getWifeTalkContent(3, 1, 0), ""},
        {getTalkContent(1, 1, 2, 1), "You are early today."},
        {getTalkContent(1, 1, 3, 1), ""},
        {talkWithNormalMan(1, 2).child("Talk").text("TextValue"), "Someone left this at my door."},
        {talkWithNormalMan(1, 9).text("ident"), ""},
        {getPlaceIconById(2), "scene_2.jpg"},
        {all(getPlaceUrlById(1)), "scene_1.jpg Moon pavilion"},
        {all(getPlaceUrlById(9)), ""},
        {getEffectById("5"), "Morale"},
        {getEffectById("05"), ""},
        {all(std::vector{getIntimacyScoreById(2), getIntimacyScoreById(9)}), "20 0"},
        {all(std::vector{getDearByLvl(0), getDearByLvl(15), getDearByLvl(16), getDearByLvl(9999)}), "1 2 3 5"},
        {all(getLoveLvlByRank(15, false)), "Friend Sweetheart 2 3"},
        {all(getLoveLvlByRank(1000, true)), "Sweetheart Beloved"},
        {all(getLoveLvlByRank(1000, false)), "Beloved Soulmate"},
    });
}

TEST_F(Lookups, ThePlayersChildrenHaveFourKindsOfSkills) {
    check({
        {getHobbyById(2).text("name"), "Chess"},
        {getTemperaById(2), "Proud"},
        {getChildTrainById(1).text("name"), "Drill"},
        {getEffectNameById(7), "Soldiers"},
        {getIncreaseByValue(0.8f), "D"},
        {getIncreaseByValue(1.4f), "B"},
        {getIncreaseByValue(2.1f), ""},
        {getBaseByValue(41), "C"},
        {getBaseByValue(101), ""},
        {getSeriesNameById(3).text("name"), "Attack"},
        {getDetailSeriesNameById(9), "Sword"},
        {all(getDetailSeriesById(2)), "5 6 7 8"},
        {all(getDetailSeriesVectorById(14)), "Chess is still hard. Chess comes easily now."},
        {all(getDetailSeriesVectorById(17)), ""},
        {all(getTrainSkill(2, 9), "skillId"), "8"},
        {all(std::vector{getTranTypeById(1, 10), getTranTypeById(1, 7), getTranTypeById(1, 9), getTranTypeById(4, 10)}),
         "3 4 0 0"},
        {getChildAwakeSkillInfoBySkillId(8).text("seriesId"), "3"},
        {getAwakenInfoById(3).text("name"), "Brave heart"},
        {getInheritInfoBySkillId(7).text("skill1"), "3"},
        {getSpecialEvtInfoById(2).text("name"), "The lost book"},
        {getEventInfo(3).text("name"), "Walking"},
        {getEventRewardInfo(2).text("name"), "Mood"},
        {all(getEventHitInfo()), "1 2 3"},
        {all(getEventIds({1, 2})), "3 1"},
        {all(getEventIds({1, 2, 3, 1})), "2"},
        {all(getEventIds({1, 2, 3, 1, 2})), ""},
        {all(getEventIds({})), ""},
    });
    // Each case is a skill, a country, and the main series of the skill in this country (0 for none). Skill 8 can be
    // trained in country 2. In country 1, it can only be awakened.
    const struct {
        int skill, country, series;
    } cases[] = {{12, 1, 1}, {4, 1, 2}, {10, 1, 3}, {5, 1, 4}, {10, 2, 3}, {7, 1, 4}, {8, 1, 3}, {8, 2, 3}, {10, 4, 0}};
    for (const auto& one : cases) {
        EXPECT_EQ(checkSkillTypeById(one.skill, one.country), one.series == 1) << one.skill;
        EXPECT_EQ(checkPhysicsSkillTypeById(one.skill, one.country), one.series == 2) << one.skill;
        EXPECT_EQ(checkAttackSkillTypeById(one.skill, one.country), one.series == 3) << one.skill;
        EXPECT_EQ(checkMentalSkillTypeById(one.skill, one.country), one.series == 4) << one.skill;
    }
}

TEST_F(Lookups, AHorsesNameAndBloodlineAreFoundByItsId) {
    check({
        {getHorseCfgByIdent(22).text("name"), "Red hare"},
        {getHorseBloodCfgByIdent(3).text("name"), "Dusk"},
        {getHorseQuality(4, "color"), "0xcc66ff"},
        {getHorseQuality(9, "name"), "0xffffff"},
        {getHorseGrowth(5), "A"},
        {getHorseGrowth(9), "E"},
        {all(std::vector{getHorseBloodByIdent(31), getHorseBloodByIdent(99)}), "3 0"},
        {all(std::vector{getHorseAllLevelByBlood(1), getHorseAllLevelByBlood(9)}), "3 1"},
        {all(std::vector{getHorseCountBloodCfg()}), "3"},
        {all(std::vector{getHorseTrainingPaymentByNum(2), getHorseTrainingPaymentByNum(12)}), "5 10"},
        {all(std::vector{getTrainNumByVIPLevel(-1), getTrainNumByVIPLevel(9), getTrainNumByVIPLevel(10)}),
         "3 40 99999"},
    });
}

TEST_F(Lookups, GiftsAndShopItemsAreFoundById) {
    check({
        {getInvestmentTypeXmlNode(2).text("name"), "Granaries"},
        {getFindTypeData()[2].text("name"), "Workshop"},
        {getFindTypeXmlNode(4).text("name"), "Inn"},
        {getTavernCityNameById(2), "The river inn"},
        {getTravelNPCInfoById(2).text("name"), "A lost child"},
        {getTravelInfoById(9).name(), "BlackInn"},
        {getEmojiCfg(12).text("width"), "26"},
        {getBuiltInCfg(3).text("name"), "Days of glory"},
        {getSevenLoginInfo(7).child("Reward").text("value"), "3"},
        {getShareNodeProperty(2).text("tip"), "A great victory"},
        {all(getBackActivityCheckin(), "days"), "1 3 7"},
        {getBackActivityCheckinInfoByDays(3).child("Reward").text("value"), "16"},
        {all(getBackActivityItems()), "1 2 3 4 5"},
        {getBackActivityItemsInfoById(2).text("total"), "5"},
        {getVipGiftInfo(3).child("Reward").text("value"), "40"},
        {getVipShopGiftByVipLevelConf(3).text("nowCost"), "300"},
        {getLoginGiftInfoByLvl(40).text("giftLevel"), "40"},
        {getLoginGiftInfoByLvl(211).text("giftLevel"), ""},
        {getShopItemInfoById(3).text("name"), "Signal horn"},
        {all(getMaterialExchangeInfo()), "1 2 3"},
        {getSingleMaterialExchangeInfo(2).text("replace"), "28"},
        {getMedalInfoById(3).text("name"), "Jade turtle"},
        {getSeniorMedalById(1001).text("name"), "Golden wolf"},
        {getJunYinEXPById(2).text("exp"), "2000"},
        {all(std::vector{getExPowerByConfig(2), getExPowerByConfig(9)}), "250 0"},
    });
}

// In the description of a skill, {1} and {2%} stand for the two values of the skill's first effect, {3} and {4} for
// those of its second effect. Skill 1 has no second effect, so {3} isn't replaced. But it has a buff with the value 11,
// and `getSkillTotalDesByIdAndLvl` multiplies the percentage {2%} by this value.
TEST_F(Lookups, SkillDescriptionsShowTheValuesOfTheSkillsLevel) {
    const struct {
        int skill, level;
        const char *text, *filled;
    } cases[] = {
        {1, 23, "+{1}", "+12.1"},
        {1, 9, "+{1}, then {1} again", "+4.5, then 4.5 again"},
        {1, 10, "{2%} of {3}", "1210 of {3}"},
        {3, 10, "{2%}", "11"},
        {3, 1, "{3} and {4}", "0.57 and 1"},
        {3, 9, "nothing", "nothing"},
        {2, 9, "{1}", "4.5"},
        {99, 9, "{1}", "{1}"},
    };
    for (const auto& one : cases) EXPECT_EQ(getSkillTotalDesByIdAndLvl(one.skill, one.level, one.text), one.filled);
    const CCXMLData upgrade = getSkillUpgradeInfoBySkillId(1);
    EXPECT_EQ(getTotalDes(upgrade, 23), "Damage +12.1 and 250% for each soldier");
    EXPECT_EQ(getTotalDes(upgrade, 9), "Damage +4.5 and 90% for each soldier");
    EXPECT_EQ(getTotalDesExt(upgrade, 1), "Damage +0.5 and 10% for each soldier");
    EXPECT_EQ(getTotalDesExt(upgrade, 10), "Damage +0.8 and 20% for each soldier");
    EXPECT_EQ(getTotalDes({}, 1), "");
    EXPECT_EQ(getSkillEffectValExt(1, 10, 1), 110);
    EXPECT_EQ(getSkillEffectValExt(1, 10, 2), 10);
    EXPECT_EQ(all(std::vector{getGeneralSkillDamageTypeByGeneralId(2), getGeneralSkillDamageTypeByGeneralId(3),
                              getGeneralSkillDamageTypeByGeneralId(9999)}),
              "1 2 -1");
}

TEST_F(Lookups, AWifesBonusIsShownInPercent) {
    check({
        {all(getWifeEffect(4, 1)), "+4% +5%"},
        {all(getWifeEffect(5, 2)), "+10%"},
        {all(getWifeEffect(9, 2)), ""},
        {getTotalExpByLvl(2, 1), "300"},
        {getTotalExpByLvl(1, 2), "1700"},
        {getTotalExpByLvl(9, 2), ""},
    });
}

}  // namespace
