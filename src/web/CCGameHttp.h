// The client of the web services.
#pragma once
#include <string>

class CCGameHttp {
public:
    static CCGameHttp* sharedGameHttp();
    // Reports an installation to the channel's advertising service. False while another request runs.
    bool sendEquipInfo(const std::string& deviceId, const std::string& address, const std::string& channel);
};
