#include "start/GameApp.h"

#include <algorithm>
#include <cstdlib>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/Sheets.h"
#include "config/CCDataTools.h"
#include "config/XmlLuaManager.h"
#include "engine/CCDirector.h"
#include "engine/CCSprite.h"
#include "engine/CCTexture.h"
#include "engine/Files.h"
#include "engine/Font.h"
#include "engine/MessageBox.h"
#include "engine/Sound.h"
#include "login/road/DebugStartScene.h"
#include "start/CCGameLanch.h"
#include "web/GetFile.h"

// The game creates these directories in the storage directory. "" is that directory itself.
static const char* const cacheDirectories[] = {"apk",
                                               "fonts",
                                               "",
                                               "Image",
                                               "Image/Activity/spinwin",
                                               "Image/Activity",
                                               "Image/Anim",
                                               "Image/Anim/hunting",
                                               "Image/Anim/npc_anim",
                                               "Image/CityBattle",
                                               "Image/Appoint",
                                               "Image/AreaMap",
                                               "Image/AreaMap2",
                                               "Image/BattleUI",
                                               "Image/BigBeatyBody",
                                               "Image/Campaign",
                                               "Image/ChildTrain",
                                               "Image/Dialog",
                                               "Image/General",
                                               "Image/GroupBattle",
                                               "Image/Item",
                                               "Image/CityFightItem",
                                               "Image/Material",
                                               "Image/AttStone",
                                               "Image/medal",
                                               "Image/TaskIcon",
                                               "Image/SkillCard",
                                               "Image/PlunderWar",
                                               "Image/PlunderCross",
                                               "Image/MapBg",
                                               "Image/MapBg/CamEnter",
                                               "Image/MapBg2",
                                               "Image/Patrol",
                                               "Image/Patrol/Area",
                                               "Image/Patrol/Location",
                                               "Image/Patrol/Peason",
                                               "Image/PersonalBattle",
                                               "Image/ResType",
                                               "Image/SkillEffect",
                                               "Image/Soldier",
                                               "Image/Tech",
                                               "Image/WarBg",
                                               "Image/WarBg2",
                                               "Image/CrossBattle",
                                               "Image/RichMan",
                                               "Image/WorldFight",
                                               "Image/AncientCity",
                                               "maincity",
                                               "UI",
                                               "UI/a",
                                               "UI/f",
                                               "UI/emoji",
                                               "Image/Horses",
                                               "Image/WorldBoss",
                                               "Image/BuffIcon",
                                               "Image/Pelto",
                                               "Sound",
                                               "Map"};

static void makeCacheDirectories() {
    for (const char* name : cacheDirectories) CCGameSysTools::useJavaMethod("createDir", name);
    const std::string map = mapPath;
    for (std::string folder : {map, map + "Area", map + "Campaign", map + "Tower", map + "War", map + "Elite",
                               std::string(staticDataPath), std::string(xmlPath)}) {
        if (folder.ends_with('/')) folder.pop_back();
        CCGameSysTools::useJavaMethod("createDir", folder);
    }
}

static bool isSmallPackage() { return G::s_gameIsSamll == "true"; }

// In the small edition, copies a sheet and its texture from the package to the storage directory if they are missing
// there. With `always`, it replaces existing copies, too.
static void checkSheet(const std::string& plist, bool always) {
    const std::string texture = plist.substr(0, plist.rfind('.')) + ".pvr.ccz";
    for (const std::string& file : {plist, texture}) {
        debugLog("CheckFile %s", file.c_str());
        if (!isSmallPackage()) continue;
        if (!always && !Files::fullPath(G::sdcardPath + file).empty()) continue;
        if (!always) debugLog("CopySingleFile %s", file.c_str());
        CCGameSysTools::useJavaMethod("CopySingleFile", file);
    }
}

void GameApp::gameFileInits() {
    debugLog("GameApp::gameFileInits");
    for (const char* sheet : firstSheets) checkSheet(sheet, false);
    const bool isNewVersion = G::s_isNeedCheck != G::gameVersionName;
    for (const char* sheet : versionSheets) checkSheet(sheet, isNewVersion);
}

// A text that doesn't begin with a number gives the volume 0.
static float volume(const std::string& text) {
    const float value = std::strtof(text.c_str(), nullptr);
    return value > 0 ? std::min(value, 1.f) : 0;
}

bool GameApp::applicationDidFinishLaunching() {
    namespace Java = CCGameSysTools;
    G::sdcardPath = Java::getInfo("getSdCardPath");
    if (G::sdcardPath.empty()) {
        showMessageBox("sdcardPath=NULL", "Error");
        return true;
    }
    debugLog("sdcardPath=%s", G::sdcardPath.c_str());
    G::gameApkDownLoadPath = G::sdcardPath + "apk/kep_vorn.apk";
    Files::setStorage(G::sdcardPath);
    makeCacheDirectories();

    G::s_isOpenDebug = Java::useJavaMethod("isDebugAble");
    if (G::s_isOpenDebug.empty()) G::s_isOpenDebug = "false";
    G::gameVersionName = Java::getGameVerson();
    if (Java::getInfo("getChanelPlatForm") == "KEPdumal") G::true_version = Java::getInfo("getTrueVersion");
    G::gameVersionCode = "0";
    G::s_gameIsSamll = Java::useJavaMethod("isSmall");
    G::s_isNeedCheck = Java::useJavaMethod("isNeedCheck");
    debugLog("GlobelValue::s_isNeedCheck=%s", G::s_isNeedCheck.c_str());
    GetFile::startVersion();

    debugLog("melko begin load lua xml");
    XmlLuaManager::sharedHD().callLuaFunction(XmlLuaManager::script, "getGamePreStrs",
                                              {CCDataTools::getXmlName(XML_NAME::PreText)});

    gameFileInits();
    // Keep this order. If two sheets have a frame with the same name, the one that is loaded later is used.
    for (const char* sheet : {"UI/loading2.plist", "Image/Anim/ProcessBar.plist", "UI/b.plist",
                              "Image/BattleUI/BattleUI.plist", "Image/CropsIcon.plist"})
        SpriteFrameCache::shared().addSheet(sheet);
    for (const char* sheet : firstSheets) SpriteFrameCache::shared().addSheet(sheet);

    CCDirector& director = CCDirector::shared();
    G::scaleX = director.getWinSize().width / 800;
    G::scaleY = director.getWinSize().height / 480;
    Font::setPixelsPerPoint({G::scaleX, G::scaleY});
    G::current_chanel_flag = Java::getInfo("getChanelPlatForm");
    G::current_server_flag = Java::getInfo("getServerFlag");
    G::current_chanel_modify_pwd = Java::getInfo("getChanelPlatFormPwdUi");
    G::effecSoundVoice = volume(Java::getInfo("getEffectSound"));
    G::backSoundVoice = volume(Java::getInfo("getBackSound"));

    Sound::setEffectVolume(G::effecSoundVoice);
    Sound::setMusicVolume(G::backSoundVoice);
    Sound::preloadEffect(G::game_resource_root_path + "Sound/click.mp3");
    Sound::playMusic(G::game_resource_root_path + "Sound/startgame.mp3");

    if (startsInCity) {
        director.runScene(DebugStartScene::scene());
    } else {
        auto* scene = make<CCScene>();
        scene->addChild(make<CCGameLanch>());
        director.runScene(scene);
    }
    Java::setInfo("gameBegin", "__");
    return true;
}

void GameApp::applicationDidEnterBackground() {
    TouchDispatcher::shared().cancelAll();  // the game may miss the end of these touches
    TextureCache::shared().removeUnused();
    CCDirector::shared().pause();
    Sound::pauseMusic();
}

void GameApp::applicationWillEnterForeground() {
    CCDirector::shared().resume();
    Sound::resumeMusic();
}

GameApp::~GameApp() {
    CCDirector::shared().purge();  // closes all screens; the settings dialog saves the volumes when it closes
    Sound::close();
    if (isSmallPackage()) return;
    for (const char* sheet : firstSheets) SpriteFrameCache::shared().removeSheet(sheet);
    for (const char* sheet : versionSheets) SpriteFrameCache::shared().removeSheet(sheet);
}
