// Tests functions that look up data in the tables, for example about the world, trade, campaigns and equipment.
#include "config/lookups/campaigns.h"
#include "config/lookups/city.h"
#include "config/lookups/equipment.h"
#include "config/lookups/generals.h"
#include "config/lookups/names.h"
#include "config/lookups/progress.h"
#include "config/lookups/sea_trade.h"
#include "config/lookups/types.h"
#include "config/lookups/worldMap.h"
#include "support/Lookups.h"
#include "support/tables.h"

namespace {
using namespace CCDataTools;
using Numbers = std::vector<int>;

// What an unknown id gives depends on the function: an empty text, "error", -1, 0, or type 1,
// which is also the type of a real ship. A caller must therefore know the value of the function it
// uses.
TEST_F(Lookups, ShipsAndTradeGoodsAreFoundById) {
    // `all` joins the values of a list with spaces, so that a whole list can be compared as one
    // text. For rows it takes the attribute that is named, or else the ident.
    check({
        {getShipsPath(3), "Image/Soldier/ZC5200"},
        {getShipsPath(99), ""},
        {all(getShipMaterial(2), "type"), "2 1"},
        {getMaterialName(20), "Star dust"},
        {getMaterialContent(3), "Woven in the east."},
        {getShipImagePath(1), "Image/Material/oak.png"},
        {getShipImagePath(9), "error"},
        {getSeaShipName(11), "Galleys"},
        {getSeaTradeGoodName(5), "Rice wine"},
        {all(Numbers{getShipTypeId(1), getShipTypeId(2), getShipTypeId(99)}), "1 2 1"},
        {all(Numbers{getShipSkill(2), getShipSoldierId(2), getShipNavyLevel(2), getSeaShipIdent(2), getShipCostGold(2),
                     getShipCost(2)}),
         "6 10 1 10 20 8000"},
        {all(Numbers{getShipSkill(99), getShipSoldierId(99), getShipNavyLevel(99), getSeaShipIdent(99),
                     getShipCostGold(99), getShipCost(99)}),
         "-1 -1 -1 0 0 0"},
        {all(Numbers{getSeaShipIdentByIdent("Junks"), getSeaShipIdentByIdent("junks")}), "10 -1"},
    });
}

// An id without a row gives -1 for countries and harvests, and an empty list for areas.
TEST_F(Lookups, CitiesCountriesAndAreasAreFoundById) {
    // getCityFeature takes a list of ids and keeps their order, so "3,1" names feature 3 first. An
    // unknown id such as 77 is left out, and an empty list gives a sentence of its own.
    check({
        {getWorldName(2), "Riverbend"},
        {getCropType(2), "1"},
        {getAreaBattleBack(2), "WarBg/zc008.png"},
        {all(Numbers{getCountryMaxLvl(3), getCountryId(3), getCountryMaxLvl(99), getCountryId(99)}), "60 3 -1 -1"},
        {getAreaItems(5).at(2).text("ident"), "3"},
        {all(getAreaItems(6)), ""},
        {getResourceInfo(2).text("name"), "Food"},
        {getAttackCount(2).text("name"), "Quiet"},
        {getAttackCount(3).text("name"), "Contested"},
        {all(Numbers{getPositionHarvestCount(1), getPositionHarvestCount(9)}), "6 -1"},
        {getCityFeature("3,1"), "Iron mines,Horse breeders"},
        {getCityFeature("2,77"), "Fishing port"},
        {getCityFeature(""), "Nothing out of the ordinary"},
        {getWorldFeature(2), "River"},
        {getCountryIcon(1) + getCountryShortName(1) + getCountryType(1), "sjgj_1ShuShu"},
        {getWorldFightType(3).text("name"), "Dong"},
        {getWorldHealthType(0).text("name"), "Well"},
        {getWorldFightPlotType(2).text("name"), "Now"},
    });
}

// These functions take no argument and must return the rows unfiltered and in the order of the
// table.
TEST_F(Lookups, AListHasAllRowsOfItsTable) {
    // The tables name their rows differently, so each case brings the element name along with the
    // function that reads it.
    const struct {
        XML_NAME table;
        std::string row;
        // The function is stored and not its result, because it may only run after the loop has
        // set the table.
        std::function<std::vector<CCXMLData>()> read;
    } cases[] = {
        {XML_NAME::WorldMap, "Object", getWorldItems},
        {XML_NAME::ResourceMap, "Object", getResourceItems},
        {XML_NAME::CityFacade, "Item", getCityShapes},
        {XML_NAME::EliteCfg, "Layer", getSuperCampaigns},
        {XML_NAME::DefaultSettings, "Setting", getDefaultSettings},
        {XML_NAME::Souls, "Soul", getNewGeneralSoulItems},
        {XML_NAME::GeneralCardCfg, "GeneralCard", getGeneralCardItems},
    };
    for (const auto& [table, row, read] : cases) {
        // Sets two rows with ids that don't start at 1 and aren't consecutive, so that positions
        // can't pass for ids. For "Soul" the rows are <Soul ident='4'/> and <Soul ident='7'/>.
        setTable(table, "<Table><" + row + " ident='4'/><" + row + " ident='7'/></Table>");
        EXPECT_EQ(all(read()), "4 7") << row;
    }
}

// Each table below holds the wanted rows and, for most of them, others that a search without
// regard to the group would also return.
TEST_F(Lookups, AListHasOnlyTheRowsOfItsGroup) {
    // Item 8 lies beside the ItemList and not in it, so it must not be listed.
    setTable(XML_NAME::Liveness, "<A><ItemList><Item ident='4'/><Item ident='7'/></ItemList><Item ident='8'/></A>");
    // Both groups use the element name Type. Only the parent tells a buff from a cost, so 6 must
    // not appear among the buffs.
    setTable(XML_NAME::Types,
             "<Types><Buff><Type ident='5'/><Type ident='9'/></Buff><Cost><Type ident='6'/></Cost></Types>");
    // Only the rewards of the first EliteCard are returned, so the result is "1 6" without the 2.
    setTable(XML_NAME::EliteCard, R"(<Cards><EliteCard><Reward costType="1"/><Reward costType="6"/></EliteCard>
        <EliteCard><Reward costType="2"/></EliteCard></Cards>)");
    // The businessmen are chosen by the type of the Appoint element around them, not by an
    // attribute of their own.
    setTable(XML_NAME::Appoint, R"(<Appoints><Appoint type="1"><Businessman name="Pedlar"/></Appoint>
        <Appoint type="2"><Businessman name="Smith"/><Businessman name="Dyer"/></Appoint></Appoints>)");
    // getPlayJarJugs has no argument and returns the range with state 0, while
    // getPlayJarJugsByType takes the state.
    setTable(XML_NAME::Jug, R"(<Jugs><Range state="0"><Reward value="10"/><Reward value="20"/></Range>
        <Range state="1"><Reward value="30"/></Range></Jugs>)");
    setTable(XML_NAME::Patrol, R"(<Patrol><Areas><Area name="Harbour"/></Areas>
        <Locations><Location name="Gate"/><Location name="Tower"/></Locations>
        <Persons><Person name="Sentry"/></Persons></Patrol>)");
    // The guides are one attribute with commas, which getGroupsInfo splits into a list: "1,2"
    // gives two entries.
    setTable(XML_NAME::NewbieGuide,
             R"(<Guides><Group name="city" guides="1,2"/><Group name="sea" guides="3"/></Guides>)");
    check({
        {all(getVitalityItems()), "4 7"},
        {all(getCallBuffInfo()), "5 9"},
        {all(getCardInfos(), "costType"), "1 6"},
        {all(getBusinessman(2), "name"), "Smith Dyer"},
        {all(getPlayJarJugs(), "value"), "10 20"},
        {all(getPlayJarJugsByType(1), "value"), "30"},
        {all(getPatrolAllArea()), "Harbour"},
        {all(getPatrolAllLocation()), "Gate Tower"},
        {all(getPatrolAllPerson()), "Sentry"},
        {all(getGroupsInfo("city")), "1 2"},
    });
}

// The level is the only argument, in spite of the function's name, since the type is fixed to the
// daily tasks. Task 1 is open at level 1 but has another type, so it never appears.
TEST_F(Lookups, ADailyTaskIsListedFromItsLevelOn) {
    setTable(XML_NAME::Task, R"(<Tasks><Task ident="1" type="1" openLevel="1"/><Task ident="2" type="2" openLevel="1"/>
        <Task ident="3" type="2" openLevel="2"/></Tasks>)");  // type 2 means daily
    EXPECT_EQ(all(getTaskInfoByTypeAndLevel(1)), "2");
    // The opening level itself is included: task 3 has openLevel 2 and is listed at level 2.
    EXPECT_EQ(all(getTaskInfoByTypeAndLevel(2)), "2 3");
}

// Both functions compare with "at most", so a player keeps what lower levels have opened.
TEST_F(Lookups, ShipsAndTradeGoodsAreListedFromTheirLevelOn) {
    setTable(XML_NAME::Ship, R"(<Ships><Ship soldierId="100" navyLevel="1"/><Ship soldierId="10" navyLevel="2"/>
        <Ship soldierId="20" navyLevel="3"/></Ships>)");
    setTable(XML_NAME::SeaTradeGoods, R"(<A><Goods name="Linen" appearLevel="1"/><Goods name="Timber" appearLevel="4"/>
        <Goods name="Wine" appearLevel="5"/></A>)");
    // The result holds the soldierId of each ship, in the order of the table and not sorted: 100
    // comes before 10. The ship of level 3 is left out.
    EXPECT_EQ(all(getNavyLevel(2)), "100 10");
    // Level 4 includes Timber, which appears at exactly 4, but not Wine at 5.
    EXPECT_EQ(all(getSeaTradeInfo(4), "name"), "Linen Timber");
}

TEST_F(Lookups, ReinforcedSoldiersAreFoundByTheirFormerType) {
    setTable(XML_NAME::ReinforcedSoldier, "<A><Reinforced oriId='2' toId='3'/><Reinforced oriId='4' toId='5'/></A>");
    // The key is the former type and the value the new one, so soldier 2 becomes 3.
    EXPECT_EQ(getReinforcedSoldierIds(), (std::map<int, int>{{2, 3}, {4, 5}}));
}

TEST_F(Lookups, ABattlesBackgroundIsFoundByTheCampaignIdNotTheMapId) {
    // The two numbers differ on purpose. A search for a mapId of 1 would find no row, so the image
    // is found only if the ident is compared.
    setTable(XML_NAME::CampaignCfg, R"(<Table><Campaign ident="1" mapId="2"/></Table>)");
    EXPECT_EQ(getTroopBackImage(1, "Bandits of the fort"), "WarBg/zc008.png");
}

TEST_F(Lookups, TwoMaterialsWithTheSameIdAreToldApartByTheirType) {
    // The ids are equal, so only the type can separate the rows. Without a type the caller gets
    // the one of type 24, which is also the first.
    setTable(XML_NAME::Material, R"(<Table><Material ident="4" type="24" name="Rope" icon="rope"/>
        <Material ident="4" type="34" name="Amber" icon="amber"/></Table>)");
    // Position 3 occurs twice as well. Its right is expected to be 5 and not 6, so the first row
    // counts.
    setTable(XML_NAME::NationPosCfg, R"(<Table><Position ident="3" right="5" salaryLevel="1"/>
        <Position ident="3" right="6" salaryLevel="2"/></Table>)");
    check({
        {all(getMaterialNameAndImg(4)), "Rope rope"},
        {all(getMaterialNameAndImg(4, 34)), "Amber amber"},
        {all(Numbers{getOfficerRight(3), getOfficerMaxSalary(3)}), "5 300"},
    });
}

// Floors outside 1 to 250 give an empty list instead of an error, as the calls with 0 and 251
// show.
TEST_F(Lookups, CampaignsAndTowerFloorsAreFoundById) {
    // The title is put together from the id and the name. A troop is found by its exact name, so a
    // small first letter is enough to get no image. Unknown campaigns, elite maps and cards give 0
    // here and not -1.
    check({
        {getCampaginTitle(2), "2-Burning ferry"},
        {getTroopBackImage(1, "Bandits of the fort"), "WarBg/zc008.png"},
        {getTroopBackImage(1, "bandits of the fort"), ""},
        {getTroopBackImage(99, "Road guards"), ""},
        {getEliteCfg(2).text("name"), "The mountain of fire"},
        {getArmiesLevelXml(1).text("exp"), "300"},
        {getTowerBackIcon(2), "Tower/hall_2.jpg"},
        {all(getAutoEnterTowerGeste(250), "name"), "Guard of floor 250 Master of floor 250"},
        {all(getTowerGuardInfos(251)), ""},
        {all(getTowerGuardInfos(0)), ""},
        {getTowerTroopInfo(1).text("formationId"), "1"},
        {all(Numbers{getCampainMapId(10002), getCampainMapId(999), getEliteMapId(3), getEliteMapId(9),
                     getCardPriceById(2), getCardPriceById(9)}),
         "10002 0 3 0 30 0"},
    });
}

// An unknown building gives an empty node, whose name reads as an empty text, so callers need no
// check before they read it.
TEST_F(Lookups, BuildingsAndPatrolsAreFoundById) {
    // The dialog item is looked up by a text, "4", whereas the buildings take a number.
    check({
        {getGameBuilding(7).text("name"), "Barracks"},
        {getGameBuilding(23).text("name"), "Trading house"},
        {getGameBuilding(99).text("name"), ""},
        {getGameBuildings().front().text("name"), "Hunting ground"},
        {getMainCityDialogItem("4").text("label"), "Siege"},
        {getPatrolLocationName(2) + getPatrolAreaName(2), "TeahouseHarbour"},
        {getMoveNpcInfo(1).text("name"), "Porter"},
        {all(getBusinessman(9)), ""},
    });
}

// A rank begins at exactly its prestige: 49 points give none and 50 give the clerk. The highest
// rank has no upper end, so 99999 is still a prince.
TEST_F(Lookups, PrestigeDecidesThePlayersRank) {
    // The next rank is the first one that needs more than the given prestige, so 50 already leads
    // to the captain. At 5000 nothing is left above, and the node is empty. Positions without a
    // row have the right 0 and the salary 0.
    check({
        {getPrestigeInfo(49).text("name"), ""},
        {getPrestigeInfo(50).text("name"), "Clerk"},
        {getPrestigeInfo(999).text("name"), "Captain"},
        {getPrestigeInfo(99999).text("name"), "Prince"},
        {getNextPrestigeInfo(0).text("name"), "Clerk"},
        {getNextPrestigeInfo(50).text("name"), "Captain"},
        {getNextPrestigeInfo(5000).text("name"), ""},
        {getOfficerName(2) + getOfficerColor(2), "Premier0xcc66ff"},
        {all(Numbers{getOfficerRight(3), getOfficerRight(0), getOfficerMaxSalary(3), getOfficerMaxSalary(9),
                     getOfficerSalary(3), getMaxSalary(3), getMaxSalary1(100), getMaxSalary1(101)}),
         "5 0 300 0 800 120 20 0"},
        {getVipConfig(2).text("pay"), "300"},
        {getActivity(2).text("name"), "Harvest week"},
        {getNewBieGuides().at(1).text("ident"), "2"},
        {all(getGroupsInfo("none")), ""},
    });
}

TEST_F(Lookups, AHighAttributeHasTheSameColourAsAGoodItem) {
    // The colours of the grades are read from the quality table, so the checks below compare two
    // look-ups. They hold for other colours too, except for the common one, which is checked
    // against a fixed text.
    const std::string common = getQualityColor(1), good = getQualityColor(2), rare = getQualityColor(3);
    // Values above the last grade have no colour, unlike those below the first. An increase of 2
    // is still rare but 2.1 gives an empty text, and so does a base value of 101. The names of
    // positions are compared exactly, so "officer" gives -1.
    check({
        {common, "0xffffff"},
        {getQualityColor(9), ""},
        {getIncreaseValueColor(0), common},  // the table begins at 0.05, but lower values also have the lowest grade
        {getIncreaseValueColor(1.2f), good},
        {getIncreaseValueColor(2), rare},
        {getIncreaseValueColor(2.1f), ""},
        {getBaseValueColor(40), common},
        {getBaseValueColor(61), good},
        {getBaseValueColor(101), ""},
        {getRecoveryQuotiety(1.2f).text("name"), "A"},
        {getRecoveryQuotiety(1.1f).text("name"), "B"},
        {getAttackQuotiety(-0.1f).text("name"), ""},
        {getSoldierType(3).text("name"), "Archers"},
        {getOccupationInfo(4).text("name"), "Marshal"},
        {getQualityTypeInfo(4).text("name"), "Epic"},
        {getEffectType(5).text("name"), "Morale"},
        {getBuffInfo(3).text("name"), "War drums"},
        {getTaskType(3).text("name"), "Daily"},
        {getTeamType(2).text("name"), "Land"},
        {getPositionTypeXml(1).text("name"), "Deputy"},
        {all(Numbers{getCropsMemberPositionId("Officer"), getCropsMemberPositionId("officer")}), "3 -1"},
        {GetCDGoldInfo(2).text("value"), "5"},
        {all(Numbers{GetMaxLimitBase(2), GetMaxLimitBase(9)}), "40000 -1"},
    });
}

// An id alone is not enough for these functions; the type must fit too.
TEST_F(Lookups, AnEtchingIsFoundByItsTypeAndId) {
    // The order of the arguments differs: getEtchXmlInfoExt takes the id first and then the type,
    // but the others take the type first. The icon's name is made from the type and the quality,
    // so type 30 with quality 2 gives etched_30_2.png. The fine etching with the id 108 has level
    // 8, and its name begins with that level and not with the id.
    check({
        {getEtchXmlInfoExt(108, 29).text("value"), "160"},
        {getEtchXmlInfoByTypeAndLvl(29, 3).text("ident"), "3"},
        {getEtchXmlInfoByTypeAndLvl(53, 8).text("ident"), "108"},
        {getEtchXmlInfoByTypeAndLvl(55, 4).text("ident"), ""},
        {getEtchquality(30, 114), "2"},
        {getEtchIcon(30, 114), "etched_30_2.png"},
        {getEtchIcon(30, 0), ""},
        {all(Numbers{getEtchValue(31, 3), getEtchValue(31, 19)}), "30 0"},
        {getEtchName(29, 2), "2 atk etching"},
        {getEtchName(29, 108), "8 fine atk"},
        {getEtchName(54, 115), "15 fine def"},
        {getEtchName(29, 0), ""},
        {getRebuildEqInfo(2).text("name"), "Careful"},
    });
    EXPECT_EQ(getIntensifyIncreace(3, 2), 110);
    EXPECT_EQ(getIntensifyIncreace(7, 1), 130);
    // There is no value for this pair, so the increase is 0.
    EXPECT_EQ(getIntensifyIncreace(8, 1), 0);
    // The f matters: as a double, 0.0375 would differ slightly from the float that is returned,
    // and the exact comparison would fail.
    EXPECT_EQ(getIntensifyCostCoefficient(5), 0.0375f);
    EXPECT_EQ(getIntensifyCostCoefficient(9), 0);
}

TEST_F(Lookups, TheProgressOfASoulIsCalculatedFromItsExperience) {
    // The lowest byte is the level of the soul, here 3. The next two bytes are its experience: 300 of the 800 points
    // for the next level.
    constexpr int packed = 3 | 300 << 8;
    // The result is what is still missing for the next level, not what has been earned: 800 - 300
    // = 500.
    EXPECT_EQ(getSoulValue(packed), 500);
    // The part already earned is 300 / 800. This is 0.375 exactly, also as a float, so it can be
    // compared without a tolerance.
    EXPECT_EQ(getSoulPreBill(packed), 0.375f);
    // The number 30 means level 30 with no experience. Both functions give 0 for it, so a soul
    // with nothing left to earn shows neither missing points nor progress.
    EXPECT_EQ(getSoulValue(30), 0);
    EXPECT_EQ(getSoulPreBill(30), 0);
    // Rows are found by the pair of cost type and level, and a pair without a row adds 0. Star
    // costs start at 0 stars, so 0 is a valid argument with the price 10, while 6 is past the end
    // and costs 0.
    check({
        {getSoulInfoByCostTypeAndLevel(20, 2).text("exp"), "900"},
        {getSoulInfoByCostTypeAndLevel(20, 17).text("exp"), ""},
        {all(Numbers{getSoulAddValue(20, 1), getSoulAddValue(20, 0), getSoulAddValue(9, 1)}), "10 0 0"},
        {all(Numbers{getAttackStarCost(0), getAttackStarCost(4), getAttackStarCost(6)}), "10 500 0"},
        {all(getReinforcedMaterials(4), "num"), "8 1"},
        {all(getReinforcedMaterials(5), "num"), ""},
    });
}
}  // namespace
