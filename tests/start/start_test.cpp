// Tests the start of the game, its time in the background, and functions that the Java application calls.
#include <gtest/gtest.h>
#include <jni.h>

#include <algorithm>
#include <filesystem>

#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/Files.h"
#include "engine/Screen.h"
#include "engine/Sound.h"
#include "start/GameApp.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "support/Stage.h"
#include "ui/Dialog.h"
#include "ui/Openable.h"

extern "C" {
// Java finds a native method by a name made of its package, class and method, so these names need
// C linkage and must not change. The tests pass nullptr for both arguments, which works as long as
// the functions use neither.
void Java_com_vorn_jni_tool_KepVornJniTool_ExchangeAcc(JNIEnv*, jclass);
jboolean Java_com_vorn_jni_tool_KepVornJniTool_GetConnectServer(JNIEnv*, jclass);
void Java_vn_hulb_fennimormb_KepVornJniTool_CppVnLoginGame(JNIEnv*, jclass);
void Java_com_vorn_jni_tool_KepVornJniTool_DirectorEnd(JNIEnv*, jclass);
}

namespace {

// Each test begins with an empty storage folder and a device that answers calls from a table and
// records them. The app is declared after the stage and is therefore destroyed first, while the
// device can still take calls.
struct Start : testing::Test {
    std::string storage = testing::TempDir() + "start_test/";
    Stage stage{{1280, 720}};
    GameApp app;

    Start() {
        std::filesystem::remove_all(storage);
        std::filesystem::create_directories(storage + "UI");
        stage.device.answers["getSdCardPath"] = storage;
    }
    // The storage path is global and would otherwise stay set for the tests that follow.
    ~Start() override { Files::setStorage(""); }

    // Compares only the beginning of a call, so createDir finds createDir(Map) as well as
    // createDir().
    std::vector<std::string> callsOf(const std::string& method) const {
        std::vector<std::string> found;
        std::ranges::copy_if(stage.device.calls, std::back_inserter(found),
                             [&](const std::string& call) { return call.starts_with(method); });
        return found;
    }
    // The result is the number of calls if this one was never made, so it sorts behind all calls
    // that were.
    size_t firstCall(const std::string& call) const {
        return size_t(std::ranges::find(stage.device.calls, call) - stage.device.calls.begin());
    }
    bool isOnScreen(const char* name) const { return Screen::find(name).node; }
};

TEST_F(Start, TheGameReadsTheDevicesSettingsAndShowsTheLaunchScreen) {
    stage.device.answers["getEffectSound"] = "0.25";
    // This is not a number, so the volume of the music must become 0 below.
    stage.device.answers["getBackSound"] = "loud";
    stage.device.answers["getChanelPlatForm"] = "KEPdumal";
    stage.device.answers["getTrueVersion"] = "2.0";
    ASSERT_TRUE(app.launch());
    stage.frame();

    const std::vector<std::string> directories = callsOf("createDir");
    // The list includes createDir(apk). The indices below count from 0, so a folder added in the
    // middle shifts all later ones.
    ASSERT_EQ(directories.size(), 66u);
    EXPECT_EQ(directories[2], "createDir()");
    EXPECT_EQ(directories[55], "createDir(Image/Pelto)");  // the portraits in CCPeltoFriendDialog
    EXPECT_EQ(directories[57], "createDir(Map)");
    EXPECT_EQ(directories[58], "createDir(Map/Map_zh_CN)");
    EXPECT_EQ(directories[65], "createDir(Xml/Xml_zh_CN)");
    const char* const order[] = {"getSdCardPath", "createDir(apk)", "isDebugAble",   "getGameVersionName",
                                 "isSmall",       "isNeedCheck",    "getServerFlag", "getBackSound",
                                 "getDeveiceId",  "gameBegin(__)"};
    // A call that was never made has an index past the end. That breaks the order if a call that
    // was made follows it, but goes unnoticed at the end of the list. Therefore the last call is
    // checked once more.
    EXPECT_TRUE(std::ranges::is_sorted(order, {}, [&](const char* call) { return firstCall(call); }));
    EXPECT_TRUE(stage.device.wasCalled("gameBegin(__)"));

    EXPECT_EQ(GlobelValue::s_isOpenDebug, "false");
    EXPECT_EQ(GlobelValue::true_version, "2.0");
    EXPECT_EQ(GlobelValue::gameApkDownLoadPath, storage + "apk/kep_vorn.apk");
    // The layout is 800x480: 1280 / 800 = 1.6 and 720 / 480 = 1.5.
    EXPECT_FLOAT_EQ(GlobelValue::scaleX, 1.6f);
    EXPECT_FLOAT_EQ(GlobelValue::scaleY, 1.5f);
    EXPECT_FLOAT_EQ(GlobelValue::effecSoundVoice, 0.25f);
    EXPECT_EQ(GlobelValue::backSoundVoice, 0);
    EXPECT_EQ(Sound::music(), "Sound/startgame.mp3");
    EXPECT_TRUE(isOnScreen("CCGameLanch"));
}

TEST_F(Start, WithoutStorageOnlyAnErrorMessageAppears) {
    stage.device.answers["getSdCardPath"] = "";
    // The launch still counts as successful, because the message can only be shown by a running
    // game.
    EXPECT_TRUE(app.launch());
    stage.frame();
    EXPECT_TRUE(isOnScreen("sdcardPath=NULL"));
    EXPECT_TRUE(isOnScreen("Error"));
    EXPECT_FALSE(isOnScreen("CCGameLanch"));
    // The whole list is compared, so the game must not ask the device anything else after the
    // empty answer.
    EXPECT_EQ(stage.device.calls, std::vector<std::string>{"getSdCardPath"});
}

TEST_F(Start, TheSmallEditionReplacesCopiedFilesOnlyAfterAnUpdate) {
    stage.device.answers["getGameVersionName"] = "1.2";
    app.launch();
    EXPECT_EQ(callsOf("CopySingleFile").size(), 0u);  // only the small edition copies sprite sheets

    stage.device.answers["isSmall"] = "true";
    stage.device.answers["isNeedCheck"] = "1.2";
    // This launch asks for the copies, but the device only records the calls. So the two files
    // written below are the only ones that count as already copied.
    app.launch();
    stage.device.calls.clear();
    for (const char* file : {"UI/loading1.plist", "UI/c_1.plist"}) Files::write(storage + file, *Files::read(file));
    app.launch();
    // One file in each of the two groups is already there. This leaves 29 and 11, which makes 40.
    EXPECT_EQ(callsOf("CopySingleFile").size(), 30u - 1 + 12 - 1);
    EXPECT_FALSE(stage.device.wasCalled("CopySingleFile(UI/loading1.plist)"));
    EXPECT_TRUE(stage.device.wasCalled("CopySingleFile(UI/loading1.pvr.ccz)"));

    stage.device.calls.clear();
    stage.device.answers["isNeedCheck"] = "1.1";
    app.launch();
    // Now isNeedCheck differs from the game's version, 1.2. The group of 12 is copied completely,
    // including c_1.plist, while the file that exists in the group of 30 is still left alone: 29 +
    // 12 = 41.
    EXPECT_EQ(callsOf("CopySingleFile").size(), 30u - 1 + 12);
    EXPECT_TRUE(stage.device.wasCalled("CopySingleFile(UI/c_1.plist)"));
}

TEST_F(Start, TheLoginBeginsAfterThreeSeconds) {
    app.launch();
    // The two runs stop at 2.9 and 3.1 seconds, just before and just after the change of screens.
    stage.run(2.9f);
    EXPECT_TRUE(isOnScreen("UI/i_03.png"));
    EXPECT_FALSE(isOnScreen("CCGameEnter"));
    stage.run(0.2f);
    EXPECT_TRUE(isOnScreen("CCGameEnter"));
    EXPECT_FALSE(stage.device.wasCalled("loginSdk"));
}

TEST_F(Start, AGameFromTheKepmorlChannelWaitsForTheChannelsLogin) {
    stage.device.answers["getChanelPlatForm"] = "kepmorl";
    app.launch();
    stage.run(5.9f);
    EXPECT_TRUE(isOnScreen("UI/i_velnir.png"));
    EXPECT_FALSE(stage.device.wasCalled("loginSdk"));
    stage.run(5);  // the login starts after 6 seconds; then the game looks for an account every 2 seconds
    EXPECT_TRUE(stage.device.wasCalled("loginSdk"));
    stage.device.answers["getAccountInfo"] = "player1";
    // The searches at 8 and 10 seconds found nothing. The account becomes known at 10.9 seconds,
    // so the search at 12 finds it. The next screen isn't there at 12.9 seconds yet, but it is at
    // 13.2.
    stage.run(2);
    EXPECT_FALSE(isOnScreen("CCGameEnter"));
    stage.run(0.3f);
    EXPECT_TRUE(isOnScreen("CCGameEnter"));
}

// The login never ends if the player closes the channel's page.
TEST_F(Start, IfTheChannelsLoginNeverEndsThePlayerCanTryAgain) {
    stage.device.answers["getChanelPlatForm"] = "kepmorl";
    app.launch();
    stage.run(27);
    // After 27 seconds, the login has been running for 21 without an account. Its call is
    // forgotten here, so that the loginSdk found below can only come from the tap on OK.
    stage.device.calls.clear();
    stage.tap("OK");
    EXPECT_TRUE(stage.device.wasCalled("loginSdk"));
    CCDirector::shared().backKey();
    stage.frame();
    EXPECT_TRUE(isOnScreen("Do you want to leave the game?"));
}

TEST_F(Start, TheKepmorlChannelsLoginIsSkippedIfTheAccountIsKnown) {
    stage.device.answers["getChanelPlatForm"] = "kepmorl";
    stage.device.answers["getAccountInfo"] = "player1";
    app.launch();
    // With a known account, the next screen comes after about 4 seconds, which is sooner than the
    // 6 seconds before a login would start.
    stage.run(3.9f);
    EXPECT_FALSE(isOnScreen("CCGameEnter"));
    stage.run(0.3f);
    EXPECT_TRUE(isOnScreen("CCGameEnter"));
    EXPECT_FALSE(stage.device.wasCalled("loginSdk"));
}

TEST_F(Start, TheLaunchScreenWaitsWhileTheGameIsInTheBackground) {
    app.launch();
    app.setInBackground(true);
    // These 4 seconds would be enough to leave the launch screen, which takes 3. They must not
    // count, so the game still has to wait after its return.
    stage.run(4);
    app.setInBackground(false);
    stage.frame();
    EXPECT_TRUE(isOnScreen("CCGameLanch"));
    stage.run(3.1f);
    EXPECT_TRUE(isOnScreen("CCGameEnter"));
}

TEST_F(Start, AButtonHeldWhenTheGameGoesToTheBackgroundDoesNothing) {
    app.launch();
    stage.frame();
    int pressed = 0;
    auto* button = make<CCMenuItemLabel>(make<CCLabel>("Buy", 24.f), [&](CCObject*) { ++pressed; });
    addToScene(make<CCMenu>(std::initializer_list<CCMenuItem*>{button}));
    stage.touchDown(stage.placeOf("Buy"));
    // Going to the background has to cancel the touch that has just begun. The tap in the corner
    // then ends at another place and must not trigger the button. The last tap shows that the menu
    // still accepts new touches.
    app.setInBackground(true);
    app.setInBackground(false);
    stage.tap(CCPoint{1200, 700});
    EXPECT_EQ(pressed, 0);
    stage.tap("Buy");
    EXPECT_EQ(pressed, 1);
}

TEST(Quitting, SavesTheVolumeOfTheMusicIfTheSettingsAreOpen) {
    Stage stage;
    auto app = std::make_unique<GameApp>();
    Openable::open("CSysSettingDialog");
    stage.frame();
    GlobelValue::backSoundVoice = 0.25f;
    // Destroying the app is how the game quits here, and the stage must outlive it to record the
    // call. The volume changed after the dialog had opened, so the value at the time of quitting
    // has to be saved.
    app.reset();
    EXPECT_TRUE(stage.device.wasCalled("setBackSound(0.25)"));
}

TEST(JavaCallbacks, ChangingTheAccountStartsANewLoginOnTheKepmorlChannel) {
    Stage stage;
    stage.device.answers["getAccountInfo"] = "player2";
    GlobelValue::current_chanel_flag = "zarvotg";
    // On a channel other than kepmorl, the scene must stay and a dialog opens in it. The pointer
    // is kept to compare the scenes.
    CCScene* const scene = stage.scene();
    Java_com_vorn_jni_tool_KepVornJniTool_ExchangeAcc(nullptr, nullptr);
    stage.frame();
    EXPECT_EQ(stage.scene(), scene);
    EXPECT_TRUE(Screen::find("CCExchangeAccountDialog").node);
    scene->removeAllChildren();

    addToScene(make<Dialog>(), 60);  // the next dialog must open above this one
    Java_com_vorn_jni_tool_KepVornJniTool_ExchangeAcc(nullptr, nullptr);
    stage.frame();
    // The children are in drawing order, so the last one is at the top, above the dialog at 60.
    EXPECT_EQ(Screen::className(typeid(*scene->getChildren().back())), "CCExchangeAccountDialog");

    GlobelValue::current_chanel_flag = "kepmorl";
    Java_com_vorn_jni_tool_KepVornJniTool_ExchangeAcc(nullptr, nullptr);
    // A new scene takes over at the next frame, so a frame must pass before the scene is read.
    stage.frame();
    EXPECT_EQ(Screen::className(typeid(*stage.scene())), "CCGameChanglePlayerSence");
    EXPECT_EQ(GameUserData::s_loginname, "player2");
    // The channel is global and would carry over into later tests.
    GlobelValue::current_chanel_flag.clear();
}

TEST(JavaCallbacks, AServerCountsAsChosenOnceItsAddressIsKnown) {
    // The address is the third field. It can be absent because the list is too short, or present
    // but empty, and neither counts as chosen.
    const std::pair<std::vector<std::string>, bool> cases[] = {
        {{}, false}, {{"1", "name"}, false}, {{"1", "name", ""}, false}, {{"1", "name", "host"}, true}};
    for (const auto& [fields, chosen] : cases) {
        GameUserData::s_serverInfo = fields;
        EXPECT_EQ(Java_com_vorn_jni_tool_KepVornJniTool_GetConnectServer(nullptr, nullptr), chosen);
    }
    GameUserData::s_serverInfo = {};
}

TEST(JavaCallbacks, TheLoginOfTheVietnameseEditionTellsTheGameTheAccountsName) {
    Stage stage;
    stage.device.answers["getAccountInfo"] = "player3";
    // This single call has to set both flags and fetch the account's name from the device.
    Java_vn_hulb_fennimormb_KepVornJniTool_CppVnLoginGame(nullptr, nullptr);
    EXPECT_TRUE(GameUserData::s_isVNSdkLogined && GameUserData::s_isLogined);
    EXPECT_EQ(GameUserData::s_loginname, "player3");
    Java_com_vorn_jni_tool_KepVornJniTool_DirectorEnd(nullptr, nullptr);
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

}  // namespace
