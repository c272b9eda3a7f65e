// Measures sprites, labels and the start of the process, in a window of 800x480.
#include <GLES2/gl2.h>
#include <unistd.h>

#include <cstdlib>
#include <random>

#include "Bench.h"
#include "engine/CCDirector.h"
#include "engine/CCLabel.h"
#include "engine/CCSprite.h"
#include "engine/Window.h"

namespace {

// With GALLIUM_NOOP=1, the graphics driver draws nothing. `frameTime` then measures computing time.
const bool idleDriver = std::getenv("GALLIUM_NOOP");

void drawFrame() {
    CCDirector::shared().frame(1 / 60.f);
    Window::show();
    glFinish();
}

// The average time of a frame in milliseconds. `change` is called before each frame.
template <class Change>
double frameTime(Change change) {
    const clockid_t clock = idleDriver ? CLOCK_PROCESS_CPUTIME_ID : CLOCK_MONOTONIC;
    for (int i = 0; i < 10; ++i) change(), drawFrame();
    const double begin = seconds(clock);
    int frames = 0;
    for (; seconds(clock) - begin < 0.5; ++frames) change(), drawFrame();
    return (seconds(clock) - begin) / frames * 1e3;
}

CCScene* openScene() {
    if (!Window::open("bench", {800, 480})) std::exit(1);
    auto* scene = make<CCScene>();
    CCDirector::shared().runScene(scene);
    return scene;
}

void sprites(const Arguments& given) {
    constexpr int sheet = 1024, side = 24;
    const int count = given.empty() ? 5000 : std::atoi(given[0].c_str());
    std::mt19937 random;
    auto below = [&](int end) { return int(random() % unsigned(end)); };
    CCScene* scene = openScene();

    // A picture of coloured noise, from which the sprites show cells of 24x24 pixels. The left half of each cell is
    // half transparent.
    Picture noise{sheet, sheet, Pixels(sheet * sheet * 4)};
    for (size_t i = 0; i < noise.pixels.size(); ++i)
        noise.pixels[i] = i % 4 < 3 ? uint8_t(random()) : i / 4 % sheet % side < side / 2 ? 0x80 : 0xff;
    auto* texture = make<CCTexture>(std::move(noise));
    struct Mover {
        CCSprite* sprite;
        float x, y, dx, dy;
    };
    std::vector<Mover> movers;
    for (int i = 0; i < count; ++i) {
        auto* sprite = make<CCSprite>(texture);
        sprite->setTextureRect({float(below(sheet / side) * side), float(below(sheet / side) * side), side, side});
        scene->addChild(sprite);
        movers.push_back(
            {sprite, float(below(800)), float(below(480)), float(below(200)) * 0.01f, float(below(200)) * 0.01f});
    }
    const double time = frameTime([&] {
        for (Mover& mover : movers) {
            if ((mover.x += mover.dx) > 800) mover.x -= 800 + side;
            if ((mover.y += mover.dy) > 480) mover.y -= 480 + side;
            mover.sprite->setPosition({mover.x, mover.y});
        }
    });
    const std::string name = "sprites." + std::to_string(count) + ".project";
    idleDriver ? report(name + ".own", time, "ms") : report(name, 1000 / time, "fps");
}

// Measures 200 labels whose text changes in every frame.
void labels(const Arguments&) {
    CCScene* scene = openScene();
    std::vector<CCLabel*> all;
    for (int i = 0; i < 200; ++i) {
        auto* label = make<CCLabel>("", 18.f);
        label->setAnchorPoint({0, 1});
        label->setPosition({float(i % 5 * 160), 480 - float(i / 5 * 11)});
        scene->addChild(label);
        all.push_back(label);
    }
    int frame = 0;
    const double time = frameTime([&] {
        ++frame;
        for (int i = 0; i < 200; ++i)
            all[size_t(i)]->setString("Label " + std::to_string(i) + ": " + std::to_string(100000 + frame * 7 + i));
    });
    report(idleDriver ? "labels.project.own" : "labels.project", time, "ms");
}

// Measures the time from the start of the process to the first drawn frame. For this, the process starts itself again.
void start(const Arguments&) {
    const char* begin = std::getenv("EXEC_TIME");
    if (!begin) {
        setenv("EXEC_TIME", std::to_string(seconds()).c_str(), true);
        execl("/proc/self/exe", "bench", "start", nullptr);
        return;
    }
    openScene();
    CCDirector::shared().frame(1 / 60.f);
    Window::show();
    report("start.project", (seconds() - std::atof(begin)) * 1e3, "ms");
}

const Bench all[] = {{"sprites", "COUNT", sprites}, {"labels", "", labels}, {"start", "", start}};

}  // namespace
