// The player sells the goods of his workshop in another city, one piece at a time. The code that opens the dialog must
// also send `Packet_C2S_WorkShopSale2Player`, which requests the prices.
#pragma once
#include <array>

#include "ui/CCDialogBase2.h"

class CAreaBusinessDialog : public CCDialogBase2 {
public:
    CAreaBusinessDialog();

private:
    struct Goods {
        CCLabel *price, *stock;
        CCMenuItem* sell;
        int64_t count = 0;
    };

    CCLabel* addCell(int column, int line, const std::string& text, ccColor3B color = Straw);
    void showGoods(size_t index, float price, int64_t count);
    void loadInfo();
    void OnClick(int index) override;
    void sold();

    std::array<Goods, 4> m_goods;
};
