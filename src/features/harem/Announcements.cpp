/*
 * Shows speeches, pictures and help on top of the harem's pages. Announcements share one tag, by
 * which `putUp` replaces the previous one. The timer and a tap both end in `menuCloseCallback`,
 * and the subclasses override it to add their next step. A proposal goes from the speech to the
 * duel, then to the wedding picture with its announcement, and at last to the new rooms.
 */
#include "features/harem/Announcements.h"

#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/harem/CellaDialog.h"
#include "features/harem/Harem.h"
#include "net/messages/character.h"
#include "state/chooseReport.h"
#include "state/fightForce.h"
#include "state/harem.h"
#include "ui/Overlay.h"
#include "ui/tellForceChange.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const Opens<MerryConstructionLayer> NAMELESS;
static constexpr int AnnouncementTag = 199, AnnouncementZ = 56;

static CCSprite* addSpeech(Dialog& dialog, const std::string& picture, const std::string& text) {
    const Harem::SpeechPanel speech(dialog, text);
    addPicture(speech.frame, picture, {.scale = 0.8f});
    return speech.panel;
}

showLayer::showLayer(int womanId, const std::string& text) {
    // A person without a record still gets a portrait, from the default picture.
    const Harem::Woman woman(womanId);
    addLabel(addSpeech(*this, woman.record ? woman.icon() : "d756.png", text), woman.name(), {80, 23});
    scheduleOnce(&showLayer::closeSchedule, 2);
}
void showLayer::closeSchedule(float) {
    // A tap also comes here before the two seconds are over. Stop the timer, because a subclass
    // may stay open after `menuCloseCallback`.
    unschedule(&showLayer::closeSchedule);
    menuCloseCallback();
}

static void putUp(showLayer1* announcement) {
    // Close the old announcement before the new one gets the tag. In the other order, the search
    // by tag could find the new one.
    showLayer1::closeAll();
    addToScene(announcement, AnnouncementZ)->setTag(AnnouncementTag);
}
void showLayer1::closeAll() { closeOverlay(AnnouncementTag); }
void showLayer1::announce(int womanId, const std::string& text) { putUp(make<showLayer1>(womanId, text)); }

namespace {

// An announcement that appears four seconds after a picture.
class Celebration : public showLayer1 {
public:
    static void begin(const char* file, int womanId, const std::string& text, Callback<> shown, Callback<> closed) {
        auto* picture = addToScene(make<MerryAnimationLayer>(file), AnnouncementZ);
        // The lambda runs four seconds later, so it copies the text and the callbacks instead of
        // referring to them.
        const auto announce = [=] {
            if (shown) shown();
            putUp(make<Celebration>(womanId, text, picture, closed));
        };
        // The picture runs this action, so if it is removed earlier, the announcement doesn't
        // appear.
        picture->runAction(Do::sequence({Do::wait(4), Do::call(announce)}));
    }
    Celebration(int womanId, const std::string& text, CCNode* picture, Callback<> closed)
        : showLayer1(womanId, text), m_picture(picture), m_closed(std::move(closed)) {}

private:
    void menuCloseCallback(CCObject*) override {
        // The picture removes itself after 13 seconds and may be gone by now, hence the weak
        // pointer. If it is still fading, it ends together with the announcement.
        if (m_picture) m_picture->removeFromParent();
        // Call this before `removeFromParent`, which may destroy this layer and the callback with
        // it.
        if (m_closed) m_closed();
        removeFromParent();
    }

    const Weak<CCNode> m_picture;
    const Callback<> m_closed;
};

// Announces the duel for the bride. This layer covers the page until the player has lost the duel or the wedding is
// announced.
class MarriageAnswer : public showLayer1 {
public:
    static constexpr int Challenger = 11, Matchmaker = 8;
    explicit MarriageAnswer(CCNode* page)
        : showLayer1(Challenger, CCDataTools::getWifeTalkContent(0, 6, 1)), m_page(page) {}

private:
    void menuCloseCallback(CCObject*) override {
        // This layer stays open during the duel, so another tap can lead here again. The flag lets
        // the duel start only once.
        if (std::exchange(m_isFought, true)) return;
        chooseReport(m_answer.reportKey);
        CChallengeBattleSence::openChallengeBattleLayer();
        // The condition also holds while no battle layer exists yet, so the battle must be opened
        // before this wait begins.
        when([] { return !CChallengeBattleSence::challengeBattleLayer; }, &MarriageAnswer::runMarryShow, Quietly);
        // Only a won duel changes the family. The new data is requested now, while the player
        // still watches the battle.
        if (!m_answer.marryResult) return;
        send(Packet_C2S_BosomFriendSysInfo());
        send(Packet_C2S_BosomFriendSearch());
        send(Packet_C2S_BosomFriendPersonalInfo{m_answer.wifeId});
    }
    void runMarryShow() {
        if (!m_answer.marryResult) return removeFromParent();
        const std::string text = G::accinfo.roleName.str() + "," + Harem::Woman(int(m_answer.wifeId)).name() +
                                 game_str("wifeandson.married");
        // The wedding announcement replaces this layer before `moveIn` runs. So the lambda copies
        // the page and the fight force and doesn't capture `this`.
        const auto moveIn = [page = m_page, force = m_force] {
            if (page) page->removeFromParent();
            CellaDialog::open();
            tellForceChange(force);
        };
        Celebration::begin(
            "UI/a/SJ010.png", Matchmaker, text, [] { toast(game_str("wifeandson.neitangopened")); }, moveIn);
    }

    // This is a copy, so a later message can't change the result between the duel and the wedding.
    const Packet_S2C_BosomFriendMarry m_answer = G::bosomFriendMarry;
    const Weak<CCNode> m_page;
    const int32_t m_force = CCDataTools::resetFormationPower();  // the fight force before the wedding
    bool m_isFought = false;
};

}  // namespace

void showLayer1::announceMarriage(CCNode* page) { putUp(make<MarriageAnswer>(page)); }
void showLayer1::announceChild(int motherId) {
    const auto& time = G::gameTime;
    const std::string text = game_str("wifeandson.conhavechild") + "! " + game_str("wifeandson.childwillget") +
                             to_str(time.year) + game_str(numberedKey("playerinfo.year.season%d", time.season)) +
                             game_str("wifeandson.childwillget2");
    Celebration::begin("UI/a/SJ011.png", motherId, text, nullptr, nullptr);
}

showBornLayer::showBornLayer(const std::string& text) {
    setScale(1);  // the parent, the courtyard, is already scaled to the screen
    Harem::addCloseButton(*this, this, addSpeech(*this, "Image/General/WJ392.jpg", text), {0, 10},
                          {this, &showBornLayer::menuCloseCallback});
}

MerryAnimationLayer::MerryAnimationLayer(const char* picture) {
    CCSprite* sprite = add(this, CCReourceManager::spriteWithFile(picture), {400, 240}, 2);
    sprite->setOpacity(0);
    sprite->runAction(Do::sequence({Do::fadeIn(3), Do::fadeOut(10)}));
    // The layer lasts as long as its picture: 3 seconds to fade in and 10 to fade out.
    runAction(Do::sequence({Do::wait(13), Do::remove()}));
}

MerryConstructionLayer::MerryConstructionLayer() {
    CCSprite* shade = addSprite(this, "UI/a/a158.png", {400, 240}, Middle, 8);
    CCSprite* panel = add(shade, CCReourceManager::spriteWithFile("UI/a/a804.png"), middle(shade), 2);
    const CCSize size = panel->getContentSize();
    addTextBtn(add(panel, make<MyMenu>(), {}, 10), {0, "c52", "", {size.width, size.height}},
               {this, &MerryConstructionLayer::menuCloseCallback});
    addLabel(panel, game_str("wifeandson.headconstruction"), {size.width / 2, size.height + 5}, Cream, 18);
    for (int line = 1; line <= 10; ++line) {
        const float y = 370 - 35 * float(line);
        addMultiLineLabel(panel, game_str(numberedKey("wifeandson.homeconstruction%d", line)), {700, 0}, {60, y - 10},
                          White, AlignLeft, 16, BottomLeft);
        addSprite(panel, "UI/a/a513.png", {40, y});
    }
}
