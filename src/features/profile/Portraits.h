// Two dialogs. In one, the player selects the portrait that his lord wears. In the other, he buys portraits.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Dialog.h"

inline constexpr ccColor3B Parchment{232, 226, 181};

// Returns the portrait's entry from the table of lords' portraits, or from that of the generals.
CCXMLData portraitEntry(int type, int id);

class PortraitDialog : public Dialog {
protected:
    // Downloads the frame if it is missing, adds it, and then calls `build`.
    void buildFrame(Callback<> build);
    void addPortraits(class PortraitList* list);

    CCSprite* m_frame = nullptr;
    CCMenu* m_menu = nullptr;
};

class CCMasterHeadDialog : public PortraitDialog {
public:
    CCMasterHeadDialog();

private:
    void build();
    void wear();

    class CCMasterHeadList* m_list = nullptr;
};

class CCVipHeadDialog : public PortraitDialog {
public:
    CCVipHeadDialog();

private:
    void build();
    void choose(int id);
    void buy();

    CCMenuItem* m_buyButton = nullptr;
    CCXMLData m_chosen;
};
