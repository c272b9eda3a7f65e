// A base class for tests that look something up in the sample world's tables. `check` compares the results with the
// expected texts:
//
//     check({{getSkillCardInfoById(2).text("skillId"), "2"}, {all(getPlunderSkillItems()), "1 2 3"}});
#pragma once
#include <gtest/gtest.h>

#include "config/CCXMLData.h"
#include "net/messages/city.h"
#include "state/GlobelValue.h"
#include "support/Stage.h"

class Lookups : public testing::Test {
protected:
    struct Case {
        std::string answer, expected;
    };
    void check(std::initializer_list<Case> cases) {
        for (const Case& one : cases) EXPECT_EQ(one.answer, one.expected) << "case " << &one - cases.begin();
    }
    // `all` joins a list into one text, like "1 2 3".
    static std::string all(const std::vector<std::string>& texts) {
        std::string line;
        for (const std::string& text : texts) line += (line.empty() ? "" : " ") + text;
        return line;
    }
    static std::string all(const std::vector<int>& numbers) {
        std::vector<std::string> texts;
        for (const int number : numbers) texts.push_back(std::to_string(number));
        return all(texts);
    }
    static std::string all(const std::vector<CCXMLData>& nodes, const char* attribute = "ident") {
        std::vector<std::string> texts;
        for (const CCXMLData& node : nodes) texts.push_back(node.text(attribute));
        return all(texts);
    }

    // Creates the main building, because some results depend on its level. `grow` sets that level.
    void SetUp() override { GlobelValue::buildings[0] = BuildingInfo(); }
    void TearDown() override { GlobelValue::buildings[0].reset(); }
    void grow(int level) { GlobelValue::buildings[0]->level = uint16_t(level); }

private:
    Stage m_stage;
};
