// The shop of the arena. The player buys goods and generals with points.
#pragma once
#include "config/Reward.h"
#include "ui/PanelDialog.h"

class AthleticsItemInfoPanel;
class CCAthleticsExchangeInfoView;
class CCGeneralInfoPanelNew;

struct ExchangeItem {
    int ident = 0, openLevel = 0, resourceType = 0, value = 0, num = 0, buyCost = 0;
    std::string name, icon, effect;
    bool isGeneral() const { return resourceType == Reward::General; }
};

class CCAthleticsExchangeDialog : public PanelDialog {
public:
    CCAthleticsExchangeDialog();
    // The list calls this to show the selected item.
    void choose(const ExchangeItem& item, bool isForSale);

private:
    void load(float);
    void exchange();
    void sendExchange();
    void exchanged(const ExchangeItem& item);

    ExchangeItem m_selectedItem;
    CCLabel *m_pointsLabel, *m_priceLabel, *m_countLabel;
    CCMenuItem* m_exchangeButton;
    AthleticsItemInfoPanel* m_itemPanel;
    CCGeneralInfoPanelNew* m_generalPanel;
    CCAthleticsExchangeInfoView* m_listView = nullptr;
};
