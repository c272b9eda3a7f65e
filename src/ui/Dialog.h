// The base class of most dialogs. A dialog covers the screen, and normally swallows all touches that reach it. It
// follows one finger at a time. Its widgets have positions in points of the 800×480 layout.
//
//     class CCAthleticsHistoryDialog : public Dialog { … };
//     addToScene(make<CCAthleticsHistoryDialog>(this), 58);
#pragma once
#include "ui/Widgets.h"

class Dialog : public CCLayer, public Widgets {
public:
    explicit Dialog(float labelBox = 0, int labelOrder = 0, int touchPriority = 0);

    // Closes the dialog. A dialog can override it, for example to ask the player first.
    virtual void menuCloseCallback(CCObject* sender = nullptr);

    void registerWithTouchDispatcher() override;
    int touchPriority() const { return m_touchPriority; }
    bool ccTouchBegan(CCTouch*) override { return isVisible(); }

protected:
    // Downloads these pictures if they are missing, and then runs `build`. If a download fails or the player cancels
    // it, the dialog closes. To do something else then, pass `failed`: [this] { giveUp(55); }.
    void buildWith(std::initializer_list<const char*> pictures, Callback<> build, Callback<> failed = nullptr);
    // Closes the dialog, and opens a box which says that the download has failed.
    void giveUp(int z);
    // True if the player's finger went down in the first `seconds` after the dialog had appeared. Then the tap may have
    // been meant for what lay there before.
    bool hasJustOpened(double seconds) const;
    void dimScreen(uint8_t opacity = 150);
    // Adds a scrolling list. `at` is its lower left corner: addList(make<CCAssistantScroll>(), {267, 56}, {442, 340}).
    template <class List>
    List* addList(List* list, CCPoint at, CCSize size, int z = 0) {
        list->setInitInfo(true, {}, at, size);
        list->InitUi();
        addChild(list, z);
        return list;
    }

private:
    int m_touchPriority;
    double m_openedAt;  // when its buttons appeared
};
