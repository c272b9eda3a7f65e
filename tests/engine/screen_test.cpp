/*
 * Checks what can be read from the running scene as text: a tree with one JSON object per line, a
 * search by text or class, and a short summary. Each test fills the scene of a `Stage` and asks
 * `Screen` at once, without a frame in between. Position, visibility and drawing order of the
 * nodes decide the results.
 */
#include "engine/Screen.h"

#include <gtest/gtest.h>
#include <json/reader.h>

#include <sstream>

#include "engine/CCLabel.h"
#include "support/Stage.h"

namespace {

struct Panel : CCNode {};

// Reads one JSON value from each line. A line that cannot be parsed fails the test but still gets
// an entry, so the indices stay right.
std::vector<Json::Value> lines(const std::string& tree) {
    std::vector<Json::Value> all;
    std::istringstream in(tree);
    for (std::string line; std::getline(in, line);) {
        all.emplace_back();
        std::string errors;
        std::istringstream one(line);
        EXPECT_TRUE(Json::parseFromStream(Json::CharReaderBuilder(), one, &all.back(), &errors)) << line << errors;
    }
    return all;
}

TEST(Screen, TheTreeListsEachNodeWithItsPositionAndText) {
    Stage stage({1600, 720});
    auto* panel = make<Panel>();
    panel->setContentSize({100, 50});
    panel->setScale(2, 1.5f);
    panel->setPosition(200, 150);
    panel->setVisible(false);
    auto* label = make<CCLabel>("say \"战\"\n", 20.f);
    label->setColor({255, 204, 0});
    label->setPosition(50, 20);
    panel->addChild(label, -1, 7);
    stage.scene()->addChild(panel, 50);

    // Pixels are divided by this scale. The label's x is (200 + 50 * 2) / 2 = 150, its y is (150 +
    // 20 * 1.5) / 1.5 = 120.
    const std::vector<Json::Value> all = lines(Screen::tree({2, 1.5f}));
    ASSERT_EQ(all.size(), 3u);
    // The label has the z-order -1, so it is drawn before its panel.
    const Json::Value &first = all[1], &second = all[2];
    EXPECT_EQ(first["class"], "CCLabel");
    EXPECT_EQ(first["text"], "say \"战\"\n");
    EXPECT_EQ(first["depth"], 2);
    EXPECT_EQ(first["x"], 150.0);
    EXPECT_EQ(first["y"], 120.0);
    EXPECT_EQ(first["colour"], "#ffcc00");
    EXPECT_EQ(first["tag"], 7);
    // The label itself is visible, but its panel is hidden.
    EXPECT_EQ(first["visible"], false);
    EXPECT_EQ(second["class"], "Panel");
    EXPECT_EQ(second["w"], 100.0);
    EXPECT_EQ(second["h"], 50.0);
    EXPECT_EQ(second["z"], 50);
}

TEST(Screen, FindTextReturnsTheTopmostVisibleNode) {
    Stage stage;
    const auto add = [&](CCPoint at, bool visible) {
        auto* label = make<CCLabel>("OK", 20.f);
        label->setPosition(at);
        label->setVisible(visible);
        stage.scene()->addChild(label);
        return label;
    };
    add({100, 100}, true);
    // Added after the first label, so it is drawn above it. The next two are newer still, but one
    // is hidden and the other lies outside, so neither may be found.
    CCNode* above = add({200, 100}, true);
    add({300, 100}, false);
    add({-1000, 100}, true);  // outside of the screen
    EXPECT_EQ(Screen::findText("OK").node, above);
    EXPECT_EQ(Screen::find("CCLabel").node, above);
    EXPECT_EQ(Screen::find("Cancel").node, nullptr);
}

TEST(Screen, TheSummaryListsTextsOutsideTheScreenOnALineOfTheirOwn) {
    Stage stage;
    const auto write = [&](const std::string& text, CCPoint at) {
        auto* label = make<CCLabel>(text, 20.f);
        label->setPosition(at);
        stage.scene()->addChild(label);
    };
    write("*7", {100, 20});
    write("*8", {100, -20});
    EXPECT_EQ(Screen::summary(),
              "\n  shown: CCScene CCLabel CCLabel\n  texts: \"*7\"\n  texts outside the screen: \"*8\"");
    // With this long text, the summary changes its heading and begins with the newest label.
    write(std::string(500, 'a'), {100, 100});
    EXPECT_NE(Screen::summary().find("texts, only the topmost: \"aaa"), std::string::npos);
}

}  // namespace
