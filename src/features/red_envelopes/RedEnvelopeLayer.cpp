/*
 * Grabs one red envelope for the given round and shows the result. The constructor sends the grab,
 * and its answer hands the pictures and setUI to buildWith; setUI then reads the result from the
 * shared G::s_redPacketsGrab. Until setUI has run, m_envelope is null, and ccTouchEnded uses this
 * to tell waiting from showing.
 */
#include "engine/CCAction.h"
#include "features/red_envelopes/RedEnvelope.h"
#include "net/messages/activities.h"
#include "state/goal_rewards.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/CCProgress.h"
#include "ui/CDialogButtonWidget.h"

using namespace Protocol;

static const Opens<RedEnvelopeLayer> NAMELESS{[] { addToScene(make<RedEnvelopeLayer>(0), 52); }};

RedEnvelopeLayer::RedEnvelopeLayer(int round) {
    request(Packet_C2S_RedPacketsGrab{round}, {S_2_C_RED_PACKETS_GRAB}, [this] {
        buildWith({"UI/a/a{764-766}.png", "Image/Anim/QT155.plist"}, {this, &RedEnvelopeLayer::setUI});
    });
}
void RedEnvelopeLayer::setUI() {
    const auto& grab = G::s_redPacketsGrab;
    const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(grab.rewardType, grab.amount);
    m_envelope = addSprite(this, "UI/a/a765.png", {400, 290});
    const CCPoint centre = middle(m_envelope);
    SpriteFrameCache::shared().addSheet("Image/Anim/QT155.plist");
    // The burst of 11 frames removes its own sprite when it has played, so no member has to keep
    // track of it.
    addSpriteFrame(m_envelope, "QT155_01.png", centre - CCPoint{10, 90})
        ->runAction(Do::sequence({Do::animate(CDialogButtonWidget::createAnimal(11, "QT155_"), 0.9f), Do::remove()}));
    addLabel(m_envelope, reward.name + game_str("redEnvelopeList:text11"), centre + CCPoint{0, 40}, {249, 249, 251});
    // An amount of 0 means that the grab brought nothing, so a fixed text takes the place of the
    // reward.
    addLabel(m_envelope,
             grab.amount > 0 ? CCDataTools::counted(reward.count, reward.name) : game_str("redEnvelopeList:text13"),
             {centre.x, 83}, {248, 244, 144});
    // Started only here, so the check for the end of the event runs once a second and never while
    // the grab is still unanswered.
    schedule(&RedEnvelopeLayer::closeRedEnvelope, 1);
    send(Packet_C2S_RedPacketsInfo());
}

// A touch beside the envelope closes the layer. While there is no envelope yet, any touch closes it, unless the wait
// indicator is visible.
void RedEnvelopeLayer::ccTouchEnded(CCTouch* touch) {
    const bool stays = m_envelope ? CCRect{m_envelope->getPosition() - middle(m_envelope), {250, 300}}.contains(
                                        convertToNodeSpace(touch->getLocation()))
                                  : CCProgress::isOpen();
    if (stays) return;
    if (!m_envelope) send(Packet_C2S_RedPacketsInfo());  // the player may have got an envelope after all
    removeFromParent();
}
void RedEnvelopeLayer::closeRedEnvelope(float) {
    if (RedEnvelope::isOver()) removeFromParent();
}
