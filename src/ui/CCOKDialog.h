// The box that asks before gold is spent or something is lost: OK, cancel, and on demand a check box with which the
// player declines to be asked again. Screens open it with `ask` and `askOnce` (ui/Widgets.h).
#pragma once
#include <concepts>

#include "ui/BoxLayer.h"

class OnOk {
public:
    virtual ~OnOk() = default;
    virtual void onOk(bool) {}  // whether the check box is ticked; true where the box has none
    virtual void onOk(int) {}
};
class OnCancel {
public:
    virtual ~OnCancel() = default;
    virtual void onCancel() {}
};

class CCOKDialog : public BoxLayer {
public:
    using Agreed = Answer<OnOk, static_cast<void (OnOk::*)(bool)>(&OnOk::onOk), bool>;
    using Cancelled = Answer<OnCancel, &OnCancel::onCancel>;

    // The standard box. Without a key the check box offers not to be asked again. (A text is no bool here.)
    CCOKDialog(const Agreed& agreed, std::same_as<bool> auto showCheckBox, const std::string& checkBoxKey = "")
        : CCOKDialog(agreed, game_str("notice"), game_str("comfirm"), game_str("cancel"), 155) {
        addCheckBox(showCheckBox, checkBoxKey);
    }
    CCOKDialog(const Agreed& agreed, const std::string& title, const std::string& ok, const std::string& cancel)
        : CCOKDialog(agreed, title, ok, cancel, 170) {}
    CCOKDialog(const Agreed& agreed, const std::string& line1, const std::string& line2);
    // The player has won a prize and is asked for his address.
    CCOKDialog(const Agreed& agreed, int);

    CCOKDialog* setOnCancel(const Cancelled& cancelled);
    void cancel() const { m_cancelled(); }
    CCOKDialog* setCancelStr(const std::string& text);
    CCOKDialog* withdrawWhen(std::function<bool()> isOver);  // for what can be agreed to for a while only

    // What the box says. Each adds its lines, so they can be combined.
    CCOKDialog* setStr(const std::string& text);
    CCOKDialog* setStr1(const std::string& text);  // wrapped, from the left
    CCOKDialog* setStr2(const std::string& text);  // wrapped, centred
    CCOKDialog* setStrs(const std::vector<std::string>& lines, const std::vector<ccColor3B>& colors, int fontSize);
    CCOKDialog* OkNoticeExt(const std::string& text);  // a warning in red
    CCOKDialog* OkNoticeExt1(const std::string& key) { return OkNoticeExt(game_str(key)); }
    CCOKDialog* OkNoticeExt2(const std::string& text);  // the same, wrapped

    // What something costs.
    CCOKDialog* costNotice(int64_t gold);
    CCOKDialog* costNoticeExt(const std::string& key, int64_t gold);
    // The currency is 1 for gold, 2 for silver, 3 for shop points.
    CCOKDialog* costNotice1(const std::string& key, int64_t amount, int currency);
    // Empty keys stand for gold and for the usual question.
    CCOKDialog* buyNotice(const std::string& key, int64_t cost, const std::string& currencyKey = "",
                          const std::string& secondLineKey = "", int64_t secondCost = 0,
                          const std::string& secondCurrencyKey = "");
    CCOKDialog* buyNoticeExt(const std::string& key, const std::string& secondKey, int64_t cost);

    // Asks about an item or a general, whose name stands between the two texts.
    CCOKDialog* setItemOp(const std::string& key, int itemId, const std::string& secondKey);
    CCOKDialog* setGeneralOp(const std::string& key, int generalId, const std::string& secondKey);

    // Leads to the recharge page, and says for whom.
    CCOKDialog* prePayNotice();
    CCOKDialog* transferSoldier();
    CCOKDialog* transferSoldier5();
    CCOKDialog* deletRoleNotice();
    CCOKDialog* towerFailed();  // for an edition whose tower takes gold after three defeats

private:
    CCOKDialog(const Agreed& agreed, const std::string& title, const std::string& ok, const std::string& cancel,
               float y);
    void addCheckBox(bool shown, const std::string& key);
    CCOKDialog* addLine(const std::string& text, float y, ccColor3B color = Straw, float size = 20);
    CCOKDialog* addBlock(const std::string& text, float height, float y, ccColor3B color,
                         CCTextAlignment alignment = AlignCentre, float size = 20);
    CCOKDialog* addCost(const std::string& text, const std::string& amount, const std::string& question);
    CCOKDialog* explain(const char* title, std::initializer_list<const char*> lines);

    const Agreed m_agreed;
    Cancelled m_cancelled;
    CCMenuItem* m_checkBox = nullptr;
};
