// Requests as the services of single editions want them.
#pragma once
#include "web/requests.h"

// Awards for paying; the query begins with "?".
WebRequest httpGetJp(const std::string& query);

// A login that comes from a social network. Spaces stay.
WebRequest httpGetFB(const std::string& path, const std::string& user = "", const std::string& password = "",
                     const std::string& signParam = "");
WebRequest httpGetFBNeedEmail(const std::string& path, const std::string& signParam = "");

// The servers, a new password and a guest's account of the edition on the island. All are signed with the time.
WebRequest httpGet_forTaiWanYHListServer(const std::string& path, const std::string& user = "",
                                         const std::string& password = "");
WebRequest httpPost_forTaiWanYHChangePwd(const std::string& path, std::string body, const std::string& signParam = "");
WebRequest httpPostTaiwanTemp(const std::string& path, const std::string& user = "", const std::string& password = "");
// `method` is "guessLogin" or "guessBind".
WebRequest httpGetTaiwanTemp(const std::string& path, const std::string& method, const std::string& gameCode,
                             const std::string& machineId, const std::string& regFrom, const std::string& username,
                             const std::string& password);
