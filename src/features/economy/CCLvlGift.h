// Shows the contents of a gift box. Add it to a dialog, not to the scene. Otherwise it isn't scaled to the screen.
#pragma once
#include "config/CCDataTools.h"
#include "ui/Dialog.h"

class CCLvlGift : public Dialog {
public:
    CCLvlGift(const CCXMLData& box, Callback<> open);

private:
    enum Tag { Close, Open };
    void build();
    void OnClick(int tag) override;

    const CCXMLData m_box;
    const Callback<> m_open;
};
