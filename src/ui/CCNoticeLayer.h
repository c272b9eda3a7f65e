// Short notices that float over the screen: each stays for three seconds, fades out and pushes the earlier ones up.
//
//     CCNoticeLayer::sharedNoticeLayer()->showMsg("mail.sent", "0x66ff00", {400, 240});
//
// Colours are texts of the form "0xffffff". Dialogs may have a layer of their own, which goes with them.
#pragma once
#include <string>
#include <vector>

#include "ui/Widgets.h"

class CCNoticeLayer : public CCLayer, public Widgets {
public:
    // A swallowing menu keeps the taps on clickable notices from what lies below.
    explicit CCNoticeLayer(bool swallowingMenu = false);
    // The running scene's own layers. Without a z they lie above everything.
    static CCNoticeLayer* sharedNoticeLayer(int z = 0, bool swallowingMenu = false);
    static CCNoticeLayer* sharedNoticeLayer1(int z = 0, bool swallowingMenu = false);
    // The running scene's notices go on in the next one, which shows the same screen anew.
    static void carryOver(CCScene* next);

    void showMsg(const std::string& key, const std::string& color, CCPoint at);
    void showMsgCont(const std::string& text, const std::string& color, CCPoint at);
    void showMsgSCont(const std::string& text, const std::string& color, int fontSize, CCPoint at);
    void showMsgCont(CCNode* label, CCPoint at);
    void showCostMsg(const std::string& key, int64_t amount, CCPoint at);

    // These stay until their owner removes them.
    void showMsgByClick(const std::string& key, const std::string& color, CCPoint at, Callback<CCObject*> pressed,
                        int tag = -1);
    void showMsgContByClick(const std::string& text, const std::string& color, CCPoint at, Callback<CCObject*> pressed,
                            int tag = -1);
    void showMsgContByClickLeftAlignment(const std::string& text, const std::string& color, CCPoint at,
                                         Callback<CCObject*> pressed, int tag = -1);

    // Two texts in a row, and a text in its own colour between two others.
    void showExchangeOrangeMsg(const std::string& text1, const std::string& text2, const std::string& color1,
                               const std::string& color2, CCPoint at);
    void showRoundMsg2(const std::string& text1, const std::string& text2, const std::string& middle,
                       const std::string& color1, const std::string& color2, CCPoint at,
                       const std::string& suffix = "");
    void showRoundMsg(const std::string& key1, const std::string& key2, const std::string& middle,
                      const std::string& color1, const std::string& color2, CCPoint at, const std::string& suffix = "");
    void Intensify(const std::string& key1, const std::string& key2, const std::string& middle,
                   const std::string& color1, const std::string& color2, const std::string& suffix = "") {
        showRoundMsg(key1, key2, middle, color1, color2, {490, 200}, suffix);
    }

    // A strip of three texts, the second last and the third between them in its own colour.
    void showBattleReward(const std::string& text1, const std::string& text2, const std::string& text3,
                          const std::string& color1, const std::string& color2, CCPoint at);
    // What a levy brought: silver, with gold, with devotion, with everything.
    void showCollectionRes1(int amount);
    void showCollectionRes2(int amount);
    void showCollectionRes3(int amount);
    void showCollectionRes4(int amount);

    // A reward, from a table or as the server tells it, which sometimes leaves it to the game how much it grows.
    enum Growth { AsTold, ByLevel };
    void showReward(const CCXMLData& reward, CCPoint at);
    void showReward(int type, int value, CCPoint at, Growth growth = AsTold, int count = 0);

    // Counts the combat power from `start` up (direction 1) or down (2) by `change`.
    void showFightForceIncrease(int direction, int start, int change);
    void followForce(int32_t before);  // that of the player: ui/tellForceChange.h

private:
    struct LevyPiece {
        const char* key = nullptr;  // without one it is the amount
        bool extra = false;
    };
    void showLevy(int amount, std::initializer_list<LevyPiece> pieces);
    void showRewardTexts(Pieces texts, CCPoint at);
    void tellForce(float);
    void updateFightForce(float);
    void closeFightForce();

    CCMenuItem* addClickable(const std::string& text, const std::string& color, float size, CCPoint at,
                             Callback<CCObject*> pressed, int tag);
    void showRow(const std::vector<CCNode*>& row, CCPoint at);
    // Pushes the earlier notices up, and answers where the next one goes so that it shows up at `at`.
    CCPoint makeRoom(CCPoint at);
    CCPoint place(CCPoint at) const { return {at.x, at.y - 24 * float(m_count)}; }

    int m_count = 0;
    CCMenu* m_clickable;

    CCNode* m_forcePanel = nullptr;
    CCLabel* m_forceLabel = nullptr;
    int m_force = 0, m_forceLeft = 0, m_forceStep = 0, m_forceDirection = 0;
    int32_t m_toldForce = 0;
    double m_followsForceUntil = 0;
};
