// The festival: its bonuses, and the gifts that the player's points have earned.
#include "app/DebugLog.h"
#include "app/wholePercent.h"
#include "config/numberedKey.h"
#include "features/activities/Activities.h"
#include "features/activities/ActivityPanel.h"
#include "state/hub_events.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;

namespace {

class FestivalActivityContent : public ActivityPanel {
public:
    explicit FestivalActivityContent(allActivityDialog& hub)
        : ActivityPanel("UI/a/a371_1.png", "UI/a/a519.png", 310), m_hub(hub) {
        addLabel(m_box, game_str("allactivity.happyfestival"), {110, 205}, Cream, 18);
        addMultiLineLabel(m_box, game_str("allactivity.describetion1"), {497, 60}, {252, 165}, {255, 255, 150},
                          AlignLeft, 13);
        addLabel(m_box, game_str("allactivity.describetion15"), {330, 125}, Red);
        m_points = Activity::addFestivalValue(m_box, "allactivity.curintegrate", {310, 118});
        m_gifts = Activity::addFestivalValue(m_box, "allactivity.giftnum", {310, 88});
        m_draw = addTextBtn(add(m_box, make<MyMenu>()), {0, {"c47", 3}, "allactivity.buttonlabel", {416, 33.5f}});
        m_draw->setEnabled(false);
        addCountdown(m_box, {296, 205}, {401, 205}, 18);
        m_bonuses = add(m_box, make<CCNode>());
        load();
        schedule(&FestivalActivityContent::tick, 0.1f);
    }

private:
    void load() {
        request(Packet_C2S_LoadFestivalInfo(), {S_2_C_LOAD_FESTIVAL_INFO}, &FestivalActivityContent::loadInfo,
                EachTime);
        whenLost(S_2_C_LOAD_FESTIVAL_INFO, &FestivalActivityContent::load);
    }
    void tick(float) { showRemainTime(G::loadFestivalInfo.remaining.left()); }

    void loadInfo() {
        const auto& festival = G::loadFestivalInfo;
        m_points->setString(to_str(festival.points));
        showGifts();
        const auto& letters = festival.name.area;
        const std::string name(letters.begin(), std::ranges::find(letters, '\0'));
        debugLog("%s", name.c_str());
        m_bonuses->removeAllChildren();
        addLabel(m_bonuses, name, {0, 140}, {197, 209, 23}, AlignLeft, 15);
        int line = 0;
        for (int kind = 0; kind < std::ssize(festival.bonuses); ++kind) {
            const double bonus = festival.bonuses[size_t(kind)];
            if (!(bonus > 0)) continue;
            const int percent = kind == 4 || kind == 5 ? int(std::max(100 - bonus, -1e9)) : wholePercent(bonus);
            addLabel(m_bonuses,
                     to_str(line + 1) + game_str(numberedKey("allactivity.describetion%d", kind + 4), percent),
                     {5, 120 - 15 * float(line)}, {32, 239, 76}, AlignLeft, 13);
            ++line;
        }
    }
    void showGifts() {
        m_gifts->setString(to_str(G::loadFestivalInfo.gifts));
        m_draw->setEnabled(G::loadFestivalInfo.gifts != 0);
    }

    // One tap draws all gifts: after each gift, `drawn` requests the next one.
    void OnClick(int) override {
        request(Packet_C2S_DrawFestivalGift(), {S_2_C_DRAW_FESTIVAL_GIFT}, &FestivalActivityContent::drawn);
    }
    void drawn() {
        const auto notice = Activity::openFestivalGift();
        if (!notice) return;
        showGifts();
        m_hub.notice(*notice);
        if (G::loadFestivalInfo.gifts) OnClick(0);
    }

    allActivityDialog& m_hub;
    CCLabel *m_points, *m_gifts;
    CCMenuItem* m_draw;
    CCNode* m_bonuses;
};

}  // namespace

CCNode* makeFestivalPanel(allActivityDialog& hub) { return make<FestivalActivityContent>(hub); }

CCLabel* Activity::addFestivalValue(CCNode* panel, const char* key, CCPoint at) {
    CDialogProPertyWidget row;
    row.setSprite("UI/a/a129.png", 16, 49, 38);
    add(panel, row.getSprite(), at);
    row.setPropertyName(game_str(key));
    row.getPropertyName()->setColor(Cream);
    row.getPropertyValue()->setColor({255, 255, 51});
    return row.getPropertyValue();
}
std::optional<std::string> Activity::openFestivalGift() {
    static constexpr const char* kinds[] = {"festival.zhanGong", "festival.soul", "festival.coin", "festival.order"};
    const auto& gift = G::drawFestivalGift;
    if (gift.result != 0) return std::nullopt;
    if (G::loadFestivalInfo.gifts) --G::loadFestivalInfo.gifts;
    return game_str("festival.draw") + to_str(gift.amount) +
           (gift.kind < std::size(kinds) ? game_str(kinds[gift.kind]) : "");
}
