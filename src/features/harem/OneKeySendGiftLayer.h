// The player gives a beauty many gifts of one kind at once.
#pragma once
#include "ui/Dialog.h"

class SendGiftLayer;
class TextFieldTTFDefaultTest;

class OneKeySendGiftLayer : public Dialog {
public:
    explicit OneKeySendGiftLayer(SendGiftLayer* giftLayer);
    void updateSelectGift(int giftId);

private:
    int getGiftMaxCount() const;
    void acceptCount();
    void confirm();

    const Weak<SendGiftLayer> m_giftLayer;
    const int m_beautyId;
    CCLabel* m_nameLabel;
    TextFieldTTFDefaultTest* m_countField;
    int m_gift = -1, m_count = -1;  // -1 if nothing is chosen
};
