/*
 * Follows a configuration table from its number to its file name, from the encrypted file to XML
 * text, and from there to a parsed `Table` whose rows are read through `CCXMLData` nodes. The
 * parser and node tests feed strings to `parse` and use no files. The tests of the `Tables`
 * fixture write encrypted files to a temporary folder and look them up through `CCDataTools`,
 * which covers caching, logging, downloaded copies and threads. The storage folder and the
 * `GlobelValue` flags are shared by the whole process, so a test that changes them resets them at
 * its end.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <thread>

#include "app/CCGameSysTools.h"
#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "config/Table.h"
#include "config/TableParser.h"
#include "engine/Files.h"
#include "state/GlobelValue.h"
#include "support/Device.h"

namespace {
// The game keeps the tables that it has read, so each test writes different ones: those of high tower floors.
constexpr XML_NAME floor243 = XML_NAME(327), floor245 = XML_NAME(329), floor246 = XML_NAME(330),
                   floor247 = XML_NAME(331), floor248 = XML_NAME(332), floor249 = XML_NAME(333),
                   floor242 = XML_NAME(326), floor238 = XML_NAME(322), floor239 = XML_NAME(323),
                   floor240 = XML_NAME(324), floor241 = XML_NAME(325);
// Gives each test an empty package folder of its own. `write` and the game's own reads both start
// from that folder, so it must be set before either is used.
class Tables : public testing::Test {
protected:
    void SetUp() override {
        // mkdtemp replaces the six X in place, so the name must be a writable array and not a
        // pointer to a literal.
        char name[] = "/tmp/tables.XXXXXX";
        // The slash is needed because paths are made by plain concatenation, as in m_folder +
        // "assets/".
        m_folder = std::string(mkdtemp(name)) + "/";
        Files::setPackage(m_folder);
    }
    void TearDown() override {
        // The package path is reset first, so that it never points to a folder that is already
        // deleted.
        Files::setPackage("");
        std::filesystem::remove_all(m_folder);
    }
    // Stores a table as the package would hold it: encrypted and below assets/. A failed
    // ASSERT_TRUE leaves only this function, so the calling test is marked as failed but goes on.
    void write(XML_NAME table, const std::string& xml) {
        const std::string path = m_folder + "assets/" + getXmlFileName(table);
        // Existing folders are no error here, so a test can write the same table twice.
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        ASSERT_TRUE(Files::write(path, CCGameSysTools::AES_CBC_ENCRYPY(xml)));
    }
    std::string m_folder;
};

// Returns the root of the parsed text, or an empty node if the text is refused. The reason goes to
// `problem`, which becomes empty on success.
CCXMLData parse(const std::string& xml, std::string* problem = nullptr) {
    const char* fault = nullptr;
    // The nodes are built from a bare pointer to the table, so the tables must outlive this call.
    // When the vector grows it moves only the unique_ptrs, so nodes returned earlier stay valid.
    static std::vector<std::unique_ptr<Table>> kept;
    // A refused text adds a null entry, so back() below tells the result of this very call and not
    // of an earlier one.
    kept.push_back(parseTable(xml, fault));
    if (problem) *problem = fault ? fault : "";
    return kept.back() ? CCXMLData(kept.back().get(), 0) : CCXMLData();
}

// The tower floors are numbered in one run: floor n has the number n + 84, so floor 1 is 85 and
// floor 250 is 334. The constants at the top follow the same rule, for example 327 for floor 243.
TEST(TableNames, TableNumbersLeadToTheirFiles) {
    const struct {
        int table;
        const char *path, *name;
    } cases[] = {
        {0, "Xml/Xml_zh_CN/CastleText.xml", "CastleText"},
        {5, "StaticData/StaticData_zh_CN/Items.xml", "Items"},
        {9, "", ""},
        {18, "Map/Map_zh_CN/War/fancheng1.xml", "fancheng1"},
        {24, "StaticData/StaticData_zh_CN/Women_1_3_7_0.xml", "Women_1_3_7_0"},
        {85, "Map/Map_zh_CN/Tower/lv_1.xml", "lv_1"},
        {334, "Map/Map_zh_CN/Tower/lv_250.xml", "lv_250"},
        {522, "Map/Map_zh_CN/Elite/bingshuangxueyu.xml", "bingshuangxueyu"},
        {567, "StaticData/StaticData_zh_CN/WorldBossAchieveReward.xml", "WorldBossAchieveReward"},
        {int(XML_NAME::End), "", ""},
        {-1, "", ""},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(getXmlFileName(XML_NAME(one.table)), one.path);
        // The name is the path without its folders and its extension, and is empty where the path
        // is empty.
        EXPECT_EQ(CCDataTools::getXmlName(XML_NAME(one.table)), one.name);
    }
    // Number 9 is the only gap below End. A new table without a path would fail here, and the
    // message gives its number.
    for (int table = 0; table < int(XML_NAME::End); ++table)
        EXPECT_EQ(getXmlFileName(XML_NAME(table)).empty(), table == 9) << table;
}

TEST(TableParser, KeepsTheTextAndTheAttributesOfAnElement) {
    // The byte order mark, the declaration and the comment before the root must be skipped, even
    // though the comment holds angle brackets.
    const CCXMLData root = parse(
        "\xef\xbb\xbf<?xml version=\"1.0\"?><!-- < > -->\n<A x='1'  y = \"a&lt;&#65;&#x4e2d;\n&quot;\">he\tl\nlo "
        "<B z=''/><C><B/></C><B z='2'><![CDATA[<i>]]></B >&amp;</A>\n");
    EXPECT_EQ(root.name(), "A");
    EXPECT_EQ(root.number("x"), 1);
    // A line break inside an attribute becomes a space, while character references are decoded:
    // &#65; gives A and &#x4e2d; gives one Chinese character.
    EXPECT_EQ(root.text("y"), "a<A\u4e2d \"");
    // In the text of an element, tabs and line breaks are dropped but spaces stay. The pieces
    // before and after the children are joined, "hello " and "&", without the text of the
    // children.
    EXPECT_EQ(root.text("TextValue"), "hello &");
    // Only direct children count: B, C and B. The B inside C is not among them.
    EXPECT_EQ(root.children().size(), 3u);
    const auto list = root.children("B");
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0].text("TextValue"), "");
    // CDATA is taken literally, so <i> does not start an element.
    EXPECT_EQ(list[1].text("TextValue"), "<i>");
    EXPECT_EQ(root.child("C").child("B").parent().name(), "C");
    EXPECT_EQ(root.child("C").child("B").parent().parent(), root);
    EXPECT_FALSE(root.parent());
}

TEST(TableParser, ADamagedTableIsRefusedWithTheReason) {
    const struct {
        // A std::string instead of a pointer, because one case has a zero byte in the middle. Its
        // length is given as 8: three characters, the zero and four more.
        std::string xml;
        const char* fault;
    } cases[] = {
        {"", "is cut short"},
        {"<A><B/>", "is cut short"},
        {"<A><B x='1", "is cut short"},
        {"<A><!-- ", "is cut short"},
        {"<A></B>", "is not well-formed"},
        {"<A x=1/>", "is not well-formed"},
        {"<A x='<'/>", "is not well-formed"},
        {"<A>&nothing;</A>", "is not well-formed"},
        {"<A x='&#0;'/>", "is not well-formed"},
        {std::string("<A>\0</A>", 8), "is not well-formed"},
        {"garbage", "is not well-formed"},
        {"<A/><B/>", "has more than one root"},
        {"<1><2><3><4><5><6><7><8><9><10><11/></10></9></8></7></6></5></4></3></2></1>", "nests too deeply"},
    };
    for (const auto& one : cases) {
        std::string fault;
        EXPECT_FALSE(parse(one.xml, &fault)) << one.xml;
        EXPECT_EQ(fault, one.fault) << one.xml;
    }
    // Ten levels are the limit. The same text with an eleventh level is the last case above.
    EXPECT_TRUE(parse("<1><2><3><4><5><6><7><8><9><10/></9></8></7></6></5></4></3></2></1>"));
}

// A number is read from optional spaces, one sign and the digits after it, and ends at the first
// other character. So " +12x" gives 12, and "-3.75" gives -3 as an integer.
TEST(CCXMLData, LettersAfterANumberAreIgnored) {
    const CCXMLData node = parse("<A a=' +12x' b='-3.75' c='x' d='99999999999' e='-99999999999' f='2.5e1' g='+-1'/>");
    EXPECT_EQ(node.number("a"), 12);
    EXPECT_EQ(node.number("b"), -3);
    EXPECT_EQ(node.number("c", -1), 0);
    // The default is not used for a missing attribute of an existing element, which reads as 0. It
    // applies only if the element itself is missing.
    EXPECT_EQ(node.number("missing", -1), 0);
    // A number beyond the range of int stops at the nearest limit instead of wrapping round.
    EXPECT_EQ(node.number("d"), INT32_MAX);
    EXPECT_EQ(node.number("e"), INT32_MIN);
    // The second sign already ends the number, so no digits are left.
    EXPECT_EQ(node.number("g"), 0);
    EXPECT_DOUBLE_EQ(node.decimal("b"), -3.75);
    EXPECT_DOUBLE_EQ(node.decimal("f"), 25);
}

TEST(CCXMLData, AMissingElementHasEmptyTextsAndDefaultNumbers) {
    // A search in an empty node gives another empty node, so look-ups can be chained without a
    // check after each step.
    const CCXMLData none = parse("<A/>").child("B").child("C", "ident", 1);
    EXPECT_FALSE(none);
    EXPECT_EQ(none.text("name"), "");
    EXPECT_EQ(none.text("name", "error"), "error");
    EXPECT_EQ(none.number("level", -1), -1);
    EXPECT_EQ(none.decimal("rate", 0.5), 0.5);
    EXPECT_TRUE(none.children().empty());
    EXPECT_FALSE(none.parent());
    // There is nothing to change here. The call only has to return without harm.
    none.overwrite("name", "x");
}

// A small group of rows is searched one by one, and a large one is sorted first. Both ways must find the same rows.
TEST(CCXMLData, FindsRowsByAnAttributeInSmallAndLargeTables) {
    for (const int rows : {10, 5000}) {
        std::string xml = "<A>";
        for (int i = 0; i < rows; ++i) {
            // The last two rows repeat the first two ids. With 10 rows the ids are 1 to 8, then 1
            // and 2, so id 2 is in rows 1 and 9.
            const std::string id = std::to_string(i % (rows - 2) + 1);
            xml += "<B ident='" + id + "' name='n" + id + "' row='" + std::to_string(i) + "'/>";
        }
        // These two elements are traps: a B without an ident, and a C whose ident also occurs
        // among the B rows.
        const CCXMLData root = parse(xml + "<B row='last'/><C ident='1' row='other'/></A>");
        EXPECT_EQ(root.child("B", "ident", 2).number("row"), 1);
        EXPECT_EQ(root.lastChild("B", "ident", 2).number("row"), rows - 1);
        EXPECT_EQ(root.child("B", "name", "n2").number("row"), 1);
        EXPECT_EQ(root.lastChild("B", "name", std::string("n2")).number("row"), rows - 1);
        // A missing attribute counts as 0 in a search too, so this finds the B without an ident.
        EXPECT_EQ(root.child("B", "ident", 0).text("row"), "last");
        EXPECT_EQ(root.child("C", "ident", 1).text("row"), "other");
        // An empty element name matches elements of every name, so the C at the end is the last
        // with ident 1.
        EXPECT_EQ(root.lastChild("", "ident", 1).text("row"), "other");
        EXPECT_EQ(root.children("B", "ident", 2).size(), 2u);
        EXPECT_EQ(root.child("B", [](const CCXMLData& one) { return one.number("row") > 3; }).number("row"), 4);
        // The highest id is rows - 2, so this one is absent.
        EXPECT_FALSE(root.child("B", "ident", rows));
        // Texts must match as a whole; "n" is only the beginning of the names.
        EXPECT_FALSE(root.child("B", "name", "n"));
        EXPECT_FALSE(root.child("D", "ident", 1));
    }
}

TEST(CCXMLData, AnOverwrittenValueStaysUntilTheTableIsRestored) {
    const CCXMLData root = parse("<A><B name='old'/><B name='other'/></A>");
    const CCXMLData first = root.child("B");
    // The new value is kept by the table and not by this node, so a fresh look-up from the root
    // sees it as well.
    first.overwrite("name", "new");
    // An attribute that the XML lacks can be added in this way, and disappears again on restoring.
    first.overwrite("skillId", "7");
    EXPECT_EQ(root.child("B").text("name"), "new");
    EXPECT_EQ(first.number("skillId"), 7);
    EXPECT_EQ(root.children()[1].text("name"), "other");
    root.restoreTable();
    EXPECT_EQ(first.text("name"), "old");
    EXPECT_EQ(first.text("skillId"), "");
}

TEST_F(Tables, AreReadFromDiskOnlyAtTheFirstLookUp) {
    write(floor245, "<Ships><Ship ident='3' name='Junk'/></Ships>");
    // getRootData returns only what was read before and does not load the table itself. getEntry
    // does.
    EXPECT_FALSE(CCGameXmlConfig::getRootData(floor245));
    EXPECT_EQ(CCDataTools::getEntry(floor245, "Ship", 3).text("name"), "Junk");
    write(floor245, "<Ships/>");
    // The row is no longer in the file, so finding it shows that the table came from memory.
    EXPECT_TRUE(CCDataTools::getEntry(floor245, "Ship", 3));
}

TEST_F(Tables, ADamagedTableIsReportedInTheLogOnlyOnce) {
    std::string deep;
    // Builds eleven nested elements from the inside out, one more than the parser accepts.
    for (int i = 0; i < 11; ++i) deep = "<A>" + deep + "</A>";
    write(floor247, "<Stars><Star ident='1'>");
    write(floor248, deep);
    write(floor249, "<Stars/>");
    // An AES block has 16 bytes, so a file of 15 can't hold even one.
    std::filesystem::resize_file(m_folder + "assets/" + getXmlFileName(floor249), 15);
    testing::internal::CaptureStderr();
    // Floor 246 was never written. It and floor 249 are asked for twice, so six look-ups must give
    // only four lines in the log.
    for (const XML_NAME table : {floor246, floor246, floor247, floor248, floor249, floor249})
        EXPECT_EQ(CCDataTools::getEntry(table, "Star", 1).number("needSoul", -1), -1);
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "table Map/Map_zh_CN/Tower/lv_246.xml is missing\n"
              "table Map/Map_zh_CN/Tower/lv_247.xml is cut short\n"
              "table Map/Map_zh_CN/Tower/lv_248.xml nests too deeply\n"
              "table Map/Map_zh_CN/Tower/lv_249.xml cannot be deciphered. Either it is damaged, or the "
              "setting cipher_key is wrong\n");
    write(floor249, "<Stars/>");
    // A failed read is not final: once the file is repaired, the table loads without a restart.
    EXPECT_TRUE(CCDataTools::getXMLRootData(floor249));
}

// The small edition downloads tables, and prefers them to those of the package. If a downloaded table is damaged, the
// game must use the one of the package.
TEST_F(Tables, IfADownloadedTableIsDamagedTheOneFromThePackageIsUsed) {
    write(floor243, "<Stars><Star ident='1' needSoul='5'/></Stars>");
    // The same folder serves as package and storage. The two files don't collide, because the
    // package's one lies below assets/.
    const std::string before = Files::storage(), copy = m_folder + getXmlFileName(floor243);
    std::filesystem::create_directories(std::filesystem::path(copy).parent_path());
    ASSERT_TRUE(Files::write(copy, "damaged"));
    Files::setStorage(m_folder);
    GlobelValue::s_gameIsSamll = "true";
    EXPECT_EQ(CCDataTools::getEntry(floor243, "Star", 1).number("needSoul"), 5);
    // The damaged copy is deleted, so that it isn't tried again.
    EXPECT_FALSE(std::filesystem::exists(copy));
    // The checks above are EXPECT and not ASSERT, so the reset is reached even if one fails.
    GlobelValue::s_gameIsSamll = "";
    Files::setStorage(before);
}

TEST_F(Tables, ADownloadedListOfFilesDoesNotReplaceTheOneOfThePackage) {
    const XML_NAME list = XML_NAME::ResourceFiles;
    write(list, "<Files><File name='newer.png'/></Files>");
    const std::string before = Files::storage(), copy = m_folder + getXmlFileName(list);
    std::filesystem::create_directories(std::filesystem::path(copy).parent_path());
    // Unlike in the test before, this copy is intact. The result therefore shows which file has
    // priority, not what happens after a failed read.
    ASSERT_TRUE(Files::write(copy, CCGameSysTools::AES_CBC_ENCRYPY("<Files><File name='older.png'/></Files>")));
    Files::setStorage(m_folder);
    GlobelValue::s_gameIsSamll = "true";
    EXPECT_EQ(CCDataTools::getXMLRootData(list).child("File").text("name"), "newer.png");
    GlobelValue::s_gameIsSamll = "";
    Files::setStorage(before);
}

// The full edition keeps copies of the package's tables.
TEST_F(Tables, OutdatedCopiesOfTablesAreReplacedOrDeletedEvenIfTheDiskIsFull) {
    const std::string before = Files::storage();
    Files::setStorage(m_folder);
    Device device;
    device.answers["isFileNeedCheck"] = "true";
    // All four combinations of a changed version and a blocked disk, each with its own table
    // because a table is read only once.
    const struct {
        XML_NAME table;
        bool isNewVersion, isFull;
    } cases[] = {{floor238, false, false}, {floor239, false, true}, {floor240, true, false}, {floor241, true, true}};
    for (const auto& [table, isNewVersion, isFull] : cases) {
        const std::string name = getXmlFileName(table), copy = m_folder + name;
        SCOPED_TRACE(name);
        write(table, "<Stars><Star ident='1' needSoul='5'/></Stars>");
        std::filesystem::create_directories(std::filesystem::path(copy).parent_path());
        // The copy says 4 and the package 5, so the number read tells which file was used.
        ASSERT_TRUE(
            Files::write(copy, CCGameSysTools::AES_CBC_ENCRYPY("<Stars><Star ident='1' needSoul='4'/></Stars>")));
        if (isFull) std::filesystem::create_directory(copy + ".part");  // the temporary file can't be written
        // A stored version that differs from the current one stands for the first start after an
        // update.
        GlobelValue::s_isNeedCheck = isNewVersion ? "older" : GlobelValue::gameVersionName;
        EXPECT_EQ(CCDataTools::getEntry(table, "Star", 1).number("needSoul"), 5);
        // The table is in memory by now, so the files are compared instead. The copy must either
        // equal the package's file or be gone.
        EXPECT_EQ(Files::read(name), Files::read(name, Files::Order::PackageOnly));  // at the next start
    }
    GlobelValue::s_isNeedCheck = "";
    Files::setStorage(before);
}

TEST_F(Tables, ThreadsThatReadATableAtTheSameTimeGetTheSameCopy) {
    write(floor242, "<Souls><Soul ident='1'/></Souls>");
    // The vector has its full size before the threads start, because each thread keeps a reference
    // to one element.
    std::vector<CCXMLData> roots(8);
    std::vector<std::thread> threads;
    for (CCXMLData& root : roots) threads.emplace_back([&root] { root = CCDataTools::getXMLRootData(floor242); });
    for (std::thread& thread : threads) thread.join();
    // Each root must also be non-empty, so that eight failed reads don't pass as equal.
    for (const CCXMLData& root : roots) EXPECT_TRUE(root && root == roots[0]);
}
}  // namespace
