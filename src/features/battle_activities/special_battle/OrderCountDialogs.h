// Two dialogs that ask how many battle orders to buy, and how many to use.
#pragma once
#include "ui/CCDialogUiExt.h"

class AmountBox;
class CCSpecialBattleActivityDialog;

// `T` is the concrete dialog, which the base class needs as its own parameter. `OnInit` and
// `OnClick` are instantiated in the source file, for the known dialogs only.
template <class T>
class OrderCountDialog : public CCDialogUiExt<T> {
protected:
    OrderCountDialog(int count, int minusStopsAt, int most)
        : m_count(count), m_minusStopsAt(minusStopsAt), m_most(most) {}
    // Must cope with a count of 0, which the box can report.
    virtual std::string summary(int count) const = 0;
    // Called with a count other than 0, just before the dialog closes.
    virtual void confirmed(CCSpecialBattleActivityDialog& activity, int count) = 0;

private:
    void OnInit() override;
    void OnClick(int) override;

    // First the start value, then the last count that the box reported.
    int m_count;
    const int m_minusStopsAt, m_most;
    // Null until `OnInit` has built the box.
    AmountBox* m_box = nullptr;
};

class CCSpecialBattleActivityBuyOrderDialog : public OrderCountDialog<CCSpecialBattleActivityBuyOrderDialog> {
public:
    CCSpecialBattleActivityBuyOrderDialog();

private:
    std::string summary(int count) const override;
    void confirmed(CCSpecialBattleActivityDialog& activity, int count) override;
};

class CCSpecialBattleAutoBattleDialog : public OrderCountDialog<CCSpecialBattleAutoBattleDialog> {
public:
    CCSpecialBattleAutoBattleDialog();

private:
    std::string summary(int count) const override;
    void confirmed(CCSpecialBattleActivityDialog& activity, int count) override;
};
