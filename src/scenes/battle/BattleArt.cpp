#include "scenes/battle/BattleArt.h"

#include <algorithm>
#include <cstdio>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/names.h"
#include "engine/CCAction.h"
#include "engine/Log.h"
#include "engine/MessageBox.h"
#include "engine/Sound.h"
#include "net/BattleRecords.h"
#include "web/GetFile.h"

// The effect that is shown for each type of buff. Empty if the type has none.
static const char* const buffTXName[] = {
    "TX026", "TX015", "TX012", "TX013", "TX033", "TX031", "TX032", "TX034", "TX057", "TX050",  //
    "TX051", "TX052", "TX053", "TX054", "TX055", "TX056", "TX057", "TX058", "TX088", "TX089",  // types from 10 on
    "TX090", "TX091", "TX092", "TX093", "TX057", "TX105", "TX106", "TX107", "TX108", "TX104",  //
    "TX109", "TX111", "TX112", "TX113", "TX114", "TX115", "TX116", "TX117", "TX118", "",       // types from 30 on
    "TX145", "TX117", "TX148", "",      "TX032", "TX152", "TX153", "",      "",      "TX167",  //
    "TX168", "TX107", "TX175", "TX174", "TX178", "TX190", "TX167", "",      "TX197", "",       // types from 50 on
    "",      "",      "TX206", "",      "TX204", "TX205", "TX204", "",      "TX092", "",       //
    "TX217", "TX168", "TX228", "",      "TX238", "TX242", "TX012", "TX244", "",      "TX091",  // types from 70 on
    "TX053", "TX033", "",      "TX257", "TX258", "TX259", "TX260", "TX264", "TX265", "TX113",  //
};
static std::string markerOf(int buffType) {
    return buffType >= 0 && buffType < int(std::size(buffTXName)) ? buffTXName[buffType] : "";
}

// Skips frames that no sheet contains. The last frame stays visible at the end.
static CCAnimation* animationOf(const std::string& name, int frames) {
    auto* animation = make<CCAnimation>(std::vector<CCSpriteFrame*>(), 0.1f, false);
    for (int i = 1; i <= frames; ++i) {
        // The frames of these two effects are numbered differently.
        const char* format = name == "TX095" ? "%s_%04d.png" : name == "TX001_3" && i > 5 ? "%s_%d.png" : "%s_%02d.png";
        char frame[64];
        std::snprintf(frame, sizeof frame, format, name.c_str(), i);
        animation->add(SpriteFrameCache::shared().find(frame));
    }
    return animation;
}

BattleArt::~BattleArt() {
    for (const std::string& sheet : m_loadedPlists) SpriteFrameCache::shared().removeSheet(sheet);
    for (const std::string& sound : m_sounds) Sound::unloadEffect(sound);
}

void BattleArt::loadSheet(const std::string& sheet) {
    for (const auto* known : {&m_loadedPlists, &m_downloadPlists})
        if (std::ranges::find(*known, sheet) != known->end()) return;
    if (!GetFile::checkPlistExistAndDownLoad(sheet)) return m_downloadPlists.push_back(sheet);
    SpriteFrameCache::shared().addSheet(sheet);
    m_loadedPlists.push_back(sheet);
}

void BattleArt::loadSoldiers(int soldierType) {
    const std::string file = CCDataTools::getSoldierInfo(soldierType).text("file");
    if (file.empty() || !m_soldiers.try_emplace(file).second) return;
    loadSheet("Image/PersonalBattle/" + file + ".plist");
}

void BattleArt::loadSpriteCache(const std::string& effect, const std::string& folder) {
    if (!m_txNames.insert(effect).second) return;
    debugLog("加载特效%s", effect.c_str());
    const std::string sheet = folder + "/" + effect;
    constexpr const char* ofThreeSheets[] = {"TX001", "TX004", "TX006", "TX027", "TX035", "TX043"};
    if (std::ranges::find(ofThreeSheets, effect) == std::end(ofThreeSheets)) return loadSheet(sheet + ".plist");
    for (const char* part : {"_1", "_2", "_3"}) loadSheet(sheet + part + ".plist");
}

void BattleArt::loadStep(const BattleSingleRound& step) {
    if (step.stepKind != step.ByAttacker && step.stepKind != step.ByDefender) return;
    if (step.actionType == step.Buff) {
        m_buffTypes.insert(step.buffType);
        const std::string marker = markerOf(step.buffType);
        if (!marker.empty()) loadSheet("Image/SkillEffect/" + marker + ".plist");
    }
    if (step.actionType != step.Skill) return;
    const CCXMLData skill = CCDataTools::getSkillInfo(int(step.skillId));
    if (!skill) logLine("skillData==NULL,skillId=%d", int(step.skillId));
    // The value is a path like "SkillEffect/TX021.png". The effect's name is always five characters long.
    for (const char* icon : {"launchIcon", "shotIcon", "moraleIcon", "effectIcon", "effectBuffIcon"})
        if (const std::string value = skill.text(icon); value.size() > 12)
            loadSpriteCache(value.substr(12, 5), "Image/" + value.substr(0, 11));
    for (const char* sound : {"launchSound", "shotSound", "effectSound", "moraleSound"})
        if (const std::string value = skill.text(sound); !value.empty() && m_sounds.insert("Sound/" + value).second)
            Sound::preloadEffect("Sound/" + value);
}

BattleArt::Arrivals BattleArt::arrivals() const {
    Arrivals arrivals;
    for (const std::string& sheet : m_downloadPlists) {
        ++arrivals.all;
        arrivals.there += GetFile::checkPlistExist(sheet);
        for (const std::string& file : {sheet, GetFile::textureOf(sheet)})
            arrivals.hasFailed |= GetFile::downloadFile[file] == GetFile::Failed;
    }
    return arrivals;
}

void BattleArt::build() {
    for (const std::string& sheet : std::exchange(m_downloadPlists, {})) loadSheet(sheet);
    for (const std::string& effect : m_txNames) preLoadJNTX(effect);
    for (auto& [file, soldiers] : m_soldiers) {
        const CCXMLData frames = CCDataTools::getGameBattleSoldier(file);
        soldiers.attack = animationOf(file + "_2", frames.number("BZ2"));
        soldiers.flinch = animationOf(file + "_3", frames.number("BZ3"));
    }
}

void BattleArt::preLoadJNTX(const std::string& effect) {
    const CCXMLData config = CCDataTools::getGameBattleSkill(effect);
    if (!config) return showMessageBox("Could not find config of Skill(" + effect + ")!", "Error");
    if (config.number("type") == 1) m_TXAnimation[effect] = animationOf(effect, config.number("framenum1"));
    if (config.number("type") != 2) return;
    for (const std::string part : {"1", "2", "3"})
        m_TXAnimation[effect + "_" + part] = animationOf(effect + "_" + part, config.number("framenum" + part));
}

CCAnimation* BattleArt::effect(const std::string& name, int frames) {
    Ref<CCAnimation>& animation = m_TXAnimation[name];
    if (!animation) animation = animationOf(name, frames);
    return animation;
}

CCAction* BattleArt::createBufferAction(int buffType) const {
    const std::string marker = markerOf(buffType);
    if (marker.empty()) return nullptr;
    const CCXMLData config = CCDataTools::getGameBattleSkill(marker);
    const int frames = buffType == 0 ? 7 : config ? config.number("framenum1") : buffType > 24 ? 12 : 8;
    const bool isShort = buffType == 0 || (!config && buffType <= 24);
    return Do::forever(Do::animate(animationOf(marker, frames), isShort ? 0.5f : 0.6f));
}
