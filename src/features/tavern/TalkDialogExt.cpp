/*
 * Builds the window with a guest's picture, words and reward line, and leads on to the choice of a
 * general if the guest gives a lesson. The constructor writes the reward line through one of two
 * describe functions, which also fill m_lesson as they go. When the button is pressed,
 * menuCallback reads m_lesson, so a lesson that was not stored while the text was made would be
 * lost.
 */
#include "features/tavern/TalkDialogExt.h"

#include "config/lookups/entries.h"
#include "config/numberedKey.h"
#include "features/tavern/CCTarvernDialog.h"
#include "features/tavern/TavernAddAttr.h"
#include "state/presentation.h"
#include "state/rewards.h"

using Protocol::TavernNpcInfo;

TalkDialogExt::TalkDialogExt(const TavernNpcInfo& talk, CCTarvernDialog* tavern, CCPoint at) : m_tavern(tavern) {
    CCNode* const middleOfPanel = add(this, make<CCNode>(), at);
    addSprite(middleOfPanel, "UI/a/a303.png", {});
    addTextBtn(add(middleOfPanel, make<MyMenuNotPass>(), {}, 1),
               {0, "c48", "dialog.recruit.talk.comfirm", {180, -40}, White}, {this, &TalkDialogExt::menuCallback});
    CCNode* frame = addSprite(middleOfPanel, "UI/a/a168.png", {-202, 30});
    frame->setScale(1.2f);
    addLabel(middleOfPanel, "<" + game_str("dialog.recruit.talking") + ">", {-85, 70}, {255, 226, 151}, 14);

    const bool isGeneral = talk.kind == TavernNpcInfo::General;
    const CCXMLData row = Tavern::rowOf(talk);
    // The id of a general picks one of five texts: id 12 gives 12 % 5 + 1 = 3. Other guests have
    // their words in their own row.
    const std::string words = isGeneral ? game_str(numberedKey("dialog.recruit.generaltakl%d", int(talk.id % 5) + 1))
                                        : row.child("Content").text("TextValue");
    addMultiLineLabel(middleOfPanel, words, {380, 60}, {-120, 30}, Cream, AlignLeft, 14, LeftMiddle);
    // The words and the button are already there, so a guest without a row can still be closed.
    if (!row) return;
    addPicture(frame, "Image/" + row.text("icon"), {.scale = 0.8f});
    addLabel(middleOfPanel, row.text("name"), {-202, -47}, isGeneral && tavern ? ccColor3B{255, 175, 96} : White, 15);
    constexpr ccColor3B cyan{51, 255, 255};
    if (talk.kind == TavernNpcInfo::Reveller)
        addMultiLineLabel(middleOfPanel, describeEventRewardsAndKeepLesson(int(talk.id)), {250, 40}, {0, -30}, cyan,
                          AlignCentre);
    else if (!isGeneral)
        addLabel(middleOfPanel, describeRewardAndKeepLesson(row, talk), {-85, -30}, cyan);
}

std::string TalkDialogExt::describeRewardAndKeepLesson(const CCXMLData& npc, const TavernNpcInfo& talk) {
    if (talk.kind == TavernNpcInfo::Teacher) {
        // The lesson has to be kept here, because the returned text alone doesn't tell
        // menuCallback what to offer.
        m_lesson = Tavern::lessonOf(int(talk.id));
        return m_lesson.text();
    }
    const CCXMLData reward = npc.child("Reward");
    const int type = reward.number("costType"), value = reward.number("value");
    if (type == Reward::Item)
        return game_str("dialog.recruit.talking.eq") + " " + CCDataTools::getItemInfo(value).text("name");
    // For a type that grows, the configured value is multiplied by the main level: 50 at level 20
    // is shown as 1000.
    return CCDataTools::getRewardInfoName(type) + "+" + to_str(Reward::grows(type) ? value * G::mainLevel() : value);
}
std::string TalkDialogExt::describeEventRewardsAndKeepLesson(int npcId) {
    std::string line;
    if (!m_tavern) return line;
    // m_lesson holds one lesson, so if several entries are lessons, the last one is offered. In
    // such an entry, value is the attribute and count the amount.
    for (const auto& [type, value, count] : m_tavern->rewardsOf(npcId)) {
        if (type == Reward::Item) {
            line += CCDataTools::getItemInfo(value).text("name") + "*1";
        } else if (type == Reward::General) {
            m_lesson = {value, count};
            line += m_lesson.text();
        } else {
            line += CCDataTools::getRewardIconPathAndNameAndCount1(type, value, count).caption();
        }
        line += "  ";
    }
    return line;
}

void TalkDialogExt::menuCallback() {
    // The tavern is held weakly and may have gone while the window was open. The next panel gets
    // its copy of the lesson before this window is removed.
    if (m_tavern && tavernBonus(m_lesson.attribute)) addToScene(make<TavernAddAttr>(m_lesson, m_tavern.get()), 100);
    removeFromParent();
}
