// The buttons that lie on top of the board, and the dice.
#pragma once
#include <array>

#include "ui/Widgets.h"

class CTravelScene;

class CTravelButtonLayer : public CCLayer, public Widgets {
public:
    explicit CTravelButtonLayer(CTravelScene* scene);

    bool panelEnabled = true;  // if false, buttons like `Throw` and `Chat` do nothing
    void enable();
    // Pass true when the wait for a reply begins. If the reply takes too long, the player may leave the board.
    void setAwaitsReply(bool awaits);
    void removeDie();  // call it when the traveller has stopped: the die stays visible while he walks
    void showCasinoDice(bool areBankers, std::array<uint8_t, 3> dice, Callback<> shown);

    void OnClick(int tag) override;
    void ccTouchesEnded(const CCSet&) override;

private:
    enum Tag { Throw = 10, ForcedThrow, Chat, BlackInns, Rules, Close };

    void openNumberChoice();
    void closeNumberChoice();
    void chooseNumber(int number);
    bool checkGold(int price);  // if the player has too little gold, also tells him so
    void askPrice(CostNotice kind, const char* key, int price, Callback<> agreed);
    void startThrow();
    void boughtThrow();
    void sendThrow();
    void thrown(int number);
    void shakeCup(const char* prefix, int frames, CCPoint at, Callback<> then);
    CCSprite* showFace(const char* set, int number, CCPoint at);
    void showNews();
    void showRules();
    void replyOverdue(float);
    void leave();

    CTravelScene* const m_scene;
    CCMenuItem* m_skipBox;
    CCNode *m_numberChoice = nullptr, *m_die = nullptr;
    int m_forceNum = 0;  // the number that the player has chosen, or 0 for a random throw
    bool m_isReplyOverdue = false;
};
