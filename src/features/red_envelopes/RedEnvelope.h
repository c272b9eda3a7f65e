// The rain of red envelopes comes in rounds. For ten minutes after a round begins, each player may grab one, as long as
// any are left.
#pragma once
#include "state/activities.h"
#include "ui/CCDialogUiExt.h"

class CountDownLayer;

// The event's main dialog, in which the player waits for the next round and grabs an envelope.
class RedEnvelope : public CCDialogUiExt<RedEnvelope> {
public:
    static bool isOver();  // true if the whole event has ended

private:
    using enum CCDataTools::RedEnvelopeState;
    using State = CCDataTools::RedEnvelopeState;
    enum Tag { CloseButton = 110, RefreshButton, Help, LookMore, Grab };
    void OnInit() override;
    void OnClick(int tag) override;
    void updateState(float = 0);
    void setStateByState(State state);

    int m_round = -1;
    CCLabel *m_time = nullptr, *m_pot = nullptr, *m_got = nullptr, *m_amount = nullptr;
    CCNode *m_banner = nullptr, *m_plate = nullptr, *m_farewell = nullptr;
    CCMenuItem *m_envelopeBtn = nullptr, *m_refreshBtn = nullptr;
    CountDownLayer* m_countDown = nullptr;
};

// Tries to grab an envelope when the layer is created, and shows what is in it.
class RedEnvelopeLayer : public Dialog {
public:
    explicit RedEnvelopeLayer(int round);

private:
    void setUI();
    void ccTouchEnded(CCTouch* touch) override;
    void closeRedEnvelope(float);

    CCNode* m_envelope = nullptr;
};

// Lists all rounds, and how many envelopes are left in each.
class CCRedEnvelopeListDialog : public CCDialogUiExt<CCRedEnvelopeListDialog> {
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int) override { Close(); }
    bool OnCmdIdObserver(int) override { return Refresh(), true; }
    void closeRedEnvelope(float);
};
