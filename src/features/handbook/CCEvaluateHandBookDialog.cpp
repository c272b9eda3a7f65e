/*
 * Lets the player pick one tag for a general and send it to the server as an evaluation. The list
 * reports each selection to the dialog, which keeps it in `m_json`, and the evaluation button
 * later takes both ids from there. The server's answer comes back through the observer, which
 * closes the dialog or refreshes it.
 */
#include "features/handbook/CCEvaluateHandBookDialog.h"

#include "config/lookups/generals.h"
#include "engine/Json.h"
#include "features/handbook/HandBookList.h"
#include "state/handbook.h"

class CCEvaluateHandBookView : public HandBookList {
    CCSize OnInit() override;
    void chosen(int evaluateId) override { CCEvaluateHandBookDialog::pThis->chooseTag(evaluateId); }
    static uint32_t getTagNumById(int evaluateId);
};

static const Opens<CCEvaluateHandBookDialog> NAMELESS{[] { CCEvaluateHandBookDialog::openFor(1); }};

void CCEvaluateHandBookDialog::openFor(int generalId) {
    Json::Value model;
    model["generalId"] = generalId;
    addDialogToScene(nullptr, model);
}

void CCEvaluateHandBookDialog::OnInit() {
    AddCmdIdObserver({S_2_C_GENERAL_EVALUATE_INFO, S_2_C_GENERAL_EVALUATE_ADD});
    CCSprite* back = addSprite(this, "UI/a/a819.png", {400, 240});
    CCMenu* menu = add(back, make<MyMenuNotPass>(), {}, 50);
    // A general who has already been evaluated gets a text where the button would be, so no second
    // evaluation can be sent for him.
    if (std::ranges::count(G::s_generalEvaluate.generalIds, uint32_t(m_json["generalId"].asInt())))
        addLabel(back, game_str("general.handbook.text26"), {middle(back).x - 100, 40}, White, 20);
    else
        addTextBtn(menu, {EvaluateButton, "c207", "general.handbook.text24", {250, 40}, White, 20});
    addTextBtn(menu, {CloseButton, "c207", "general.handbook.text25", {400, 40}, White, 20});
}
void CCEvaluateHandBookDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    auto* tags = make<CCEvaluateHandBookView>();
    // The selection is kept in `m_json` and not in the list, so a list made by a refresh can
    // return to the same tag.
    tags->prefer(jsonNumber(m_json["evaluateId"]));
    views.push_back({tags, {113, 167}, {575, 211}});
}

void CCEvaluateHandBookDialog::chooseTag(int evaluateId) { m_json["evaluateId"] = evaluateId; }
void CCEvaluateHandBookDialog::OnClick(int tag) {
    if (tag == CloseButton) return Close();
    if (isAsking(S_2_C_GENERAL_EVALUATE_ADD)) return;  // otherwise a second tap could send another evaluation
    request(
        Protocol::Packet_C2S_GeneralEvaluateAdd{m_json["generalId"].asInt(), m_json["evaluateId"].asInt()},
        {S_2_C_GENERAL_EVALUATE_ADD}, [] {}, Quietly);
}
bool CCEvaluateHandBookDialog::OnCmdIdObserver(int id) {
    // New evaluation data refreshes the dialog. An answer about another general leaves it open.
    if (id != S_2_C_GENERAL_EVALUATE_ADD)
        Refresh();
    else if (int(G::s_generalEvaluateAdd.generalId) == m_json["generalId"].asInt())
        Close();
    return true;
}

// The list of tags, with three tags in each row. It leaves out the first tag of the table.

CCSize CCEvaluateHandBookView::OnInit() {
    std::vector<CCXMLData> tags = CCDataTools::getGeneralDes();
    if (!tags.empty()) tags.erase(tags.begin());
    for (size_t i = 0; i < tags.size(); ++i) {
        // Tag 4 goes to column 1 of row 1, at x = 380 and y = 70.
        const int ident = tags[i].number("ident");
        CCMenuItem* button = addChoice(ident, {"UI/a/a820_4.png", "UI/a/a820_3.png"},
                                       {205 + 175 * float(i % 3), 110 - 40 * float(i / 3)});
        addEvaluationCaption(*this, button, tags[i].text("name") + "(" + to_str(getTagNumById(ident)) + ")");
    }
    chooseFirst();
    // Rounds up to whole rows: 7 tags need 3 rows, which are 120 high.
    return {0, 40 * float((tags.size() + 2) / 3)};
}
uint32_t CCEvaluateHandBookView::getTagNumById(int evaluateId) {
    const auto& tags = G::s_generalEvaluateInfo.tags;
    const auto given = std::ranges::find(tags, uint32_t(evaluateId), &Protocol::GeneralEvaluateInfo::evaluateId);
    // A tag that nobody has given is missing from the data and counts as 0.
    return given == tags.end() ? 0 : given->count;
}
