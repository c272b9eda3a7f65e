#include "features/general_growth/CCGeneralDemoteDialog.h"

#include <json/value.h>

#include <algorithm>

#include "config/lookups/entries.h"
#include "features/general_panels/CCDecomposeGeneralDialog.h"
#include "state/fightForce.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "ui/colorOfQuality.h"
#include "ui/Numbers.h"

static const Opens<CCGeneralDemoteDialog> NAMELESS{[] {
    Json::Value model;
    for (const ItemData* item : G::itemList) {
        const CCXMLData row = CCDataTools::getItemInfo(item->itemId);
        if (row.number("type") == ItemType::Voucher && row.number("boxType") != 1) model["epDbId"] = item->uniqueId;
    }
    CCGeneralDemoteDialog::addDialogToScene(nullptr, model);
}};

void CCGeneralDemoteDialog::OnInit() {
    buildWith({"UI/a/a{654,660,653,669}.png"}, {this, &CCGeneralDemoteDialog::OnInitUi},
              [] { addConfirmDialogToScene(1, game_str("download.texttext1"), 16); });
}
void CCGeneralDemoteDialog::OnInitUi() {
    const ItemData* owned = ItemStore::find(m_json["epDbId"].asUInt());
    if (!owned) return Close();
    const CCXMLData item = CCDataTools::getItemInfo(owned->itemId);
    const std::string effect = item.text("effectValue");
    CCSprite* back = addSprite(this, "UI/a/a654.png", {400, 240});
    const CCSize size = back->getContentSize();
    m_menu = add(back, make<MyMenuNotPass>(), {}, 50);
    CCSprite* panel = addSprite(back, "UI/a/a653.png", {290, 210});
    addLabel(back, item.text("name"), {size.width / 2, size.height - 15}, Sand, 20);
    addPlate(back, "UI/a/a669.png", {middle(panel).x, 320}, game_str("general.demote.text4"), Sand, 20)
        ->getParent()
        ->setScale(0.8f);
    addLabel(back, game_str("general.demote.text5", effect), {280, 95}, White, 20);
    addSpriteFrame(addTextBtn(m_menu, {Previous, "c209", "", {160, 42}}), "d724.png", {35, 35});
    addSpriteFrame(addTextBtn(m_menu, {Next, "c209", "", {425, 42}}), "d725.png", {35, 35});
    m_pageLabel = addPlate(back, "d938.png", {295, 42}, "", White, 16);
    getTextBtnLabel(addTextBtn(m_menu, {Demote, "c47", "", {650, 35}, Sand, 16}))
        ->setString(game_str("general.demote.text6", effect));
    addTextBtn(m_menu, {Leave, "c52", "", {size.width - 10, size.height - 10}});
    m_portraitFrame = addSpriteFrame(back, "d783.png", {655, 280});
    static constexpr const char* captions[] = {"general.demote.text9", "general.demote.text10", "general.demote.text11",
                                               "general.demote.text12"};
    for (size_t i = 0; i < m_values.size(); ++i) {
        CCSprite* row = addSprite(m_portraitFrame, "UI/a/a660.png", {50, -25 - 40 * float(i)});
        addLabel(row, game_str(captions[i]), {30, middle(row).y}, {254, 254, 254}, 14);
        m_values[i] = addLabel(row, "", {100, middle(row).y}, White, 14);
    }
    if (!G::isloadGenerals) send(Protocol::Packet_C2S_AllGeneralInfo());
    when([] { return G::isloadGenerals; }, &CCGeneralDemoteDialog::listGenerals);
}
void CCGeneralDemoteDialog::listGenerals() {
    m_generals.clear();
    for (const Protocol::SGeneralInfo* general : G::generalList) {
        const CCXMLData row = CCDataTools::getGeneralInfo(int(general->generalId));
        if (row && row.number("type") <= 5 && CCDataTools::getSkillInfo(int(general->skillId)))
            m_generals.push_back(*general);
    }
    refreshPage(1);
}

void CCGeneralDemoteDialog::refreshPage(int page) {
    const int pages = pageCount(m_generals.size(), PageSize);
    m_page = std::clamp(page, 1, pages);
    m_pageLabel->setString(outOf(m_page, pages));
    for (CCMenuItem* button : std::exchange(m_buttons, {})) button->removeFromParent();
    for (const auto& general : pageOf(m_generals, m_page, PageSize)) {
        const CCXMLData row = CCDataTools::getGeneralInfo(int(general.generalId));
        const int place = int(m_buttons.size());
        const CCPoint at{80 + 142 * float(place % 4), 285 - 50 * float(place / 4)};
        CCMenuItem* button = m_buttons.emplace_back(addTextBtn(m_menu, {FirstGeneral + place, "c203", "", at}));
        addLabel(button, row.text("name"), middle(button), colorOfQuality(row), 14);
    }
    if (!m_buttons.empty()) updateGeneralPanel(0);
}
void CCGeneralDemoteDialog::updateGeneralPanel(size_t place) {
    const auto& general = pageOf(m_generals, m_page, PageSize)[place];
    const CCXMLData row = CCDataTools::getGeneralInfo(int(general.generalId));
    m_selected = general.generalId;
    discard(m_mark);
    m_mark = addSpriteFrame(m_buttons[place], "c203_2.png", middle(m_buttons[place]));
    m_mark->setColor({156, 136, 38});
    discard(m_portrait);
    m_portrait = addPicture(m_portraitFrame, "Image/" + row.text("icon"), {.size = {90, 90}});
    const Piece values[] = {
        {row.text("name") + " " + game_str("dialog.decompose.text3", general.level), colorOfQuality(row)},
        {outOf(general.curSoldiers, general.maxSoldiers), White},
        {to_str(CCDataTools::getGeneralForce(general)), Sand},
        {CCDataTools::getSkillInfo(int(general.skillId)).text("name"), colorOfQuality(row)}};
    for (size_t i = 0; i < m_values.size(); ++i) {
        m_values[i]->setString(values[i].first);
        m_values[i]->setColor(values[i].second);
    }
}
void CCGeneralDemoteDialog::OnClick(int tag) {
    switch (tag) {
        case Leave: return Close();
        case Previous: return refreshPage(m_page - 1);
        case Next: return refreshPage(m_page + 1);
        case Demote:
            if (!m_selected) return;
            addToScene(make<CCDecomposeGeneralDialog>(int(m_selected), nullptr, false, int(m_json["epDbId"].asUInt())),
                       60);
            return Close();
        default: return updateGeneralPanel(size_t(tag - FirstGeneral));
    }
}
