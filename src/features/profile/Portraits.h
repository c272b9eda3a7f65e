// The portraits that the lord can wear, and those that he can buy.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Dialog.h"

inline constexpr ccColor3B Parchment{232, 226, 181};

// A portrait is one of the lords' own table, or a general's.
CCXMLData portraitEntry(int type, int id);

class PortraitDialog : public Dialog {
protected:
    // `build` follows once the frame is there.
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
