// Functions that only the Java application on the desktop calls.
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

// `package` is a directory. If `script` is null, the player controls the game himself.
JNIEXPORT jboolean SHELL(open)(JNIEnv* env, jclass, jstring package, jint width, jint height, jstring script,
                               jboolean startsInCity) {
    std::setlocale(LC_ALL, "C");  // Java uses the locale of the player, in which numbers may contain a comma
    const JavaTexts texts{env};
    Files::setPackage(texts.toNative(package));
    if (script) driver = std::make_unique<Driver>(texts.toNative(script));
    GameApp::startsInCity = startsInCity;
    Sound::open();
    return Window::open("The warring kingdoms", {float(width), float(height)});
}

// Starts the game. If it runs already, it just continues.
JNIEXPORT void SHELL(nativeInit)(JNIEnv*, jclass, jint width, jint height) {
    if (CCApplication::shared()) return;
    CCDirector::shared().setWinSize({float(width), float(height)});
    (new DrivenGame)->launch();
}
JNIEXPORT jboolean SHELL(nativeRender)(JNIEnv*, jclass) { return CCApplication::shared()->frame(); }

JNIEXPORT void SHELL(close)(JNIEnv*, jclass) {
    const bool succeeded = !driver || driver->endSuccessfully();
    delete CCApplication::shared();
    Window::close();
    std::fflush(nullptr);
    // Other threads may still be running. So don't destroy the global objects, as exit() would.
    _exit(succeeded ? 0 : 1);
}

JNIEXPORT jfloat SHELL(measureText)(JNIEnv* env, jclass, jstring text, jint size) {
    return make<CCLabel>(JavaTexts{env}.toNative(text), float(size))->getContentSize().width;
}
JNIEXPORT void SHELL(showMessage)(JNIEnv* env, jclass, jstring text) {
    showMessageBox(JavaTexts{env}.toNative(text), "");
}
}
