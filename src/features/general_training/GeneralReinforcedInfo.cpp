#include "features/general_training/GeneralReinforcedInfo.h"

#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/sea_trade.h"
#include "engine/CCDirector.h"
#include "features/battle_activities/elite_campaign/CCSuperCampaignDialog.h"
#include "scenes/CCGameCampainSence.h"
#include "state/items.h"
#include "ui/CCOKDialog.h"
#include "ui/CCSuspensionLayer.h"
#include "ui/keepText.h"
#include "web/CCReourceManager.h"

enum { Back, Strengthen };

GeneralReinforcedInfo::GeneralReinforcedInfo(Callback<> back, Callback<uint32_t> strengthen)
    : m_back(std::move(back)), m_strengthen(std::move(strengthen)) {
    // The first sprite is the background of the buttons, the second one that of everything above them.
    addSprite(this, "UI/a/a530.png", {}, BottomLeft)->setTextureRect({{0, 261}, {471, 90}});
    addSprite(this, "UI/a/a530.png", {0, 70}, BottomLeft);
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {Back, "c47", "general.Reinforced.back", {131, 37}, Cream, 15});
    addTextBtn(menu, {Strengthen, "c48", "general.Reinforced.strength", {340, 37}, Cream, 15});
    m_soldierMenu = add(this, make<MyTouchEventMenu>(), {}, 1);
    static constexpr const char* captions[SoldierGrades::Count] = {
        "general.Reinforced.label2", "general.Reinforced.label3", "general.Reinforced.label4",
        "general.Reinforced.label5", "general.Reinforced.label6", "general.Reinforced.label7"};
    static constexpr float rowY[] = {252, 221, 192};
    for (int i = 0; i < 2; ++i) {
        CCSprite* frame = addSpriteFrame(this, i == 0 ? "c205_1.png" : "c205_2.png", {115 + 248 * float(i), 335});
        m_sides[i].name = addLabel(frame, "", {middle(frame).x, 23}, White, 15);
        for (int place = 0; place < SoldierGrades::Count; ++place) {
            const CCPoint at{58 + 238 * float(i) + 93 * float(place % 2), rowY[place / 2]};
            addLabel(this, game_str(captions[place]), at, Cream, 15);
            m_sides[i].grades[place] = addLabel(this, "", at + CCPoint{40, 0}, White, 18);
        }
    }
}

void GeneralReinforcedInfo::updateGeneralSoldiers(uint32_t soldierType) {
    m_soldierType = soldierType;
    m_soldierMenu->removeAllChildren();
    const std::map<int, int> reinforced = CCDataTools::getReinforcedSoldierIds();
    const auto next = reinforced.find(int(soldierType));
    const int types[] = {int(soldierType), next == reinforced.end() ? 0 : next->second};
    for (int i = 0; i < 2; ++i) show(m_sides[i], CCDataTools::getSoldierInfo(types[i]), {115 + 248 * float(i), 345});
    updateSoldierMaterials();
}
void GeneralReinforcedInfo::show(Side& side, const CCXMLData& soldier, CCPoint at) {
    side.name->setString(soldier.text("name"));
    side.grades.show(soldier);
    if (!soldier) return;
    auto* picture = make<CCMenuItemSprite>(CCReourceManager::spriteWithFile(SoldierGrades::pictureOf(soldier)), nullptr,
                                           Callback<CCObject*>(this, &GeneralReinforcedInfo::menuShowGeneral));
    picture->setTag(soldier.number("ident"));
    add(m_soldierMenu, picture, at, 1);
}

static int owned(int material) {
    const auto stock = G::shipMaterialMap.find(material);
    return stock == G::shipMaterialMap.end() ? 0 : stock->second;
}
void GeneralReinforcedInfo::updateSoldierMaterials() {
    discard(m_materials);
    m_materials = add(this, make<CCNode>());
    CCPoint at{80, 130};
    for (const CCXMLData& material : CCDataTools::getReinforcedMaterials(int(m_soldierType))) {
        const int id = material.number("ident"), needed = material.number("num");
        CCSprite* frame = addSprite(m_materials, "UI/a/a531.png", at);
        addPicture(frame, CCDataTools::getShipImagePath(id), {.size = {60, 60}, .placeholder = ""});
        addLabel(m_materials, CCDataTools::getMaterialName(id), at - CCPoint{0, 22}, Yellow, 16);
        keepText(addLabel(m_materials, "", at - CCPoint{0, 45}, Cream, 16),
                 [id, needed] { return to_str(owned(id)) + "/" + to_str(needed); });
        at.x += 100;
    }
}

void GeneralReinforcedInfo::OnClick(int tag) {
    if (tag == Back) return m_back();
    if (m_soldierType == 0 || m_next.noteHastyTap(m_soldierType)) return;
    int missing = 0;  // the first material that the player lacks
    std::string cost;
    for (const CCXMLData& material : CCDataTools::getReinforcedMaterials(int(m_soldierType))) {
        const int id = material.number("ident"), needed = material.number("num");
        if (owned(id) < needed && !missing) missing = id;
        cost += (cost.empty() ? "" : ",") + to_str(needed) + "*" + CCDataTools::getMaterialName(id);
    }
    if (missing == 0) {
        askOnce(CostNotice::Reinforcement, [this, type = m_soldierType] { m_strengthen(type); },
                {.z = 2048, .checkBox = "wifeandson.nonoitce222"})
            ->setStr(game_str("general.Reinforced.Notice", cost));
        return;
    }
    ask(Callback<>(), 222)
        ->setStr2(game_str("etched.zhuzao.text11"))
        ->setCancelStr(game_str("general.Reinforced.get"))
        ->setOnCancel([this, missing] { openEliteCampaign(missing); });
}

// Opens the elite campaign, where the player can win the missing material, or tells him why it can't be opened now.
void GeneralReinforcedInfo::openEliteCampaign(int missing) {
    constexpr int openLevel = 170;  // needed level of the main building
    if (G::mainLevel() < openLevel) return tell(game_str("dailyMission.text", openLevel), OneLine, 60);
    const auto* campaign = dynamic_cast<CCGameCampainSence*>(CCDirector::shared().getRunningScene());
    if (campaign && campaign->m_kind == CCGameCampainSence::Elite)
        return tell(game_str("dialog.supercampaign.text36"), OneLine, 55);
    // The materials of the first five elite maps, in the order of the maps.
    static constexpr int mapsOf[] = {20, 32, 50, 51, 52};
    const auto* const found = std::ranges::find(mapsOf, missing);
    const int map = found == std::end(mapsOf) ? 0 : int(found - mapsOf) + 1;
    addToScene(make<CCSuperCampaignDialog>(map), 56);
}

// Shows a description while a finger rests on the picture of the soldiers.
void GeneralReinforcedInfo::menuShowGeneral(CCObject* sender) {
    const auto* picture = static_cast<CCNode*>(sender);
    CCSuspensionLayer* const tip = CCSuspensionLayer::sharedLayer();
    tip->closeSuspensionMsg();
    if (!m_soldierMenu->getIsTouchBegin()) return;
    const CCXMLData content = CCDataTools::getSoldierInfo(picture->getTag()).child("Content");
    tip->showSuspensionMsg(content.text("TextValue"),
                           m_soldierMenu->convertToScreen(picture->getPosition() - CCPoint{0, 50}), true);
}
