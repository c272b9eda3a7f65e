/*
 * Shows a row for each entry of `G::multiInfo.roles` and lets the player choose one. A row's tag
 * is the role's index in that vector: `OnClick` uses it to move the mark, and `chosen` uses it to
 * find the role again. The menu holds the selection, and `OnInit` must have created that menu
 * before the other methods run.
 */
#include "login/servers/RoleList.h"

#include "state/login.h"
#include "ui/Lists.h"
#include "ui/ScrolledChoices.h"

static constexpr ccColor3B RoleLemon{250, 255, 2};

CCSize RoleList::OnInit() {
    m_menu = keptInView(add(m_content, make<ScrolledChoices>()), this);

    const auto& roles = G::multiInfo.roles;
    // The global outlives this list, so an index from an earlier list must not remain when no role
    // is the default.
    G::morenRole = -1;
    for (int i = 0; i < int(roles.size()); ++i) {
        CCMenuItem* row = addRole(roles[size_t(i)], i);
        if (roles[size_t(i)].isDefault != 1) continue;
        G::morenRole = i;
        row->selected();
        m_menu->setOnSelectItem(row);
        row->getChildByTag(Mark)->setVisible(true);
    }
    // Each row takes 110, and more than two rows get 20 extra: 2 roles give 220, 3 give 350.
    return {760, 110 * float(roles.size()) + (roles.size() > 2 ? 20 : 0)};
}

CCMenuItem* RoleList::addRole(const Protocol::AccountInfo& role, int index) {
    auto* row = addTextBtn(m_menu, {index, "UI/a/a470", "", {375, -20 - 110 * float(index)}});
    const auto addText = [&](const std::string& text, CCPoint at, ccColor3B color = White, float size = 18) {
        CCLabel* label = addLabel(row, text, at, color, size);
        label->setAnchorPoint(BottomLeft);
        return label;
    };
    const auto addNumber = [&](const std::string& caption, CCPoint at, int64_t number, ccColor3B color = White) {
        addText(caption, at);
        addText(to_str(number), at + CCPoint{60, 0}, color);
    };
    addText(role.title.str(), {180, 70}, RoleLemon, 21);
    addText(role.roleName.str(), {400, 70}, RoleLemon, 21)->setTag(Name);
    addNumber(game_str("eq2"), {180, 40}, role.stat1);
    addNumber(game_str("festival.soul"), {350, 40}, role.stat2, {104, 201, 244});
    addNumber(game_str("dialog.official.text3"), {500, 40}, role.stat3);
    addNumber("VIP", {180, 10}, role.vipLevel, {253, 154, 0});
    addNumber(game_str("dialog.intensify.text9"), {350, 10}, role.stat4, RoleLemon);

    static constexpr const char* emblems[] = {"d371.png", "d370.png", "d374.png", "d373.png"};
    // An emblem of 4 or more gets no picture, which also keeps the index inside the array.
    if (role.emblem < std::size(emblems)) addSpriteFrame(row, emblems[role.emblem], {65, 55});
    // Every row gets a mark, even if hidden, because `OnClick` uses the child without a null
    // check.
    CCSprite* mark = addSpriteFrame(row, "d849.png", {row->getContentSize().width - 50, middle(row).y});
    mark->setTag(Mark);
    mark->setVisible(false);
    return row;
}

void RoleList::OnClick(int chosen) {
    for (CCNode* row : m_menu->getChildren()) row->getChildByTag(Mark)->setVisible(row->getTag() == chosen);
    m_chosen();
}

int RoleList::chosenIndex() const {
    const CCMenuItem* row = m_menu->getOnSelectItem();
    return row ? row->getTag() : -1;
}
const Protocol::AccountInfo* RoleList::chosen() const {
    const auto& roles = G::multiInfo.roles;
    const int index = chosenIndex();
    // The range check matters if `G::multiInfo` has changed since the rows were built. The pointer
    // leads into that vector, so don't keep it across a change of the roles.
    return index < 0 || index >= int(roles.size()) ? nullptr : &roles[size_t(index)];
}
void RoleList::showName(const std::string& name) {
    // Changes just the label; the name in `G::multiInfo` stays as it was.
    if (const CCMenuItem* row = m_menu->getOnSelectItem())
        static_cast<CCLabel*>(row->getChildByTag(Name))->setString(name);
}
