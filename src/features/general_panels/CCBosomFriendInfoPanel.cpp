#include "features/general_panels/CCBosomFriendInfoPanel.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/harem.h"
#include "net/messages/family.h"
#include "state/family.h"
#include "ui/Captions.h"
#include "ui/Dialog.h"
#include "ui/FetchedPictures.h"

static const Opens<CCBosomFriendInfoPanel> NAMELESS{[] {
    add(addToScene(make<Dialog>()), make<CCBosomFriendInfoPanel>(), {143, 140})->updateInfo(1);
}};

CCBosomFriendInfoPanel::CCBosomFriendInfoPanel() : m_frame(addSprite(this, "UI/a/a829.png", {}, BottomLeft)) {
    const CCSize size = m_frame->getContentSize();
    const float middle = size.width / 2, top = size.height;
    addLabel(this, game_str("general.info"), {middle, top - 10}, colorOfText("eq.iteminfo"), 15);
    addSprite(this, "UI/a/a113.png", {middle, top - 90});
    m_nameLabel = addValue("general.info.friend.text1", 170, White);
    m_levelLabel = addValue("general.info.friend.text2", 210, White);
    m_bonusLabel = addValue("general.info.friend.text3", 250, {77, 215, 39}, 20);
}
CCLabel* CCBosomFriendInfoPanel::addValue(const char* key, float offset, ccColor3B color, float right) {
    const CCSize size = m_frame->getContentSize();
    CCSprite* bar = addSprite(this, "UI/a/a111.png", {size.width / 2, size.height - offset});
    addLabel(bar, game_str(key), {30, middle(bar).y});
    return addLabel(this, "", bar->getPosition() + CCPoint{right, 0}, color, 14);
}

void CCBosomFriendInfoPanel::updateInfo(int friendId) {
    if (!isVisible()) return;
    const CCXMLData woman = CCDataTools::getGirlProperty(to_str(friendId));
    if (!woman) return;
    discard(m_icon);
    const CCSize size = m_frame->getContentSize();
    m_icon = add(this, makeIcon(woman), {size.width / 2, size.height - 90});
    m_icon->setScale(0.75f);
    const bool isNoble = woman.number("iconType") != 0;
    m_nameLabel->setString(woman.text("name"));
    m_nameLabel->setColor(isNoble ? Amber : ccColor3B{255, 68, 221});

    const auto& friends = G::bosomFriendInfo.friends;
    const auto found = std::ranges::find(friends, uint32_t(friendId), &Protocol::BosomFriendInfo::womanId);
    const bool isKnown = found != friends.end();
    m_levelLabel->setString(isKnown ? to_str(found->level) : "");
    m_bonusLabel->setString(isKnown ? CCDataTools::getEffectById(woman.text("attrType")) + "+" +
                                          to_str(found->happyLevel * (isNoble ? 0.2 : 0.15)) + "%"
                                    : "");
}
