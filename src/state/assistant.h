#pragma once
#include <map>

#include "net/messages/assistant.h"

namespace GlobelValue {

inline std::vector<std::string> vec4;               // unused
inline std::string assistantSetting_sendData;       // the settings of the assistant, in the server's format
inline std::string assistantSetting_sendData_Temp;  // copy of `assistantSetting_sendData` that the open dialog changes
inline Protocol::Packet_S2C_AssistantSetting assistantInfo;  // settings and daily counters of the assistant's chores
inline bool isAssistantDialogOpened = false;                 // unused
inline std::map<int32_t, bool> s_tempSwitchFlag;             // unused
inline std::vector<std::string> s_tempVec2;                  // copy of `vec2` that the open dialog changes
inline std::vector<std::string> s_tempVec3;                  // unused
inline std::map<int32_t, bool> switchMap;  // settings in their older form: true if a chore is on, by `Assistant::Chore`
inline std::vector<std::string> vec2;      // settings in their older form: options of the chores
inline std::vector<std::string> vec3;      // settings in their older form: further options of the chores

}  // namespace GlobelValue
