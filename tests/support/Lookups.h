// Tables of cases for look-ups in the sample world.
#pragma once
#include <gtest/gtest.h>

#include "app/GlobelValue.h"
#include "config/CCXMLData.h"
#include "net/messages/city.h"
#include "support/Stage.h"

class Lookups : public testing::Test {
protected:
    struct Case {
        std::string answer, expected;
    };
    void check(std::initializer_list<Case> cases) {
        for (const Case& one : cases) EXPECT_EQ(one.answer, one.expected) << "case " << &one - cases.begin();
    }
    // Lists at a glance: "1 2 3".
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

    // The main building, on which many amounts depend.
    void SetUp() override { GlobelValue::buildings[0] = BuildingInfo(); }
    void TearDown() override { GlobelValue::buildings[0].reset(); }
    void grow(int level) { GlobelValue::buildings[0]->level = uint16_t(level); }

private:
    Stage m_stage;
};
