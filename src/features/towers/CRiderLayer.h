// The rider is a slot machine. Each run of the machine is called a shake. If the player closes the dialog during
// automatic shakes, the map's overlay continues them.
#pragma once
#include "net/messages/towers_rider.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CRiderLayer : public Dialog {
public:
    CRiderLayer();
    ~CRiderLayer() override;

    static int freeShakesLeft();
    static int nextPrice(int later = 0);  // price of the next shake that isn't free, or of a later one

private:
    void startRun(int times);
    void OnClick(int tag) override;
    void shakeOnce();
    bool isReady() const { return !m_isSpinning && !isAsking(S_2_C_ACTIVITY_SHAKE); }
    void joystickSendCmd();
    void shaken();
    void refused();
    void reelsStopped();
    void goOn();
    void stopRun();

    void showRewards(const Protocol::Packet_S2C_ActivityShake& won);
    std::string showReward(int type, int value, CCNode* box, int multiple);
    CCLabel* addText(CCNode* parent, const std::string& text, CCPoint at, float size = 18, CCSize box = {},
                     CCTextAlignment alignment = AlignCentre);
    void showLeftTimes();
    void showTime();
    void updateTime(float);

    const SheetInUse m_leverSheet{"Image/Anim/PlayJar1.plist"}, m_reelSheet{"Image/Anim/riderAnimalNew.plist"};
    bool m_isSpinning = false;
    std::vector<std::string> m_rewardTexts;

    CCNode *m_panel, *m_boxes[3], *m_lever, *m_reels = nullptr;
    CCSprite* m_digits[7];
    CCLabel *m_leftTimes, *m_autoCaption;
};

class CRiderSence : public CCScene {
public:
    CRiderSence() { addChild(make<CRiderLayer>()); }
};
