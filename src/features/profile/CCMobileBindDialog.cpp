/*
 * Lets the player request a code for a phone number and then bind the number with that code. Both
 * steps start a web request and wait in awaitStatus for its outcome, which arrives through static
 * fields of CCGameHttp that the two steps share. The pause between code requests is kept in a
 * global timer rather than in the dialog, so closing and reopening the dialog doesn't shorten it.
 */
#include "features/profile/CCMobileBindDialog.h"

#include "state/PlayerQueries.h"
#include "state/profile.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "web/CCGameHttp.h"

static const Opens<CCMobileBindDialog> NAMELESS{[] { addToScene(make<CCMobileBindDialog>(), 100); }};

CCMobileBindDialog::CCMobileBindDialog() {
    constexpr ccColor3B pale{217, 217, 179}, bright{255, 247, 28};
    dimScreen(180);
    CCSprite* panel = addSprite(this, "UI/a/a158.png", {400, 240});
    // `corner` is the panel's lower left corner and `top` its upper right one, in the dialog's
    // coordinates. A panel of 700 by 440 would give (50, 20) and (750, 460). `at` turns a position
    // on the panel into one on the dialog.
    const CCPoint corner = CCPoint{400, 240} - middle(panel), top = CCPoint{400, 240} + middle(panel);
    const auto at = [&](float x, float y) { return corner + CCPoint{x, y}; };
    addSpriteFrame(panel, "d890_1.png", {}, BottomLeft);
    addSpriteFrame(panel, "d890_2.png", {260, 180});
    addMultiLineLabel(panel, game_str("accountmanager.noticebind1"), {200, 60}, {125, 99}, Red, AlignLeft, 19);
    addLabel(this, game_str("mobile.bind"), {400, top.y - 20}, pale, 20);
    addLabel(this, game_str("mobile.bind.explain.title"), at(328, 345), pale, AlignLeft, 18);
    addMultiLineLabel(this, game_str("mobile.bind.explain1"), {340, 90}, at(268, 265), White, AlignLeft, 16,
                      LeftMiddle);
    addMultiLineLabel(this, game_str("mobile.bind.explain2"), {340, 50}, at(268, 200), White, AlignLeft, 16,
                      LeftMiddle);
    addLabel(this, game_str("mobile.bind.explain3"), at(268, 128), White, AlignLeft);
    addLabel(this, game_str("mobile.bind.explain4"), at(268, 104), White, AlignLeft);
    addLabel(this, game_str("mobile.bind.explain5"), at(268, 80), White, AlignLeft);

    // Returns the box, so that the caller can put a text or an input field on it.
    const auto addBox = [&](const char* key, float y) {
        addLabel(this, game_str(key), at(10, y), pale, AlignLeft, 18);
        return addSpriteFrame(this, "d890_3.png", at(170, y));
    };
    const auto addDigits = [&](const char* key, float y) {
        auto* field = addTextField(addBox(key, y), {.at = {10, 10},
                                                    .touchArea = {10, 10, 150, 35},
                                                    .placeholder = game_str("area.input.prompt"),
                                                    .anchor = BottomLeft,
                                                    .size = 18,
                                                    .digitsOnly = true});
        field->getField()->setColor(pale);
        return field;
    };
    CCSprite* account = addBox("mobile.bind.account", 315);
    addLabel(account, GameUserData::s_vornId, middle(account), pale, 18);
    m_phone = addDigits("mobile.bind.mobilenum", 229);
    m_code = addDigits("mobile.bind.captchanum", 143);

    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    addTextBtn(menu, {0, "c52", "", top}, {this, &CCMobileBindDialog::menuCloseCallback});
    addTextBtn(menu, {GetCode, "c207", "mobile.bind.getcaptchanum", at(115, 40), bright});
    addTextBtn(menu, {Bind, "c232", "mobile.bind.bind", at(435, 40), bright});
    m_countDown = addLabel(this, "", at(115, 80), White, 18);
    // Without an interval this runs every frame, which is why timeCountDown skips repeated values.
    schedule(&CCMobileBindDialog::timeCountDown);
}

void CCMobileBindDialog::timeCountDown(float) {
    const int left = getCaptchaCDtime();
    // Stores the new value and compares the old one in one step, so the label is set only when the
    // second changes. The initial 0 matches the empty label.
    if (std::exchange(m_secondsShown, left) == left) return;
    // Pads to two digits: 7 becomes "00:00:07" and 42 becomes "00:00:42". At 0 the label
    // disappears.
    m_countDown->setString(left == 0 ? "" : (left < 10 ? "00:00:0" : "00:00:") + to_str(left));
}

void CCMobileBindDialog::OnClick(int tag) {
    // Both buttons need the phone number, so it is checked here for both.
    if (m_phone->getText().empty()) return refuse("mobile.bind.error3");
    tag == GetCode ? askForCode() : bind();
}
void CCMobileBindDialog::askForCode() {
    if (getCaptchaCDtime() > 0) return refuse("mobile.bind.error6");
    if (!CCGameHttp::sharedGameHttp()->getBindPhoneCaptcha(m_phone->getText())) return refuse("mobile.bind.error1");
    // The pause starts as soon as the request is under way, without waiting to hear whether the
    // message was sent.
    G::s_mobileBindTimeCountBegin.start(60);
    awaitStatus([](bool isSent) {
        if (!isSent) refuse("mobile.bind.error1");
    });
}
void CCMobileBindDialog::bind() {
    // Takes a copy, so the id that is checked below is also the one that is sent.
    const std::string smsId = CCGameHttp::s_mobileBindSmsid;
    if (m_code->getText().empty()) return refuse("mobile.bind.error4");
    if (smsId.empty()) return refuse("mobile.bind.error5");
    if (!CCGameHttp::sharedGameHttp()->bindPhoneNum(m_phone->getText(), m_code->getText(), smsId)) return;
    awaitStatus([this](bool isBound) {
        toast(game_str(isBound ? "mobile.bind.notice2" : "mobile.bind.error2"), Red);
        if (isBound) removeFromParent();
    });
}
// Call it right after starting a request. It clears the flag that an earlier request may have left
// set, since otherwise `then` would run at once with the old status. A status of 0 means success.
void CCMobileBindDialog::awaitStatus(Callback<bool> then) {
    CCGameHttp::s_BindResponse = false;
    when([] { return CCGameHttp::s_BindResponse; }, [then] { then(CCGameHttp::s_BindStatus == 0); }, Quietly);
}
