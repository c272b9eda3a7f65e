#include "features/nation/CCChoiceStartTime.h"

#include "net/messages/nation.h"
#include "state/nation_politics.h"
#include "ui/CheckBox.h"

using namespace Protocol;

CCChoiceStartTime::CCChoiceStartTime(int target) : m_target(target) {
    const char* const countries[] = {"politics.country.shuguo", "politics.country.wuguo", "politics.country.weiguo"};
    CCSprite* panel = addSprite(this, "UI/a/a205.png", {400, 240}, Middle, 101);
    addLabel(panel, game_str("politics.war.title", target >= 1 && target <= 3 ? game_str(countries[target - 1]) : ""),
             {25, 209}, White, AlignLeft, 18);
    auto* menu = add(panel, make<MyMenu>(), {}, 102);
    float y = 166;
    for (const int choice : {0, 1}) {
        m_boxes[choice] = addCheckBox(*this, menu, {choice, "c206", "", {100, y}});
        const CCSize tick = m_boxes[choice]->getChildByTag(TickTag)->getContentSize();
        addLabel(panel, game_str("politics.war.choice", choice ? 60 : 10), {100 + tick.width, y}, White, AlignLeft, 18);
        y -= tick.height + 20;
    }
    CCMenuItem* ok =
        addTextBtn(menu, {0, "c47", "seatrade.sure", {110, 50}, White}, {this, &CCChoiceStartTime::confirm});
    addTextBtn(menu, {0, "c47", "seatrade.nosure", {ok->getContentSize().width + 160, 50}, White},
               {this, &Dialog::menuCloseCallback});
    OnClick(0);
}
void CCChoiceStartTime::OnClick(int choice) {
    for (const CCMenuItem* box : m_boxes) tick(box, box->getTag() == choice);
}
void CCChoiceStartTime::confirm() {
    const bool isHalved = m_target == G::militaryCountry1 ? G::militaryCountry1Status
                                                          : m_target == G::militaryCountry && G::militaryCountryStatus;
    ask(
        game_str(isHalved ? "politics.halfofbenifit" : "politics.startwar"),
        [this] {
            send(Packet_C2S_StartPlunderWar{uint8_t(m_target), isTicked(m_boxes[1])});
            menuCloseCallback();
        },
        50);
}
