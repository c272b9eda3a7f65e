// Tests how the small edition renews its files after an update.
#include <filesystem>
#include <random>

#include "app/CCGameSysTools.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Picture.h"
#include "login/LoginTest.h"
#include "login/road/CCResourceCheck.h"
#include "state/newDay.h"
#include "support/tables.h"
#include "web/GetFile.h"
#include "web/Transfer.h"

namespace {

namespace fs = std::filesystem;

// The download server has the files in `host`. Other requests get the usual answers.
struct Updates : LoginTest {
    const std::string before = Files::storage(), folder = testing::TempDir() + "updates_test/";
    std::function<WebReply(const std::string& name)> host;
    std::vector<std::string> requests;

    Updates() {
        User::s_serverInfo = {{"1", "Red Cliffs", "127.0.0.1", std::to_string(server.port)}};
        User::s_loginname = "zhao";
        fs::remove_all(folder);
        fs::create_directories(folder);
        Files::setStorage(folder);
        Transfer::standIn = [this, plain = Transfer::standIn](const WebRequest& request) {
            const size_t at = request.url.find("/android/");
            if (at == std::string::npos) return plain(request);
            std::string name = request.url.substr(at + 9);
            requests.push_back(name);
            if (name.starts_with("XmlConfig/1210/")) name.erase(0, 15);
            return host(name);
        };
        GlobelValue::s_gameIsSamll = "true";
    }
    ~Updates() override {
        GlobelValue::s_gameIsSamll = "false";
        Files::setStorage(before);
        fs::remove_all(folder);
    }
    // Stores a file that an earlier version has downloaded. The device's clock was wrong at that time.
    void store(const std::string& name, const std::string& bytes) const {
        fs::create_directories(fs::path(folder + name).parent_path());
        Files::write(folder + name, bytes);
        fs::last_write_time(folder + name, fs::file_time_type::clock::now() + std::chrono::hours(1));
    }
    // Forgets what the game keeps in memory, and does the first step of a start.
    void restart() {
        GetFile::downloadFile.clear();
        GetFile::s_gameFileMd5.clear();
        GetFile::s_gameFileMd5Checked.clear();
        GetFile::startVersion();
        requests.clear();
    }
    static bool isUpToDate() { return !CCResourceCheck::deleteDamagedAndFindOutdated(); }
    void enter() {
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.frame();
        LoginRoad::enterServer([](bool, int32_t) { LoginRoad::showLoadingScene(); });
        ASSERT_TRUE(stage.until([this] { return server.isCalled(); }));
        server.accept();
        EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
    }
};

// The package lacks these tables, and their digests are unknown.
struct TableUpdates : Updates {
    const std::string older = CCGameSysTools::AES_CBC_ENCRYPY("<Older/>"),
                      newer = CCGameSysTools::AES_CBC_ENCRYPY("<Newer/>"), one = "Map/One.xml", two = "Map/Two.xml";
    const std::function<WebReply(const std::string&)> goodHost = [this](const std::string&) {
        return WebReply{200, {}, newer};
    };

    TableUpdates() {
        for (const std::string& table : {one, two}) store(table, older);
        setTable(XML_NAME::XmlFiles, "<Files><File name='" + one + "'/><File name='" + two + "'/></Files>");
        setTable(XML_NAME::ResourceFiles, "<Files><File name='UI/absent.png' onDemand='1'/></Files>");
        host = goodHost;
        restart();
    }
};

TEST_F(TableUpdates, AllTablesAreReplacedAfterAnUpdate) {
    enter();
    EXPECT_EQ(Files::read(one), newer);
    EXPECT_EQ(Files::read(two), newer);
    EXPECT_EQ(requests.size(), 2u);
    restart();
    EXPECT_TRUE(isUpToDate());
}

TEST_F(TableUpdates, ThePlayerEntersWithTheOldTableIfTheHostLacksTheNewOne) {
    host = [this](const std::string& name) { return name == two ? WebReply{404, {}, ""} : goodHost(name); };
    enter();
    EXPECT_EQ(Files::read(one), newer);
    EXPECT_EQ(Files::read(two), older);
    EXPECT_FALSE(stage.shows("Download File(" + two + ") failed!"));

    host = goodHost;
    restart();
    enter();
    EXPECT_EQ(requests, std::vector{"XmlConfig/1210/" + two});
    EXPECT_EQ(Files::read(two), newer);
}

TEST_F(TableUpdates, ATableThatTheHostLacksIsRequestedAgainOnTheNextDay) {
    host = [](const std::string&) { return WebReply{404, {}, ""}; };
    enter();
    EXPECT_TRUE(isUpToDate());

    countFromNow();  // as if the server had sent the role's data
    host = goodHost;
    Clock::advance(24 * 3600);
    stage.frame();
    EXPECT_FALSE(isUpToDate());
    enter();
    EXPECT_EQ(Files::read(one), newer);
    EXPECT_EQ(Files::read(two), newer);
}

TEST_F(TableUpdates, ATableWithADigestLiesBesideThePicturesOnTheHost) {
    setTable(XML_NAME::ResourceFiles, "<Files><File name='" + one + "' version='" +
                                          CCGameSysTools::getMD5String(newer) + "' size='7'/></Files>");
    restart();
    enter();
    EXPECT_EQ(requests, (std::vector{one, "XmlConfig/1210/" + two}));
}

TEST_F(TableUpdates, AFileWithABlankInItsNameIsDownloaded) {
    setTable(XML_NAME::ResourceFiles, "<Files><File name='Special Attack.mp3'/></Files>");
    enter();
    EXPECT_EQ(std::ranges::count(requests, "Special%20Attack.mp3"), 1);
    EXPECT_EQ(Files::read("Special Attack.mp3"), newer);
}

TEST_F(TableUpdates, ADamagedTableIsReplacedEvenIfTheDownloadServerIsSilentAtFirst) {
    enter();
    restart();
    Files::write(folder + one, "damaged");
    host = [](const std::string&) { return WebReply(); };
    enter();
    host = goodHost;
    enter();
    EXPECT_EQ(Files::read(one), newer);
}

// Plays the small edition of the sample world, whose storage still has files of an earlier version.
struct PackageUpdates : Updates {
    const WebReply cutOff{0, {}, "", true};
    const std::string whole = Files::package();
    // Each of these files has the content of the other one.
    const std::map<std::string, std::string> old{
        {"StaticData/StaticData_zh_CN/Items.xml", "StaticData/StaticData_zh_CN/Skill.xml"},
        {"Sound/click.mp3", "Sound/startgame.mp3"},
        {"UI/c_1.plist", "UI/c_2.plist"},
        {"UI/c_1.pvr.ccz", "UI/c_2.pvr.ccz"},
        // The small edition downloads these only when it needs them.
        {"UI/a/a679.png", "UI/a/a403.png"},
        {"Image/Medal.plist", "Image/Medal2.plist"},
        {"Image/Medal.pvr.ccz", "Image/Medal2.pvr.ccz"}};

    PackageUpdates() {
        Files::setPackage(whole + "../small/");
        for (const auto& [name, other] : old) store(name, current(other));
    }
    ~PackageUpdates() override { Files::setPackage(whole); }

    std::string current(const std::string& name) const { return Files::readAt(whole + "assets/" + name).value_or(""); }
    void playWell() {
        host = [this](const std::string& name) { return WebReply{200, {}, current(name)}; };
        restart();
        enter();
        for (const auto& file : fs::recursive_directory_iterator(folder)) {
            const std::string name = file.path().string().substr(folder.size());
            if (!file.is_regular_file() || name == "version") continue;
            EXPECT_TRUE(Files::readAt(file.path()) == current(name)) << name;
        }
        for (const auto& [name, other] : old) EXPECT_TRUE(Files::read(name) == current(name)) << name;
        EXPECT_TRUE(isUpToDate());
    }
    // Stores old versions of many files that the package lacks.
    void storeOldAnimations() const {
        const fs::path all = whole + "assets";
        for (const auto& file : fs::recursive_directory_iterator(all / "Image/Anim")) {
            const std::string name = fs::relative(file, all);
            if (file.is_regular_file() && !Files::inPackage(name)) store(name, current(name) + "\n");
        }
        fs::remove(folder + "version");
    }
    void playBadly(std::function<WebReply(const std::string&)> badHost) {
        host = std::move(badHost);
        restart();
        enter();
    }
};

TEST_F(PackageUpdates, OneStartRenewsAllOldFiles) {
    playWell();
    // Only files that the package lacks are downloaded.
    std::ranges::sort(requests);
    EXPECT_EQ(requests, (std::vector<std::string>{"Image/Medal.plist", "Image/Medal.pvr.ccz", "UI/a/a679.png"}));
    restart();
    EXPECT_TRUE(isUpToDate());
}

TEST_F(PackageUpdates, AnOldSheetStaysUntilBothNewFilesHaveArrived) {
    const std::string names[] = {"Image/medalAnimal", "Image/smeltingAnimal", "Image/travernAnimal"};
    const auto oldFile = [this](const std::string& name) { return current(name) + "\n"; };
    for (const char* lacking : {".plist", ".pvr.ccz"}) {
        for (const std::string& name : names)
            for (const char* ending : {".plist", ".pvr.ccz"}) store(name + ending, oldFile(name + ending));
        playBadly([&](const std::string& name) {
            return name == names[0] + lacking   ? WebReply{404, {}, ""}
                   : name == names[1] + lacking ? cutOff
                   : name == names[2] + lacking ? WebReply{200, {}, oldFile(name)}
                                                : WebReply{200, {}, current(name)};
        });
        for (const std::string& name : names)
            for (const char* ending : {".plist", ".pvr.ccz"})
                EXPECT_TRUE(Files::read(name + ending) == oldFile(name + ending)) << name << ending << lacking;
        fs::remove(folder + "version");
    }
    playWell();
}

TEST_F(PackageUpdates, AnInterruptedUpdateContinuesAtTheNextStart) {
    playBadly([this](const std::string& name) {
        return requests.size() > 2 ? WebReply() : WebReply{200, {}, current(name)};
    });
    playWell();
    EXPECT_EQ(requests, std::vector<std::string>{"UI/a/a679.png"});  // the two files of a sheet arrive together
}

TEST_F(PackageUpdates, AFileThatDidNotFitOnTheDiskIsRenewedByTheNextStart) {
    const std::string blocked = folder + "Image/Medal.pvr.ccz.part";
    fs::create_directories(blocked);
    playBadly([this](const std::string& name) { return WebReply{200, {}, current(name)}; });
    fs::remove(blocked);
    playWell();
}

TEST_F(PackageUpdates, AnotherVersionsFileIsUsedUntilTheNextStart) {
    const WebReply other{200, {}, current("UI/a/a401.png")};
    for (const WebReply& first :
         {other, WebReply(), WebReply{503, {}, "overloaded"}, WebReply{200, {}, "no picture"}}) {
        store("UI/a/a679.png", current("UI/a/a403.png"));
        fs::remove(folder + "version");
        playBadly([&](const std::string&) { return requests.size() % 2 ? first : other; });
        EXPECT_EQ(Files::read("UI/a/a679.png"), other.body);
        playWell();
    }
}

// The network of a hotel or a school may answer all requests itself.
TEST_F(PackageUpdates, AfterABadNetworkTheNextStartRenewsAllFiles) {
    const std::pair<const char*, std::function<WebReply(const std::string&)>> networks[] = {
        {"web pages",
         [](const std::string&) {
             return WebReply{200, {}, "<html>Please log in.</html>"};
         }},
        {"errors",
         [](const std::string&) {
             return WebReply{403, {}, "forbidden"};
         }},
        {"the same picture",
         [this](const std::string&) {
             return WebReply{200, {}, current("UI/a/a401.png")};
         }},
        {"old files", [this](const std::string& name) {
             return WebReply{200, {}, current(name) + "\n"};
         }}};
    for (const auto& [answers, network] : networks) {
        SCOPED_TRACE(answers);
        storeOldAnimations();
        playBadly(network);
        EXPECT_LT(requests.size(), 100u);  // asking both hosts for all files takes more than 300
        GetFile::DownloadFile("UI/a/a403.png");
        stage.run(0.1f);
        playWell();
    }
}

TEST_F(PackageUpdates, IfTheHostsOnlyHaveOldFilesTheGameDoesNotAskAgainAtTheNextLogin) {
    storeOldAnimations();
    playBadly([this](const std::string& name) { return WebReply{200, {}, current(name) + "\n"}; });
    EXPECT_FALSE(requests.empty());
    requests.clear();
    enter();
    EXPECT_TRUE(requests.empty());
}

TEST_F(PackageUpdates, FilesThatTheHostsLackDoNotKeepTheOthersOld) {
    const std::string lacking = "Image/Anim/QT";  // 54 files
    storeOldAnimations();
    playBadly([&](const std::string& name) {
        return name.starts_with(lacking) ? WebReply{404, {}, ""} : WebReply{200, {}, current(name)};
    });
    for (const auto& file : fs::directory_iterator(folder + "Image/Anim")) {
        const std::string name = fs::relative(file, folder);
        if (!file.is_regular_file()) continue;
        EXPECT_EQ(Files::read(name) == current(name), !name.starts_with(lacking)) << name;
    }
}

TEST_F(PackageUpdates, AnEmptiedSheetOfTheMainMenuDoesNotKeepThePlayerOut) {
    playBadly([](const std::string&) { return WebReply(); });
    store("UI/MainUI.pvr.ccz", "");
    playBadly([](const std::string&) { return WebReply(); });
    EXPECT_EQ(Files::read("UI/MainUI.pvr.ccz"), current("UI/MainUI.pvr.ccz"));
}

// This package lacks two sheets of the main menu.
struct MenuUpdates : PackageUpdates {
    const std::string lacking = testing::TempDir() + "lacking_package/";

    MenuUpdates() {
        fs::remove_all(lacking);
        fs::create_directories(lacking + "assets/UI");
        for (const char* part : {"assets/", "assets/UI/"})
            for (const auto& entry : fs::directory_iterator(fs::canonical(Files::package() + part))) {
                const std::string name = entry.path().filename().string();
                if (name != "UI" && name != "MainUI.pvr.ccz" && name != "c_1.pvr.ccz")
                    fs::create_symlink(entry.path(), lacking + part + name);
            }
        Files::setPackage(lacking);
    }
    ~MenuUpdates() override { fs::remove_all(lacking); }
};

TEST_F(MenuUpdates, WithoutTheSheetsOfTheMainMenuThePlayerStaysAtTheLogin) {
    host = [](const std::string&) { return WebReply(); };
    restart();
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.frame();
    LoginRoad::enterServer([](bool, int32_t) {});
    EXPECT_TRUE(stage.until([this] { return stage.shows("download failed"); }));
    EXPECT_FALSE(server.isCalled());
}

TEST_F(MenuUpdates, OneStartReplacesAllEmptiedSheets) {
    const std::vector<std::string> emptied{"UI/MainUI.pvr.ccz", "UI/c_1.pvr.ccz"};
    playWell();
    for (const std::string& name : emptied) store(name, "");
    playWell();
    EXPECT_EQ(requests, emptied);
}

TEST_F(MenuUpdates, ASheetThatStaysLoadedIsNotReplacedOnTheNextDay) {
    playBadly([this](const std::string& name) { return WebReply{200, {}, current(name) + "\n"}; });
    countFromNow();
    Clock::advance(24 * 3600);
    stage.frame();
    requests.clear();
    enter();
    EXPECT_FALSE(std::ranges::count(requests, "UI/MainUI.pvr.ccz"));
}

TEST_F(MenuUpdates, AMissingSheetArrivesEvenIfTheHostsOnlyHaveOldVersionsOfOtherFiles) {
    storeOldAnimations();
    playBadly([this](const std::string& name) {
        return WebReply{200, {}, current(name) + (name == "UI/MainUI.pvr.ccz" ? "" : "\n")};
    });
    EXPECT_EQ(Files::read("UI/MainUI.pvr.ccz"), current("UI/MainUI.pvr.ccz"));
}

TEST_F(PackageUpdates, ThreeStartsRenewAllFilesEvenIfOneTransferInFiveFails) {
    storeOldAnimations();
    std::mt19937 random(1);
    for (int start = 0; start < 3; ++start)
        playBadly([&](const std::string& name) {
            const auto luck = random() % 10;
            return luck == 0 ? WebReply() : luck == 1 ? cutOff : WebReply{200, {}, current(name)};
        });
    playWell();
    EXPECT_TRUE(requests.empty());
}

// The package has only the property lists of some sheets.
TEST_F(PackageUpdates, AnOldTextureIsNotUsedWithANewPropertyList) {
    const std::string sheet = "Image/Anim/DW1.plist", texture = "Image/Anim/DW1.pvr.ccz";
    store(texture, current("Image/Anim/DW2.pvr.ccz"));
    playBadly([](const std::string&) { return WebReply(); });
    EXPECT_FALSE(GetFile::checkPlistExist(sheet));
    EXPECT_EQ(Files::read(texture), std::nullopt);
    // If the hosts only have the old texture, too, the game uses it, also after the next start.
    host = [&](const std::string&) { return WebReply{200, {}, current("Image/Anim/DW2.pvr.ccz")}; };
    GetFile::checkPlistExistAndDownLoad(sheet);
    stage.run(0.1f);
    restart();
    EXPECT_TRUE(GetFile::checkPlistExist(sheet));
}

// The digest of this property list is wrong, and the host only has files that the package lacks.
TEST_F(PackageUpdates, ATextureIsUsedEvenIfTheHostLacksItsPropertyList) {
    const std::string sheet = "Image/Anim/DW1.plist";
    host = [&](const std::string& name) {
        return name == sheet ? WebReply{404, {}, ""} : WebReply{200, {}, current(name)};
    };
    restart();
    GetFile::s_gameFileMd5[sheet] = "wrong";
    fs::create_directories(folder + "Image/Anim");
    GetFile::checkPlistExistAndDownLoad(sheet);
    stage.run(0.1f);
    EXPECT_TRUE(GetFile::checkPlistExist(sheet));
}

TEST_F(PackageUpdates, TheFullEditionHasNoOldFilesOfTheSmallOne) {
    playBadly([](const std::string&) { return WebReply(); });
    GlobelValue::s_gameIsSamll = "false";
    Files::setPackage(whole);
    GetFile::startVersion();
    for (const auto& [name, other] : old) EXPECT_TRUE(Files::read(name) == current(name)) << name;
}

}  // namespace
