// Shows a festival's bonuses, and the gifts that the player has earned with points. He opens one gift at a time.
#include "app/wholePercent.h"
#include "features/activities/Activities.h"
#include "state/hub_events.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/Numbers.h"
#include "ui/NumberTexts.h"

using namespace Protocol;

// The constructor creates empty labels, and loadInfo() fills them from the global festival data
// whenever a reply arrives. The time isn't part of that: showTime() reads the remaining seconds on
// a timer of its own.
class CCFetisvalDialog : public CCDialogBase1 {
public:
    CCFetisvalDialog();

private:
    void loadInfo();
    void showGifts();
    void showTime(float);
    // Passes no callback, because the constructor already awaits each of these replies with
    // giftOpened().
    void OnClick(int) override { request(Packet_C2S_DrawFestivalGift(), {S_2_C_DRAW_FESTIVAL_GIFT}); }
    void giftOpened();

    CCLabel *m_gifts, *m_points, *m_name, *m_days;
    CCLabelBMFont* m_clock;
    std::vector<std::pair<CCLabel*, CCLabel*>> m_bonuses;
    CCMenuItem* m_drawButton;
    CCNoticeLayer* m_notices;
};

static const DialogTab<CCFetisvalDialog> NAMELESS{Tab::Festival};

CCFetisvalDialog::CCFetisvalDialog() {
    constexpr ccColor3B cyan{0, 255, 255};
    addPicture(this, "UI/a/a371.png", {.at = CCPoint{400, 322}, .placeholder = ""});
    for (const float x : {205.f, 596.f}) addSprite(this, "UI/a/a372.png", {x, 108});
    m_gifts = Activity::addFestivalValue(this, "festival.currGift", {40, 57});
    m_points = Activity::addFestivalValue(this, "festival.currPoint", {40, 87});
    m_name = addPlate(this, "d717.png", {205, 180}, "", Straw, 21);
    // The order of these keys must match the order of festival.bonuses, because loadInfo() pairs
    // them by index. Each row lies 20 points below the one before, from 148 down to 88.
    for (const char* key : {"festival.collectionUp", "festival.trainUp", "festival.battleUp", "festival.orderUp"}) {
        const float y = 148 - 20 * float(m_bonuses.size());
        m_bonuses.emplace_back(addLabel(this, game_str(key), {40, y}, Cream),
                               addLabel(this, "", {250, y}, {51, 255, 51}));
        for (CCLabel* label : {m_bonuses.back().first, m_bonuses.back().second}) label->setAnchorPoint(BottomLeft);
    }
    addMultiLineLabel(this, game_str("festival.notice"), {300, 0}, {596, 100}, Cream, AlignLeft);
    CCSprite* time = addSpriteFrame(this, "d717.png", {596, 180});
    m_days = addLabel(time, "", middle(time) - CCPoint{60, 0}, cyan, 21);
    m_clock = addNumber(time, middle(time) + CCPoint{60, -1}, Middle, cyan);
    m_clock->setScale(1.2f);
    addLabel(this, game_str("festival.clear"), {596, 50}, {255, 36, 36});
    m_drawButton =
        addTextBtn(add(this, make<MyMenuNotPass>(), {}, 30), {0, {"c47", 3}, "festival.get", {315, 60}, Straw, 16});
    // Nothing can be opened until showGifts() knows the number of gifts.
    m_drawButton->setEnabled(false);
    m_notices = add(this, make<CCNoticeLayer>(), {}, 50);

    // Data from an earlier load is shown at once, so that the dialog isn't blank while the new
    // request is under way.
    if (G::s2c_msg[S_2_C_LOAD_FESTIVAL_INFO]) loadInfo();
    // Registered for each reply, not just the first, because the player can open several gifts
    // while the dialog is open.
    await({S_2_C_DRAW_FESTIVAL_GIFT}, &CCFetisvalDialog::giftOpened, EachTime);
    request(Packet_C2S_LoadFestivalInfo(), {S_2_C_LOAD_FESTIVAL_INFO}, &CCFetisvalDialog::loadInfo, EachTime);
    schedule(&CCFetisvalDialog::showTime, 0.1f);
}

void CCFetisvalDialog::loadInfo() {
    const auto& festival = G::loadFestivalInfo;
    m_name->setString(festival.name.str());
    for (size_t kind = 0; kind < m_bonuses.size(); ++kind) {
        const auto& [title, value] = m_bonuses[kind];
        // A bonus missing from the reply counts as 0. The limits keep the value in the range of an
        // int, as converting a larger double would be undefined.
        const double rate = kind < festival.bonuses.size() ? std::clamp(festival.bonuses[kind], -1e6, 1e6) : 0;
        // The same field holds either a count or a rate. A value of 3 is shown as the count 3,
        // while 0.15 is shown as 15% and -0.1 as -10%. A bonus of 0 hides its whole row.
        if (rate >= 1)
            value->setString(to_str(int(rate)) + game_str("festival.count"));
        else if (rate > 0 || rate < 0)
            value->setString(to_str(wholePercent(rate)) + "%");
        else
            title->setVisible(false), value->setVisible(false);
    }
    m_points->setString(to_str(festival.points));
    showGifts();
}
void CCFetisvalDialog::showGifts() {
    m_gifts->setString(to_str(G::loadFestivalInfo.gifts));
    // Also disables the button again after the last gift is opened.
    m_drawButton->setEnabled(G::loadFestivalInfo.gifts != 0);
}
void CCFetisvalDialog::showTime(float) {
    const int64_t left = G::loadFestivalInfo.remaining.left();
    m_days->setVisible(left > 0);
    m_clock->setVisible(left > 0);
    if (left == 0) return;
    // Splits the seconds into whole days and a rest. For example, 200000 seconds are 2 days and
    // 27200 seconds, which the clock shows as 7 hours, 33 minutes and 20 seconds.
    m_days->setString(game_str("festival.remainTime") + to_str(left / 86400) + game_str("festival.day"));
    m_clock->setString(clockText(left % 86400));
}
void CCFetisvalDialog::giftOpened() {
    // The notice is optional. The number of gifts and the button are refreshed even if there is
    // none.
    if (const auto notice = Activity::openFestivalGift()) m_notices->showMsgCont(*notice, "0x00ff00", {400, 160});
    showGifts();
}
