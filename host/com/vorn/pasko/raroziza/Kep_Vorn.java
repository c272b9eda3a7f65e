package com.vorn.pasko.raroziza;

/** The game still calls one function under the name of an older package. */
public final class Kep_Vorn {
    private Kep_Vorn() {}

    public static void pay_tamselSdk(String userName, String serverId, String loginName) {
        com.vorn.pasko.rarozizaBV.Kep_Vorn.pay3sdk(userName, serverId);
    }
}
