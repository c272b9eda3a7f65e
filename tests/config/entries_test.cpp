/*
 * Reads the configuration tables through their getters and compares a few attributes with the
 * values expected there, which reveals a getter that opens the wrong table. A row lookup that
 * finds nothing returns an object that tests as false. The first four tests read tables and get a
 * stage from the fixture, while the last one checks only the mapping from campaign ids to tables.
 */
#include "config/lookups/entries.h"

#include <gtest/gtest.h>

#include "config/CCDataTools.h"
#include "config/CCGameEntityManager.h"
#include "support/Stage.h"

namespace {
// The test framework creates a new fixture for each test, so `m_stage` exists before the body runs
// and is gone afterwards.
class TableRows : public testing::Test {
    Stage m_stage;
};

TEST_F(TableRows, TheItemId0MeansThatThereIsNoItem) {
    // The table does have a row 0. Without this check, the next line would also pass if the row
    // were simply missing.
    ASSERT_TRUE(CCDataTools::getEntry(XML_NAME::Items, "Item", 0));
    EXPECT_FALSE(CCDataTools::getItemInfo(0));
}

TEST_F(TableRows, ARowIsFoundByItsId) {
    const struct {
        // Plain function pointers let one loop test the getters of different tables.
        CCXMLData (*find)(int);
        int id;
        const char *attribute, *value;
    } cases[] = {
        {CCDataTools::getItemInfo, 3, "name", "Dragon halberd"},
        {CCDataTools::getGeneralInfo, 8, "name", "Lu Heng"},
        {CCDataTools::getSkillInfo, 4, "name", "Charge"},
        {CCDataTools::getSoldierInfo, 6, "name", "Archers"},
        {CCDataTools::getMaterialInfo, 20, "name", "Star dust"},
        {CCDataTools::getItemCastXml, 2, "toItemId", "3"},
        {CCDataTools::getCityBattleItem, 22, "name", "Steel shield"},
        {CCDataTools::getCampaginCfg, 1, "name", "1-The border fort"},
        {CCDataTools::getGameTech, 3, "name", "Wild geese"},
        {CCDataTools::getGameFormation, 2, "techId", "4"},
        {CCDataTools::getMedalInfo, 2, "name", "Silver crane"},
        {CCDataTools::getMedalInfo, 1002, "name", "Jade crane"},
        {CCDataTools::getTaskInfo, 3, "taskType", "7"},
        {CCDataTools::getGameGuide, 2, "ident", "2"},
        {CCDataTools::getGameNPCDialog, 3, "name", "Hermit"},
        {CCDataTools::getCollectionEventInfo, 2, "name", "Flood"},
        {CCDataTools::getWorldMapCityItem, 4, "name", "Yilin"},
        {CCDataTools::getWorldMapCityResItem, 3, "ration", "1600000"},
        {CCDataTools::getHuntingPath, 2, "TextValue", "840,240|600,200|300,260|-40,220"},
        {CCDataTools::getHuntingAnimal, 2, "name", "Stag"},
        {CCDataTools::getPatrolAreaInfo, 2, "name", "Harbour"},
        {CCDataTools::getPatrolLocationInfo, 2, "name", "Teahouse"},
        {CCDataTools::getPatrolPersonInfo, 2, "name", "Sentry"},
        {CCDataTools::getVitalityItem, 3, "name", "Hunt"},
        {CCDataTools::getVitalityScoreReward, 6, "credit", "120"},
        {CCDataTools::getVitalityDayReward, 3, "days", "3"},
        {CCDataTools::getFirstPayReward, 1, "ident", "1"},
        {CCDataTools::getLoginReward, 2, "ident", "2"},
        {CCDataTools::getOnlineReward, 2, "time", "900"},
        {CCDataTools::getOfflineReward, 1, "time", "28800"},
        {CCDataTools::getOnceReward, 1, "ident", "1"},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(one.find(one.id).text(one.attribute), one.value);
        // None of these tables has a row with this id, so the getter must not fall back to another
        // row.
        EXPECT_FALSE(one.find(9999)) << one.value;
    }
}

TEST_F(TableRows, TheTablesOfMapsAndHorsesAreFound) {
    const struct {
        CCXMLData table;
        const char* name;
    } cases[] = {
        {CCDataTools::getMainCityBack(), "Map"},
        {CCDataTools::getWorldBack(), "Map"},
        {CCDataTools::getResourceBack(), "Map"},
        {CCDataTools::getAreaBack(1), "Map"},
        {CCDataTools::getAreaBack(0), ""},
        {CCDataTools::getAreaBack(6), ""},
        {CCDataTools::getAncientCityInfo(), "Cities"},
        {CCDataTools::getAncientCityItemInfo(), "Goods"},
        {CCDataTools::getAncientCityGoldItemInfo(), "Goods"},
        {CCDataTools::getHorseCfg(), "Horses"},
        {CCDataTools::getHorseBloodCfg(), "Bloods"},
        {CCDataTools::getHorseTrainingCfg(), "Training"},
    };
    // Areas 0 and 6 lie just outside the range from 1 to 5, and their tables have an empty name.
    for (const auto& one : cases) EXPECT_EQ(one.table.name(), one.name);
    // Several tables are called "Map", so the background shows that the number selects the right
    // one.
    EXPECT_EQ(CCDataTools::getAreaBack(5).text("background"), "area_back_5.png");
}

TEST_F(TableRows, TheMapOfACampaignIsFoundByTheCampaignsId) {
    const GameCampaginMapInfo map = CCGameEntityManager::getCampaignMap(2);
    EXPECT_EQ(map.background(), "MapBg/burning_ferry.jpg");
    EXPECT_EQ(map.objects().size(), 6u);
    EXPECT_EQ(map.troops().size(), 5u);
    EXPECT_EQ(map.object(5).text("name"), "The ferry");
    EXPECT_EQ(map.getNpcCounts(true), 6);
    // Besides the gate, there are four armies. One of them appears together with the gate, and isn't counted.
    EXPECT_EQ(map.getPassCounts(), 3);
    EXPECT_EQ(CCGameEntityManager::getEliteMap(6).map.text("name"), "Frozen waste");

    // From here on, the whole error output is compared. The successful lookup of campaign 4 must
    // therefore stay silent.
    testing::internal::CaptureStderr();
    EXPECT_GT(CCGameEntityManager::getCampaignMap(4).object(1).number("lv"), 4);
    // Ids without a table: 0 lies before the first, 6 and 104 lie in gaps, and 10062 follows the
    // hard campaign 10061.
    for (const int id : {0, 6, 104, 10062}) EXPECT_FALSE(CCGameEntityManager::getCampaignMap(id).map);
    // A missing map still gives an object that can be asked, and it counts 0.
    EXPECT_EQ(CCGameEntityManager::getEliteMap(7).getPassCounts(), 0);
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "can not find the campaign config : 0\ncan not find the campaign config : 6\n"
              "can not find the campaign config : 104\ncan not find the hard campaign config : 10062\n"
              "can not find the elite config : 7\n");
}

TEST(CampaignMaps, ACampaignIdLeadsToItsMapTable) {
    // The table isn't the id plus a constant: 5 leads to 339 (334 more) but 7 to 340 (333 more),
    // and the table of 30 comes after that of 31. The expected numbers are values of `XML_NAME`
    // and have to change with it.
    const struct {
        int campaign, table;
    } cases[] = {{1, 335},     {5, 339},     {7, 340},     {30, 365},   {31, 363},    {32, 364},    {52, 385},
                 {56, 404},    {66, 397},    {77, 413},    {80, 412},   {99, 432},    {101, 476},   {103, 480},
                 {150, 487},   {162, 510},   {163, 511},   {165, 514},  {10001, 433}, {10041, 473}, {10042, 475},
                 {10045, 482}, {10058, 509}, {10059, 512}, {10061, 516}};
    for (const auto& one : cases) EXPECT_EQ(int(campaignMap(one.campaign)), one.table) << one.campaign;
    int maps = 0;
    // `End` stands for no table. The sum counts the ids that have one, which catches an id that
    // was added or lost outside the cases above.
    for (int id = 0; id < 11000; ++id) maps += campaignMap(id) != XML_NAME::End;
    EXPECT_EQ(maps, 182);
}
}  // namespace
