/*
 * Registers screens in a linked list that runs through the static objects themselves, and opens
 * them by class name.
 */
#include "ui/Openable.h"

#include <algorithm>

#include "engine/CCTexture.h"
#include "engine/Screen.h"

// `s_all` is null before any constructor runs, so source files can register their screens in
// whatever order they are initialised.
Openable::Openable(const std::type_info& type, void (*open)())
    : m_name(Screen::className(type)), m_open(open), m_next(s_all) {
    s_all = this;
}

bool Openable::open(const std::string& className) {
    for (const Openable* one = s_all; one; one = one->m_next)
        if (one->m_name == className) {
            one->m_open();
            return true;
        }
    return false;
}

std::vector<std::string> Openable::names() {
    std::vector<std::string> all;
    for (const Openable* one = s_all; one; one = one->m_next) all.push_back(one->m_name);
    std::ranges::sort(all);
    return all;
}

void enterScene(CCScene* scene) {
    CCDirector::shared().replaceScene(scene, 1.2f);
    TextureCache::shared().removeUnused();
}
