#pragma once
#include <map>

#include "net/messages/assistant.h"

namespace GlobelValue {

inline std::vector<std::string> vec4;  // unused
// Settings of the assistant, which does chores for the player; in the server's format.
inline std::string assistantSetting_sendData;
// The assistant's settings, with changes that the player hasn't saved yet.
inline std::string assistantSetting_sendData_Temp;
inline Protocol::Packet_S2C_AssistantSetting assistantInfo;  // settings and daily counters of the assistant's chores
inline bool isAssistantDialogOpened = false;                 // unused
inline std::map<int32_t, bool> s_tempSwitchFlag;             // unused
// Options of the assistant's chores, with changes that the player hasn't saved yet.
inline std::vector<std::string> s_tempVec2;
inline std::vector<std::string> s_tempVec3;  // unused
inline std::map<int32_t, bool> switchMap;    // unused
inline std::vector<std::string> vec2;        // options of the assistant's chores, as last saved
inline std::vector<std::string> vec3;        // unused

}  // namespace GlobelValue
