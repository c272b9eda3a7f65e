// Tests the small edition. Its package lacks many pictures, which the game downloads when a screen needs them.
#include <filesystem>

#include "engine/CCSprite.h"
#include "engine/Files.h"
#include "engine/Screen.h"
#include "features/chat/CCChatDialog.h"
#include "features/city_battle/CityBattle.h"
#include "features/general_growth/CCFightForceDialog.h"
#include "features/patrol/Patrol.h"
#include "features/plunder/CCPlunderSence.h"
#include "features/school/ChildNaming.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/EventIcons.h"
#include "hud/openers/Entries.h"
#include "net/messages/generals.h"
#include "net/messages/nation.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"
#include "state/medals.h"
#include "state/nation_politics.h"
#include "support/Apart.h"
#include "support/PlayerTest.h"
#include "ui/Dialog.h"
#include "ui/Openable.h"
#include "web/GetFile.h"

namespace {

// A test runs in three steps: open starts a screen, settle() drives frames until nothing is queued
// for download, and look checks what is shown. The fixture begins with the whole package, and
// play() switches to the small one beside it. So whatever a test does before it calls play() still
// uses the whole package.
struct SmallEdition : VeteranTest {
    // Opens a screen on a device that hasn't downloaded anything yet. Calls `look` when all downloads have ended.
    void play(
        const std::function<void()>& open, const std::function<void()>& look = [] {}) {
        // The path of the whole package must be taken before setPackage() changes it, because the
        // web replies below are still read from there.
        const std::string whole = Files::package(), storage = testing::TempDir() + "small_edition_test/";
        apart([&] {
            Files::setPackage(whole + "../small/");
            Files::setStorage(storage);
            // Without these two lines, a file that an earlier screen requested or a texture still
            // in memory could hide that a download is needed.
            GetFile::downloadFile.clear();
            TextureCache::shared().removeUnused();
            // The capture copies the previous handler as plain before the assignment replaces it.
            // A URL that contains /android/ is answered from the whole package: for
            // .../android/UI/a/a315.png, at + 9 skips the marker, and name becomes UI/a/a315.png.
            // Other requests go on to plain.
            Transfer::standIn = [&, plain = Transfer::standIn](const WebRequest& request) -> WebReply {
                const size_t at = request.url.find("/android/");
                if (at == request.url.npos) return plain(request);
                const std::string name = request.url.substr(at + 9);
                std::filesystem::create_directories(std::filesystem::path(storage + name).parent_path());
                // A file that the whole package lacks too gives an empty body with status 200, not
                // an error.
                return {200, {}, Files::read(whole + "assets/" + name).value_or("")};
            };
            open();
            settle();
            look();
        });
        std::filesystem::remove_all(storage);
    }
    // Opens a screen twice, and calls `look` each time. At first, its pictures arrive while the game opens it. The
    // second time, they are already on the device.
    void playTwice(const std::function<void()>& open, const std::function<void()>& look) {
        // Both rounds must run within a single play(), because play() clears the download list at
        // its start and deletes the storage at its end. This function does open, settle, look and
        // open; play() then adds the last settle and look.
        const auto openAgain = [&] { open(), settle(), look(), open(); };
        play(openAgain, look);
    }
    // True if the text or picture lies on this panel.
    static bool isOn(const char* panel, const std::string& shown) {
        // Only the middle of the item is compared with the panel, so its edges may stick out. On a
        // panel 400 wide with its middle at x = 400, the item's middle must lie between 200 and
        // 600, limits excluded. The result is false if either of them is absent.
        const Screen::Item board = Stage::find(panel), item = Stage::find(shown);
        return board.node && item.node && std::abs(item.middle.x - board.middle.x) < board.size.width / 2 &&
               std::abs(item.middle.y - board.middle.y) < board.size.height / 2;
    }
    // True if the picture is neither shrunk nor stretched.
    static bool hasOwnSize(const std::string& picture) {
        // The size on the screen is compared with that of the texture. If the picture isn't shown,
        // the result is false and no texture is loaded for the comparison.
        const Screen::Item item = Stage::find(picture);
        return item.node && item.size == TextureCache::shared().add(picture)->size();
    }
    // A finished download can cause the next one, so wait several times.
    void settle() {
        // A round runs at least one frame and goes on until no file is Queued. Then it lets 0.4
        // seconds pass in one frame, in which a screen can react to its new files and queue more.
        const auto isQueued = [](const auto& file) { return file.second == GetFile::Queued; };
        for (int round = 0; round < 8; ++round) {
            do stage.frame();
            while (std::ranges::any_of(GetFile::downloadFile, isQueued));
            CCDirector::shared().frame(0.4f);
        }
        // Since play() calls settle(), every test that uses play() also checks this.
        EXPECT_FALSE(stage.shows("CCResourceDownload"));
    }
};

TEST_F(SmallEdition, EventScreensUsePicturesOnlyAfterTheirDownload) {
    auto* hud = make<CCGamePublicWidget>(true);
    stage.scene()->addChild(hud, 0, CCGamePublicWidget::Tag);
    stage.frame();
    // Each icon gets its own play(), so no screen can profit from pictures that the one before it
    // has fetched. No look is passed: the screen only has to get through open() and settle().
    for (const EventIcon& icon : eventIcons()) {
        SCOPED_TRACE(icon.look.title.frame);
        if (icon.isShown()) play([&] { icon.open(*hud); });
    }
}

TEST_F(SmallEdition, AfterACityBattleTheDailyMissionsShowTheirPictures) {
    const auto leave = [] {
        CCScene* city = CityBattle::returnToCity();
        // The widget is found by its tag in the new scene, and the missions are opened at once,
        // before settle() has given the city's pictures time to arrive.
        static_cast<CCGamePublicWidget*>(city->getChildByTag(CCGamePublicWidget::Tag))->enterDailyMission();
    };
    play(leave, [&] { EXPECT_TRUE(stage.shows("CCDailyMissionIcon") && stage.shows("c272_1.png")); });
}

// The player wins a second medal while the pictures for the first notice are still being downloaded.
TEST_F(SmallEdition, ASecondMedalDoesNotChangeTheNoticeOfTheFirst) {
    // Winning a medal only changes this global id. It is already 1 when the pictures arrive, so
    // the notice that was opened with 3 must have kept what it needs by itself.
    const auto win = [](uint32_t medal) { GlobelValue::s_getMedal.medalId = medal; };
    const auto open = [&] {
        win(3);
        EXPECT_TRUE(Openable::open("CCMedalGetNotice"));
        // The text is still absent right after opening. This shows that the notice is waiting and
        // that the second medal comes during the wait.
        EXPECT_FALSE(stage.shows("A new medal"));
        win(1);
    };
    play(open, [&] { expect({"A new medal", "Jade turtle"}); });
}

TEST_F(SmallEdition, DownloadedPicturesOfMaterialsHaveTheNormalSize) {
    const std::string general = "player.generals[" + std::to_string(GlobelValue::generalList[0]->generalId) + "]";
    open("CCGeneralDialog", general + ".kind = 12 " + general + ".leads = 12 asks(C_2_S_ALLGENERAL_INFO)");
    // The dialog was opened with the whole package, so this tap is the first step on the small
    // one. The picture of the material must have a width of 60 although it arrives late.
    play([&] { stage.tap("Reinforce"); },
         [] { EXPECT_FLOAT_EQ(Stage::find("Image/Material/dust.png").size.width, 60); });
}

TEST_F(SmallEdition, APanelInTheAchievementsDialogHasItsTitleAtTheTop) {
    const auto look = [] {
        const Screen::Item pane = Stage::find("UI/a/a315.png"),
                           title = Screen::findText(game_str("dialog.achievement.challenge"));
        ASSERT_TRUE(pane.node && title.node);
        // y grows upwards, so the distance from the top is the parent's height minus y. In a
        // parent 300 high, the title must be at 289. A title placed while the height was still 0
        // would be at -11, and the distance would be 311.
        EXPECT_EQ(title.node->getParent()->getContentSize().height - title.node->getPosition().y, 11);
    };
    play([] { EXPECT_TRUE(Openable::open("CCAchievementDialog")); }, look);
}

// The scene may miss messages while its pictures are being downloaded. So it must enter the battle again.
TEST_F(SmallEdition, ABattleIsEnteredAgainAfterItsPicturesWereDownloaded) {
    open("WarFightScene", "player.worldWar.lord, player.worldWar.ends = 1, now() + 3725");
    // Forgets what was sent while the first scene opened, so that the exit found below comes from
    // the battle.
    stage.sent.clear();
    const std::string folder = testing::TempDir() + "without_battles/";
    const auto open = [&] {
        using std::filesystem::copy_options;
        // At this point, the package is the small one. Its copy lacks the plist, which forces the
        // battle's scene to wait for a download. With skip_existing, a folder left behind by an
        // earlier run doesn't stop the copy.
        std::filesystem::copy(Files::package(), folder, copy_options::recursive | copy_options::skip_existing);
        std::filesystem::remove(folder + "assets/Image/WarBg/tz_d_11.plist");
        Files::setPackage(folder);
        CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(3));
        GlobelValue::s2c_msg[S_2_C_WORLD_CITY_BATTLE_PLAYER] = true;
    };
    play(open, [&] {
        // The exit shows that the battle was left. The 3 shows that the server nevertheless has
        // the player in it afterwards; it is the number given to the scene above.
        EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_WorldCityBattleExit>());
        EXPECT_EQ(stage.atServer("player.watches.warBattle"), "3");
    });
    std::filesystem::remove_all(folder);
}

TEST_F(SmallEdition, ACityBattleThatEndsDuringTheDownloadIsNotEntered) {
    bool hasEntered = false;
    const auto open = [&] {
        // This is a reference to the global state, so the waiting code sees both assignments. The
        // state is InBattle when the player asks to enter, but Open before the pictures arrive.
        // Checking it only at the start would let the player in.
        uint8_t& state = GlobelValue::s_cityDefenseBattleStatus.state;
        state = Protocol::Packet_S2C_CityDefenseBattleStatus::InBattle;
        Openers::enterCityDefence(*addToScene(make<Dialog>()), [&] { hasEntered = true; });
        state = Protocol::Packet_S2C_CityDefenseBattleStatus::Open;
    };
    play(open, [&] {
        // A callback that comes a little late would go unnoticed without this extra second.
        stage.run(1);
        EXPECT_FALSE(hasEntered);
    });
}

TEST_F(SmallEdition, APlunderWarShowsPointsEvenIfTheyArriveDuringTheDownload) {
    const auto open = [&] {
        GlobelValue::plunderOpenWarWindow = {.sponsorCountryId = 3};
        CCDirector::shared().replaceScene(CCPlunderSence::scene());
        // Both messages come directly after the scene change, before settle() lets the downloads
        // finish. Their points, 41 and 42, must not get lost until the scene can show them.
        arrives(
            "send(S_2_C_UPDATE_PLUNDER_WAR_INTEGAL, u8(3), u8(3), u32(41), u32(7)) "
            "send(S_2_C_UPDATE_PLUNDER_WAR_INTEGAL, u8(3), u8(2), u32(42), u32(7))");
    };
    play(open, [&] { expect({"41", "42"}); });
}

TEST_F(SmallEdition, MissingBackgroundsAppearAfterTheirDownload) {
    const struct {
        const char *screen, *picture;
    } cases[] = {
        {"CCPlayerInfoDialog", "UI/a/a679.png"},       {"CCItemCastDialog", "UI/a/a403.png"},
        {"CCDecomposeGeneralDialog", "UI/a/a589.png"}, {"CPariteBusinessDialogNew", "UI/a/a825.png"},
        {"CCGeneralLinkPanle", "UI/a/a851.png"},       {"CCityBattleStatusRight", "UI/a/a502.png"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.screen);
        const auto look = [&] {
            // Finding the node isn't enough, because a sprite whose picture hasn't arrived may
            // exist with a width of 0.
            const CCNode* sprite = Screen::find(one.picture).node;
            EXPECT_TRUE(sprite && sprite->getContentSize().width > 0);
            // This guards the table above: a picture in the small package needs no download, so
            // its case would prove nothing.
            EXPECT_FALSE(Files::inPackage(one.picture));
        };
        play([&] { EXPECT_TRUE(Openable::open(one.screen)); }, look);
    }
}

TEST_F(SmallEdition, RenamingAChildHasItsTitleOnThePanelEvenIfThePlayerComesFromTheListOfHisStrengths) {
    const auto open = [&] {
        auto* strengths = addToScene(make<CCFightForceDialog>());
        // Each step waits for its own downloads, so the dialog for the name opens above screens
        // that are already complete.
        settle();
        strengths->goTo(CCFightForceDialog::Wife);
        settle();
        EXPECT_TRUE(stage.shows("SeraglioSence"));
        addToScene(make<CChangeChildNameDialog>(0, nullptr));
    };
    playTwice(open, [] {
        for (const char* shown : {"createAccount.notice.changeName", "wifeandson.onekeysendgift.text4"})
            EXPECT_TRUE(isOn("UI/a/a537.png", game_str(shown))) << shown;
    });
}

TEST_F(SmallEdition, TheChainsOfEventsHaveTheirTitleAndCloseButtonOnThePanel) {
    playTwice([] { EXPECT_TRUE(Openable::open("CCAwakenNoticeDialog")); },
              [] {
                  EXPECT_TRUE(isOn("UI/a/a514.png", "Chains of events"));
                  EXPECT_TRUE(isOn("UI/a/a514.png", "c52_1.png"));
              });
}

TEST_F(SmallEdition, EachDrawOfAPatrolShowsItsPicturesInTheirOwnSize) {
    const auto look = [&] {
        // The tap at the end of a round starts the next draw, and settle() fetches its pictures
        // before the loop waits for the animation. As playTwice() calls look twice, six draws are
        // checked. The draw that follows the third tap isn't.
        for (int draw = 0; draw < 3; ++draw) {
            stage.run(1.5f);  // the pictures appear at the end of an animation
            for (int position = 0; position < Patrol::Positions; ++position) {
                // The name comes from the state of the patrol, not from the screen. So a picture
                // left over from the previous draw is noticed, unless both draws gave the same
                // one.
                const std::string picture = "Image/" + Patrol::drawn(position).text("icon");
                EXPECT_TRUE(hasOwnSize(picture)) << draw << " " << picture;
            }
            stage.tap(CCPoint{313, 168});  // draws another area
            settle();
        }
    };
    playTwice([] { EXPECT_TRUE(Openable::open("CCPatrolDialog")); }, look);
}

TEST_F(SmallEdition, TheBackgroundOfTheCaravansHasItsOwnSize) {
    playTwice([] { EXPECT_TRUE(Openable::open("CTravelDialog")); }, [] { EXPECT_TRUE(hasOwnSize("UI/a/a405.png")); });
}

TEST_F(SmallEdition, AHorseInTheChatHasItsLevelBelowItsName) {
    const auto open = [] { addToScene(make<CCChatDialog>(false))->menuLinkCallback("event:30,22,250"); };
    playTwice(open, [] {
        const Screen::Item name = Stage::find("Red hare"), level = Stage::find("Level");
        ASSERT_TRUE(name.node && level.node);
        // y grows upwards, so a positive difference means that the level is lower. It must exceed
        // 15, because two lines that almost cover each other would differ a little too.
        EXPECT_GT(name.middle.y - level.middle.y, 15);
    });
}

}  // namespace
