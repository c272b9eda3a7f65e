// A message box with two buttons, normally OK and Cancel. `ask` and `askOnce` (ui/Widgets.h) are the shortest ways to
// open one.
#pragma once
#include <concepts>
#include <functional>
#include <optional>

#include "ui/BoxLayer.h"

class OnOk {
public:
    virtual ~OnOk() = default;
    // The argument is true if the check box is ticked. A box that was created with a title or with two lines of text
    // has no check box, and always passes true.
    virtual void onOk(bool) {}
    virtual void onOk(int) {}  // never called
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

    // The standard box. Without a key, the check box says "don't ask again". `same_as<bool>` rejects string literals,
    // which would otherwise convert to `bool` and select this constructor.
    CCOKDialog(const Agreed& agreed, std::same_as<bool> auto showCheckBox, const std::string& checkBoxKey = "")
        : CCOKDialog(agreed, game_str("notice"), game_str("comfirm"), game_str("cancel"), 155) {
        addCheckBox(showCheckBox, checkBoxKey);
    }
    CCOKDialog(const Agreed& agreed, const std::string& title, const std::string& ok, const std::string& cancel)
        : CCOKDialog(agreed, title, ok, cancel, 170) {}
    CCOKDialog(const Agreed& agreed, const std::string& line1, const std::string& line2);
    // Tells the player that he has won a prize, and asks whether he wants to enter his data to receive it.
    CCOKDialog(const Agreed& agreed, int);

    CCOKDialog* setOnCancel(const Cancelled& cancelled);
    void cancel() {
        if (isWanted()) m_cancelled();
    }
    // After this screen has closed, the box calls none of its callbacks.
    CCOKDialog* setAsker(CCNode* screen);
    // For a price that can rise while the box is open. If it has risen when the player agrees, `askAgain` runs instead
    // of the callback, and the check box has no effect. While `askAgain` runs, no question is switched off:
    //     ask([this] { hire(); })->costNotice(priceOfGuest())->whilePriced(priceOfGuest, [this] { offerGuest(); });
    // If the price has fallen, the player just pays less. So the callback must not use the price of the question.
    CCOKDialog* whilePriced(std::function<int64_t()> price, Callback<> askAgain);
    CCOKDialog* setCancelStr(const std::string& text);
    // Closes the box when `isOver` returns true, because the question has become pointless.
    CCOKDialog* withdrawWhen(std::function<bool()> isOver);

    // The texts of the box. `setStr`, `setStr1`, `setStr2` and `setStrs` write to the same place, so call only one of
    // them. `OkNoticeExt` adds a warning in the place of the check box, so call it only if the check box is hidden.
    CCOKDialog* setStr(const std::string& text);
    CCOKDialog* setStr1(const std::string& text);  // wrapped, left-aligned
    CCOKDialog* setStr2(const std::string& text);  // wrapped, centred
    CCOKDialog* setStrs(const std::vector<std::string>& lines, const std::vector<ccColor3B>& colors, int fontSize);
    CCOKDialog* OkNoticeExt(const std::string& text);  // a warning in red
    CCOKDialog* OkNoticeExt1(const std::string& key) { return OkNoticeExt(game_str(key)); }
    CCOKDialog* OkNoticeExt2(const std::string& text);  // a wrapped warning in red

    // Texts about a price.
    CCOKDialog* costNotice(int64_t gold);
    CCOKDialog* costNoticeExt(const std::string& key, int64_t gold);
    // `currency` is 1 for gold, 2 for silver, 3 for shop points.
    CCOKDialog* costNotice1(const std::string& key, int64_t amount, int currency);
    // An empty currency key means gold. An empty `secondLineKey` means "Do you want to go on?".
    CCOKDialog* buyNotice(const std::string& key, int64_t cost, const std::string& currencyKey = "",
                          const std::string& secondLineKey = "", int64_t secondCost = 0,
                          const std::string& secondCurrencyKey = "");
    CCOKDialog* buyNoticeExt(const std::string& key, const std::string& secondKey, int64_t cost);

    // Asks about an item or a general, whose name is shown between the two texts.
    CCOKDialog* setItemOp(const std::string& key, int itemId, const std::string& secondKey);
    CCOKDialog* setGeneralOp(const std::string& key, int generalId, const std::string& secondKey);

    // `prePayNotice` names the role for which the player is about to pay.
    CCOKDialog* prePayNotice();
    CCOKDialog* transferSoldier();
    CCOKDialog* transferSoldier5();
    CCOKDialog* deletRoleNotice();
    CCOKDialog* towerFailed();  // not used: `CTowerFinishedDialog` asks this question itself

private:
    CCOKDialog(const Agreed& agreed, const std::string& title, const std::string& ok, const std::string& cancel,
               float y);
    void addCheckBox(bool shown, const std::string& key);
    CCOKDialog* addLine(const std::string& text, float y, ccColor3B color = Straw, float size = 20);
    CCOKDialog* addBlock(const std::string& text, float height, float y, ccColor3B color,
                         CCTextAlignment alignment = AlignCentre, float size = 20);
    CCOKDialog* addCost(const std::string& text, const std::string& amount, const std::string& question);
    CCOKDialog* explain(const char* title, std::initializer_list<const char*> lines);
    bool isWanted() const { return !m_asker || *m_asker; }
    void agree();

    const Agreed m_agreed;
    Cancelled m_cancelled;
    std::optional<Weak<CCNode>> m_asker;
    std::function<bool()> m_isDearer;
    Callback<> m_askAgain;
    CCMenuItem* m_checkBox = nullptr;
};
