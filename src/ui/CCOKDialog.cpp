/*
 * Asks the player a question and runs `m_agreed` if he agrees. A caller passes that callback to
 * the constructor and then chains methods that return the dialog: some add texts at fixed heights,
 * others store callbacks and conditions. These texts don't replace each other, so two methods that
 * use the same height don't go together. When the player agrees, `agree` first checks the price
 * from `whilePriced`, and if it has risen, the player gets a new question instead.
 */
#include "ui/CCOKDialog.h"

#include <utility>

#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "state/web.h"
#include "ui/CheckBox.h"
#include "ui/TextLines.h"

using CCDataTools::getGeneralInfo, CCDataTools::getItemInfo;

static const Opens<CCOKDialog> NAMELESS{[] { addToScene(make<CCOKDialog>(nullptr, true)->costNotice(20), 100); }};

// The other constructors here build on this one or on another that they name. Cancel has the tag
// 0, by which `setCancelStr` finds it.
CCOKDialog::CCOKDialog(const Agreed& agreed, const std::string& title, const std::string& ok, const std::string& cancel,
                       float y)
    : BoxLayer(title, -130, -256), m_agreed(agreed) {
    addAnswer(0, cancel, {500, y}, {this, &CCOKDialog::cancel});
    addAnswer(1, ok, {300, y}, {this, &CCOKDialog::agree});
}
CCOKDialog::CCOKDialog(const Agreed& agreed, const std::string& line1, const std::string& line2)
    : CCOKDialog(agreed, "", game_str("comfirm"), game_str("cancel"), 155) {
    addBlock(line1, 23, 285, Cream);
    addBlock(line2, 23, 255, Red);
}
// The int is never read and only selects this constructor. The Korean lines tell the player that
// he has won in an event, ask whether he wants to enter his details for the prize, and warn that
// closing the window cancels the win.
CCOKDialog::CCOKDialog(const Agreed& agreed, int) : CCOKDialog(agreed, false) {
    addLine("이벤트에 당첨되셨습니다!", 300, Cream);
    addLine("경품 수령 정보를 입력하시겠습니까?", 275, Cream);
    addLine("(창 닫기 진행 시 당첨이 취소됩니다.)", 250, Cream);
}

// Once the box exists, `agree` passes on its tick, even if `shown` is false and the player can't
// see it. Without a box it passes true. The `::` is needed because this method hides the free
// function of the same name.
void CCOKDialog::addCheckBox(bool shown, const std::string& key) {
    m_checkBox =
        ::addCheckBox(*this, m_buttons, {-1, "c206", "", {}}, [this] { tick(m_checkBox, !isTicked(m_checkBox)); });
    m_buttons->reorderChild(m_checkBox, 3);
    CCLabel* caption = addLabel(this, game_str(key.empty() ? "gold.cost.text1" : key), {}, Yellow, 18);
    layRow({m_checkBox, caption}, {400, 210});
    show(m_checkBox, shown);
    caption->setVisible(shown);
}

void CCOKDialog::agree() {
    if (!isWanted()) return;
    if (!m_isDearer || !m_isDearer()) return m_agreed(!m_checkBox || isTicked(m_checkBox));
    // Show the next question even if the player has switched it off. Otherwise he could agree to a free offer, and pay
    // for the next one without being asked.
    const auto switchedOff = std::exchange(G::isHasCostNotice, {});
    // The setting is empty only during this call, so `m_askAgain` must decide at once whether to
    // show its question, not in a later frame. `m_agreed` isn't called on this path.
    m_askAgain();
    G::isHasCostNotice = switchedOff;
}
CCOKDialog* CCOKDialog::setAsker(CCNode* screen) {
    m_asker = screen;
    return this;
}
// Reads the price now, to remember what the player was asked, and again in `agree`. If it was 20,
// a later 40 leads to a new question, while 20 or less goes through. `price` must stay callable as
// long as the dialog exists.
CCOKDialog* CCOKDialog::whilePriced(std::function<int64_t()> price, Callback<> askAgain) {
    m_isDearer = [price, asked = price()] { return price() > asked; };
    m_askAgain = std::move(askAgain);
    return this;
}
CCOKDialog* CCOKDialog::setOnCancel(const Cancelled& cancelled) {
    m_cancelled = cancelled;
    return this;
}
CCOKDialog* CCOKDialog::setCancelStr(const std::string& text) {
    getTextBtnLabel(m_buttons->getChildByTag(0))->setString(text);
    return this;
}
// `withdraw` only takes the dialog away. It calls neither `m_agreed` nor `m_cancelled`, so the
// caller gets no answer from it.
CCOKDialog* CCOKDialog::withdrawWhen(std::function<bool()> isOver) {
    const auto withdraw = [this] { removeFromParent(); };
    when(std::move(isOver), withdraw, Quietly);
    return this;
}

CCOKDialog* CCOKDialog::addLine(const std::string& text, float y, ccColor3B color, float size) {
    addLabel(this, text, {400, y}, color, size);
    return this;
}
CCOKDialog* CCOKDialog::addBlock(const std::string& text, float height, float y, ccColor3B color,
                                 CCTextAlignment alignment, float size) {
    addMultiLineLabel(this, text, {420, height}, {400, y}, color, alignment, size);
    return this;
}
// This and the next two methods each add a new text at y = 270, so use only one of them per
// dialog, and only once.
CCOKDialog* CCOKDialog::setStr(const std::string& text) { return addLine(text, 270, Cream); }
CCOKDialog* CCOKDialog::setStr1(const std::string& text) { return addBlock(text, 150, 270, Cream, AlignLeft); }
CCOKDialog* CCOKDialog::setStr2(const std::string& text) { return addBlock(text, 0, 270, Cream); }
// Empty lines take no space, but they still use up their colour. For "A", "", "B", the texts lie
// at 310 and 275 and have the colours 0 and 2. Lines without a colour are cream.
CCOKDialog* CCOKDialog::setStrs(const std::vector<std::string>& lines, const std::vector<ccColor3B>& colors,
                                int fontSize) {
    float y = 310;
    for (size_t i = 0; i < lines.size(); ++i) {
        if (lines[i].empty()) continue;
        addBlock(lines[i], 150, y, i < colors.size() ? colors[i] : Cream, AlignCentre, float(fontSize));
        y -= 35;
    }
    return this;
}
// The check box and its caption also lie at y = 210, so this text needs a dialog in which they
// aren't shown.
CCOKDialog* CCOKDialog::OkNoticeExt(const std::string& text) { return addLine(text, 210, Red); }
CCOKDialog* CCOKDialog::OkNoticeExt2(const std::string& text) { return addBlock(text, 100, 210, Red); }

static std::string amountOf(int64_t amount, const std::string& currencyKey) {
    return std::to_string(amount) + game_str(currencyKey.empty() ? "gold" : currencyKey);
}
CCOKDialog* CCOKDialog::addCost(const std::string& text, const std::string& amount, const std::string& question) {
    addRow(this, {{text, Straw}, {amount, Amber}}, {400, 290});
    return addLine(game_str(question), 260);
}
CCOKDialog* CCOKDialog::costNotice(int64_t gold) {
    return addCost(game_str("notice.delcdtime1"), amountOf(gold, ""), "notice.delcdtime2");
}
CCOKDialog* CCOKDialog::costNoticeExt(const std::string& key, int64_t gold) {
    if (!key.empty()) addLine(game_str(key), 320);
    return costNotice(gold);
}
// `currency` counts from 1, so 2 takes the second name in the table. Outside 1 to 3, the amount
// appears without a currency.
CCOKDialog* CCOKDialog::costNotice1(const std::string& key, int64_t amount, int currency) {
    static constexpr const char* currencies[] = {"gold", "dialog.challenge.text30", "dialog.shop.integral"};
    const bool known = currency >= 1 && currency <= 3;
    return addCost(game_str(key), known ? amountOf(amount, currencies[currency - 1]) : std::to_string(amount),
                   "notice.delcdtime2");
}
CCOKDialog* CCOKDialog::buyNotice(const std::string& key, int64_t cost, const std::string& currencyKey,
                                  const std::string& secondLineKey, int64_t secondCost,
                                  const std::string& secondCurrencyKey) {
    std::string amount = amountOf(cost, currencyKey);
    if (secondCost > 0) amount += "," + amountOf(secondCost, secondCurrencyKey);
    return addCost(game_str(key), amount, secondLineKey.empty() ? "notice.delcdtime2" : secondLineKey);
}
CCOKDialog* CCOKDialog::buyNoticeExt(const std::string& key, const std::string& secondKey, int64_t cost) {
    if (!key.empty()) addLine(game_str(key), 320);
    return buyNotice(secondKey, cost);
}

CCOKDialog* CCOKDialog::setItemOp(const std::string& key, int itemId, const std::string& secondKey) {
    addRow(this, {{game_str(key), White}, nameInBrackets(getItemInfo(itemId)), {game_str(secondKey), White}},
           {400, 270});
    return this;
}
CCOKDialog* CCOKDialog::setGeneralOp(const std::string& key, int generalId, const std::string& secondKey) {
    addRow(this, {{game_str(key), White}, nameInBrackets(getGeneralInfo(generalId)), {game_str(secondKey), White}},
           {380, 270});
    return this;
}

CCOKDialog* CCOKDialog::prePayNotice() {
    m_title->setString(game_str("pay.text28"));
    addLine(game_str("pay.text25") + G::accinfo.roleName.str(), 320, Straw, 18);
    const bool onOurPage = G::s_isUserOurPay_to_OtherSDKState == 1;
    // This line moves up from 260 to 290 to make room for two more lines at 260 and 230. In the
    // other case, only the one at 230 follows.
    addLine(game_str("pay.text29"), onOurPage ? 290 : 260, Straw, 18);
    if (!onOurPage) return addLine(game_str("pay.text27"), 230, Straw, 18);
    addLine(game_str("otherpay.text02"), 260, {255, 36, 36}, 16);
    return addLine(game_str("otherpay.text01"), 230, {64, 183, 34}, 18);
}
CCOKDialog* CCOKDialog::explain(const char* title, std::initializer_list<const char*> lines) {
    m_title->setString(game_str(title));
    float y = 320;
    // `std::exchange` returns the old height and stores the next one, so four lines lie at 320,
    // 290, 260 and 230.
    for (const char* key : lines) addLine(game_str(key), std::exchange(y, y - 30), Straw, 18);
    return this;
}
CCOKDialog* CCOKDialog::transferSoldier() {
    return explain("dialog.general.text1",
                   {"dialog.general.text2", "dialog.general.text3", "dialog.general.text4", "dialog.general.text5"});
}
CCOKDialog* CCOKDialog::transferSoldier5() {
    return explain("dialog.general.text8",
                   {"dialog.general.text9", "dialog.general.text10", "dialog.general.text11", "dialog.general.text12"});
}
CCOKDialog* CCOKDialog::deletRoleNotice() {
    return addBlock(
        "회원탈퇴시 결제정보를 포함한 게임내 모든 정보가 즉시 삭제되며 복구가 불가능합니다. 정말로 탈퇴하시겠습니까?",
        100, 270, Cream, AlignLeft);
}
// The text says that the tower training has failed 3 times and that going on costs 20 gold. Both
// numbers are fixed in the text and don't follow the real price.
CCOKDialog* CCOKDialog::towerFailed() {
    addLine("탑훈련 3번 실패했습니다.", 320);
    addLine("계속 훈련 시 20금화가 필요합니다.", 290, Amber);
    return addLine(game_str("notice.delcdtime2"), 260);
}
