// The player selects a gift for a beauty, or a portrait for his child.
#pragma once
#include "features/harem/BeatyTalkLayer.h"
#include "ui/Dialog.h"

class SendGiftLayer : public Dialog {
public:
    // The player selects a gift for a beauty. This layer replaces her `BeatyTalkLayer`, which returns when the server
    // has answered a gift, or when the player closes this layer.
    SendGiftLayer(CCLayer* host, const BeatyTalkLayer::Meeting& meeting);
    // In the school, this layer offers portraits for a child instead of gifts. When the layer closes, `left` gets the
    // id of the new portrait, or 0 if the player has closed the layer himself.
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
    int m_chosen = 0;  // id of the selected gift or portrait

    CCLayer* m_host = nullptr;
    BeatyTalkLayer::Meeting m_meeting;
    int m_childIndex = 0;
    Callback<int> m_left;
};
