// The tavern, where talks with guests bring rewards and lessons for generals. The talks can also run automatically.
#pragma once
#include <map>

#include "features/tavern/Tavern.h"
#include "net/messages/tavern.h"
#include "ui/Dialog.h"

class CCTarvernDialog : public Dialog {
public:
    struct Reward {
        int type, value, count;
    };

    CCTarvernDialog();
    void menuCloseCallback(CCObject* sender = nullptr) override;

    // Teaches this general the lesson that the last talk has offered.
    void sendAddAttrMsg(uint32_t generalId);
    void autoTalkWithNPCExt();  // starts the automatic talks
    // Returns the rewards that a guest gives during the tavern's event.
    std::vector<Reward> rewardsOf(int npcId) const;

private:
    enum Buttons { Search = 1, Drink, Close, Points, Immortal, Auto };

    // Layout
    void addBar();
    void addProgress();
    CCMenuItem* addGuest(const Protocol::TavernNpcInfo& guest, int place);

    // Functions that read and show the server's data
    void loaded();
    void createGeneralAtt();  // shows the attribute points that the player can still give to generals
    void showGuests(int32_t progress, const Protocol::TavernGuests& guests);
    void updateProcess(int32_t progress);
    void updateCityName(int32_t cityId);
    void updateTalkNum(int32_t used);
    void updateLeftCDTime(float = 0);
    void addActivityNPCInfo();

    // Buttons and talks
    void OnClick(int tag) override;
    void pay(CostNotice notice, const char* key, std::function<int64_t()> cost, Callback<> then);
    void leaveGuests(Callback<> then);
    bool hasSpecialGuest() const;
    static bool hasFreeSearch();
    static bool hasFreeDrink();
    void lookForOtherCity();
    void inviteForDrink();
    void requestImmortal();
    void menuNPCTalkCallBack(int place);
    bool sitsAt(size_t place, const Protocol::TavernNpcInfo& guest) const;
    void talk(size_t place, const Protocol::TavernNpcInfo& guest);
    void talked();
    void taught();
    void seeOff();

    // Automatic talks
    void autoTalkWithNPC(float = 0);
    void stopAutoTalkWithNPC(const std::string& reason = "");
    void autoTalkGoesOn();
    uint32_t getAutoTalkGeneralId(const Tavern::Lesson& lesson) const;
    Waiting howToWait() const { return m_isAuto ? Quietly : WithIndicator; }

    std::map<int, std::vector<Reward>> m_eventRewards;
    int64_t m_rewardsUntil = 0;  // end of the event that `m_eventRewards` belongs to
    Protocol::TavernGuests m_guests;
    std::vector<CCMenuItem*> m_guestItems;
    Protocol::TavernNpcInfo m_lastTalk;
    Protocol::TavernNpcInfo m_talkedTo;  // guest of the last talk. Another guest may have taken his place since
    size_t m_talkedToPlace = 0;
    int32_t m_progress = -1;  // -1 until the server has sent it

    bool m_isAuto = false;
    uint32_t m_pupil = 0;
    Weak<CCNode> m_autoPopup;

    CCMenu* m_menu;
    CCLabel *m_titleLabel, *m_talksLabel, *m_progressLabel, *m_freeSearchLabel, *m_freeDrinkLabel, *m_eventLabel,
        *m_eventHint;
    CCSprite* m_progressBar;
    CCMenuItem *m_immortalButton, *m_autoButton, *m_pointsButton = nullptr;
};
