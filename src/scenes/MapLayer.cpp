#include "scenes/MapLayer.h"

#include <algorithm>

#include "engine/CCAction.h"
#include "engine/Sound.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/FrameAnimation.h"

MapLayer::MapLayer(const char* music) : m_map(CCLayerPanZoom::node()), m_music(music) { addChild(m_map, 0, 10); }
void MapLayer::onEnter() {
    CCLayer::onEnter();
    if (!m_music.empty()) Sound::playMusic(G::game_resource_root_path + m_music);
}

void MapLayer::unfold(CCSize size, float largestAtLeast) {
    m_map->cover(getContentSize(), size, std::max({G::scaleX, G::scaleY, largestAtLeast}));
    G::g_GuideScale = m_map->getScale();
}
void MapLayer::moveCampagin(CCPoint position) {
    m_map->setScale(G::g_GuideScale);
    m_map->setPosition(position);
}

static constexpr int CentringTag = 77;

void MapLayer::stopCentring() {
    m_mayCentre = false;
    m_map->stopActionByTag(CentringTag);
}
// Returns the map's position with `place` in the middle of the screen, or as near to it as the map's edges allow.
CCPoint MapLayer::aimedAt(CCPoint place) const {
    const CCSize screen = getContentSize(), map = m_map->getContentSize() * m_map->getScale();
    const CCPoint at = place * m_map->getScale();
    const auto within = [](float at, float room, float length) {
        return std::max(room - length, std::min(room / 2 - at, 0.f));
    };
    return {within(at.x, screen.width, map.width), within(at.y, screen.height, map.height)};
}
CCPoint MapLayer::centreOn(CCPoint place, float seconds) {
    if (!m_mayCentre) return m_map->getPosition();
    m_map->stopActionByTag(CentringTag);
    // Compute the target in each step. Otherwise the map would stop in the wrong place if the player zooms meanwhile.
    const CCPoint from = m_map->getPosition();
    const auto step = [=, this](float part) { m_map->setPosition(from + (aimedAt(place) - from) * part); };
    m_map->runAction(Do::between(seconds, 0, 1, step))->setTag(CentringTag);
    return aimedAt(place);
}

CCSprite* MapLayer::addMoving(CCNode* parent, CCPoint at, int frames, const std::string& prefix, float seconds, int z) {
    auto* sprite = add(parent, make<CCSprite>(), at, z);
    sprite->runAction(loopFrames(prefix, frames, seconds));
    return sprite;
}
