#include <filesystem>
#include <fstream>

#include "app/CCGameSysTools.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "scenes/MapPicture.h"
#include "state/GlobelValue.h"
#include "state/UpdateInfo.h"
#include "state/web.h"
#include "support/BadWeb.h"
#include "support/GameServer.h"
#include "support/projectFolder.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"
#include "ui/Widgets.h"
#include "web/CCDynamicDownloadDialog.h"
#include "web/CCGameUpdate.h"
#include "web/CCGameUpdateInfoDialog.h"
#include "web/CCReourceManager.h"
#include "web/CCResourceDownload.h"
#include "web/fetchCounted.h"
#include "web/GetFile.h"
#include "web/Web.h"

namespace {

namespace fs = std::filesystem;

struct Downloads : Web {
    const std::string before = Files::storage(), folder = testing::TempDir() + "downloads_test/";

    Downloads() {
        fs::remove_all(folder);
        fs::create_directories(folder + "UI");
        Files::setStorage(folder);
        TextureCache::shared().removeUnused();  // other tests have pictures with the same names
        GetFile::downloadFile.clear();
        GetFile::s_gameFileMd5.clear();
        GetFile::s_gameFileMd5Checked.clear();
        answer(
            "page('/android/', function(request) return files[request.path:sub(10)] or '', {}, "
            "files[request.path:sub(10)] and 200 or 404 end)  files = {}");
    }
    ~Downloads() override {
        Files::setStorage(before);
        fs::remove_all(folder);
    }
    // Puts a file on both hosts from which the game downloads.
    void offer(const std::string& name, const std::string& bytes) {
        std::string script = "files['" + name + "'] = '";
        for (const char byte : bytes) {
            char code[5];
            std::snprintf(code, sizeof code, "\\%03d", uint8_t(byte));
            script += code;
        }
        answer(script + "'");
    }
    static std::string picture(int width, int height) {
        Picture made{width, height, {}};
        made.pixels.assign(size_t(width * height * 4), 200);
        return made.toPng();
    }
    const std::string dot = picture(1, 1);
    int32_t fetch(const std::string& name) {
        GetFile::DownloadFile(name);
        stage.run(0.1f);
        return GetFile::downloadFile[name];
    }
    std::string stored(const std::string& name) const {
        std::ifstream file(folder + name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
};

TEST_F(Downloads, IfTheFirstHostFailsTheSecondIsAsked) {
    offer("UI/new%20map.png", dot);
    EXPECT_FALSE(GetFile::FileExist("UI/new%20map.png"));
    EXPECT_EQ(fetch("UI/new%20map.png"), GetFile::Present);
    EXPECT_EQ(stored("UI/new map.png"), dot);
    EXPECT_TRUE(GetFile::FileExist("UI/new%20map.png"));
    EXPECT_EQ(stage.asked.size(), 1u);
    EXPECT_EQ(stage.asked[0].url, Settings::get("resource_address") + "/android/UI/new%20map.png");

    EXPECT_EQ(fetch("UI/none.png"), GetFile::Failed);
    ASSERT_EQ(stage.asked.size(), 3u);
    EXPECT_EQ(stage.asked[2].url, Settings::get("second_resource_address") + "/android/UI/none.png");
    EXPECT_FALSE(fs::exists(folder + "UI/none.png"));
    // After a failure, the game can request the file again.
    offer("UI/none.png", dot);
    EXPECT_EQ(fetch("UI/none.png"), GetFile::Present);
    offer("nowhere/a.png", dot);
    EXPECT_EQ(fetch("nowhere/a.png"), GetFile::Failed);
}

TEST_F(Downloads, ADamagedFileIsDownloadedAgain) {
    const std::string name = "UI/new.png", whole = picture(20, 10);
    offer(name, whole);
    for (const char* bytes : {"damaged", ""}) {
        ASSERT_EQ(fetch(name), GetFile::Present);
        std::ofstream(folder + name) << bytes;
        EXPECT_FALSE(TextureCache::shared().add(name));
        EXPECT_FALSE(GetFile::FileExist(name)) << bytes;
        EXPECT_EQ(fetch(name), GetFile::Present);
        EXPECT_EQ(stored(name), whole);
    }
}

TEST_F(Downloads, AWebPageOrHalfAFileIsNotSaved) {
    const std::string table = "StaticData/StaticData_zh_CN/Items.xml", page = "<script>location = '/login'</script>";
    fs::create_directories(folder + "StaticData/StaticData_zh_CN");
    const std::pair<std::string, std::string> files[] = {{"UI/new.plist", "<plist><dict></dict></plist>"},
                                                         {"UI/new.pvr.ccz", picture(20, 10)},
                                                         {table, CCGameSysTools::AES_CBC_ENCRYPY("<Items></Items>")}};
    for (const auto& [name, whole] : files)
        for (const std::string& wrong : {page, whole.substr(0, whole.size() / 2)}) {
            SCOPED_TRACE(name + ": " + wrong);
            offer(name, wrong);
            EXPECT_EQ(fetch(name), GetFile::Failed);
            EXPECT_FALSE(fs::exists(folder + name));
            offer(name, whole);
            EXPECT_EQ(fetch(name), GetFile::Present);
            EXPECT_EQ(stored(name), whole);
            GetFile::forget(name);
        }
    // An earlier version of the game may have stored the page.
    for (const auto& [name, whole] : files) {
        std::ofstream(folder + name) << page;
        EXPECT_FALSE(GetFile::FileExist(name)) << name;
        EXPECT_EQ(fetch(name), GetFile::Present) << name;
    }
}

TEST_F(Downloads, AFileWithTheRightDigestIsSavedEvenIfTheGameCannotReadIt) {
    const std::string name = "UI/odd.jpg", bytes = "a picture in another format";
    offer(name, bytes);
    EXPECT_EQ(fetch(name), GetFile::Failed);
    GetFile::s_gameFileMd5[name] = CCGameSysTools::getMD5String(bytes);
    EXPECT_EQ(fetch(name), GetFile::Present);
    EXPECT_EQ(stored(name), bytes);
}

TEST_F(Downloads, TheWaitingFileThatWasRequestedLastIsDownloadedNext) {
    for (const char* name : {"UI/1", "UI/2", "UI/3"}) offer(name, "bytes");
    for (const char* name : {"UI/1", "UI/2", "UI/3", "UI/1"}) GetFile::DownloadFile(name);
    stage.run(0.2f);
    std::string order;
    for (const WebRequest& request : stage.asked) order += request.url.back();
    EXPECT_EQ(order, "132");
}

TEST_F(Downloads, IfAHostDoesNotReplyTheOtherIsAskedFromThenOn) {
    std::ofstream(folder + "settings.ini")
        << *Files::read(projectFolder() / "content/settings.ini")
        << "\nresource_address = http://first\nsecond_resource_address = http://second\n";
    Settings::load(folder + "settings.ini");
    const std::vector<std::string> names{"UI/1", "UI/2", "UI/3", "UI/4", "UI/5"};
    for (const std::string& name : names) offer(name, "bytes");
    const auto fetchAll = [&] {
        stage.asked.clear();
        for (const std::string& name : names) GetFile::forget(name), GetFile::DownloadFile(name);
        stage.run(0.5f);
        std::string hosts;
        for (const WebRequest& request : stage.asked) hosts += request.url.starts_with("http://first") ? "1" : "2";
        const auto isThere = [](const std::string& name) { return GetFile::downloadFile[name] == GetFile::Present; };
        return hosts + ", " + std::to_string(std::ranges::count_if(names, isThere)) + " there";
    };
    {
        const BadWeb first("http://first", BadWeb::Silence);
        EXPECT_EQ(fetchAll(), "122222, 5 there");
        {
            const BadWeb broken("/UI/3", BadWeb::BrokenOff);
            EXPECT_EQ(fetchAll(), "222222, 4 there");
        }
        const BadWeb second("http://second", BadWeb::Silence);
        EXPECT_EQ(fetchAll(), "211212, 0 there");  // after six requests, the game gives up the other files
    }
    EXPECT_EQ(fetchAll(), "11111, 5 there");
    {
        const BadWeb first("http://first", BadWeb::Silence);
        EXPECT_EQ(fetchAll(), "122222, 5 there");
    }
    const BadWeb second("http://second", BadWeb::Error);
    EXPECT_EQ(fetchAll(), "211111, 5 there");  // the first host is only avoided while the second one is better
    Settings::load();
}

TEST_F(Downloads, FilesThatArriveAsAWebPageDoNotStopTheOthers) {
    const BadWeb bad("/UI/bad", BadWeb::HotelPage);
    // After so many web pages, the game gives up. But then it also tries the files that are requested later.
    for (int i = 10; i < 60; ++i) GetFile::DownloadFile("UI/bad" + std::to_string(i));
    stage.run(2);
    EXPECT_LT(stage.asked.size(), 70u);
    for (const char* name : {"UI/bad1", "UI/1", "UI/2", "UI/3", "UI/bad2", "UI/bad3", "UI/bad4"})
        offer(name, "bytes"), GetFile::DownloadFile(name);
    stage.run(0.5f);
    for (const char* name : {"UI/1", "UI/2", "UI/3"}) EXPECT_TRUE(GetFile::FileExist(name)) << name;
    EXPECT_FALSE(GetFile::FileExist("UI/bad1"));
}

TEST_F(Downloads, NewPicturesThatTheHostsLackDoNotKeepOthersAway) {
    offer("UI/there.png", dot);
    for (const char* name : {"UI/first.png", "UI/there.png"}) GetFile::DownloadFile(name);
    for (int i = 0; i < 40; ++i) GetFile::DownloadFile("UI/none" + std::to_string(i) + ".png");  // these come before
    stage.run(3);
    EXPECT_TRUE(GetFile::FileExist("UI/there.png"));
}

TEST_F(Downloads, APortraitIsDownloadedAtTheSameTimeAsAnotherFile) {
    const std::string portrait = "http://elsewhere/android/ann.png";
    GetFile::DownloadFile("UI/new.png");
    GetFile::DownloadFile("UI/ann.png", portrait);
    stage.frame();
    EXPECT_EQ(stage.asked.size(), 2u);
    stage.run(0.1f);
    EXPECT_EQ(GetFile::downloadFile["UI/ann.png"], GetFile::Failed);
    EXPECT_EQ(std::ranges::count(stage.asked, portrait, &WebRequest::url), 1);
}

TEST_F(Downloads, AFileNameCannotLeadOutOfTheDownloadFolder) {
    for (const char* name : {"../out.png", "UI/../../out.png", "/tmp/out.png", "%2e%2e/../out", "", ".profile",
                             "UI/.a.png", "UI/a\r.png"}) {
        EXPECT_EQ(fetch(name), GetFile::Failed) << name;
        GetFile::forget(name);
    }
    EXPECT_TRUE(stage.asked.empty());
}

TEST_F(Downloads, AFileWithAWrongDigestIsDownloadedAgain) {
    const std::string right = "e80b5017098950fc58aad83c8c14978e";  // the digest of "abcdef"
    std::ofstream(folder + "UI/a.map") << "older";
    GetFile::s_gameFileMd5["UI/a.map"] = right;
    EXPECT_FALSE(GetFile::FileExist("UI/a.map", true));
    EXPECT_EQ(stored("UI/a.map"), "older");  // stays until the new file has arrived
    offer("UI/a.map", "abcdef");
    EXPECT_EQ(fetch("UI/a.map"), GetFile::Present);
    EXPECT_EQ(stage.asked.size(), 1u);
    // If both hosts have a file with another digest, the game's list of digests may be outdated. So the file is used.
    GetFile::forget("UI/a.map");
    offer("UI/a.map", "newer");
    EXPECT_EQ(fetch("UI/a.map"), GetFile::Present);
    EXPECT_EQ(stage.asked.size(), 3u);
    EXPECT_EQ(stored("UI/a.map"), "newer");
}

TEST_F(Downloads, TablesInstalledWithTheGameAreDownloadedAgainButPicturesAreNot) {
    const std::string table = "StaticData/StaticData_zh_CN/Items.xml";
    ASSERT_TRUE(GetFile::FileExistInApk(table));
    EXPECT_FALSE(GetFile::FileExist(table));
    fs::create_directories(folder + "StaticData/StaticData_zh_CN");
    const std::string newer = CCGameSysTools::AES_CBC_ENCRYPY("<Items/>");
    offer(table, newer);
    EXPECT_EQ(fetch(table), GetFile::Present);
    EXPECT_EQ(stored(table), newer);
    GetFile::downloadFile.clear();
    EXPECT_TRUE(GetFile::FileExist(table));
    EXPECT_TRUE(GetFile::FileExist("UI/a/a386.png"));
}

struct Pictures : Downloads {
    CCSprite* show(CCSprite* sprite) { return add(stage.scene(), sprite, {100, 100}); }
};

TEST_F(Pictures, ADownloadedPictureReplacesItsPlaceholder) {
    offer("UI/new.png", picture(20, 10));
    const CCSize size = makeSprite("d756.png")->getContentSize();
    CCSprite* plain = show(CCReourceManager::spriteWithFile("UI/new.png", "d756.png"));
    CCSprite* scaled = show(CCReourceManager::spriteWithFile("UI/new.png", "d756.png"));
    CCSprite* closed = show(CCReourceManager::spriteWithFile("UI/new.png"));
    CCSprite* picture = CCReourceManager::spriteWithFile("UI/new.png", "d756.png");
    auto* button = add(stage.scene(), make<CCMenuItemSprite>(picture, nullptr, nullptr));
    CCSprite* fitted = addPicture(stage.scene(), "UI/new.png", 50);
    CCSprite* panel = addSized(stage.scene(), "UI/new.png", {40, 30}, {});
    scaled->setScale(0.5f);
    closed->removeFromParent();
    EXPECT_EQ(plain->pictureName(), "d756.png");
    stage.run(1);
    EXPECT_EQ(plain->pictureName(), "UI/new.png");
    EXPECT_EQ(plain->getContentSize().width, 20);
    EXPECT_FLOAT_EQ(plain->getScaleX(), size.width / 20);
    EXPECT_EQ(scaled->getScaleX(), 0.5f);
    EXPECT_FLOAT_EQ(fitted->getScaleX() * 20, 50);
    EXPECT_FLOAT_EQ(fitted->getScaleY() * 10, 50);
    EXPECT_EQ(panel->getContentSize(), (CCSize{40, 30}));
    EXPECT_EQ(panel->getScaleY(), 1);  // otherwise the widgets on the panel would be stretched, too
    EXPECT_EQ(button->getContentSize().width, 20);
    EXPECT_EQ(CCReourceManager::spriteWithFile("UI/new.png")->getContentSize().width, 20);
    EXPECT_EQ(stage.asked.size(), 1u);
}

TEST_F(Pictures, ALateDownloadDoesNotReplaceANewerPicture) {
    offer("UI/late.png", picture(20, 10));
    CCSprite* sprite = show(CCReourceManager::spriteWithFile("UI/late.png", "d756.png"));
    CCReourceManager::spriteChangeFile(sprite, "UI/a/a386.png");
    stage.run(1);
    EXPECT_TRUE(GetFile::FileExist("UI/late.png"));
    EXPECT_EQ(sprite->pictureName(), "UI/a/a386.png");
}

TEST_F(Pictures, AMaskHidesPartOfADownloadedPicture) {
    Picture mask{20, 10, {}};
    for (int x = 0; x < 200; ++x) mask.pixels.insert(mask.pixels.end(), {0, 0, 0, uint8_t(x % 20 < 10 ? 255 : 0)});
    Files::write(folder + "UI/mask.png", mask.toPng());
    offer("UI/new.png", picture(20, 10));
    const std::string shot = folder + "shot.png";
    stage.shoot(shot);  // opens the window; without it, nothing is drawn
    CCSprite* late = show(CCReourceManager::spriteWithFile("UI/new.png", "d756.png", "UI/mask.png"));
    stage.run(1);
    late->setScale(1);
    add(stage.scene(), CCReourceManager::spriteWithFile("UI/new.png", "", "UI/mask.png"), {200, 100});
    stage.shoot(shot);
    const auto screen = Picture::decode(*Files::read(shot));
    ASSERT_TRUE(screen);
    const auto isLit = [&](int x) {
        return screen->pixels[size_t(((screen->height - 100) * screen->width + x) * 4)] > 0;
    };
    for (const int middle : {100, 200}) {
        EXPECT_TRUE(isLit(middle - 5));
        EXPECT_FALSE(isLit(middle + 5));
    }
}

TEST_F(Pictures, ADamagedPictureIsDownloadedAgain) {
    std::ofstream(folder + "UI/bad.png") << "no picture";
    offer("UI/bad.png", picture(20, 10));
    CCSprite* sprite = show(CCReourceManager::spriteWithFile("UI/bad.png", "d756.png"));
    EXPECT_EQ(sprite->pictureName(), "d756.png");
    stage.run(1);
    EXPECT_EQ(sprite->pictureName(), "UI/bad.png");
    CCReourceManager::spriteChangeFile(sprite, "UI/none.png");
    stage.run(1);
    EXPECT_EQ(sprite->pictureName(), "UI/bad.png");
}

TEST_F(Pictures, OnlySmallPicturesAreAcceptedAsPortraitsOfOtherPlayers) {
    const std::pair<const char*, std::string> offered[] = {
        {"ann.png", picture(90, 80)}, {"vast.png", picture(4096, 4096)}, {"text.png", "no picture"}};
    for (const auto& [name, bytes] : offered) {
        offer(name, bytes);
        CCSprite* sprite = show(CCReourceManager::spriteWithFilePelto(
            std::string("UI/") + name, {110, 110}, std::string("http://elsewhere/android/") + name, "d756.png"));
        stage.run(1);
        const bool isPortrait = name == std::string("ann.png");
        EXPECT_EQ(sprite->pictureName(), isPortrait ? "UI/ann.png" : "d756.png") << name;
        EXPECT_EQ(fs::exists(folder + "UI/" + name), isPortrait) << name;
    }
}

TEST_F(Pictures, ASpriteSheetCanBeUsedBeforeItsTextureArrives) {
    std::ofstream(folder + "UI/late.plist") << R"(<plist><dict>
        <key>metadata</key><dict><key>format</key><integer>2</integer></dict>
        <key>frames</key><dict><key>late_1.png</key><dict><key>frame</key><string>{{2,3},{8,6}}</string>
        <key>offset</key><string>{0,0}</string><key>sourceSize</key><string>{8,6}</string></dict></dict></dict></plist>)";
    Picture texture{32, 32, Pixels(32 * 32 * 4, 100)};
    offer("UI/late.pvr.ccz", texture.toSheet());
    CCReourceManager::addSpriteFramesWithFile("UI/late.plist");
    CCSprite* sprite = show(CCReourceManager::spriteWithSpriteFrameName("late_1.png"));
    EXPECT_EQ(sprite->getContentSize().width, 8);
    EXPECT_NE(sprite->getTexture()->name(), "UI/late.pvr.ccz");
    stage.run(1);
    EXPECT_EQ(sprite->getTexture()->name(), "UI/late.pvr.ccz");
    CCReourceManager::removeSpriteFramesFromFile("UI/late.plist");
    EXPECT_FALSE(SpriteFrameCache::shared().find("late_1.png"));
}

TEST_F(Pictures, TheLogSaysThatATableLacksTheNameOfAPicture) {
    static std::string logged;
    watchLogLines([](const std::string& line) { logged += line + '\n'; });
    makeSprite("");
    CCReourceManager::spriteWithFile("Image/");
    EXPECT_EQ(logged,
              "picture without a name: in a table, its column or value is missing\n"
              "picture without a name in Image/: in a table, its column or value is missing\n");
    stage.run(0.1f);
    EXPECT_TRUE(stage.asked.empty());
}

TEST_F(Pictures, ThePauseBetweenBattlesEndsAfterAFewSeconds) {
    CCReourceManager::sharedReourceManager();
    CCReourceManager::s_waitBattleTime = 0;
    stage.run(1);
    EXPECT_FALSE(CCReourceManager::getIsCanBattle());
    stage.run(2);
    EXPECT_TRUE(CCReourceManager::getIsCanBattle());
}

struct MissingPictures : Downloads {
    std::string outcome;
    CCResourceDownload* layer(bool isCompact = true) {
        return CCResourceDownload::sharedResourceDownload(stage.scene(), isCompact);
    }
    void begin() {
        layer()->beginCheck([this](bool ok, int32_t code) { outcome = (ok ? "yes " : "no ") + std::to_string(code); },
                            "");
    }
};

TEST_F(MissingPictures, NoProgressBarIsShownIfNoFileIsMissing) {
    layer()->addCheckFile("UI/a/a386.png", false, "", false, false);
    EXPECT_EQ(layer(), layer(false));
    begin();
    EXPECT_EQ(outcome, "yes 0");
    EXPECT_FALSE(stage.shows("CCResourceDownload"));
}

TEST_F(MissingPictures, AProgressBarIsShownDuringTheDownload) {
    offer("UI/1.png", dot);
    offer("UI/2.png", dot);
    for (const char* name : {"UI/1.png", "UI/2.png"}) layer()->addCheckFile(name, false, "", false, false);
    begin();
    EXPECT_EQ(outcome, "");
    EXPECT_TRUE(stage.shows("Loading pictures"));
    stage.run(0.3f);
    EXPECT_EQ(outcome, "yes 0");
    EXPECT_FALSE(stage.shows("Loading pictures"));

    layer()->addCheckFile("UI/3.png", false, "", false, false);
    begin();
    stage.run(0.3f);
    EXPECT_EQ(outcome, "no 1");
    EXPECT_TRUE(stage.shows("Download File(UI/3.png) failed!"));
}

TEST_F(MissingPictures, AFailureIsReportedOnlyAfterTheOtherDownloads) {
    std::vector<std::string> names{"UI/0.png"};  // is downloaded first, but the host lacks it
    for (int i = 10; i < 30; ++i) offer(names.emplace_back("UI/" + std::to_string(i) + ".png"), dot);
    for (const std::string& name : names) layer()->addCheckFile(name, false, "", false, false);
    begin();
    EXPECT_TRUE(stage.until([&] { return outcome == "no 1"; }));
    EXPECT_EQ(std::ranges::count_if(names, [](const std::string& name) { return GetFile::FileExist(name); }), 20);
}

TEST_F(MissingPictures, TheDownloadContinuesAfterThePlayerClosesTheProgressBar) {
    offer("UI/1.png", dot);
    layer()->addCheckFile("UI/1.png", false, "", false, false);
    begin();
    stage.hasFinger = false;  // during a longer tap, the download would end
    stage.tap("c52_1.png");
    EXPECT_EQ(outcome, "no 1");
    EXPECT_FALSE(stage.shows("CCResourceDownload"));
    stage.run(0.3f);
    EXPECT_TRUE(GetFile::FileExist("UI/1.png"));
    EXPECT_EQ(outcome, "no 1");
}

TEST_F(MissingPictures, EachScreenWaitsOnlyForItsOwnFiles) {
    offer("UI/1.png", dot);
    std::string answers;
    const auto need = [&](const char* name, const char* whose) {
        CCResourceDownload::need({name},
                                 [&answers, whose](bool areThere) { answers += whose + std::to_string(areThere); });
    };
    need("UI/1.png", "dialog ");
    need("UI/a/a386.png", "notice ");
    EXPECT_EQ(answers, "notice 1");
    need("UI/none.png", ", message ");
    EXPECT_TRUE(stage.shows("CCResourceDownload"));
    stage.run(0.5f);
    EXPECT_TRUE(answers.find("dialog 1") != answers.npos && answers.find(", message 0") != answers.npos) << answers;
    EXPECT_FALSE(stage.shows("CCResourceDownload"));
}

TEST_F(Downloads, TheWaitIndicatorCountsTheDownloadedFiles) {
    std::string outcome;
    const auto fetchAll = [&](std::vector<std::string> names) {
        outcome.clear();
        fetchCounted(
            stage.scene(), std::move(names), "playjar.text8", [&] { outcome = "done"; }, [&] { outcome = "failed"; });
    };
    for (const char* name : {"UI/boom.plist", "UI/half.plist"}) offer(name, "<plist/>");
    for (const char* name : {"UI/boom.pvr.ccz", "UI/jar.png"}) offer(name, dot);
    fetchAll({"UI/boom.plist", "UI/jar.png"});
    EXPECT_TRUE(stage.until([&] { return stage.shows("Fetching the bomb 1/2"); }));
    stage.run(0.3f);
    EXPECT_EQ(outcome, "done");
    EXPECT_EQ(stored("UI/boom.pvr.ccz"), dot);
    EXPECT_FALSE(stage.shows("CCProgress"));

    fetchAll({"UI/jar.png"});
    EXPECT_EQ(outcome, "done");

    fetchAll({"UI/half.plist"});  // the host doesn't have the texture of this sheet
    stage.run(0.3f);
    EXPECT_EQ(outcome, "failed");
    EXPECT_FALSE(stage.shows("CCProgress"));
}

TEST_F(MissingPictures, DownloadsWithoutWiFiAreAllowedOnlyAfterThePlayerAgrees) {
    struct Listener : OnOk {
        int answers = 0;
        void onOk(bool) override { ++answers; }
    } listener;
    auto* map = add(stage.scene(), make<MapPicture>("UI", "map", CCSize{8, 6}));
    GlobelValue::isAllowedDownload = true;
    addToScene(make<CCDynamicDownloadDialog>(&listener));
    stage.tap("c206_1.png");
    stage.tap("Not now");
    EXPECT_FALSE(GlobelValue::isAllowedDownload);
    EXPECT_FALSE(GlobelValue::isShowDownloadComfirm);
    EXPECT_EQ(listener.answers, 0);
    map->improve(true);
    stage.run(0.1f);
    EXPECT_TRUE(stage.asked.empty());
    addToScene(make<CCDynamicDownloadDialog>(&listener));
    stage.tap("Go ahead");  // the question opens by itself, so this tap was meant for the map
    EXPECT_EQ(listener.answers, 0);
    stage.run(0.5f);
    stage.tap("Go ahead");
    EXPECT_TRUE(GlobelValue::isAllowedDownload);
    EXPECT_TRUE(GlobelValue::isShowDownloadComfirm);
    EXPECT_EQ(listener.answers, 1);
    map->improve();
    stage.run(0.1f);
    EXPECT_FALSE(stage.asked.empty());
}

TEST_F(Downloads, TryingAgainLoadsTheDetailsOfANewVersionThatWereUnreadable) {
    answer("latest.version = '9.9'");
    GlobelValue::gameUpdateInfo = {};
    GlobelValue::gameApkDownLoadPath = folder + "game.apk";
    stage.device.answers["isConnectWifi"] = true;
    {
        const BadWeb details("/Updol/download", BadWeb::Half);
        CCDirector::shared().replaceScene(make<CCGameUpdate>());
        stage.run(1);
        ASSERT_TRUE(stage.shows("The download was cut off. Go on with it?"));
    }
    stage.tap("OK");
    EXPECT_TRUE(stage.until([this] { return stage.device.wasCalled("installGameAPK"); }));
}

struct NewVersion : Downloads {
    GameServer server;
    // If the download stops after 3000 bytes, the rest begins like a web page.
    const std::string path = folder + "game.apk", whole = std::string(3000, 'a') + "<" + std::string(1999, 'b');

    NewVersion() {
        Transfer::standIn = nullptr;
        stage.device.answers["isConnectWifi"] = true;
        UpdateInfo& update = GlobelValue::gameUpdateInfo;
        update = {};
        update.file_path = "http://127.0.0.1:" + std::to_string(server.port) + "/game.apk";
        update.file_md5 = "B1C3683B07B9D525013A7C74611E2FCF";
        GlobelValue::gameApkDownLoadPath = path;
    }
    void start() { CCDirector::shared().replaceScene(make<CCGameUpdate>()), stage.frame(); }
    std::string asked() {
        server.accept();
        std::string head;
        while (!head.ends_with("\r\n\r\n")) head += server.read(1);
        return head;
    }
    void send(const std::string& head, const std::string& bytes) {
        server.write("HTTP/1.1 " + head + "\r\n\r\n" + bytes);
        server.hangUp();
    }
    bool isInstalled() const { return stage.device.wasCalled("installGameAPK"); }
};

TEST_F(NewVersion, AnInterruptedDownloadContinuesWhereItStopped) {
    start();
    asked();
    send("200 OK\r\nContent-Length: 5000", whole.substr(0, 3000));
    ASSERT_TRUE(stage.until([this] { return stage.shows("The download was cut off. Go on with it?"); }));
    EXPECT_FALSE(fs::exists(path));
    std::ofstream(path + ".part.new") << "left by a killed run";
    stage.tap("OK");
    EXPECT_NE(asked().find("Range: bytes=3000-"), std::string::npos);
    send("206 Partial Content\r\nContent-Range: bytes 3000-4999/5000\r\nContent-Length: 2000", whole.substr(3000));
    ASSERT_TRUE(stage.until([this] { return isInstalled(); }));
    EXPECT_EQ(stored("game.apk"), whole);
    EXPECT_FALSE(fs::exists(path + ".part.new"));
    EXPECT_TRUE(stage.shows("100.00%"));
}

TEST_F(NewVersion, AWrongAnswerDoesNotDamageThePartialDownload) {
    std::ofstream(path + ".part") << whole.substr(0, 3000);
    start();
    const std::string redirect = "302 Found\r\nLocation: http://10.1.1.1/";
    const std::pair<std::string, std::string> answers[] = {
        {"200 OK", "<script>location = '/login'</script>"},
        {"200 OK", "\n<html>Please log in.</html>"},
        {"200 OK", "Please log in."},
        {"200 OK", R"({"error":"login"})"},
        {"200 OK\r\nContent-Length: 5000", whole.substr(0, 2000)},  // the connection breaks again
        {redirect, "<html>Moved</html>"},
        {redirect, std::string(4000, 'm')},
    };
    for (const auto& [head, text] : answers) {
        // After an answer without a range, the game asks for the whole file.
        for (int i = 0; i < 2; ++i) asked(), send(head, text);
        ASSERT_TRUE(stage.until([this] { return stage.shows("The download was cut off. Go on with it?"); })) << text;
        stage.run(0.4f);  // until the player has seen the question
        stage.tap("OK");
    }
    EXPECT_NE(asked().find("Range: bytes=3000-"), std::string::npos);
    send("206 Partial Content\r\nContent-Range: bytes 3000-4999/5000\r\nContent-Length: 2000", whole.substr(3000));
    ASSERT_TRUE(stage.until([this] { return isInstalled(); }));
    EXPECT_EQ(stored("game.apk"), whole);
    EXPECT_FALSE(fs::exists(path + ".part.new"));
}

TEST_F(NewVersion, ASmallerVersionReplacesTheLongerBeginningOfAnOlderOne) {
    const std::string smaller(2'000'000, 's');
    GlobelValue::gameUpdateInfo.file_md5 = "723A1A9A114D8BC88A0A2E0C66891E3A";
    std::ofstream(path + ".part") << std::string(3'000'000, 'z');
    start();
    for (const std::string& bytes : {std::string("s"), smaller})
        asked(), send("200 OK\r\nContent-Length: 2000000", bytes);
    ASSERT_TRUE(stage.until([this] { return isInstalled(); }));
    EXPECT_EQ(stored("game.apk").size(), smaller.size());
}

TEST_F(NewVersion, ADownloadStartsAgainIfTheServerCannotResumeIt) {
    std::ofstream(path + ".part") << "older beginning";
    start();
    asked();
    send("200 OK\r\nContent-Length: 5000", whole);
    asked();
    send("200 OK\r\nContent-Length: 5000", whole);
    ASSERT_TRUE(stage.until([this] { return isInstalled(); }));
    EXPECT_EQ(stored("game.apk"), whole);
}

TEST_F(NewVersion, AnAlreadyCompleteDownloadIsInstalled) {
    const std::pair<const char*, std::string> answers[] = {
        {"416 Range Not Satisfiable\r\nContent-Length: 3", "no!"},
        {"200 OK\r\nContent-Length: 5000", whole},  // this server always sends the whole file
    };
    for (const auto& [head, bytes] : answers) {
        fs::remove(path);
        stage.device.calls.clear();
        std::ofstream(path + ".part") << whole;
        start();
        asked();
        send(head, bytes);
        ASSERT_TRUE(stage.until([this] { return isInstalled(); })) << head;
        EXPECT_EQ(stored("game.apk"), whole);
    }
}

TEST_F(NewVersion, ADownloadedVersionIsNotDownloadedAgain) {
    std::ofstream(path) << whole;
    start();
    ASSERT_TRUE(stage.until([this] { return isInstalled() || server.isCalled(); }));
    EXPECT_FALSE(server.isCalled());
    EXPECT_EQ(stored("game.apk"), whole);
}

TEST_F(NewVersion, ThePartialDownloadOfAnOlderVersionIsDiscarded) {
    std::ofstream(path + ".part") << std::string(1000, 'z');
    start();
    asked();
    send("206 Partial Content\r\nContent-Range: bytes 1000-4999/5000\r\nContent-Length: 4000", whole.substr(1000));
    ASSERT_TRUE(stage.until([this] { return server.isCalled(); }));
    EXPECT_EQ(asked().find("Range:"), std::string::npos);
    send("200 OK\r\nContent-Length: 5000", whole);
    ASSERT_TRUE(stage.until([this] { return isInstalled(); }));
    EXPECT_EQ(stored("game.apk"), whole);
}

TEST_F(NewVersion, ADamagedDownloadIsDeletedAndNotInstalled) {
    start();
    asked();
    send("200 OK\r\nContent-Length: 5", "wrong");
    const char* sorry = "The new version arrived damaged. Please start the game again";
    ASSERT_TRUE(stage.until([&] { return stage.shows(sorry); }));
    EXPECT_FALSE(isInstalled());
    EXPECT_TRUE(fs::is_empty(folder + "UI"));
    EXPECT_FALSE(fs::exists(path) || fs::exists(path + ".part"));
}

TEST_F(NewVersion, AnUpdateCanBeSkippedUnlessItIsRequired) {
    struct Opener : onSkipUpdate {
        int skips = 0;
        void onSkip() override { ++skips; }
    } opener;
    GlobelValue::gameUpdateInfo.update_c = {"A new campaign"};
    GlobelValue::gameUpdateInfo.is_force = true;
    addToScene(make<CCGameUpdateInfoDialog>(&opener));
    stage.frame();
    EXPECT_TRUE(stage.shows("A new campaign"));
    EXPECT_FALSE(stage.shows("What was mended"));
    stage.tap("Later");
    EXPECT_TRUE(stage.shows("The game can only go on with the new version"));
    stage.tap("OK");
    EXPECT_EQ(opener.skips, 0);
    GlobelValue::gameUpdateInfo.is_force = false;
    stage.tap("Later");
    EXPECT_EQ(opener.skips, 1);
    EXPECT_FALSE(stage.shows("A new campaign"));

    stage.device.answers["isConnectWifi"] = false;
    addToScene(make<CCGameUpdateInfoDialog>(&opener));
    stage.run(0.4f);
    stage.tap("Update");
    stage.tap("OK");
    EXPECT_TRUE(stage.device.wasCalled("goToWifi"));
}

}  // namespace
