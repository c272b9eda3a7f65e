// What every dialog begins with: a layer in design points that takes all touches which its own buttons, asked first, do
// not take, and follows one finger.
//
//     class CCAthleticsRankDialog : public Dialog { … };
//     addToScene(make<CCAthleticsRankDialog>(this), 58);
#pragma once
#include "ui/Widgets.h"

class Dialog : public CCLayer, public Widgets {
public:
    explicit Dialog(float labelBox = 0, int labelOrder = 0, int touchPriority = 0);

    // What a close button calls, and whoever else closes the dialog.
    virtual void menuCloseCallback(CCObject* sender = nullptr);

    void registerWithTouchDispatcher() override;
    int touchPriority() const { return m_touchPriority; }
    bool ccTouchBegan(CCTouch*) override { return isVisible(); }

protected:
    // Builds the dialog once these pictures are on the device. Where one cannot be fetched it closes without a word,
    // unless `failed` does something else: [this] { giveUp(55); }.
    void buildWith(std::initializer_list<const char*> pictures, Callback<> build, Callback<> failed = nullptr);
    // Closes, and leaves a box on the scene which says that the download has failed.
    void giveUp(int z);
    void dimScreen(uint8_t opacity = 150);
    // A scrolling list by its lower left corner: addList(make<CropTechView>(), {28, 83}, {740, 300}).
    template <class List>
    List* addList(List* list, CCPoint at, CCSize size, int z = 0) {
        list->setInitInfo(true, {}, at, size);
        list->InitUi();
        addChild(list, z);
        return list;
    }

private:
    int m_touchPriority;
};
