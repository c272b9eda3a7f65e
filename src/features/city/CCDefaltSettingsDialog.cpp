#include "features/city/CCDefaltSettingsDialog.h"

#include <algorithm>
#include <map>

#include "app/GlobelValue.h"
#include "config/lookups/progress.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/MyMenu.h"
#include "ui/Openable.h"

static const Opens<CCDefaltSettingsDialog> NAMELESS;

// Those that the player has reached, in two columns.
class CCDefaultSettingLayer : public CCDialogViewUiExt {
public:
    explicit CCDefaultSettingLayer(Callback<> changed) : CCDialogViewUiExt(0, 0), m_changed(std::move(changed)) {}

    bool getIsAllItemOn() const {
        return std::ranges::all_of(m_marks, [](const auto& mark) { return mark.second->isVisible(); });
    }
    void setAllItems(bool on) {
        for (const auto& [ident, mark] : m_marks) set(ident, on);
    }

private:
    CCSize OnInit() override;
    void OnClick(int ident) override {
        set(ident, !GlobelValue::isHasCostNotice[ident]);
        m_changed();
    }
    void set(int ident, bool on) {
        GlobelValue::isHasCostNotice[ident] = on;
        m_marks[ident]->setVisible(on);
    }

    const Callback<> m_changed;
    std::map<int, CCNode*> m_marks;
};

static CCNode* addMark(CCMenuItem* box) { return addSpriteFrame(box, "d603.png", middle(box)); }

CCSize CCDefaultSettingLayer::OnInit() {
    auto* menu = add(m_content, make<MyMenu>());
    int count = 0;
    for (const CCXMLData& setting : CCDataTools::getDefaultSettings()) {
        const int campaign = setting.number("campaignID");
        if (setting.number("level") > GlobelValue::buildingLevel(0)) continue;
        if (campaign > 1 && !GlobelValue::isPassInstance(campaign)) continue;
        const CCPoint at{78 + 345 * float(count % 2), -45 - 50 * float(count / 2)};
        const int ident = setting.number("ident");
        m_marks[ident] = addMark(addTextBtn(menu, {ident, "c206", "", at}));
        m_marks[ident]->setVisible(GlobelValue::isHasCostNotice[ident]);
        addLabel(m_content, setting.text("name"), at + CCPoint{30, 0}, Cream, AlignLeft, 18);
        ++count;
    }
    return {0, 50 * float((count + 1) / 2)};
}

CCDefaltSettingsDialog::CCDefaltSettingsDialog() {
    addSprite(this, "UI/a/a416_2.png", {400, 240});
    addSprite(this, "UI/a/a414.png", {400, 370});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    addTextBtn(menu, {0, "c52", "", {769, 449}}, {this, &CCDefaltSettingsDialog::menuCloseCallback});
    m_allMark = addMark(addTextBtn(menu, {0, "c206", "", {98, 370}}, [this] { allCallback(); }));
    addLabel(this, game_str("sysset.notice.text1"), {400, 424}, Straw, 20);
    addLabel(this, game_str("sysset.notice.text2"), {128, 370}, Cream, AlignLeft, 18);
    addLabel(this, game_str("sysset.notice.text3"), {580, 370}, {240, 240, 0}, 18);
    m_settingList = addList(make<CCDefaultSettingLayer>(Callback<>(this, &CCDefaltSettingsDialog::showAllMark)),
                            {0, 20}, {800, 320});
    showAllMark();
}
void CCDefaltSettingsDialog::showAllMark() { m_allMark->setVisible(m_settingList->getIsAllItemOn()); }
void CCDefaltSettingsDialog::allCallback() {
    m_settingList->setAllItems(!m_allMark->isVisible());
    showAllMark();
}
