/*
 * Reads a table entry, a type, a text and two pictures through the engine while a Stage exists,
 * and compares them with fixed values.
 */
#include <gtest/gtest.h>

#include "config/CCDataTools.h"
#include "engine/CCSprite.h"
#include "engine/Files.h"
#include "support/Stage.h"

namespace {

TEST(Package, AnItemAndItsPictureCanBeReadFromThePackage) {
    const Stage stage;
    const CCXMLData sword = CCDataTools::getEntry(XML_NAME::Items, "Item", 1);
    EXPECT_EQ(sword.text("name"), "Bronze sword");
    EXPECT_TRUE(CCSprite::fromFile("Image/" + sword.text("icon")));
    EXPECT_EQ(CCDataTools::getType("ItemQuality", 5).text("color"), "0xff9900");
    EXPECT_EQ(CCDataTools::getGameString("comfirm"), "OK");
}

TEST(Package, APictureHasTheSizeFromTheArtList) {
    const Stage stage;
    const CCSprite* button = CCSprite::fromFrame("c48_1.png");
    // Stops the test if the frame is missing, because the next line uses the pointer.
    ASSERT_TRUE(button);
    EXPECT_EQ(button->getContentSize(), (CCSize{110, 42}));
}

}  // namespace
