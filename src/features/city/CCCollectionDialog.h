// The levy: the player collects silver from his city, and answers events.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/NextChoice.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;
class CollectionList;

class CCCollectionDialog : public CCDialogBase1 {
public:
    CCCollectionDialog();
    void chooseEvent(uint32_t eventId);  // shows an event and its answers. 0 shows none

private:
    void buildStatistics();
    void buildLevy();
    void buildEvents();
    CCLabelBMFont* addNumber(CCNode* row, CCPoint at);

    void load();
    void showAll();
    void updateCollectionInfo();
    // The default argument lets the method fit a scheduled callback, which passes a float, and
    // still be called without one, as `waitEnded` does.
    void updateTimer(float = 0);
    void refreshEvent();
    void followAssistant(float);

    void OnClick(int tag) override;
    bool refusesAsFull();
    void refuse(const char* key);
    // A template without a body here: a call can be compiled only where the definition is visible,
    // so the calls belong in the source file that defines it.
    template <class Message, class Done>
    void order(const Message& message, uint32_t reply, Done done);
    void levy();
    void levied();
    void waitEnded() { updateTimer(); }
    void eventCallback(int option);
    void eventDone(uint32_t eventId);

    const SheetInUse m_sheet{"Image/Anim/Collection.plist"};
    const SoundInUse m_sound{"Sound/5-Collect.mp3"};
    // These labels and the pointers below them have no initializer, so they hold garbage until
    // they are assigned. Build the widgets before anything that writes to them runs.
    CCLabelBMFont* m_statLabels[7];
    CCLabelBMFont *m_incomeLabel, *m_leviesLabel, *m_goldPriceLabel, *m_cdLabel;
    CCNode *m_cdCaption, *m_eventPanel;
    CCMenuItem* m_levyButton;
    CCNoticeLayer* m_noticeLayer;
    bool isOrdering() const;
    int64_t m_levyIncome = 0;

    CollectionList* m_eventList = nullptr;
    // Starts at 0, the id that `chooseEvent` takes as "no event".
    uint32_t m_eventId = 0;
    NextChoice<uint32_t> m_next;
    std::vector<uint32_t> m_shownEvents;
    CCLabel *m_eventTitle, *m_eventContent;
    CCMenuItem* m_options[2];
};
