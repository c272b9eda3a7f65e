#include "features/tavern/CCAutoTavernDialog.h"

#include <algorithm>

#include "app/GameConfig.h"
#include "app/GlobelValue.h"
#include "config/lookups/city.h"
#include "features/tavern/CCAutoTavernGrantDialog.h"
#include "features/tavern/CCTarvernDialog.h"
#include "net/messages/generals.h"
#include "ui/CCOKDialog.h"
#include "ui/MyMenu.h"
#include "ui/TextFieldTTFDefaultTest.h"

using G = GlobelValue;

CCAutoTavernDialog::CCAutoTavernDialog(CCTarvernDialog* tavern) : m_tavern(tavern) {
    addPanel("UI/a/a617.png");
    addLabel(m_panel, game_str("dialog.tavern.text16"), {middle(m_panel).x, m_panel->getContentSize().height - 14},
             Sand, 18);
    m_content = addList(make<CCAutoTavernContentDialog>(this), {205, 70}, {390, 320}, 2);
}
void CCAutoTavernDialog::menuCloseCallback(CCObject*) { closeWith(0); }
void CCAutoTavernDialog::start(int32_t talks) { closeWith(talks); }
void CCAutoTavernDialog::closeWith(int32_t talks) {
    G::s_autoTavernConfigInfo.count = talks;
    m_content->resetConfigInfo();
    G::sendGameConfig();
    if (talks > 0 && m_tavern) m_tavern->autoTalkWithNPCExt();
    removeFromParent();
}

// Layout

CCSize CCAutoTavernContentDialog::OnInit() {
    // From the upper left corner of the view.
    m_rows = add(m_content, make<CCNode>(), {185, 30});
    m_menu = add(m_rows, make<MyMenu>(), {}, 2);
    addOption(Cities, game_str("dialog.tavern.text39"));
    addOption(Drinks, game_str("dialog.tavern.text40"));
    addOption(Generals, game_str("dialog.tavern.text17"));
    addOption(AllTeachers, game_str("dialog.tavern.text18"));
    for (const CCXMLData& npc : CCDataTools::getTavernTeachers()) {
        m_teachers.push_back(npc.number("ident"));
        addOption(m_teachers.back(), npc.text("name"));
    }
    setSelectTag();

    addLabel(m_rows, game_str("dialog.tavern.text19"), {290, -20}, Sand);
    addTextBtn(m_menu, {ChooseGenerals, "c47", "dialog.tavern.text23", {290, -165}, Sand});
    createGeneralNameList();

    float y = -std::max(210.f, 30 * float(m_options.size()) + 30);
    addMultiLineLabel(m_rows, game_str("dialog.tavern.text21"), {350, 0}, {195, y}, Red, AlignLeft);
    addLabel(m_rows, game_str("dialog.tavern.text20"), {195, y -= 45});
    CCNode* field = addSprite(m_rows, "UI/a/a618.png", {195, y -= 35});
    m_talksField =
        addTextField(field, {.at = middle(field), .touchArea = {0, 0, 300, 44}, .most = 10, .digitsOnly = true});
    m_talksField->getField()->setColor({198, 195, 117});
    y -= 60;
    addTextBtn(m_menu, {Start, "c47", "wifeandson.onekeysendgift.text4", {125, y}, Sand});
    addTextBtn(m_menu, {Stop, "c48", "wifeandson.onekeysendgift.text5", {265, y}, Sand});
    addMultiLineLabel(m_rows, game_str("dialog.tavern.text22_1"), {350, 0}, {195, y -= 60}, White, AlignLeft);
    return {0, 40 - y};
}
void CCAutoTavernContentDialog::addOption(int tag, const std::string& caption) {
    const float y = -20 - 30 * float(m_options.size());
    CCMenuItem* box = addTextBtn(m_menu, {tag, {"c206_1.png", "c206_1.png"}, "", {25, y}});
    box->setScale(0.7f);
    addLabel(m_rows, caption, {45, y}, Sand, AlignLeft, 18);
    CCNode* tick = addSpriteFrame(box, "d603.png", middle(box));
    tick->setVisible(false);
    m_options[tag] = {tick, false};
}
void CCAutoTavernContentDialog::createGeneralNameList() {
    if (m_names) m_names->removeFromParent();
    m_names = add(m_rows, make<CCNode>());
    const std::vector<int32_t>& chosen = G::s_autoTavernConfigInfo.gList;
    for (size_t i = 0; i < std::min<size_t>(chosen.size(), 5); ++i) {
        const auto general = G::generalMap.find(uint32_t(chosen[i]));
        if (general == G::generalMap.end()) continue;
        addLabel(m_names, to_str(i + 1) + "." + general->second.name.str(), {235, -42 - 22 * float(i)}, White,
                 AlignLeft);
    }
}

// The boxes and the settings

void CCAutoTavernContentDialog::tick(int tag, bool isOn) {
    m_options[tag].isOn = isOn;
    m_options[tag].tick->setVisible(isOn);
}
void CCAutoTavernContentDialog::setSelectTag() {
    const Protocol::AutoTavernConfig& settings = G::s_autoTavernConfigInfo;
    tick(settings.isDrink ? Drinks : Cities, true);
    tick(Generals, settings.isGeneral);
    tick(AllTeachers, settings.isNpc);
    for (const int teacher : m_teachers) tick(teacher, std::ranges::count(settings.nNpc, teacher));
}
void CCAutoTavernContentDialog::resetConfigInfo() const {
    Protocol::AutoTavernConfig& settings = G::s_autoTavernConfigInfo;
    settings.isDrink = m_options.at(Drinks).isOn;
    settings.isGeneral = m_options.at(Generals).isOn;
    settings.isNpc = m_options.at(AllTeachers).isOn;
    settings.nNpc.clear();
    for (const int teacher : m_teachers)
        if (m_options.at(teacher).isOn) settings.nNpc.push_back(teacher);
}

void CCAutoTavernContentDialog::OnClick(int tag) {
    if (tag == Start) return askToStart();
    if (tag == Stop) return m_dialog->menuCloseCallback();
    if (tag == ChooseGenerals) {
        addToScene(make<CCAutoTavernGrantDialog>(Callback<>(this, &CCAutoTavernContentDialog::createGeneralNameList)),
                   100);
        return;
    }
    const bool isOn = !m_options[tag].isOn;
    tick(tag, isOn);
    if (tag == Cities || tag == Drinks) return tick(tag == Cities ? Drinks : Cities, false);
    if (tag == AllTeachers)
        for (const int teacher : m_teachers) tick(teacher, isOn);
    else
        tick(AllTeachers, std::ranges::all_of(m_teachers, [this](int teacher) { return m_options[teacher].isOn; }));
}
void CCAutoTavernContentDialog::askToStart() {
    const std::string& typed = m_talksField->getText();
    const int talks = std::atoi(typed.c_str());
    if (typed.empty()) return tell(game_str("dialog.tavern.text27"), OneLine, 160);
    if (typed.size() > 9 || talks < 1 || talks > 999) return tell(game_str("wifeandson.timewarring"), OneLine, 160);
    if (G::s_autoTavernConfigInfo.gList.empty()) return toast(game_str("dialog.tavern.text31"), Red);
    if (std::ranges::none_of(m_options, [](const auto& option) { return option.second.isOn; }))
        return toast(game_str("dialog.tavern.text32"), Red);
    const char* question = G::g_tavernActivityState ? "dialog.tavern.text36" : "dialog.tavern.text28";
    ask([this, talks] { m_dialog->start(talks); })->setStr1(game_str(question));
}
