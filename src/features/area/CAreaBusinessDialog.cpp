/*
 * Sells four kinds of goods and keeps the shown prices and stocks in step with the server's
 * answers. The sell buttons stay hidden until `loadInfo` fills the rows. A click then sends one
 * sale and locks its button, and `sold` updates the row from the answer. The index 0 to 3 stands
 * for the same goods in the rows, the buttons and the messages, so their order must not change.
 */
#include "features/area/CAreaBusinessDialog.h"

#include "app/wholePercent.h"
#include "engine/CCAction.h"
#include "state/area.h"
#include "ui/disableUntilAnswered.h"

using namespace Protocol;

static const Opens<CAreaBusinessDialog> NAMELESS{[] {
    addToScene(make<CAreaBusinessDialog>(), 220);
    // Sent after the dialog is made, because its constructor sets up the wait for the prices.
    send(Packet_C2S_WorkShopSale2Player());
}};

CAreaBusinessDialog::CAreaBusinessDialog() {
    setTitle(game_str("area.detailInfo"));
    addSprite(this, "UI/a/a165.png", {82, 407}, TopLeft);
    int column = 0;
    for (const char* heading : {"area.goodsName", "area.currPrice", "area.stockCount"})
        addCell(column++, 0, game_str(heading), {204, 255, 153});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    int index = 0;
    for (const char* name : {"area.tea", "area.china", "area.salt", "area.silk"}) {
        const CCPoint at{583, float(335 - 70 * index)};
        CCMenuItem* sell =
            addTextBtn(menu, {index, {"c57_1.png", "c57_2.png", "c72_3.png"}, "area.sell", at, Straw, 22});
        sell->setAnchorPoint(TopLeft);
        show(sell, false);
        addCell(0, index + 1, game_str(name));
        m_goods[size_t(index)] = {addCell(1, index + 1, ""), addCell(2, index + 1, ""), sell};
        ++index;
    }
    await({S_2_C_LOAD_WORKHOURSE_INFO}, &CAreaBusinessDialog::loadInfo, EachTime);
}

CCLabel* CAreaBusinessDialog::addCell(int column, int line, const std::string& text, ccColor3B color) {
    const CCPoint at{float(120 + 130 * column), float(380 - 65 * line)};
    CCSprite* cell = addSprite(this, "UI/a/a170.png", at, TopLeft, 10 + 5 * column + line);
    return addLabel(cell, text, middle(cell), color, 22);
}

void CAreaBusinessDialog::showGoods(size_t index, float price, int64_t count) {
    Goods& goods = m_goods[index];
    goods.count = count;
    // A price of a million or more, or one that is not a number, fails the comparison and is shown
    // as 0%.
    goods.price->setString(to_str(std::abs(price) < 1e6f ? wholePercent(price) : 0) + "%");
    goods.stock->setString(to_str(count));
    goods.sell->setVisible(true);
    goods.sell->setEnabled(count > 0);
}

void CAreaBusinessDialog::loadInfo() {
    for (size_t i = 0; i < m_goods.size(); ++i) showGoods(i, G::workHouseInfo.prices[i], G::workHouseInfo.stocks[i]);
}

void CAreaBusinessDialog::OnClick(int index) {
    request(Packet_C2S_WorkHourseSaleItem{G::workHouseInfo.houseId, uint8_t(index), 1, uint32_t(G::currWorldId)},
            {S_2_C_WORKHOURSE_SALEITEM_RES}, &CAreaBusinessDialog::sold, Quietly);
    disableUntilAnswered(m_goods[size_t(index)].sell, S_2_C_WORKHOURSE_SALEITEM_RES);
}
void CAreaBusinessDialog::sold() {
    const auto& sale = G::workHouseSaleItemRes;
    // The index comes from the server, so one outside the table is ignored.
    if (sale.goods >= m_goods.size()) return;
    const Goods& goods = m_goods[sale.goods];
    // After a failed sale the row stays as it was, and the button works again if there is stock
    // left.
    if (sale.result != 0) return goods.sell->setEnabled(goods.count > 0);
    // The stock is counted down here by the one piece sold, while the new price comes from the
    // answer. With the last piece the count reaches 0 and `showGoods` disables the button.
    showGoods(sale.goods, sale.prices[sale.goods], goods.count - 1);
    CCLabel* notice = addLabel(this, game_str("area.saleBenefit") + to_str(sale.income), {400, 400}, Green, 24);
    reorderChild(notice, 50);
    notice->runAction(Do::sequence({Do::fadeOut(3), Do::remove()}));
}
