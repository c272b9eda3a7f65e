// A small version of the tavern with one guest at a time. It can also call the guests automatically.
#pragma once
#include "features/tavern/TalkDialogExt.h"
#include "ui/ScreenMedia.h"

// Shows what the guest in `TavernTalk` says.
class TalkDialog : public TalkDialogExt {
public:
    explicit TalkDialog(const Protocol::TavernNpcInfo& talk) : TalkDialogExt(talk, nullptr, {500, 160}) {}
};

class TavernTalk : public CCLayer, public Widgets {
public:
    TavernTalk();

private:
    enum Buttons { NewGuest = 1, Talk, Auto, EnterTavern };

    void OnClick(int tag) override;
    void enterTavern();
    void pay(CostNotice notice, const char* key, const char* paidKey, std::function<int64_t()> cost, Callback<> then);
    Protocol::TavernNpcInfo guest() const;

    void askForGuest();
    void callGuest();
    bool isGuestOnHisWay() const;
    void guestComes();
    void guestIsThere(float);
    void showGuest();

    void askToTalk();
    void talk();
    void talked();

    void onComfirm(int32_t guests);  // `guests` is the number of guests still to call. 0 ends the automatic run
    void autoTalking();

    const SheetInUse m_sheet{"Image/Anim/Tavern.plist"};
    const SoundInUse m_talkSound{"Sound/24-Talk1.mp3"}, m_guestSound{"Sound/25-Talk2.mp3"};
    CCSprite* m_portrait = nullptr;
    CCLabel* m_nameLabel;
    CCMenuItem* m_autoButton;
    Protocol::TavernNpcInfo m_talkedTo;
    Weak<CCNode> m_result;
    bool m_isComing = false;   // true while the arrival of a new guest is shown
    bool m_hasTalked = false;  // selects the sound of the next guest's arrival
};
