/*
 * Opens an SDL window with an OpenGL ES 2 context, and hands its events to the director, the
 * application, the keyboard and the touch dispatcher. `window` and `context` are shared by all
 * functions here and are null while nothing is open. `poll` empties the event queue, and `show`
 * presents what was drawn since. The window's size is kept by the director, which `placeOf` and
 * `picture` ask for it.
 */
#include "engine/Window.h"

#include <GLES2/gl2.h>
#include <SDL2/SDL.h>

#include <string>

#include "engine/CCApplication.h"
#include "engine/CCDirector.h"
#include "engine/Files.h"
#include "engine/Keyboard.h"
#include "engine/Log.h"
#include "engine/Picture.h"

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;

bool Window::open(const char* title, CCSize size) {
    // Otherwise SDL would also report each finger as a mouse, and one tap would begin two touches.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // Keeps SDL from catching SIGINT and SIGTERM and turning them into quit events.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // Otherwise the back key would also close the app.
    // `close` leaves the video subsystem running, so a later `open` finds it ready and skips the
    // start.
    if (SDL_WasInit(SDL_INIT_VIDEO) || SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
        // SDL reads these attributes when it creates the window and the context, so they must be
        // set before.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
        // Loads the driver once and keeps it, so that the next window opens faster.
        [[maybe_unused]] static const int loaded = SDL_GL_LoadLibrary(nullptr);
        window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.width),
                                  int(size.height), SDL_WINDOW_OPENGL);
    }
    // If the video start or the window fails, `context` stays null too, so the one check below
    // catches every failed step.
    if (window) context = SDL_GL_CreateContext(window);
    if (!context) {
        // Logged before `close`, because further SDL calls may replace the error text.
        logLine("no window: %s", SDL_GetError());
        close();
        return false;
    }
    // Swapping doesn't wait for the screen's refresh, so `show` sets no pace for the game.
    SDL_GL_SetSwapInterval(0);
    CCDirector::shared().setWinSize(size);
    Renderer::shared().setReady(true);
    return true;
}

// The renderer is told first, while the context still exists, and the context goes before its
// window. Each handle is set to null as it is released, so a second call releases nothing twice,
// and a half-finished `open` can be cleaned up here.
void Window::close() {
    Renderer::shared().setReady(false);
    if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
}

static void windowEvent(uint8_t event) {
    // Window events that come while there is no application are dropped.
    CCApplication* application = CCApplication::shared();
    if (application && event == SDL_WINDOWEVENT_MINIMIZED) application->setInBackground(true);
    if (application && event == SDL_WINDOWEVENT_RESTORED) application->setInBackground(false);
}

static void keyDown(SDL_Keysym key) {
    Keyboard& keyboard = Keyboard::shared();
    // While a text field is being edited, the back key only ends the editing.
    if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK)
        keyboard.field() ? keyboard.detach(keyboard.field()) : CCDirector::shared().backKey();
    if (key.sym == SDLK_BACKSPACE) keyboard.deleteBackward();
    if (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER) keyboard.insert("\n");
    if (key.sym == SDLK_v && key.mod & KMOD_CTRL)
        if (char* copied = SDL_GetClipboardText()) {
            // The clipboard text is a copy that belongs to the caller, hence the `SDL_free` after
            // it.
            keyboard.insert(copied);
            SDL_free(copied);
        }
}

// SDL gives finger positions as fractions of the window, but the dispatcher wants pixels: 0.5 in a
// window 800 wide becomes 400. Mouse positions are already in pixels.
static CCPoint placeOf(const SDL_TouchFingerEvent& finger) {
    const CCSize size = CCDirector::shared().getWinSize();
    return {finger.x * size.width, finger.y * size.height};
}

void Window::poll() {
    // The platform's text input must be open while a field is being edited, and closed otherwise.
    if (window && bool(SDL_IsTextInputActive()) != bool(Keyboard::shared().field()))
        Keyboard::shared().field() ? SDL_StartTextInput() : SDL_StopTextInput();
    TouchDispatcher& touches = TouchDispatcher::shared();
    // The mouse passes as one more finger with a fixed id, so press, motion and release find the
    // same touch.
    constexpr int mouse = -1;
    SDL_Event event;
    // Takes all waiting events in one call. Even after `SDL_QUIT` the rest of the queue is still
    // handled.
    while (SDL_PollEvent(&event)) switch (event.type) {
            case SDL_QUIT: CCDirector::shared().end(); break;
            case SDL_WINDOWEVENT: windowEvent(event.window.event); break;
            case SDL_RENDER_DEVICE_RESET: Renderer::shared().setReady(true); break;  // a phone has replaced the context
            case SDL_KEYDOWN: keyDown(event.key.keysym); break;
            case SDL_TEXTINPUT: Keyboard::shared().insert(event.text.text); break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                touches.began(mouse, {float(event.button.x), float(event.button.y)});
                break;
            case SDL_MOUSEMOTION:
                // Motion counts only while the left button is held, since hovering isn't a touch.
                if (event.motion.state & SDL_BUTTON_LMASK)
                    touches.moved(mouse, {float(event.motion.x), float(event.motion.y)});
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                touches.ended(mouse, {float(event.button.x), float(event.button.y)});
                break;
            // The finger's id is wider than `int`. All three finger events cut it in the same way,
            // so that they still match.
            case SDL_FINGERDOWN: touches.began(int(event.tfinger.fingerId), placeOf(event.tfinger)); break;
            case SDL_FINGERMOTION: touches.moved(int(event.tfinger.fingerId), placeOf(event.tfinger)); break;
            case SDL_FINGERUP: touches.ended(int(event.tfinger.fingerId), placeOf(event.tfinger)); break;
        }
}

void Window::show() {
    // Without a window there is nothing to swap, so the call does nothing.
    if (!window) return;
    SDL_GL_SwapWindow(window);
    // Off screen, `SDL_GL_SwapWindow` doesn't wait for the drawing, so wait here. Otherwise the frames that a busy
    // machine hasn't drawn yet would fill the memory.
    static const bool isOffScreen = SDL_GetCurrentVideoDriver() == std::string("offscreen");
    if (isOffScreen) glFinish();
}

Picture Window::picture() {
    const CCSize size = CCDirector::shared().getWinSize();
    const int width = int(size.width), height = int(size.height);
    return {width, height, Renderer::shared().readPixels(width, height)};
}
bool Window::shoot(const char* file) { return Files::write(file, picture().toPng()); }
