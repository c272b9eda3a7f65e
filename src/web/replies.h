// What the web services answer: an outcome in the header lines, data as JSON.
#pragma once
#include <string>
#include <vector>

#include "app/GameUserData.h"
#include "engine/Json.h"
#include "web/Transfer.h"

// Whether the account services have done what they were asked.
bool isDone(const WebReply& reply);
// Null where there was no answer, or none that can be read.
Json::Value content(const WebReply& reply);
// The role that a game server knows by a login name. Null where it knows none.
Json::Value accountOf(const WebReply& reply);

enum class Keep { TextsAndNumbers, Texts };
// Values of other kinds are left out.
std::vector<std::string> fields(const Json::Value& row, Keep keep = Keep::TextsAndNumbers);
// Texts and numbers of an object, by their names; empty where one is missing.
std::map<std::string, std::string> texts(const Json::Value& object, const std::vector<const char*>& names);
// Each entry that is a list itself.
std::vector<GameServerInfo> servers(const Json::Value& rows, Keep keep = Keep::TextsAndNumbers);
