// What a gift box holds, and the button that opens it. It is a child of the warehouse.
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
