// Two dialogs of the edition for the Pelto platform: the player's friends, and invitations to the game.
#include "app/CCGameSysTools.h"
#include "config/lookups/entries.h"
#include "config/numberedKey.h"
#include "features/profile/CCSysDialog.h"
#include "features/recharge/platform/PeltoPanels.h"
#include "net/MyThread.h"
#include "ui/DoubleTap.h"
#include "web/CCGameHttp.h"

using User = GameUserData;

class PeltoDialog : public SystemPage {
protected:
    PeltoDialog() : SystemPage(make<MyMenuNotPass>()) {
        addLabel(this, game_str("pelto.dialog.text1"), {400, 425}, PeltoHeading, 18);
    }
    template <class Other>
    void addWayTo(const char* key, CCPoint at) {
        addTextBtn(m_menu, {0, "c47", key, at, Cream}, [this](CCObject*) {
            addToScene(make<Other>());
            removeFromParent();
        });
    }
};

class CCPeltoFriendDialog : public PeltoDialog {
public:
    CCPeltoFriendDialog();

private:
    CCProgressBar* addGiftCounter();
    void storyFunc();

    DoubleTap m_stories;
};
class CCPeltoFriendAddDialog : public PeltoDialog {
public:
    CCPeltoFriendAddDialog();
};

// If the player hasn't logged in through the platform, his friends and his id are missing. Get the friends from the
// device, and use his login name as the id.
static const Opens<CCPeltoFriendDialog> NAMELESS{[] {
    if (User::s_firendsJson.empty()) User::s_firendsJson = CCGameSysTools::getInfo("getFriendsJson");
    if (User::s_pelto_userid.empty()) User::s_pelto_userid = MyThread::username;
    addToScene(make<CCPeltoFriendDialog>());
}};
static const Opens<CCPeltoFriendAddDialog> NAMELESS;

CCPeltoFriendDialog::CCPeltoFriendDialog() {
    add(m_menu,
        make<CCMenuItemSprite>(peltoPicture("btn_test.png"), peltoPicture("btn_test.png"),
                               Callback<CCObject*>(this, &CCPeltoFriendDialog::storyFunc)),
        {655, 421});
    addTextBtn(m_menu, {0, "c47", "pelto.dialog.text2", {590, 50}, Cream},
               {this, &CCPeltoFriendDialog::menuCloseCallback});
    addWayTo<CCPeltoFriendAddDialog>("pelto.dialog.text4", {347, 90});
    auto* friends = add(this, make<CCPeltoFriendsList>());
    auto* gifts = add(this, make<CCPeltoGiftsList>([bar = addGiftCounter()] {
                          movePeltoBar(bar, float(User::s_gift_count_today) * 100 / 40);
                      }));

    CCGameHttp::sharedGameHttp()->getPeltoRank();
    when([] { return !CCGameHttp::getPeltoRankEnd.empty(); },
         [=, this] {
             friends->updateInfos();
             gifts->updateInfos();
             addLabelBtn(m_menu, 0, User::s_notice_text, {590, 380}, Yellow)->setCallback([](CCObject*) {
                 CCGameSysTools::toPay(User::s_notice_url);
             });
         });
}

CCProgressBar* CCPeltoFriendDialog::addGiftCounter() {
    CCSprite* frame = addSprite(this, "b33.png", {585, 120});
    CCProgressBar* bar = addPeltoBar(frame, "b34.png", 5);
    for (int i = 0; i < 4; ++i) {
        const float x = 85 * float(i);
        addSprite(frame, "d859.png", {90 + x, middle(frame).y});
        addLabel(addSprite(frame, "d860.png", {85 + x, -15}), to_str(10 * (i + 1)), {20, 13}, Cream);
        addLabel(frame, game_str(numberedKey("pelto.dialog.text%d", 17 + i)), {75 + x, 30}, Cream);
    }
    return bar;
}

void CCPeltoFriendDialog::storyFunc() {
    if (m_stories.noteHastyTap(0)) return;  // otherwise a double tap would post the story twice
    const int rest = int(strtoll(User::s_loginname.c_str(), nullptr, 10) % 1000), id = rest ? rest : 1;
    const CCXMLData general = CCDataTools::getGeneralInfo(id);
    if (!general) return tell("general " + to_str(id) + " not found", OneLine, 55);
    const std::string picture = "Image/" + general.text("icon");
    const std::string story = general.text("name") + "," + picture + "," + general.text("leader") + "," +
                              general.text("strength") + "," + general.text("intellect");
    buildWith(
        {picture.c_str()}, [story] { CCGameSysTools::setInfo("peltoStory", story); },
        [this] { tell(game_str("download.texttext1"), OneLine, 55); });
}

CCPeltoFriendAddDialog::CCPeltoFriendAddDialog() {
    auto* panel = add(this, make<CCPeltoFriendsAddList>());
    addWayTo<CCPeltoFriendDialog>("pelto.dialog.text5", {570, 50});
    addLabel(this, game_str("pelto.dialog.text9"), {600, 380}, Cream, 18);
    for (int i = 0; i < 5; ++i) {
        const float y = 325 - 45 * float(i);
        addSpriteFrame(this, "d625.png", {470, y})->setScale(0.35f);
        addLabel(this, game_str(numberedKey("pelto.dialog.text%d", 10 + i)), {505, y}, Cream, AlignLeft, 18);
    }
    addSprite(this, "BW031hg.png", {430, 147})->setScale(0.4f);

    CCGameHttp::sharedGameHttp()->invitedFriendCheck("");
    when([] { return !CCGameHttp::invitedCheckEnd.empty(); }, [panel] { panel->updateInfos(); });
}
