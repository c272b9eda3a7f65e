/*
 * Lets an officer set the lowest level and the lowest post for signing up to the legion's wars.
 * The constructor builds the inputs with default values, then asks the server for the current
 * limits and puts them in place of the defaults. The level input, the post list and the server's
 * reply all end in updateExplainLabel, which describes the limits in one sentence. Nothing is sent
 * to the server until the confirm button is pressed.
 */
#include "features/legion/CropApplyLimitDialog.h"

#include "features/legion/Legion.h"
#include "net/messages/character.h"
#include "state/legion.h"
#include "ui/AmountInput.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

// Lists the posts from the lowest to the highest.
class CropApplyLimitPosition : public Dialog {
public:
    explicit CropApplyLimitPosition(Callback<int> chosen) {
        const CCPoint corner = CCPoint{400, 240} + middle(addSprite(this, "UI/a/a145.png", {400, 240}));
        auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
        addTextBtn(menu, {-1, "c52", "", corner}, {this, &Dialog::menuCloseCallback});
        // Four buttons go in each of two rows, and a higher post number means a lower post, so the
        // numbers run backwards. For example, i = 5 stands at x 334, y 285 and chooses post 2.
        for (int i = 0; i < 8; ++i) {
            const CCPoint at{220 + 114 * float(i % 4), 320 - 35 * float(i / 4)};
            CCMenuItem* button = addTextBtn(menu, {i, "c53", "", at}, [=, this] {
                // The callback runs before the dialog closes, while the lambda and its captured
                // copies certainly still exist.
                chosen(7 - i);
                menuCloseCallback();
            });
            addLabel(button, Legion::postName(7 - i), middle(button), {2, 238, 3});
        }
    }
};

static const Opens<CropApplyLimitDialog> NAMELESS;

CropApplyLimitDialog::CropApplyLimitDialog() {
    addSprite(this, "UI/a/a200.png", {400, 240});
    addLabel(this, game_str("dialog.crop.apply.text8"), {400, 417}, {241, 242, 146}, 13);
    addSprite(this, "UI/a/a318.png", {360, 350});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    add(this, make<CCLabel>(game_str("dialog.crop.apply.text9"), 18.f), {190, 350}, 3)->setColor(Yellow);
    add(this, make<CCLabel>(game_str("dialog.crop.apply.text10"), 18.f), {190, 270}, 3)->setColor(Yellow);
    // Create this label before the level input, whose callback writes to it.
    m_explanation = addMultiLineLabel(this, "", {400, 40}, {190, 170}, Khaki, AlignLeft, 18, LeftMiddle);
    m_level = addAmountInput(this, {.least = 10, .most = 180, .check = AmountInput::EachFrame},
                             {this, &CropApplyLimitDialog::updateExplainLabel});
    m_level->addField(this, {.at = {238, 335}, .touchArea = {238, 335, 250, 35}, .anchor = BottomLeft, .size = 26},
                      Khaki, 2);
    m_level->addSteps(menu, {534, 350}, {612, 350});
    CCMenuItem* post = addTextBtn(menu, {0, {"UI/a/a318.png", "UI/a/a318.png"}, "", {360, 270}}, [this] {
        addToScene(make<CropApplyLimitPosition>(Callback<int>(this, &CropApplyLimitDialog::choosePost)), 101);
    });
    m_postLabel = addLabel(post, Legion::postName(m_post), middle(post), Khaki, 18);
    CCMenuItem* confirm = addTextBtn(menu, {0, "c48", "seatrade.sure", {288, 95}, Khaki}, [this] {
        // The level and the post are read when the button is pressed, so the packet holds what the
        // dialog shows at that moment.
        send(Packet_C2S_SetMutilBattleLimit{G::charInfo.legionId, uint32_t(m_level->value()), uint32_t(m_post)});
        menuCloseCallback();
    });
    addTextBtn(menu, {0, "c47", "seatrade.nosure", {518, 95}, Khaki}, {this, &Dialog::menuCloseCallback});
    // The reply handler below takes 10 to mean that the level is untouched. Change both numbers
    // together, and do the same for the 7 that m_post starts with.
    m_level->set(10);

    request(
        Packet_C2S_GetMutiBattleLimit{G::charInfo.legionId}, {S_2_C_GET_MUTI_BATTLE_LIMIT},
        [this] {
            // 10 and 7 are the defaults. If the officer has already chosen another value, keep it.
            if (m_level->value() == 10) m_level->set(G::g_getMutiBattleLimit.level);
            // The level and the post are checked separately. If the officer has changed the post
            // to 5 but left the level at 10, the reply sets the level and post 5 stays.
            if (m_post == 7) choosePost(G::g_getMutiBattleLimit.lowestPost);
        },
        Quietly);
    // Disable the button while the current limits are being loaded. Otherwise the officer could replace them with the
    // defaults.
    disableUntilAnswered(confirm, S_2_C_GET_MUTI_BATTLE_LIMIT);
}
// Caps only the upper end: 9 becomes 7, the highest number that the post list offers. The button's
// label and the explanation are updated here so that they agree with m_post.
void CropApplyLimitDialog::choosePost(int post) {
    m_post = std::min(post, 7);
    m_postLabel->setString(Legion::postName(m_post));
    updateExplainLabel();
}
void CropApplyLimitDialog::updateExplainLabel() {
    m_explanation->setString(game_str("dialog.crop.apply.text11") + to_str(m_level->value()) +
                             game_str("dialog.crop.apply.text12") + Legion::postName(m_post) +
                             game_str("dialog.crop.apply.text13"));
}
