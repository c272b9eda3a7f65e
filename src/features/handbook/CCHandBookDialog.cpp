/*
 * Shows a list of generals beside the details of the selected one. A page button or a search
 * changes the page and rebuilds the list. The selection in the list comes back through
 * `updateGeneralInfo`, which fills the details and asks the server for the general's tags. Answers
 * from the server arrive in `OnCmdIdObserver`, which redraws either the list or just the tags. The
 * labels and boxes of the details must exist before the first general is shown, so `OnInit` builds
 * them.
 */
#include "features/handbook/CCHandBookDialog.h"

#include <set>

#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/types.h"
#include "features/general_panels/CCSkillInfoDialog.h"
#include "features/handbook/CCEvaluateHandBookDialog.h"
#include "features/handbook/CCHandBookView.h"
#include "features/handbook/CCHotLineView.h"
#include "state/handbook.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FetchedPictures.h"
#include "ui/Lists.h"
#include "ui/TextFieldTTFDefaultTest.h"

static const Opens<CCHandBookDialog> NAMELESS{[] { CCHandBookDialog::addDialogToScene(); }};

// The answer to this request opens the first page. Until then `m_selectIndex` stays at `NoPage`,
// unless the player chooses a page himself.
CCHandBookDialog::CCHandBookDialog() { Protocol::send(Protocol::Packet_C2S_GeneralUsedInfo()); }

void CCHandBookDialog::OnInit() {
    static constexpr Button buttons[] = {
        {FirstPageButton, "c200", "general.handbook.text2", {60, 418}, White, 20},
        {FirstPageButton + 1, "c200", "general.handbook.text3", {170, 418}, White, 20},
        {FirstPageButton + 2, "c200", "general.handbook.text4", {280, 418}, White, 20},
        {FirstPageButton + 3, "c200", "general.handbook.text27", {390, 418}, White, 20},
        {HotPageButton, "c345", "general.handbook.text28", {500, 420}, White, 20},
        {SearchButton, "c333", "general.handbook.text33", {380, 25}, White, 20},
        {ClearButton, "c355", "", {310, 25}},
    };
    AddCmdIdObserver(
        {S_2_C_GENERAL_USED_INFO, S_2_C_GENERAL_EVALUATE_ADD, S_2_C_GENERAL_EVALUATE_INFO, S_2_C_GENERAL_USER_NUM});
    CCSprite* back = addSprite(this, "UI/a/a814_1.png", {400, 240});
    const CCSize size = back->getContentSize();
    CCMenu* menu = add(back, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(menu, {CloseButton, "c52", "", {size.width - 11, size.height - 18}});
    addTextBtns(menu, buttons);
    addSprite(back, "UI/a/a846.png", {177, 25});
    m_searchField = addTextField(
        back, {.at = {23, 20}, .touchArea = {20, 10, 270, 30}, .anchor = BottomLeft, .size = 18, .most = 10},
        {this, &CCHandBookDialog::TextFieldSearchCallback});
    addDetails(back);
}
void CCHandBookDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    // `before` is null if the player has asked for another list or if there is no list yet.
    // Otherwise the same list is drawn again with new data and keeps its selection and scroll
    // position. The flag is cleared here, so it applies to one rebuild only.
    const CCDialogViewUiExt* before = std::exchange(m_isOtherList, false) ? nullptr : viewOf(0);
    // A redraw caused by a server message keeps the old key, so text that the player is still
    // typing doesn't change the list.
    if (!before) m_searchKey = m_searchField->getText();
    // Remembered for `OnCmdIdObserver`, which redraws the list when the number of players arrives
    // only if this is false.
    m_hasRates = G::s_generalUserNum.userNum != 0;
    const auto declare = [&](HandBookList* list) {
        if (before) {
            list->prefer(m_generalId);
            list->scrollAs(*before);
        }
        views.push_back({list, {33, 67}, {421, 344}});
    };
    // A camp page declares no list while the usage data is empty. The answer with that data calls
    // `RefreshView` and so gets here again.
    if (m_selectIndex == HotPage)
        declare(make<CCHotLineView>());
    else if (m_selectIndex != NoPage && !G::s_allGeneralUsedInfo.empty())
        declare(make<CCHandBookView>(m_selectIndex, m_searchKey));
}

void CCHandBookDialog::OnClick(int tag) {
    switch (tag) {
        case CloseButton: return Close();
        case EvaluateButton:
            if (m_generalId) CCEvaluateHandBookDialog::openFor(m_generalId);
            return;
        case SkillButton: return addChildToScene(make<CCSkillInfoDialog>(nullptr, m_generalId), 100);
        case ClearButton: return m_searchField->setText("");
        case SearchButton:
            // The popularity page takes no search text, so a search there moves to the first camp
            // page. On the other pages the search stays on the current page.
            if (m_selectIndex == HotPage) m_selectIndex = FirstPage;
            break;
        // The remaining tags are page buttons: tag 3 selects page 2, and tag 6 selects `HotPage`,
        // which is 5.
        default: m_selectIndex = tag - 1;
    }
    // Must be set before the rebuild, because `OnInitScrollView` reads it to decide whether to
    // keep the old selection and scroll position.
    m_isOtherList = true;
    RefreshView(0);
}
void CCHandBookDialog::TextFieldSearchCallback(int) {
    // Without this comparison, leaving the text unchanged would still rebuild the list and send it
    // back to its top.
    if (m_searchField->getText() != m_searchKey) OnClick(SearchButton);
}
bool CCHandBookDialog::OnCmdIdObserver(int id) {
    if (id == S_2_C_GENERAL_USED_INFO) {
        // Open the first page, unless the player has already chosen one.
        if (m_selectIndex == NoPage) m_selectIndex = FirstPage;
        // A page that the player chose before the answer came is redrawn too, since both kinds of
        // list depend on the usage data.
        RefreshView(0);
    } else if (id == S_2_C_GENERAL_USER_NUM) {
        // A list drawn without the number of players shows all rates as 0 and has to be redrawn
        // once the number is known. A list that already has rates is left alone.
        if (!m_hasRates) RefreshView(0);
    } else {
        // The evaluation messages concern only the tags in the details, so the list isn't rebuilt.
        createTag();
    }
    return true;
}

// The details of the selected general: layout

void CCHandBookDialog::addDetails(CCNode* back) {
    const float scaleX = G::scaleX, scaleY = G::scaleY;
    auto* content = make<CCLayer>();
    // With a `scaleY` of 1 the content is 634 high and the view 385, so the top of the content is
    // at offset -249. The offset of -235 below therefore starts close to the top.
    content->setContentSize({308 * scaleX, 414 * scaleY + 220});
    content->setPosition(0, -50 * scaleY - 185);  // the view is scrolled to this offset at first
    // `m_details` must be set before the menus are added, because `addDetailMenu` passes it to
    // `keptInView`.
    m_details = add(add(back, make<CCNode>(), {-5, 0}), make<CCScrollView>(CCSize{325 * scaleX, 385 * scaleY}, content),
                    {435 * scaleX, 20 * scaleY});
    m_details->setDirection(CCScrollView::Vertical);
    // Both vectors hold plain pointers to nodes. They are emptied so that building the details
    // again leaves no pointers from the earlier build.
    m_valueLabels.clear();
    m_tagNodes.clear();

    // `shift` converts an x position of the dialog to one in the scrolling view, whose place depends on the screen's
    // scale.
    const float shift = float(int(430 * scaleX));
    // With a `scaleX` of 1, `shift` is 430 and the head is placed at x = 50 of the content.
    m_headFrame = addSprite(content, "UI/a/a113.png", {480 - shift, 561});
    CCSprite* nameBox = addSprite(content, "UI/a/a815_1.png", {630 - shift, 560});
    addLabel(nameBox, game_str("general.handbook.text6"), {101, 73});
    m_nameLabel = addLabel(nameBox, "", {66, 46});
    addLabel(nameBox, game_str("general.handbook.text5"), {30, 13});
    m_rateLabel = addLabel(nameBox, "", {120, 13}, {30, 229, 72});

    m_tagBox = addSprite(content, "UI/a/a816.png", {585 - shift, 470}, Middle, 1);
    addLabel(m_tagBox, game_str("general.handbook.text29"), {middle(m_tagBox).x, 65});
    CCMenu* menu = addDetailMenu(m_tagBox, make<MyMenuNotPass>(), 50);
    addTextBtn(menu, {EvaluateButton, "c53", "general.handbook.text31", {240, 15}, Green, 20});
    // This button is in the menu of the tag box, but its negative y puts it far below that box,
    // down among the attributes.
    m_skillLabel = getTextBtnLabel(
        addTextBtn(menu, {SkillButton, "c53", "general.handbook.text7", {140, -345}, {30, 229, 72}, 16}));

    m_sameNameBox = addSprite(content, "UI/a/a817_1.png", {585 - shift, 328});
    const auto addBox = [&](const char* picture, float y, const char* titleKey) {
        CCSprite* box = addSprite(content, picture, {585 - shift, y});
        addLabel(box, game_str(titleKey), {middle(box).x, box->getContentSize().height - 13});
        return box;
    };
    addAttributes(addBox("UI/a/a817_2.png", 150, "general.handbook.text30"));
    CCSprite* accessBox = addBox("UI/a/a818.png", 35, "general.handbook.text18");
    m_valueLabels.emplace_back(addMultiLineLabel(accessBox, "", {280, 50}, {13, 50}, White, AlignLeft, 16, TopLeft),
                               "accessMethod");
}
void CCHandBookDialog::addAttributes(CCNode* box) {
    const auto addAttribute = [&](const char* key, CCPoint at, float valueX, const char* attribute) {
        addLabel(box, game_str(key), at);
        // A label registered here needs no other code: `updateGeneralInfo` fills each registered
        // label with the attribute stored beside it.
        m_valueLabels.emplace_back(addLabel(box, "", {valueX, at.y}), attribute);
    };
    addAttribute("general.handbook.text9", {25, 110}, 90, "leader");
    addAttribute("general.handbook.text10", {25, 90}, 90, "strength");
    addAttribute("general.handbook.text11", {25, 70}, 90, "intellect");
    addAttribute("general.handbook.text12", {25, 50}, 90, "soldierNum");
    addAttribute("general.handbook.text13", {175, 110}, 260, "leaderIncrease");
    addAttribute("general.handbook.text14", {175, 90}, 260, "strengthIncrease");
    addAttribute("general.handbook.text15", {175, 70}, 260, "intellectIncrease");
    addLabel(box, game_str("general.handbook.text17"), {25, 30});
    m_soldierTypeLabel = addLabel(box, "", {420, 30}, White, AlignLeft);
    addLabel(box, game_str("general.handbook.text7"), {25, 10});
}
// Adds a menu to the general's details. Its buttons ignore taps while they are scrolled out of view.
CCMenu* CCHandBookDialog::addDetailMenu(CCNode* box, CCMenu* menu, int z) const {
    return add(box, keptInView(menu, m_details), {}, z);
}

// The data of the selected general, his namesakes, and his evaluation tags

std::vector<CCXMLData> CCHandBookDialog::getGeneralInfoByName(const std::string& name) {
    auto generals = CCDataTools::getXMLRootData(XML_NAME::General).children("General", "name", name);
    // The second condition drops an entry that differs from the one found by its own id, so a
    // repeated id doesn't produce another namesake.
    std::erase_if(generals, [](CCXMLData general) {
        return general.text("accessMethod").empty() || general != CCDataTools::getGeneralInfo(general.number("ident"));
    });
    std::ranges::sort(generals, {}, [](CCXMLData general) { return general.number("ident"); });
    return generals;
}

static std::string occupationLineOf(CCXMLData general) {
    const CCXMLData occupation = CCDataTools::getOccupationInfo(general.number("occupationType"));
    if (!occupation) return "";
    // A soldier without a type is looked up as type -1, and a type without a name is shown as "-",
    // so the line keeps both of its places.
    const auto soldierType = [&](const char* attribute) {
        const CCXMLData soldier = CCDataTools::getSoldierInfo(occupation.number(attribute));
        return CCDataTools::getSoldierType(soldier.number("type", -1)).text("name", "-");
    };
    return game_str("general.handbook.text34", occupation.text("name"), soldierType("soldierId1"),
                    soldierType("soldierId2"));
}

void CCHandBookDialog::updateGeneralInfo(int generalId) {
    const CCXMLData general = CCDataTools::getGeneralInfo(generalId);
    // An unknown id changes nothing: the previous general stays on display and `m_generalId` still
    // matches him.
    if (!general) return;
    m_headFrame->removeAllChildren();
    addHandBookHead(m_headFrame, general, {50, 50}, 76);
    m_nameLabel->setString(general.text("name"));
    m_nameLabel->setColor(handBookColorOf(general));
    const CCXMLData skill = CCDataTools::getSkillInfo(general.number("skillId"));
    // Without a skill the button shows its general caption instead of a name.
    m_skillLabel->setString(skill ? skill.text("name") : game_str("general.handbook.text7"));
    for (const auto& [label, attribute] : m_valueLabels) label->setString(general.text(attribute));
    m_soldierTypeLabel->setString(occupationLineOf(general));
    showNamesakes(getGeneralInfoByName(general.text("name")));
    m_generalId = generalId;
    // If the same general is selected again, for example after a redraw of the list, his tags stay
    // visible until the new answer arrives. For another general they are removed at once.
    if (std::exchange(G::s_generalInHandBook, uint32_t(generalId)) != uint32_t(generalId)) {
        G::s_generalEvaluateInfo.tags.clear();  // the tags belong to the previous general
        createTag();
    }
    // Sent for the same general as well, so that his tags are brought up to date. The answer leads
    // to `createTag`.
    Protocol::send(Protocol::Packet_C2S_GeneralEvaluateInfo{generalId});
}
void CCHandBookDialog::showNamesakes(const std::vector<CCXMLData>& generals) {
    m_sameNameBox->removeAllChildren();
    CCMenu* menu = addDetailMenu(m_sameNameBox, make<MyMenu>(), 1);
    for (size_t i = 0; i < generals.size(); ++i) {
        const int id = generals[i].number("ident");
        // The menu item needs one sprite for its normal state and another for its selected state.
        // A node can have only one parent, so each call makes a new icon.
        const auto picture = [&] { return makeIcon(generals[i]); };
        auto* head = make<CCMenuItemSprite>(picture(), picture(),
                                            Callback<CCObject*>(this, &CCHandBookDialog::headIconsCallback));
        const CCSize size = head->getContentSize();
        // Fits the icon into 76 by 76: a picture 152 wide gets a scale of 0.5. The check prevents
        // a division by zero for a picture without a size.
        if (size.width > 0 && size.height > 0) head->setScale(76 / size.width, 76 / size.height);
        // `headIconsCallback` reads the general's id from this tag.
        head->setTag(id);
        add(menu, head, {54 + 93 * float(i % 3), 135 - 85 * float(i / 3)}, 51);
        CDialogButtonWidget::addGeneralTag(head, generals[i].number("qualityType"));
        addLabel(head, game_str("general.handbook.text5") + " " + CCHandBookView::getGeneralUserNum(id),
                 {size.width / 2, 10}, {39, 255, 85});
    }
    // The rate above the namesakes covers all of them together, while each head shows only its
    // own.
    m_rateLabel->setString(CCHandBookView::addBili(CCHandBookView::getCombinedRate(generals)));
}
void CCHandBookDialog::headIconsCallback(CCObject* sender) {
    // The id is read before the call, because `updateGeneralInfo` removes the menu that contains
    // the sender.
    updateGeneralInfo(static_cast<CCMenuItem*>(sender)->getTag());
}

// Shows the three most frequent tags, sorted by their ids.
void CCHandBookDialog::createTag() {
    static constexpr CCPoint slots[] = {{79, 41}, {223, 41}, {79, 17}};
    for (CCNode* old : std::exchange(m_tagNodes, {})) old->removeFromParent();
    const auto& given = G::s_generalEvaluateInfo.tags;
    // Nothing is sorted by frequency here: the first three entries are taken, so the data must
    // arrive with the most frequent first. The set then orders them by id, and ids 9, 4, 7 fill
    // the slots as 4, 7, 9.
    std::set<uint32_t> ids;
    for (size_t i = 0; i < std::min(given.size(), std::size(slots)); ++i) ids.insert(given[i].evaluateId);
    size_t slot = 0;
    for (const uint32_t id : ids) {
        // The slot is used up even if the tag is unknown, which leaves a gap there and doesn't
        // move the later tags.
        const CCPoint at = slots[slot++];
        const CCXMLData tag = CCDataTools::getGeneralDesById(int(id));
        if (!tag) continue;
        m_tagNodes.push_back(addSprite(m_tagBox, "UI/a/a820.png", at));
        addEvaluationCaption(*this, m_tagNodes.back(), tag.text("name"));
    }
}
