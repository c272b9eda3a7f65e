/*
 * Shows a list of check boxes bound to the flags in `G::isHasCostNotice`, and one more box that
 * switches them all. A click in the list writes the flag, redraws its box and calls back to the
 * dialog, which then recalculates the box for all. A click on that box takes the opposite way: it
 * writes each listed flag and then updates itself. The list is built half a second after the
 * dialog, so the members that `preload` fills are null until then.
 */
#include "features/city/CCDefaltSettingsDialog.h"

#include <algorithm>
#include <map>

#include "config/lookups/progress.h"
#include "net/messages/character.h"
#include "ui/CCProgress.h"
#include "ui/CheckBox.h"
#include "ui/ScrollPage.h"

static const Opens<CCDefaltSettingsDialog> NAMELESS;

static std::vector<CCXMLData> reachedSettings() {
    std::vector<CCXMLData> settings = CCDataTools::getDefaultSettings();
    // Drops a setting if the main building is below its level, or if it belongs to a campaign that
    // isn't in the player's list. Campaign ids of 1 or less aren't checked: a setting with id 5
    // needs a 5 in the list, one with id 0 needs only the level.
    std::erase_if(settings, [](const CCXMLData& setting) {
        const int campaign = setting.number("campaignID");
        return setting.number("level") > G::mainLevel() ||
               (campaign > 1 && !std::ranges::count(G::charInfo.campaigns, campaign));
    });
    return settings;
}

// Check boxes in two columns. The player ticks the questions that the game shouldn't ask any more.
class CCDefaultSettingLayer : public ScrollPage, public Widgets {
public:
    CCDefaultSettingLayer(const std::vector<CCXMLData>& settings, Callback<> changed);
    // An empty list counts as all on, because `all_of` is true without elements.
    bool getIsAllItemOn() const {
        return std::ranges::all_of(m_boxes, [](const auto& box) { return isTicked(box.second); });
    }
    // Doesn't call `m_changed`, so the caller has to update the box for all itself, as
    // `allCallback` does.
    void setAllItems(bool on) {
        for (const auto& [ident, box] : m_boxes) set(ident, on);
    }

private:
    void OnClick(int ident) override {
        set(ident, !G::isHasCostNotice[CostNotice(ident)]);
        m_changed();
    }
    // `ident` must belong to a box that the constructor has made: for another key `m_boxes[ident]`
    // would insert a null pointer.
    void set(int ident, bool on) {
        G::isHasCostNotice[CostNotice(ident)] = on;
        tick(m_boxes[ident], on);
    }

    const Callback<> m_changed;
    std::map<int, CCMenuItem*> m_boxes;
};

// The page is 50 high for each row of two boxes. Adding 1 before halving rounds up, so 5 settings
// get 3 rows and a height of 150.
CCDefaultSettingLayer::CCDefaultSettingLayer(const std::vector<CCXMLData>& settings, Callback<> changed)
    : ScrollPage({0, 20, 800, 320}, {0, 50 * float((settings.size() + 1) / 2)}), m_changed(std::move(changed)) {
    auto* menu = addMenu<MyMenu>(1);
    const float top = height() + 8 - (G::scaleY - 1) * 6;
    for (size_t i = 0; i < settings.size(); ++i) {
        // Even indexes go to the left column and odd ones to the right: setting 3 stands at x 425,
        // one row below the top.
        const CCPoint at{80 + 345 * float(i % 2), top - 50 * float(i / 2)};
        const int ident = settings[i].number("ident");
        CCMenuItem* box = m_boxes[ident] = addCheckBox(*this, menu, {ident, "c206", "", at});
        box->setAnchorPoint(TopLeft);
        tick(box, G::isHasCostNotice[CostNotice(ident)]);
        addLabel(page(), settings[i].text("name"), at + CCPoint{50, -36}, Cream, 18);
    }
}

CCDefaltSettingsDialog::CCDefaltSettingsDialog() : m_buttonMenu(add(this, make<MyMenuNotPass>(), {}, 10000)) {
    addSprite(this, "UI/a/a416_2.png", {400, 240});
    addTextBtn(m_buttonMenu, {0, "c52", "", {769, 449}}, {this, &CCDefaltSettingsDialog::menuCloseCallback});
    addLabel(this, game_str("sysset.notice.text1"), {400, 424}, Straw, 20);
    CCProgress::openProgress();
    scheduleOnce(&CCDefaltSettingsDialog::preload, 0.5f);
}
void CCDefaltSettingsDialog::preload(float) {
    addSprite(this, "UI/a/a414.png", {400, 370});
    m_allBox = addCheckBox(*this, m_buttonMenu, {0, "c206", "", {60, 370}}, [this] { allCallback(); });
    addLabel(this, game_str("sysset.notice.text2"), {130, 370}, Cream, 18);
    addLabel(this, game_str("sysset.notice.text3"), {580, 370}, {240, 240, 0}, 18);
    m_settingList =
        make<CCDefaultSettingLayer>(reachedSettings(), Callback<>(this, &CCDefaltSettingsDialog::tickAllBox));
    addChild(m_settingList);
    tickAllBox();
    CCProgress::closeProgress();
}
void CCDefaltSettingsDialog::tickAllBox() { tick(m_allBox, m_settingList->getIsAllItemOn()); }
void CCDefaltSettingsDialog::allCallback() {
    // The box for all is ticked only when each setting is on. So a click with a mixed list turns
    // everything on, and the next click turns everything off.
    m_settingList->setAllItems(!isTicked(m_allBox));
    tickAllBox();
}
