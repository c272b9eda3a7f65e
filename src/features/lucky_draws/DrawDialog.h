// Base class of the lucky draws. The player buys boxes, and wins a reward with each box that he opens.
#pragma once
#include <list>

#include "net/messages/events.h"
#include "state/Reward.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class TalkList;

class DrawDialog : public Dialog {
public:
    ~DrawDialog() override;

protected:
    struct Draw {
        uint32_t activity;
        Protocol::Packet_S2C_ActivityRotaryDrawLoad& counters;
        uint32_t countersId;
        bool& isAutomatic;
    };
    struct Places {
        const char *buyKey, *boxIcon;
        CCPoint buy, automatic;
        float barX;  // the middle of the bar with the chests
    };
    // An event can have chests for players who have spent enough gold (`Spent`), or who have bought enough gold
    // (`Paid`). With `Both`, it has chests of both kinds, but all of them depend on the spent gold.
    enum Mode { NoChests, Spent, Paid, Both };
    static constexpr size_t Slots = 10, Chests = 5;

    explicit DrawDialog(const Draw& draw) : m_draw(draw) {}
    CCSprite* addCommon(const char* background, const Places& places);
    void load(Waiting how);

    virtual bool isDescribed() const;
    virtual void readDescription() = 0;
    virtual void showCounters();
    virtual void requestDraw() = 0;
    virtual void announce() = 0;  // shows what the player has won

    void dialBegin();
    void takeBox();
    bool isCounting() const;  // true while the dialog waits for new `m_draw.counters`, as after a purchase
    static std::string winText(const Reward& won) { return won.name + " * " + std::to_string(won.count); }
    void addWin(const Reward& won, const char* captionKey = "lucydial.getreward");

    // A draw shows a pointer that turns past ten lights, or a box that opens.
    void addPointer(CCSprite* wheel, const char* frame, const char* button);
    void addLights(CCSprite* wheel, CCPoint at, std::string (*frame)(int slot, bool isLit));
    void turnTo(uint32_t slot);
    void addBox(CCNode* parent, CCPoint at, int z);
    void openBox();

    const Draw m_draw;
    Mode m_mode = NoChests;
    bool m_spreadsChests = true;  // spreads the chests over the whole bar, even if there are only a few
    std::list<SheetInUse> m_sheets;
    CCMenu* m_menu = nullptr;
    CCSprite* m_box = nullptr;
    TalkList* m_talk = nullptr;

private:
    struct Chest {
        CCMenuItemSprite* button;
        CCSprite* face;
    };
    void showBoxes(int32_t count);
    void showChests();
    void showNextChest(int64_t missing);
    void openChest(int chest);
    bool isLoaded() const;
    void requestCounters();
    void buyBox();
    void withNewBoxes(Callback<> then);
    void autoOpenBox();
    void autoOpenBoxListenner(float);
    void getLight(float);
    void arrived();
    bool isDrawing() const;
    void playBoxCommonAni();

    std::array<Chest, Chests> m_chests{};
    std::vector<CCSprite*> m_lights;
    std::string (*m_lightFrame)(int, bool) = nullptr;
    CCSprite *m_pointer = nullptr, *m_fill = nullptr;
    CCNode* m_nextChest = nullptr;
    CCLabel *m_boxCount = nullptr, *m_autoCaption = nullptr;
    float m_firstChestX = 0;
    int32_t m_boxes = 0;  // the displayed number of boxes
    int m_lastChest = -1, m_litSlot = -1;
    bool m_isTurning = false, m_showsStop = false;
};
