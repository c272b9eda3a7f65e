// The shop of the arena. The player buys goods and generals with points.
#pragma once
#include "state/Reward.h"
#include "ui/PanelDialog.h"

class AthleticsItemInfoPanel;
class CCGeneralInfoPanelNew;
class ScrollPage;

struct ExchangeItem {
    int ident = 0, openLevel = 0, resourceType = 0, value = 0, num = 0, buyCost = 0;
    std::string name, icon, effect;
    bool isGeneral() const { return resourceType == Reward::General; }
};

class CCAthleticsExchangeDialog : public PanelDialog {
public:
    CCAthleticsExchangeDialog();
    void OnClick(int tag) override;  // selects an item of the list

private:
    struct Cell {
        ExchangeItem item;
        CCMenuItem* button;
        bool isForSale;
    };

    void load();
    void listItems();
    void addCell(CCMenu* menu, const ExchangeItem& item, CCPoint at);
    void exchange();
    void sendExchange(const ExchangeItem& item);
    void exchanged(const ExchangeItem& item);

    std::vector<Cell> m_cells;
    int m_selected = 0;  // the index of a cell
    CCLabel *m_pointsLabel, *m_priceLabel, *m_countLabel;
    CCMenuItem* m_exchangeButton;
    AthleticsItemInfoPanel* m_itemPanel;
    CCGeneralInfoPanelNew* m_generalPanel;
    ScrollPage* m_list = nullptr;  // null until the points and the sold generals have arrived
};
