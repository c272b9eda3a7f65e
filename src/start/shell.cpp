// What only the desktop's Java application calls: it has no surface of its own, so the window opens here, and the text
// editor that Android brings along is the engine's.
#include <jni.h>
#include <unistd.h>

#include <clocale>
#include <cstdio>
#include <memory>

#include "app/JavaTexts.h"
#include "engine/CCDirector.h"
#include "engine/CCLabel.h"
#include "engine/Files.h"
#include "engine/MessageBox.h"
#include "engine/Sound.h"
#include "engine/Window.h"
#include "start/Driver.h"
#include "start/GameApp.h"

#define SHELL(name) JNICALL Java_com_vorn_pasko_rarozizaBV_Shell_##name

static std::unique_ptr<Driver> driver;

namespace {
class DrivenGame : public GameApp {
    void onDrawn() override {
        if (driver) driver->step();
    }
};
}  // namespace

extern "C" {

// The package lies in a directory. Without a script the player plays.
JNIEXPORT jboolean SHELL(open)(JNIEnv* env, jclass, jstring package, jint width, jint height, jstring script,
                               jboolean startsInCity) {
    std::setlocale(LC_ALL, "C");  // the Java machine sets the player's, in which numbers may have a comma
    const JavaTexts texts{env};
    Files::setPackage(texts.toNative(package));
    if (script) driver = std::make_unique<Driver>(texts.toNative(script));
    GameApp::startsInCity = startsInCity;
    Sound::open();
    return Window::open("The warring kingdoms", {float(width), float(height)});
}

// The renderer's start. A surface that was made anew changes nothing: scenes, textures and state live on.
JNIEXPORT void SHELL(nativeInit)(JNIEnv*, jclass, jint width, jint height) {
    if (CCApplication::shared()) return;
    CCDirector::shared().setWinSize({float(width), float(height)});
    (new DrivenGame)->launch();
}
JNIEXPORT jboolean SHELL(nativeRender)(JNIEnv*, jclass) { return CCApplication::shared()->frame(); }

// Other threads may still run, so the process ends here, at once.
JNIEXPORT void SHELL(close)(JNIEnv*, jclass) {
    const bool succeeded = !driver || driver->succeeded();
    delete CCApplication::shared();
    Window::close();
    std::fflush(nullptr);
    _exit(succeeded ? 0 : 1);
}

JNIEXPORT jfloat SHELL(measureText)(JNIEnv* env, jclass, jstring text, jint size) {
    return make<CCLabel>(JavaTexts{env}.toNative(text), float(size))->getContentSize().width;
}
JNIEXPORT void SHELL(showMessage)(JNIEnv* env, jclass, jstring text) {
    showMessageBox(JavaTexts{env}.toNative(text), "");
}
}
