/*
 * Runs the real packer as a separate program on small folders of sources and content, then checks
 * its exit status and the package it leaves. The fixture points the engine's Files at a package in
 * a temporary folder, so a test can read results the way the game does. A typical test writes its
 * input, calls pack, and looks at files, sizes, times or pixels. Tests that only care whether the
 * input is accepted use the option "--check", for which no package folder is passed.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/CCSprite.h"
#include "engine/Files.h"
#include "support/Stage.h"

namespace {

struct Packer : testing::Test {
    const Stage stage;
    const std::string root = testing::TempDir() + "packer/";
    // Initialised before the body of the constructor changes the setting, so it holds the earlier
    // package, which the destructor restores for later tests.
    const std::string package = Files::package();

    Packer() {
        // Files of an earlier test would otherwise count as input or as a finished package.
        std::filesystem::remove_all(root);
        Files::setPackage(root + "package/");
    }
    ~Packer() override { Files::setPackage(package); }

    // Replaces the whole text if the file exists. The stream is a temporary and closes at the end
    // of the statement, so a packer that starts next finds the complete text.
    void write(const std::string& file, const std::string& text) const {
        std::filesystem::create_directories(std::filesystem::path(root + file).parent_path());
        std::ofstream(root + file) << text;
    }
    // Returns the raw status of `std::system`: 0 means success, but other values need WEXITSTATUS
    // to give the exit code. Only the normal output is dropped, so error messages can still be
    // captured.
    int pack(const std::string& option = "") const {
        const std::string folders = root + "content " + root + "src " + (option.empty() ? root + "package" : "");
        return std::system((PACKER " " + option + ' ' + folders + " >/dev/null").c_str());
    }
    // The packer first writes to a file that ends in ".part". Here this is a device that is always full. The packer
    // deletes the link to it, so the next run has room again.
    void fillDiskFor(const std::string& file) const {
        // The folder may not exist yet, because a test can call this before its first run of the
        // packer.
        std::filesystem::create_directories(root + "package/assets");
        std::filesystem::create_symlink("/dev/full", root + "package/assets/" + file + ".part");
    }
    auto timeOf(const std::string& file) const {
        return std::filesystem::last_write_time(root + "package/assets/" + file);
    }
};

TEST_F(Packer, PicturesNamedInSourcesAndTablesArePacked) {
    write("src/a.cpp", R"(
        addTextBtn(menu, {3, "x15", "", {0, 0}});  // not packed, because it is in a comment: "UI/spoken.png"
        addAnimation("Image/ZZ146.plist", "ZZ146_00", 12);
        addSprite(this, "UI/plate.png", {0, 0});)");
    write("content/StaticData/Things.xml", R"(<Things><Thing icon="Thing/a.png" file="b7"/></Things>)");
    // The first line gives its size to every picture in UI. In the second, {Thing@file} stands for
    // the attribute of the table, so b7 leads to Image/Big/b7.png. The third describes a picture
    // that only a comment in the source mentions.
    write("content/art/a.txt", "UI/*  120x30 plate\nImage/Big/{Thing@file}.png 60x60 item\nx15_2.png 50x20 button\n");
    ASSERT_EQ(pack(), 0);
    for (const char* picture : {"UI/plate.png", "Image/Thing/a.png", "Image/Big/b7.png"})
        EXPECT_TRUE(CCSprite::fromFile(picture)) << picture;
    EXPECT_FALSE(Files::inPackage("UI/spoken.png"));
    EXPECT_EQ(CCSprite::fromFile("UI/plate.png")->getContentSize(), (CCSize{120, 30}));

    SpriteFrameCache& frames = SpriteFrameCache::shared();
    ASSERT_TRUE(frames.addSheet("Image/ZZ146.plist"));
    // The animation asks for 12 pictures, so number 12 must exist and number 13 must not.
    EXPECT_TRUE(frames.find("ZZ146_0012.png"));
    EXPECT_FALSE(frames.find("ZZ146_0013.png"));
    EXPECT_FALSE(frames.find("x15_2.png"));
    // The cache is shared by the whole program, so the sheet must not stay for other tests.
    frames.removeSheet("Image/ZZ146.plist");
}

TEST_F(Packer, ALoginPictureIsInItsSheetEvenIfThePathsAreRelative) {
    write("src/ui/a.cpp", R"("d1.png")");
    write("content/art/a.txt", "d1.png 20x20 star\n");
    // Changes the folder first, so that all three arguments can be relative. The method `pack`
    // passes full paths.
    ASSERT_EQ(std::system(("cd " + root + " && " PACKER " content src package >/dev/null").c_str()), 0);
    EXPECT_NE(Files::read("UI/b.plist").value().find("d1.png"), std::string::npos);
}

TEST_F(Packer, OnlyChangedPicturesAreDrawnAgain) {
    write("src/a.cpp", R"("UI/a.png" "UI/b.png" "UI/c.png")");
    write("content/art/a.txt", "UI/* 20x20 plate\n");
    ASSERT_EQ(pack(), 0);
    const auto a = timeOf("UI/a.png"), b = timeOf("UI/b.png");
    write("src/a.cpp", R"("UI/a.png" "UI/b.png")");
    // Both lines match UI/b.png, and its own line changes the size from 20x20 to 30x30. UI/a.png
    // keeps its description, so its file must keep its time. UI/c.png is no longer named in the
    // source and must leave the package.
    write("content/art/a.txt", "UI/* 20x20 plate\nUI/b.png 30x30 slot\n");
    ASSERT_EQ(pack(), 0);
    EXPECT_EQ(timeOf("UI/a.png"), a);
    EXPECT_NE(timeOf("UI/b.png"), b);
    EXPECT_FALSE(Files::inPackage("UI/c.png"));
}

TEST_F(Packer, AFileThatDoesNotFitOnTheDiskIsReported) {
    write("content/files/a.txt", "some text");
    fillDiskFor("a.txt");
    testing::internal::CaptureStderr();
    EXPECT_EQ(WEXITSTATUS(pack()), 1);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("a.txt cannot be written"), std::string::npos);
}

// In the second run a.txt is written before b.txt fails. The third run gets the a.txt of the first
// run again, so a packer that compared it only with what it knew from that run would leave "new"
// in the package.
TEST_F(Packer, AfterAFailureTheNextRunKeepsNoOutdatedFile) {
    const auto change = [&](const std::string& a, const std::string& b) {
        write("content/files/a.txt", a);
        write("content/files/b.txt", b);
    };
    change("old", "old");
    ASSERT_EQ(pack(), 0);
    change("new", "new");
    fillDiskFor("b.txt");
    ASSERT_NE(pack(), 0);  // has written a.txt
    change("old", "new");
    ASSERT_EQ(pack(), 0);
    EXPECT_EQ(Files::read("a.txt"), "old");
    EXPECT_EQ(Files::read("b.txt"), "new");
}

TEST_F(Packer, ADrawingCanBeLimitedToAPartOfItsPicture) {
    write("src/a.cpp", R"("UI/a.png")");
    // Returns one mark for each pixel, row by row. A pixel has four bytes with alpha last, so the
    // loop reads bytes 3, 7, 11 and so on.
    const auto drawnWithin = [&](const std::string& part) {
        write("content/art/a.txt", "UI/a.png 4x3 solid within " + part + "\n");
        EXPECT_EQ(pack(), 0);
        const Picture picture = Picture::decode(Files::read("UI/a.png").value()).value();
        std::string marks;
        for (size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4) marks += picture.pixels[alpha] ? '#' : '.';
        return marks;
    };
    EXPECT_EQ(drawnWithin("2x1+1+0"), ".##.........");
    // Two pixels wide and one high, at column 2 of row 1. In rows of four, these are the marks 1 *
    // 4 + 2 = 6 and 7.
    EXPECT_EQ(drawnWithin("2x1+2+1"), "......##....");
}

TEST_F(Packer, APartOfAPictureWithoutAPositionIsAnError) {
    write("src/a.cpp", R"("UI/a.png")");
    // A size without a position, a missing size and a word in its place must all be refused.
    for (const char* part : {"within 22x22", "lit 22x22", "within", "within plate"}) {
        write("content/art/a.txt", std::string("UI/a.png 56x22 plate ") + part + "\n");
        EXPECT_NE(pack("--check"), 0) << part;
    }
}

TEST_F(Packer, AStripOfAPictureCanBeBrighter) {
    write("src/a.cpp", R"("UI/a.png")");
    for (const int top : {10, 30}) {
        write("content/art/a.txt", "UI/a.png 40x50 plate black lit 30x10+5+" + std::to_string(top) + "\n");
        ASSERT_EQ(pack(), 0);
        const Picture picture = Picture::decode(Files::read("UI/a.png").value()).value();
        // The strip covers 10 rows from `top`: 10 to 19 contains row 15, and 30 to 39 contains row
        // 35. Only the row inside it may be bright. Column 20 lies within the strip, which spans
        // columns 5 to 34.
        for (const int y : {15, 35}) EXPECT_EQ(picture.pixels[size_t(y * 40 + 20) * 4] > 128, y == top + 5) << y;
    }
}

TEST_F(Packer, ATextKeyWithoutATextIsAnError) {
    // The second key has a placeholder for a number. A text such as area.line1 is enough to
    // satisfy it.
    write("src/a.cpp", R"(game_str("area.title") game_str("area.line%d"))");
    write("content/texts/area.txt", "area.title: Area\n");
    EXPECT_NE(pack("--check"), 0);
    write("content/texts/area.txt", "area.title: Area\narea.line1: One\n");
    EXPECT_EQ(pack("--check"), 0);
}

TEST_F(Packer, FilesOfAnOpenEditorAreNotRead) {
    write("src/a.cpp", R"(game_str("area.title"))");
    write("content/texts/area.txt", "area.title: Area\n");
    // If one of these files were read, its title would be a second definition and its last line
    // would be broken.
    for (const char* file : {".area.txt.swp", "#area.txt#", "area.txt~"})
        write(std::string("content/texts/") + file, "area.title: Old\nhalf a line");
    EXPECT_EQ(pack("--check"), 0);
}

TEST_F(Packer, AMisspeltAttributeIsAnError) {
    write("content/StaticData/Things.xml", R"(<Things><Thing costType="1"/></Things>)");
    // None of these may be reported, not even a name that is put together while the game runs or a
    // call that reads no attribute.
    write("src/a.cpp", R"(row.number("costType"); row.text("cost" + kind); row.text("TextValue"); name.find("x");)");
    EXPECT_EQ(pack("--check"), 0);
    for (const char* read :
         {R"(row.number("costTpye"))", R"(row.text("costTpye", "-"))", R"(row.decimal("CostType"))"}) {
        write("src/a.cpp", read);
        EXPECT_NE(pack("--check"), 0) << read;
    }
}

TEST_F(Packer, ATextOrPictureThatIsDefinedTwiceIsAnError) {
    write("content/texts/area.txt", "area.title: Area\n");
    write("content/StaticData/Types.xml", "<Types><A><Type ident=\"1\"/></A><B/></Types>");
    EXPECT_EQ(pack("--check"), 0);
    write("content/texts/other.txt", "area.title: Land\n");
    EXPECT_NE(pack("--check"), 0);
    // Removes the duplicate text, so that only the table can cause the next error. There, A
    // appears twice with B in between.
    write("content/texts/other.txt", "");
    write("content/StaticData/Types.xml", "<Types><A/><B/><A><Type ident=\"1\"/></A></Types>");
    EXPECT_NE(pack("--check"), 0);
    // Clears the table in the same way before the pictures are tested.
    write("content/StaticData/Types.xml", "<Types/>");
    write("content/art/a.txt", "d1.png 20x20 star\n");
    EXPECT_EQ(pack("--check"), 0);
    write("content/art/b.txt", "d1.png 30x30 star\n");
    EXPECT_NE(pack("--check"), 0);
}

}  // namespace
