// Screens that scripts and tests can open by their class name. Write one line beside the screen, with a function
// if the constructor needs arguments:
//
//     static const Opens<CCAthleticsDialog> NAMELESS;
//     static const Opens<CCAncientCityDialog> NAMELESS{[] { addToScene(make<CCAncientCityDialog>(0)); }};
//
// Then `open CCAthleticsDialog` works in scripts for `./play --do`.
#pragma once
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/CCDirector.h"
#include "engine/Nameless.h"

class Openable {
public:
    // Opens the screen. Returns false if no screen is registered under this name.
    static bool open(const std::string& className);
    static std::vector<std::string> names();  // sorted

protected:
    Openable(const std::type_info& type, void (*open)());

private:
    const std::string m_name;
    void (*const m_open)();
    const Openable* const m_next;
    static inline const Openable* s_all = nullptr;
};

// `enterScene` replaces the running scene, with a fade through black. `enterScreen` does the same with a scene, but
// opens a dialog on the running scene.
void enterScene(CCScene* scene);
inline void enterScreen(CCScene* scene) { enterScene(scene); }
inline void enterScreen(CCNode* dialog) { CCDirector::shared().getRunningScene()->addChild(dialog, 50); }

// Makes a screen available under its class name. A scene replaces the running scene, and a dialog opens on it.
template <class Screen>
class Opens : Openable {
public:
    Opens(void (*open)() = [] { enterScreen(make<Screen>()); }) : Openable(typeid(Screen), open) {}
};
