// Two shops that exchange purple and orange jades for equipment.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Dialog.h"

class CCLabelBMFont;
class ItemInfoPanel;

// Base class of the jade merchant in the city, and of the trader who comes with an event.
class JadeBusiness : public Dialog {
protected:
    struct Style {
        const char *background, *title, *description;
        float descriptionY, descriptionHeight;
        int exchangeOrder;
    };
    explicit JadeBusiness(const Style& style);
    void addPiece(CCXMLData item, const std::string& picture, CCPoint at);  // selects the item if it is the first one
    void removePieces();
    virtual void confirm(const std::string& offer, Callback<> agreed) = 0;

    CCSprite *m_back, *m_panel;
    CCMenu* m_menu;

private:
    void load();
    void addCounters();
    void showJades();
    void choose(CCMenuItem* button, CCXMLData item);
    void buy();
    void bought(CCXMLData item);
    void exchange(int count);

    CCMenu* m_pieces;
    CCMenuItem* m_buyButton;
    ItemInfoPanel* m_card;
    CCLabelBMFont *m_purplePrice, *m_orangePrice, *m_purple, *m_orange;
    Weak<CCNode> m_highlight;
    CCXMLData m_item;
};

class CCSuperBusinessDialog : public JadeBusiness {
public:
    CCSuperBusinessDialog();

private:
    void chooseType(CCMenuItem* button);
    void confirm(const std::string& offer, Callback<> agreed) override;

    CCNode* m_typeMark = nullptr;
};
