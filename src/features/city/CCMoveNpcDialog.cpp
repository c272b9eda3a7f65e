/*
 * Shows one entry of `G::patrolNpcInfos` as a story with two answers, and later the outcome. The
 * constructor builds the widgets and lets `showEvent` fill them from the entry's current state. A
 * click sends the choice, and `rewarded` announces what the reply brings. Separately, a nonzero
 * `choice` in the entry makes `showEvent` run again and replace the question.
 */
#include "features/city/CCMoveNpcDialog.h"

#include "config/lookups/city.h"
#include "state/character.h"
#include "state/city_life.h"
#include "ui/CCNoticeLayer.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

CCMoveNpcDialog::CCMoveNpcDialog(size_t npcIndex) : m_index(npcIndex) {
    addSprite(this, "UI/a/a303.png", {400, 270});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(menu, {0, "c52", "", {690, 360}}, {this, &CCMoveNpcDialog::menuCloseCallback});
    addLabel(this, game_str("dialog.patrol.text9"), {350, 340}, Cream, 18);

    const CCXMLData npc = CCDataTools::getMoveNpcInfo(int(G::patrolNpcInfos[npcIndex].npcId));
    // The picture has the name of the icon but the ending ".jpg": "b7.png" becomes "Image/b7.jpg".
    const std::string head = npc.text("headIcon");
    addSprite(this, "UI/a/a113.png", {198, 300});
    add(this, CCReourceManager::spriteWithFile("Image/" + head.substr(0, head.rfind('.')) + ".jpg", "d756.png"),
        {198, 300})
        ->setScale(0.8f);
    addLabel(this, npc.text("name"), {198, 223}, {255, 204, 102}, 18);

    m_story = addMultiLineLabel(this, "", {325, 60}, {470, 300}, Cream, AlignLeft, 18);
    // The answers are numbered 1 and 2, because a `choice` of 0 means that the player hasn't
    // answered.
    for (int i = 0; i < 2; ++i) m_answers[i] = addTextBtn(menu, {i + 1, "c68", "", {370 + 200 * float(i), 230}});
    showEvent();
    // The server confirms the player's choice and sends the reward in separate messages. Show the outcome of the choice
    // when the confirmation has arrived.
    const auto isAnswered = [npcIndex] {
        const auto& npcs = G::patrolNpcInfos;
        return npcIndex < npcs.size() && npcs[npcIndex].choice != 0;
    };
    when(isAnswered, &CCMoveNpcDialog::showEvent, Quietly);
}
// Shows the question, or the outcome of the player's choice.
void CCMoveNpcDialog::showEvent() {
    const auto& [npcId, eventId, choice] = G::patrolNpcInfos[m_index];
    const auto parts = CCDataTools::getMoveNpcInfo(int(npcId)).child("Event", "ident", int(eventId)).children();
    // `parts[0]` holds the question, and `parts[1]` and `parts[2]` hold the answers with their
    // outcomes. This check keeps the indexes below in range. If it fails, the text stays as it is
    // and both answers are hidden.
    const bool isKnown = parts.size() > 2 && choice < 3;
    if (isKnown) m_story->setString((choice == 0 ? parts[0] : parts[choice].child()).text("TextValue"));
    for (size_t i = 0; i < 2; ++i) {
        if (isKnown) getTextBtnLabel(m_answers[i])->setString(parts[i + 1].text("label"));
        show(m_answers[i], isKnown && choice == 0);
    }
}

void CCMoveNpcDialog::OnClick(int choice) {
    // Ignores further clicks until the reply is there, so one event isn't answered twice.
    if (isAsking(S_2_C_PATROL_REWARD)) return;
    const uint32_t npcId = G::patrolNpcInfos[m_index].npcId;
    request(Packet_C2S_PartolNpcReward{npcId, uint32_t(choice)}, {S_2_C_PATROL_REWARD}, &CCMoveNpcDialog::rewarded,
            Quietly);
}
void CCMoveNpcDialog::rewarded() {
    for (const auto& [type, value, unknown] : G::patrolReward.rewards)
        CCNoticeLayer::sharedNoticeLayer()->showReward(int(type), int(value), {450, 240}, CCNoticeLayer::ByLevel);
}
