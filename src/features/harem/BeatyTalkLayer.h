// One beauty, on the right of a page: talking to her, gifts, friendship, marriage and children.
#pragma once
#include "features/harem/Harem.h"
#include "ui/ScreenMedia.h"

class BeautyEffects;

class BeatyTalkLayer : public CCLayer, public Widgets {
public:
    // How the player has come to her.
    enum Visit {
        AsFriend,     // from the list of his bosom friends
        InCatalogue,  // only to look at her
        Found,        // in a search, which allows one talk unless she is a bosom friend
        AsWife,
    };
    struct Meeting {
        int beautyId = 0;  // 0 gives an empty frame
        int level = 0, exp = 0;
        Visit visit = AsWife;
        bool talked = false;
    };
    // In place of whatever the host shows on its right.
    static BeatyTalkLayer* open(CCLayer* host, const Meeting& meeting);
    BeatyTalkLayer(CCLayer* host, const Meeting& meeting);

    void talkCallback();
    // The server has taken a gift that is worth so much.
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
    // What the bar shows runs after her real level and experience.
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
