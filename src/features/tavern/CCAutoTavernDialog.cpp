#include "features/tavern/CCAutoTavernDialog.h"

#include <algorithm>

#include "config/lookups/city.h"
#include "features/tavern/CCAutoTavernGrantDialog.h"
#include "features/tavern/CCTarvernDialog.h"
#include "net/messages/generals.h"
#include "state/events.h"
#include "state/GameConfig.h"
#include "state/ownGeneral.h"
#include "state/tavern.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/TextFieldTTFDefaultTest.h"

static const Opens<CCAutoTavernDialog> NAMELESS{
    [] { addToScene(make<CCAutoTavernDialog>(addToScene(make<CCTarvernDialog>(), 58)), 100); }};

CCAutoTavernDialog::CCAutoTavernDialog(CCTarvernDialog* tavern) : m_tavern(tavern) {
    CCNode* panel = addSprite(this, "UI/a/a617.png", {400, 240}, Middle, 1);
    const CCSize size = panel->getContentSize();
    addTextBtn(add(panel, make<MyMenuNotPass>(), {}, 2), {0, "c272", "", {size.width, size.height}},
               {this, &CCAutoTavernDialog::menuCloseCallback});
    addLabel(panel, game_str("dialog.tavern.text16"), {size.width / 2, size.height - 10}, Sand, 18);
    const CCPoint at{210, 72}, corner = panel->getPosition() - middle(panel);
    m_content = addList(make<CCAutoTavernContentDialog>(this, corner + at), at, {390, 320}, 2);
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
    constexpr float height = 620;
    CCNode* rows = add(m_content, make<CCNode>(), m_origin - CCPoint{20, height + 40});
    m_menu = add(rows, make<MyMenu>(), {}, 2);
    addOption(Cities, game_str("dialog.tavern.text39"));
    addOption(Drinks, game_str("dialog.tavern.text40"));
    addOption(Generals, game_str("dialog.tavern.text17"));
    addOption(AllTeachers, game_str("dialog.tavern.text18"));
    for (const CCXMLData& npc : CCDataTools::getTavernTeachers()) {
        m_teachers.push_back(npc.number("ident"));
        addOption(m_teachers.back(), npc.text("name"));
    }
    setSelectTag();

    m_frame = addSprite(rows, "UI/a/a628.png", {0, 248}, Middle, 1);
    addLabel(m_frame, game_str("dialog.tavern.text19"), {270, 570}, Sand);
    createGeneralNameList();
    addMultiLineLabel(m_frame, game_str("dialog.tavern.text21"), {350, 80}, {200, 295}, Red, AlignLeft);
    addLabel(m_frame, game_str("dialog.tavern.text20"), {180, 250});
    CCNode* field = addSprite(m_frame, "UI/a/a618.png", {middle(m_frame).x, 190});
    m_talksField =
        addTextField(field, {.at = middle(field), .touchArea = {0, 0, 300, 30}, .most = 10, .digitsOnly = true});
    m_talksField->getField()->setColor({198, 195, 117});
    addMultiLineLabel(m_frame, game_str("dialog.tavern.text22_1"), {350, 80}, {200, 65}, White, AlignLeft);
    addTextBtn(m_menu, {Start, "c47", "wifeandson.onekeysendgift.text4", {-60, 70}, Sand});
    addTextBtn(m_menu, {Stop, "c48", "wifeandson.onekeysendgift.text5", {60, 70}, Sand});
    addTextBtn(m_menu, {ChooseGenerals, "c47", "dialog.tavern.text23", {80, 300}, Sand});
    return {0, height};
}
void CCAutoTavernContentDialog::addOption(int tag, const std::string& caption) {
    const float y = 535 - 30 * float(m_options.size());
    CCMenuItem* box = m_options[tag] = addCheckBox(*this, m_menu, {tag, {"c206_1.png", "c206_1.png"}, "", {-170, y}});
    box->setScale(0.7f);
    addLabel(box, caption, {50, middle(box).y}, Sand, AlignLeft, 23);
}
void CCAutoTavernContentDialog::createGeneralNameList() {
    discard(m_names);
    m_names = add(m_frame, make<CCNode>());
    const std::vector<int32_t>& chosen = G::s_autoTavernConfigInfo.gList;
    for (size_t i = 0; i < std::min<size_t>(chosen.size(), 5); ++i) {
        auto* general = ownGeneral(uint32_t(chosen[i]));
        if (!general) continue;
        addLabel(m_names, to_str(i + 1) + "." + general->name.str(),
                 {185 + 100 * float(i % 2), 530 - 40 * float(i / 2)}, White, AlignLeft);
    }
}

// Check boxes and buttons

void CCAutoTavernContentDialog::setSelectTag() {
    const Protocol::AutoTavernConfig& settings = G::s_autoTavernConfigInfo;
    tick(m_options[settings.isDrink ? Drinks : Cities], true);
    tick(m_options[Generals], settings.isGeneral);
    tick(m_options[AllTeachers], settings.isNpc);
    for (const int teacher : m_teachers) tick(m_options[teacher], std::ranges::count(settings.nNpc, teacher));
}
void CCAutoTavernContentDialog::resetConfigInfo() const {
    Protocol::AutoTavernConfig& settings = G::s_autoTavernConfigInfo;
    settings.isDrink = isTicked(m_options.at(Drinks));
    settings.isGeneral = isTicked(m_options.at(Generals));
    settings.isNpc = isTicked(m_options.at(AllTeachers));
    settings.nNpc.clear();
    for (const int teacher : m_teachers)
        if (isTicked(m_options.at(teacher))) settings.nNpc.push_back(teacher);
}

void CCAutoTavernContentDialog::OnClick(int tag) {
    if (tag == Start) return askToStart();
    if (tag == Stop) return m_dialog->menuCloseCallback();
    if (tag == ChooseGenerals) {
        addToScene(make<CCAutoTavernGrantDialog>(Callback<>(this, &CCAutoTavernContentDialog::createGeneralNameList)),
                   100);
        return;
    }
    const bool isOn = !isTicked(m_options[tag]);
    tick(m_options[tag], isOn);
    if (tag == Cities || tag == Drinks) return tick(m_options[tag == Cities ? Drinks : Cities], false);
    if (tag == AllTeachers) {
        for (const int teacher : m_teachers) tick(m_options[teacher], isOn);
        return;
    }
    constexpr int all = 5;
    const auto ticked =
        std::ranges::find_if(m_teachers, [this](int one) { return !isTicked(m_options[one]); }) - m_teachers.begin();
    if (ticked <= all) tick(m_options[AllTeachers], ticked == all);
}
void CCAutoTavernContentDialog::askToStart() {
    const std::string& typed = m_talksField->getText();
    const long long talks = std::atoll(typed.c_str());
    const auto refuse = [this](const char* key) {
        ask(
            game_str(key), [] {}, 160);
    };
    if (typed.empty()) return refuse("dialog.tavern.text27");
    if (talks < 1 || talks > 999) return refuse("wifeandson.timewarring");
    if (G::s_autoTavernConfigInfo.gList.empty()) return refuse("dialog.tavern.text31");
    // "Other cities" and "Buy drinks" only bring new guests, for gold. He must also choose whom to talk to.
    if (std::ranges::none_of(m_options,
                             [](const auto& option) { return option.first < Cities && isTicked(option.second); }))
        return refuse("dialog.tavern.text32");
    const char* question = G::g_tavernActivityState ? "dialog.tavern.text36" : "dialog.tavern.text28";
    ask([this, talks] { m_dialog->start(int32_t(talks)); }, 2048)->setStr1(game_str(question));
}
