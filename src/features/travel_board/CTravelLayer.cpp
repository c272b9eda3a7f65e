/*
 * Builds the board from the `Board` table, puts the traveller on the square given by
 * `G::s_enterTravelWorld`, and walks him along the path. The first `onEnter` takes up the last
 * turn again. Later, `ProcessReward` starts a walk, and `checkNextStep` calls itself back after
 * each step until `m_stepsLeft` is 0, then asks for the outcome of the square. `m_curStepIndex`
 * ties the parts together: the walk moves it, and `square()` reads it. It is an index into
 * `m_squareList`, so that list must not be empty when `square()` is called.
 */
#include "features/travel_board/CTravelLayer.h"

#include <utility>

#include "features/travel_board/CTravelButtonLayer.h"
#include "features/travel_board/CTravelScene.h"
#include "scenes/MapPicture.h"
#include "state/Reward.h"
#include "state/travel_board.h"
#include "ui/CCLayerPanZoom.h"

CTravelLayer::CTravelLayer(CTravelScene* scene) : m_scene(scene), m_hero(G::s_enterTravelWorld.buffState) {
    const auto& world = G::s_enterTravelWorld;
    addMap();
    m_squareMenu = add(m_mapLayer, make<MyMenu>(), {}, 200);
    for (const char* type : {"Empty", "Inn", "BlackInn", "Robber", "Treasure", "Adventure", "Animal", "Casino", "Relay",
                             "Buff", "KaoShang", "Building"})
        for (const CCXMLData& element : Board::table().children(type)) addSquare(element);
    // Needs the house buttons from the loop above, because the flags are attached to them.
    // `m_squareList` is still empty here, but `square()` isn't reached while `m_actionButtonMenu`
    // is null.
    changeHotelOwner();

    m_squareList = Board::readPath(Board::table().child("Movable").text("TextValue"));
    if (m_squareList.empty()) return;
    // An index outside the path is ignored, and the traveller then starts on square 0. With 40
    // squares, 39 is accepted and 40 isn't.
    if (world.stepIndex > 0 && size_t(world.stepIndex) < m_squareList.size()) m_curStepIndex = size_t(world.stepIndex);
    const CCPoint here = positionAt(m_curStepIndex);
    // He faces away from the square before this one. Square 0 has no square before it in the list,
    // so it gets a fixed direction.
    m_hero.stand(m_mapLayer, here,
                 m_curStepIndex ? Board::getDirectByPoint(positionAt(m_curStepIndex - 1), here) : Board::UpRight);
    if (!world.squareDone) addButton(uint32_t(square().squareId));

    await({S_2_C_TRAVEL_CHANGE_OWNER}, &CTravelLayer::changeHotelOwner, EachTime);
    await({S_2_C_GET_ROBBER_REWARD}, &CTravelLayer::getRobberBattleReward, EachTime);
}
// Dereferences the scene's pointer, so the button layer must exist before the first call. The
// constructor doesn't call this, but `onEnter` does through `resumeTurn`.
CTravelButtonLayer& CTravelLayer::panel() const { return *m_scene->buttonLayer; }
void CTravelLayer::enablePanel() { panel().enable(); }

void CTravelLayer::addMap() {
    constexpr CCSize size{2000, 1200};
    m_mapLayer = add(this, CCLayerPanZoom::node(), {}, 10);
    auto* back = add(m_mapLayer,
                     make<MapPicture>("Image/RichMan/travelNormalImg.plist", "Image/RichMan/travelSmallImg.plist",
                                      "YLCZ01.png", size),
                     {}, 100);
    back->prepare(true, m_scene, {}, nullptr);
    back->stretchesFetched = false;
    back->improve();

    m_mapLayer->cover(CCDirector::shared().getWinSize(), size, std::max(G::scaleX, G::scaleY));
    const CCSize picture = back->getChildren().front()->getContentSize();
    const float scale = m_mapLayer->getScale();
    // The picture's size is unscaled, so it is multiplied by the layer's scale: a width of 1000 at
    // scale 1.5 gives x = -1350.
    m_mapLayer->setPosition(-0.9f * picture.width * scale, -0.9f * picture.height * scale);
}

// Returns the number of the square's picture, or 0 if it has none.
static int squarePicture(CCXMLData element) {
    const std::string type = element.name();
    const int size = element.number("size");
    // Sizes count from 1: an animal of size 2 gets picture 21. Any other size gives 0, as does a 0
    // in the list, and then `addSquare` adds no button.
    const auto bySize = [size](std::array<int, 3> pictures) {
        return size >= 1 && size <= 3 ? pictures[size_t(size - 1)] : 0;
    };
    if (type == "Empty") return 32;
    if (type == "Inn") return bySize({31, 31, 31});
    if (type == "BlackInn") return bySize({30, 0, 30});
    if (type == "Robber") return 19;
    if (type == "Adventure") return 18;
    if (type == "Animal") return bySize({20, 21, 22});
    if (type == "Casino") return 23;
    if (type == "Relay") return bySize({25, 0, 24});
    if (type == "Buff") return 29;
    if (type == "KaoShang") return bySize({28, 27, 26});
    if (type == "Building") {
        const int kind = element.number("btype");
        return kind == CCPathInfo::Inn ? bySize({3, 2, 1}) : kind == CCPathInfo::BlackInn ? bySize({5, 4, 4}) : 0;
    }
    // Of the types that the constructor passes, only `Treasure` gets this far.
    switch (element.number("costType")) {
        case Reward::Silver: return bySize({8, 7, 6});
        case Reward::Food: return bySize({11, 10, 9});
        case Reward::Souls: return bySize({14, 13, 12});
        case Reward::DefencePoints: return bySize({17, 16, 15});
        default: return 0;
    }
}
void CTravelLayer::addSquare(CCXMLData element) {
    const int picture = squarePicture(element);
    const std::optional<CCPoint> position = Board::positionOf(element);
    // `sieveCallback` dereferences the position without a check, so a square without one must not
    // get a button.
    if (!picture || !position) return;
    const auto look = [picture](int number) {
        auto* area = make<CCSprite>();
        area->setContentSize({67, 40});
        addSpriteFrame(area, to_str(1020000 + picture) + "_" + to_str(number) + ".png", middle(area));
        return area;
    };
    // These pictures show frame 1 when pressed, too. Picture 4 also serves black inns of size 2,
    // which do have a second frame, hence the check of the size.
    const bool hasOneLook = picture == 24 || (picture == 4 && element.number("size") == 3);
    auto* button =
        make<CCMenuItemSprite>(look(1), look(hasOneLook ? 1 : 2), [this, element] { sieveCallback(element); });
    // `houseButton` finds a house by this tag, among the squares that share the menu.
    button->setTag(element.number("id"));
    const CCPoint shift =
        element.name() == "Building" ? CCPoint{float(element.number("ox")), float(element.number("oy"))} : CCPoint{};
    add(m_squareMenu, button, *position + Board::SquareOffset + shift, 1);
}

void CTravelLayer::onEnter() {
    CCLayer::onEnter();
    // `onEnter` runs again whenever the layer returns to a running scene, but the turn may be
    // resumed only once.
    if (!std::exchange(m_hasResumed, true) && !m_squareList.empty()) resumeTurn();
}
// Continues the last turn, in case it was interrupted.
void CTravelLayer::resumeTurn() {
    panel().panelEnabled = false;
    if (square().squareKind == CCPathInfo::Casino)
        resumeCasino();
    else
        sendGetRewardCmd();
    if (G::s_enterTravelWorld.terminalPending) sendMoveOverCmd();
}

// `steps` must not be negative, because the walk ends only when the count is exactly 0. With 0,
// the traveller stays and the outcome of his square is asked for again.
void CTravelLayer::ProcessReward(int steps) {
    if (m_squareList.empty()) {
        panel().removeDie();
        return enablePanel();
    }
    // The traveller leaves the square, so its outcome doesn't matter any more. But a buff or extra throws stay with
    // him, so continue to wait for those.
    unschedule(&CTravelLayer::pollOutcome);
    const auto outcome = std::exchange(m_outcome, nullptr);
    if (outcome == &CTravelLayer::ProcessBuffer || outcome == &CTravelLayer::ProcessMove) {
        m_lateReply = m_awaitedReply;
        m_lateOutcome = outcome;
        schedule(&CTravelLayer::pollLateOutcome);
    }
    removeRandomButton();
    m_isFirstEnter = false;
    m_stepsLeft = steps;
    checkNextStep();
}
void CTravelLayer::checkNextStep() {
    constexpr int camera = 1;
    if (m_stepsLeft == 0) {
        m_hero.halt(positionAt(m_curStepIndex));
        panel().removeDie();
        return sendGetRewardCmd();
    }
    --m_stepsLeft;
    // The index moves on before the walk to that square is shown, so `square()` already means the
    // target. The path is a loop: of 40 squares, 3 steps from 38 lead to 39, 0 and 1.
    const size_t from = std::exchange(m_curStepIndex, (m_curStepIndex + 1) % m_squareList.size());
    m_hero.step(positionAt(from), positionAt(m_curStepIndex), {this, &CTravelLayer::checkNextStep});
    // Each step starts a new follow action, so the previous one has to go first, or both would
    // move the map.
    m_mapLayer->stopActionByTag(camera);
    m_mapLayer->runAction(Do::follow(m_hero.sprite(), {CCPointZero, m_mapLayer->boundingBox().size}))->setTag(camera);
    // Sent whenever a step leads to square 0, even if the walk goes on from there.
    if (m_curStepIndex == 0) sendMoveOverCmd();
}
