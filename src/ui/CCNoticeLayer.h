// Short messages that float over the screen. Most of them stay for three seconds and fade out. A new one pushes the
// earlier ones up.
//
//     CCNoticeLayer::sharedNoticeLayer()->showMsg("dialog.reward.text2", "0x00ff00", {400, 240});
//
// Colours are texts like "0xffffff". A dialog can have its own layer, whose messages disappear when the dialog closes.
#pragma once
#include <string>
#include <vector>

#include "ui/Widgets.h"

class CCNoticeLayer : public CCLayer, public Widgets {
public:
    // With `swallowingMenu`, clickable messages have touch priority 0, like normal buttons. Without it they have -128,
    // so they get touches before most dialogs.
    explicit CCNoticeLayer(bool swallowingMenu = false);
    // The running scene can have two of these layers. Each function returns one of them, and creates it if necessary.
    // With `z` = 0, a new layer lies above all dialogs.
    static constexpr int SharedTag = 119891004;  // the tag of `sharedNoticeLayer` on its scene
    static CCNoticeLayer* sharedNoticeLayer(int z = 0, bool swallowingMenu = false);
    static CCNoticeLayer* sharedNoticeLayer1(int z = 0, bool swallowingMenu = false);
    // Moves the messages of `sharedNoticeLayer` to the next scene. Otherwise they would disappear when the scenes
    // change.
    static void carryOver(CCScene* next);

    void showMsg(const std::string& key, const std::string& color, CCPoint at);
    void showMsgCont(const std::string& text, const std::string& color, CCPoint at);
    void showMsgSCont(const std::string& text, const std::string& color, int fontSize, CCPoint at);
    void showMsgCont(CCNode* label, CCPoint at);
    void showCostMsg(const std::string& key, int64_t amount, CCPoint at);

    // Messages that the player can tap. They don't fade out, but newer messages push them off the screen.
    void showMsgByClick(const std::string& key, const std::string& color, CCPoint at, Callback<CCObject*> pressed,
                        int tag = -1);
    void showMsgContByClick(const std::string& text, const std::string& color, CCPoint at, Callback<CCObject*> pressed,
                            int tag = -1);
    void showMsgContByClickLeftAlignment(const std::string& text, const std::string& color, CCPoint at,
                                         Callback<CCObject*> pressed, int tag = -1);

    // One line with texts in different colours: two texts, or `middle` between two others.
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

    // A strip with three texts. `text3` lies in the middle and has the colour `color2`.
    void showBattleReward(const std::string& text1, const std::string& text2, const std::string& text3,
                          const std::string& color1, const std::string& color2, CCPoint at);
    // Show the result of a levy. The digit in the name tells what the player gets: 1 silver, 2 silver and gold, 3
    // silver and devotion, 4 all of them.
    void showCollectionRes1(int amount);
    void showCollectionRes2(int amount);
    void showCollectionRes3(int amount);
    void showCollectionRes4(int amount);

    // Shows a reward from a table row, or from a type and a value. `ByLevel` multiplies silver, merit and prestige by
    // the level of the main building. Use it if the server's message contains the amount per level.
    enum Growth { AsTold, ByLevel };
    void showReward(const CCXMLData& reward, CCPoint at);
    void showReward(int type, int value, CCPoint at, Growth growth = AsTold, int count = 0);

    // Shows the fight force and counts it up (direction 1) or down (2) by `change`, beginning at `start`.
    void showFightForceIncrease(int direction, int start, int change);
    void followForce(int32_t before);  // shows how the player's fight force changes; use `tellForceChange` instead

private:
    struct LevyPiece {
        const char* key = nullptr;  // null if this piece shows the amount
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
    // Moves this layer and its messages up by one line. Returns the position for a new message: `at`, but lowered to
    // make up for all these moves.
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
