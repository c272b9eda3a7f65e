#include "features/general_training/CCGeneralLinkPanle.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/harem.h"
#include "net/messages/general_training.h"
#include "state/fightForce.h"
#include "state/generals.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/FetchedPictures.h"

enum { CloseButton = 521, HelpButton };

class CCGeneralLinkList : public CCDialogViewUiExt {
public:
    explicit CCGeneralLinkList(int generalId) : m_generalId(generalId) {}

private:
    CCSize OnInit() override;
    void addPortrait(CCNode* row, const CCXMLData& group);
    void addCondition(CCNode* row, const CCXMLData& condition, float y, bool isReached);

    const int m_generalId;
};

class CCGeneralLinkPanleHelp : public CCDialogUiExt<CCGeneralLinkPanleHelp> {
    void OnInit() override {
        CCSprite* back = addSprite(this, "UI/a/a719.png", {400, 240});
        addMultiLineLabel(back, game_str("general.link.text08"), {450, 0}, {20, 380}, {255, 255, 9}, AlignLeft, 18,
                          TopLeft);
        addTextBtn(add(this, make<MyMenu>()), {CloseButton, "c52", "", {630, 440}});
    }
    void OnClick(int) override { Close(); }
};

static const Opens<CCGeneralLinkPanle> NAMELESS{[] { CCGeneralLinkPanle::create(1); }};

CCGeneralLinkPanle* CCGeneralLinkPanle::create(int generalId) {
    return make<CCGeneralLinkPanle>(generalId)->open(nullptr, noModel(), 70);
}
CCGeneralLinkPanle::CCGeneralLinkPanle(int generalId) : m_generalId(generalId) {
    if (CCDataTools::judegeGenerralIsHaveLinkById(generalId) > 0)
        send(Protocol::Packet_C2S_SwornConditionInfo{uint32_t(generalId)});
}
void CCGeneralLinkPanle::OnInit() {
    await(
        {S_2_C_SWORN_CONDITION_INFO}, [this] { RefreshView(0); }, EachTime);
    buildWith({"UI/a/a852.png", "UI/a/a851.png", "UI/a/a853.png", "UI/a/a854.png", "UI/a/a719.png"},
              {this, &CCGeneralLinkPanle::initUI});
}
void CCGeneralLinkPanle::initUI() {
    m_hasPictures = true;
    if (m_listWaits) RefreshView(0);
    CCSprite* back = addSprite(this, "UI/a/a719.png", {400, 240});
    const CCSize size = back->getContentSize();
    addLabel(back, game_str("general.link.text01"), {size.width / 2, size.height - 10}, Straw);
    addSprite(this, "UI/a/a854.png", {400, 110});
    addLabel(back, game_str("general.link.text03"), {size.width / 2, 15}, {255, 51, 51}, 14);
    auto* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {HelpButton, "c47", "general.link.text07", {340, 75}, Straw, 16});
    addTextBtn(menu, {CloseButton, "c48", "general.link.text02", {460, 75}, Straw, 16});
}
void CCGeneralLinkPanle::OnInitScrollView(std::vector<InitViewStu>& views) {
    m_listWaits = !m_hasPictures;
    if (!m_hasPictures) return;
    InitViewStu list{make<CCGeneralLinkList>(m_generalId), {160, 115}, {480, 320}};
    if (const CCDialogViewUiExt* before = viewOf(list.id)) {
        list.fromTop = false;
        list.offset = before->getContentOffset();
    }
    views.push_back(list);
}
void CCGeneralLinkPanle::OnClick(int tag) {
    if (tag == CloseButton) Close();
    if (tag == HelpButton) CCGeneralLinkPanleHelp::addDialogToScene(nullptr, noModel(), 71);
}

CCSize CCGeneralLinkList::OnInit() {
    constexpr float rowHeight = 157;
    float height = 0;
    const int link = CCDataTools::judegeGenerralIsHaveLinkById(m_generalId);
    for (const CCXMLData& data : CCDataTools::getGeneralLinkDataByGeneralID(link)) {
        CCSprite* row = addSprite(m_content, "UI/a/a851.png", {380, -7 - height});
        addLabel(row, data.text("name"), {middle(row).x, row->getContentSize().height - 15}, Straw, 22);
        addPortrait(row, CCDataTools::getGeneralLinkCfgByIdent(data.number("linkId")));
        // Don't read `G::s_swornConditionInfo`: the latest reply may be about another general.
        const auto* state = CCDataTools::getSwornConditionByIdAndIdent(uint32_t(m_generalId), data.number("ident"));
        int left = state ? int(state->reached) : 0;
        float y = 100;
        for (const CCXMLData& condition : data.children("Effect")) {
            addCondition(row, condition, y, left > 0);
            left -= left > 0;
            y -= 25;
        }
        height += rowHeight;
    }
    return {0, height};
}
// The portrait shows a general of the group, if possible one that the player has.
void CCGeneralLinkList::addPortrait(CCNode* row, const CCXMLData& group) {
    const std::vector<std::string> members = CCDataTools::mySplit(group.text("general"), '|');
    const auto isOwned = [](const std::string& id) { return CCDataTools::judegeIsHaveGeneral(id) != -1; };
    auto shown = std::ranges::find_if(members, isOwned);
    if (shown == members.end()) shown = members.begin();
    const CCXMLData general =
        shown == members.end() ? CCXMLData() : CCDataTools::getGeneralInfo(std::atoi(shown->c_str()));
    if (general) {
        const int quality = general.number("qualityType");
        const std::string frameName = "d1008_" + to_str(quality > 3 ? quality - 1 : quality) + ".png";
        CCSprite* frame = addSpriteFrame(row, frameName, {60, middle(row).y - 10});
        auto* portrait = makeIcon(general);
        add(frame, portrait, middle(frame))->setScale(0.95f);
    }
    addPlate(row, "UI/a/a852.png", {60, 10}, group.text("name"), White, 16);
}
void CCGeneralLinkList::addCondition(CCNode* row, const CCXMLData& condition, float y, bool isReached) {
    constexpr int quality = 1;
    const int type = condition.number("condition");
    const std::string value = type == quality
                                  ? CCDataTools::getGeneralLinkTypeForType(condition.number("conditionValue"), true)
                                  : condition.text("conditionValue");
    const std::string bonus = CCDataTools::getEffectById(condition.text("effectType")) + "+" + condition.text("value");
    const ccColor3B color = isReached ? ccColor3B{97, 244, 48} : ccColor3B{177, 175, 175};
    CCSprite* line = addSprite(row, "UI/a/a853.png", {300, y});
    addLabel(line, CCDataTools::getGeneralLinkTypeForType(type, false) + value, {365, middle(line).y}, color, AlignLeft,
             20);
    addLabel(line, bonus, {550, middle(line).y}, color, AlignLeft, 20);
}
