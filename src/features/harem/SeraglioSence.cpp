/*
 * Builds the main page of the harem, with buttons to its other pages and with moving horses. The
 * data arrives in two steps: `load` requests the family, `loadBeauties` requests the beauties, and
 * only then does `build` add the buttons that need them. After that, `refreshWife` runs every
 * second, shows buttons that have become available, and starts the opening of a page that was
 * requested from outside. `m_wantedPage` connects these parts: a press on one of the page buttons
 * clears it, and `upForce` uses it up.
 */
#include "features/harem/SeraglioSence.h"

#include "app/AnimationMaker.h"
#include "features/chat/CCChatDialog.h"
#include "features/harem/Announcements.h"
#include "features/harem/CellaDialog.h"
#include "features/harem/Harem.h"
#include "features/horses/HorseDialog.h"
#include "features/school/SchoolDialog.h"
#include "login/road/CCSocketErrorLayer.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/family.h"
#include "state/general_growth.h"
#include "state/harem.h"
#include "ui/BackKey.h"
#include "ui/CCDialogBase1.h"
#include "ui/Tips.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<SeraglioSence> NAMELESS;

class SeraglioLayer : public CCLayer, public Widgets {
public:
    SeraglioLayer();

private:
    void load();
    void loadBeauties();
    void build();
    void playHorseActions();
    void tellOfBirth();
    void refreshWife(float = 0);
    void upForce(float);
    static void findCallback() { CCDialogBase1::openTab(Tab::BeautyTalents); }

    CCMenu* m_menu;
    CCMenuItem *m_roomButton = nullptr, *m_schoolButton = nullptr;
    // Taking the value also resets the global flag, so the request counts for this visit only. 1
    // opens the page of `findCallback`, 2 opens `CellaDialog`, and 0 opens nothing.
    int m_wantedPage = std::exchange(G::upForceFlag, 0);
};

SeraglioSence::SeraglioSence() { addChild(make<SeraglioLayer>(), 0, 10); }

// The button that leads to the city must exist before the server answers. Otherwise the player couldn't leave while the
// server is silent.
SeraglioLayer::SeraglioLayer() : m_menu(add(this, make<MyMenu>(), {}, 10)) {
    scaleToScreen(this);
    addSprite(this, "UI/a/xtmj.png", {}, BottomLeft, -1);
    addChild(make<CCSocketErrorLayer>());
    addChild(make<BackKey>());
    addTextBtn(m_menu, Harem::button("c55", "battle.group.text11", {750, 50}),
               [] { enterScene(make<CCMainCtiyScene>()); });
    load();
}

// If the reply is lost, the same step runs again. `build` can't run before this reply, because it
// reads the wife and the number of children.
void SeraglioLayer::load() {
    request(Packet_C2S_BosomFriendSysInfo(), {S_2_C_BOSOM_FRIEND_SYS_INFO}, &SeraglioLayer::loadBeauties, Quietly);
    whenLost(S_2_C_BOSOM_FRIEND_SYS_INFO, &SeraglioLayer::load);
}
// A loss here repeats only this second step. The family data from the first step stays valid.
void SeraglioLayer::loadBeauties() {
    request(Packet_C2S_BosomFriendNpcInfo(), {S_2_C_BOSOM_FRIEND_NPC_INFO}, &SeraglioLayer::build, Quietly);
    whenLost(S_2_C_BOSOM_FRIEND_NPC_INFO, &SeraglioLayer::loadBeauties);
}
void SeraglioLayer::build() {
    addTextBtn(m_menu, Harem::button("c55", "wifeandson.construction", {650, 50}),
               [] { addToScene(make<MerryConstructionLayer>(), 56); });
    addTextBtn(m_menu, Harem::button("c55", "wifeandson.headconschat", {70, 50}),
               [] { addToScene(make<CCChatDialog>(false), 55); });
    const auto addWay = [this](const char* picture, CCPoint at, void (*open)()) {
        // If the player opens a page himself, don't open the page that `G::upForceFlag` has asked for. Otherwise it
        // would cover his choice.
        const auto go = [this, open] {
            m_wantedPage = 0;
            open();
        };
        CCMenuItem* way = withIcon(addTextBtn(m_menu, {0, "c224", "", at}, go), picture);
        way->setScale(0.7f);
        return way;
    };
    addWay("d857_3.png", {510, 340}, findCallback);
    m_roomButton = addWay("d857_1.png", {715, 430}, CellaDialog::open);
    m_schoolButton = addWay("d857_2.png", {410, 440}, SchoolDialog::open);
    const auto& family = G::bosomFriendSysInfo;
    // The room is open to a player with a wife or a child, but the school needs a child. The
    // buttons exist in either case, so that `refreshWife` can show them later.
    show(m_roomButton, family.wifeId || family.childCount);
    show(m_schoolButton, family.childCount);

    constexpr int stableLevel = 160;
    // Below level 160, a sign with a text takes the place of the button to the stable.
    if (G::mainLevel() < stableLevel) {
        CCSprite* sign = addSprite(this, "UI/a/a787.png", {356, 166}, Middle, 1);
        addMultiLineLabel(sign, game_str("horse.info.text00"), {180, 0}, middle(sign), Red, AlignCentre, 18);
        addSpriteFrame(sign, "d998.png", {35, middle(sign).y});
    } else {
        CCMenuItem* stable = addWay("d857_4.png", {356, 166}, [] { HorseDialog::addDialogToScene(); });
        const auto showRedPoint = [stable] { CCDataTools::CheckRedpointTip(stable, 0, {90, 40}); };
        // Check once now for the present state. The next line repeats the check after each message
        // about red points.
        showRedPoint();
        await({S_2_C_RED_POINT_TIP}, showRedPoint, EachTime);
    }
    playHorseActions();
    tellOfBirth();
    // Start this last, because `refreshWife` uses the two buttons that are created above.
    schedule(&SeraglioLayer::refreshWife, 1);
}

void SeraglioLayer::playHorseActions() {
    static constexpr struct {
        const char* prefix;
        int frames;
        float cycle;
        CCPoint at;
        bool isMirrored = false;
    } horses[] = {{"xtmj_ma2_sw", 5, 2, {100, 370}},   {"xtmj_ma3_cc", 7, 1.5f, {272, 308}, true},
                  {"xtmj_ma3_cc", 7, 1.5f, {60, 140}}, {"xtmj_ma2_dj", 4, 1.5f, {218, 80}},
                  {"xtmj_ma1_dj", 4, 1.5f, {460, 60}}, {"xtmj_ma1_dj", 4, 1.5f, {520, 20}}};
    for (const auto& [prefix, frames, cycle, at, isMirrored] : horses) {
        // `std::string` is necessary here, because two C strings can't be joined with `+`.
        CCSprite* horse = addSpriteFrame(this, prefix + std::string("0000.png"), at, Middle, 10);
        // A negative horizontal scale mirrors the picture. The vertical scale stays positive, so
        // the horse keeps standing upright.
        horse->setScale(isMirrored ? -0.7f : 0.7f, 0.7f);
        horse->runAction(Do::forever(
            Do::animate(AnimationMaker::getAnimationByFrame4(prefix, "xiaoma.plist", frames, 0.4f), cycle)));
    }
}

void SeraglioLayer::tellOfBirth() {
    constexpr int season = 86400;
    if (G::isHasNewChild) return;  // the child has already been born, and `NewChildBornLayer` announces it
    for (const GeneralSchoolChild& child : G::generalSchoolChildren.children) {
        // The counter is global, so it outlives this page. At most one child is announced here,
        // and entering the page again shows nothing while the counter isn't 0.
        if (child.absence <= 0 || G::isFirstLoginBeaty) continue;
        ++G::isFirstLoginBeaty;
        // The division rounds down, and the 1 counts the season that has begun: an absence of
        // 90000 gives 1 + 1 = 2, and an absence of 100 gives 1.
        addChild(make<showBornLayer>(game_str("wifeandson.childBornTips") + to_str(child.absence / season + 1) +
                                     game_str("wifeandson.season") + game_str("wifeandson.childBornTips2")),
                 56);
    }
}

// A wife or a child can arrive while the page is open. This method only shows buttons and never
// hides them.
void SeraglioLayer::refreshWife(float) {
    if (G::bosomFriendSysInfo.wifeId) show(m_roomButton, true);
    if (G::bosomFriendSysInfo.childCount) show(m_schoolButton, true);
    // The delay of half a second is shorter than the interval of one second, so `upForce` normally
    // clears the page before the next call here. If the player presses a page button during the
    // delay, `upForce` finds 0 and opens nothing.
    if (m_wantedPage) scheduleOnce(&SeraglioLayer::upForce, 0.5f);
}
void SeraglioLayer::upForce(float) {
    const int page = std::exchange(m_wantedPage, 0);
    if (page == 1) findCallback();
    if (page == 2) CellaDialog::open();
}
