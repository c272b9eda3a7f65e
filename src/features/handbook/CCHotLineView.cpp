/*
 * Builds the popularity list from the server's usage data and passes the selected general to the
 * handbook dialog. It takes the entries in their stored order without sorting them, so the ranks
 * are right only if the most used general comes first.
 */
#include "features/handbook/CCHotLineView.h"

#include "config/lookups/entries.h"
#include "features/handbook/CCHandBookDialog.h"
#include "features/handbook/CCHandBookView.h"
#include "state/handbook.h"

CCSize CCHotLineView::OnInit() {
    constexpr int most = 20;
    int rows = 0;
    for (const Protocol::GeneralUsedInfo& used : G::s_allGeneralUsedInfo) {
        // A general missing from the table is skipped and takes no rank: if the third entry is
        // unknown, the fourth gets rank 3.
        if (const CCXMLData general = CCDataTools::getGeneralInfo(int(used.generalId))) addRank(general, ++rows);
        if (rows == most) break;
    }
    chooseFirst();
    return {0, 35 * float(rows)};
}
void CCHotLineView::addRank(CCXMLData general, int rank) {
    const int id = general.number("ident");
    // Rank 1 is at y = 10 and rank 3 at y = -60.
    CCMenuItem* row = addChoice(id, {"UI/a/a822_1.png", "UI/a/a822_2.png"}, {220, 10 - 35 * float(rank - 1)});
    const float y = middle(row).y;
    addHandBookHead(row, general, {30, 15}, 30);
    addLabel(row, to_str(rank), {95, y}, White, 20);
    addLabel(row, general.text("name"), {180, y}, handBookColorOf(general));
    addLabel(row, CCHandBookView::getGeneralUserNum(id), {270, y});
    const auto [country, color] = getCountryNameByType(general.number("camp"));
    addLabel(row, country, {360, y}, color);
}
Widgets::Piece CCHotLineView::getCountryNameByType(int camp) {
    switch (camp) {
        case 1: return {game_str("general.handbook.text2"), Green};
        case 2: return {game_str("general.handbook.text3"), {255, 129, 36}};
        case 3: return {game_str("general.handbook.text4"), {0, 0, 255}};
        case 4: return {game_str("general.handbook.text1"), White};
        // A camp without a page of its own, such as 0, gets an empty name.
        default: return {"", White};
    }
}
void CCHotLineView::chosen(int generalId) { CCHandBookDialog::pThis->updateGeneralInfo(generalId); }
