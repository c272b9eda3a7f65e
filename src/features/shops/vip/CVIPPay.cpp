/*
 * Builds a dialog from the player's standing (level, missing gold, progress bar) and one page per
 * level from 0 to 15. After drawing the fixed parts, init opens the page of the player's own level
 * and starts a timer that redraws the standing when the account changes. m_standing and m_onPage
 * list the nodes to throw away at the next redraw, while m_gifts keeps each gift layer once its
 * page has been visited.
 */
#include "features/shops/vip/CVIPPay.h"

#include <algorithm>

#include "config/lookups/progress.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/shops/vip/CChangeNameDialog.h"
#include "features/shops/vip/CVIPGiftShopDialog.h"
#include "features/shops/vip/VipDigits.h"
#include "net/messages/character.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Numbers.h"

static const Opens<CVIPPay> NAMELESS;

namespace {
constexpr int HighestVipLevel = 15;
// Caps the level at the last page, so an account level of 17 would count as 15, and no page or
// configuration beyond 15 is asked for.
int ownVipLevel() { return std::min<int>(G::accinfo.vipLevel, HighestVipLevel); }
std::string vipLevelName(int level) {
    std::string key = "vippay.upgradestar%d";
    CCDataTools::replaceStr(key, "%d", to_str(level));
    return game_str(key);
}

class CVIPInfoView : public CCDialogViewUiExt {
public:
    explicit CVIPInfoView(int level) : m_level(level) {}

private:
    // Places the lines downwards from y = 120 in steps of 20 and returns the height used: six
    // lines end at y = 20 and give 120.
    CCSize OnInit() override {
        float height = 0;
        for (const CCXMLData& line : CCDataTools::getVipConfig(m_level).children("Item")) {
            addLabel(m_content, line.text("TextValue"), {550, 120 - height}, {255, 255, 144}, AlignLeft, 18);
            height += 20;
        }
        return {0, height};
    }

    const int m_level;
};
}  // namespace

CVIPPay::CVIPPay() {
    buildWith({"UI/a/a413.png", "UI/a/a868.png", "UI/a/a868_1.png", "UI/a/a554.png", "UI/a/a868_2.png",
               "UI/a/a868_3.png", "UI/a/oneline.png"},
              {this, &CVIPPay::init});
}

void CVIPPay::init() {
    m_back = addSprite(this, "UI/a/a413.png", {400, 240});
    const CCSize size = m_back->getContentSize();
    const Callback<CCObject*> close{this, &Dialog::menuCloseCallback};
    m_menu = add(m_back, make<MyMenuNotPass>(), {}, 11);
    addTextBtn(m_menu, {0, {"UI/c01_1.png", "UI/c01_2.png"}, "", {size.width - 20, size.height - 20}}, close);
    addLabel(m_back, game_str("vippay.name"), {size.width / 2, size.height - 20}, Straw, 22);
    addSprite(m_back, "UI/a/a868_3.png", {60, 390});
    addSpriteFrame(m_back, "d757.png", {90, 360});
    addStanding();
    addPages();
    addTextBtn(m_menu, {0, "c48", "vippay.buttontext", {580, 380}}, [close] { CCRechargeManage::recharge({}, close); });
    addTextBtn(m_menu, {0, "c48", "vippay.buttonChangeName", {580, 335}, Straw, 15},
               [this] { menuCallbackChangeName(); });
    onPageMoved(ownVipLevel());
    // Starts after onPageMoved has created the gift of the first page, because followAccount uses
    // m_gifts[m_page] directly.
    schedule(&CVIPPay::followAccount, 0.1f);
}

void CVIPPay::addStanding() {
    // Remembers what is drawn, for followAccount to compare with. Without this it would rebuild
    // the standing on each tick once the account has changed.
    const int level = m_shownLevel = ownVipLevel();
    const bool isHighest = level == HighestVipLevel;
    const int64_t paid = m_shownTotal = G::accinfo.rechargeTotal;
    const int64_t needed = CCDataTools::getVipConfig(isHighest ? level : level + 1).number("pay");
    for (CCNode* node : m_standing) node->removeFromParent();
    m_standing =
        addRow(m_back, {{game_str("vippay.viplevel"), Straw}, {vipLevelName(level), Amber}}, {150, 385}, 18, 0);
    // With 400 paid and 1000 needed for the next level, this row names 600 gold and the bar below
    // is scaled to 0.4.
    const Pieces next = isHighest ? Pieces{{game_str("vippay.maxlevel"), Straw}}
                                  : Pieces{{game_str("vippay.repay"), Straw},
                                           {to_str(needed - paid) + game_str("vippay.gold"), Amber},
                                           {game_str("vippay.upgradeto"), Straw},
                                           {vipLevelName(level + 1), Amber}};
    for (CCNode* piece : addRow(m_back, next, {150, 360}, 18, 0)) m_standing.push_back(piece);

    CCSprite* bar = addSpriteFrame(this, "b54_1.png", {240, 345}, LeftMiddle);
    // The comparison keeps the fill from growing beyond its full width, and also avoids a division
    // by zero if the needed total is 0.
    addSpriteFrame(bar, "b54_2.png", {0, middle(bar).y}, LeftMiddle)
        ->setScaleX(isHighest || paid >= needed ? 1 : float(paid) / float(needed));
    addLabel(bar, outOf(paid, needed), middle(bar));
    // The fill and the label are children of the bar and go with it, so listing the bar is enough.
    m_standing.push_back(bar);
}
// Updates the dialog when the total of the player's recharges or his VIP level has changed.
void CVIPPay::followAccount(float) {
    if (m_shownTotal == G::accinfo.rechargeTotal && m_shownLevel == ownVipLevel()) return;
    addStanding();
    // Only the visible gift needs this now. The others are refreshed by onPageMoved when their
    // page opens.
    m_gifts[m_page]->showState();
}

void CVIPPay::addPages() {
    const CCSize frame = addSprite(m_back, "UI/a/a868.png", {5, 5}, BottomLeft)->getContentSize();
    addSprite(m_back, "UI/a/a868_2.png", {frame.width / 2 + 7, frame.height - 25});
    addSprite(m_back, "UI/a/a868_1.png", {frame.width / 2 + 7, frame.height / 10 + 100});
    addSpriteFrame(m_back, "d1059.png", {135, 132})->setScale(0.65f);
    addSpriteFrame(m_back, "d921.png", {30, 132})->setScale(0.6f);
    addSpriteFrame(m_back, "d921.png", {140, 300})->setScale(0.6f);
    addLabel(m_back, game_str("vippay.consume"), {310, 300}, Straw, 18);

    const auto addArrow = [&](const char* plate, const char* arrow, float x, int step) {
        auto* button =
            addTextBtn(m_menu, {0, {plate, plate}, "", {x, frame.height / 2 + 40}}, [this, step] { turnBy(step); });
        button->setAnchorPoint(BottomLeft);
        button->setScale(0.7f);
        addSpriteFrame(button, arrow, middle(button));
    };
    addArrow("c344.png", "d724.png", 25, -1);
    addArrow("c344_1.png", "d725.png", frame.width - 45, 1);
}

void CVIPPay::turnBy(int step) {
    if (const int page = m_page + step; page >= 0 && page <= HighestVipLevel) onPageMoved(page);
}
void CVIPPay::onPageMoved(int page) {
    m_page = page;
    // The exchange leaves m_onPage empty before the new page adds its own nodes, so no removed
    // node stays in the list.
    for (CCNode* node : std::exchange(m_onPage, {})) node->removeFromParent();
    addLevelNumber({175, 300}, 185);
    addLevelNumber({63, 132}, 75);
    // Hide the gifts of other levels, but don't remove them. One of them may still wait for the reply to a purchase.
    for (const auto& [level, gift] : m_gifts) gift->setVisible(level == page);
    // A first visit inserts a null entry, and assigning through the reference stores the new layer
    // in the map.
    CVIPGiftShopDialog*& gift = m_gifts[page];
    if (!gift) gift = add(m_back, make<CVIPGiftShopDialog>(page), {60, 70});
    gift->showState();
    m_onPage.push_back(addList(make<CVIPInfoView>(page), {120, 170}, {550, 130}, 10));
}
void CVIPPay::addLevelNumber(CCPoint at, float xOfTwoDigits) {
    const bool hasTens = m_page >= 10;
    CCSprite* digit = addSpriteFrame(m_back, vipDigitFrame(m_page), {hasTens ? xOfTwoDigits : at.x, at.y});
    digit->setScale(0.6f);
    // The tens digit can be a fixed 1 because the pages end at 15. As a child of the last digit it
    // shares its scale and is removed with it. Page 12 thus shows the frame for 2 with a 1 before
    // it.
    if (hasTens) addSpriteFrame(digit, vipDigitFrame(1), {3 - middle(digit).x, middle(digit).y});
    m_onPage.push_back(digit);
}

void CVIPPay::menuCallbackChangeName() {
    buildWith(
        {"UI/a/a536.png", "UI/a/a537.png"}, [] { addToScene(make<CChangeNameDialog>(), 55); }, [] {});
}
