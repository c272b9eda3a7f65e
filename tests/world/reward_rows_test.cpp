// Tests that the server and the game read the same reward from a row of a table. Some rewards are multiplied by the
// player's level, which is 30 for the sample player "newcomer".
#include <regex>

#include "config/CCDataTools.h"
#include "config/game_str.h"
#include "state/presentation.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

struct TableRewards : PlayerTest {};

TEST_F(TableRewards, TheServerAndTheGameReadTheSameAmountFromATable) {
    const std::pair<std::string, int64_t> cases[] = {
        {"costType='1' value='500' multiplyLv='0'", 500},
        {"costType='1' value='500' multiplyLv='1'", 500 * 30},
        {"costType='1' value='5' multiplyLv='3'", 15},
        {"costType='3' value='2.5' multiplyLv='1'", 75},
        {"costType='6' value='16'", 1},
        {"costType='6' value='16' num='5'", 5},
        {"costType='34' value='20' num='5' multiplyLv='1'", 5 * 30},
    };
    for (const auto& [row, amount] : cases) {
        setTable(XML_NAME::Famous, "<Table><Reward " + row + "/></Table>");
        const CCXMLData reward = CCDataTools::getXMLRootData(XML_NAME::Famous).child("Reward");
        EXPECT_EQ(Reward::of(reward).count, amount) << row;
        const std::string number = std::regex_replace(row, std::regex("'(\\S+)'"), "$1,");
        EXPECT_EQ(stage.atServer("goods({ element = 'Reward', " + number + " })[1].count"), to_str(amount)) << row;
    }
}

}  // namespace
