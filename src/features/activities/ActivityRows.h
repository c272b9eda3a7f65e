// The scrolling lists of the activity hub.
#pragma once
#include "features/activities/Activities.h"
#include "features/activities/allActivityDialog.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Lists.h"

class ActivityScroll : public CCDialogViewUiExt {
public:
    // How far its top is out of sight.
    float scrolled() const { return getContentOffset().y - minOffset().y; }
    void scrollTo(float distance);

protected:
    ActivityScroll(CCPoint at, CCSize view);
    // Draws on `m_rows`, and answers how far down.
    virtual float fill() = 0;

    CCRect windowOnScreen() const;
    // Its buttons take no touches where they are scrolled out of sight.
    template <class Menu = CCMenu>
    Menu* addMenu(CCNode* parent, int z = 0) {
        return keptInView(add(parent, make<Menu>(), {}, z), this);
    }
    static void narrow(CCNode* label, float width);

    CCNode* m_rows = nullptr;  // its origin is the upper left corner of the list

private:
    CCSize OnInit() final;

    const CCPoint m_corner;
};

// The rewards of an event: a row for each, with what it asks for and a button to claim it.
class ActivityRows : public ActivityScroll {
public:
    virtual void load() { InitUi(); }

protected:
    static constexpr float RowHeight = 65, RowMiddle = RowHeight / 2;
    static constexpr size_t MostIcons = 5;

    explicit ActivityRows(allActivityDialog& hub, float height = 195)
        : ActivityScroll({230, 28}, {497, height}), m_hub(hub) {}
    virtual void addRows() = 0;

    // Below those that are there. Rows are light and dark in turn, unless they are given a number for that.
    CCSprite* addRewardRow(std::optional<size_t> stripe = {});
    // The small button of most events, and the large one of the recharges and the login days.
    CCMenuItem* addClaim(CCNode* row, Callback<CCObject*> pressed, const char* key = "allactivity.getreward");
    CCMenuItem* addLargeClaim(CCNode* row, const char* key, bool isEnabled, Callback<CCObject*> pressed);
    static void markClaimed(CCMenuItem* button);
    // A square without a look of its own.
    static CCMenuItem* addIconButton(CCMenu* menu, CCPoint at, float side, Callback<CCObject*> pressed);

    // One after the other, as each answer has the rows built anew: those that are still there may be claimed already.
    void claim(const auto& message, uint32_t reply, Callback<> answered) {
        if (m_hub.isUpToDate() && !isAsking(reply)) request(message, {reply}, answered, Quietly);
    }

    allActivityDialog& m_hub;
    float m_height = 0;

private:
    float fill() final { return addRows(), m_height; }
};

ActivityRows* makeRewardRows(allActivityDialog& hub, const Activity::RewardTable& table);
ActivityRows* makeDiscountRows(allActivityDialog& hub);
ActivityRows* makeExchangeRows(allActivityDialog& hub, const std::string& details);
ActivityRows* makeEpiphanyRows(allActivityDialog& hub, const std::string& details);
ActivityRows* makeSingleRechargeRows(allActivityDialog& hub);
ActivityRows* makeTotalRechargeRows(allActivityDialog& hub);
ActivityRows* makeMoreLoginRows(allActivityDialog& hub);
