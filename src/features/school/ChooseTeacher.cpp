/*
 * Offers the player's generals in a grid of four columns. The constructor clears the list and
 * requests it again, and the grid is built once the list has loaded. A touch on a general stores
 * its id and shows its details; the button passes the id to the callback and does nothing while it
 * is 0.
 */
#include "features/school/ChooseTeacher.h"

#include "features/general_panels/CCGeneralInfoPanel.h"
#include "features/school/School.h"
#include "net/messages/generals.h"

ChooseTeacher::ChooseTeacher(Callback<uint32_t> chosen) {
    CCSprite* panel = addSprite(this, "UI/a/a136.png", {400, 240}, Middle, 2);
    addSprite(panel, "UI/a/a484.png", {265, 240}, Middle, 2);
    Harem::addCloseButton(*this, this, panel, {0, 10}, [this] { menuCloseCallback(); });
    addTextBtn(add(this, make<MyMenu>(), {}, 10),
               Harem::button("c47", "wifeandson.chooseteacher", {middle(panel).x, 65}), [this, chosen] {
                   if (m_generalId) chosen(m_generalId);
               });
    // Must happen before the call of `when`, which would otherwise find the flag still set and not
    // wait for the new list.
    G::isloadGenerals = false;
    G::generalList.clear();
    School::reloadGenerals();
    when([] { return G::isloadGenerals; }, &ChooseTeacher::addTeacherList, Quietly);
}

void ChooseTeacher::addTeacherList() {
    auto* details = add(this, make<CCGeneralInfoPanel>(), {580, 40}, 5);
    const int count = int(G::generalList.size()), rows = (count + 3) / 4;
    // Below 20 generals the lower edge rises so that the top stays at 375: 10 generals take 3
    // rows, so y = 52 * 2 + 115 = 219 and the height is 156. From 20 on, five rows are visible and
    // the rest scrolls.
    const CCPoint corner = count >= 20 ? CCPoint{45, 120} : CCPoint{5, float(52 * ((20 - count) / 4) + 115)};
    const float height = float(52 * std::min(rows, 5));
    Harem::List* list = Harem::addList(this, {corner, {560, height}}, float(52 * rows), 100);
    for (int i = 0; i < count; ++i) {
        const uint32_t id = G::generalList[size_t(i)]->generalId;
        const CCPoint at{float(130 + 125 * (i % 4)), corner.y + height - float(30 + 52 * (i / 4))};
        CCMenuItem* item = list->addChoice(makeSprite("c203_1.png"), makeSprite("c203_2.png"), at,
                                           [this, id, details] { details->updateGeneralInfo(m_generalId = id); });
        addLabel(item, CCDataTools::getGeneralInfo(int(id)).text("name"), middle(item), School::colorOfGeneral(id));
    }
}
