// Picture sheets that stay loaded until the game closes.
#pragma once

// The game loads these sheets when it starts.
inline constexpr const char* firstSheets[] = {
    "Image/Anim/ProcessBar.plist", "Image/CropsIcon.plist",    "Image/BattleUI/BattleUI.plist",
    "UI/loading1.plist",           "UI/loading2.plist",        "Image/AreaMap/AreaItemEffect.plist",
    "Image/CampaignIcon.plist",    "Image/Campaign/slt.plist", "UI/Guide_JT.plist",
    "Image/Anim/tsfg.plist",       "Image/Anim/NewMail.plist", "Image/Anim/qt172.plist",
    "Image/Anim/QT177.plist",      "Image/Anim/QT179.plist",   "Image/Anim/QT180.plist"};
// The small edition copies these sheets to its storage directory, and replaces the copies after an update.
inline constexpr const char* versionSheets[] = {"UI/c_1.plist", "UI/c_2.plist",    "UI/d_1.plist",
                                                "UI/d_2.plist", "UI/MainUI.plist", "UI/b.plist"};

// Loads `firstSheets` and `versionSheets`. Call it before the first screen after the login.
void addLastingSheets();
