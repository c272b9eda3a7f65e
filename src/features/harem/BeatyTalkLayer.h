// Shows one beauty on the right side of a page. Depending on `Visit`, the player can talk to her, give her presents,
// befriend or marry her.
#pragma once
#include "features/harem/Harem.h"
#include "ui/ScreenMedia.h"

class BeautyEffects;

class BeatyTalkLayer : public CCLayer, public Widgets {
public:
    // The place where the player has selected the beauty.
    enum Visit {
        AsFriend,     // the list of his confidants
        InCatalogue,  // the catalogue, which doesn't allow talks or gifts
        Found,        // the results of a search
        AsWife,
    };
    struct Meeting {
        int beautyId = 0;  // 0 shows an empty frame
        int level = 0, exp = 0;
        Visit visit = AsWife;
        bool talked = false;
    };
    // Replaces the layer on the right side of `host`.
    static BeatyTalkLayer* open(CCLayer* host, const Meeting& meeting);
    BeatyTalkLayer(CCLayer* host, const Meeting& meeting);

    void talkCallback();
    // Call it when the server has accepted a gift. `gain` is the experience from the gift.
    void sendLevelUp(int gain);

private:
    bool isWife() const { return m_meeting.visit == AsWife; }
    void addButtons(CCNode* panel);
    void showFriendship();
    void showEffects();
    void showBar();

    void payForTalk();
    void sendTalk();
    void talked();
    void levelUp(const Protocol::Packet_S2C_BosomFriendTalk& answer);
    void addLove(int gain, bool paysForTop);
    void numAddAnimationSchedule(float);
    void happyLevelUp();
    void friendChanged();
    void oneKeyGoOn(float);

    void sendCallback();
    void byeCallback();
    void sendFarewell();
    void beBosomCallback();
    void becameFriend();
    void watchMarriage();
    void offerMarriage();
    void marry();
    void watchPregnancy();

    CCLayer* const m_host;
    const Harem::Woman m_beauty;
    Meeting m_meeting;
    // The `m_shown…` values are those on the screen. Animations bring them up to the real values, which change at once.
    int m_shownLevel, m_shownExp, m_shownNeed, m_shownHappiness, m_expToAdd = 0, m_expStep = 1;
    bool m_isWatchingMarriage = false;

    const SheetInUse m_hearts{"Image/ChildTrain/ax.plist"}, m_sparkle{"Image/ChildTrain/jyt.plist"},
        m_refusal{"Image/ChildTrain/tqsb.plist"}, m_joy{"Image/Tech/beautyEnjoy.plist"};
    CCLabel* m_expLabel = nullptr;
    CCSprite *m_portrait, *m_expFrame = nullptr, *m_expFill = nullptr;
    CCMenuItem *m_talkButton = nullptr, *m_giftButton = nullptr, *m_becomeBosomButton = nullptr,
               *m_showButton = nullptr;
    BeautyEffects* m_effects = nullptr;
};
