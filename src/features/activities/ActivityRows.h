// The scrolling lists of the activity hub.
#pragma once
#include "features/activities/Activities.h"
#include "features/activities/allActivityDialog.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/Lists.h"

class ActivityScroll : public CCDialogViewUiExt {
public:
    // How far the player has scrolled down from the top of the list.
    float scrolled() const { return getContentOffset().y - minOffset().y; }
    void scrollTo(float distance);

protected:
    ActivityScroll(CCPoint at, CCSize view);
    // Adds the rows to `m_rows`, and returns their total height.
    virtual float fill() = 0;

    CCRect windowOnScreen() const;
    // Adds a menu whose buttons ignore touches while they are scrolled out of view.
    template <class Menu = CCMenu>
    Menu* addMenu(CCNode* parent, int z = 0) {
        return keptInView(add(parent, make<Menu>(), {}, z), this);
    }
    static void narrow(CCNode* label, float width);

    CCNode* m_rows = nullptr;  // origin at the upper left corner of the list

private:
    CCSize OnInit() final;

    const CCPoint m_corner;
};

// Base of the lists in the panels of events. Most rows show a condition and its rewards.
class ActivityRows : public ActivityScroll {
public:
    virtual void load() { InitUi(); }

protected:
    static constexpr float RowHeight = 65, RowMiddle = RowHeight / 2;
    static constexpr size_t MostIcons = 5;

    explicit ActivityRows(allActivityDialog& hub, float height = 195)
        : ActivityScroll({230, 28}, {497, height}), m_hub(hub) {}
    virtual void addRows() = 0;

    // Adds a row below the others. Even and odd rows have different backgrounds. If `stripe` is set, it is used instead
    // of the row's number to choose the background.
    CCSprite* addRewardRow(std::optional<size_t> stripe = {});
    CCMenuItem* addClaim(CCNode* row, Callback<CCObject*> pressed, const char* key = "allactivity.getreward");
    CCMenuItem* addLargeClaim(CCNode* row, const char* key, bool isEnabled, Callback<CCObject*> pressed);
    static void markClaimed(CCMenuItem* button);
    // A square button without a picture. The caller adds one.
    static CCMenuItem* addIconButton(CCMenu* menu, CCPoint at, float side, Callback<CCObject*> pressed);

    // Sends a claim, unless another one is unanswered or the hub is reloading the event. During the reload, the old
    // rows may still offer rewards that are already claimed.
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
