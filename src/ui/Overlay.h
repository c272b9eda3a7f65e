// Functions for layers of which a scene has at most one, like the wait indicator. They find the layer by its tag.
#pragma once
#include "engine/CCDirector.h"

// If `scene` is null, these functions use the running scene.
template <class Layer>
Layer* findOverlay(int tag, CCScene* scene = nullptr) {
    if (!scene) scene = CCDirector::shared().getRunningScene();
    return scene ? dynamic_cast<Layer*>(scene->getChildByTag(tag)) : nullptr;
}
template <class Layer, class... Arguments>
Layer* openOverlay(int tag, int z, CCScene* scene, Arguments... arguments) {
    if (!scene) scene = CCDirector::shared().getRunningScene();
    if (auto* open = findOverlay<Layer>(tag, scene)) return open;
    auto* layer = make<Layer>(arguments...);
    if (scene) {
        scene->removeChildByTag(tag);  // a layer of another class may have the same tag
        scene->addChild(layer, z, tag);
    }
    return layer;
}
inline void closeOverlay(int tag, CCScene* scene = nullptr) {
    if (!scene) scene = CCDirector::shared().getRunningScene();
    if (scene) scene->removeChildByTag(tag);
}
