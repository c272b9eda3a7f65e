// Measures how long the loading of large tables takes, and the longest frame while another thread loads them.
#include <GLES2/gl2.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "Bench.h"
#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "config/XmlLuaManager.h"
#include "engine/CCDirector.h"
#include "engine/CCLabel.h"
#include "engine/Files.h"
#include "engine/Window.h"

namespace {

std::string rows(const char* table, const char* element, int count) {
    std::string out = std::string(table) + "={[0]=\"" + table + "\",\n";
    for (int row = 1; row <= count; ++row) {
        const std::string number = std::to_string(row);
        out += "{[0]=\"" + std::string(element) + "\",ident=\"" + number + "\",name=\"" + element + number + "\"";
        for (const char* attribute : {"icon", "type", "qualityType", "needLevel", "effectType", "effectValue", "cost"})
            out += std::string(",") + attribute + "=\"" + number + "\"";
        out += "},\n";
    }
    return out + "},\n";
}
std::string texts(int count) {
    std::string out = "Text={\n";
    for (int row = 0; row < count; ++row)
        out +=
            "{\"text." + std::to_string(row) + "\",\"The words of text " + std::to_string(row) + "\",\"0xffffff\"},\n";
    return out + "},\n";
}

void writePackage(const std::string& folder, const std::string& script) {
    const std::string tables = rows("Items", "Item", 5000) + rows("General", "General", 1500) +
                               rows("Skill", "Skill", 1500) + rows("Soldier", "Soldier", 500);
    for (const char* path : {xmlPath, staticDataPath}) std::filesystem::create_directories(folder + "/assets/" + path);
    std::filesystem::copy_file(script, folder + "/assets/XmlManager.lua");
    Files::write(folder + "/assets/" + xmlPath + "xmlTable.lua", "return {" + texts(10000) + "}");
    Files::write(folder + "/assets/" + staticDataPath + "xmlTable.lua", "return {" + tables + "}");
    Files::setPackage(folder + "/");
}

void loading(const Arguments& given) {
    if (given.empty()) std::exit(2);
    char folder[] = "/tmp/loading.XXXXXX";
    writePackage(mkdtemp(folder), std::filesystem::absolute(given[0]));
    if (!Window::open("bench", {800, 480})) std::exit(1);
    auto* scene = make<CCScene>();
    CCDirector::shared().runScene(scene);
    auto* label = make<CCLabel>("", 18.f);
    scene->addChild(label);
    XmlLuaManager::sharedHD().callLuaFunction(XmlLuaManager::script, "getGamePreStrs", {"PreText"});

    std::vector<double> frames;
    const auto drawFrame = [&] {
        const double begin = seconds();
        label->setString(CCDataTools::getGameString("text." + std::to_string(frames.size())).c_str());
        CCDirector::shared().frame(1 / 60.f);
        Window::show();
        glFinish();
        const double time = seconds() - begin;
        usleep(useconds_t(std::max(0., 1 / 60. - time) * 1e6));
        return time * 1e3;
    };
    for (int i = 0; i < 10; ++i) drawFrame();
    std::atomic<bool> isLoaded = false;
    const double begin = seconds();
    std::thread loader([&] {
        CCGameXmlConfig::LoadGameXmlConfig();
        isLoaded = true;
    });
    while (!isLoaded) frames.push_back(drawFrame());
    report("loading.project", (seconds() - begin) * 1e3, "ms");
    report("loading.longest_frame.project", *std::max_element(frames.begin(), frames.end()), "ms");
    loader.join();
    std::filesystem::remove_all(folder);
    if (!CCDataTools::getEntry(XML_NAME::Items, "Item", 5000)) std::exit(1);
}

const Bench all{"loading", "XMLMANAGER.LUA", loading};

}  // namespace
