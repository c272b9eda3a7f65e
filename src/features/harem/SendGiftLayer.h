// A choice among pictures, on the right of a page: a gift for a beauty, or a portrait for a child.
#pragma once
#include "features/harem/BeatyTalkLayer.h"
#include "ui/Dialog.h"

class SendGiftLayer : public Dialog {
public:
    // Takes the place of her talk layer, which comes back when the gift is answered or the layer closed.
    SendGiftLayer(CCLayer* host, const BeatyTalkLayer::Meeting& meeting);
    // For the school, which adds it at z 10 and shows the child's card again when it has gone. `left` gets the portrait
    // that the child now has, or 0 where none was chosen.
    SendGiftLayer(int childIndex, Callback<int> left);

    void oneKeySend(int giftId, int count);
    int beautyId() const { return m_meeting.beautyId; }

private:
    struct Entry {
        std::string picture, count;
        Callback<> chosen;
    };
    SendGiftLayer();
    void addEntries(const std::vector<Entry>& entries);
    void menuCloseCallback(CCObject* = nullptr) override;

    void setFamousItemInfo(int giftId);
    void chooseFaceCallback();
    void faceChosen();

    CCSprite *m_inner, *m_cardFrame, *m_giftPreview = nullptr;
    CCMenu* m_menu;
    int m_chosen = 0;  // a gift or a portrait

    CCLayer* m_host = nullptr;
    BeatyTalkLayer::Meeting m_meeting;
    int m_childIndex = 0;
    Callback<int> m_left;
};
