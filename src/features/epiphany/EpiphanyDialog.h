// Base class of the epiphany dialogs. The player feeds a general, and then turns him into his next form.
#pragma once
#include "ui/Dialog.h"

class CCGeneralsPanel;
class CCLabelBMFont;
class MyMenu;

class EpiphanyDialog : public Dialog {
protected:
    // The player can feed only his own generals. `column` is the CCGeneralsPanel in which he has selected the general,
    // or null.
    EpiphanyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality);

    // Positions in the table that compares the general with his next form.
    struct Table {
        float headerY, top, step, captionX;
        std::array<float, 4> headers, values;  // base and growth of the general, then those of his next form
        std::array<float, 2> soldiers;
        std::array<CCRect, 2> skillAreas;  // a touch here shows the description of a skill
    };
    static constexpr Table WideTable{390,
                                     360,
                                     33,
                                     460,
                                     {520, 575, 670, 725},
                                     {520, 575, 670, 720},
                                     {545, 696},
                                     {CCRect{{400, 180}, {250, 65}}, CCRect{{595, 180}, {250, 65}}}};

    void build(const char* background, const Table& table);
    virtual void addSkill(const CCXMLData& general, bool isNext);
    virtual void placeTip(CCLabel* tip, CCSprite* back);
    // Called when the general's progress has arrived.
    virtual void addFoods() = 0;
    void addFood(size_t kind, const char* back, const char* fill, CCPoint bar, float buttonX);
    void addStock(size_t kind, CCPoint at);
    void addActions(const char* hint, CCPoint hintAt, float advanceX);
    void addAutomaticAndSwitch();

    const int m_quality;
    // True only for CCEpiphqnyDialog.
    bool m_isFirstStage = false;

private:
    struct Food {
        size_t kind;
        int needed;
        CCSprite* fill;
        CCLabelBMFont* amount;
        CCMenuItem* button;  // null if the player can't feed this general
        int stockToBe = 0;   // the expected stock after all unanswered requests
        double sentAt = -Protocol::SecondsUntilLost;

        int eaten() const;
        int stock() const;
        int underWay() const;
        bool isWanted() const;
    };

    void addTable(const Table& table);
    void loadGenerEpipInfo();
    void showFoods();
    bool isFull(const Food& food) const;
    bool areAllFull() const;
    void showReady();

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override;
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }
    void showTip(int which);  // 0: the general's skill, 1: the skill of his next form, -1: none
    void menuEatCallback(size_t index);
    void eatingFood(float);
    bool eatFood(Food& food, bool isHeld);
    void feed(Food& food);
    void offerMore(size_t kind, bool isHeld);

    void autoEpiphqny();
    void setAutomatic(bool runs);
    void eatAutomatically(float);
    void menuDunWuCallback();
    void waitDunWuRes();
    void changeEpiphqnyType();

    const uint32_t m_generalId;
    const CCXMLData m_general, m_next;
    const bool m_isOwned;
    const Weak<CCGeneralsPanel> m_column;
    MyMenu* m_menu = nullptr;
    CCSprite *m_portraitFrame = nullptr, *m_tipBack = nullptr;
    std::array<CCLabel*, 2> m_tips{};
    std::array<CCRect, 2> m_tipAreas;
    std::vector<Food> m_foods;
    std::vector<std::pair<size_t, CCLabelBMFont*>> m_stocks;
    CCMenuItem* m_itemDunWu = nullptr;
    CCLabel* m_autoLabel = nullptr;
    bool m_isAuto = false;
    bool m_hasHeld = false;  // `eatingFood` has handled this touch, so its end must not count as a tap
    size_t m_nextFood = 0;
};
