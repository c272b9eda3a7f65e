// Tests the sample server with things from the tables, like equipment, generals and horses. `TableContents` also fails
// if a request gets no reply.
#include <gtest/gtest.h>

#include <sstream>

#include "config/CCDataTools.h"
#include "config/lookups/equipment.h"
#include "peer/Peer.h"
#include "state/ItemStore.h"
#include "support/Stage.h"

namespace {

struct TableContents : testing::Test {
    double time = 1.7e9;
    Peer peer{[this] { return time; }, [](const std::string& line) { ADD_FAILURE() << line; }};

    TableContents() {
        peer.run(R"(
            local transmitted, tell = 0, transmit
            function transmit(...) transmitted = transmitted + 1 tell(...) end
            local purse = { Silver, Gold, Merit, Prestige, Food, Souls, Orders, Feats, Soldiers, PurpleJade, OrangeJade, 26, 27, 28, 36, 39, 40, 41, 55, 56, 57 }
            function asks(id, ...)
                for _, type in ipairs(purse) do
                    if owned(type) < 1e9 then grant(type, 0, 1e9) end
                end
                transmitted = 0
                assert(received(1, u32(id) .. table.concat { ... }), "nothing in peer/answers/ answers message " .. id)
                if transmitted == 0 then error("message " .. id .. " gets no reply", 2) end
            end
            function same(is, wanted, what)
                if is ~= wanted then error(("%s is %s instead of %s"):format(what, tostring(is), tostring(wanted)), 2) end
            end
            -- Checks all rows before it fails, and names each wrong one.
            function each(list, walk)
                local faults, count = {}, 0
                for _, row in ipairs(list) do
                    count = count + 1
                    local isFine, why = pcall(walk, row)
                    if not isFine then faults[#faults + 1] = tostring(row.name or row.ident) .. ": " .. tostring(why) end
                end
                assert(count > 0, "no rows")
                assert(#faults == 0, "\n" .. table.concat(faults, "\n"))
            end
            player = { link = 1 }
            enter("veteran"))");
    }
};

TEST_F(TableContents, EachPieceOfEquipmentCanBeStrengthened) {
    peer.run(R"(
        local pieces = {}
        for _, row in ipairs(tableOf("Items")) do
            if row.type <= 7 then pieces[#pieces + 1] = row end
        end
        each(pieces, function(row)
            assert(row.costType or row.sell < row.cost, "it sells for more than it costs")
            giveItem(row.ident)
            local one = player.items[#player.items]
            local id = u32(one.uniqueId)
            asks(C_2_S_LOAD_SINGLE_EQUIPMENT_INFO, id)
            asks(C_2_S_EQUIP_ITEM, u32(1), id)
            same(one.general, 1, "the general who wears it")
            for _, level in ipairs { 1, 9, 150, 199, 205 } do
                one.level = level
                for _ = 1, 2 do asks(C_2_S_EQUIPMENT_ACTION, id, u8(1), u8(0), u32(1)) end
                assert(one.level > level, "it cannot be raised above level " .. level)
            end
            asks(C_2_S_EQUIPMENT_ACTION, id, u8(2), u8(0), u32(0))
            asks(C_2_S_EQUIPMENT_ACTION, id, u8(3), u8(0), u32(0))
            same(one.level, 1, "the level")
            asks(C_2_S_REBUILD_EQUIPMENT_PUT, u64(one.uniqueId), u8(1))
            for kind = 0, 3 do
                asks(C_2_S_REBUILD_EQUIPMENT_CHANGE_TYPE, u8(kind))
                asks(C_2_S_REBUILD_EQUIPMENT_REBUILD, u64(one.uniqueId), u8(0), u64(0), u32(0), u32(0))
                asks(C_2_S_REBUILD_EQUIPMENT_UPDATE)
            end
            for kind = 29, 31 do
                grant(kind, 7, 1)
                asks(C_2_S_ETCHED_HOUSE_BRAND, id, u32(kind), u32(7))
                same(one.etched[kind - 28], 7, "the notch")
                asks(C_2_S_ETCHED_HOUSE_UNBRAND, id, u32(kind))
            end
            asks(C_2_S_UNEQUIP_ITEM, u32(1), id)
            asks(C_2_S_EQUIP_BIND, id, u8(1))
            asks(C_2_S_SALE_EQUIPMENT_FROM_WAREHOUSE, id)
            assert(findItem(one.uniqueId), "it is sold although it is locked")
            one.lock = 0
            asks(C_2_S_SALE_EQUIPMENT_FROM_WAREHOUSE, id)
            assert(not findItem(one.uniqueId), "it cannot be sold")
        end))");
}

TEST_F(TableContents, EachGeneralCanBeTrainedAndDismissed) {
    peer.run(R"(
        player.mostGenerals, player.generals = 1000, {}
        each(childrenOf(tableOf("General"), "General"), function(row)
            local id = u32(row.ident)
            grant(General, row.ident)
            asks(C_2_S_GENERAL_INFOS, id)
            asks(C_2_S_RECRUIT_GENRAL, id)
            local one = assert(player.generals[row.ident], "he cannot be recruited")
            asks(C_2_S_LOAD_REWARD_GENERAL_INFO, id)
            while one.reward.level < 200 do
                one.reward.exp = 1e6
                asks(C_2_S_REWARD_GENERAL, id, u32(3))
            end
            if one.skill > 0 then
                while one.skillLevel < 100 do
                    grant(SkillCard, 17, 1e6)
                    asks(C_2_S_GENERAL_SKILL_LEVEL_UP, id, u8(1))
                end
            end
            for _ = 1, 3 do asks(C_2_S_SUDDEN_FLIGHT, id, u8(0), u8(0)) asks(C_2_S_SUDDEN_FLIGHT, id, u8(1), u8(0)) end
            asks(C_2_S_ADD_TRAIN_GENERAL, id, u8(0), u8(3), u8(3))
            asks(C_2_S_OVER_TRAIN_GENERAL, id, u8(0))
            for _ = 1, 4 do
                one.level = 100
                asks(C_2_S_TRANSFER_SOLDIER, id)
            end
            asks(C_2_S_REINFORCED_SOLDIER_INFO, id)
            asks(C_2_S_REINCARNATION, id, u8(1))
            asks(C_2_S_REINCARNATION, id, u8(0))
            same(one.exp, 0, "the experience of his new life")
            asks(C_2_S_GENERAL_EPIPHANY_INFO, id)
            asks(C_2_S_RANK_POWER_PROGRESS)
            local letter = newItem(240)
            asks(C_2_S_REBUILD_GENERAL_BY_ITEM, u32(letter.uniqueId), id)
            asks(C_2_S_DISMISSGENERAL, id)
            assert(not player.generals[row.ident], "he cannot be dismissed")
        end))");
}

TEST_F(TableContents, AGeneralCanBeRecruitedAfterTheCampaignThatTheHandbookNames) {
    peer.run(R"(
        local promised = {}
        for _, row in ipairs(tableOf("General")) do
            if row.accessMethod:find("^Campaign") then promised[#promised + 1] = row end
        end
        each(promised, function(row)
            local campaign = tonumber(row.accessMethod:match("%d+"))
            player.generals, player.offers, player.passed = {}, {}, {}
            player.country = math.min(row.camp, 3) -- some generals only join lords of their own country
            for army = 1, 99 do
                if campaignArmy(campaign, army) then passArmy(campaign, army) end
            end
            assert(isKnown(row.ident), "campaign " .. campaign .. " does not bring him")
        end))");
}

TEST_F(TableContents, AGeneralWhoHasEatenEnoughCanTurnIntoHisSuccessor) {
    peer.run(R"(
        local heirs = {}
        for _, row in ipairs(tableOf("General")) do
            if row.nextId ~= 0 then heirs[#heirs + 1] = row end
        end
        each(heirs, function(row)
            assert(not player.generals[row.nextId], "the player already has the general whom he would become")
            player.generals[row.nextId], player.generals[row.ident] = nil, newGeneral(row.ident, 80)
            asks(C_2_S_GENERAL_EPIPHANY_INFO, u32(row.ident))
            for food, name in ipairs { "bun", "meat", "wine", "pearl", "jade", "censer", "amber", "sapphire", "langyaJade" } do
                for _ = 1, row[name] or 0 do asks(C_2_S_GENERAL_EAT_FOOD, u32(row.ident), u32(food - 1)) end
            end
            asks(C_2_S_GENERAL_EPIPHANY, u32(row.ident))
            assert(player.generals[row.nextId], "he does not become the next one of his line")
        end))");
}

TEST_F(TableContents, EachSoldierTypeOfTheFourthRankHasAReinforcedVersion) {
    peer.run(R"(
        each(tableOf("Soldier"), function(row)
            if row.level ~= 4 then return end
            local better = assert(rowOf(tableOf("ReinforcedSoldier"), row.ident, "oriId"), "ReinforcedSoldier.xml has no better soldiers for them")
            same(rowOf(tableOf("Soldier"), better.toId).type, row.type, "their kind")
        end))");
}

TEST_F(TableContents, EachMedalCanBeBoughtOrMadeFromTwoOthers) {
    peer.run(R"(
        local medals = tableOf("Medal_1403")
        each(medals, function(row)
            player.ownMedals[row.ident] = nil
            asks(C_2_S_BUY_MEDAL, u16(row.ident))
            asks(C_2_S_MEDAL_HANDLE, u32(row.ident), u32(2))
            same(player.ownMedals[row.ident].slot, 2, "the slot")
            asks(C_2_S_MEDAL_HANDLE, u32(row.ident), u32(0))
        end)
        each(tableOf("SeniorMedal"), function(row)
            for _, part in ipairs { row.mm1, row.mm2 } do player.ownMedals[part] = { slot = 0 } end
            asks(C_2_S_MEDAL_COMBINE, u16(row.mm1), u16(row.mm2))
            asks(C_2_S_MEDAL_HANDLE, u32(row.ident), u32(3))
            while player.ownMedals[row.ident].level < 150 do
                asks(C_2_S_MEDAL_INTENSIFY, u16(row.ident), u8(player.ownMedals[row.ident].level % 2))
                sendForce()
            end
            asks(C_2_S_RANK_POWER_PROGRESS)
        end))");
}

TEST_F(TableContents, EachSkillOfTheLordCanBeRaisedUpToItsLimit) {
    peer.run(R"(
        player.lord.spent = { -1000, -1000, -1000, -1000, -1000 }
        each(tableOf("MajestySkill"), function(branch)
            for _, skill in ipairs(branch) do
                local isStrategy = branch.id == 5
                local id, most = isStrategy and skill.ident or skill.effectType, isStrategy and #skill - 1 or skill.maxCount
                for _ = 1, most + 1 do
                    if isStrategy then asks(C_2_S_MASTER_ALLOC_TAOLUE, u32(id)) else asks(C_2_S_MASTER_ALLOC_SKILL, u8(branch.id), u16(id)) end
                end
                same(rowOf(player.lord.points[branch.id], id, 1)[2], most, "the points of " .. skill.name)
            end
        end))");
}

TEST_F(TableContents, EachHorseCanBeUnlockedAndRaisedToItsLastStage) {
    peer.run(R"(
        player.stable.horses = {}
        each(tableOf("Horses"), function(row)
            local stage = row.ident
            if row.level > 0 then return end
            asks(C_2_S_HORSE_UNLOCK, u32(row.ident))
            local horse = assert(rowOf(player.stable.horses, row.ident, "id"), "it cannot be unlocked")
            while horse do
                stage = rowOf(tableOf("Horses"), horse.id)
                asks(C_2_S_HORSE_TRAIN, u32(stage.blood))
                player.stable.rushes = 0
                asks(C_2_S_HORSE_TRAIN_RUSH, u32(stage.blood))
                asks(C_2_S_HORSE_TRAIN, u32(stage.blood))
                horse.exp = stage.star * stage.starExp
                asks(C_2_S_HORSE_SINGLE_INFO, u32(stage.blood))
                sendForce()
                if stage.nextID == 0 then break end
                asks(C_2_S_HORSE_LEVEL_UP, u32(horse.id))
                same(horse.id, stage.nextID, "the next stage")
            end
            asks(C_2_S_HORSE_INSPIRE, u32(row.blood))
        end))");
}

TEST_F(TableContents, EachShipCanBeBuiltAndRepaired) {
    peer.run(R"(
        for _, material in ipairs(tableOf("Material")) do grant(Material, material.ident, 1e6) end
        player.ships = {}
        each(tableOf("Ship"), function(row)
            asks(C_2_S_SHIP_MANUFACTURE, u32(row.ident), u32(row.ident % 2 + 1))
            local ship = assert(rowOf(player.ships, row.ident, 1), "it cannot be built")
            ship[2] = 10
            asks(C_2_S_SHIP_REPAIR, u32(row.ident))
            same(ship[2], 2000, "its durability")
            asks(C_2_S_SHIP_FORMATION_LOAD_INFO)
            asks(C_2_S_SHIP_FORMATION_CHOOSE_SHIP, u8(1), u32(row.ident))
        end))");
}

TEST_F(TableContents, EachBeautyCanReachTheHighestLevelOfLove) {
    peer.run(R"(
        local women = {}
        player.harem.wife = 0
        for _, row in ipairs(tableOf("Women_1_3_7_0")) do
            player.harem.found = { row.ident }
            if #childrenOf(row, "Event") > 0 then asks(C_2_S_BOSOM_FRIEND_NPC_REWARD, u32(row.ident)) end
            if row.effectValue then women[#women + 1] = row end
        end
        each(women, function(row)
            local function woman() return rowOf(player.friends, row.ident, "id") or rowOf(player.harem.known, row.ident, "id") end
            asks(C_2_S_BOSOM_FRIEND_TALK, u32(row.ident), i32(0), u32(1))
            for level = 1, 120 do
                grant(32, 1, 1000)
                asks(C_2_S_BOSOM_FRIEND_TALK, u32(row.ident), i32(1), u32(1000))
            end
            same(woman().level, 120, "her love")
            woman().happiness = 120
            for _, mode in ipairs { rowOf(player.friends, row.ident, "id") and 2 or 1, 1, 2 } do asks(C_2_S_BOSOM_FRIEND_FAMOUS_DEAL_WITH,
                u32(row.ident), i32(mode)) end
            asks(C_2_S_BOSOM_FRIEND_FAMOUS_DEAL_WITH, u32(row.ident), i32(1))
            sendForce()
        end))");
}

TEST_F(TableContents, EtchingsOfEachKindCanBeCombinedUpToTheLastLevel) {
    peer.run(R"(
        each(tableOf("Etcheds"), function(kind)
            local type = u32(kind.type)
            player.etchings[tostring(kind.type)] = {}
            for level = 1, 17 do grant(kind.type, level, 2) end
            asks(C_2_S_ETCHED_HOUSE_AUTO_UPGRADE, u32(1))
            same(owned(kind.type, 18), 1, "the number of the last level")
            asks(C_2_S_ETCHED_HOUSE_STAMP_UPGRADE, u32(0), type, u32(18))
            same(owned(kind.type, 118), 1, "the number of fine ones")
            for level = 18, 9, -1 do asks(C_2_S_ETCHED_HOUSE_STAMP_DEGRADE, type, u32(100 + level)) end
            same(owned(kind.type, 108), 2, "what the last split brings")
            grant(kind.type, 18, 1)
            for level = 18, 2, -1 do asks(C_2_S_ETCHED_HOUSE_DECOMPOSE, type, u32(level)) end
        end))");
}

TEST_F(TableContents, SoulsAndTechnologiesCanGainLevels) {
    peer.run(R"(
        player.beasts = { 0, 0, 0, 0, 0 }
        for _ = 1, 10 do
            asks(C_2_S_GENERAL_SOUL_EQUIP_INFO)
            asks(C_2_S_GENERAL_SOUL_LEVELUP, u32(25000))
        end
        same(soulLevels(), 150, "the sum of the souls")
        player.technologies, player.seaTechs = { 6, 6, 6, 6 }, { 6, 6, 6, 6, 6, 6 }
        each(tableOf("Tech"), function(row)
            if row.ident <= 4 then asks(C_2_S_TECHNOLOGY_INTERSIFY, u16(row.ident)) end
            if row.ident >= 26 then asks(C_2_S_SHIP_TECH_LEVELUP, u16(row.ident)) end
        end)
        same(table.concat(player.technologies) .. table.concat(player.seaTechs), ("7"):rep(10), "the levels of the technologies"))");
}

TEST_F(TableContents, BuildingsCanBeRaisedByOneLevel) {
    peer.run(R"(
        each(player.buildings, function(one)
            player.builders = { 0 }
            if one.type == 27 or one.type == 20 or one.type == 22 or one.type == 29 then return end
            local level = one.level
            asks(C_2_S_CITY_LVLUP, u32(one.type))
            same(one.level, level + 1, "building " .. one.type)
        end))");
}

TEST_F(TableContents, AllItemsExceptEquipmentCanBeOpenedOrSold) {
    peer.run(R"(
        each(tableOf("Items"), function(row)
            if row.type <= 7 then return end
            giveItem(row.ident)
            local one = player.items[#player.items]
            local id = u32(one.uniqueId)
            asks(C_2_S_LOAD_SINGLE_EQUIPMENT_INFO, id)
            if #childrenOf(row, "Reward") > 0 then
                asks(C_2_S_USE_CHEST, id)
                return assert(not findItem(one.uniqueId), "it cannot be opened")
            end
            if row.type <= 10 then
                asks(C_2_S_EQUIP_GF_ITEM, u8(0), u8(0), id)
                asks(C_2_S_UNEQUIP_GF_ITEM, u8(0))
            end
            asks(C_2_S_SALE_EQUIPMENT_FROM_WAREHOUSE, id)
            assert(not findItem(one.uniqueId), "it cannot be sold")
        end))");
}

// When the player strengthens a piece of equipment, the server must take the price that the screen shows, and make the
// piece as strong as the screen says.
TEST(Strengthening, TheServerTakesThePriceThatTheGameCalculates) {
    Stage stage;
    stage.server(R"(
        player = { link = 1 }
        enter("veteran")
        function strengthened(itemId, level)
            player.silver = 1e9
            local one = newItem(itemId, { level = level, tried = true })
            received(1, u32(C_2_S_EQUIPMENT_ACTION) .. u32(one.uniqueId) .. u8(1) .. u8(0) .. u32(1))
            dropItem(one.uniqueId)
            local first, second = effectsOf(one)
            return 1e9 - player.silver .. " for +" .. first .. " and +" .. second
        end)");
    for (const CCXMLData& item : CCDataTools::getXMLRootData(XML_NAME::Items).children("Item")) {
        const int id = item.number("ident");
        for (int level = 1; item.number("type") <= 7 && level < 200; level += 9) {
            ItemStore::Details after;
            ItemStore::setLevel(after, id, level + 1);
            std::ostringstream shown;
            shown << int(CCDataTools::getStrengtheningCost(item, level)) << " for +" << after.mainValue << " and +"
                  << after.subValue;
            EXPECT_EQ(stage.atServer("strengthened(" + std::to_string(id) + "," + std::to_string(level) + ")"),
                      shown.str())
                << item.text("name") << " of level " << level;
        }
    }
}

}  // namespace
