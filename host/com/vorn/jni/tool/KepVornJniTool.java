package com.vorn.jni.tool;

/** Functions of the game's library. Only the thread that draws may call them. */
public final class KepVornJniTool {
    private KepVornJniTool() {}

    public static native void MelkoSdkTest(int number);

    public static native void MelkoTestStr(String text);

    /** Tells the game that the player has switched to another account of the distribution channel. */
    public static native void ExchangeAcc();

    /** True if the game knows the address of its game server. */
    public static native boolean GetConnectServer();

    public static native void DirectorEnd();
}
