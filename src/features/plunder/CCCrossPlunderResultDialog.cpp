#include "features/plunder/CCCrossPlunderResultDialog.h"

#include "engine/CCLabelBMFont.h"
#include "features/plunder/CCCrossPlunderBattlefieldDialog.h"
#include "net/messages/events.h"
#include "state/plunder.h"
#include "ui/disableUntilAnswered.h"
#include "ui/TextLines.h"

using namespace Protocol;

enum ResultTag { LeaveResultTag = 1, SmallRaiseTag, FullRaiseTag };

static const Opens<CCCrossPlunderResultDialog> NAMELESS{[] { CCCrossPlunderResultDialog::showResult(nullptr, 0); }};

void CCCrossPlunderResultDialog::showResult(CCDialogUiExtTools* opener, uint32_t battleId) {
    if (!pThis || !pThis->getParent()) make<CCCrossPlunderResultDialog>(battleId)->open(opener);
}

void CCCrossPlunderResultDialog::OnInit() {
    const auto addLine = [this](CCPoint at, const char* key, const Piece& value) {
        addLabelLine(this, at, 16, LeftMiddle, {{game_str(key), Sand}, value});
    };
    PauseOpener();
    await(
        oneOf({S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD, S_2_C_CROSS_SERVER_PLUNDER_WAR_FIGHT_RESULT}),
        [this] { Refresh(); }, EachTime);
    const auto& result = G::s_crossServerPlunderWarFightResult;
    const bool isHan = result.alliance == 1, isWon = isHan == (result.winSide == 1);
    addSpriteFrame(this, isWon ? "d951_1.png" : "d951_2.png", {400, 413});
    addSprite(this, "UI/a/a498.png", {400, 240});
    addSpriteFrame(this, isWon ? "d950_1.png" : "d950_2.png", {400, 413});
    addLine({255, 380}, "crossplunder.result2",
            {game_str(isHan ? "crossplunder.result3" : "crossplunder.result4"), isHan ? Green : Red});
    constexpr ccColor3B Orange{250, 157, 47};
    addLine({255, 350}, "crossplunder.result5", {to_str(result.integral), Orange});
    addLine({435, 350}, "crossplunder.result6", {to_str(result.integralRank), Yellow});
    addLine({255, 320}, "crossplunder.result7", {to_str(result.insignia), Orange});
    addLine({435, 320}, "crossplunder.result8", {to_str(result.insigniaRank), Yellow});
    addReward();
}
void CCCrossPlunderResultDialog::addReward() {
    const auto& result = G::s_crossServerPlunderWarFightResult;
    const auto addAmount = [this](const char* icon, float x, int32_t amount) {
        addSpriteFrame(this, icon, {x, 270});
        add(this, make<CCLabelAtlas>(to_str(amount), "UI/atlas_d873.png", 22, 26, '0'), {x + 70, 255})
            ->setAnchorPoint(BottomLeft);
    };
    addAmount("d870.png", 220, result.credit);
    addAmount("d870_1.png", 450, result.soul);

    // Limit the rate to 9.9, because the dialog shows only one digit before the decimal point, and one after it.
    const double told = G::s_crossServerPlunderWarChangeReward.newRate;
    const std::string rate = to_str(told >= 0.1 ? std::min(told, 9.9) : 0.);
    const bool hasFraction = rate.size() > 2;
    const auto addDigit = [this](char digit, float x) {
        addSpriteFrame(this, std::string("d871_0") + digit + ".png", {x, 202}, LeftMiddle);
    };
    if (hasFraction) {
        addDigit(rate[0], 200);
        addSpriteFrame(this, "d871_11.png", {244, 202}, LeftMiddle);
    }
    addDigit(rate[hasFraction ? 2 : 0], 261);
    addSpriteFrame(this, "d872.png", {305, 197}, LeftMiddle);

    const int whole = rate[0] - '0', fraction = hasFraction ? std::atoi(&rate[2]) : 0;
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    m_raises = {addTextBtn(menu, {SmallRaiseTag, {"d875.png", "d875.png", "d875_1.png"}, "", {405, 200}}),
                addTextBtn(menu, {FullRaiseTag, {"d874.png", "d874.png", "d874_1.png"}, "", {520, 200}})};
    m_raises[0]->setEnabled(result.credit != 0 && (whole < 2 || (whole == 2 && fraction <= 4)));
    m_raises[1]->setEnabled(result.credit != 0 && whole <= 4);
    addSprite(this, "UI/a/a713.png", {400, 137});
    addTextBtn(menu, {LeaveResultTag, "c68", "crossplunder.result1", {400, 105}, Sand, 16});
}

void CCCrossPlunderResultDialog::OnClick(int tag) {
    if (tag == LeaveResultTag) {
        send(Packet_C2S_CrossServerPlunderWarLoadStatus());
        Close();
        if (auto* field = CCCrossPlunderBattlefieldDialog::pThis) field->menuCloseCallback();
    } else {
        const bool isFull = tag == FullRaiseTag;
        askOnce(isFull ? CostNotice::FullPlunderRaise : CostNotice::PlunderRaise, [this, isFull] {
            raise(isFull);
        })->setStr2(game_str(isFull ? "crossplunder.result10" : "crossplunder.result9"));
    }
}
void CCCrossPlunderResultDialog::raise(uint8_t changeType) {
    if (isAsking(S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD)) return;
    request(Packet_C2S_CrossServerPlunderWarChangeReward{changeType, m_battleId},
            {S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD});
    for (CCMenuItem* button : m_raises)
        if (button->isEnabled()) disableUntilAnswered(button, S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD);
}
