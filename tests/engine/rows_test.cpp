#include "engine/Rows.h"

#include <gtest/gtest.h>

TEST(FoldedTable, TheRange2To4StandsForThreeRows) {
    const std::pair<const char*, const char*> cases[] = {
        {"<a n=\"{2-4}\" b=\"{10n-5}\" c=\"{n}0\"/>",
         "<a n=\"2\" b=\"15\" c=\"20\"/>\n<a n=\"3\" b=\"25\" c=\"30\"/>\n<a n=\"4\" b=\"35\" c=\"40\"/>"},
        {"<a b=\"{3n+1|0-3}\" c=\"{n|7-7}\"/>", "<a b=\"1|4|7|10\" c=\"7\"/>"},
        // Without a range like {2-4} in its line, {n} stays as it is. In a file like lv_{1-250}.xml, it stands for the
        // number in the file's name.
        {"<a text=\"{1} of {2%}\" floor=\"{n}\"/>", "<a text=\"{1} of {2%}\" floor=\"{n}\"/>"},
    };
    for (const auto& [folded, rows] : cases) EXPECT_EQ(unfolded(folded), std::string(rows) + '\n');
}
